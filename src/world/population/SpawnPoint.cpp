/*
 * Describes the spawn marks to the engine and runs the one that quests use for enemies. Initialize
 * gathers the patrol points below the mark and drops the unusable ones. OnAgentSpawned then ties
 * the mark to an agent through his death and despawn events: death only sets a flag, while the
 * despawn ends the tie.
 */
#include "world/population/SpawnPoint.h"
#include "engine/core/Describe.h"
#include "world/ai/NavMeshComponents.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::SpawnPoint) {}
ENGINE_DESCRIBE(App::AgentSpawnPoint) {}
ENGINE_DESCRIBE_ENUM(App::PlayerAgentSpawnPoint::SpawnPointType) {
    // The numbers follow the order of the enum, from Main as 0 to Quest as 4, and have to change
    // together with it.
    type.values = {{"Main", 0}, {"House", 1}, {"Police", 2}, {"Hospital", 3}, {"Quest", 4}};
}
ENGINE_DESCRIBE(App::PlayerAgentSpawnPoint) {
    ENGINE_FIELD(m_Type);
    ENGINE_FIELD(m_QuestID);
}
ENGINE_DESCRIBE(App::SpawnPointBase) {
    ENGINE_FIELD(color);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(arrowForwardSize);
}
ENGINE_DESCRIBE(App::SpawnPositionBase) { ENGINE_FIELD(order); }
ENGINE_DESCRIBE(App::EnemySpawnPoint) {
    ENGINE_FIELD(enemyID);
    ENGINE_FIELD(enemyType);
    ENGINE_FIELD(isAgressive);
    ENGINE_FIELD(agressionRange);
    ENGINE_FIELD(isRandomPatrol);
    ENGINE_FIELD(enableCrimeReporting);
}

namespace App {

using engine::Ref;

void EnemySpawnPoint::Initialize() {
    patrolPoints.Clear();
    Sceneling()->FindAllInChildren(patrolPoints, true); // an objective is still inactive when it is initialised
    Validate();
}

void EnemySpawnPoint::Validate() {
    patrolPoints.RemoveAll([](const Ref<PatrolPoint>& point) { return !point || !point->ValidatePosition(2); });
    isValidated = true;
}

const EnemySpawnPoint::PatrolPoints& EnemySpawnPoint::GetPatrolPoints() {
    // Validation only removes points and never searches for them, so Initialize must have filled
    // the list before.
    if (!isValidated) Validate();
    return patrolPoints;
}

// Searches anew and does not filter, so it also works before Initialize. Of 3 points with 2 off
// the mesh it still says true, while GetPatrolPoints gives 1.
bool EnemySpawnPoint::HasPatrolPoints() const {
    PatrolPoints points;
    Sceneling()->FindAllInChildren(points, true);
    return points.Count() >= 2;
}

void EnemySpawnPoint::OnAgentSpawned(const Ref<Agent>& agent) {
    // The former agent must be released while SpawnedAgent still refers to him.
    UnregisterAgentEvents();
    SpawnedAgent = agent;
    if (!agent) return;
    agent->Health()->OnDie().AddUnique(this, &EnemySpawnPoint::OnAgentDied);
    agent->Despawned().AddUnique(this, &EnemySpawnPoint::OnAgentDespawned);
    agentEventsRegistered = true;
}

void EnemySpawnPoint::UnregisterAgentEvents() {
    // The flag is cleared even if the agent is already gone, so repeated calls do nothing.
    if (!std::exchange(agentEventsRegistered, false) || !SpawnedAgent) return;
    SpawnedAgent->Health()->OnDie().Remove(this, &EnemySpawnPoint::OnAgentDied);
    SpawnedAgent->Despawned().Remove(this, &EnemySpawnPoint::OnAgentDespawned);
}

/// The agent is cleared at his despawn.
void EnemySpawnPoint::OnAgentDied(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) {
    AgentDied = true;
}

void EnemySpawnPoint::OnAgentDespawned(const Ref<Agent>&) {
    // Has to come before the reference is cleared, because it needs the agent to remove the
    // handlers from.
    UnregisterAgentEvents();
    SpawnedAgent = {};
}

}
