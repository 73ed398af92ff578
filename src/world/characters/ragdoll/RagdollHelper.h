#pragma once
#include "engine/animation/TurnWay.h"
#include "engine/core/Event.h"
#include "engine/core/List.h"
#include "engine/physics/Physics.h"
#include "foundation/util/physics/Settling.h"
#include "world/characters/AgentComponent.h"
#include "world/characters/ragdoll/RigidbodyStateHolder.h"
#include "world/population/IResetable.h"

namespace engine {
class CharacterJoint;
class Collider;
enum class HumanBone : uint8_t;
}

namespace App {

class CustomWaterUpforce;
class PlayerAnimatorHandler;
class RigidbodyHelper;
class SwimController;

enum class RagdollState : int32_t { animated, ragdolled, blendToAnim };

/// The axis of the hips that points out of the belly.
enum class HipsForwardDirection : int32_t { Up, Down, Forward };

/// Turns a character into a ragdoll and back. The bones that fall are those tagged "RagdollPart"; while the animator
/// moves them, their bodies are disabled.
class RagdollHelper : public UpdatableAgentComponent, public IResetable {
    ENGINE_TYPE(RagdollHelper)
public:
    /// A bone's joint to the next one.
    struct CharacterJointData {
        engine::Vector3 localPosition;
        engine::Quaternion localRotation;
    };
    struct BodyPart {
        /// Back to its joint and at rest.
        void Reset() const;

        engine::Ref<engine::Sceneling> transform;
        engine::Ref<engine::Collider> collider;
        engine::Ref<engine::Body> rigidbody;
        engine::Vector3 storedPosition; ///< where it lay when he got up
        engine::TurnWay wayUp;          ///< from how it lay then
        float dragOriginal = 0;
        RigidbodyStateHolder rigidbodyStateHolder;
        engine::Ref<CustomWaterUpforce> waterUpForce; ///< only the hero's
        engine::HumanBone boneType;                   ///< `LastBone` when it is none
        CharacterJointData jointData;
        engine::Ref<engine::CharacterJoint> characterJoint;
    };

    /// Down, or still getting up.
    bool Ragdolled() const { return state != RagdollState::animated || standUpStarted; }
    /// Cannot fall again before the blend out of the ragdoll pose ends. Listeners are notified of each call.
    void SetRagdolled(bool isRagdolled);
    bool VeryRagdolled() const { return state == RagdollState::ragdolled; }
    bool StandingUp() const;
    RagdollState State() const { return state; }

    /// `spin` turns the whole body about its hips, in radians a second.
    void SetRagdollVelocity(engine::Vector3 velocity, engine::Vector3 spin = {});
    /// Falls, gets an impulse on each bone, and stays down for this many seconds.
    void ApplyForce(engine::Vector3 force, float standUpTime);
    void ApplyExplosionForce(float force, engine::Vector3 position, float radius, float upwardsModifier,
                             float standUpTime);
    float GetTotalBodyMass() const;
    /// Kicks the living away from the camera.
    void AddForceBodyLife(float damage);
    // These push the dead, once for each fall
    void Explosion(engine::Vector3 position);
    void AddForceBody(float damage);

    const engine::List<BodyPart>& BodyParts() const { return bodyParts; }
    /// Nothing for bones that the body does not have.
    virtual engine::Ref<engine::Sceneling> GetBoneTransform(engine::HumanBone bone) const;
    engine::HumanBone GetHumanBoneType(const engine::Ref<engine::Sceneling>& transform) const;
    /// Finds the bones again, after the agent got another body.
    void ResetBodyparts();
    void ResetStates() override;
    void SetKinematic(bool ragdollPartsAreKinematic, bool changeMainComponents);
    /// The velocity of the whole agent while on foot.
    engine::Vector3 Velocity() const;

    /// Ragdolls it if it can; with `Infinity` he stays down until something else gets him up.
    static void TryDoRagdoll(const engine::Ref<engine::Sceneling>& sceneling, bool Infinity);

    /// Listeners are called latest first.
    engine::Event<bool>& OnRaggdolled() { return onRagdolledListeners; }
    engine::Event<>& OnRagdollStart() { return onRagdollStart; } ///< before it falls
    engine::Event<>& OnStandUpDone() { return onStandUpDone; }

    engine::Ref<engine::Sceneling> pelvis, hipsBone, headBone, leftFootBone, rightFootBone, leftToesBone, rightToesBone;

protected:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnDeinitialize() override;
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;
    virtual void InitBonesReferences();

    engine::List<engine::Ref<engine::Sceneling>> m_BonesMap; ///< by `HumanBone`, with gaps

private:
    struct StiffBone {
        engine::Ref<engine::Sceneling> transform;
        engine::TurnWay wayUp; ///< against its parent
    };

    void OnPhysicsStep(float step) override;
    void OnLateFrame(float deltaTime) override;
    void Fall();
    void Rise();
    void PlaceOverRagdoll();
    bool LiesInDeepWater();
    engine::RayHit GroundBelow(engine::Vector3 place) const;
    bool LiesOnBack() const;
    void AddBodyparts(const engine::Ref<engine::Sceneling>& transform);
    engine::Ref<engine::Body> FallingPelvis();
    bool CanPushDead() const;
    engine::Vector3 CameraForward() const;
    template <class F>
    void EachBody(F call) const;

    float ragdollToAnimoraBlendTime = 0.5f; ///< seconds
    App::HipsForwardDirection hipsForwardDirection = HipsForwardDirection::Up;

    engine::Event<bool> onRagdolledListeners;
    engine::Event<> onRagdollStart, onStandUpDone;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<SwimController> swimController; ///< may be missing
    engine::Ref<RigidbodyHelper> rigidbodyHelper;
    engine::List<engine::Ref<engine::Collider>> colliders; ///< the agent's own
    engine::List<BodyPart> bodyParts;
    engine::List<StiffBone> stiffBones; ///< those without bodies, as they lay
    RagdollState state = RagdollState::animated;
    Settling settling;
    engine::Vector3 walkVelocity;    ///< from his steps: the path's speed is a movement amount
    double ragdollingEndTime = -100; ///< game time
    engine::Vector3 ragdolledHipPosition, ragdolledHeadPosition, ragdolledFeetPosition;
    engine::Vector3 initialPelvisPosition; ///< in its parent
    bool fixPositionsAfterRagdoll = false;
    bool standUpStarted = false; ///< and not reported done
    bool AddForceBody_On = true;
};

}
