#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The physics of a motorbike.
class MotorbikeControl final : public engine::Component {
    ENGINE_TYPE(MotorbikeControl)
public:
    /// While set, it does not move by its own controls.
    void SetMovementIsForcePaused(bool isPaused);
};

}
