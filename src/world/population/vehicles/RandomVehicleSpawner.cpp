/*
 * Keeps a limited number of spawn points active and puts a vehicle on each once the player comes
 * near. The spawner's periodic check activates one distant point with a random vehicle record; the
 * point then runs its own timer, loads the vehicle and watches whether it still exists.
 * RandomVehicleDestroyer removes a vehicle left far behind and reports the place to the point,
 * which decides whether to offer it again or to deactivate and free its slot. Vehicles requested
 * through SpawnVehicle bypass the points and are tracked in the spawner's own list.
 */
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/DestroySceneling.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::RandomVehicleDestroyer) { ENGINE_FIELD(destroyDistance); }
ENGINE_DESCRIBE(App::RandomVehicleSpawnPoint) { ENGINE_FIELD(mapItemSettings); }
ENGINE_DESCRIBE(App::RandomVehicleSpawner) { ENGINE_FIELD(points); }
ENGINE_DESCRIBE(App::SpecialVehicleSpawner) { ENGINE_FIELD(m_VehicleIDs); }
ENGINE_DESCRIBE(App::DistantTankDestroyer) {}
ENGINE_DESCRIBE(App::SpecialVehicleSpawnPoint) {}
ENGINE_DESCRIBE(App::CustomVehicleSpawner) {}
// Expands the list of kinds from the header a second time, now for the definitions. For Helicopter
// it describes HelicopterSpawner and HelicopterSpawnPoint and makes Category return Helicopters;
// the distance is used only in the header.
#define APP_RANDOM_VEHICLE_KIND(Kind, category, distance) \
    ENGINE_DESCRIBE(App::Kind##Spawner) {}                \
    ENGINE_DESCRIBE(App::Kind##SpawnPoint) {}             \
    App::VehicleCategory App::Kind##Spawner::Category() const { return VehicleCategory::category; }
APP_RANDOM_VEHICLE_KINDS(APP_RANDOM_VEHICLE_KIND)
#undef APP_RANDOM_VEHICLE_KIND

namespace App {

using engine::Ref;
using engine::Vector3;

void RandomVehicleDestroyer::OnUpdate(float deltaTime) {
    const auto player = gameplayDirector ? gameplayDirector->Player() : nullptr;
    // The countdown is the last operand, so it stands still without a point or a player. It starts
    // at 0, which makes the first update with both check at once.
    if (!SpawnPoint || !player || (checkTimer -= deltaTime) > 0) return;
    checkTimer = 1;
    // Read before Despawn because the point needs the place afterwards.
    const Vector3 position = vehicle->Position();
    if (engine::Distance(player->Position(), position) < destroyDistance || DestroySceneling::AwaitsPlayer(*vehicle))
        return;
    vehicle->Despawn();
    SpawnPoint->SetLostDistant(position);
}

// --- Points

void RandomVehicleSpawnPoint::OnObjectCreated() {
    if (!vehicleSettings) SetActive(false); // one that is authored inactive is created by its first activation
}

void RandomVehicleSpawnPoint::OnObjectDisabled() {
    // A point that switches itself off in OnObjectCreated has no settings yet and so raises no
    // event.
    if (vehicleSettings) OnDeactivated.Raise(this);
}

void RandomVehicleSpawnPoint::Activate(const Ref<VehicleSettingsItem>& settings) {
    vehicle = {};
    // Must precede SetActive(true): a first activation creates the object, and OnObjectCreated
    // would switch it off again if the settings were missing.
    vehicleSettings = settings;
    isSpawned = lostDistant = false;
    checkTimer.FakeDone(0);
    SetActive(true);
    OnActivated.Raise(this);
}

// The 0 returned without a player also blocks activation, because ActivateRandomPosition demands a
// distance greater than the minimum, even where that is 0.
float RandomVehicleSpawnPoint::GetPlayerDistance() const {
    const auto director = spawner ? spawner->GameplayDirector() : nullptr;
    const auto player = director ? director->Player() : nullptr;
    return player ? engine::Distance(player->Position(), Position()) : 0;
}

void RandomVehicleSpawnPoint::SetLostDistant(Vector3 position) {
    lostDistant = true;
    lostDistantPosition = position;
}

void RandomVehicleSpawnPoint::DespawnVehicle() {
    // Despawn is called on a copy of the reference, so a change of the member during the call does
    // no harm.
    if (vehicle && !(vehicle->driver && vehicle->driver->Tag() == Tags::Player)) Ref(vehicle)->Despawn();
}

void RandomVehicleSpawnPoint::OnFrame(float) {
    constexpr float CheckInterval = 1.7f; // seconds
    constexpr float ParkedDistance = 15;  // metres within which a lost vehicle had not been taken away
    if (!spawner || !checkTimer.Done()) return;
    checkTimer.Run(CheckInterval);
    if (!spawner->GameplayDirector() || !spawner->GameplayDirector()->Player()) return;

    // The exchange comes first so that the report is used up by this check, whatever the distance.
    const bool wasLostHere =
        std::exchange(lostDistant, false) && engine::Distance(lostDistantPosition, Position()) < ParkedDistance;
    if (isSpawned) {
        if (vehicle) return;
        // A vehicle removed by distance within 15 metres of the point was not taken away, so a
        // later check may load it again. One lost 40 metres off, or gone for another reason, ends
        // the point's turn, and the spawner can choose another.
        if (wasLostHere)
            isSpawned = false;
        else
            SetActive(false);
    } else if (!m_IsLoading && GetPlayerDistance() < SpawnDistance()) {
        // Later checks come every 1.7 seconds and would start a second load if this one were still
        // running. With the default distances a vehicle appears within 250 metres and goes at 300,
        // a gap that prevents constant reloading at the border.
        m_IsLoading = true;
        spawner->LoadVehicle(vehicleSettings, Position(), Sceneling()->Rotation(),
                             [self = Ref(this)](const auto& loaded) {
                                 if (self)
                                     self->OnVehicleLoaded(loaded);
                                 else
                                     VehicleSpawnerBase::ReleaseInstance(loaded);
                             });
    }
}

void RandomVehicleSpawnPoint::OnVehicleLoaded(const Ref<VehicleComponents>& loaded) {
    m_IsLoading = false;
    isSpawned = true; // without a vehicle the next check gives the point up
    vehicle = loaded;
    if (!vehicle) return;
    // Before the hub collects its parts: one that is added later is never ticked.
    if (const auto destroyer = GetDistantDestroyer(vehicle->Sceneling())) destroyer->SpawnPoint = this;
    vehicle->Initialize(vehicleSettings, spawner->GameplayDirector(), VehicleSpawnerBase::ReleaseInstance, false);
    vehicle->Sceneling()->SetPose(Position(), Sceneling()->Rotation());
    vehicle->Spawn();
    OnVehicleSpawned(vehicle);
}

Ref<RandomVehicleDestroyer> RandomVehicleSpawnPoint::GetDistantDestroyer(const Ref<engine::Sceneling>& object) const {
    return object->FindComponent<RandomVehicleDestroyer>();
}

// Adds the component where the vehicle lacks one. The base class only looks for it, so there a
// vehicle without it is not removed by distance.
Ref<RandomVehicleDestroyer> SpecialVehicleSpawnPoint::GetDistantDestroyer(const Ref<engine::Sceneling>& object) const {
    return object->FindOrAdd<RandomVehicleDestroyer>();
}

void SpecialVehicleSpawnPoint::OnVehicleSpawned(const Ref<VehicleComponents>& spawned) {
    const auto despawner = spawned->FindComponent<DestroySceneling>();
    if (!despawner) return;
    // Switches off the vehicle's own removal component, leaving removal by distance to the
    // RandomVehicleDestroyer.
    despawner->SetEnabled(false);
    despawner->IsActive = false;
}

// --- Spawners

VehicleCategory RandomVehicleSpawner::Category() const { return VehicleCategory::Tank; }

void RandomVehicleSpawner::OnInitialize() {
    // Later code calls the points without a null check, so empty entries have to go first.
    points.RemoveAll([](const auto& point) { return !point; });
    for (const auto& point : points) {
        point->Initialize(this);
        point->OnActivated.Add(this, [this](const auto& which) { OnSpawnPointActivated.Raise(which); });
        point->OnDeactivated.Add(this, [this](const auto& which) { OnSpawnPointDeactivated.Raise(which); });
    }
}

void RandomVehicleSpawner::OnRun() {
    VehicleSpawnerBase::OnRun();
    // The first point is therefore activated one interval after the start, not at once.
    checkTimer.Run(CheckInterval);
}

void RandomVehicleSpawner::OnDeinitialize() {
    for (const auto& point : points) {
        // Points may already be destroyed at this stage, unlike in OnInitialize.
        if (!point) continue;
        point->OnActivated.RemoveAll(this);
        point->OnDeactivated.RemoveAll(this);
    }
    DespawnAll(spawned);
}

void RandomVehicleSpawner::OnUpdate(float) {
    if (!checkTimer.Done()) return;
    checkTimer.Run(CheckInterval);
    // Counts active points, not vehicles, so a point still waiting for the player holds a slot.
    // One point is added per check: reaching a maximum of 2 takes two intervals.
    if (Count(points, [](const auto& point) { return point->Activated(); }) < MaxVehicleCount())
        ActivateRandomPosition();
}

// Tries the points in a ring from a random start and activates the first that is free and far
// enough away. With 5 points and a start of 3 the order is 3, 4, 0, 1, 2. Without settings or
// points the loop does not run, and the next check tries again.
void RandomVehicleSpawner::ActivateRandomPosition() {
    const int first = engine::Random::Range(0, points.Count());
    const auto settings = GetRandomElement(GetVehiclesSettings());
    for (int i = 0; settings && i < points.Count(); ++i) {
        const auto& point = points[(first + i) % points.Count()];
        if (!point->Activated() && point->GetPlayerDistance() > MinActivationDistance())
            return point->Activate(settings);
    }
}

// Covers the vehicles made by SpawnVehicle; those of the points are held by the points themselves.
void RandomVehicleSpawner::OnGetSpawnedVehicles(Vehicles& results) const { AddRangeNotNull(results, spawned); }

void RandomVehicleSpawner::SpawnVehicle(std::string_view vehicleID, Vector3 position, engine::Quaternion rotation,
                                        OnSpawned onSpawned) {
    const auto settings = FindSettings(vehicleID);
    if (!settings) return;
    LoadVehicle(settings, position, rotation, [=, this](const Ref<VehicleComponents>& vehicle) {
        if (!vehicle) return;
        // The vehicle may outlive its spawner, so the callback checks for it before touching the
        // list, and releases the instance either way.
        const auto onDespawn = [self = Ref(this)](const auto& despawned) {
            if (self) self->spawned.Remove(despawned);
            ReleaseInstance(despawned);
        };
        vehicle->Initialize(settings, m_GameplayDirector, onDespawn, false);
        vehicle->Spawn();
        spawned.Add(vehicle);
        if (onSpawned) onSpawned(vehicle);
    });
}

VehicleCategory SpecialVehicleSpawner::Category() const { return VehicleCategory::Unknown; }

const VehicleSpawnerBase::SettingsItems& SpecialVehicleSpawner::GetVehiclesSettings() {
    // Resolved on the first call, so ids changed later have no effect. An id listed twice is
    // entered twice and drawn twice as often.
    if (!std::exchange(m_IsInitialized, true))
        for (const std::string& id : m_VehicleIDs) AddNotNull(vehicleSettingsItems, FindSettings(id));
    return vehicleSettingsItems;
}

void CustomVehicleSpawner::AddVehicle(std::string_view vehicleID) {
    // Resolves the listed ids first, so that AddUnique can compare with them. In the reverse order
    // an id that is also listed would be entered twice.
    GetVehiclesSettings();
    if (const auto settings = FindSettings(vehicleID)) vehicleSettingsItems.AddUnique(settings);
}

}
