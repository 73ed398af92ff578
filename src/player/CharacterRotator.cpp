/*
 * Describes CharacterRotator to the engine with no fields listed.
 */
#include "player/CharacterRotator.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CharacterRotator) {}
