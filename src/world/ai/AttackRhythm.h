#pragma once
#include "foundation/util/data/Ranges.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class AdvancedFightController;
class Health;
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
        int patience;       ///< hits in a row after which he covers up; 0 for never
        float weight;       ///< more damage of an answer that hurts the hero: mere tapping gets nowhere
        float most;         ///< share of his hit points that this may take at once
    };
    static constexpr Durations Slow{{0.6f, 0.9f}, {0.3f, 1.3f}, 1.2f, false, 0},
        Steady{{0.3f, 0.6f}, {1.5f, 3}, 1, false, 5}, Hard{{0.15f, 0.3f}, {1.3f, 1.5f}, 0.7f, true, 5},
        Fast{{0.1f, 0.2f}, {1, 2}, 0.5f, true, 3};
    static Durations OfPrisonFighter(FightDifficulty difficulty);
    /// Of somebody whom a quest tells the hero to defeat: mere tapping does not do.
    static Durations OfQuestTarget(Durations durations);

    /// Not while he is ragdolled, about to be, or busy with a grab. Against the hero, a new move also waits a moment
    /// after the last hit by anybody, and for its turn: else his opponents could keep him from ever striking back.
    bool CanHit(const HumanAgent& target, const AdvancedFightController& attacker);
    /// His blow is under way, or he has just got his turn.
    static bool IsAboutToStrike(const AdvancedFightController& fighter);

    void Start() { Attack(durations.attack); }
    /// A combo gets the time to finish.
    void OnStartCombo() { Attack({2.5f, 3.5f}); }
    void Update();
    /// Every frame. Behind his guard he takes no blow; then he answers. Whoever steps back in time makes him miss, and
    /// finds him out of breath and open.
    void Guard(const HumanAgent& fighter, const engine::Ref<Health>& opponent);
    void Stop();
    bool IsAnswering() const { return m_AnswerTimer.InProgress(); }
    bool IsPaused() const { return m_PauseTimer.Running() || m_BreathTimer.InProgress() || IsWaiting(); }
    /// Another one has his turn at the hero, so he keeps away.
    bool IsWaiting() const { return m_WaitTimer.InProgress(); }

    Durations durations = Slow;

private:
    void Attack(FloatRange seconds);

    DurationTimer m_PauseTimer, m_NonPauseTimer, m_AnswerTimer, m_BreathTimer, m_WaitTimer;
    float m_Health = 0;   ///< in the last frame
    int m_HitsTaken = 0;  ///< in a row
    double m_LastHit = 0; ///< game time
    bool m_HasAnswered = false;
};

}
