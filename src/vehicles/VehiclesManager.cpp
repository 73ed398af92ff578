/*
 * Describes the manager's type to the engine. Both lookups go to engine::NotBuiltYet(), so the
 * caller's list is not touched here and the category is not read.
 */
#include "vehicles/VehiclesManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "population/VehicleSpawner.h"
#include "vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::VehiclesManager) {}

namespace App {

void VehiclesManager::GetAllSpawnedVehiles(engine::List<engine::Ref<VehicleComponents>>&) const {
    engine::NotBuiltYet();
}
engine::Ref<VehicleSpawnerBase> VehiclesManager::GetVehicleSpawner(VehicleCategory) const {
    return engine::NotBuiltYet();
}

}
