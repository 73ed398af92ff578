#pragma once
#include "foundation/util/data/Ranges.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class AdvancedFightController;
class HumanAgent;
enum class FightDifficulty : int32_t;

/// Paces an NPC's punches: attack windows alternate with pauses. Until it is started, it never pauses.
class AttackRhythm {
public:
    /// Seconds. The better the fighter, the shorter he leaves the hero alone after a hit.
    struct Durations {
        FloatRange pause, attack;
        float respite;
        bool finishesBlows; ///< a hit does not interrupt a blow that he has begun
    };
    static constexpr Durations Slow{{0.6f, 0.9f}, {0.3f, 1.3f}, 1.2f, false}, Steady{{0.3f, 0.6f}, {1.5f, 3}, 1, false},
        Hard{{0.15f, 0.3f}, {1.3f, 1.5f}, 0.7f, true}, Fast{{0.1f, 0.2f}, {1, 2}, 0.5f, true};
    static Durations OfPrisonFighter(FightDifficulty difficulty);

    /// Not while he is ragdolled, about to be, or busy with a grab. Against the hero, a new move also waits a moment
    /// after the last hit by anybody: else his opponents could keep him from ever striking back.
    bool CanHit(const HumanAgent& target, const AdvancedFightController& attacker) const;

    void Start() { Attack(durations.attack); }
    /// A combo gets the time to finish.
    void OnStartCombo() { Attack({2.5f, 3.5f}); }
    void Update();
    void Stop();
    bool IsPaused() const { return m_PauseTimer.Running(); }

    Durations durations = Slow;

private:
    void Attack(FloatRange seconds);

    DurationTimer m_PauseTimer, m_NonPauseTimer;
};

}
