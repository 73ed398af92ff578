/*
 * Describes the component's type to the engine and passes the pause request to
 * engine::NotBuiltYet() without reading the flag.
 */
#include "vehicles/other/bikes/MotorbikeControl.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::MotorbikeControl) {}

void App::MotorbikeControl::SetMovementIsForcePaused(bool) { engine::NotBuiltYet(); }
