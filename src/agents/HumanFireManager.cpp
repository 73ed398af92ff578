/*
 * Describes HumanFireManager to the engine with no fields, so the description holds no setting for
 * heat or fire; other code works with it through its methods.
 */
#include "agents/HumanFireManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::HumanFireManager) {}

namespace App {

void HumanFireManager::Heat(float, const engine::Ref<engine::Sceneling>&, float) { engine::NotBuiltYet(); }
void HumanFireManager::StartFire(const engine::Ref<engine::Sceneling>&, bool, const engine::Payload&) { engine::NotBuiltYet(); }
void HumanFireManager::StopFire() { engine::NotBuiltYet(); }
float HumanFireManager::PlayYell() { return engine::NotBuiltYet(); }

}
