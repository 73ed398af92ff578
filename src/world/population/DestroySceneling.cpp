#include "world/population/DestroySceneling.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/gameplay/QualitySchemeManager.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/population/HumanSpawner.h"
#include "world/population/PlainView.h"
#include "world/population/vehicles/DistantTraffic.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/cars/PlayerCarControls.h"
#include "world/vehicles/damage/VehicleExplosion.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

ENGINE_DESCRIBE(App::DestroySceneling) {}

namespace App {

using engine::Ref;
using Key = EnemyBlackboardKey;

float DestroySceneling::DeadDespawnTime() const { return enemyOwner && enemyOwner->IsQuestOnly ? 10 : 45; }

float DestroySceneling::GetDespawnDistance() const {
    const auto quality = gameplayDirector ? gameplayDirector->QualityScheme() : nullptr;
    if (!quality) return FALLBACK_DESPAWN_DISTANCE;
    const HumanSpawnScheme& people = quality->GetScheme().humanSpawn;
    if (vehicleComponents) {
        if (const auto ship = vehicleComponents->FindComponent<ShipController>()) return ship->LargeShip ? 500 : 150;
        return vehicleComponents->IsStreetVehicle() ? float(people.DespawnDistance)
                                                    : quality->DynamicScheme().VehicleDespawnDistance();
    }
    if (!enemyOwner) return FALLBACK_DESPAWN_DISTANCE;
    return float(enemyOwner->IsQuestOnly ? people.QuestNPCs_DespawnDistance : people.DespawnDistance);
}

void DestroySceneling::Initialize(const Ref<Agent>& owner) {
    enemyOwner = owner.As<EnemyAgent>();
    agentHealth = owner->Health();
    gameplayDirector = owner->GameplayDirector();
    humanSpawner = gameplayDirector ? gameplayDirector->GetManager<HumanSpawner>() : nullptr;
    despawnDistanceSqr = GetDespawnDistance() * GetDespawnDistance();
    IsActive = true;
}

void DestroySceneling::Initialize(const Ref<VehicleComponents>& vehicle) {
    vehicleComponents = vehicle;
    gameplayDirector = vehicle->GameplayDirector();
    vehicleExplosion = vehicle->FindComponent<VehicleExplosion>();
    targettingController = vehicle->FindInChildren<TargettingVehicleController>(true);
    isShip = bool(vehicle->FindComponent<ShipController>());
    despawnDistanceSqr = GetDespawnDistance() * GetDespawnDistance();
    IsActive = true;
}

void DestroySceneling::Update(float deltaTime) {
    if (!CanUpdate() || BodyHold::IsDespawnBlocked(Sceneling())) return;
    if (vehicleComponents)
        UpdateVehicle(deltaTime);
    else if (enemyOwner)
        UpdateAgent(deltaTime);
}

bool DestroySceneling::IsWaiting(float deltaTime) {
    if (DespawnTimer == 0) return false;
    DespawnTimer = std::max(DespawnTimer - deltaTime, 0.0f);
    return DespawnTimer > 0;
}

/// He chose his way while the hero was elsewhere, or it leads down a long street. Nobody vanishes before the hero's
/// eyes, so whoever would be seen beyond the populated area turns round at its edge.
void DestroySceneling::TurnBackAtTheEdge(float deltaTime) {
    constexpr float Interval = 0.5f, Resolve = 5; // seconds; the second until he may change his mind again
    if ((m_UntilTurn -= deltaTime) > 0 || !humanSpawner) return;
    m_UntilTurn = Interval;
    const auto walker = enemyOwner->NavMeshAgent();
    if (!humanSpawner->IsAtTheEdge(enemyOwner->Position()) || enemyOwner->IsScared() || enemyOwner->HasTarget() ||
        enemyOwner->IsQuestCharacter() || !walker || !walker->IsOnMesh() || !walker->HasPath() ||
        !humanSpawner->IsAtTheEdge(walker->Destination()) ||
        !IsInPlainView(gameplayDirector, enemyOwner->Position(), 0.5f))
        return;
    walker->ClearPath(); // and he chooses another one
    m_UntilTurn = Resolve;
}

void DestroySceneling::UpdateAgent(float deltaTime) {
    if (IsWaiting(deltaTime) || enemyOwner->Component::Sceneling()->Parent()) return; // seated or carried
    const bool isDead = agentHealth && agentHealth->Dead();
    if (!isDead) TurnBackAtTheEdge(deltaTime);
    if (isDead && !deathTimer.Running())
        deathTimer.Run(DeadDespawnTime());
    else if (!isDead)
        deathTimer.Stop();
    if (!deathTimer.Done() && !IsFarFromPlayer()) return;
    if (!isDead && IsInPlainView(gameplayDirector, enemyOwner->Position(), 0.5f)) {
        DespawnTimer = 0.5f;
        return;
    }
    deathTimer.Stop();
    if (humanSpawner) humanSpawner->Despawn(enemyOwner, false);
}

bool DestroySceneling::IsFarFromPlayer() const {
    EnemyBlackboard& notes = *enemyOwner->Blackboard();
    const auto player = gameplayDirector->Player();
    if (!player || notes.GetValue<bool>(Key::IgnoreDespawnDistance) || notes.GetValue<bool>(Key::IsWaitingForPickup) ||
        !notes.GetValue<std::string>(Key::QuestID).empty())
        return false;
    const float limit = despawnDistanceSqr * (enemyOwner->IsScared() || enemyOwner->HasTarget() ? 2 : 1);
    const float distance = humanSpawner ? humanSpawner->DistanceFromMiddle(enemyOwner->Position())
                                        : Distance(enemyOwner->Position(), player->Position());
    return distance * distance >= limit;
}

/// After a collision, two trucks can block a street for good, or a car ends where no way leads back to the road.
bool DestroySceneling::CannotGetOn(float deltaTime) {
    constexpr float Patience = 45, StandingSpeed = 0.3f, HalfLength = 3; // seconds, metres a second, metres
    const auto& modes = vehicleComponents->AIVehicleModesHandler;
    const bool isDriven = modes && vehicleComponents->VehicleModesHandler->Mode() == VehicleMode::AI &&
                          vehicleComponents->GetCurrentDriver();
    const bool isHeldUp = isDriven && modes->Mode() == AIVehicleMode::Common &&
                          vehicleComponents->Rigidbody()->Velocity().Length() < StandingSpeed;
    const bool isOnDetour = isDriven && modes->Mode() == AIVehicleMode::Target && targettingController &&
                            targettingController->TargetMode() != TargetMode::Default;
    heldUpTime = isHeldUp || isOnDetour ? heldUpTime + deltaTime : 0;
    return heldUpTime > Patience && !IsInPlainView(gameplayDirector, vehicleComponents->Position(), HalfLength);
}

void DestroySceneling::UpdateVehicle(float deltaTime) {
    const bool isDead = vehicleComponents->health && vehicleComponents->health->Dead();
    const bool isWaiting = IsWaiting(deltaTime);
    const auto player = gameplayDirector->Player();
    const auto quality = gameplayDirector->QualityScheme();
    if ((isWaiting && !isDead) || vehicleComponents->IsQuestLocked || !player) return;
    const float limit =
        (quality && !isShip ? quality->DynamicScheme().VehicleDespawnDistanceSqr() : despawnDistanceSqr) *
        (vehicleComponents->IsPlayerOwner ? 2 : 1);
    const bool isFar = (vehicleComponents->Position() - player->Position()).LengthSquared() >= limit;
    if (!isFar && !CannotGetOn(deltaTime) && (!isDead || isWaiting)) return;
    if (isDead && vehicleExplosion && !vehicleExplosion->IsExploded()) return;
    const auto container = vehicleComponents->FindComponent<PlayerGarbageTruckControl>()
                               ? vehicleComponents->FindInChildren<ContainerParameters>()
                               : nullptr;
    if (container) {
        container->EndLif(true);
        container->ClearAIPoint();
    }
    const auto distant = isFar && !isDead ? gameplayDirector->GetManager<DistantTraffic>() : nullptr;
    if (distant) distant->Continue(vehicleComponents);
    vehicleComponents->Despawn();
}

}
