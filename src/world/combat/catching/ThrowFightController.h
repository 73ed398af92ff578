#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/scene/Blueprint.h"
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/combat/catching/Grip.h"

namespace App {

class Ability;
class PlayerAgent;
class PlayerAnimatorHandler;
class RagdollHelper;

/// On the object of each catch power: finds what is in front of the hero, holds it, and throws, swings or drops it.
/// Searching and catching are in `Catching.cpp`, letting go in `Throwing.cpp`, swings in `Swinging.cpp`.
class ThrowFightController final : public engine::Component {
    ENGINE_TYPE(ThrowFightController)
public:
    /// Also the value of the animator's "ObjectPhase".
    enum class Phase : int32_t { None, PickUp, Hold, Throw, Attack };
    using GripType = App::GripType;

    void Initialize(const engine::Ref<Ability>& ability);

    /// A thrown person counts until he has landed.
    const engine::Ref<engine::Sceneling>& ObjectInHands() const { return m_ObjectInHands; }
    bool isObjectInHands() const { return bool(m_ObjectInHands); }
    Phase CurrentPhase() const { return phase_tmp; }
    bool ThrowPhaseInProgress() const { return m_IsLettingGo; }
    bool isPossibleToThrowObject() const { return phase_tmp == Phase::Hold; }

    bool isPossibleToCatchThrowingObject();
    bool isPossibleToCatchFightingObject();
    /// A person with the right hand, else a vehicle or prop over the head.
    void CatchThrowingObject();
    void CatchFightingObject();

    /// Towards `aimPosition`, or only down. Ignored while it is letting go already.
    void ThrowObject(bool bOnlyDropDown, float forceMultiplierByPlayerLevel);
    /// Releases inside the call. A prop that is still in the hands is destroyed.
    void ThrowDisabled();
    void ObjectBothHandsAttack();

    engine::Vector3 aimPosition;
    int maxObjectAttackHits = 3;     ///< swings with one club; negative is no limit
    float damageForceMultiplier = 1; ///< share of a vehicle's maximum health that a swing takes
    float maxDamageDistance = 10;    ///< metres around the point where a swing lands

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { gravityTargetManager.ClearTargets(); }
    void OnObjectDisabled() override;
    void OnObjectDestroyed() override;
    void OnPhysicsStep(float step) override {
        gravityTargetManager.OnFixedUpdate(step);
        CarryRagdoll(step);
    }
    void OnFrame(float deltaTime) override;

    void SetPhase(Phase phase);
    void SetGrip(GripType grip);
    void PlayRandomSound(const AbilityClips& clips) const;
    void FindBones();
    bool IsHeroInAcceptableState();
    static bool IsTargetInAcceptableState(const engine::Ref<engine::Sceneling>& target);
    void ObjectHoldPhase();
    void Schedule(float seconds, void (ThrowFightController::*operation)());
    void FadeHoldLayer(float target, float share) const;
    void MoveInRightHand(float deltaTime);
    void CarryRagdoll(float step);
    void MoveOverHead(float deltaTime);
    void MoveInBothHands(float deltaTime);

    // Catching
    std::span<const engine::RayHit> SweepAhead(float radius) const;
    engine::Ref<engine::Sceneling> getObjectOnlyRightHandGrip();
    engine::Ref<engine::Sceneling> getObjectOverHeadGrip();
    engine::Ref<engine::Sceneling> getObjectBothHandsGrip() const;
    void SetPositionToHandPoints();
    engine::Runlet CatchObject(engine::Ref<engine::Sceneling> toCatch);
    void KickDriver(const engine::Ref<engine::Sceneling>& vehicle) const;
    void TakeInRightHand();
    void TakeOverHead();
    void TakeInBothHands();
    void SwitchPhysicsOff();
    engine::Runlet DisplaySmokeAndPlayTakeSound(engine::Vector3 position);

