#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The carousel of a shop's goods.
class GunSliderControl : public engine::Component {
    ENGINE_TYPE(GunSliderControl)
public:
    // Where the camera looks at the focused one from.
    engine::Vector3 GetTargetCameraPosition() const;
    engine::Quaternion GetTargetCameraRotation() const;
};

}
