#include "world/ai/AttackRhythm.h"
#include "engine/math/Random.h"
#include "foundation/records/FightDifficulty.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"

namespace App {

AttackRhythm::Durations AttackRhythm::OfPrisonFighter(FightDifficulty difficulty) {
    switch (difficulty) {
    case FightDifficulty::Moderate: return Steady;
    case FightDifficulty::Hard: return {{0.2f, 0.4f}, {1, 2.5f}};
    case FightDifficulty::Pro: return Fast;
    default: return Slow;
    }
}

bool AttackRhythm::CanBeHit(const HumanAgent& target) {
    return !(target.RagdollHelper() && target.RagdollHelper()->Ragdolled()) &&
           !(target.HitHandler() && target.HitHandler()->WillRagdoll()) &&
           !(target.AdvancedFightController() && target.AdvancedFightController()->RunningCustomMovement());
}

void AttackRhythm::Attack(FloatRange seconds) {
    // Either bound may be the larger.
    m_NonPauseTimer.Run(engine::Lerp(seconds.Min, seconds.Max, engine::Random::Value()));
    m_PauseTimer.Stop();
}

void AttackRhythm::Update(const engine::Ref<engine::Sceneling>& fighter) {
    static constexpr int Boasts[]{70889, 70890, 70891, 70892, 70893, 70898, 70899,
                                  70875, 70876, 70877, 70878, 70915, 71248},
        Pleas[]{70895, 70896, 70897, 70905, 70906, 70907, 70908, 70916, 70917, 70918, 70919};
    constexpr double Silence = 90; // seconds until he repeats himself
    if (m_NonPauseTimer.Done()) {
        m_NonPauseTimer.Stop();
        m_PauseTimer.Run(durations.pause.GetRandomValue());
        // What he says tells how he is.
        const auto health = fighter->FindComponent<Health>();
        const bool isWeary = health && health->GetCurrentHealth() < 0.5f;
        Speech::SayNext(fighter, isWeary ? std::span<const int>(Pleas) : Boasts, Silence);
    } else if (m_PauseTimer.Done()) {
        Start();
    }
}

void AttackRhythm::Stop() {
    m_PauseTimer.Stop();
    m_NonPauseTimer.Stop();
}

}
