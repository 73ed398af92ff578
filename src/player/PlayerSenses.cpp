/*
 * Describes AimingController to the engine with no fields listed, and defines its two queries.
 */
#include "player/PlayerSenses.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AimingController) {}

namespace App {

bool AimingController::IsAiming() const { return engine::NotBuiltYet(); }
bool AimingController::CanAim() const { return engine::NotBuiltYet(); }

}
