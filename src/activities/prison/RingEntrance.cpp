/*
 * Brings fighters into the ring and moves its gates. MoveToRing sends a fighter to a target point,
 * and the walk ends through DoneWalk, called by the frame check, by the point's trigger or by a
 * warp. DoneWalk then starts an entrance animation, whose end comes back through OnEntranceExit;
 * an instant arrival skips the animation. Listeners hear of both moments through the two events.
 * The preview mode uses the same controller to hold a fighter at a far parking place until it is
 * switched off.
 */
#include "activities/prison/RingEntrance.h"
#include "activities/prison/PrisonFightManager.h"
#include "activities/prison/PrisonFighterAgent.h"
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/ai/NavmeshWalker.h"
#include "world/player/PlayerAnimatorHandler.h"

ENGINE_DESCRIBE(App::EnterRingAnimationController) {}
ENGINE_DESCRIBE(App::EntranceTargetPoint) {}
ENGINE_DESCRIBE(App::FightEntranceBehavior) {}
ENGINE_DESCRIBE(App::SlidingDoor) {
    ENGINE_FIELD(openSound);
    ENGINE_FIELD(closeSound);
    ENGINE_FIELD(m_Travel);
    ENGINE_FIELD(m_Seconds);
}

namespace App {

using engine::Random, engine::Ref;

// Runs its body once, however often it is called. MoveToRing and ReenableNavmeshWalker call it
// too, so they also work before the object's own creation hook has run.
void EnterRingAnimationController::Initialize() {
    if (std::exchange(initialized, true)) return;
    owner = FindComponent<Agent>();
    agent = owner->NavMeshAgent();
    animator = owner->Animator();
    _rigidbody = owner->Rigidbody();
    animatorHandler = owner->GetAgentComponent<PlayerAnimatorHandler>();
    walker = owner->GetAgentComponent<NavmeshWalker>();
    Fighter = FindComponent<BaseFighter>();
    // Has to come after the lookups above, as it already uses the agent, the animator and the
    // walker.
    ResetController();
    NpcLookAtTarget = engine::Sceneling::Create("lookAtTarget", Sceneling());
    NpcLookAtTarget->SetLocalPosition({0, 1.8f, 0});
}

void EnterRingAnimationController::MoveToRing(const Ref<EntranceTargetPoint>& destination, bool isLeftSide,
                                              bool instant) {
    Initialize();
    targetPosition = destination;
    isLeft = isLeftSide;
    // walkDone is left alone here. Unless Prepare or ResetController has cleared it since the last
    // entrance, the fighter arrives without a new animation.
    pathCompleted = m_HasSetOff = false;
    agent->SetEnabled(true);
    if (walker) {
        walker->SetEnabled(true);
        walker->FollowTransform(this, destination->Sceneling(), NavmeshWalkerSpeed::Run, -1);
    } else if (const auto npc = owner.As<PrisonFighterAgent>()) {
        npc->SetDestination(destination->Position());
    }
    // Lets the point's trigger tell this fighter from others who cross it.
    destination->target = this;
    agent->SetSpeed(2);
    if (instant) WarpToDestionation();
}

// The walk ends on arrival or once the fighter has crossed his side's limit, whichever comes
// first. A left fighter coming from x -15 is stopped at the latest just past -9, even if his point
// lies further in.
void EnterRingAnimationController::OnFrame(float) {
    if (pathCompleted || !targetPosition) return;
    m_HasSetOff |= agent->HasPath();
    const bool hasArrived =
        m_HasSetOff && !agent->IsPathPending() && agent->RemainingDistance() <= agent->StoppingDistance();
    if (hasArrived || (isLeft ? Position().x > LEFT_TEAM_MAX_X : Position().x < RIGHT_TEAM_MIN_X)) DoneWalk(false);
}

void EnterRingAnimationController::StopWalking() {
    if (walker) walker->Stop();
    // Without this the behaviour tree would keep its old destination.
    if (const auto npc = owner.As<PrisonFighterAgent>()) npc->SetDestination({});
    agent->SetEnabled(false);
}

void EnterRingAnimationController::ListenToAnimator(bool isListening) {
    engine::List<Ref<FightEntranceBehavior>> behaviours;
    animator->FindBehaviours(behaviours);
    for (const auto& behaviour : behaviours) {
        // The old callback is dropped first, so turning listening off leaves none behind and
        // turning it on twice still gives one report.
        behaviour->Exit = {};
        if (isListening)
            behaviour->Exit = [self = Ref(this)] {
                if (self) self->OnEntranceExit();
            };
    }
}

// The frame check and the trigger may both report the same arrival; pathCompleted lets only the
// first through. An instant call passes even after a finished walk, so a warp can cut a running
// entrance short.
void EnterRingAnimationController::DoneWalk(bool instant) {
    if (!targetPosition || (pathCompleted && !instant)) return;
    StopWalking();
    // Must come before the entrance is chosen, so that its end is heard. An instant arrival
    // removes the callbacks, as it calls OnEntranceExit itself.
    ListenToAnimator(!instant);
    Sceneling()->SetRotation(targetPosition->Sceneling()->Rotation());
    OnReachedDestination.Raise(this);
    pathCompleted = true;
    if (instant)
        OnEntranceExit();
    else if (!walkDone)
        animatorHandler->SetFightClubEntranceID(Random::Range(1, animatorHandler->FightClubEntranceCount()));
    walkDone = true;
}

void EnterRingAnimationController::OnEntranceExit() {
    walkDone = true;
    animatorHandler->SetFightClubEntranceID(0);
    animator->SetFloat("Forward", 0);
    OnEntranceCompleted.Raise(this);
}

void EnterRingAnimationController::WarpToDestionation() {
    if (!targetPosition) return;
    // Copied first because DoneWalk raises events, and a handler that resets this controller would
    // clear targetPosition.
    const engine::Vector3 place = targetPosition->Position();
    DoneWalk(true);
    agent->Warp(place);
    Sceneling()->SetPosition(place);
}

void EnterRingAnimationController::ResetController() {
    pathCompleted = walkDone = false;
    targetPosition = {};
    StopWalking();
    ListenToAnimator(false);
    if (walker) walker->SetEnabled(false);
}

// A null position keeps the earlier one; the entrance choice is cleared either way.
void EnterRingAnimationController::Prepare(const Ref<engine::Sceneling>& newInitPosition) {
    if (newInitPosition) initPosition = newInitPosition;
    animatorHandler->SetFightClubEntranceID(0);
    walkDone = false;
}

void EnterRingAnimationController::ReenableNavmeshWalker() {
    Initialize();
    // Marks the walk as finished, so that OnFrame doesn't end it again and switch the agent off.
    pathCompleted = true;
    agent->SetEnabled(true);
    if (walker) walker->SetEnabled(true);
    animatorHandler->GroundedState().RunCrossFixed(0.25f);
}

void EnterRingAnimationController::SwitchToCameraPreviewMode() {
    isPreview = true;
    ResetController();
    // Drawn anew for each preview from a wide area, so that several parked fighters are unlikely
    // to share a spot.
    _randomPosition = {float(Random::Range(-9000, 9000)), ParkingHeight, float(Random::Range(-9000, 9000))};
    _rigidbody->SetKinematic(true);
    animatorHandler->SetFightClubEntranceID(-1);
    Park();
}

// Only lifts the parking. The fighter stays where he was parked, with his agent off, until
// something else moves him.
void EnterRingAnimationController::SwitchToCameraFromPreviewMode() {
    isPreview = false;
    Prepare(initPosition);
    _rigidbody->SetKinematic(false);
}

void EnterRingAnimationController::Park() {
    agent->SetEnabled(false);
    Sceneling()->SetPosition(_randomPosition);
}

// Repeated on every physics step, so nothing can carry a parked fighter away or leave his agent
// on.
void EnterRingAnimationController::OnPhysicsStep(float) {
    if (isPreview) Park();
}

void EntranceTargetPoint::OnObjectCreated() { fightManager = ServiceLocator::Get<PrisonFightManager>(); }

void EntranceTargetPoint::OnTriggerEnter(const Ref<engine::Collider>& collider) {
    if (!target || !fightManager || fightManager->IsMenu() ||
        collider->FindInParents<EnterRingAnimationController>() != target)
        return;
    // The target is cleared before the call, so the point reacts once per MoveToRing and is
    // already free if a handler sends someone to it.
    std::exchange(target, {})->DoneWalk(false);
}

void SlidingDoor::InteractWithDoor(bool open) {
    // Asking for the state the door already has does nothing, so its sound isn't repeated. The
    // movement itself is left to OnFrame.
    if (std::exchange(m_IsOpen, open) == open) return;
    const auto source = FindComponent<engine::AudioSource>();
    if (const auto& clip = open ? openSound : closeSound; clip && source) source->PlayOneShot(clip);
}

void SlidingDoor::OnFrame(float deltaTime) {
    const float wanted = m_IsOpen ? 1 : 0;
    if (m_Openness == wanted) return;
    // The lower bound avoids a division by zero. With 0.5 seconds for the travel, a frame of 0.1
    // adds 0.2 to the openness, which is 0.6 of the 3 metres. MoveTowards stops exactly at the
    // wanted value, so the comparison above can end the movement.
    m_Openness = engine::MoveTowards(m_Openness, wanted, deltaTime / std::max(m_Seconds, 0.01f));
    Sceneling()->SetLocalPosition(m_Closed + m_Travel * m_Openness);
}

}
