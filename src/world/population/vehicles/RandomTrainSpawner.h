#pragma once
#include "engine/scene/Blueprint.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"

namespace engine {
class Spline;
}

namespace App {

class LocomotiveSettingsItem;
class SplinoTrainCarManager;
class SplinoTrainManager;
enum class TrainType : int32_t;

struct TrainSpawnPropability {
    ENGINE_RECORD(TrainSpawnPropability)
    TrainType Type{};
    float Propability = 0; ///< a weight
};

struct TrainSpawnPoint {
    ENGINE_RECORD(TrainSpawnPoint)
    engine::Ref<engine::Spline> TrackSpline;
    float SplinePosition = 0; ///< metres along it
    engine::List<TrainSpawnPropability> Propabilities;
};

/// Assembles one train at each spawn point, once a scene, from car bases and the catalogue's models.
class RandomTrainSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(RandomTrainSpawner)
public:
    static constexpr int MaxVehicleCount = 3;

    void SpawnTrains();
    void SpawnRandomTrain(const TrainSpawnPoint& point);
    void SpawnTrain(std::string_view settingsId, const TrainSpawnPoint& point);
    /// A train without a track.
    void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                      OnSpawned onSpawned) override;

private:
    using Train = engine::Ref<SplinoTrainManager>;
    using Car = engine::Ref<SplinoTrainCarManager>;

    void OnInitialized() override;
    void OnDeinitialize() override { OnReleaseAllVehicles(); }
    void OnGetSpawnedVehicles(Vehicles& results) const override;
    void OnReleaseAllVehicles() override;
    /// Appends a car and loads its model; `onBuilt` is called when its hub has spawned.
    void AddCar(const Train& train, const engine::Ref<VehicleSettingsItem>& record,
                std::function<void(const Car&)> onBuilt);
    void FitModel(const Train& train, const Car& car, const engine::Ref<engine::Sceneling>& model) const;
    void FitLocomotive(const Train& train, const Car& car) const;
    void AddWagons(const Train& train, const engine::Ref<LocomotiveSettingsItem>& record, OnSpawned onSpawned);
    static void AssignTrainReferences(const engine::Ref<engine::Sceneling>& model, const Car& car);
    static void OnVehicleDespawn(const engine::Ref<VehicleComponents>& vehicle);

    bool m_BuildsAtStart = true;
    engine::List<TrainSpawnPoint> SpawnPoints;
    engine::Held<engine::Blueprint> BaseTrainBlueprint, LocomotiveBaseBlueprint, WagoonBaseBlueprint;
    std::string DebugTrainID; ///< replaces every rolled locomotive
    engine::List<Train> spawnedTrains;
    bool IsSpawned = false;
};

}
