#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Body;
}

namespace App {

class AccelerationJoystick;
class InputActions;

/// Thrust and yaw of a helicopter. The body always stays level.
class HelicopterControls final : public VehicleComponent {
    ENGINE_TYPE(HelicopterControls)
public:
    /// Once a physics step; `direction` is in the helicopter's axes.
    void Move(engine::Vector3 direction, float turn);

private:
    void OnInitialize() override;

    float maxForce = 10;  ///< metres per second squared
    float maxTorque = 10; ///< degrees a step for a turn of 1
    engine::Ref<engine::Body> _rigidbody;
};

/// Feeds the player's input to a helicopter, and arms it while it is enabled.
class HelicopterController final : public VehicleComponent {
    ENGINE_TYPE(HelicopterController)
public:
    static constexpr float MaxVerticalAngle = 25; ///< degrees of climb or dive

    void SetCollidersLayer(int layer);

private:
    void OnInitialize() override;
    void OnSpawn() override;
    void OnObjectEnabled() override { SetFlown(true); }
    void OnObjectDisabled() override { SetFlown(false); }
    void OnPhysicsStep(float) override;
    void SetFlown(bool isFlown);

    engine::List<engine::Ref<engine::Sceneling>> mainColliders;
    engine::Ref<InputActions> input;
    engine::Ref<HelicopterControls> controls;
    engine::Ref<AccelerationJoystick> accelerationJoystick;
};

/// Leans a helicopter's model into its flight.
class TiltController final : public engine::Component, public IVehicleComponent {
    ENGINE_TYPE(TiltController)
public:
    void Initialize();
    void Initialize(const engine::Ref<VehicleComponents>&) override { Initialize(); }
    void Deinitialize() override {}
    void Spawn() override {}
    void Despawn() override {}

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float step) override;

    float maxHorizontalAngle = 20, maxVerticalAngle = 20, verticalAngleOffset = 10; ///< degrees
    float speed = 50;                                                               ///< degrees per second
    bool isInitialized = false;
    engine::Ref<InputActions> input;
    engine::Ref<AccelerationJoystick> accelerationJoystick;
};

}
