/*
 * Gathers one traffic spawn whose place and vehicle arrive separately, through callbacks. The
 * traffic manager's event fills in the place, the loader delivers the vehicle, and neither step
 * waits for the other. `Clear` returns it to idle at any stage by dropping the subscription and
 * the stored callback.
 */
#include "world/population/vehicles/TrafficSpawnData.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/vehicles/traffic/TrafficManager.h"

namespace App {

using engine::Ref;

bool TrafficSpawnData::IsLookingForPosition() const {
    return trafficManager && trafficManager->LookingForSpawnPosition();
}

bool TrafficSpawnData::FindTrafficPosition(int minRouteCount) {
    if (!trafficManager || !trafficManager->FindSpawnPosition(minRouteCount, true)) return false;
    trafficManager->OnPositionFound.AddUnique(this, &TrafficSpawnData::OnSpawnPositionFound);
    return true;
}

void TrafficSpawnData::OnSpawnPositionFound(engine::Vector3 position, engine::Quaternion rotation,
                                            const Ref<App::RoadSegment>& segment, const Ref<TrafficRoute>& route) {
    // One answer ends the search. Still subscribed, this would let a later result overwrite the
    // place.
    trafficManager->OnPositionFound.RemoveAll(this);
    Position = position;
    Rotation = rotation;
    RoadSegment = segment;
    Route = route;
}

void TrafficSpawnData::InstantiateVehicleAsync(VehicleSpawnerBase& loader, const Ref<VehicleSettingsItem>& settings,
                                               VehicleSpawnerBase::OnSpawned onCompleted) {
    if (std::exchange(m_IsInstantiating, true)) return;
    completedCallback = std::move(onCompleted);
    Settings = settings;
    loader.LoadVehicle(settings, {}, {}, [self = Ref<TrafficSpawnData>(this)](const auto& vehicle) {
        if (self)
            self->Instantiate_Completed(vehicle);
        else
            VehicleSpawnerBase::ReleaseInstance(vehicle);
    });
}

void TrafficSpawnData::Instantiate_Completed(const Ref<VehicleComponents>& vehicle) {
    m_IsInstantiating = false;
    // Emptied before the call, so that the callback may start another load without losing the new
    // one's callback.
    const auto callback = std::exchange(completedCallback, {});
    if (!callback) return VehicleSpawnerBase::ReleaseInstance(vehicle);
    if (!vehicle) return Clear();
    Vehicle = vehicle;
    callback(vehicle);
}

// Leaves `m_IsInstantiating` alone, since a running load resets it on arrival. `Vehicle` is only
// forgotten here, so a caller that has one releases it first, as `VehicleSpawner` does.
void TrafficSpawnData::Clear() {
    Category = VehicleCategory::Unknown;
    IsDriverReserved = false;
    DriverType = EnemyType::Civil;
    Vehicle = {};
    Settings = {};
    Position = {};
    Rotation = {};
    RoadSegment = {};
    Route = {};
    completedCallback = {};
    if (trafficManager) trafficManager->OnPositionFound.RemoveAll(this);
}

}
