#pragma once
#include "foundation/util/time/DurationTimer.h"

namespace App {

/// A button by which the hero escapes: a blow that staggers him, or the door of a car, delays the press, but
/// does not cancel it.
class PendingPress {
public:
    /// Whether the press counts now.
    bool Take(bool isPressed, bool isControlled, bool isStaggered) {
        constexpr float Patience = 1.5f; // seconds
        if (isStaggered && isPressed) m_Waiting.Run(Patience);
        if (!isControlled) return false;
        const bool isWaiting = m_Waiting.InProgress();
        m_Waiting.Stop();
        return isPressed || isWaiting;
    }

    bool IsWaiting() const { return m_Waiting.InProgress(); }

private:
    DurationTimer m_Waiting;
};

}
