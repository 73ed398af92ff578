/*
 * Controls how an AI character moves and when its behaviour tree may run. Each update checks the
 * ground beneath him, counts down paralysis, starts or stops the behaviour to match his condition,
 * then advances the tree and the animator. Destinations go to m_Path, and root motion is applied
 * through it too. Paralysis, choking or knock-out, ragdoll and driving each interrupt this, and
 * they share BlockMovement, IsRecoveredFromRagdoll and RunningDriver to keep out of each other's
 * way. Where both happen, the tree is stopped before movement is blocked, since its tasks change
 * movement as they stop.
 */
#include "world/ai/AICharacterController.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AIBehaviourSettings.h"
#include "world/ai/AIScanner.h"
#include "world/ai/BehaviourTree.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/modules/AITransitions.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/traffic/CarAI.h"
#include "world/weapons/WeaponsComponent.h"

ENGINE_DESCRIBE(App::AICharacterController) {
    type.Operation("RightFootSplash", &AICharacterController::RightFootSplash);
    type.Operation("LeftFootSplash", &AICharacterController::LeftFootSplash);
}

namespace App {

using engine::Ref;
using engine::Vector3;

AICharacterController::AICharacterController() = default;
AICharacterController::~AICharacterController() = default;

void AICharacterController::OnInitialize(const Ref<Agent>& agent) {
    m_Animator = agent->Animator();
    m_NavMeshAgent = agent->NavMeshAgent();
    m_AIEntyity = agent.As<IAIEntityBT>();
    m_RagdollHelper = agent->GetAgentComponent<RagdollHelper>();
    m_PlayerAnimatorHandler = agent->GetAgentComponent<PlayerAnimatorHandler>();
    m_BTOwner = FindComponent<engine::BehaviourTreeOwner>();
    m_Enemy = agent.As<EnemyAgent>();
    m_Path.Initialize(agent, HasTree(), gameplayDirector ? gameplayDirector->GetManager<VehiclesManager>() : nullptr);
    m_Animator->SetRootMotion(true);
    m_NavMeshAgent->SetBraking(false);
    m_NavMeshAgent->SetMoving(false);
    // Characters without a tree are finished here; the navigation agent's turning is left as it
    // was for them.
    if (!m_BTOwner) return;

    m_NavMeshAgent->SetTurning(false);
    m_DefaultBT = m_BTOwner->Tree();
    // In manual mode the tree moves on only through Advance in OnUpdate, which fixes its place
    // between the state checks and the animator.
    m_BTOwner->SetManual(true);
    // A quest-only agent does not prepare the spawner's behaviours. For others, the default tree
    // and the behaviours marked for it are instantiated now, ahead of a later SwitchTree.
    const auto spawner =
        gameplayDirector && !agent->IsQuestOnly ? gameplayDirector->GetManager<HumanSpawner>() : nullptr;
    if (!spawner) return;
    m_BTOwner->PreInstantiate(m_DefaultBT);
    for (const auto& entry : spawner->AIBehaviors())
        if (entry.Settings->PreInstantiate()) m_BTOwner->PreInstantiate(entry.Behaviour);
}

void AICharacterController::OnSpawned() {
    IsRecoveredFromRagdoll = true;
    m_ParalyzedTime = 0;
    if (m_BTOwner) m_BTOwner->SetEnabled(true);
    if (owner->Rigidbody()) owner->Rigidbody()->SetKinematic(true);
    m_Path.StandOnGround();
    if (!m_RagdollHelper) return;
    // AddUnique keeps a repeated spawn from subscribing twice; OnDespawned removes both handlers.
    m_RagdollHelper->OnRagdollStart().AddUnique(this, &AICharacterController::OnRagdollStart);
    m_RagdollHelper->OnStandUpDone().AddUnique(this, &AICharacterController::OnStandUpDone);
}

void AICharacterController::OnDespawned() {
    Reset();
    ReleaseDriver();
    if (!m_RagdollHelper) return;
    m_RagdollHelper->OnRagdollStart().Remove(this, &AICharacterController::OnRagdollStart);
    m_RagdollHelper->OnStandUpDone().Remove(this, &AICharacterController::OnStandUpDone);
}

void AICharacterController::OnDied(const Ref<engine::Sceneling>&, DamageTypes) {
    StopAIBehaviour();
    AbortMovement();
}

void AICharacterController::ResetStates() {
    if (isInitialized) StopAIBehaviour();
}

void AICharacterController::Reset() {
    // Comes before BlockMovement and the path are reset, so that whatever stopping tasks do to
    // movement is overwritten.
    StopAIBehaviour();
    ResetToDefaultBehaviour();
    BlockMovement = false;
    m_Path.Reset();
    IsRecoveredFromRagdoll = true;
    ExtraVelocity = {};
    m_AnimatorIKListeners.Clear();
    // The animator's speed is restored only if a paralysis had set it to 0, so the remaining time
    // must be read before it is cleared.
    if (m_ParalyzedTime > 0) m_Animator->SetSpeed(1);
    m_ParalyzedTime = 0;
}

// --- Navigation

bool AICharacterController::SetDestination(Vector3 destination, float speed) {
    if (!owner || !owner->IsSpawned() || RunningDriver) return false; // whoever is getting in would walk past the car
    m_NavMeshAgent->SetEnabled(true);
    m_NavMeshAgent->SetSpeed(speed);
    const auto interactor = humanOwner ? humanOwner->RagdollInteractor() : nullptr;
    // The body is left as it is while the ragdoll interactor is still detecting hits; otherwise it
    // becomes kinematic for walking.
    if (owner->Rigidbody() && !(interactor && interactor->IsHitDetectionRunning()))
        owner->Rigidbody()->SetKinematic(true);
    // A destination that the path refuses blocks movement, and the next one it accepts unblocks
    // it.
    BlockMovement = !m_Path.GoTo(destination);
    return !BlockMovement;
}

void AICharacterController::AbortMovement() { m_Path.Stop(); }

// --- The tree

bool AICharacterController::IsIncapacitated() const {
    // A character without an animator handler never counts as incapacitated.
    return m_PlayerAnimatorHandler && (m_PlayerAnimatorHandler->Choke() > 0 || m_PlayerAnimatorHandler->KOPhase());
}

// Refuses quietly while he is dead, in ragdoll, choked or knocked out. The running flag then stays
// false, which makes OnUpdate ask again. Paralysis is not tested here, so callers have to check it
// themselves.
void AICharacterController::StartAIBehaviour() {
    if (!owner->IsAlive() || !IsRecoveredFromRagdoll || IsIncapacitated()) return;
    if (m_BTOwner) m_BTOwner->Start();
    m_IsBehaviourRunning = true;
}

void AICharacterController::StopAIBehaviour() {
    m_IsBehaviourRunning = false;
    if (m_BTOwner) m_BTOwner->Stop();
}

void AICharacterController::SwitchTree(const engine::Held<engine::BehaviourTree>& tree) {
    // Asking for the tree that is already set does nothing, so it is not switched needlessly; an
    // empty reference keeps the current one.
    if (m_BTOwner && tree && m_BTOwner->Tree() != tree) m_BTOwner->SwitchTree(tree);
}

void AICharacterController::SwitchBehaviour(std::string_view id) {
    // A reference to something that is no tree is logged by the load, and the current tree stays.
    if (const auto item = SettingsManager::AIBehaviourSettings()->Find(id))
        SwitchTree(item->BlueprintReference().Load());
}

void AICharacterController::ResetToDefaultBehaviour() { SwitchTree(m_DefaultBT); }

void AICharacterController::Paralyze(float seconds) {
    StopAIBehaviour();                           // first: the stop hooks of tasks unblock movement
    // A new call replaces the time left: Paralyze(1) with 5 seconds remaining leaves 1. OnUpdate
    // treats only positive values as paralysis.
    m_ParalyzedTime = std::max(seconds, 0.001f); // one of 0 seconds has to end too
    m_Animator->SetSpeed(0);
    AbortMovement();
    BlockMovement = true;
}

void AICharacterController::OnUpdate(float deltaTime) {
    FallWhereNothingCarries(deltaTime);
    // The subtraction happens inside the condition: 0.010 seconds left and a step of 0.016 give
    // -0.006, so the paralysis ends in this update and the time is set back to 0.
    if (m_ParalyzedTime > 0 && (m_ParalyzedTime -= deltaTime) <= 0) {
        m_ParalyzedTime = 0;
        m_Animator->SetSpeed(1);
        BlockMovement = false;
        StartAIBehaviour();
    }
    const bool isIncapacitated = IsIncapacitated();
    // Picks up whatever left the behaviour stopped, such as a knock-out that has passed. It is
    // tried on each update until StartAIBehaviour accepts.
    if (!isIncapacitated && !m_IsBehaviourRunning && m_ParalyzedTime <= 0) {
        BlockMovement = false;
        StartAIBehaviour();
    } else if (isIncapacitated && m_IsBehaviourRunning) {
        // Runs once per incapacitation, because stopping clears the running flag that this branch
        // requires; he is therefore disarmed once and not on each update.
        StopAIBehaviour();
        AbortMovement();
        if (owner->WeaponsComponent) owner->WeaponsComponent->Disarm();
    }
    if (!m_BTOwner) return;
    m_BTOwner->Advance(deltaTime);
    // Asked after Advance, so that an owner despawned by one of the tree's tasks is not animated.
    if (owner->IsSpawned()) SynchronizeAnimator(deltaTime);
}

// --- Vehicles

void AICharacterController::DriveVehicle(const Ref<VehicleComponents>& vehicle, bool isPassenger) {
    // One driver at a time: a second call while RunningDriver is set changes nothing, and neither
    // does a vehicle for which no driver is found.
    const auto driver = vehicle && !RunningDriver ? humanOwner->GetDriver(vehicle) : nullptr;
    if (!driver) return;
    AbortMovement();
    // The vehicle carries him from here on. OnDriverStopped gives the agent back at the place
    // where he leaves it.
    m_NavMeshAgent->SetEnabled(false);
    BlockMovement = true;
    RunningDriver = driver;
    driver->AfterStop().AddUnique(this, &AICharacterController::OnDriverStopped);
    m_AIEntyity->Blackboard()->SetValue(EnemyBlackboardKey::IsPassenger, isPassenger);
    // A passenger needs none of the rest: the tree is not told of a vehicle of its own, and the
    // vehicle's helpers stay untouched.
    if (isPassenger) return;

    if (!driver->SittingInVehicle()) driver->RunDirectlySitting(vehicle, false);
    // A bike ridden by anyone but a CopEnemyAgent has its police AI and its scanner switched off,
    // if it has them.
    if (driver->DriverType() == VehicleType::Bike && !owner.Is<CopEnemyAgent>()) {
        if (vehicle->policeCarAI) vehicle->policeCarAI->SetEnabled(false);
        if (const auto scanner = vehicle->FindInChildren<AIScanner>()) scanner->SetEnabled(false);
    }
    if (const auto variables = m_AIEntyity->BTBlackboard()) variables->Set(BTBlackboardVariables::MyVehicle, vehicle);
    const auto switcher = vehicle->IsStreetVehicle() ? owner->GetAgentComponent<AITransitions>() : nullptr;
    if (switcher) switcher->SetStreetVehicle(vehicle);
}

void AICharacterController::ReleaseDriver() {
    // The member is emptied before the handler is removed, so a second call finds nothing to do.
    // Both the end of a ride and a despawn come through here.
    if (const auto driver = std::exchange(RunningDriver, {}))
        driver->AfterStop().Remove(this, &AICharacterController::OnDriverStopped);
}

void AICharacterController::OnDriverStopped() {
    ReleaseDriver();
    // The agent was disabled for the ride, so it is moved to his present position before it may be
    // enabled again.
    m_NavMeshAgent->Warp(Position());
    m_NavMeshAgent->SetEnabled(IsRecoveredFromRagdoll); // thrown out, he gets it back when he stands up
    m_AIEntyity->Blackboard()->SetValue(EnemyBlackboardKey::IsPassenger, false);
    if (!m_BTOwner) BlockMovement = false; // modules never call SetDestination, which unblocks trees
}

// --- The body

void AICharacterController::SynchronizeAnimator(float deltaTime) {
    if (!IsRecoveredFromRagdoll) return;
    // This only ever turns the flag on: once he is marked as grounded, the owner is not asked
    // again here.
    if (m_PlayerAnimatorHandler && !m_PlayerAnimatorHandler->OnGround())
        m_PlayerAnimatorHandler->SetOnGround(owner->IsGrounded());
    m_Path.SynchronizeAnimator(deltaTime, BlockMovement);
}

void AICharacterController::OnRootMotion() {
    // In ragdoll the physics moves the body, so root motion must not shift it as well.
    if (owner && owner->IsSpawned() && IsRecoveredFromRagdoll) m_Path.ApplyRootMotion(BlockMovement);
}

void AICharacterController::FallWhereNothingCarries(float deltaTime) {
    constexpr float Interval = 0.4f, Down = 2;   // seconds
    constexpr float Knee = 0.6f, Highest = 1.6f; // metres: a kerb, a bench and a car's bonnet carry him
    // The wait spares a ray in each update; a drop is noticed up to about 0.4 seconds late.
    if ((m_UntilGroundCheck -= deltaTime) > 0) return;
    m_UntilGroundCheck = Interval;
    // Leaves alone whoever is already held by something else: a driver, a ragdoll, a paralysis, a
    // parent or the navigation mesh.
    if (!m_Enemy || !m_RagdollHelper || RunningDriver || !IsRecoveredFromRagdoll || m_ParalyzedTime > 0 ||
        Sceneling()->Parent() || !owner->IsAlive() || m_Enemy->IsOnNavMesh())
        return;
    // The ray starts 0.6 metres above his position and is 2.2 long, so it ends 1.6 below it. A
    // surface 1 metre down still carries him; with the next one 2 metres down he is knocked over
    // and falls. His own colliders and triggers do not count as ground.
    if (!engine::Physics::CastRay(
            Position() + Knee * Vector3::Up, -Vector3::Up, Knee + Highest,
            {.layers = engine::LayerMask{~0u}, .hitsTriggers = false, .without = Sceneling(), .isStale = true}))
        KnockDown(Sceneling(), Down);
}

// Runs backwards and tests the index again, because a listener may shorten the list while it is
// called: if the last of three clears it, the indices 1 and 0 are skipped.
void AICharacterController::OnInverseKinematics(int layer) {
    for (int i = m_AnimatorIKListeners.Count(); i-- > 0;)
        if (i < m_AnimatorIKListeners.Count()) m_AnimatorIKListeners[i](layer);
}

void AICharacterController::OnRagdollStart() {
    if (m_PlayerAnimatorHandler) m_PlayerAnimatorHandler->SetKOPhase(false); // he gets up from the ragdoll instead
    // Cleared before the tree is stopped, so that StartAIBehaviour refuses until he has stood up.
    IsRecoveredFromRagdoll = false;
    StopAIBehaviour(); // first: the stop hooks of tasks enable the navigation agent
    AbortMovement();
    m_NavMeshAgent->SetEnabled(false);
}

void AICharacterController::OnStandUpDone() {
    // The ragdoll can come to rest away from the character's own origin, so the hips tell where he
    // really lies.
    const auto pelvis = m_Animator->Bone(engine::HumanBone::Hips);
    const Vector3 place = pelvis ? pelvis->Position() : Position();
    // Looks for walkable ground within 2 metres; if there is none, he is placed at the hips
    // themselves.
    const auto near = engine::Navigation::Nearest(place, 2, m_NavMeshAgent->Filter());
    m_NavMeshAgent->Warp(near ? near.position : place);
    m_NavMeshAgent->SetEnabled(true);
    IsRecoveredFromRagdoll = true;
    // If he is still paralysed, movement stays blocked and the countdown in OnUpdate restarts him.
    // If the time ran out while he lay there, that start was refused and this one takes its place.
    if (m_ParalyzedTime <= 0) {
        BlockMovement = false;
        StartAIBehaviour();
    }
}

}
