/*
 * Small components that tie scene objects to the navigation mesh. Two of them snap their object to
 * the nearest mesh point, one on request and one whenever it is enabled. The customer walker
 * drives a navigation agent and its animation from MoveTo until arrival, then switches the agent
 * off and reports through a callback.
 */
#include "world/ai/NavMeshComponents.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"

ENGINE_DESCRIBE(App::PatrolPoint) { ENGINE_FIELD(waitForSeconds); }
ENGINE_DESCRIBE(App::RelocateAgent) {}
ENGINE_DESCRIBE(App::CustomerNavMeshWalker) {}
ENGINE_DESCRIBE(App::NavMeshObstaclePlayerService) {}

namespace App {

bool PatrolPoint::ValidatePosition(float maxDistance) {
    if (const auto point = engine::Navigation::Nearest(Position(), maxDistance)) {
        SetPosition(point.position);
        return true;
    }
    engine::Log::Error("Patrol Point [{0}] is NOT placed on NavMesh! Path: [{1}]", Sceneling()->Name(),
                       Sceneling()->Path());
    return false;
}

void RelocateAgent::OnObjectEnabled() {
    const auto point = engine::Navigation::Nearest(Position(), 100);
    if (!point) return;
    SetPosition(point.position);
    // The agent is enabled only after the move, so that it starts on the mesh. With no mesh within
    // 100 m this line is not reached.
    FindComponent<engine::NavAgent>()->SetEnabled(true);
}

void CustomerNavMeshWalker::OnObjectCreated() {
    navMeshAgent = FindComponent<engine::NavAgent>();
    animator = FindComponent<engine::Animator>();
    // The agent moves the customer, and root motion would add the animation's own movement to
    // that.
    animator->SetRootMotion(false);
}

void CustomerNavMeshWalker::MoveTo(engine::Vector3 targetPosition, bool isLeavePoint) {
    m_IsLeavePoint = isLeavePoint;
    // Arrival leaves the agent disabled and not moving, so both are undone before it gets a
    // destination.
    navMeshAgent->SetEnabled(true);
    navMeshAgent->SetMoving(true);
    navMeshAgent->SetDestination(targetPosition);
    isTargetInitialized = true;
}

void CustomerNavMeshWalker::OnFrame(float) {
    if (!isTargetInitialized) return;
    animator->SetFloat(forwardParamID, forwardParamValue);
    // The remaining distance means nothing while the path is still being computed.
    if (navMeshAgent->IsPathPending() || navMeshAgent->RemainingDistance() > navMeshAgent->StoppingDistance()) return;
    // Within stopping distance he may still be slowing down, so the arrival waits until he stands.
    if (navMeshAgent->HasPath() && navMeshAgent->Velocity() != engine::Vector3::Zero) return;
    animator->SetFloat(forwardParamID, 0);
    isTargetInitialized = false;
    navMeshAgent->SetEnabled(false);
    navMeshAgent->SetMoving(false);
    // Last, and from a copy: the callback may send him elsewhere.
    if (const auto arrived = m_IsLeavePoint ? OnLeavePosition : OnStandPosition) arrived();
}

}
