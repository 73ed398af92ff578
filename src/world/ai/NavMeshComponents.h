#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/data/Ranges.h"

namespace engine {
class Animator;
class NavAgent;
}

namespace App {

/// One waypoint of a patrol. Who waits there looks along its forward direction.
class PatrolPoint final : public BaseBehaviour {
    ENGINE_TYPE(PatrolPoint)
public:
    const FloatRange& WaitForSeconds() const { return waitForSeconds; }
    /// Snaps it onto the navigation mesh; false, and an error, when there is none so near.
    bool ValidatePosition(float maxDistance);

private:
    FloatRange waitForSeconds;
};

/// Puts its object onto the navigation mesh whenever it is enabled.
class RelocateAgent final : public BaseBehaviour {
    ENGINE_TYPE(RelocateAgent)
    void OnObjectEnabled() override;
};

/// Walks a salon customer to a chair or to the door, without root motion.
class CustomerNavMeshWalker final : public BaseBehaviour {
    ENGINE_TYPE(CustomerNavMeshWalker)
public:
    void MoveTo(engine::Vector3 targetPosition, bool isLeavePoint);

    std::function<void()> OnStandPosition, OnLeavePosition; ///< on arrival; may be empty

private:
    static constexpr float forwardParamValue = 0.5f;

    void OnObjectCreated() override;
    void OnFrame(float) override;

    engine::Ref<engine::NavAgent> navMeshAgent;
    engine::Ref<engine::Animator> animator;
    engine::Name forwardParamID = "Forward";
    bool isTargetInitialized = false, m_IsLeavePoint = false;
};

/// A marker without behaviour.
class NavMeshObstaclePlayerService final : public BaseBehaviour {
    ENGINE_TYPE(NavMeshObstaclePlayerService)
};

}
