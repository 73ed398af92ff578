#pragma once
#include "engine/scene/Component.h"

namespace App {

class GameplayDirector;
class InputActions;

/// Adds up the vertical look input: how steeply the player wants to fly. It keeps its value between rides.
class AccelerationJoystick final : public engine::Component {
    ENGINE_TYPE(AccelerationJoystick)
public:
    float GetVerticalAxis() const { return verticalAxis; }

    float maxVerticalDeviceAngle = 10; ///< the sum of input that takes the axis from 0 to 1
    float verticalAxis = 0;            ///< -1..1, positive is down

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<GameplayDirector> gameplayDirector;
};

}
