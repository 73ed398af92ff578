/*
 * Turns steering, throttle and brake into wheel torques and a steer angle, then derives gears and
 * revs from the speed. Control does the whole drive step and calls UpdateEngine last, which
 * smooths with the physics delta and so expects one call per physics step. The gears do not feed
 * back into the wheel torque. Animate runs apart from this and hands the forward speed and the
 * front wheel's steer angle to MotorbikeAnimator.
 */
#include "world/vehicles/bikes/MotorbikeControl.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/vehicles/bikes/MotorbikeParts.h"
#include "world/vehicles/riding/RideControls.h"

ENGINE_DESCRIBE(App::MotorbikeControl) {
    ENGINE_FIELD(backWheel);
    ENGINE_FIELD(frontWheel);
    ENGINE_FIELD(motorPower);
    ENGINE_FIELD(reverseMotorPower);
    ENGINE_FIELD(breakTorque);
    ENGINE_FIELD(tresholdStopSpeed);
    ENGINE_FIELD(maxBackSpeed);
    ENGINE_FIELD(minSteerAngle);
    ENGINE_FIELD(maxSteerAngle);
    ENGINE_FIELD(startLimitSteerSpeed);
    ENGINE_FIELD(maxSteerLimitSpeed);
    ENGINE_FIELD(maxFrontTiltAngle);
    ENGINE_FIELD(frontTiltForce);
    ENGINE_FIELD(idleRpm);
    ENGINE_FIELD(gears);
    ENGINE_FIELD(m_Topspeed);
    ENGINE_FIELD(NoOfGears);
    ENGINE_FIELD(m_RevRangeBoundary);
}

namespace App {

void MotorbikeControl::OnObjectCreated() {
    _rigidbody = GetComponentSafe<engine::Body>(this);
    animator = GetComponentSafe<MotorbikeAnimator>(this);
}

// Uses the whole velocity, sideways and vertical parts included, so unlike ForwardSpeed it is not
// negative when backing.
float MotorbikeControl::CurrentSpeed() const { return _rigidbody->Velocity().Length() * 3.6f; }

void MotorbikeControl::Move(float steering, float accel, float footbrake, float handbrake) {
    if (!movementIsForcePaused) Control(steering, accel, -footbrake, handbrake);
}

void MotorbikeControl::Control(float horizontal, float vertical, float brake, float handbrake) {
    // A paralysed bike gets neither throttle nor brake: it coasts until it is slower than
    // tresholdStopSpeed, where the parking brake below takes hold.
    if (paralyzeTimer.InProgress()) {
        horizontal = vertical = brake = 0;
        handbrake = 1;
    } else {
        HoldRoll(*_rigidbody);
        _rigidbody->SetFrozen(engine::Freeze::RotationZ);
    }
    const float speed = ForwardSpeed(*_rigidbody);
    lastVerticalInput = vertical;
    reverse = speed < 0;
    m_HandbreakInput = engine::Clamp01(handbrake);

    // Braking cuts the motor, and so does backing faster than maxBackSpeed. With the defaults,
    // full reverse gives -400 at -1.5 m/s but 0 at -2.5 m/s.
    const bool isCut = brake > 0 || (vertical < 0 && speed < -maxBackSpeed);
    const float motorTorque = isCut ? 0 : vertical * (vertical >= 0 ? motorPower : reverseMotorPower);
    backWheel->SetMotorTorque(motorTorque);
    frontWheel->SetMotorTorque(motorTorque * 0.25f);
    const bool isParked = vertical == 0 && std::abs(speed) < tresholdStopSpeed;
    for (const auto& wheel : {backWheel, frontWheel})
        wheel->SetBrakeTorque(breakTorque * (brake > 0 ? brake : isParked ? 1 : 0));

    // The test reads pitch as 0..360: 350 is slightly nose up and passes, 59 nose down passes too,
    // and 61 ends the push at the default limit.
    const float pitch = _rigidbody->Rotation().EulerAngles().x;
    const bool isTilting = !AiOptimized && !backWheel->IsGrounded() && !frontWheel->IsGrounded() &&
                           (pitch > 270 || pitch < maxFrontTiltAngle);
    if (isTilting) _rigidbody->AddLocalTorque({frontTiltForce, 0, 0});
    frontWheel->SetSteerAngle(isTilting ? 0 : SteerAngle(horizontal, std::abs(speed) * 3.6f));
    UpdateEngine();
}

// The input is scaled by the full maxSteerAngle and only then limited, so small inputs keep their
// effect at speed. With limit speeds of 20 and 60 km/h and angles of 30 and 0, 40 km/h allows 15
// degrees: input 0.3 still gives 9, input 1 gives 15.
float MotorbikeControl::SteerAngle(float horizontal, float speed) const {
    const float share =
        speed > maxSteerLimitSpeed ? 1 : engine::InverseLerp(startLimitSteerSpeed, maxSteerLimitSpeed, speed);
    const float limit = engine::Lerp(maxSteerAngle, minSteerAngle, share);
    return engine::Clamp(horizontal * maxSteerAngle, -limit, limit);
}

void MotorbikeControl::UpdateEngine() {
    // Guards the divisions below and the index into `gears`, which would be -1 for an empty list.
    if (NoOfGears <= 0 || m_Topspeed <= 0 || gears.IsEmpty()) return;
    // With 200 km/h and 5 gears each band is 40 km/h wide: 100 km/h in gear 2 gives 2.5 - 2 = 0.5.
    const float inGear = CurrentSpeed() / m_Topspeed * NoOfGears - m_GearNum; // 0..1 within this gear's band
    m_GearFactor = engine::Lerp(m_GearFactor, engine::Clamp01(inGear), 5 * engine::Time::PhysicsDelta());
    const float rest = 1 - float(m_GearNum) / NoOfGears;
    Revs = engine::Lerp(m_RevRangeBoundary * (1 - rest * rest), 1 - rest + m_RevRangeBoundary * rest, m_GearFactor);
    // At most one gear changes per step, so after a sudden change of speed the gear catches up
    // over several steps.
    if (const int change = inGear < 0 && m_GearNum > 0 ? -1 : inGear > 1 && m_GearNum < NoOfGears - 1 ? 1 : 0) {
        m_GearNum += change;
        shiftingTimer.Run(0.3f);
    }
    const float sample = lastVerticalInput < 0 && m_GearNum < 2 ? lastVerticalInput * idleRpm
                                                                : (backWheel->Rpm() + frontWheel->Rpm()) / 2;
    // The ratio index is capped because `gears` may be shorter than NoOfGears, and abs drops the
    // sign of a negative ratio or wheel speed.
    motorRpm = 0.95f * motorRpm + 0.05f * std::abs(sample * gears[std::min(m_GearNum, gears.Count() - 1)]);
    if (motorRpm > 5500) motorRpm = 5200;
}

// Switching off leaves one second in which Animate passes zeros, so the lean returns upright
// before the updates stop.
void MotorbikeControl::SetAnimated(bool isAnimated) {
    if (isAnimated)
        finishAnimatorTimer.Stop();
    else if (animated)
        finishAnimatorTimer.Run(1);
    // Set last, because the test above needs the old value: switching off twice must not start the
    // timer again.
    animated = isAnimated;
}

void MotorbikeControl::Animate(float deltaTime) {
    if (movementIsForcePaused) return;
    if (finishAnimatorTimer.InProgress())
        animator->SetSpeed(0, 0, deltaTime, false);
    else if (animated)
        animator->SetSpeed(ForwardSpeed(*_rigidbody), frontWheel->SteerAngle(), deltaTime, false);
}

}
