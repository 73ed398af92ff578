/*
 * Registers the family of vehicle spawners, none of them with described fields, and defines the
 * methods of the common base, the street spawner and the AI spawners. The bodies call
 * engine::NotBuiltYet().
 */
#include "population/VehicleSpawner.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "settings/catalogues/VehicleSettings.h"

ENGINE_DESCRIBE(App::VehicleSpawnerBase) {}
ENGINE_DESCRIBE(App::VehicleSpawner) {}
ENGINE_DESCRIBE(App::RandomTrainSpawner) {}
ENGINE_DESCRIBE(App::AIVehicleSpawner) {}
ENGINE_DESCRIBE(App::AIMechSpawner) {}
ENGINE_DESCRIBE(App::AITankSpawner) {}
ENGINE_DESCRIBE(App::AIPursuitPoliceSpawner) {}

namespace App {

void VehicleSpawnerBase::ReleaseAllVehicles() { engine::NotBuiltYet(); }
void VehicleSpawnerBase::GetSpawnedVehicles(engine::List<engine::Ref<VehicleComponents>>&) const {
    engine::NotBuiltYet();
}
void VehicleSpawnerBase::SpawnVehicle(std::string_view, engine::Vector3, engine::Quaternion, OnSpawned) {
    engine::NotBuiltYet();
}
void VehicleSpawner::SpawnRandomVehicleAsync(VehicleCategory, engine::Vector3, engine::Quaternion, OnSpawned) {
    engine::NotBuiltYet();
}
// The return type is looked up in namespace App here and so names the enum. Inside the class the
// method of the same name hides it, which is why the declaration has to write
// App::VehicleCategory.
VehicleCategory AIVehicleSpawner::VehicleCategory() const { return engine::NotBuiltYet(); }
bool AIVehicleSpawner::SpawnRandomAI(OnSpawned) { return engine::NotBuiltYet(); }
bool AIVehicleSpawner::SpawnVehicleAI(const engine::Ref<VehicleSettingsItem>&, engine::Vector3, OnSpawned) {
    return engine::NotBuiltYet();
}
bool AIPursuitPoliceSpawner::TrySpawnPursuitVehicle(OnSpawned) { return engine::NotBuiltYet(); }
void RandomTrainSpawner::SpawnTrains() { engine::NotBuiltYet(); }

}
