/*
 * Brings ships onto water near an agent, or moves one that already exists, and optionally seats
 * the player in it. New ships go through Load, which instantiates them asynchronously high above
 * the water, and then through Launch, which places both new and existing ships by way of
 * FindClosestWaterPosition. The list spawned connects the parts: GetShip searches it for a ship to
 * reuse, Update hides or despawns its distant entries, and OnVehicleDespawn takes them out.
 */
#include "world/population/vehicles/ShipSpawner.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/drivers/ShipDriver.h"
#include "world/water/Water.h"

ENGINE_DESCRIBE(App::ShipSpawner) {
    ENGINE_FIELD(deactivationDistance);
    ENGINE_FIELD(destroyDistance);
    ENGINE_FIELD(distanceCheckInterval);
    ENGINE_FIELD(blockingLayers);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

// Because wrecks are skipped, a respawn after a ship's destruction loads a new one instead of
// moving the wreck.
Ref<ShipController> ShipSpawner::GetShip(std::string_view id) const {
    const auto* found = spawned.Find([&](const auto& ship) { // a wreck is none
        return ship && ship->Vehicle->Settings()->ID() == id && !ship->Vehicle->Health()->Dead();
    });
    return found ? *found : nullptr;
}

void ShipSpawner::SpawnShip(const std::string& id, const Ref<Water>& water, const Ref<Agent>& sender,
                            OnSpawned onSpawned) {
    Load(id, water, sender, false, std::move(onSpawned));
}

void ShipSpawner::SpawnInShip(const std::string& id, const Ref<Water>& water, const Ref<Agent>& sender) {
    // Seating has to wait for the load, so it is passed on as the callback.
    Load(id, water, sender, true, [this](const Ref<VehicleComponents>& vehicle) { SeatHero(vehicle); });
}

void ShipSpawner::Respawn(const std::string& id, const Ref<Water>& water, const Ref<Agent>& sender,
                          bool isRespawnFromMobileShop) {
    if (const auto ship = GetShip(id))
        Launch(ship, water, sender, isRespawnFromMobileShop);
    else
        Load(id, water, sender, isRespawnFromMobileShop, {});
}

// An existing ship is moved and boarded at once; otherwise SpawnInShip loads one and seats the
// player later.
void ShipSpawner::RespawnInShip(const std::string& id, const Ref<Water>& water, const Ref<Agent>& sender) {
    const auto ship = GetShip(id);
    if (!ship) return SpawnInShip(id, water, sender);
    Launch(ship, water, sender, true);
    SeatHero(ship->Vehicle);
}

void ShipSpawner::Load(const std::string& id, const Ref<Water>& water, const Ref<Agent>& sender, bool isFromMobileShop,
                       OnSpawned onSpawned) {
    const auto record = VehicleSpawnerBase::FindSettings(id).As<ShipSettingsItem>();
    if (!record) return;
    // Without a ship this yields a place 500 metres above the start. The final one depends on the
    // ship's size, which is known only once the object exists.
    const Vector3 waitingPlace = FindClosestWaterPosition(sender, water, {}, isFromMobileShop);
    const auto load = engine::Blueprint::InstantiateAsync(record->BlueprintReference().address, this, waitingPlace, {});
    load.Then(this, [=, this](const Ref<engine::Sceneling>& object) {
        if (!object) return;
        // The sender may have gone during the load, and Launch needs it to find a place.
        if (!m_GameplayDirector || !sender) return object->Destroy();
        const auto vehicle = object->FindComponent<VehicleComponents>();
        const auto ship = object->FindComponent<ShipController>();
        const auto onDespawn = [self = Ref<ShipSpawner>(this)](const auto& one) { self->OnVehicleDespawn(one); };
        vehicle->Initialize(record, m_GameplayDirector, onDespawn, false);
        vehicle->SetSpawnInfo(true, SpawnReason::DirectRequest);
        spawned.Add(ship);
        // Placed before Spawn, so the ship does not spawn at its waiting place in the air.
        Launch(ship, water, sender, isFromMobileShop);
        vehicle->Spawn();
        if (onSpawned) onSpawned(vehicle);
    });
}

void ShipSpawner::Launch(const Ref<ShipController>& ship, const Ref<Water>& water, const Ref<Agent>& sender,
                         bool isFromMobileShop) const {
    // Update may have switched off a ship that was far from the player.
    ship->Sceneling()->SetActive(true);
    // This call also turns the ship, since the search needs its final rotation.
    ship->Sceneling()->SetPosition(FindClosestWaterPosition(sender, water, ship, isFromMobileShop));
    // A ship moved while under way would otherwise keep its old speed.
    ship->Vehicle->ResetVelocity();
    if (water) ship->SetUsedWater(water->WaterDataProvider());
    if (!ship->Vehicle->driver) ship->InitializeEngines();
}

void ShipSpawner::SeatHero(const Ref<VehicleComponents>& vehicle) const {
    const auto hero = m_GameplayDirector->Player();
    if (!hero || !hero->IsAlive() || vehicle->driver) return;
    // Ends the driving of any current vehicle before the ship's driver takes over.
    if (const auto driver = hero->GetActiveVehicleDriver()) driver->ResetStates();
    hero->GetDriver<ShipDriver>()->RunDirectlySitting(vehicle, false);
}

// Looks for a free berth by probing outwards from the start, first along the preferred direction
// and then along its opposite. It also sets the ship's rotation. Without water it returns the zero
// vector.
Vector3 ShipSpawner::FindClosestWaterPosition(const Ref<Agent>& sender, const Ref<Water>& water,
                                              const Ref<ShipController>& ship, bool isSpawnFromMobileShop) const {
    if (!water) return {};
    const auto sea = water->Sceneling();
    const Vector3 start =
        isSpawnFromMobileShop ? sea->Position() : sender->Position() + sender->Sceneling()->Forward() * 2;
    if (!ship) return start + Vector3::Up * 500;
    Vector3 direction = (water->Bounds().Center() - start).Flat().Unit();
    if (water->useDirectionFromMap && water->mapCenter) {
        // The two cancel out where the water surrounds the map.
        const Vector3 offshore = (start - water->mapCenter->Position()).Flat().Unit();
        // If the start lies east of a map centre that is also the water's centre, one vector
        // points west and the other east. Their sum is zero, so the one leading away from the map
        // is used.
        direction = (direction + offshore).Length() > 0.01f ? (direction + offshore).Unit() : offshore;
    }
    if (direction == Vector3::Zero) direction = sea->Forward(); // from the water's very centre
    // Unless the water dictates its own heading, the ship lies broadside to the direction. Its
    // width then runs along the search line, which is why the steps below are measured in size.x.
    const Quaternion heading = water->forceShipDirection ? Quaternion::Look(sea->Forward())
                                                         : Quaternion::Look(direction) * Quaternion::Euler(0, 90, 0);
    ship->Sceneling()->SetRotation(heading);

    const Vector3 size = ship->FindComponent<engine::BoxCollider>()->Size() * ship->Sceneling()->Scale();
    // The ship itself is excluded, or its own colliders could block the probe.
    const engine::Filter filter{.layers = blockingLayers, .hitsTriggers = false, .without = ship->Sceneling()};
    constexpr float Sky = 40; // metres: houses on a quay also stand above the water
    Vector3 candidate;
    for (const Vector3 ahead : {direction, -direction}) { // off an island and in a river the first may lead inland
        float side = 1;
        // Small ships try 1.8, 2.8 and so on up to 9.8 widths, large ones 1 to 9.75 in quarter
        // steps. The side flips with each step, so one distance fans out to the right and the next
        // to the left.
        for (float widths = ship->LargeShip ? 1 : 1.8f; widths < 10;
             widths += ship->LargeShip ? 0.25f : 1, side = -side) {
            for (const float angle : {0, 20, 40, 60}) {
                // For a ship 4 metres wide the first probe lies (1.8 + 0.5) * 4 = 9.2 metres out,
                // plus the ship's own addition.
                const float distance = (widths + 0.5f) * size.x + ship->OffshoreDistanceAddition;
                candidate = start + Quaternion::Euler(0, angle * side, 0) * ahead * distance;
                candidate.y = water->WaterSurfaceYpos() + size.y / 2;
                // Sweeps the ship's box from 40 metres up down to the berth. The extra half metre
                // of half-height lets it reach 0.5 metres below the surface, so ground just under
                // water blocks it too.
                if (!engine::Physics::CastBox(candidate + Vector3::Up * Sky, size / 2 + Vector3::Up * 0.5f, heading,
                                              Vector3::Down, Sky, filter))
                    return candidate;
            }
        }
    }
    // With every probe blocked the last one is used, so the caller still gets a position.
    return candidate;
}

void ShipSpawner::Update(float) {
    if (!distanceCheckTimer.Done()) return;
    distanceCheckTimer.Run(distanceCheckInterval);
    const auto hero = m_GameplayDirector->Player();
    // Without a player the count is 0 and the ships stay as they are.
    for (int i = hero ? spawned.Count() : 0; i-- > 0;) {
        const auto ship = spawned[i];
        if (!ship) continue;
        // Halving the distance doubles both limits for large ships: one 600 metres away is treated
        // as if it were at 300.
        const float distance = Distance(hero->Position(), ship->Sceneling()->Position()) / (ship->LargeShip ? 2 : 1);
        // A ship that may not be destroyed by distance is only switched on or off, and comes back
        // when the player returns.
        if (ship->EnableDistanceDestroy && distance > destroyDistance)
            ship->Vehicle->Despawn();
        else
            ship->Sceneling()->SetActive(distance < deactivationDistance);
    }
}

void ShipSpawner::OnVehicleDespawn(const Ref<VehicleComponents>& vehicle) {
    // Also clears out entries whose ship no longer exists.
    spawned.RemoveAll([&](const auto& ship) { return !ship || ship->Vehicle == vehicle; });
    VehicleSpawnerBase::ReleaseInstance(vehicle);
}

}
