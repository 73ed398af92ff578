/*
 * Decides when a person or a vehicle is taken out of the world. One of the two Initialize
 * overloads binds the owner, and Update then follows the path for agents or the one for vehicles.
 * Both count down DespawnTimer and both use DistanceLeft, which turns limits and exemptions into
 * metres that reach zero when the owner is too far away. People leave through the spawner,
 * vehicles through their own Despawn. DistanceLeft and SecondsLeft change nothing, so others may
 * ask them at any time.
 */
#include "world/population/DestroySceneling.h"
#include "engine/core/Describe.h"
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
#include "world/vehicles/StreetVehicleModesHelper.h"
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

// Reads the director and the owner, so both Initialize overloads set these before they call it.
// Without a quality scheme or an owner the fallback applies.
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

void DestroySceneling::UpdateAgent(float deltaTime) {
    if (IsWaiting(deltaTime) || enemyOwner->Component::Sceneling()->Parent()) return; // seated or carried
    const bool isDead = agentHealth && agentHealth->Dead();
    // Started once per death, as a restart in every frame would never let it run out. Somebody who
    // is alive again stops it.
    if (isDead && !deathTimer.Running())
        deathTimer.Run(DeadDespawnTime());
    else if (!isDead)
        deathTimer.Stop();
    // Either reason is enough: dead for long enough, or too far away.
    if (!deathTimer.Done() && DistanceLeft() > 0) return;
    deathTimer.Stop();
    if (humanSpawner) humanSpawner->Despawn(enemyOwner, false);
}

bool DestroySceneling::AwaitsPlayer(const VehicleComponents& vehicle) {
    const auto flown = vehicle.IsPlayerOwner ? vehicle.GameplayDirector()->Player()->GetVehicle() : nullptr;
    return flown && flown->type == VehicleType::Drone;
}

float DestroySceneling::DistanceLeft() const {
    constexpr float Endless = std::numeric_limits<float>::infinity();
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    if (!player || !IsActive) return Endless;
    if (vehicleComponents) {
        if (vehicleComponents->IsQuestLocked || AwaitsPlayer(*vehicleComponents)) return Endless;
        const auto quality = gameplayDirector->QualityScheme();
        // Squared limits are doubled for the player's own vehicle, which makes the distance about
        // 1.41 times as long: 100 metres become 141.
        const float limitSqr =
            quality && !isShip ? quality->DynamicScheme().VehicleDespawnDistanceSqr() : despawnDistanceSqr;
        return std::sqrt(limitSqr * (vehicleComponents->IsPlayerOwner ? 2 : 1)) -
               Distance(vehicleComponents->Position(), player->Position());
    }
    if (!enemyOwner) return Endless;
    constexpr float Plenty = 10; // metres: those who are exempt make no difference yet
    const float away = Distance(enemyOwner->Position(), player->Position()), limit = std::sqrt(despawnDistanceSqr);
    // Spares the blackboard for most of the way. With a limit of 100, someone 80 metres away gets
    // 20 at once; at 95 only 5 remain, and the exemptions below are looked up.
    if (limit - away > Plenty) return limit - away;
    EnemyBlackboard& notes = *enemyOwner->Blackboard();
    if (notes.GetValue<bool>(Key::IgnoreDespawnDistance) || notes.GetValue<bool>(Key::IsWaitingForPickup) ||
        !notes.GetValue<std::string>(Key::QuestID).empty())
        return Endless;
    // Someone who is scared or has a target gets the longer limit too: at 95 of 100 metres he has
    // about 46 left instead of 5.
    const bool isBusy = enemyOwner->IsScared() || enemyOwner->HasTarget();
    return limit * (isBusy ? std::numbers::sqrt2_v<float> : 1) - away;
}

