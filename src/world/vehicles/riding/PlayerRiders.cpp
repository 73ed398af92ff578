/*
 * Turns the player's stick axes into wheel torque and turning for three kinds of ridden vehicle.
 * Each controller fetches the input service on the first frame, then reads the axes anew in each
 * physics step and writes them to its wheels. The bicycle holds its roll at zero and steers with
 * the front wheel, while the two single-wheel controllers share one helper that rewrites the
 * rotation of the whole body.
 */
#include "world/vehicles/riding/PlayerRiders.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/bikes/BicycleParts.h"
#include "world/vehicles/riding/RideControls.h"

ENGINE_DESCRIBE(App::PlayerBicycleController) {
    ENGINE_FIELD(backWheel);
    ENGINE_FIELD(frontWheel);
    ENGINE_FIELD(motorPower);
    ENGINE_FIELD(breakTorque);
    ENGINE_FIELD(tresholdStopSpeed);
    ENGINE_FIELD(maxBackSpeed);
    ENGINE_FIELD(maxSteerAngle);
}
ENGINE_DESCRIBE(App::PlayerUnicycleController) {
    ENGINE_FIELD(m_Wheel);
    ENGINE_FIELD(m_MotorPower);
    ENGINE_FIELD(m_RotationSpeed);
}
ENGINE_DESCRIBE(App::PlayerGyroboardController) {
    ENGINE_FIELD(wheel);
    ENGINE_FIELD(motorPower);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(wheels);
}

namespace App {

using engine::Vector2;

void PlayerBicycleController::OnFirstFrame() {
    input = ServiceLocator::GetInput();
    _rigidbody = GetComponentSafe<engine::Body>(this);
    animator = GetComponentSafe<BicycleAnimator>(this);
}

void PlayerBicycleController::OnPhysicsStep(float) {
    const Vector2 axes = ReadStickAxes(*input);
    HoldRoll(*_rigidbody);
    const float speed = ForwardSpeed(*_rigidbody);
    for (const auto& wheel : {backWheel, frontWheel}) {
        // Reverse throttle is cut once the bicycle already rolls back faster than maxBackSpeed.
        // With the defaults, a stick pulled fully back gives -60 at -1.5 m/s and 0 at -2.1 m/s.
        // Forward throttle has no such limit here.
        wheel->SetMotorTorque(axes.y < 0 && speed < -maxBackSpeed ? 0 : axes.y * motorPower);
        // Without throttle the bicycle coasts unbraked at 3 m/s and gets the brake at 0.5 m/s. The
        // slightest throttle releases it.
        wheel->SetBrakeTorque(axes.y == 0 && std::abs(speed) < tresholdStopSpeed ? breakTorque : 0);
    }
    frontWheel->SetSteerAngle(axes.x * maxSteerAngle);
    if (animator) animator->SetSpeed(speed, frontWheel->SteerAngle());
}

/// One step of a vehicle that is kept upright on a single wheel and turned on the spot.
static void Balance(engine::Body& body, engine::Wheel& wheel, Vector2 axes, float power, float turnDegrees) {
    // Pitch and roll are written as zero, so a tilt gained since the last step is dropped and only
    // yaw carries over. At 30 degrees per second and a step of 0.02 s, a full stick turns the body
    // by 0.6 degrees.
    body.MoveTo(body.Position(),
                engine::Quaternion::Euler(0, body.Rotation().EulerAngles().y + axes.x * turnDegrees, 0));
    wheel.SetMotorTorque(axes.y * power);
}

// Looks the body up on each call and caches nothing, so it does not depend on OnFirstFrame having
// run.
engine::Ref<engine::Body> PlayerUnicycleController::Rigidbody() const { return FindComponent<engine::Body>(); }

void PlayerUnicycleController::OnFirstFrame() { m_input = ServiceLocator::GetInput(); }

void PlayerUnicycleController::OnPhysicsStep(float step) {
    Balance(*Rigidbody(), *m_Wheel, ReadStickAxes(*m_input), m_MotorPower, m_RotationSpeed * step);
}

void PlayerGyroboardController::OnFirstFrame() {
    m_input = ServiceLocator::GetInput();
    m_Rigidbody = GetComponentSafe<engine::Body>(this);
}

void PlayerGyroboardController::OnPhysicsStep(float step) {
    Balance(*m_Rigidbody, *wheel, ReadStickAxes(*m_input), motorPower, rotationSpeed * step);
    // A visible wheel's radius is the physics wheel's radius times its own vertical scale, so one
    // at half the scale spins twice as fast. A radius of zero is skipped because it is the
    // divisor.
    for (const auto& shown : wheels)
        if (const float radius = wheel->Radius() * shown->Scale().y; radius != 0)
            shown->Rotate({ForwardSpeed(*m_Rigidbody) * 50 * step / radius, 0, 0});
}

}
