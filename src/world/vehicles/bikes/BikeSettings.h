#pragma once
// The authored records of a geared motorbike.
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
class Particles;
class Wheel;
}

namespace App {

struct ConnectWheel {
    ENGINE_RECORD(ConnectWheel)
    engine::Ref<engine::Sceneling> wheelFrontRenderer, wheelBackRenderer;
    engine::Ref<engine::Wheel> wheelFrontCollider, wheelBackCollider; ///< created when missing
    engine::Ref<engine::Sceneling> AxleFront, AxleBack;               ///< move with the suspension
};

struct WheelSetting {
    ENGINE_RECORD(WheelSetting)
    float Radius = 0.3f, Distance = 0.2f; ///< metres; the second is the suspension travel
};

struct BikeWheels {
    ENGINE_RECORD(BikeWheels)
    ConnectWheel wheels;
    WheelSetting setting;
};

/// The nitro's flames; the second may be missing.
struct BikeParticles {
    ENGINE_RECORD(BikeParticles)
    engine::Ref<engine::Particles> shiftParticle1, shiftParticle2;
};

struct HitGround {
    ENGINE_RECORD(HitGround)
    bool grounded = false; ///< the tyres are heard all the time
    engine::Held<engine::AudioClip> brakeSound, groundSound;
};

struct BikeSounds {
    ENGINE_RECORD(BikeSounds)
    engine::Ref<engine::AudioSource> IdleEngine, LowEngine, HighEngine, nitro, switchGear;
};

struct BikeSetting {
    ENGINE_RECORD(BikeSetting)
    engine::List<HitGround> hitGround;
    engine::Ref<engine::Sceneling> MainBody, bikeSteer; ///< what leans; the handlebar
    float maxWheelie = 40, speedWheelie = 30;           ///< degrees, degrees per second
    float slipBrake = 3, normalSlipMultiplier = 1.5f;   ///< divide the rear tyre's grip while braking
    float springs = 35000, dampers = 4000;
    float bikePower = 120, shiftPower = 150, brakePower = 8000; ///< newton metres; the second with nitro
    engine::Vector3 shiftCentre{0, -0.6f, 0};                   ///< centre of mass
    float maxSteerAngle = 30;                                   ///< degrees
    float maxTurn = 1.5f;                                       ///< factor on the lean
    float shiftDownRPM = 1500, shiftUpRPM = 4000, idleRPM = 700;
    float stiffness = 1.2f, stiffnessSidewaysMin = 1, stiffnessSidewaysMax = 2;
    float mass = 1000; ///< kg of each wheel
    float forwardAsymptoteValue = 0.5f, forwardExtremumSlip = 0.4f, forwardAsymptoteSlip = 0.8f;
    float sidewaysAsymptoteValue = 0.8f, sidewaysExtremumSlip = 0.2f, sidewaysAsymptoteSlip = 0.8f;
    bool automaticGear = true;
    engine::List<float> gears{-10, 9, 6, 4.5f, 3, 2.5f};    ///< ratios; the first is reverse
    float LimitBackwardSpeed = 60, LimitForwardSpeed = 220; ///< km/h
};

/// The rider's IK targets; each may be missing.
struct IKPointsClass {
    ENGINE_RECORD(IKPointsClass)
    engine::Ref<engine::Sceneling> rightHand, leftHand, rightFoot, leftFoot;
};

/// Where the feet go while the rider stands or backs up. Its clip player paddles them while it is active.
class BackingIKPoints final : public engine::Component {
    ENGINE_TYPE(BackingIKPoints)
public:
    engine::Ref<engine::Sceneling> LeftIKPoint, RightIKPoint;
};

}
