/*
 * Registers HumanSpawner with an empty description, so canSpawn and the list of spawned enemies
 * are not among its described fields.
 */
#include "population/HumanSpawner.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::HumanSpawner) {}
