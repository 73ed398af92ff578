/*
 * Keeps parking spots stocked with locked vehicles while the player is near, and clears them once
 * he has been away for a while. OnInitialize makes one record per spot, and Update walks through
 * these records in scans, moving each through its states. TrySpawn rolls a vehicle and asks the
 * shared spawner for it; OnVehicleSpawned finishes the job when it arrives. A vehicle that is
 * driven off or despawned leaves its spot through Vacate, while a destroyed one blocks the spot
 * first and stays tied to it as a wreck.
 */
#include "world/population/vehicles/EmptyVehicleSpawner.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/map/MapIcon.h"
#include "world/population/DestroySceneling.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE_ENUM(App::EmptyVehicleSpawner::CarType) { type.values = {{"Common", 0}, {"Taxi", 1}, {"Sport", 2}}; }
ENGINE_DESCRIBE(App::ParkedVehicleRollData) {
    ENGINE_FIELD(m_Category);
    ENGINE_FIELD(m_Vehicle);
    ENGINE_FIELD(m_Probability);
    ENGINE_FIELD(m_ReuseTime);
    ENGINE_FIELD(m_Lock);
}
ENGINE_DESCRIBE(App::ParkedVehicleRollTable) { ENGINE_FIELD(Records); }
ENGINE_DESCRIBE(App::VehicleSpawnPoint::Box) {
    ENGINE_FIELD(center);
    ENGINE_FIELD(size);
}
ENGINE_DESCRIBE(App::VehicleSpawnPoint) {
    ENGINE_FIELD(m_SpawnTable);
    ENGINE_FIELD(vehicleID);
    ENGINE_FIELD(motorbikesOnly);
    ENGINE_FIELD(bounds);
}
ENGINE_DESCRIBE(App::EmptyVehicleSpawner::ProbabilityData) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Probability);
}
ENGINE_DESCRIBE(App::EmptyVehicleSpawner) {
    ENGINE_FIELD(m_SpawnDistance);
    ENGINE_FIELD(m_DespawnDelay);
    ENGINE_FIELD(m_IsSpawnSecret);
    ENGINE_FIELD(m_ReactivationDuration);
    ENGINE_FIELD(m_ReactivationKillDuration);
    ENGINE_FIELD(probability);
    ENGINE_FIELD(m_MediumLockPriceRange);
}

namespace App {

using engine::Payload;
using engine::Ref;
using engine::Time;
using engine::Vector3;

namespace {

// Pass the vehicle that already stands in the spot as `without`, or the test would find that
// vehicle itself.
bool HasRoom(const VehicleSpawnPoint& point, const Ref<engine::Sceneling>& without = {}) {
    constexpr auto Occupants = LayerMasks::Of({Layers::Impact, Layers::Player, Layers::Enemy});
    const engine::Bounds& room = point.BoundsRelative();
    return engine::Physics::IsBoxFree(room.Center(), room.Extents(), point.Sceneling()->Rotation(),
                                      {.layers = Occupants, .hitsTriggers = false, .without = without});
}

// The real wait is longer, as scans start at least 2 s apart: a spot blocked at 0 s becomes Ready
// in the scan at 6 s and is tried again in the one at 8 s.
constexpr float RetryDelay = 5; // seconds

void ShowSpotIcon(const Ref<VehicleSpawnPoint>& point, bool isShown) {
    if (point && point->MapIcon()) point->MapIcon()->SetEnabled(isShown);
}

}

void VehicleSpawnPoint::OnObjectCreated() {
    // Computed once, in world coordinates; a spot that is moved later would still test its old
    // place.
    boundsRelative = engine::Bounds::Around(Position() + bounds.center, bounds.size);
    mapIcon = FindComponent<Zt::Map::MapIcon>();
}

void EmptyVehicleSpawner::OnInitialize() {
    m_Spawner = m_GameplayDirector->GetManager<VehicleSpawner>();
    engine::List<Ref<VehicleSpawnPoint>> points;
    Sceneling()->FindAllInChildren(points);
    // From here on the list keeps its order and size, so the index that a pending spawn carries
    // still means the same spot.
    m_SpawnPointData.Clear();
    for (const auto& point : points) {
        SpawnPointData& spot = m_SpawnPointData.Add({.SpawnPoint = point});
        // Each spot gets its own copy of the entries, so the rest time and use count of an entry
        // in one spot do not affect another spot.
        for (const auto& record : point->SpawnTable().Records) spot.SpawnTable.Add({.Config = record});
        ShowSpotIcon(point, false);
    }
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleEnter, this, &EmptyVehicleSpawner::OnPlayerVehicleEnter);
    // The hub's own event is not raised for a vehicle that its despawn releases.
    ServiceLocator::SubscribeMessage(MessageID::Vehicle::Despawn, this, &EmptyVehicleSpawner::OnVehicleDespawned);
}

