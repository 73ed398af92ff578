// The enemies that a `GameplayObjective` spawns at the `EnemySpawnPoint`s below it.
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/ObjectiveData.h"
#include "engine/navigation/Navigation.h"
#include "foundation/app/NavMeshAreas.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EarsSensor.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/NavMeshComponents.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/EnemyAgent.h"
#include "world/crime/AggressionTracker.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpawnPoint.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace App {

using engine::Ref;

constexpr float EnemySpawnInterval = 1;                                                            ///< seconds
// The first two are fallbacks: the despawn distance applies while no quality scheme is available,
// the guard range when a spawn point has no aggression range above 0.
constexpr float DefaultEnemyDespawnDistance = 100, DefaultGuardRange = 15, QuestEnemyHearing = 45; ///< metres
constexpr float SpawnPointTolerance = 2; ///< metres from the navigation mesh

// Shared by the spawn distance test and the validation, so that both ask for the same agent type's
// mesh.
static engine::NavFilter HumanoidFilter() {
    engine::NavFilter filter;
    filter.agentType = NavMeshAgents::Humanoid();
    return filter;
}

// Coroutine that spawns one enemy per interval. Without distance-driven spawning it makes a single
// pass: three points spawn at 0, 1 and 2 seconds, and it ends at 4. With it the passes repeat
// until the coroutine is stopped, so points can be filled again as the player moves about.
engine::Runlet GameplayObjective::SpawnEnemies() {
    do {
        for (int i = 0; i < enemySpawnPoints.Count(); ++i) {
            // A skipped point costs no wait, so a pass may run through the whole list at once.
            if (distanceDrivenSpawn && !ShouldSpawnByDistance(*enemySpawnPoints[i])) continue;
            SpawnEnemy(enemySpawnPoints[i]);
            co_await engine::Seconds(EnemySpawnInterval);
        }
        // In a pass that spawns nothing this is the only wait. Without it the distance-driven loop
        // would spin without ever yielding the frame.
        co_await engine::Seconds(EnemySpawnInterval);
    } while (distanceDrivenSpawn);
}

/// Also despawns the point's enemy when the player has left him behind.
bool GameplayObjective::ShouldSpawnByDistance(EnemySpawnPoint& point) const {
    // A point whose enemy was killed stays empty, while one whose enemy merely despawned can be
    // filled again.
    if (point.AgentDied) return false;
    const auto& quality = gameplayDirector->QualityScheme();
    const float range =
        quality ? float(quality->GetScheme().humanSpawn.QuestNPCs_DespawnDistance) : DefaultEnemyDespawnDistance;
    // An occupied point is refused even when its enemy has just been despawned here, so a
    // replacement comes in a later pass at the earliest. With a range of 100, an enemy at 101
    // metres goes and one at exactly 100 stays.
    if (const auto agent = point.SpawnedAgent) {
        if (DistanceToPlayer(agent->Position()) > range) agent->Despawn();
        return false;
    }
    // Measures from the mesh position found for the point instead of the point itself, which may
    // be placed off the ground.
    const engine::Vector3 ground = NavMeshUtils::FindValidNavMeshPosition({.Pivot = point.Position(),
                                                                           .StartDirection = engine::Vector3::Forward,
                                                                           .MaxScanDistance = 10,
                                                                           .NavmeshFilter = HumanoidFilter()});
    return DistanceToPlayer(ground) <= range;
}

// Both ways of spawning end in the same callback: a point without an enemy id gets its enemy as a
// return value and passes it on directly, one with an id hands the callback to the spawner.
void GameplayObjective::SpawnEnemy(const Ref<EnemySpawnPoint>& point) {
    const auto spawner = ServiceLocator::Get<HumanSpawner>();
    const auto onSpawned = [self = Ref(this), point](const Ref<EnemyAgent>& enemy) {
        // The objective may have ended or gone by the time the spawner answers, and the spawn may
        // have produced nobody. In these cases the enemy is neither configured nor recorded at the
        // point.
        if (!enemy || !self || !self->IsActive()) return;
        self->ConfigureEnemy(enemy, *point);
        point->OnAgentSpawned(enemy);
    };
    if (point->EnemyID().empty())
        onSpawned(
            spawner->Spawn(point->EnemyType(), point->Position(), true, false, {}, HumanSpawner::SpawnedSex::Random));
    else
        spawner->SpawnForce(point->EnemyID(), point->Position(), point->Sceneling()->Rotation(), false, onSpawned);
}

