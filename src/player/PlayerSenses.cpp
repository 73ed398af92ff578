#include "player/PlayerSenses.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AimingController) {}
ENGINE_DESCRIBE(App::InteractiveObjectSensor) {}

namespace App {

bool AimingController::IsAiming() const { return engine::NotBuiltYet(); }

}
