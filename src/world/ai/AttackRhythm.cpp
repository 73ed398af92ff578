/*
 * Alternates two timers, one for the attack window and one for the pause, of which at most one
 * runs. `Update` must be called every frame to switch between them.
 */
#include "world/ai/AttackRhythm.h"
#include "engine/math/Random.h"
#include "foundation/records/FightDifficulty.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"

namespace App {

AttackRhythm::Durations AttackRhythm::OfPrisonFighter(FightDifficulty difficulty) {
    switch (difficulty) {
    case FightDifficulty::Moderate: return Steady;
    // These ranges differ from those of the constant `Hard`.
    case FightDifficulty::Hard: return {{0.2f, 0.4f}, {1, 2.5f}};
    case FightDifficulty::Pro: return Fast;
    default: return Slow;
    }
}

bool AttackRhythm::CanBeHit(const HumanAgent& target) {
    // A component that is missing doesn't stand in the way of a hit.
    return !(target.RagdollHelper() && target.RagdollHelper()->Ragdolled()) &&
           !(target.HitHandler() && target.HitHandler()->WillRagdoll()) &&
           !(target.AdvancedFightController() && target.AdvancedFightController()->RunningCustomMovement());
}

void AttackRhythm::Attack(FloatRange seconds) {
    // Either bound may be the larger.
    m_NonPauseTimer.Run(engine::Lerp(seconds.Min, seconds.Max, engine::Random::Value()));
    // A combo that starts during a pause ends that pause.
    m_PauseTimer.Stop();
}

bool AttackRhythm::Update() {
    if (m_NonPauseTimer.Done()) {
        // Stopped so that one finished window reports only one pause.
        m_NonPauseTimer.Stop();
        m_PauseTimer.Run(durations.pause.GetRandomValue());
        return true;
    }
    // `Start` also stops the pause timer and draws a new window length.
    if (m_PauseTimer.Done()) Start();
    return false;
}

void AttackRhythm::Stop() {
    m_PauseTimer.Stop();
    m_NonPauseTimer.Stop();
}

}
