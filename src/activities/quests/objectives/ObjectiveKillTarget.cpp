/*
 * Activation obtains an enemy in one of three ways: the NPC stored in the quest's data, a random
 * one of a type, or a forced spawn by ID that answers through a callback. All three lead to
 * OnEnemySpawned, which hooks the death event and writes the quest's settings into his blackboard.
 * After that either the death event or the frame update ends the objective. Deactivation removes
 * the hook and resets those blackboard keys, so an NPC who lives on doesn't keep them.
 */
#include "activities/quests/objectives/ObjectiveKillTarget.h"
#include "activities/quests/ObjectiveData.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/AggressionTracker.h"
#include "world/population/HumanSpawner.h"

ENGINE_DESCRIBE(App::ObjectiveKillTarget) {
    ENGINE_FIELD(useNpcFromData);
    ENGINE_FIELD(enemyType);
    ENGINE_FIELD(enemyID);
    ENGINE_FIELD(isAgressive);
    ENGINE_FIELD(agressionRagne);
    ENGINE_FIELD(isLaserImmune);
    ENGINE_FIELD(isWalking);
    ENGINE_FIELD(enableCrimeReporting);
}

namespace App {

using engine::Ref;

void ObjectiveKillTarget::OnInitialized() { spawner = gameplayDirector->GetManager<HumanSpawner>(); }

engine::Vector3 ObjectiveKillTarget::GetNavigationPosition() const { return target ? target->Position() : Position(); }

void ObjectiveKillTarget::OnUpdate(float) {
    // Until a spawn has delivered its enemy there is nothing to judge, so the wait doesn't count
    // as a failure.
    if (!target || target->IsSpawned()) return;
    // Gone at 49 metres from the player he counts as dealt with; at exactly 50 the objective
    // fails.
    DistanceToPlayer(target->Position()) < InSight ? Finish() : Fail(); // removed alive, e.g. by the vacuum gun
}

void ObjectiveKillTarget::SpawnTarget() {
    if (const auto npc = useNpcFromData ? data->NPC().As<EnemyAgent>() : nullptr) {
        data->CleanNPC();
        return OnEnemySpawned(npc);
    }
    const engine::Vector3 position = GetValidNavMeshPosition(Position(), 5);
    if (enemyID.empty())
        OnEnemySpawned(spawner->Spawn(enemyType, position, true, false, {}, HumanSpawner::SpawnedSex::Random));
    else
        spawner->SpawnForce(enemyID, position, Sceneling()->Rotation(), false,
                            [self = Ref(this)](const Ref<EnemyAgent>& enemy) {
                                // The answer may come after the objective has ended. Settings
                                // applied then would stay on the enemy, since CleanTarget has
                                // already run.
                                if (self && self->IsActive()) self->OnEnemySpawned(enemy);
                            });
}

void ObjectiveKillTarget::OnEnemySpawned(const Ref<EnemyAgent>& enemy) {
    using enum EnemyBlackboardKey;
    // Stores and tests in one step: a null enemy leaves the target empty and nothing is
    // configured.
    if (!(target = enemy)) return;
    if (enemy->AggressionTracker()) enemy->AggressionTracker()->IgnoreCrimeReporting = !enableCrimeReporting;
    enemy->Health()->IsLaserImmunity = isLaserImmune;
    enemy->Health()->OnDie().AddUnique(this, &ObjectiveKillTarget::OnTargetDie);

    EnemyBlackboard& blackboard = *enemy->Blackboard();
    blackboard.SetValue(AggressionRange, isAgressive ? agressionRagne : 0.0f);
    blackboard.SetValue(QuestID, questID);
    blackboard.SetValue(CanUseWeapons, true);
    blackboard.SetValue(ForceIdle, !isWalking);
    blackboard.SetValue(IsQuestTarget, true);
    // Only a guard gets a post, which is the objective's own position and not the adjusted spawn
    // point.
    if (!isWalking) {
        blackboard.SetValue(GuardPosition, Position());
        blackboard.SetValue(GuardRange, isAgressive ? agressionRagne : 15.0f);
    }
    // Switched after the blackboard is filled, so that the new behaviour starts with these values.
    enemy->AICharacterController()->SwitchBehaviour(isWalking ? AIBehaviourSettings::GuardWandererID
                                                              : AIBehaviourSettings::GuardID);
    if (ShowQuestMarks()) QuestMarkNPC(enemy);
}

void ObjectiveKillTarget::OnTargetDie() {
    target->Health()->OnDie().Remove(this, &ObjectiveKillTarget::OnTargetDie);
    Finish();
}

void ObjectiveKillTarget::CleanTarget() {
    using enum EnemyBlackboardKey;
    // The member is emptied first, so a second call finds nothing to undo.
    const auto enemy = std::exchange(target, {});
    if (!enemy) return;
    enemy->Health()->IsLaserImmunity = false;
    enemy->Health()->OnDie().Remove(this, &ObjectiveKillTarget::OnTargetDie);
    // These are the keys that OnEnemySpawned writes; one added there belongs here too.
    for (const auto key :
         {AggressionRange, GuardPosition, GuardRange, ForceIdle, QuestID, CanUseWeapons, IsQuestTarget})
        enemy->Blackboard()->ResetToDefault(key);
}

}
