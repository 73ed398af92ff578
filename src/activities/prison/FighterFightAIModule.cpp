/*
 * Drives a club fighter from one opponent to the next. SetTarget starts a fight and listens for
 * the opponent's death; OnTargetDie then asks the fight manager for another and calls SetTarget
 * again, until none is left.
 */
#include "activities/prison/FighterFightAIModule.h"
#include "activities/prison/PrisonFightManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/FightTalk.h"
#include "world/ai/NavmeshWalker.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::FighterFightAIModule) { ENGINE_FIELD(Difficulty); }

namespace App {

using engine::Ref;

void FighterFightAIModule::SetTimeDurations(FightDifficulty difficulty) {
    // Kept as well as applied, because OnInitialize sets the durations again from this field.
    Difficulty = difficulty;
    m_Rhythm.durations = AttackRhythm::OfPrisonFighter(difficulty);
}

void FighterFightAIModule::OnEnable() {
    if (target) BeginFight(target);
}

void FighterFightAIModule::SetTarget(const Ref<engine::Sceneling>& opponent) {
    // The old opponent is let go before m_Opponent changes; otherwise its later death would still
    // make this fighter switch targets.
    if (m_Opponent) m_Opponent->Health()->OnDie().Remove(this, &FighterFightAIModule::OnTargetDie);
    target = opponent;
    m_Opponent = target ? target->FindInChildren<HumanAgent>() : nullptr;
    // No target, or one without a HumanAgent, ends the fight.
    if (!m_Opponent) return FightAIModule::OnDisable();
    BeginFight(target);
    m_Opponent->Health()->OnDie().AddUnique(this, &FighterFightAIModule::OnTargetDie);
}

void FighterFightAIModule::OnTargetDie() {
    const auto fightManager = ServiceLocator::Get<PrisonFightManager>(false);
    const auto thisFighter = ComponentsRoot()->FindComponent<BaseFighter>();
    const auto next =
        fightManager && thisFighter ? fightManager->FindNextTarget(!thisFighter->Stats.LeftSide) : nullptr;
    if (next) humanOwner->PlayerAnimatorHandler()->GroundedState().RunCrossFixed(0.25f);
    SetTarget(next ? next->Sceneling() : nullptr);
}

void FighterFightAIModule::OnUpdate(float deltaTime) {
    if (!m_Opponent) return;
    // The rhythm runs on even while the fighter is down; only the brawling below waits until he is
    // neither in the kinematic state nor crawling.
    if (m_Rhythm.Update()) TalkInFight(owner->Sceneling());
    if (!humanOwner->HitHandler()->RunningKinematic() && !humanOwner->PlayerAnimatorHandler()->Crawl())
        Brawl(*m_Opponent, deltaTime);
}

}
