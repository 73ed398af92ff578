#include "agents/WaterManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::WatersManager) {}

namespace App {

void WaterManager::Initialize(const engine::Ref<WatersManager>&) { engine::NotBuiltYet(); }
void WaterManager::Deinitialize() { engine::NotBuiltYet(); }

}
