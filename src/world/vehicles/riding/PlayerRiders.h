#pragma once
// The player's controllers of the street vehicles that stand on raycast wheels.
#include "engine/scene/Component.h"

namespace engine {
class Body;
class Wheel;
}

namespace App {

class BicycleAnimator;
class InputActions;

class PlayerBicycleController final : public engine::Component {
    ENGINE_TYPE(PlayerBicycleController)
private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;

    engine::Ref<engine::Wheel> backWheel, frontWheel;
    float motorPower = 60, breakTorque = 0.1f; ///< newton metres
    float tresholdStopSpeed = 0.8f;            ///< metres per second below which the brake holds without throttle
    float maxBackSpeed = 2;                    ///< metres per second
    float maxSteerAngle = 30;                  ///< degrees
    engine::Ref<InputActions> input;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<BicycleAnimator> animator;
};

class PlayerUnicycleController final : public engine::Component {
    ENGINE_TYPE(PlayerUnicycleController)
public:
    engine::Ref<engine::Body> Rigidbody() const;

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float step) override;

    engine::Ref<engine::Wheel> m_Wheel;
    float m_MotorPower = 60;    ///< newton metres
    float m_RotationSpeed = 30; ///< degrees per second
    engine::Ref<InputActions> m_input;
};

class PlayerGyroboardController final : public engine::Component {
    ENGINE_TYPE(PlayerGyroboardController)
private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float step) override;

    engine::Ref<engine::Wheel> wheel;
    float motorPower = 60;                               ///< newton metres
    float rotationSpeed = 30;                            ///< degrees per second
    engine::List<engine::Ref<engine::Sceneling>> wheels; ///< the visible ones
    engine::Ref<InputActions> m_input;
    engine::Ref<engine::Body> m_Rigidbody;
};

}
