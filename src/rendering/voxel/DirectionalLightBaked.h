#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Light;
}

namespace App {

/// The sun of the baked lighting.
class DirectionalLightBaked final : public engine::Component {
    ENGINE_TYPE(DirectionalLightBaked)
public:
    engine::Ref<engine::Light> sun;
};

}
