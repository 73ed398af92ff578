#include "world/ai/AttackRhythm.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "foundation/app/Tags.h"
#include "foundation/records/FightDifficulty.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"

namespace App {

AttackRhythm::Durations AttackRhythm::OfPrisonFighter(FightDifficulty difficulty) {
    const auto guarding = [](Durations durations, int patience) {
        durations.patience = patience;
        return durations;
    };
    switch (difficulty) {
    case FightDifficulty::Moderate: return guarding(Steady, 5);
    case FightDifficulty::Hard: return {{0.2f, 0.4f}, {1, 2.5f}, 0.7f, true, 4};
    case FightDifficulty::Pro: return guarding(Fast, 3);
    case FightDifficulty::Legendary: return {Slow.pause, Slow.attack, Fast.respite, true, 3}; // takes his time
    default: return Slow;
    }
}

bool AttackRhythm::CanHit(const HumanAgent& target, const AdvancedFightController& attacker) const {
    const auto& hits = target.HitHandler();
    const bool startsMove = !attacker.GetMovementHandler().Definition();
    if (startsMove && hits && target.Sceneling()->Tag() == Tags::Player &&
        engine::Time::Now() < hits->GetMovementHandler().RunTime() + durations.respite)
        return false;
    return !(target.RagdollHelper() && target.RagdollHelper()->Ragdolled()) && !(hits && hits->WillRagdoll()) &&
           !(target.AdvancedFightController() && target.AdvancedFightController()->RunningCustomMovement());
}

void AttackRhythm::Attack(FloatRange seconds) {
    // Either bound may be the larger.
    m_NonPauseTimer.Run(engine::Lerp(seconds.Min, seconds.Max, engine::Random::Value()));
    m_PauseTimer.Stop();
}

void AttackRhythm::Update() {
    if (m_NonPauseTimer.Done()) {
        m_NonPauseTimer.Stop();
        m_PauseTimer.Run(durations.pause.GetRandomValue());
    } else if (m_PauseTimer.Done()) {
        Start();
    }
}

void AttackRhythm::Guard(const HumanAgent& fighter) {
    constexpr float InARow = 2.5f, Answer = 1.6f, Breath = 1.6f; // seconds; the answer with the guard before it
    constexpr int FirstRemark = 70890, Remarks = 4;
    if (durations.patience == 0) return;
    if (m_AnswerTimer.Done()) {
        m_AnswerTimer.Stop();
        m_BreathTimer.Run(Breath);
    }
    const double now = engine::Time::Now();
    const float health = fighter.Health()->GetCurrentHealthNumeric();
    if (now > m_LastHit + InARow) m_HitsTaken = 0;
    if (std::exchange(m_Health, health) > health) {
        ++m_HitsTaken;
        m_LastHit = now;
    }
    const auto& hits = fighter.HitHandler();
    if (m_HitsTaken < durations.patience || fighter.RagdollHelper()->Ragdolled() || hits->WillRagdoll() ||
        hits->RunningKinematic())
        return;
    m_HitsTaken = 0;
    hits->RunCustomMovement(HitHandler::GuardTid);
    m_AnswerTimer.Run(Answer);
    Speech::Say(fighter.Sceneling(), FirstRemark + engine::Random::Range(0, Remarks));
}

void AttackRhythm::Stop() {
    m_PauseTimer.Stop();
    m_NonPauseTimer.Stop();
}

}
