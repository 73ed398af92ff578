#include "population/VehicleSpawner.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::VehicleSpawnerBase) {}
ENGINE_DESCRIBE(App::VehicleSpawner) {}
ENGINE_DESCRIBE(App::RandomTrainSpawner) {}

namespace App {

void VehicleSpawnerBase::GetSpawnedVehicles(engine::List<engine::Ref<VehicleComponents>>&) const { engine::NotBuiltYet(); }
void VehicleSpawner::SpawnVehicle(std::string_view, engine::Vector3, engine::Quaternion, std::function<void(const engine::Ref<VehicleComponents>&)>) { engine::NotBuiltYet(); }
void RandomTrainSpawner::SpawnTrains() { engine::NotBuiltYet(); }

}
