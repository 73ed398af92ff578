#pragma once
#include "input/InputActions.h"

namespace App {

/// The look input for code that steers in physics steps. A stick is a rate and counts in every step; mouse and finger
/// movement is a distance, which must count exactly once at any frame rate.
class SteeringInput {
public:
    /// Call once a frame.
    void Sample(const InputActions& input) {
        const engine::Vector2 axes = input.ScreenPadOrStick.GetAxes();
        const bool isStick = input.RightJoystick.GetAxes() != engine::Vector2();
        m_Rate = isStick ? axes : engine::Vector2();
        if (!isStick) m_Distance += axes;
    }
    /// Call once a physics step.
    engine::Vector2 Take() { return m_Rate + std::exchange(m_Distance, {}); }

private:
    engine::Vector2 m_Rate, m_Distance;
};

}
