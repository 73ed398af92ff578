/*
 * Describes the manager's type to the engine. GetSpawnedHelicopters goes to engine::NotBuiltYet()
 * and appends nothing in its own body.
 */
#include "vehicles/other/air/HelicopterAIManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::HelicopterAIManager) {}

namespace App {

void HelicopterAIManager::GetSpawnedHelicopters(engine::List<engine::Ref<HelicopterAI>>&) const {
    engine::NotBuiltYet();
}

}
