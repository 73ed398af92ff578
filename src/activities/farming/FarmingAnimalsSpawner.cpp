/*
 * Registers the spawner's type with the engine, describing no fields.
 */
#include "activities/farming/FarmingAnimalsSpawner.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::FarmingAnimalsSpawner) {}
