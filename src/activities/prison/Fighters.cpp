/*
 * Prepares fighters for a bout and gives the two kinds their own behaviour. The Prepare overloads
 * store side, places and stats, then meet in FinishPreparing, which resets the fighter and calls
 * the virtual OnPrepared. There an NPC rolls its stats if needed and applies them, while the
 * player gets maximum stats and loses control for the time being. MoveToRing later uses the stand
 * position stored by Prepare.
 */
#include "activities/prison/Fighters.h"
#include "activities/prison/PrisonFighterAgent.h"
#include "activities/prison/RingEntrance.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/records/AttributeData.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"

ENGINE_DESCRIBE(App::BaseFighter) {}
ENGINE_DESCRIBE(App::NPCFighter) {}
ENGINE_DESCRIBE(App::PlayerFighter) {}

namespace App {

using engine::Ref;

void BaseFighter::OnObjectCreated() {
    // SetUpTags may have initialized an NPC already.
    if (!initialized) Initialize();
}

void BaseFighter::Initialize() {
    advancedFightController = FindComponent<AdvancedFightController>();
    animatorHandler = FindComponent<PlayerAnimatorHandler>();
    // Qualified because the member of the same name hides the type inside this class.
    Health = FindComponent<App::Health>();
    NavmeshAgent = FindComponent<engine::NavAgent>();
    RagdollHelper = FindComponent<App::RagdollHelper>();
    Agent = FindComponent<App::Agent>();
    if (const auto animator = FindComponent<engine::Animator>()) Hips = animator->Bone(engine::HumanBone::Hips);
    if (Health) Health->OnDie().AddUnique(this, &BaseFighter::OnHealthDied);
    initialized = true;
}

void BaseFighter::OnHealthDied(const Ref<App::Health>&, const Point& killer, DamageTypes) {
    // Detaches before raising, so that another report of the same death is not passed on.
    Health->OnDie().Remove(this, &BaseFighter::OnHealthDied);
    OnDie.Raise(this, killer);
}

void BaseFighter::Prepare(FightDifficulty fighterDifficulty) {
    Stats.FighterDifficulty = fighterDifficulty;
    FinishPreparing(false);
}

void BaseFighter::Prepare(bool leftSide, const Point& initPosition, const StandPoint& targetPosition,
                          FightDifficulty fighterDifficulty) {
    Stats.LeftSide = leftSide;
    InitSpawnPoint = initPosition;
    TargetStandPosition = targetPosition;
    // For an NPC this also makes sure that Initialize has run, since FinishPreparing uses the
    // components found there.
    SetUpTags();
    Prepare(fighterDifficulty);
}

// Takes the stats as given, including the side. It does not call SetUpTags, so the fighter must be
// initialized by now.
void BaseFighter::Prepare(const Point& initPosition, const StandPoint& targetPosition, const FighterStats& stats) {
    Stats = stats;
    InitSpawnPoint = initPosition;
    TargetStandPosition = targetPosition;
    FinishPreparing(true);
}

// The combo permission depends on the difficulty alone, so it can be set before any levels are
// rolled. The reset comes before OnPrepared, so a dead fighter is revived before an NPC's new
// maximum health is set.
void BaseFighter::FinishPreparing(bool keepsStats) {
    advancedFightController->canUseGrabDefinitions = Stats.CanUseCombos();
    animatorHandler->SetOnGround(true);
    ResetFighter();
    OnPrepared(keepsStats);
}

void BaseFighter::MoveToRing(bool instant) {
    EnterRingController->MoveToRing(TargetStandPosition, Stats.LeftSide, instant);
}

void BaseFighter::ResetFighter() {
    if (Health->Dead()) Health->ResetStates();
    ResetAggression();
    EnterRingController->ResetController();
    EnterRingController->Prepare(InitSpawnPoint);
    animatorHandler->GroundedState().RunCrossFixed(0.25f);
}

void NPCFighter::Initialize() {
    BaseFighter::Initialize();
    fightController = FindInChildren<AdvancedFightController>(true);
}

// Sets no tags; the hook serves to initialize an NPC that is prepared before OnObjectCreated has
// run.
void NPCFighter::SetUpTags() {
    if (!initialized) Initialize();
}

void NPCFighter::OnPrepared(bool keepsStats) {
    // False means that only a difficulty was given, so the levels are drawn from it; stats handed
    // in whole are kept.
    if (!keepsStats) Stats.GenerateRandomStats(Stats.FighterDifficulty);
    ApplyStats();
}

void NPCFighter::ApplyStats() {
    if (const auto agent = Agent.As<PrisonFighterAgent>()) agent->SetDifficulty(Stats.FighterDifficulty);
    fightController->canUseGrabDefinitions = Stats.CanUseCombos();
    fightController->damageMultiplier = Stats.Damage();
    fightController->grabDefinitionSkillLevel = Stats.SpecialAttacks();
    fightController->ResetNpcComboTimer();
    // The level adds to the base: health level 3 brings 60 more.
    Health->SetMaxHealth(BaseHealth + Stats.BonusHealth());
}

void NPCFighter::SetAggression(const Ref<BaseFighter>& target) {
    // An NPC with another kind of agent ignores the call.
    if (const auto agent = Agent.As<PrisonFighterAgent>()) agent->SetOpponent(target->Agent);
}

void PlayerFighter::Initialize() {
    BaseFighter::Initialize();
    playerController = FindComponent<PlayerController>();
}

void PlayerFighter::SetControllable(bool isControllable) { playerController->SetEnabled(isControllable); }

// Ignores the flag: even levels handed in through Prepare are replaced by the maximum. The player
// then cannot move until SetControllable(true) is called.
void PlayerFighter::OnPrepared(bool) {
    Stats.Name = LocalizationManager::GetLocalizedText(NameTextID);
    Stats.SetMaxStats();
    SetControllable(false);
}

}
