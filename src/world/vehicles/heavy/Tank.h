#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/math/Rotation.h"
#include "world/vehicles/VehicleManagerBase.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace engine {
class AudioSource;
class Body;
class Wheel;
}

namespace App {

class ITankTowerControl;
class TankController;

/// Hands a tank to its driver and parks it again.
class TankManager final : public VehicleManagerBase, public ITransformableObjectInitializer {
    ENGINE_TYPE(TankManager)
public:
    using Object = engine::Ref<engine::Sceneling>;
    using VehicleManagerBase::Initialize;

    bool IsActive() const override { return Active; }
    void Activate();
    void Deactivate();

    VehicleType DriverType() const override { return VehicleType::Tank; }
    engine::Ref<App::TransformableObject> TransformableObject() const override;
    void Initialize(const Object& owner, const engine::Ref<VehicleComponents>& hub) override;
    void Activate(const Object& owner, const engine::Ref<VehicleComponents>& hub,
                  const TransformableSettings&) override;

    bool HasMinigun = false, HasRockets = false; ///< which fire buttons its screen offers
    bool HasTires = false;                       ///< it drives like a car and has no `TankController`
    bool Active = false;                         ///< the player or the AI drives it
    Object Owner;                                ///< the character who drove it last
    engine::Vector3 LastVelocity;                ///< of the previous physics step

private:
    void OnObjectCreated() override;
    void OnPhysicsStep(float) override;

    engine::Ref<TankController> tankController;
    engine::Ref<ITankTowerControl> towerControl;
    engine::Ref<engine::Body> m_Rigidbody;
};

/// Two tracks of wheel colliders, steered by a torque about the up axis. While it is disabled the tracks are braked.
class TankController final : public engine::Component {
    ENGINE_TYPE(TankController)
public:
    /// Once a physics step; `v` is forward and `h` right, each -1..1.
    void Move(float v, float h);
    /// Only the spin of the visible wheels and the sound: the AI moves the body itself.
    void MoveAI(float v, float h);

    engine::Quaternion LeftWheelRotation, RightWheelRotation;      ///< of the visible wheels
    float LeftWheelRotationSpeed = 0, RightWheelRotationSpeed = 0; ///< degrees per second
    float maxSpeed = 80;                                           ///< km/h
    engine::Vector3 innertiaTensor;                                ///< kg m2

private:
    using Wheels = engine::List<engine::Ref<engine::Wheel>>;

    void OnObjectCreated() override;
    void OnObjectEnabled() override { SetParkingBrake(0); }
    void OnObjectDisabled() override;
    /// On the left track alone.
    void SetParkingBrake(float torque);
    /// Returns how many of them touch the ground.
    int DriveTrack(const Wheels& wheels, float v, float speed, float expectedRpm) const;
    void ProccessWheel(engine::Wheel& wheel, float v, float speed, float expectedRpm) const;
    /// 1 at rest, 0 at top speed.
    float SteerFactor(float speed) const;
    void SpinWheels(float speed, float h);
    void EngineAudio(float v, float h) const;

    engine::Ref<engine::Sceneling> leftWheelCollidersParent, rightWheelCollidersParent;
    engine::Ref<engine::Wheel> leftIdlerWheel, rightIdlerWheel; ///< driven, but not counted for ground contact
    float maxMotorTorque = 1000, maxBrakeTorque = 500;          ///< newton metres for each wheel
    float maxBackwardSpeed = 20;                                ///< km/h
    float autoBrakeSpeed = 5;                                   ///< km/h below which it brakes without throttle
    engine::Ref<engine::Wheel> referenceWheel;
    float wheelRotationRatio = 1;                      ///< degrees per second for each km/h
    float asymetricSpeedDistance = 15;                 ///< km/h by which the tracks seem to differ in a turn
    float steerSpeed = 0.7f, minimalSteerSpeed = 0.2f; ///< radians per second gained in 0.04 s
    engine::Ref<engine::Sceneling> centerOfMass;
    engine::Ref<engine::AudioSource> m_MovementAudio;
    engine::Held<engine::AudioClip> m_EngineIdling, m_EngineDriving;
    float m_PitchRange = 0.2f; ///< share by which the pitch approaches its goal in each call
    float m_OriginalPitch = 1.6f;

    engine::Ref<engine::Body> _rigidbody;
    Wheels leftWheelColliders, rightWheelColliders;
    float wheelPerimeter = 0; ///< metres
    engine::Ref<VehicleComponents> m_vehicle;
    engine::Ref<TankManager> tankManager;
};

}
