/*
 * Describes ItemsCollector to the engine with no fields listed.
 */
#include "player/ItemsCollector.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ItemsCollector) {}
