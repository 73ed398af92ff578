#pragma once
#include "engine/assets/Asset.h"

namespace Zt::Map {

/// A kind of icon on the map and the minimap.
class MapIconDataform final : public engine::Asset {
    ENGINE_TYPE(MapIconDataform)
public:
    int id = 0;
};

}
