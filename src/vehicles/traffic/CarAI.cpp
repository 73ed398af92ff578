/*
 * Gives the AI car classes their engine descriptions and method bodies. The descriptions list no
 * fields. The bodies call engine::NotBuiltYet, whose result converts to the return type at hand,
 * be it a bool, a float or a Ref. SetMode differs in that it stores its value first.
 */
#include "vehicles/traffic/CarAI.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AIVehicleModesHandler) {}
ENGINE_DESCRIBE(App::CarNavmeshController) {}
ENGINE_DESCRIBE(App::PoliceCarAI) {}
ENGINE_DESCRIBE(App::RoadSegment) {}
ENGINE_DESCRIBE(App::Road) {}
ENGINE_DESCRIBE(App::TrafficRoute) {}
ENGINE_DESCRIBE(App::RoadSeeker) {}
ENGINE_DESCRIBE(App::SkidBrake) {}
ENGINE_DESCRIBE(App::VehicleStuckManager) {}

namespace App {

void AIVehicleModesHandler::SetMode(AIVehicleMode value) {
    // Set before the call below, so mode holds the new value whatever that call does.
    mode = value;
    engine::NotBuiltYet();
}
void CarNavmeshController::ForceBrake() { engine::NotBuiltYet(); }

bool RoadSeeker::IsReadyForAI() const { return engine::NotBuiltYet(); }
engine::Ref<Road> RoadSeeker::Road() const { return engine::NotBuiltYet(); }
engine::Ref<TrafficRoute> RoadSeeker::Route() const { return engine::NotBuiltYet(); }
engine::Ref<TrafficRoute> RoadSeeker::NextRoute() const { return engine::NotBuiltYet(); }
float RoadSeeker::GetSeekPosition() const { return engine::NotBuiltYet(); }
void SkidBrake::ForceBrake(float) { engine::NotBuiltYet(); }
void VehicleStuckManager::MarkSleeping() { engine::NotBuiltYet(); }

}
