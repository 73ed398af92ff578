/*
 * Turns the player's axes and D-pad into steering, throttle and brake in each physics step.
 */
#include "world/vehicles/cars/PlayerCarControl.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/vehicles/cars/CarController.h"

ENGINE_DESCRIBE(App::PlayerCarControl) {}

namespace App {

void PlayerCarControl::OnFirstFrame() {
    input = ServiceLocator::GetInput();
    carController = FindComponent<CarController>();
    _rigidbody = FindComponent<engine::Body>();
}

void PlayerCarControl::OnPhysicsStep(float) {
    constexpr float RollingSpeed = 0.5f; // metres per second
    const engine::Vector2 pad = input->DPadJoystick.GetAxes();
    // Axis and D-pad add up, so 0.7 and 1 together are cut to 1.
    const float horizontal = engine::Clamp(input->VehicleHorizontal.GetAxis() + pad.x, -1, 1);
    const float vertical = engine::Clamp(input->VehicleVertical.GetAxis() + pad.y, -1, 1);
    const float forward = Dot(_rigidbody->Velocity(), Sceneling()->Forward());
    // With a pull of -0.6 at 3 m/s forwards, the throttle is 0 and the brake -0.6; at 0.3 m/s the
    // same pull becomes a throttle of -0.6.
    const bool isBraking = (vertical < 0 && forward > RollingSpeed) || (vertical > 0 && forward < -RollingSpeed);
    carController->SetCustomSteerAngle(false);
    carController->Move(horizontal, isBraking ? 0 : vertical, isBraking ? -std::abs(vertical) : 0, 0);
}

}
