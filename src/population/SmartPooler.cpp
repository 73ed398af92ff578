/*
 * Registers SmartPooler with the engine's type descriptions, without fields.
 */
#include "population/SmartPooler.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SmartPooler) {}
