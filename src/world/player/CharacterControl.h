#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/Name.h"
#include "engine/scene/Layers.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/population/IResetable.h"

namespace engine {
class Animator;
class AudioClip;
class AudioSource;
class Body;
class CapsuleCollider;
struct RayHit;
}

namespace App {

class EnergyScript;
class ExoskeletonController;
class MeleeWeaponController;
class PlayerAnimatorHandler;
class ShotController;
class SwimController;

enum class WalkingType : int32_t { Run, RunFast, WalkSlow };

/// Moves a human on foot by root motion: input sets parameters of the animator, and its steps set the
/// velocity of the body. In the air he keeps his speed and falls faster than other things.
class CharacterControl final : public AgentComponent, public IResetable, public IParalyzable {
    ENGINE_TYPE(CharacterControl)
public:
    /// Once per physics step. `move` is a world direction of length 0..1; `cameraForward` is horizontal. A
    /// `deltaTime` of -1 means that of the frame.
    void Move(engine::Vector3 move, App::WalkingType walkingType, bool crouch, bool jump, engine::Vector3 cameraForward,
              float deltaTime);

    bool Grounded() const { return m_IsGrounded; }
    /// Not grounded until his next step: another mode moves him.
    void LeaveGround();
    float ForwardSpeed() const;
    bool RunningFast() const { return ForwardSpeed() > 1.5f; }
    bool IsSwimming() const;
    App::WalkingType WalkingType() const { return m_WalkingType; }
    /// What lies under the feet right now.
    bool IsGroundedRaw(engine::RayHit& hit) const;

    void ResetStates() override;
    void Paralyze(float duration) override;
    void RightFootSplash() {}
    void LeftFootSplash() {}

    bool ApplyRotationForAI = false; ///< those without ground tests turn too
    bool BlockRotation = false;
    engine::List<engine::Ref<engine::Collider>> IgnoredGround; ///< he falls through it
    engine::Vector3 ExtraVelocity;                             ///< m/s added to his steps, while a blow drives him back
    engine::Event<float> Landed;                               ///< with the speed of his fall, in m/s

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnRootMotion() override;
    float FlightShare() const;
    /// Metres a second, while he fights: or somebody who lies at his feet would get up inside him.
    engine::Vector3 StepOffWhoLies() const;
    /// The ground at most so many metres below his feet, with the distance from there.
    engine::RayHit FindGround(float reach) const;
    engine::Vector3 SurfaceAt(const engine::RayHit& hit) const;
    void CheckGroundStatus(float deltaTime);
    void StandOn(const engine::RayHit& hit, float deltaTime);
    void HandleGroundedMovement(bool crouch, bool jump);
    void HandleAirborneMovement();
    void RestOnTentacles(float deltaTime);
    void UpdateAnimator(engine::Vector3 move, float deltaTime);
    void ProgressStepCycle(float speed, float deltaTime);
    void PlayFootStepAudio();
    engine::List<engine::Held<engine::AudioClip>>& StepsOnGround();
    void SetAnimatorSpeed(float speed);

    bool optimizedForAI = true; ///< always on the ground, silent steps
    engine::LayerMask groundRaycastMask;
    float maxAirborneMoveForce = 300; ///< newtons
    float m_MovingTurnSpeed = 360;    ///< degrees a second for each radian off, at a run
    float m_StationaryTurnSpeed = 180;
    float m_JumpPower = 12;           ///< metres a second
    float m_GravityMultiplier = 2;    ///< in the air
    float m_RunCycleLegOffset = 0.2f; ///< share of the run's cycle
    float m_MoveSpeedMultiplier = 1;
    float m_AnimSpeedMultiplier = 1;
    float m_StepInterval = 0.45f; ///< seconds at a run
    bool footsSoundActive = true;
    engine::List<engine::Held<engine::AudioClip>> m_FootstepSounds; ///< on hard ground, and wherever he has no others
    engine::List<engine::Held<engine::AudioClip>> m_SoftFootstepSounds, m_MetalFootstepSounds;

    engine::Ref<engine::Animator> m_Animator;
    engine::Ref<engine::AudioSource> m_AudioSource;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<engine::CapsuleCollider> m_Capsule;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    // Each may be missing
    engine::Ref<EnergyScript> energy;
    engine::Ref<MeleeWeaponController> meleeWeaponController;
    engine::Ref<SwimController> swimController;
    engine::Ref<ExoskeletonController> exoskeletonController;
    engine::Ref<ShotController> shotController;

    App::WalkingType m_WalkingType = App::WalkingType::Run;
    bool m_IsGrounded = true;
    bool m_IsRising = false;          ///< he jumped or was launched: not grounded until he falls
    float m_StepSpeed = 0;            ///< vertical speed of his steps, m/s
    engine::Vector3 m_GroundVelocity; ///< of the ground
    engine::Vector3 m_Flight;         ///< his horizontal velocity in the air: kept until his legs run again
    float m_TurnAmount = 0;           ///< radians off the wished direction
    float m_ForwardAmount = 0;
    engine::Vector3 m_GroundNormal{engine::Vector3::Up};
    float m_CapsuleHeight = 0;
    engine::Vector3 m_CapsuleCenter;
    float m_StepCycle = 0, m_NextStep = 0;
    bool m_flip_triggered = false; ///< one flip for each press
    bool preventFastRun = false;   ///< out of energy
    DurationTimer paralyzeTimer;
    bool m_GateOpen = false; ///< no steps are heard after a kick
    float duration = 0;      ///< seconds until they are again
};

}
