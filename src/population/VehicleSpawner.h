#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class VehicleComponents;

class VehicleSpawnerBase : public GameplayManager {
    ENGINE_TYPE(VehicleSpawnerBase)
public:
    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    virtual bool CanSpawn() const { return canSpawn; }
    virtual void SetCanSpawn(bool value) { canSpawn = value; }
    /// Adds those that are out now.
    void GetSpawnedVehicles(engine::List<engine::Ref<VehicleComponents>>& results) const;

protected:
    bool canSpawn = true;
};

/// Street traffic, and vehicles by their ids.
class VehicleSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(VehicleSpawner)
public:
    /// Told at once or some frames later.
    void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                      std::function<void(const engine::Ref<VehicleComponents>&)> onSpawned);
};

class RandomTrainSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(RandomTrainSpawner)
public:
    void SpawnTrains();    ///< at once
};

}
