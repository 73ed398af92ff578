/*
 * Describes AimAssist to the engine with no fields of its own.
 */
#include "combat/AimAssist.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AimAssist) {}
