/*
 * Describes the spawn point types and runs the enemy spawn point, which offers patrol points and
 * follows the agent spawned at it. Initialize gathers the patrol points from the children and
 * Validate drops the unusable ones. OnAgentSpawned subscribes to the agent's death and despawning,
 * and the despawning ends both subscriptions and forgets him. SpawnedAgent and
 * agentEventsRegistered have to change in step with those subscriptions.
 */
#include "population/SpawnPoint.h"
#include "agents/Agent.h"
#include "agents/Health.h"
#include "ai/Activities.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SpawnPoint) {}
ENGINE_DESCRIBE(App::AgentSpawnPoint) {}
// The numbers follow the declared order, from Main as 0 to Quest as 4, and must be kept in line
// with it.
ENGINE_DESCRIBE_ENUM(App::PlayerAgentSpawnPoint::SpawnPointType) { type.values = {{"Main", 0}, {"House", 1}, {"Police", 2}, {"Hospital", 3}, {"Quest", 4}}; }
ENGINE_DESCRIBE(App::PlayerAgentSpawnPoint) {
    type.Field("m_Type", &PlayerAgentSpawnPoint::m_Type);
    type.Field("m_QuestID", &PlayerAgentSpawnPoint::m_QuestID);
}
ENGINE_DESCRIBE(App::SpawnPointBase) {
    type.Field("color", &SpawnPointBase::color);
    type.Field("radius", &SpawnPointBase::radius);
    type.Field("arrowForwardSize", &SpawnPointBase::arrowForwardSize);
}
ENGINE_DESCRIBE(App::SpawnPositionBase) { type.Field("order", &SpawnPositionBase::order); }
ENGINE_DESCRIBE(App::EnemySpawnPoint) {
    type.Field("enemyID", &EnemySpawnPoint::enemyID);
    type.Field("enemyType", &EnemySpawnPoint::enemyType);
    type.Field("isAgressive", &EnemySpawnPoint::isAgressive);
    type.Field("agressionRange", &EnemySpawnPoint::agressionRange);
    type.Field("isRandomPatrol", &EnemySpawnPoint::isRandomPatrol);
    type.Field("enableCrimeReporting", &EnemySpawnPoint::enableCrimeReporting);
}

namespace App {

using engine::Ref;

void EnemySpawnPoint::Initialize() {
    // Emptied first, so that points from an earlier call neither remain nor appear twice.
    patrolPoints.Clear();
    Sceneling()->FindAllInChildren(patrolPoints);
    Validate();
}

void EnemySpawnPoint::Validate() {
    // The null test has to come first, because the position is checked through the reference.
    patrolPoints.RemoveAll([](const Ref<PatrolPoint>& point) { return !point || !point->ValidatePosition(2); });
    isValidated = true;
}

const EnemySpawnPoint::PatrolPoints& EnemySpawnPoint::GetPatrolPoints() {
    // The flag spares a second pass: once validated, the list is returned as it is.
    if (!isValidated) Validate();
    return patrolPoints;
}

bool EnemySpawnPoint::HasPatrolPoints() const {
    // Searches the children afresh into a local list, so the answer neither depends on
    // patrolPoints nor changes it. Positions are not checked here. One point makes no patrol: a
    // count of 1 gives false, 2 gives true.
    PatrolPoints points;
    Sceneling()->FindAllInChildren(points, true);
    return points.Count() >= 2;
}

void EnemySpawnPoint::OnAgentSpawned(const Ref<Agent>& agent) {
    // Must run before SpawnedAgent is replaced, because the handlers are removed from the agent it
    // still refers to. A null agent therefore just ends the old subscriptions and leaves the point
    // empty.
    UnregisterAgentEvents();
    SpawnedAgent = agent;
    if (!agent) return;
    agent->Health()->OnDie().AddUnique(this, &EnemySpawnPoint::OnAgentDied);
    agent->Despawned().AddUnique(this, &EnemySpawnPoint::OnAgentDespawned);
    agentEventsRegistered = true;
}

void EnemySpawnPoint::UnregisterAgentEvents() {
    // The exchange clears the flag as it reads it, so a repeated call returns here. With no agent
    // left there is nothing to unsubscribe from.
    if (!std::exchange(agentEventsRegistered, false) || !SpawnedAgent) return;
    SpawnedAgent->Health()->OnDie().Remove(this, &EnemySpawnPoint::OnAgentDied);
    SpawnedAgent->Despawned().Remove(this, &EnemySpawnPoint::OnAgentDespawned);
}

/// He is forgotten only when he leaves.
void EnemySpawnPoint::OnAgentDied(const Ref<Health>&, const Ref<engine::Sceneling>&, DamageTypes, float) { AgentDied = true; }

void EnemySpawnPoint::OnAgentDespawned(const Ref<Agent>&) {
    // Needs SpawnedAgent, so it comes before the reference is cleared.
    UnregisterAgentEvents();
    SpawnedAgent = {};
}

}
