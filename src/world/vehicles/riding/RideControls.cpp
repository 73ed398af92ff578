/*
 * Merges the vehicle axes, stick and D-pad into one clamped pair of steering and throttle, and
 * measures or corrects the motion of a physics body for the riding controllers.
 */
#include "world/vehicles/riding/RideControls.h"
#include "engine/physics/Body.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelperManager.h"

namespace App {

using engine::Clamp, engine::Vector2, engine::Vector3;

static Vector2 WithDPad(const InputActions& input, float throttle) {
    const Vector2 pad = input.DPadJoystick.GetAxes();
    // The pad is added before the clamp: an axis of 0.7 plus a pad of 1 gives 1, and opposite
    // inputs cancel out.
    return {Clamp(input.VehicleHorizontal.GetAxis() + pad.x, -1, 1), Clamp(throttle + pad.y, -1, 1)};
}

bool IsTouchSteering() { return InputModeProvider::IsMobilePlatform() && !InputHelperManager::IsGamepad(); }

Vector2 ReadVehicleAxes(const InputActions& input) { return WithDPad(input, input.VehicleVertical.GetAxis()); }

Vector2 ReadStickAxes(const InputActions& input) {
    return IsTouchSteering() ? ReadVehicleAxes(input) : WithDPad(input, input.Joystick.GetAxes().y);
}

float ForwardSpeed(const engine::Body& body) { return Dot(body.Velocity(), body.Rotation() * Vector3::Forward); }

void HoldRoll(engine::Body& body, float roll) {
    const Vector3 angles = body.Rotation().EulerAngles();
    // The difference is taken around the circle, so 359.995 degrees counts as 0.005 away from 0
    // and nothing is written.
    if (std::abs(engine::DeltaAngle(angles.z, roll)) < 0.01f) return;
    // Projecting onto the plane across the forward axis removes just the roll part of the spin.
    // Pitch and yaw rates stay.
    body.SetAngularVelocity(ProjectOnPlane(body.AngularVelocity(), body.Rotation() * Vector3::Forward));
    body.MoveTo(body.Position(), engine::Quaternion::Euler(angles.x, angles.y, roll));
}

}
