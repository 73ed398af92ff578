#include "activities/money/ActivityContexts.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ActionInteractiveZoneBase) {}
ENGINE_DESCRIBE(App::DumpsterInteractiveObject) {}
ENGINE_DESCRIBE(App::VehicleShopSceneManager) {}

namespace App {

void DumpsterInteractiveObject::ExecuteAction() { engine::NotBuiltYet(); }
void VehicleShopSceneManager::ShowGarage(bool, bool) { engine::NotBuiltYet(); }

}
