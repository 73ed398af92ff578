#include "vehicles/traffic/CarAI.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AIVehicleModesHandler) {}
ENGINE_DESCRIBE(App::CarNavmeshController) {}
ENGINE_DESCRIBE(App::PoliceCarAI) {}
ENGINE_DESCRIBE(App::RoadSegment) {}
ENGINE_DESCRIBE(App::SpikeTrap) {}

namespace App {

void AIVehicleModesHandler::SetMode(AIVehicleMode value) {
    mode = value;
    engine::NotBuiltYet();
}
void CarNavmeshController::ForceBrake() { engine::NotBuiltYet(); }

void SpikeTrap::SpawnTrap(const engine::Ref<RoadSegment>& segment, const std::string&) {
    AssignedSegment = segment;
    IsSpawned = true;
    engine::NotBuiltYet();
}
void SpikeTrap::DespawnTrap() { IsSpawned = false; }

}
