#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

class VehicleSpawnerBase : public GameplayManager {
    ENGINE_TYPE(VehicleSpawnerBase)
public:
    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    virtual bool CanSpawn() const { return canSpawn; }
    virtual void SetCanSpawn(bool value) { canSpawn = value; }

protected:
    bool canSpawn = true;
};

/// Street traffic, and vehicles by their ids.
class VehicleSpawner final : public VehicleSpawnerBase { ENGINE_TYPE(VehicleSpawner) };

class RandomTrainSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(RandomTrainSpawner)
public:
    void SpawnTrains();    ///< at once
};

}
