#pragma once
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleController.h"

namespace engine {
class Animator;
class Body;
class Wheel;
}

namespace App {

class InputActions;
class PlayerAnimatorHandler;
class VehicleComponents;

/// Feeds the player's input to either kind of motorbike.
class PlayerMotorbikeController final : public engine::Component, public IPlayerVehicleController {
    ENGINE_TYPE(PlayerMotorbikeController)
public:
    bool IsControlEnabled() const override { return IsEnabled(); }
    void SetControlEnabled(bool isEnabled) override { SetEnabled(isEnabled); }

private:
    void OnFirstFrame() override;
    void OnPhysicsStep(float) override;

    engine::Ref<InputActions> input;
    engine::Ref<IMotorbikeControl> motorbikeControl;
    engine::Ref<engine::Body> _rigidbody;
};

enum class MotorbikMode : int32_t { EmptyStanding, Player, AI };

class MotorbikeModesHelper final : public engine::Component {
    ENGINE_TYPE(MotorbikeModesHelper)
public:
    void SetPlayerMode() { playerMotorbikeController->SetEnabled(true); }

    MotorbikMode Mode = MotorbikMode::EmptyStanding;

private:
    void OnObjectCreated() override;

    engine::Ref<PlayerMotorbikeController> playerMotorbikeController;
};

/// Places the simple motorbike's visible wheels, and leans its body.
class MotorbikeAnimator final : public engine::Component {
    ENGINE_TYPE(MotorbikeAnimator)
public:
    /// Metres per second, degrees. With `force` the lean is reached at once.
    void SetSpeed(float speed, float steerAngle, float deltaTime, bool force);

private:
    engine::Ref<engine::Sceneling> tiltObject, frontWheel, backWheel, handles;
    engine::Ref<engine::Sceneling> backWheelSuspension; ///< may be missing
    engine::Ref<engine::Wheel> backWheelCollider, frontWheelCollider;
    float maxTiltAngle = 30; ///< degrees
    float tiltCoeff = 10;
    float tiltSpeed = 100; ///< degrees per second
    float lastTiltAngle = 0;
};

/// On the rider of a motorbike: feeds his animator and places his hands and feet.
class BikeAnimator final : public engine::Component {
    ENGINE_TYPE(BikeAnimator)
public:
    void SetVehicle(const engine::Ref<VehicleComponents>& vehicle) { Vehicle = vehicle; }

private:
    void OnObjectCreated() override;
    void OnLateFrame(float deltaTime) override;
    void OnInverseKinematics(int) override;
    bool IsRiding() const;

    engine::Ref<VehicleComponents> Vehicle;
    engine::Ref<engine::Animator> animator;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    float steer = 0;
    float speed = 0; ///< km/h, negative when backing
    float groundedTime = 0;
    float footDown = 0; ///< 0..1: his left foot, from the peg to the ground
};

}
