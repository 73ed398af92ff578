#pragma once

namespace App {

/// The physics of a vehicle, as its player control and its AI drive it.
class IVehicleController {
public:
    virtual ~IVehicleController() = default;
    /// While set, `steering` is an angle in degrees.
    virtual bool CustomSteerAngle() const = 0;
    virtual void SetCustomSteerAngle(bool isCustom) = 0;
    /// steering -1 (left)..1, accel negative to reverse, footbrake 0..-1 (full), handbrake 0..1.
    virtual void Move(float steering, float accel, float footbrake, float handbrake) = 0;
    virtual void SetOptimizedForAI(bool isOptimized) = 0;
    virtual void UpdateOldRotation() = 0;
    virtual void SteerHelper() = 0;
    /// Whether `Move` is needed in every physics step, or only when the inputs change.
    virtual bool MoveEachFrame() const = 0;
};

/// The visible moving parts of a vehicle.
class IVehicleAnimator {
public:
    virtual ~IVehicleAnimator() = default;
    virtual void Animate(float deltaTime) = 0;
    virtual bool Animated() const = 0;
    virtual void SetAnimated(bool isAnimated) = 0;
};

/// Feeds the player's input to a vehicle.
class IPlayerVehicleController {
public:
    virtual ~IPlayerVehicleController() = default;
    virtual bool IsControlEnabled() const = 0;
    virtual void SetControlEnabled(bool isEnabled) = 0;
};

/// What an engine sound needs to know.
class ISoundableCar {
public:
    virtual ~ISoundableCar() = default;
    virtual float GetRevs() const = 0; ///< 0..1
    virtual float GetAccelerationInput() const = 0;
};

class IHandbrakeVehicle {
public:
    virtual ~IHandbrakeVehicle() = default;
    virtual float HandbreakInput() const = 0; ///< 0..1
};

class IMotorbikeControl {
public:
    virtual ~IMotorbikeControl() = default;
    virtual void Control(float horizontal, float vertical, float brake, float handbrake) = 0;
};

/// Something that kicks and beams push along the player's facing.
class IVehicleForceApplicator {
public:
    virtual ~IVehicleForceApplicator() = default;
    virtual void AddForceVehicle(float power) = 0; ///< newton seconds
};

}