void GameplayObjective::ConfigureEnemy(const Ref<EnemyAgent>& enemy, EnemySpawnPoint& point) const {
    using enum EnemyBlackboardKey;
    enemy->Sceneling()->SetForward(point.Sceneling()->Forward().Flat());
    if (enemy->AggressionTracker()) enemy->AggressionTracker()->IgnoreCrimeReporting = !point.EnableCrimeReporting();

    EnemyBlackboard& blackboard = *enemy->Blackboard();
    blackboard.SetValue(QuestID, questID);
    blackboard.SetValue(IgnoreDespawnDistance, true);
    // Range 0 marks a peaceful enemy, but his guard range below still comes from the point. A
    // peaceful point with range 20 gives 0 here and 20 there; an aggressive one with range 0 gives
    // 0 here and 15 there.
    blackboard.SetValue(AggressionRange, point.IsAgressive() ? point.AgressionRange() : 0.0f);
    blackboard.SetValue(CanUseWeapons, true);
    blackboard.SetValue(IsQuestTarget, true);
    // A route needs at least two stops; with fewer, both patrol keys are left untouched.
    if (point.GetPatrolPoints().Count() > 1) {
        blackboard.SetValue(IsRandomPatrol, point.IsRandomPatrol());
        blackboard.SetValue(PatrolPoints, point.GetPatrolPoints());
    }
    blackboard.SetValue(GuardPosition, point.Position());
    blackboard.SetValue(GuardRange, point.AgressionRange() > 0 ? point.AgressionRange() : DefaultGuardRange);
    // Switched only after the blackboard is filled, so that the new behaviour finds its guard
    // position, ranges and route from the start.
    enemy->AICharacterController()->SwitchBehaviour(AIBehaviourSettings::GuardID);
    if (const auto ears = enemy->GetAgentComponent<EarsSensor>()) ears->HearingRange = QuestEnemyHearing;
    // A peaceful enemy is recorded without a mark, as is any enemy while there is no effects
    // manager.
    const bool isMarked = point.IsAgressive() && m_EffectManager;
    data->AddEnemy(enemy, isMarked ? m_EffectManager->GetEffect(m_EffectManager->enemyMarkEffectBlueprint) : nullptr);
}

// Unties the living enemies from the quest without despawning them. Only these three keys are
// reset; guard position, ranges and patrol route stay as configured.
void GameplayObjective::ReleaseDistanceDrivenEnemies() const {
    using enum EnemyBlackboardKey;
    for (const auto& point : enemySpawnPoints)
        if (const auto enemy = point->SpawnedAgent.As<EnemyAgent>())
            for (const auto key : {QuestID, IgnoreDespawnDistance, IsQuestTarget})
                enemy->Blackboard()->ResetToDefault(key);
}

// Searches the hierarchy itself and does not rely on `enemySpawnPoints` being filled. It stops at
// the first spawn or patrol point too far from the mesh, and an objective without spawn points
// passes.
bool GameplayObjective::ValidateAISpawnPoints() const {
    engine::List<Ref<EnemySpawnPoint>> points;
    Sceneling()->FindAllInChildren(points, true);
    for (const auto& point : points) {
        if (!engine::Navigation::Nearest(point->Position(), SpawnPointTolerance, HumanoidFilter())) return false;
        engine::List<Ref<PatrolPoint>> route;
        point->Sceneling()->FindAllInChildren(route, true);
        for (const auto& stop : route)
            if (!stop->ValidatePosition(SpawnPointTolerance)) return false;
    }
    return true;
}

}
