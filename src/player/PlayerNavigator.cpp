/*
 * Describes PlayerNavigator to the engine with no fields listed.
 */
#include "player/PlayerNavigator.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerNavigator) {}
