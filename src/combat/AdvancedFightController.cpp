#include "combat/AdvancedFightController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AdvancedFightController) {}

namespace App {

bool AdvancedFightController::RunningCustomMovement() const { return engine::NotBuiltYet(); }

}
