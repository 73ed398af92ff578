/*
 * Steers AI riders by a navigation agent. Enabling swaps the obstacle for the agent and picks a
 * first target, disabling swaps them back; in between, OnUpdate renews the destination whenever
 * the rider has come to rest or the followed player has moved on. The bicycle replaces the update
 * with its own, which also derives a steering angle from the turn of the body.
 */
#include "world/vehicles/riding/AIRiders.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/bikes/BicycleParts.h"

ENGINE_DESCRIBE(App::AIStreetController) {}
ENGINE_DESCRIBE(App::AIGyroboardController) {}
ENGINE_DESCRIBE(App::AIUnicycleController) {}
ENGINE_DESCRIBE(App::AIBicycleController) {}

namespace App {

void AIStreetController::OnInitialize() {
    agent = GetComponentSafe<engine::NavAgent>(this);
    navMeshObstacle = FindComponent<engine::NavObstacle>();
    humanSpawner = gameplayDirector->GetManager<HumanSpawner>();
}

void AIStreetController::OnSpawn() {
    if (IsEnabled()) EnableAI();
}

void AIStreetController::EnableAI() {
    // May be called before OnInitialize has found the agent.
    if (!agent) return;
    // The obstacle goes first: it would cut a hole in the mesh right where the agent has to stand.
    if (navMeshObstacle) navMeshObstacle->SetEnabled(false);
    agent->SetEnabled(true);
    Roam();
}

void AIStreetController::DisableAI() {
    if (!agent) return;
    agent->SetEnabled(false);
    if (navMeshObstacle) navMeshObstacle->SetEnabled(true);
    SetFollowingPlayer(false);
}

void AIStreetController::SetFollowingPlayer(bool isFollowing) {
    // On the change from following to not following he gets a new target at once, instead of
    // riding on to the player's last position.
    if (m_FollowingPlayer && !isFollowing && IsEnabled()) Roam();
    m_FollowingPlayer = isFollowing;
}

void AIStreetController::Roam() {
    if (!humanSpawner || agent->IsPathPending() || !agent->IsOnMesh()) return;
    const engine::Vector3 target = humanSpawner->GetRandomTargetPoint(Sceneling());
    if (target != engine::Vector3::Zero) agent->SetDestination(target); // zero means that none was found
}

void AIStreetController::UpdateDestination() {
    if (agent->IsPathPending() || !agent->IsOnMesh()) return;
    if (!m_FollowingPlayer) {
        // Hardly any desired speed means that he has arrived or is stuck; both call for a new
        // target.
        if (agent->DesiredVelocity().Length() < 0.1f) Roam();
    } else if (const auto player = gameplayDirector->Player()) {
        // The half metre of slack saves a new path search in each frame for a player who barely
        // moves.
        if (Distance(agent->Destination(), player->Position()) > 0.5f) agent->SetDestination(player->Position());
    }
}

void AIStreetController::OnUpdate(float) {
    if (!agent->IsOnMesh()) return;
    // Stopped, not disabled: the agent keeps its place and its path for afterwards.
    agent->SetStopped(paralyzeTimer.InProgress());
    UpdateDestination();
}

void AIBicycleController::OnInitialize() {
    AIStreetController::OnInitialize();
    bicycleAnimator = GetComponentSafe<BicycleAnimator>(this);
}

void AIBicycleController::OnObjectEnabled() {
    // Otherwise the first frame would take all turning since the last ride for one sharp bend.
    lastYAngle = Sceneling()->EulerAngles().y;
    EnableAI();
}

void AIBicycleController::OnObjectDisabled() {
    DisableAI();
    if (bicycleAnimator) bicycleAnimator->SetSpeed(0, 0);
}

void AIBicycleController::OnUpdate(float deltaTime) {
    constexpr float MaxSteer = 30, SteerRate = 100; // degrees, degrees per second
    // Unlike the base class, paralysis here takes the agent off entirely, and the wheels stand
    // still.
    agent->SetEnabled(!paralyzeTimer.InProgress());
    if (!agent->IsEnabled()) return bicycleAnimator->SetSpeed(0, 0);
    UpdateDestination();
    if (deltaTime <= 0) return;
    const float yaw = Sceneling()->EulerAngles().y;
    const float turnRate = engine::DeltaAngle(std::exchange(lastYAngle, yaw), yaw) / deltaTime;
    // Half the turn rate, at most 30 degrees: 20 degrees per second steer by 10, 90 would give 45
    // and are cut to 30. In a frame of 0.02 s the handlebar moves by 2 degrees at most.
    lastSteerAngle =
        engine::MoveTowards(lastSteerAngle, engine::Clamp(turnRate / 2, -MaxSteer, MaxSteer), SteerRate * deltaTime);
    bicycleAnimator->SetSpeed(agent->DesiredVelocity().Length(), lastSteerAngle);
}

}
