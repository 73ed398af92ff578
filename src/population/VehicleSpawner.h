#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

enum class VehicleCategory : int32_t;
class VehicleComponents;
class VehicleSettingsItem;

class VehicleSpawnerBase : public GameplayManager {
    ENGINE_TYPE(VehicleSpawnerBase)
public:
    using OnSpawned = std::function<void(const engine::Ref<VehicleComponents>&)>;

    int GetOrder() const override { return InitOrder::VehicleSpawners; }
    virtual bool CanSpawn() const { return canSpawn; }
    virtual void SetCanSpawn(bool value) { canSpawn = value; }
    /// Told at once or some frames later.
    virtual void SpawnVehicle(std::string_view vehicleID, engine::Vector3 position, engine::Quaternion rotation,
                              OnSpawned onSpawned);
    /// Adds those that are out now.
    void GetSpawnedVehicles(engine::List<engine::Ref<VehicleComponents>>& results) const;
    void ReleaseAllVehicles();

protected:
    bool canSpawn = true;
};

/// Street traffic, and vehicles by their ids.
class VehicleSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(VehicleSpawner)
public:
    void SpawnRandomVehicleAsync(VehicleCategory category, engine::Vector3 position, engine::Quaternion rotation,
                                 OnSpawned onSpawned);
};

class RandomTrainSpawner final : public VehicleSpawnerBase {
    ENGINE_TYPE(RandomTrainSpawner)
public:
    void SpawnTrains(); ///< at once
};

/// Vehicles that are after the player by themselves.
class AIVehicleSpawner : public VehicleSpawnerBase {
    ENGINE_TYPE(AIVehicleSpawner)
public:
    virtual App::VehicleCategory VehicleCategory() const;
    // False when none can come now. The zero position lets the spawner find one near the player.
    bool SpawnRandomAI(OnSpawned onSpawned);
    bool SpawnVehicleAI(const engine::Ref<VehicleSettingsItem>& settings, engine::Vector3 position,
                        OnSpawned onSpawned);
};
class AIMechSpawner final : public AIVehicleSpawner {
    ENGINE_TYPE(AIMechSpawner)
};
class AITankSpawner final : public AIVehicleSpawner {
    ENGINE_TYPE(AITankSpawner)
};

class AIPursuitPoliceSpawner final : public AIVehicleSpawner {
    ENGINE_TYPE(AIPursuitPoliceSpawner)
public:
    /// A police car on a road near the player; false when none can come now.
    bool TrySpawnPursuitVehicle(OnSpawned onSpawned);
};

}
