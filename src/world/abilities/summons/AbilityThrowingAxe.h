#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/Ability.h"
#include "world/abilities/gravity/GravityTarget.h"

namespace engine {
class Trail;
}

namespace App {

class Health;
class VehicleComponents;

/// An axe that one use throws at the crosshair and the next one calls back to the hand. It strikes on both ways.
class AbilityThrowingAxe final : public Ability {
    ENGINE_TYPE(AbilityThrowingAxe)
public:
    enum class AxeWay : int32_t {
        None,   ///< in the hand: the next use throws it
        Target, ///< flying out
        Hand    ///< out in the world: the next use recalls it
    };

    bool CanActivate() override;
    bool CanDeactivate() override;
    float GetDamageModifier() const;
    AxeWay Way() const { return axeWay; }

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    void OnDisabled() override;
    void OnOwnerDied() override;
    void OnObjectDestroyed() override { DestroyAxe(); }

    void CreateAxe();
    void DestroyAxe();
    void ResetValues();
    void SetHeroControlled(bool isControlled);
    void SetGrip(int value);
    bool isPlayerInAcceptableState();
    void AxeToTarget();
    void AxeToHand();
    engine::Runlet ContinueToTarget();
    engine::Runlet ContinueToHand();
    void DropAxe();
    void CollisionHit(const engine::Contact& collision);
    void Strike(const engine::Ref<engine::Collider>& collider);
    void KickOutDriver(const engine::Ref<VehicleComponents>& vehicle);
    void Fling(const engine::Ref<engine::Sceneling>& human);
    void DeactiveGravityTargets();

    AbilityClips axeThrowClips, axeReturnMaleClips, axeReturnFemaleClips;
    AbilitySounds sounds;     ///< for flung people who have no death sounds of their own
    float throwingSpeed = 27; ///< metres a second
    engine::Held<engine::Blueprint> axeBlueprint;
    engine::Ref<engine::Sceneling> axePointTransform;
    engine::Vector3 axeRotationToHero{-180, 180, -215}; ///< degrees, when it settles in the hand
    int m_RecallPose = 0;                               ///< the cast pose of a recall

    engine::Ref<engine::Sceneling> axe, rightHandTransform;
    engine::Ref<engine::Trail> axeTrailRenderer;
    engine::Ref<engine::Body> axeRigidBody;
    engine::Ref<engine::Collider> axeCollider;
    AxeWay axeWay = AxeWay::None;
    bool bAxeWayInProgress = false;
    bool targetReached = true;
    bool bHitToPlayerVector = false; ///< a recall flings people towards the hero
    bool m_HoldsHero = false;
    float outOfGroundTime = 0; ///< seconds, as of the last readiness test
    GravityTargetList gravityTargets;
    engine::List<engine::Ref<Health>> hitContainer; ///< already damaged in this flight
};

}
