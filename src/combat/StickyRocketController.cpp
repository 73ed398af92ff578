/*
 * Describes StickyRocketController to the engine with no fields, and holds its two checks.
 */
#include "combat/StickyRocketController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::StickyRocketController) {}

bool App::StickyRocketController::CanStick() const { return engine::NotBuiltYet(); }
bool App::StickyRocketController::CanLaunch() const { return engine::NotBuiltYet(); }
