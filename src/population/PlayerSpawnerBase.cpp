/*
 * Registers PlayerSpawnerBase with the engine's type descriptions, without fields.
 */
#include "population/PlayerSpawnerBase.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PlayerSpawnerBase) {}