float DestroySceneling::SecondsLeft() const {
    constexpr float Endless = std::numeric_limits<float>::infinity();
    if (!IsActive || BodyHold::IsDespawnBlocked(Sceneling())) return Endless;
    // A person only has an end in sight while the death timer runs and no parent carries him,
    // which matches the conditions in UpdateAgent.
    if (!vehicleComponents)
        return deathTimer.Running() && !Sceneling()->Parent() ? std::max(deathTimer.GetRemainingTime(), 0.0f) : Endless;
    const bool isWreck = vehicleExplosion && vehicleExplosion->IsExploded() && !vehicleComponents->IsQuestLocked;
    // A wreck has what is left of DespawnTimer, since UpdateVehicle keeps it until that has run
    // out.
    return isWreck ? DespawnTimer : Endless;
}

/// After a collision, two trucks can block a street for good, or a car ends where no way leads back to the road.
/// Whoever flees from his car may never come back to it.
bool DestroySceneling::CannotGetOn(float deltaTime) {
    constexpr float Patience = 45, StandingSpeed = 0.3f, HalfLength = 3; // seconds, metres a second, metres
    const engine::Vector3 position = vehicleComponents->Position();      // the body below an AI rider has no velocity
    // Speed is measured by the way since the last call, and the exchange stores the new position
    // for the next one. At 0.02 seconds a frame, up to 6 millimetres count as standing.
    const bool isStanding = Distance(std::exchange(lastPosition, position), position) <= StandingSpeed * deltaTime;
    const auto& modes = vehicleComponents->AIVehicleModesHandler;
    const auto& street = vehicleComponents->streetVehicleModesHelper;
    const bool isRidden = street && street->Mode() == StreetVehicleMode::AI;
    const bool isDriven = modes && vehicleComponents->VehicleModesHandler->Mode() == VehicleMode::AI;
    const bool isAI = isRidden || isDriven;
    const bool isHeldUp = isStanding && (isRidden || (isDriven && modes->Mode() == AIVehicleMode::Common));
    const bool isOnDetour = isDriven && modes->Mode() == AIVehicleMode::Target && targettingController &&
                            targettingController->TargetMode() != TargetMode::Default;
    const bool hasDriver = bool(vehicleComponents->GetCurrentDriver());
    // Remembered after the driver has gone, so that an abandoned car can still be told from a
    // parked one. It is forgotten as soon as the player owns the vehicle.
    wasInTraffic = (wasInTraffic || (isAI && hasDriver)) && !vehicleComponents->IsPlayerOwner;
    // With a driver, it must stand in normal traffic or be off its usual target mode; without one,
    // it is enough that it was in traffic.
    const bool isBlocking = hasDriver ? isHeldUp || isOnDetour : wasInTraffic;
    // One frame without a blockage starts the 45 seconds again.
    heldUpTime = isBlocking ? heldUpTime + deltaTime : 0;
    // Even then it stays for as long as the player could see it vanish.
    return heldUpTime > Patience && !IsInPlainView(gameplayDirector, position, HalfLength);
}

void DestroySceneling::UpdateVehicle(float deltaTime) {
    const bool isDead = vehicleComponents->health && vehicleComponents->health->Dead();
    // Called before any return, so that the timer also runs down for a vehicle that is locked by a
    // quest.
    const bool isWaiting = IsWaiting(deltaTime);
    if ((isWaiting && !isDead) || vehicleComponents->IsQuestLocked || !gameplayDirector->Player()) return;
    const bool isFar = DistanceLeft() <= 0;
    // Distance overrules the wait of a dead vehicle, but not that of an intact one, which has
    // already returned above. Nearby, a dead one goes when its timer is at zero, an intact one
    // only when it cannot get on.
    if (!isFar && !CannotGetOn(deltaTime) && (!isDead || isWaiting)) return;
    // One that is still to explode is kept until it has, however far away it is.
    if (isDead && vehicleExplosion && !vehicleExplosion->IsExploded()) return;
    const auto container = vehicleComponents->FindComponent<PlayerGarbageTruckControl>()
                               ? vehicleComponents->FindInChildren<ContainerParameters>()
                               : nullptr;
    // The container's work is ended while the truck is still there, before Despawn takes it away.
    if (container) {
        container->EndLif(true);
        container->ClearAIPoint();
    }
    vehicleComponents->Despawn();
}

}
