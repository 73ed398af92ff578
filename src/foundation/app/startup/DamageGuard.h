#pragma once

namespace App {

/// Tells a start that leads nowhere, since the installation is damaged, from one that only takes its time.
class DamageGuard {
public:
    DamageGuard();
    /// Asked after each frame: an error was logged, there is nothing left to read or compile, and for ten seconds since
    /// then no screen with a button has opened.
    bool IsStuck(double seconds);
    /// Says so to the player, and waits until he has read it.
    static void Tell();

private:
    double m_Waited = 0; ///< seconds
    bool m_HasStarted = false;
};

}
