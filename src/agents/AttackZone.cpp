/*
 * Describes AttackZone to the engine, with no fields of its own.
 */
#include "agents/AttackZone.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AttackZone) {}
