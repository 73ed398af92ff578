/*
 * Describes CharacterControl to the engine with no fields listed.
 */
#include "player/CharacterControl.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CharacterControl) {}
