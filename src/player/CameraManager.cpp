#include "player/CameraManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::CameraManager) {}

namespace App {

void CameraManager::SetVehicleCamera(const engine::Ref<VehicleComponents>&) { engine::NotBuiltYet(); }

}
