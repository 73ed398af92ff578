/*
 * Registers the train spawner without fields and defines how it spawns trains or a vehicle by id,
 * lists them and releases them; each body calls engine::NotBuiltYet().
 */
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "population/VehicleSpawner.h"

ENGINE_DESCRIBE(App::RandomTrainSpawner) {}

namespace App {

void RandomTrainSpawner::SpawnTrains() { engine::NotBuiltYet(); }
void RandomTrainSpawner::SpawnVehicle(std::string_view, engine::Vector3, engine::Quaternion, OnSpawned) {
    engine::NotBuiltYet();
}
void RandomTrainSpawner::OnGetSpawnedVehicles(Vehicles&) const { engine::NotBuiltYet(); }
void RandomTrainSpawner::OnReleaseAllVehicles() { engine::NotBuiltYet(); }

}
