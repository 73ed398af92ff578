#pragma once
#include "engine/math/Math.h"

namespace App {

/// A row of goods that a shop's camera follows.
class ICarousel {
public:
    virtual ~ICarousel() = default;
    virtual engine::Vector3 GetTargetCameraPosition() const = 0;
    virtual engine::Quaternion GetTargetCameraRotation() const = 0;
};

}