void EmptyVehicleSpawner::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Player::VehicleEnter, this,
                                       &EmptyVehicleSpawner::OnPlayerVehicleEnter);
    ServiceLocator::UnsubscribeMessage(MessageID::Vehicle::Despawn, this, &EmptyVehicleSpawner::OnVehicleDespawned);
}

void EmptyVehicleSpawner::Update(float) {
    const auto player = m_GameplayDirector->Player();
    if (!player || !m_Spawner) return;
    const Vector3 position = player->Position();
    // The first index lies beyond any list, so the first update comes here and waits for the timer
    // that OnRun started. The interval runs from the start of one scan to the start of the next,
    // not from its end.
    if (m_NextSpot >= m_SpawnPointData.Count()) {
        if (!m_ScanTimer.Done()) return;
        m_ScanTimer.Run(SCAN_INTERVAL);
        m_NextSpot = 0;
    }
    // One spawn or despawn per frame; the scan continues in the next.
    for (bool isBusy = false; !isBusy && m_NextSpot < m_SpawnPointData.Count(); ++m_NextSpot) {
        SpawnPointData& spot = m_SpawnPointData[m_NextSpot];
        const bool wasOccupied = spot.State == EState::Occupied;
        switch (spot.State) {
        case EState::Ready: TrySpawn(m_NextSpot, position); break;
        case EState::RollFailed:
            // Near the player a failed roll stands, so the spot stays empty while he is around.
            // Once he is out of range, TrySpawn fails its distance test and blocks the spot, which
            // makes it Ready later for a new roll.
            if (!IsInSpawnDistance(position, spot.SpawnPoint->Position())) TrySpawn(m_NextSpot, position);
            break;
        case EState::Spawning: break;
        case EState::Occupied: TryDespawn(spot, position); break;
        case EState::Blocked:
            // Just the state changes here; the next scan tries to spawn.
            if (Time::SinceSceneLoaded() > spot.BlockedTime) spot.State = EState::Ready;
            break;
        }
        // Ready to Spawning and Occupied to Blocked count as work and end the loop, Ready to
        // Blocked does not. A spot that is still loading ends it too, as wasOccupied is false for
        // it. The index has moved on by then, so the next frame starts with the following spot.
        isBusy = wasOccupied != (spot.State == EState::Spawning || spot.State == EState::Occupied);
    }
}

bool EmptyVehicleSpawner::IsPlayerLookingAt(Vector3 position) const {
    if (!m_IsSpawnSecret) return false;
    const auto camera = m_GameplayDirector->Camera()->Sceneling();
    // With camera and spot at the same height, 0.5 means 60 degrees to either side of the view
    // direction. Walls between them are not considered.
    return Dot((position - camera->Position()).Unit().Flat(), camera->Forward().Flat()) > 0.5f;
}

bool EmptyVehicleSpawner::CanSpawn(const VehicleSpawnPoint& point, Vector3 playerPosition) const {
    // The physics query comes last, so it runs just for spots that pass the simpler tests.
    return m_Spawner->CanSpawn() && IsInSpawnDistance(playerPosition, point.Position()) &&
           !IsPlayerLookingAt(point.Position()) && HasRoom(point);
}

// Does not touch the spot's Vehicle; Health_OnDie relies on that to keep track of the wreck.
void EmptyVehicleSpawner::Block(SpawnPointData& spot, float seconds) {
    spot.State = EState::Blocked;
    spot.BlockedTime = Time::SinceSceneLoaded() + seconds;
}

