#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/bikes/BikeSettings.h"

namespace engine {
class Body;
}

namespace App {

class InputActions;

/// A motorbike with gears and nitro. The body stays upright; only `MainBody` leans.
class BikeController final : public VehicleComponent,
                             public IVehicleController,
                             public IVehicleAnimator,
                             public IMotorbikeControl,
                             public IHandbrakeVehicle,
                             public IParalyzable {
    ENGINE_TYPE(BikeController)
public:
    /// One drive step. The brake inputs are not used: the player brakes with a button.
    void Move(float steering, float accel, float, float) override;
    void Control(float horizontal, float vertical, float footBrake, float) override {
        m_FootBrake = footBrake;
        Move(horizontal, vertical, 0, 0);
    }
    /// How hard the rider brakes, 0..1; without throttle the wheels slow down as much.
    float BrakeInput() const { return brake ? 1 : m_FootBrake; }
    bool CustomSteerAngle() const override { return m_CustomSteerAngle; }
    void SetCustomSteerAngle(bool isCustom) override { m_CustomSteerAngle = isCustom; }
    void SetOptimizedForAI(bool isOptimized) override { AiOptimized = isOptimized; }
    void UpdateOldRotation() override {}
    void SteerHelper() override {}
    bool MoveEachFrame() const override { return true; }
    void Animate(float) override;
    bool Animated() const override { return animated; }
    void SetAnimated(bool isAnimated) override { animated = isAnimated; }
    float HandbreakInput() const override { return 0; }
    void Paralyze(float seconds) override { paralyzeTimer.Run(seconds); }
    void ShiftUp();
    void ShiftDown();
    bool IsDrivingPlayer() const;
    float CurrentAcceleration() const;
    float GetAccelerationInput() const { return lastAccel; }

    bool AiOptimized = false; ///< skips nitro, tyre sound and axles
    bool movementIsForcePaused = false;
    BikeWheels bikeWheels;
    BikeSetting bikeSetting;
    IKPointsClass IKPoints;
    engine::Ref<App::BackingIKPoints> BackingIKPoints;
    float curTorque = 100;  ///< newton metres
    float powerShift = 100; ///< nitro charge, 0..100
    float speed = 0;        ///< km/h
    float motorRPM = 0;
    int currentGear = 0; ///< 0 is reverse
    float steer = 0;     ///< -1..1
    float Wheelie = 0;   ///< degrees
    bool grounded = true;
    bool Backward = false;

private:
    struct WheelComponent {
        engine::Ref<engine::Sceneling> wheel, axle;
        engine::Ref<engine::Wheel> collider;
        engine::Vector3 startPos; ///< of the axle
        bool drive = false;
        float rotation = 0; ///< degrees of the visible wheel
    };

    void OnObjectCreated() override;
    void OnSpawn() override;
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    WheelComponent MakeWheel(const engine::Ref<engine::Sceneling>& shown, engine::Ref<engine::Wheel>& collider,
                             const engine::Ref<engine::Sceneling>& axle, bool isDriven);
    void RefreshWheels();
    void ReadInputs(float steering, float accel);
    void ShiftAutomatically();
    void BrakeWheel(WheelComponent& wheel);
    void UpdateNitro(float deltaTime);
    void UpdateGround(const WheelComponent& wheel, float deltaTime);
    void UpdateTyreSound(const WheelComponent& wheel, float deltaTime);
    void ApplyTorque(engine::Wheel& wheel) const;
    void UpdateEngineSound();

    engine::Ref<engine::AudioSource> driftAudioSource;
    BikeSounds bikeSounds;
    BikeParticles bikeParticles;

    std::array<WheelComponent, 2> wheels; ///< front, rear
    engine::Ref<engine::Body> myRigidbody;
    engine::Ref<InputActions> input;
    DurationTimer paralyzeTimer;
    engine::List<float> lastShiftUpSpeed;  ///< km/h, by gear
    engine::Quaternion SteerRotation;      ///< of the handlebar at rest
    float acceleration = 0, lastAccel = 0; ///< -1..1
    float wantedRPM = 0;
    float steer2 = 0, MotorRotation = 0; ///< degrees of smoothed steering and of lean
    float slip = 1;                      ///< divides the rear tyre's grip
    double shiftDelay = 0;               ///< game time before which no gear changes
    float shiftTime = 0;                 ///< holds the engine sound low after a change
    float PitchDelay = 0;
    float m_FootBrake = 0;
    bool NeutralGear = true, brake = false;
    bool shift = false, shifting = false, shifmotor = false; ///< nitro is asked for, burning, charged
    bool animated = true, m_CustomSteerAngle = false;
};

}
