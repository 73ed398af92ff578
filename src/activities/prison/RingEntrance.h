#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "foundation/app/BaseBehaviour.h"

namespace engine {
class Body;
class NavAgent;
}

namespace App {

class Agent;
class BaseFighter;
class EntranceTargetPoint;
class NavmeshWalker;
class PlayerAnimatorHandler;
class PrisonFightManager;

/// Walks one fighter into the ring and plays his entrance; between fights it parks him out of sight for the previews.
class EnterRingAnimationController final : public BaseBehaviour {
    ENGINE_TYPE(EnterRingAnimationController)
public:
    static constexpr float LEFT_TEAM_MAX_X = -9, RIGHT_TEAM_MIN_X = 2; ///< world x at which a walk ends at the latest
    static constexpr float ParkingHeight = -40;                        ///< world y

    void Initialize();
    void MoveToRing(const engine::Ref<EntranceTargetPoint>& destination, bool isLeftSide, bool instant);
    void WarpToDestionation();
    void DoneWalk(bool instant);
    void OnEntranceExit();
    void ResetController();
    void Prepare(const engine::Ref<engine::Sceneling>& newInitPosition);
    void ReenableNavmeshWalker();
    void SwitchToCameraPreviewMode();
    void SwitchToCameraFromPreviewMode();

    engine::Event<engine::Ref<EnterRingAnimationController>> OnReachedDestination, OnEntranceCompleted;
    engine::Ref<engine::Sceneling> NpcLookAtTarget;
    engine::Ref<BaseFighter> Fighter;

private:
    void OnObjectCreated() override { Initialize(); }
    void OnFrame(float) override;
    void OnPhysicsStep(float) override;
    void StopWalking();
    void Park();
    /// Whether the entrance states report their end.
    void ListenToAnimator(bool isListening);

    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<Agent> owner;
    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::NavAgent> agent;
    engine::Ref<NavmeshWalker> walker; ///< fighters with a behaviour tree have none
    engine::Ref<engine::Body> _rigidbody;
    engine::Ref<EntranceTargetPoint> targetPosition;
    engine::Ref<engine::Sceneling> initPosition;
    engine::Vector3 _randomPosition; ///< the parking place
    bool pathCompleted = false, initialized = false, isLeft = false, isPreview = false;
    bool walkDone = false;    ///< an entrance animation was chosen or has finished
    bool m_HasSetOff = false; ///< until there is a path, its remaining distance reads 0
};

/// A stand point in the ring: a trigger that ends the walk of the fighter who was sent to it.
class EntranceTargetPoint final : public BaseBehaviour {
    ENGINE_TYPE(EntranceTargetPoint)
public:
    engine::Ref<EnterRingAnimationController> target;

private:
    void OnObjectCreated() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& collider) override;

    engine::Ref<PrisonFightManager> fightManager;
};

/// On the animator's entrance states.
class FightEntranceBehavior final : public engine::StateBehaviour {
    ENGINE_TYPE(FightEntranceBehavior)
public:
    void OnStateExit(engine::Animator&, const engine::StateInfo&, int) override {
        if (const auto exit = Exit) exit();
    }

    std::function<void()> Exit;
};

/// A gate of the ring.
class SlidingDoor final : public engine::Component {
    ENGINE_TYPE(SlidingDoor)
public:
    void InteractWithDoor(bool open);
    bool IsOpen() const { return m_IsOpen; }

private:
    void OnObjectCreated() override { m_Closed = Sceneling()->LocalPosition(); }
    void OnFrame(float deltaTime) override;

    engine::Held<engine::AudioClip> openSound, closeSound; ///< played by the object's audio source; may be missing
    engine::Vector3 m_Travel{0, 3, 0};                     ///< from closed to open, metres
    float m_Seconds = 0.5f;                                ///< for the whole travel
    engine::Vector3 m_Closed;
    float m_Openness = 0; ///< 0..1
    bool m_IsOpen = false;
};

}
