/*
 * Describes the door, car and train manager types to the engine. A car's wagon object and the
 * train's list of cars both come from engine::NotBuiltYet().
 */
#include "vehicles/other/rail/SplinoTrainManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::WagonDoor) {}
ENGINE_DESCRIBE(App::SplinoTrainCarManager) {}
ENGINE_DESCRIBE(App::SplinoTrainManager) {}

namespace App {

engine::Ref<engine::Sceneling> SplinoTrainCarManager::WagonObject() const { return engine::NotBuiltYet(); }
engine::List<engine::Ref<SplinoTrainCarManager>> SplinoTrainManager::Cars() const { return engine::NotBuiltYet(); }

}
