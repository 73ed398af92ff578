#pragma once
#include "engine/math/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class Body;
class ConfigurableJoint;
}

namespace App {

class BicycleSounds;
class HintsBarManager;
class InputActions;

/// The visible parts; fork, crank and gears may be missing.
struct CycleGeometry {
    ENGINE_RECORD(CycleGeometry)
    engine::Ref<engine::Sceneling> handles, lowerFork;
    engine::Ref<engine::Sceneling> fWheelVisual; ///< its first child is the tyre
    engine::Ref<engine::Sceneling> RWheel, crank, lPedal, rPedal, fGear, rGear;
};

struct PedalAdjustments {
    ENGINE_RECORD(PedalAdjustments)
    float crankRadius = 0; ///< metres
    engine::Vector3 lPedalOffset, rPedalOffset;
    float pedalingSpeed = 0;
};

/// In each step a wheel keeps 1 / (x + y) of its sideways speed.
struct WheelFrictionSettings {
    ENGINE_RECORD(WheelFrictionSettings)
    engine::Vector2 fFriction, rFriction;
};

struct AirTimeSettings {
    ENGINE_RECORD(AirTimeSettings)
    bool freestyle = false; ///< free rotation high in the air
    float airTimeRotationSensitivity = 0;
    float heightThreshold = 0; ///< metres from a point 1 m above the frame to the ground
    float groundSnapSensitivity = 0;
};

/// The player's bicycle: a frame and two wheel bodies on joints.
class BicycleController final : public engine::Component {
    ENGINE_TYPE(BicycleController)
public:
    bool Sprint() const { return sprint; }
    void BunnyHop() { isBunnyHopping = false; }

    float BunnyHopAmount = 0; ///< 0..1
    bool IsReversing = false, IsAirborne = false, StuntMode = false;
    float CycleOscillation = 0; ///< degrees of sway
    engine::Ref<engine::Body> Rb, fWheelRb, rWheelRb;
    engine::Ref<engine::Body> m_SwingArm; ///< holds the rear wheel; missing without a rear suspension
    engine::Ref<engine::ConfigurableJoint> fWheelRbJoint, rWheelRbJoint;
    int bunnyHopInputState = 0;                                      ///< 1 held, -1 just released
    float customAccelerationAxis = 0, rawCustomAccelerationAxis = 0; ///< -1..1
    CycleGeometry cycleGeometry;
    engine::Ref<engine::Sceneling> fPhysicsWheel, rPhysicsWheel;
    float torque = 0; ///< newton metres on the rear wheel

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    void ApplyCustomInput();
    void Drive(float speed, float step);
    void ShowSteering(float steer);
    void TurnCrank(float step);
    void Sway(float speed, float step);
    void Grip(engine::Body& wheel, engine::Quaternion heading, engine::Vector2 friction) const;
    void DampImpacts(float step);
    void ProbeGround();
    void SetStuntMode(bool isOn);
    engine::Quaternion Attitude(float step);
    void Wheelie();
    bool HasTraction() const { return !IsAirborne && !isBunnyHopping; }

    WheelFrictionSettings wheelFrictionSettings;
    engine::Curve accelerationCurve;        ///< newton by throttle
    engine::Curve steerAngle;               ///< degrees by metres per second
    float axisAngle = 0;                    ///< degrees of fork tilt at full steering
    engine::Curve leanCurve;                ///< degrees by lean input
    float topSpeed = 0, reversingSpeed = 0; ///< metres per second
    float relaxedSpeed = 0;                 ///< share of `topSpeed` without sprinting
    engine::Vector3 centerOfMassOffset;
    float oscillationAmount = 0, oscillationAffectSteerRatio = 0;
    PedalAdjustments pedalAdjustments;
    bool wheelieToggle = false, groundConformity = false, inelasticCollision = false;
    float bunnyHopStrength = 0;
    AirTimeSettings airTimeSettings;

    // Degrees
    float crankSpeed = 0, crankLastQuat = 0, restingCrank = 10;
    float turnLeanAmount = 0, oscillationSteerEffect = 0, groundZ = 0;

    float currentTopSpeed = 0;
    float pickUpSpeed = 0.1f;                       ///< share of the sway
    float customSteerAxis = 0, customLeanAxis = 0;  ///< -1..1
    engine::Vector3 lastVelocity, lastDeceleration; ///< of the front wheel
    int impactFrames = 0;
    bool sprint = false, wheelieInput = false, isBunnyHopping = false;
    engine::Quaternion initialLowerForkLocalRotaion, initialHandlesRotation;
    engine::Ref<InputActions> input;
    engine::Ref<BicycleSounds> bicycleSounds;
    engine::Ref<HintsBarManager> hintsBarManager; ///< may be missing
};

}
