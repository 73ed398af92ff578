/*
 * Describes PlayerExoskeletonsComponent to the engine with no fields of its own.
 */
#include "combat/PlayerExoskeletonsComponent.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerExoskeletonsComponent) {}
