#include "world/population/vehicles/AirplaneSpawner.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/VehicleBlueprintsDataform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameData.h"
#include "world/characters/PlayerAgent.h"
#include "world/population/SpawnPoint.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AirplaneController.h"

namespace App {

using engine::Ref;

void AirplaneSpawner::OnInitialize() {
    for (const auto& item : VehicleSpawnerBase::GetCategoryItems(VehicleCategory::Airplane))
        if (const auto record = item.As<AirplaneSettingsItem>()) settings.Add(record);
    Sceneling()->FindAllInChildren(spawnPoints);
    Sceneling()->FindAllInChildren(airplanesInDock);
    for (const auto& airplane : airplanesInDock) {
        airplane->Initialize(false);
        airplane->Sceneling()->SetParent({});
    }
    distanceCheckTimer.Run(distanceCheckInterval);
}

/// Not before: the parts of a vehicle need the other managers.
void AirplaneSpawner::OnRun() {
    for (const auto& airplane : airplanesInDock) {
        const auto hub = airplane->FindComponent<VehicleComponents>();
        SpawnHub(hub, hub->Settings());
    }
}

void AirplaneSpawner::OnDeinitialize() {
    for (int i = spawned.Count() - 1; i >= 0; --i)
        if (i < spawned.Count() && spawned[i]) Ref(spawned[i]->Vehicle())->Despawn();
}

Ref<AirplaneSettingsItem> AirplaneSpawner::FindRecord(std::string_view id) const {
    const auto* record = settings.Find([id](const auto& one) { return one->ID() == id; });
    return record ? *record : nullptr;
}

Ref<SpawnPoint> AirplaneSpawner::FindStand(std::string_view id) const {
    const auto record = FindRecord(id);
    return record ? FindSpawnPoistion(record->bounds) : nullptr;
}

Ref<SpawnPoint> AirplaneSpawner::FindSpawnPoistion(const BoxSettings& bounds) const {
    const auto* stand = spawnPoints.Find([&](const auto& point) { return IsValidPosition(point, bounds); });
    return stand ? *stand : nullptr;
}

bool AirplaneSpawner::IsValidPosition(const Ref<SpawnPoint>& spawnPoint, const BoxSettings& bounds) const {
    return engine::Physics::IsBoxFree(spawnPoint->Position() + bounds.center, bounds.extents,
                                      spawnPoint->Sceneling()->Rotation(),
                                      {.layers = LayerMasks::Of({Layers::Impact})});
}

Ref<AirplaneController> AirplaneSpawner::GetAirplane(std::string_view id, const Airplanes& list) {
    const auto* found = list.Find([id](const auto& one) { return one && one->ID() && one->ID()->Tid() == id; });
    return found && !id.empty() ? *found : nullptr;
}

bool AirplaneSpawner::IsSpawned(std::string_view id) const {
    return spawned.Find([id](const auto& one) { return one && one->Vehicle()->Settings()->ID() == id; });
}

bool AirplaneSpawner::CanSpawn(std::string_view id, bool isInAir) const {
    const auto airplane = isInAir ? nullptr : GetAirplane(id, spawned);
    return (airplane && !airplane->IsSpawnInAir) || FindStand(id);
}

float AirplaneSpawner::GetAlt() const {
    constexpr float DefaultAlt = 320;
    const std::string scene = m_GameplayDirector->Scene()->GameData()->CurrentScene();
    const auto* own = spawnInAirSettings.Find([&](const auto& one) { return one.sceneID == scene; });
    return own ? own->alt : DefaultAlt;
}

void AirplaneSpawner::Spawn(const std::string& id, bool isAsync, bool isInAir) {
    const auto record = FindRecord(id);
    const auto stand = FindStand(id);
    if (!stand) return;
    const auto onLoaded = [=, this](const Ref<engine::Sceneling>& object) {
        if (!object) return;
        if (!m_GameplayDirector) return object->Destroy();
        const auto airplane = object->FindComponent<AirplaneController>();
        SpawnHub(object->FindComponent<VehicleComponents>(), record);
        airplane->Vehicle()->SetSpawnInfo(true, SpawnReason::DirectRequest);
        airplane->Initialize(true);
        airplane->Spawn(stand, isInAir, GetAlt());
        spawned.Add(airplane);
    };
    const auto load = engine::Blueprint::InstantiateAsync(record->BlueprintReference().address, this, stand->Position(),
                                                          stand->Sceneling()->Rotation());
    if (isAsync)
        load.Then(this, onLoaded);
    else
        onLoaded(load.Now());
}

void AirplaneSpawner::SpawnHub(const Ref<VehicleComponents>& hub, const Ref<VehicleSettingsItem>& record) {
    const auto onDespawn = [self = Ref(this)](const auto& vehicle) {
        if (self) self->OnVehicleDespawn(vehicle);
    };
    hub->Initialize(record, m_GameplayDirector, onDespawn, false);
    hub->Spawn();
}

void AirplaneSpawner::OnVehicleDespawn(const Ref<VehicleComponents>& vehicle) {
    for (Airplanes* list : {&spawned, &airplanesInDock})
        list->RemoveAll([&](const auto& airplane) { return !airplane || airplane->Vehicle() == vehicle; });
    VehicleSpawnerBase::ReleaseInstance(vehicle);
}

void AirplaneSpawner::RespawnInAir(const std::string& vehicleID) {
    if (FindStand(vehicleID)) Respawn(vehicleID, true, GetAlt());
}

void AirplaneSpawner::Respawn(const std::string& id, bool isSpawnInAir, float alt) {
    const auto airplane = GetAirplane(id, spawned);
    if (!airplane) return Spawn(id, isSpawnInAir, isSpawnInAir);
    Ref<SpawnPoint> stand;
    if (airplane->IsSpawnInAir && !isSpawnInAir) {
        stand = FindStand(id);
        if (!stand) return;
        airplane->SetGroundSpawnPosition(stand);
    }
    airplane->Respawn(false, isSpawnInAir, alt, stand);
}

void AirplaneSpawner::Update(float) {
    if (!distanceCheckTimer.Done()) return;
    distanceCheckTimer.Run(distanceCheckInterval);
    CheckDistances(spawned);
    CheckDistances(airplanesInDock);
}

/// Takes a copy, since a despawn changes the list.
void AirplaneSpawner::CheckDistances(Airplanes airplanes) {
    const auto player = m_GameplayDirector->Player();
    if (!player) return;
    for (const auto& airplane : airplanes) {
        if (!airplane || airplane->IsActive()) continue;
        const float distance = Distance(player->Position(), airplane->Position());
        if (airplane->EnableDistanceDestroy && distance > destroyDistance)
            Ref(airplane->Vehicle())->Despawn();
        else
            airplane->SetActive(distance < deactivationDistance);
    }
}

/// Has the general spawner put one vehicle here when the scene starts.
class CustomAirplaneSpawnPoint final : public GameplayManager {
    ENGINE_TYPE(CustomAirplaneSpawnPoint)
public:
    const BoxSettings& BoundsRelative() const { return m_boundsRelative; }

private:
    void OnRun() override {
        m_spawner = ServiceLocator::Get<VehicleSpawner>();
        m_spawner->SpawnVehicle(vehicleID, Position(), Sceneling()->Rotation(), [](const auto&) {});
    }

    std::string vehicleID;
    BoxSettings bounds, m_boundsRelative;
    Ref<VehicleSpawner> m_spawner;
};

}

ENGINE_DESCRIBE(App::SpawnInAirSettings) {
    ENGINE_FIELD(sceneID);
    ENGINE_FIELD(alt);
}
ENGINE_DESCRIBE(App::AirplaneSpawner) {
    ENGINE_FIELD(deactivationDistance);
    ENGINE_FIELD(destroyDistance);
    ENGINE_FIELD(distanceCheckInterval);
    ENGINE_FIELD(spawnInAirSettings);
}
ENGINE_DESCRIBE(App::CustomAirplaneSpawnPoint) {
    ENGINE_FIELD(vehicleID);
    ENGINE_FIELD(bounds);
    ENGINE_FIELD(m_boundsRelative);
}
