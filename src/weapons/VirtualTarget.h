#pragma once
#include "engine/scene/Component.h"

namespace engine { class Camera; }

namespace App {

/// The point under the crosshair that is aimed at.
class VirtualTarget final : public engine::Component {
    ENGINE_TYPE(VirtualTarget)
public:
    void Initialize(const engine::Ref<engine::Camera>& camera, const engine::Ref<engine::Sceneling>& crosshair);
};

}
