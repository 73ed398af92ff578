#pragma once
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleComponent.h"

namespace App {

class AccelerationJoystick;
class InputActions;

/// Where a vehicle's camera looks from, tilted as the player tilts the device.
class CameraPositionRotator final : public engine::Component, public IVehicleComponent {
    ENGINE_TYPE(CameraPositionRotator)
public:
    void Initialize(const engine::Ref<VehicleComponents>&) override { TakeInput(); }
    void Deinitialize() override {}
    void Spawn() override {}
    void Despawn() override {}

    float maxVerticalAngle = 50; ///< degrees

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;
    void TakeInput();

    float speed = 30;
    float verticalAngleOffset = 0; ///< degrees
    bool supportYRotation = false; ///< the player may also turn it
    engine::Ref<InputActions> input;
    engine::Ref<AccelerationJoystick> accelerationJoystick; ///< nothing on devices that cannot tilt
};

}