    // Letting go
    engine::Runlet ThrowDelayed(bool bOnlyDropDown, float force);
    engine::Runlet LetGoOfPerson(bool bOnlyDropDown, float force, engine::Vector3 direction);
    void HurlObject(float force, engine::Vector3 direction);
    void SwitchPhysicsOn();
    void StopSequences();
    void CleanUp();
    void Finish();
    void SetAggression(const engine::Ref<engine::Sceneling>& target) const;
    void SynchronizeRootHipsPosition() const;
    bool IsHoldingPerson() const { return m_ObjectInHands && m_ObjectInHands->Layer() == Layers::Enemy; }

    // Swinging
    void FightHitCollision();
    void PlayFightHitSound() const;
    engine::Runlet DetectNearCollisions(engine::Vector3 hitPosition, float radius);
    void FillTargetsInRadius(engine::Vector3 position, float radius);
    void Smash(GravityTarget& target, engine::Vector3 hitPosition);
    void OnCollisionHit(GravityTarget& target, const engine::Contact& collision);

    engine::Ref<engine::AudioSource> audioSource;
    AbilityClips attackSwings, attackHits, attackHumanHits, takeBody, takeUpToHead, rippedOff;
    AbilitySounds sounds;
    engine::LayerMask layerMaskAll;              ///< people, vehicles and props; never the hero's own layer
    engine::Vector3 gripHeightToPlayer{0, 1, 0}; ///< where the over-head rays start, from his feet
    float handsGrip = 0.25f;                     ///< their spread to each side
    engine::Vector3 defaultOverHeadToSpinePosition{0, 0.735f, 0};
    engine::Vector3 defaultOverHeadToSpineRotation{-90, 0, 0};
    engine::Vector3 defaultBothHandPosition{0.047f, -0.02f, -0.122f}; ///< of a club in its holder, as the next
    engine::Vector3 defaultBothHandRotation{3.59f, 89.14301f, 87.673f};
    float forceUpMultiplierHuman = 0.6f, forceUpMultiplierObject = 1.2f;
    engine::Held<engine::Material> glass; ///< of what is lifted over the head, so the player sees through it
    std::string dissolveShader = "Dissolve";
    engine::Color dissolveColor; ///< of the dissolving edge
    engine::Ref<engine::Sceneling> smokeParticles;
    engine::Held<engine::Blueprint> hitParticlesBlueprint;

    engine::Ref<Ability> ability;
    engine::Ref<PlayerAgent> player;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<engine::Sceneling> spineHero, rightHandHero, rightHandHeroOver, leftHandHeroOver;
    GravityTargetManager gravityTargetManager; ///< thrown people, and the victims of swings
    float outOfGroundTime = 0;                 ///< seconds

    Phase phase_tmp = Phase::None;
    GripType grip_tmp = GripType::None;
    bool m_IsLettingGo = false;
    engine::Ref<engine::Sceneling> m_ObjectInHands;
    engine::Ref<engine::Sceneling> objectHolder; ///< made for each catch; the object hangs below it
    engine::Ref<engine::Sceneling> hipsTarget;   ///< of a held person
    engine::Ref<RagdollHelper> ragdollTargetHelper;
    BodyHold m_Hold;
    MaterialOverride m_Glass;
    engine::Vector3 rightHandTouchPoint, leftHandTouchPoint;
    engine::Vector3 objectToCatchPosition; ///< where the hero steps to rip out a club
    engine::Vector3 currentOverHeadToSpinePosition, currentOverHeadToSpineRotation;
    engine::Quaternion iniPlayerRotation;
    int actualObjectAttackHits = 0;
    engine::RunletHandle m_Sequence;          ///< the running catch or throw
    engine::List<engine::CallHandle> m_Calls; ///< the delayed steps of this catch
};

/// On the hero's right-hand throw state: clears the flag that started it.
class ThrowRightHandBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(ThrowRightHandBehaviour)
public:
    void OnStateEnter(engine::Animator& animator, const engine::StateInfo&, int) override;
};

}