void EmptyVehicleSpawner::TrySpawn(int spotIndex, Vector3 playerPosition) {
    SpawnPointData& spot = m_SpawnPointData[spotIndex];
    if (!CanSpawn(*spot.SpawnPoint, playerPosition)) return Block(spot, RetryDelay);
    const auto settings = Roll(spot);
    // Set before the request, so that a callback that came at once would not have its own state
    // overwritten.
    spot.State = settings ? EState::Spawning : EState::RollFailed;
    if (!settings) return;
    // The vehicle may arrive after this spawner is gone, hence the test of `self` in the callback.
    m_Spawner->SpawnVehicle(settings->ID(), spot.SpawnPoint->Position(), spot.SpawnPoint->Sceneling()->Rotation(),
                            [self = Ref(this), spotIndex](const auto& vehicle) {
                                if (self) self->OnVehicleSpawned(vehicle, spotIndex);
                            });
}

Ref<VehicleSettingsItem> EmptyVehicleSpawner::Roll(SpawnPointData& spot) const {
    const double now = Time::SinceSceneLoaded();
    // An entry that still rests goes into this roll with probability 0.
    for (SpawnConfigData& entry : spot.SpawnTable)
        entry.m_Probability = now < entry.NextSpawnTime ? 0 : entry.Config.Probability();
    SpawnConfigData* rolled = RollCalculator::Roll(spot.SpawnTable);
    // An entry that leaves the spot empty returns before the count goes up, so it does not rest
    // and can come up again in the next roll.
    if (!rolled || IsEmpty(rolled->Config.Category())) return {};
    // The rest grows with each use: a reuse time of 60 s gives 60 s after the first, 120 s after
    // the second and 180 s after the third. It counts from the roll, not from when the vehicle
    // leaves.
    rolled->NextSpawnTime = rolled->Config.ReuseTime() * float(++rolled->SpawnCount) + now;
    if (!rolled->Config.Vehicle().empty()) return VehicleSpawnerBase::FindSettings(rolled->Config.Vehicle());
    return GetRandomElement(VehicleSpawnerBase::GetCategoryItems(rolled->Config.Category()));
}

void EmptyVehicleSpawner::OnVehicleSpawned(const Ref<VehicleComponents>& vehicle, int spotIndex) {
    // The spawner was shut down while the vehicle was loading, so no spot may take it.
    if (!IsInitialized()) return vehicle->Despawn();
    SpawnPointData& spot = m_SpawnPointData[spotIndex];
    // Has to come before the assignments below, since it empties Vehicle, hides the icon and sets
    // the state to Blocked.
    Vacate(spot);                                           // a wreck that was pushed off the spot
    if (!HasRoom(*spot.SpawnPoint, vehicle->Sceneling())) { // somebody came while it was being loaded
        vehicle->Despawn();
        return Block(spot, RetryDelay);
    }
    if (vehicle->health) vehicle->health->OnDie().AddUnique(this, &EmptyVehicleSpawner::Health_OnDie);
    // Set after the room test, so that the despawn message of a rejected vehicle finds no spot to
    // vacate.
    spot.Vehicle = vehicle;
    if (vehicle->NavmeshObstacle) vehicle->NavmeshObstacle->SetCarving(true); // people walk round it
    spot.State = EState::Occupied;
    spot.DespawnTime = Time::SinceSceneLoaded() + m_DespawnDelay;
    ShowSpotIcon(spot.SpawnPoint, true);
    // While it is parked, TryDespawn decides when it goes; Vacate switches its own removal by
    // distance back on.
    EnableDestroyer(vehicle, false);
    vehicle->Lock(CalculateLockDifficulty(*vehicle->Settings()));
}

LockDifficulty EmptyVehicleSpawner::CalculateLockDifficulty(const VehicleSettingsItem& settings) const {
    const auto& prices = settings.Prices().Prices();
    int highest = 0;
    for (const auto& price : prices) {
        // One price in another currency is enough for Hard, whatever the others are.
        if (price.currencyType != CurrencyType::GameMoney) return LockDifficulty::Hard;
        highest = std::max(highest, price.quantity);
    }
    // No price at all counts as Hard as well. Both ends of the range are Medium: with 1000 to
    // 5000, a highest price of 800 is Easy, 1000 and 5000 are Medium and 5001 is Hard.
    if (prices.IsEmpty() || highest > m_MediumLockPriceRange.Max) return LockDifficulty::Hard;
    return highest < m_MediumLockPriceRange.Min ? LockDifficulty::Easy : LockDifficulty::Medium;
}

