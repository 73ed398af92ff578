#include "rendering/world/map/MapIconDataform.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(Zt::Map::MapIconDataform) { type.Field("id", &MapIconDataform::id); }
