#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Body;
class Wheel;
}

namespace App {

class InputActions;
class PlayerAnimatorHandler;
class RampTracker;
class SkateboardAnimatorHandler;
class SkateboardAudio;
class StreetVehicleCrasher;
struct VertJumpData;

/// How fast the board turns towards the ground's slope.
struct SkateboardRotationFix {
    ENGINE_RECORD(SkateboardRotationFix)
    /// Degrees per second, for an error in degrees and a speed in metres per second.
    float GetFixSpeed(float angle, float speed, bool useRampSpeeds, bool useRampSpeedCoeff) const;

    float maxSpeed = 20; ///< metres per second at which the coefficients apply fully
    float minFixSpeed = 20, maxFixSpeed = 50, speedCoeff = 2;
    float rampMinFixSpeed = 20, rampMaxFixSpeed = 50, rampSpeedCoeff = 4;
};

/// The player's skateboard: one raycast wheel under a body that only this class turns.
class PlayerSkateboardController final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PlayerSkateboardController)
public:
    bool InAir = false;
    bool IsVertJumping = false; ///< straight up from a ramp
    int Direction = 1;          ///< -1 while it rolls backwards
    engine::Vector3 VertNormal; ///< of that ramp

private:
    void OnInitialize() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnUpdate(float deltaTime) override;
    void OnPhysicsStep(float step) override;
    engine::Ref<PlayerAnimatorHandler> Rider() const;
    void Ollie(PlayerAnimatorHandler& rider);
    void StartJump(PlayerAnimatorHandler& rider);
    void StartVertJump(const VertJumpData& jump);
    void UpdatePush(PlayerAnimatorHandler& rider, bool isPushing);
    bool ProbeGround(const PlayerAnimatorHandler& rider);
    engine::Quaternion Steer(const PlayerAnimatorHandler& rider, float step);
    engine::Quaternion UpdateRotation(const PlayerAnimatorHandler& rider, engine::Quaternion board, float step);
    void DampSideVelocity(float step);
    /// Once he is down again after a long jump or a loop.
    void PraiseTrick(bool isGrounded, float step);

    engine::Ref<engine::Sceneling> rootBone;
    engine::Ref<engine::Wheel> wheel;
    float motorPower = 60, brakeTorque = 100;                                     ///< newton metres
    float maxSpeed = 15, worstSteerSpeed = 10, fixVertAirSpeed = 10;              ///< metres per second
    float minRotationSpeed = 30, maxRotationSpeed = 150, jumpRotationSpeed = 100; ///< degrees per second
    float minJumpForce = 100, maxJumpForce = 150, vertJumpForce = 20;             ///< 25 is one metre per second
    float preventCrashDuration = 0.1f, durationBeforeFall = 0.5f, changeDirectionDelay = 0.1f; ///< seconds
    float downForce = 500;                                                                     ///< newton
    float sideVelocityCoeff = 0.95f;  ///< share of the sideways speed kept in a step
    float maxSideVelocityDamp = 0.5f; ///< metres per second, a second
    SkateboardRotationFix rotationFix;
    float minBigAirSpeed = 2, maxBigAirSpeed = 15; ///< metres per second
    float bigAirRotationFixSpeed = 0.6f;           ///< degrees per second

    engine::Ref<InputActions> input;
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<SkateboardAnimatorHandler> skateboardAnimatorHandler;
    engine::Ref<SkateboardAudio> audio;
    engine::Ref<RampTracker> rampTracker;
    engine::Ref<StreetVehicleCrasher> crasher;
    engine::Vector3 initialRootPosition;
    engine::Quaternion initialRootRotation;
    DurationTimer pushTimer, changeDirectionTimer;
    DurationTimer fallTimer{TimeType::Fixed}; ///< set in frames, asked in physics steps
    engine::Vector3 groundNormal = engine::Vector3::Up;
    float m_AirTime = 0;             ///< seconds, of this jump
    bool m_WasUpsideDown = false;    ///< since he was last upright on the ground
    engine::Quaternion groundHelper; ///< the board's heading, laid flat on the ground
};

}
