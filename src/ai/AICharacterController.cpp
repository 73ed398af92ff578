/*
 * Walks an AI character by letting the nav agent plan and the animation move. SetDestination()
 * gives the nav agent its goal, OnUpdate() turns the nav agent's lead over the body into animator
 * values, and OnRootMotion() takes the resulting step and keeps it on the mesh. Paralysis, choking
 * and ragdolling interrupt this through BlockMovement, IsRecoveredFromRagdoll and the behaviour
 * state. OnInitialize() has to come first, since the rest uses the parts it stores.
 */
#include "ai/AICharacterController.h"
#include "agents/Health.h"
#include "agents/HumanAgent.h"
#include "agents/RagdollHelper.h"
#include "app/Layers.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "player/PlayerAnimatorHandler.h"
#include "vehicles/Drivers.h"
#include "weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AICharacterController) {}

namespace App {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;

namespace {

/// Below a place on the navigation mesh, which is coarser than the ground.
float GroundHeight(Vector3 place) {
    // Looks from 0.6 above the place to 0.6 below it: for a height of 10, from 10.6 down to 9.4.
    // If nothing is hit, the given height stands.
    const auto ground = engine::Physics::CastRay(place + 0.6f * Vector3::Up, -Vector3::Up, 1.2f,
                                                 {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    return ground ? ground.point.y : place.y;
}

}

void AICharacterController::OnInitialize(const Ref<Agent>& agent) {
    m_Animator = agent->Animator();
    m_NavMeshAgent = agent->NavMeshAgent();
    m_RagdollHelper = agent->GetAgentComponent<RagdollHelper>();
    m_PlayerAnimatorHandler = agent->GetAgentComponent<PlayerAnimatorHandler>();
    m_Animator->SetRootMotion(true);
    m_NavMeshAgent->SetBraking(false);
    // The nav agent must not move or turn the body itself, as SynchronizeAnimator() and
    // OnRootMotion() do that.
    m_NavMeshAgent->SetMoving(false);
    m_NavMeshAgent->SetTurning(false);
}

void AICharacterController::OnSpawned() {
    IsRecoveredFromRagdoll = true;
    m_ParalyzedTime = 0;
    if (owner->Rigidbody()) owner->Rigidbody()->SetKinematic(true);
    const Vector3 place = Position();
    SetPosition({place.x, GroundHeight(place), place.z});
    if (!m_RagdollHelper) return;
    // AddUnique keeps a repeated spawn from subscribing twice; OnDespawned() removes both again.
    m_RagdollHelper->OnRagdollStart().AddUnique(this, &AICharacterController::OnRagdollStart);
    m_RagdollHelper->OnStandUpDone().AddUnique(this, &AICharacterController::OnStandUpDone);
}

void AICharacterController::OnDespawned() {
    Reset();
    if (!m_RagdollHelper) return;
    m_RagdollHelper->OnRagdollStart().Remove(this, &AICharacterController::OnRagdollStart);
    m_RagdollHelper->OnStandUpDone().Remove(this, &AICharacterController::OnStandUpDone);
}

void AICharacterController::Reset() {
    BlockMovement = false;
    IsRecoveredFromRagdoll = true;
    ExtraVelocity = {};
    m_SmoothDeltaPosition = m_Velocity = {};
    m_AnimatorIKListeners.Clear();
    // Paralyze() had stopped the animator. This check has to come before the time is cleared, or
    // the animator would stay frozen.
    if (m_ParalyzedTime > 0) m_Animator->SetSpeed(1);
    m_ParalyzedTime = 0;
    StopAIBehaviour();
}

// --- Where to

bool AICharacterController::SetDestination(Vector3 destination, float speed) {
    if (!owner || !owner->IsSpawned()) return false;
    m_NavMeshAgent->SetEnabled(true);
    m_NavMeshAgent->SetSpeed(speed);
    if (owner->Rigidbody()) owner->Rigidbody()->SetKinematic(true);
    bool isAccepted = false;
    // Off the mesh no destination is accepted. True means that the nav agent took the request, not
    // that he has arrived.
    if (m_NavMeshAgent->IsOnMesh()) {
        m_NavMeshAgent->SetStopped(false);
        isAccepted = m_NavMeshAgent->SetDestination(destination);
    }
    // After a refusal he stands still, as SynchronizeAnimator() then feeds zeros.
    BlockMovement = !isAccepted;
    return isAccepted;
}

void AICharacterController::AbortMovement() {
    if (!m_NavMeshAgent->IsOnMesh()) return;
    m_NavMeshAgent->ClearPath();
    m_NavMeshAgent->SetStopped(true);
}

// --- His mind

void AICharacterController::StartAIBehaviour() {
    // Returns silently when he is dead, ragdolled or choking; OnUpdate() tries again once nothing
    // holds him.
    if (!owner->IsAlive() || !IsRecoveredFromRagdoll ||
        (m_PlayerAnimatorHandler && m_PlayerAnimatorHandler->Choke() > 0))
        return;
    m_IsBehaviourRunning = true;
}

void AICharacterController::SwitchBehaviour(std::string_view) { engine::NotBuiltYet(); }
void AICharacterController::DriveVehicle(const Ref<VehicleComponents>&, bool) { engine::NotBuiltYet(); }

void AICharacterController::Paralyze(float seconds) {
    // A new call replaces the time left and does not add to it: with 1 second left, Paralyze(3)
    // makes it 3.
    m_ParalyzedTime = std::max(seconds, 0.001f); // also one for no time has to end
    m_Animator->SetSpeed(0);
    AbortMovement();
    BlockMovement = true;
    StopAIBehaviour();
}

void AICharacterController::OnUpdate(float deltaTime) {
    // Time runs down only while he is paralyzed, and the frame that reaches zero frees him: 0.01
    // left minus a frame of 0.016 ends it.
    if (m_ParalyzedTime > 0 && (m_ParalyzedTime -= deltaTime) <= 0) {
        m_ParalyzedTime = 0;
        m_Animator->SetSpeed(1);
        BlockMovement = false;
        StartAIBehaviour();
    }
    const int choke = m_PlayerAnimatorHandler ? m_PlayerAnimatorHandler->Choke() : 0;
    // Catches whatever left him without a running behaviour, such as a choke that has ended, and
    // lifts the block on movement as well.
    if (choke < 1 && !m_IsBehaviourRunning && m_ParalyzedTime <= 0 && owner->IsAlive() && IsRecoveredFromRagdoll) {
        BlockMovement = false;
        StartAIBehaviour();
    } else if (choke >= 1 && m_IsBehaviourRunning) {
        AbortMovement();
        StopAIBehaviour();
    }
    SynchronizeAnimator(deltaTime);
}

// --- His body

void AICharacterController::SynchronizeAnimator(float deltaTime) {
    static const engine::Name forwardName("Forward"), turnName("Turn");
    // While he is a ragdoll, neither the animator values nor the body are touched here.
    if (!IsRecoveredFromRagdoll) return;
    if (m_PlayerAnimatorHandler && !m_PlayerAnimatorHandler->OnGround())
        m_PlayerAnimatorHandler->SetOnGround(owner->IsGrounded());
    if (BlockMovement) {
        m_Animator->SetFloat(forwardName, 0);
        m_Animator->SetFloat(turnName, 0);
        return;
    }
    if (!m_NavMeshAgent->IsEnabled() || !m_NavMeshAgent->IsOnMesh()) return;

    const auto body = Sceneling();
    // How far the nav agent is ahead of the body, measured on the ground plane.
    const Vector3 ahead = (m_NavMeshAgent->NextPosition() - body->Position()).Flat();
    // Smooths over about 0.1 seconds: a frame of 0.016 takes 16% of the new value, one of 0.1 or
    // more takes all of it.
    const float share = engine::Clamp01(deltaTime / 0.1f);
    // Seen from the body, x is to the right and drives Turn, y is forward and drives Forward.
    m_SmoothDeltaPosition =
        Lerp(m_SmoothDeltaPosition, Vector2{Dot(ahead, body->Right()), Dot(ahead, body->Forward())}, share);
    // A frame without time keeps the last velocity, which avoids dividing by zero.
    if (deltaTime > 0) m_Velocity = m_SmoothDeltaPosition / deltaTime;
    const bool isUnderWay =
        m_NavMeshAgent->RemainingDistance() > m_NavMeshAgent->StoppingDistance() && m_Velocity.Length() > 0.1f;
    m_Animator->SetFloat(forwardName, isUnderWay ? std::min(m_Velocity.y, m_NavMeshAgent->Speed()) : 0, 0.5f,
                         deltaTime);
    m_Animator->SetFloat(turnName, isUnderWay ? m_Velocity.x : 0, 0.5f, deltaTime);

    // When the nav agent gets more than half its radius ahead, the body is drawn after it. With a
    // radius of 0.5 this starts beyond 0.25.
    if (ahead.Length() > m_NavMeshAgent->Radius() / 2)
        body->SetPosition(Lerp(m_Animator->RootPosition(), m_NavMeshAgent->NextPosition(), share));
    // A lead shorter than 0.00001 gives no usable direction. Otherwise he turns by at most 180
    // degrees a second, about 2.9 in a frame of 0.016, and stays upright.
    if (ahead.LengthSquared() >= 1e-10f) {
        const float yaw = engine::MoveTowardsAngle(body->EulerAngles().y,
                                                   engine::Quaternion::Look(ahead).EulerAngles().y, 180 * deltaTime);
        body->SetEulerAngles({0, yaw, 0});
    }
}

void AICharacterController::OnRootMotion() {
    if (!owner || !owner->IsSpawned() || BlockMovement || !IsRecoveredFromRagdoll || !m_NavMeshAgent->IsEnabled() ||
        !m_NavMeshAgent->HasPath())
        return;
    Vector3 place = m_Animator->RootPosition();
    // The nav agent is moved to the animation's step first, so that reading its position back
    // gives a place it accepts.
    m_NavMeshAgent->SetNextPosition(place);
    place = m_NavMeshAgent->NextPosition(); // his steps end where the mesh does
    // At 1.5 units a second, a kerb of 0.15 takes 0.1 seconds.
    place.y =
        engine::MoveTowards(Position().y, GroundHeight(place), 1.5f * engine::Time::Delta()); // kerbs take a moment
    Sceneling()->SetPose(place, m_Animator->RootRotation());
}

void AICharacterController::OnInverseKinematics(int layer) {
    // Goes backwards and checks the count again before each call, because a listener may remove
    // itself or clear the list: if the last of three clears it, the other two are skipped.
    for (int i = m_AnimatorIKListeners.Count(); i-- > 0;)
        if (i < m_AnimatorIKListeners.Count()) m_AnimatorIKListeners[i](layer);
}

void AICharacterController::OnRagdollStart() {
    // The path is dropped before the nav agent is switched off, since AbortMovement() does nothing
    // unless it is on the mesh.
    AbortMovement();
    m_NavMeshAgent->SetEnabled(false);
    IsRecoveredFromRagdoll = false;
    StopAIBehaviour();
}

void AICharacterController::OnStandUpDone() {
    // The fall may have carried the body away from its root, so the hips tell where he really is.
    const auto pelvis = m_Animator->Bone(engine::HumanBone::Hips);
    const Vector3 place = pelvis ? pelvis->Position() : Position();
    // Takes the nearest mesh position within 2 units, or the place itself if there is none.
    const auto near = engine::Navigation::Nearest(place, 2, m_NavMeshAgent->Filter());
    m_NavMeshAgent->Warp(near ? near.position : place);
    m_NavMeshAgent->SetEnabled(true);
    // Has to be set before StartAIBehaviour(), which refuses while he is still a ragdoll.
    IsRecoveredFromRagdoll = true;
    StartAIBehaviour();
}

}
