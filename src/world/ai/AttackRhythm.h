#pragma once
#include "foundation/util/data/Ranges.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class HumanAgent;
enum class FightDifficulty : int32_t;

/// Paces an NPC's punches: attack windows alternate with pauses. Until it is started, it never pauses.
class AttackRhythm {
public:
    /// Seconds.
    struct Durations {
        FloatRange pause, attack;
    };
    static constexpr Durations Slow{{0.6f, 0.9f}, {0.3f, 1.3f}}, Steady{{0.3f, 0.6f}, {1.5f, 3}},
        Hard{{0.15f, 0.3f}, {1.3f, 1.5f}}, Fast{{0.1f, 0.2f}, {1, 2}};
    static Durations OfPrisonFighter(FightDifficulty difficulty);

    /// Not while he is ragdolled, about to be, or busy with a grab.
    static bool CanBeHit(const HumanAgent& target);

    void Start() { Attack(durations.attack); }
    /// A combo gets the time to finish.
    void OnStartCombo() { Attack({2.5f, 3.5f}); }
    /// Every frame. True when a pause begins.
    bool Update();
    void Stop();
    bool IsPaused() const { return m_PauseTimer.Running(); }

    Durations durations = Slow;

private:
    void Attack(FloatRange seconds);

    DurationTimer m_PauseTimer, m_NonPauseTimer;
};

}
