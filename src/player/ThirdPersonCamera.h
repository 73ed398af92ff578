#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Layers.h"

namespace App {

/// Follows the player from behind.
class ThirdPersonCamera final : public engine::Component {
    ENGINE_TYPE(ThirdPersonCamera)
public:
    engine::Quaternion Rotation() const { return Sceneling()->Rotation(); }
    void SetRotation(engine::Quaternion rotation);
    engine::Vector3 AnchorPosition() const;      ///< what it turns about
    float Distance() const;                      ///< metres from there

    engine::LayerMask collisionLayers{engine::LayerMask::Everything};    ///< what it does not go through
};

}
