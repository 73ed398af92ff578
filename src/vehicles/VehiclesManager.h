#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

enum class VehicleCategory : int32_t;
class VehicleComponents;
class VehicleSpawnerBase;

/// Knows who makes which vehicles.
class VehiclesManager final : public GameplayManager {
    ENGINE_TYPE(VehiclesManager)
public:
    /// Adds to the list.
    void GetAllSpawnedVehiles(engine::List<engine::Ref<VehicleComponents>>& vehicles) const;
    /// Nothing for a category that nobody makes.
    engine::Ref<VehicleSpawnerBase> GetVehicleSpawner(VehicleCategory category) const;
};

}