void EmptyVehicleSpawner::EnableDestroyer(const Ref<VehicleComponents>& vehicle, bool enable) {
    if (!vehicle) return;
    // A vehicle has its removal in one of two components; the first one found is switched, and a
    // vehicle with neither is left as it is.
    if (const auto despawner = vehicle->GetVehicleComponent<DestroySceneling>())
        despawner->IsActive = enable;
    else if (const auto destroyer = vehicle->FindComponent<DistantTankDestroyer>())
        destroyer->SetEnabled(enable);
}

void EmptyVehicleSpawner::TryDespawn(SpawnPointData& spot, Vector3 playerPosition) {
    const double now = Time::SinceSceneLoaded();
    const Vector3 position = spot.SpawnPoint->Position();
    // Each scan with the player in range moves the deadline, so with a delay of 30 s he must have
    // been away for that long without a break that a scan noticed.
    if (IsInSpawnDistance(playerPosition, position))
        spot.DespawnTime = now + m_DespawnDelay;
    else if (now >= spot.DespawnTime && !IsPlayerLookingAt(position)) {
        // BlockedTime is not renewed, so an earlier one that has passed lets the next scan make
        // the spot Ready.
        spot.State = EState::Blocked;
        // A copy, because the despawn message leads to Vacate, which empties spot.Vehicle while
        // the vehicle is still in use here.
        const auto vehicle = spot.Vehicle;
        if (!vehicle) return;
        // One that was towed or carried along must not vanish beside the player: it despawns by distance from now on.
        if (vehicle->IsQuestLocked || IsInSpawnDistance(playerPosition, vehicle->Position()))
            Vacate(spot);
        else
            vehicle->Despawn();
    }
}

EmptyVehicleSpawner::SpawnPointData* EmptyVehicleSpawner::FindSpot(const Ref<VehicleComponents>& vehicle) {
    // Without the test for an empty reference, a search for nothing would match the first spot
    // that has no vehicle.
    return vehicle ? m_SpawnPointData.Find([&](const SpawnPointData& spot) { return spot.Vehicle == vehicle; })
                   : nullptr;
}

bool EmptyVehicleSpawner::IsSpawnedVehicle(const Ref<VehicleComponents>& vehicle) const {
    // The cast just lets this share the search; nothing is changed.
    return const_cast<EmptyVehicleSpawner*>(this)->FindSpot(vehicle);
}

void EmptyVehicleSpawner::Vacate(SpawnPointData& spot) {
    const auto vehicle = std::exchange(spot.Vehicle, {});
    // Its later death, somewhere on the road, must not block this spot.
    if (vehicle && vehicle->health) vehicle->health->OnDie().RemoveAll(this);
    // A vehicle that a quest has locked keeps its removal switched off, or it could vanish while
    // the quest needs it.
    if (vehicle && !vehicle->IsQuestLocked) EnableDestroyer(vehicle, true);
    ShowSpotIcon(spot.SpawnPoint, false);
    // BlockedTime stays as it is. When a wreck despawns 20 s into a block of 60 s, the spot still
    // waits for the other 40; without a running block it is Ready at the next scan.
    spot.State = EState::Blocked;
}

void EmptyVehicleSpawner::OnPlayerVehicleEnter(const Payload&, const Payload& data) {
    // The message comes for whatever vehicle the player enters; those that belong to no spot are
    // ignored.
    SpawnPointData* spot = FindSpot(data.As<VehicleComponents>());
    if (!spot) return;
    Vacate(*spot);
    spot->DespawnTime = 0;
    // After Vacate, which sets the state but no time.
    Block(*spot, m_ReactivationDuration);
}

void EmptyVehicleSpawner::OnVehicleDespawned(const Payload& sender, const Payload&) {
    // Here the vehicle is the sender, while on entering it comes as the data.
    if (SpawnPointData* spot = FindSpot(sender.As<VehicleComponents>())) Vacate(*spot);
}

void EmptyVehicleSpawner::Health_OnDie(const Ref<Health>& health) {
    health->OnDie().RemoveAll(this);
    // The event brings the health component alone, so the spot is found through its vehicle's
    // health.
    SpawnPointData* spot =
        m_SpawnPointData.Find([&](const auto& each) { return each.Vehicle && each.Vehicle->health == health; });
    if (!spot || spot->State != EState::Occupied) return;
    // The wreck stays the spot's Vehicle: either its despawn vacates the spot, or the arrival of
    // the next vehicle does.
    Block(*spot, m_ReactivationKillDuration);
    EnableDestroyer(spot->Vehicle, true); // a blocked spot despawns nothing, so the wreck would stay for ever
}

}
