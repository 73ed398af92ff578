/*
 * Describes a kind of map icon to the engine by its number.
 */
#include "rendering/world/map/MapIconDataform.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(Zt::Map::MapIconDataform) { ENGINE_FIELD(id); }
