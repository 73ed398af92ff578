#include "population/VehicleSpawner.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::VehicleSpawnerBase) {}
ENGINE_DESCRIBE(App::VehicleSpawner) {}
ENGINE_DESCRIBE(App::RandomTrainSpawner) {}

namespace App {

void RandomTrainSpawner::SpawnTrains() { engine::NotBuiltYet(); }

}
