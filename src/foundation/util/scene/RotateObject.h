#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Spins its object.
class RotateObject final : public engine::Component {
    ENGINE_TYPE(RotateObject)
public:
    engine::Vector3 axis; ///< in the object's own space
    float rate = 0;       ///< degrees per second

private:
    void OnFrame(float deltaTime) override { Sceneling()->Rotate(axis * (rate * deltaTime)); }
};

}
