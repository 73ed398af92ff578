#include "agents/world/WorldInteractions.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Customer) {}
ENGINE_DESCRIBE(App::ChristmasTreeTriggerZone) {}
ENGINE_DESCRIBE(App::TeleportInteractiveObject) {}
ENGINE_DESCRIBE(App::WaterShopTrigger) { ENGINE_FIELD(AssignedWater); }

namespace App {

std::string TeleportInteractiveObject::PlaceID() const { return engine::NotBuiltYet(); }
void TeleportInteractiveObject::Enter(const engine::Ref<SceneLoadManager>&) { engine::NotBuiltYet(); }

}
