#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Turns the sun through day and night.
class RotateLight final : public engine::Component {
    ENGINE_TYPE(RotateLight)
public:
    float rotationAngle = 0; ///< degrees, 0 at dawn; may have gone round more than once
};

}
