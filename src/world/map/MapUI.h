#pragma once
#include "engine/scene/Component.h"

namespace engine {
class RawImage;
}

namespace Zt::Map {

/// Shows the texture that a map renderer has published.
class MapUI final : public engine::Component {
    ENGINE_TYPE(MapUI)
public:
    void Initialize();
    /// Ignores the ids of other maps.
    void Setup(uint32_t id);

private:
    uint32_t globalId = 0;
    bool hideIfNull = true; ///< transparent while there is no texture
    engine::Ref<engine::RawImage> image;
};

}
