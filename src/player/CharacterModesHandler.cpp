/*
 * Describes CharacterModesHandler to the engine with no fields listed.
 */
#include "player/CharacterModesHandler.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CharacterModesHandler) {}
