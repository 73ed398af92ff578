#pragma once
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/AgentComponent.h"
#include "world/interaction/Triggers.h"
#include "world/player/ICharacterModeProvider.h"

namespace engine {
class Body;
class CapsuleCollider;
struct RayHit;
}

namespace App {

class CharacterRotator;
class ClimbRaycasts;
class PlayerAnimatorHandler;
class RopeController;
class SwimController;

enum class ColliderResizerState : int32_t { Default, Shrinking, Shrinked, Growing };

/// The collider is shorter while climbing.
struct ClimbColliderResizer {
    void Shrink(float metresPerSecond) { speed = metresPerSecond, state = ColliderResizerState::Shrinking; }
    void Grow(float metresPerSecond) { speed = metresPerSecond, state = ColliderResizerState::Growing; }
    void Update(float step);

    engine::Ref<engine::CapsuleCollider> collider;
    float defaultHeight = 0; ///< metres
    float shrinkedHeight = 1.58f;
    ColliderResizerState state = ColliderResizerState::Default;
    float speed = 0; ///< metres a second
};

/// Climbs walls, round their corners, and over their edges on to roofs.
class ClimbController final : public UpdatableAgentComponent, public ICharacterModeController {
    ENGINE_TYPE(ClimbController)
public:
    App::CharacterMode CharacterMode() const override { return App::CharacterMode::Climb; }
    bool Running() const override;
    bool Runnable() const;
    void Run() override;
    /// At the end of a rope, whatever it hit.
    void RunForced(const engine::RayHit& hit);
    void Stop() override;
    /// For a rope or a flight: without a last movement.
    void FastStop();
    /// In each physics step: the stick.
    void Control(float horizontalAxis, float verticalAxis);
    bool HittingWall() const;
    bool IsOnEdge() const;
    /// Right above him is something that ends each climb.
    bool IsBelowOverhang() const;
    bool CanStartClimbingFromGliding() const;

    engine::Ref<engine::Sceneling> bodyCenter; ///< pivot for the turn on letting go

private:
    void OnInitialize(const engine::Ref<Agent>& owner) override;
    void OnUpdate(float deltaTime) override;
    void OnDespawned() override;
    void OnPhysicsStep(float step) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnContactExit(const engine::Contact& contact) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { OnTriggerStay(other); }
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;

    void Climb(float effort);
    engine::Vector3 CountNormal();
    engine::Vector3 FindNormal() const;
    engine::Quaternion RotationOnWall(engine::Vector3 normal) const;
    bool IsOnTop() const;

    float moveSpeed = 1;       ///< metres a second
    float forwardForce = 1000; ///< newtons against the wall
    float rotationSpeed = 0;   ///< degrees a second
    float stickingToWallForceMultiplier = 7;
    /// Stay in place while he turns on the wall; the back one under ceilings.
    engine::Ref<engine::Sceneling> frontRotationPoint, backRotationPoint;
    engine::Ref<engine::Sceneling> standUpRotationPoint;
    float colliderShrinkSpeed = 1; ///< metres a second, as the next three
    float colliderFlipGrowSpeed = 1, colliderStandUpSpeed = 1, colliderCommonGrowSpeed = 1;
    float jumpOutStrenght = 3; ///< metres a second away from the wall

    engine::Ref<PlayerAgent> playerOwner;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<CharacterRotator> characterRotator;
    engine::Ref<RopeController> ropeController; ///< may be missing, as the next
    engine::Ref<SwimController> swimController;
    engine::Ref<ClimbRaycasts> raycasts;
    ClimbColliderResizer climbColliderResizer;
    TriggerMonitor wallTrigger; ///< what he touches of the wall
    engine::Ref<engine::Component> activeClimbingTransform;
    engine::Vector2 lastInput;
    DurationTimer forcedRunTimer{true}; ///< he may not have reached the wall yet
    DurationTimer standUpTimer{true};   ///< until the roof that he lies on counts
    DurationTimer cacheNormalTimer{true};
    DurationTimer recentInputTimer{true};
    engine::Vector3 cachedNormal, lastKnownFrontNormal;
    bool fastStop = false;
    bool notClimb = false;       ///< he is in a no-climb zone
    bool m_IsInNotClimb = false; ///< heard in this physics step
    bool hasEnergyToMove = true;
};

/// Marks climbing triggers.
class ClimbTrigger final : public engine::Component {
    ENGINE_TYPE(ClimbTrigger)
};

}
