#pragma once
#include "foundation/records/EnemyType.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"

namespace App {

class RoadSegment;
class TrafficManager;
class TrafficRoute;

/// The one traffic spawn in progress: what it has of category, driver, vehicle and place.
class TrafficSpawnData final : public engine::Object {
public:
    explicit TrafficSpawnData(const engine::Ref<TrafficManager>& manager) : trafficManager(manager) {}

    bool HasSpawnPosition() const { return RoadSegment && Route; }
    bool IsLookingForPosition() const;
    bool IsInstantiating() const { return m_IsInstantiating; }
    /// False when the traffic manager refuses to search.
    bool FindTrafficPosition(int minRouteCount);
    /// Does nothing while a load runs. A vehicle that arrives after `Clear` is released; a failed load clears the
    /// spawn.
    void InstantiateVehicleAsync(VehicleSpawnerBase& loader, const engine::Ref<VehicleSettingsItem>& settings,
                                 VehicleSpawnerBase::OnSpawned onCompleted);
    void Clear();

    VehicleCategory Category{}; ///< `Unknown` while idle
    bool IsDriverReserved = false;
    EnemyType DriverType = EnemyType::Civil;
    engine::Ref<VehicleComponents> Vehicle;
    engine::Ref<VehicleSettingsItem> Settings;
    engine::Vector3 Position;
    engine::Quaternion Rotation;
    engine::Ref<App::RoadSegment> RoadSegment;
    engine::Ref<TrafficRoute> Route;

private:
    void OnSpawnPositionFound(engine::Vector3 position, engine::Quaternion rotation,
                              const engine::Ref<App::RoadSegment>& segment, const engine::Ref<TrafficRoute>& route);
    void Instantiate_Completed(const engine::Ref<VehicleComponents>& vehicle);

    engine::Ref<TrafficManager> trafficManager; ///< missing in scenes without roads
    VehicleSpawnerBase::OnSpawned completedCallback;
    bool m_IsInstantiating = false;
};

}
