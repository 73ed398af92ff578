/*
 * Declares a component that drives a two-wheeled bike from plain axis inputs and serves several
 * vehicle interfaces at once. Inputs enter through Control, or through Move, which forwards to it;
 * most getters report what the last Control step left in the private fields, while CurrentSpeed
 * reads the body directly. The tuning fields are described to the engine, and the run state and
 * timers below them are not. Both wheels and the MotorbikeAnimator are used without a null test,
 * so they must be present.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/vehicles/IVehicleController.h"

namespace engine {
class Body;
class Wheel;
}

namespace App {

class MotorbikeAnimator;

/// The simple motorbike: two driven wheels, and gears that only the engine sound hears.
class MotorbikeControl final : public engine::Component,
                               public ISoundableCar,
                               public IVehicleController,
                               public IVehicleAnimator,
                               public IMotorbikeControl,
                               public IHandbrakeVehicle,
                               public IParalyzable {
    ENGINE_TYPE(MotorbikeControl)
public:
    void Control(float horizontal, float vertical, float brake, float handbrake) override;
    // The footbrake has the opposite sign to Control's `brake`: -1 brakes fully here, and a
    // positive value does not count as braking.
    void Move(float steering, float accel, float footbrake, float handbrake) override;
    /// While set, `Move` does nothing.
    void SetMovementIsForcePaused(bool isPaused) { movementIsForcePaused = isPaused; }
    bool CustomSteerAngle() const override { return m_CustomSteerAngle; }
    void SetCustomSteerAngle(bool isCustom) override { m_CustomSteerAngle = isCustom; }
    void SetOptimizedForAI(bool isOptimized) override { AiOptimized = isOptimized; }
    void UpdateOldRotation() override {}
    void SteerHelper() override {}
    bool MoveEachFrame() const override { return true; }
    void Animate(float deltaTime) override;
    bool Animated() const override { return animated; }
    void SetAnimated(bool isAnimated) override;
    // Reads 0 while the bike rolls backwards, whatever Revs holds.
    float GetRevs() const override { return reverse ? 0 : Revs; }
    // This is 0 during paralysis, because Control clears the input before storing it.
    float GetAccelerationInput() const override { return lastVerticalInput; }
    float HandbreakInput() const override { return m_HandbreakInput; }
    void Paralyze(float seconds) override { paralyzeTimer.Run(seconds); }
    float CurrentSpeed() const; ///< km/h
    float MaxSpeed() const { return m_Topspeed; }
    int GearNum() const { return m_GearNum; }
    // The lowest speed band counts as neutral, which by default ends at 40 km/h.
    bool NeutralGear() const { return m_GearNum == 0; }
    bool IsShifting() const { return shiftingTimer.Running(); }

    float motorRpm = 0;

private:
    void OnObjectCreated() override;
    float SteerAngle(float horizontal, float speed) const;
    void UpdateEngine();

    engine::Ref<engine::Wheel> backWheel, frontWheel;
    // The rear wheel gets the full motor torque and the front wheel a quarter of it: 1800 and 450
    // at full throttle.
    float motorPower = 1800, reverseMotorPower = 400, breakTorque = 0.1f; ///< newton metres
    float tresholdStopSpeed = 0.8f, maxBackSpeed = 2;                     ///< metres per second
    float minSteerAngle = 0, maxSteerAngle = 30;                          ///< degrees, at high and at low speed
    // Between these two speeds the steering limit slides from maxSteerAngle to minSteerAngle.
    float startLimitSteerSpeed = 0, maxSteerLimitSpeed = 0;               ///< km/h
    float maxFrontTiltAngle = 60;                                         ///< degrees nose down in the air
    float frontTiltForce = 30;                                            ///< newton metres
    float idleRpm = 500;
    // Indexed by m_GearNum, which starts at 0, so the lowest band uses the first ratio; only its
    // size matters, not its sign.
    engine::List<float> gears{-10, 9, 6, 4.5f, 3, 2.5f};
    float m_Topspeed = 200; ///< km/h at the end of the top gear
    int NoOfGears = 5;
    // Revs at the end of the lowest gear; higher gears end nearer to 1. With 0.8 and five gears,
    // gear 0 ends at 0.8 and gear 4 at 0.8 + 0.8 * 0.2 = 0.96.
    float m_RevRangeBoundary = 1;

    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<MotorbikeAnimator> animator;
    float Revs = 0, m_GearFactor = 0, m_HandbreakInput = 0; ///< 0..1
    float lastVerticalInput = 0;
    int m_GearNum = 0;
    bool AiOptimized = false, movementIsForcePaused = false, m_CustomSteerAngle = false;
    bool reverse = false, animated = true;
    // The first covers the second in which the lean is undone after SetAnimated(false), the last
    // the 0.3 seconds after a gear change.
    DurationTimer finishAnimatorTimer, paralyzeTimer, shiftingTimer;
};

}
