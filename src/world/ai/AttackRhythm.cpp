#include "world/ai/AttackRhythm.h"
#include "engine/loop/Time.h"
#include "foundation/app/Tags.h"
#include "foundation/records/FightDifficulty.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"

namespace App {

AttackRhythm::Durations AttackRhythm::OfPrisonFighter(FightDifficulty difficulty) {
    switch (difficulty) {
    case FightDifficulty::Moderate: return Steady;
    case FightDifficulty::Hard: return {{0.2f, 0.4f}, {1, 2.5f}, 0.7f, true};
    case FightDifficulty::Pro: return Fast;
    case FightDifficulty::Legendary: return {Slow.pause, Slow.attack, Fast.respite, true}; // takes his time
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

void AttackRhythm::Stop() {
    m_PauseTimer.Stop();
    m_NonPauseTimer.Stop();
}

}
