/*
 * Decides when an animal idles, wanders or runs away; the states for attack and death come from
 * the shared creature code. `GetNextState` names a state's successor, and `IsValid` tells whether
 * a state may be entered or kept. Idling and wandering can both hand over to running away when the
 * animal is scared. Wandering and running away steer to the animal's `Spot`, which they look at
 * again on timer ticks, so a new goal set from outside is picked up during the move.
 */
#include "world/ai/machines/animals/AnimalAIStates.h"
#include "engine/navigation/NavAgent.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/ai/machines/animals/AnimalAIController.h"

namespace App {

using engine::Random;

AnimalAIStateMachine::AnimalAIStateMachine(AnimalAIController& controller)
    : CreatureAIStateMachine(controller), m_Controller(controller) {}

// Idle and follow are kept in members because the states reach them through `DefaultState()` and
// `FollowState()`; run away is looked up by type.
void AnimalAIStateMachine::GenerateStates(StateList& states) {
    defaultState = Add<AnimalAIStateIdle>(states, m_Controller);
    followState = Add<AnimalAIStateFollow>(states, m_Controller);
    Add<AnimalAIStateRunAway>(states, m_Controller);
    Add<AnimalAIStateGoToAttackRange>(states, m_Controller);
    Add<AnimalAIStateAttack>(states, m_Controller);
    Add<AnimalAIStateDead>(states, m_Controller);
}

// --- Idle

AnimalAIStateIdle::AnimalAIStateIdle(AnimalAIController& controller, const CreatureAIStateMachine& machine)
    : AnimalAIState(controller, machine), Animal(controller.Animal()), Blackboard(*controller.Blackboard()) {}

// The order sets the priority: urgent states, then flight, and wandering only when the idle time
// is over. Null means that none of them applies.
AIState* AnimalAIStateIdle::GetNextState() {
    if (AIState* urgent = UrgentState()) return urgent;
    if (AIState* runAway = GetFollower<AnimalAIStateRunAway>(); runAway->IsValid()) return runAway;
    return !IsValid() && m_Machine.FollowState()->IsValid() ? m_Machine.FollowState() : nullptr;
}

void AnimalAIStateIdle::OnEnter() {
    SetStopped(true);
    idleTimer.Run(Random::Range(Blackboard.MinIdleTime, Blackboard.MaxIdleTime));
    StartBarkTimer();
    ChangeIdleAnimation(2);
}

void AnimalAIStateIdle::OnTimerTick() {
    if (barkTimer.Done()) {
        Animal->Bark();
        StartBarkTimer();
    }
    if (changeIdleAnimTimer.Done()) ChangeIdleAnimation(Random::Range(2.0f, 4.0f));
}

void AnimalAIStateIdle::OnExit() {
    for (DurationTimer* timer : {&idleTimer, &barkTimer, &changeIdleAnimTimer}) timer->Stop();
    SetStopped(false);
}

void AnimalAIStateIdle::StartBarkTimer() {
    barkTimer.Run(Random::Range(Blackboard.MinBarkTime, Blackboard.MaxBarkTime));
}

void AnimalAIStateIdle::ChangeIdleAnimation(float seconds) {
    Blackboard.IdleAnimationID = Random::Range(0, Blackboard.MaxIdleAnimationID);
    changeIdleAnimTimer.Run(seconds);
}

// --- Follow

AnimalAIStateFollow::AnimalAIStateFollow(AnimalAIController& controller, const CreatureAIStateMachine& machine)
    : CreatureMoveState(controller, machine), Animal(controller.Animal()) {}

AIState* AnimalAIStateFollow::GetNextState() {
    // Checked before the urgent states without hiding them, since a target, an attack, death or a
    // ragdoll already makes the walk invalid.
    if (IsValid()) return this;
    if (AIState* urgent = UrgentState()) return urgent;
    AIState* runAway = GetFollower<AnimalAIStateRunAway>();
    return runAway->IsValid() ? runAway : m_Machine.DefaultState();
}

bool AnimalAIStateFollow::OnIsValid() {
    return isValid && !m_Creature.IsRagdolled() && NavMeshAgent().IsOnMesh() && !IsAttacking() && !IsDead() &&
           !Target() && Distance(Animal->Spot, Position()) > followRange;
}

void AnimalAIStateFollow::OnEnter() {
    BeginMove(m_Creature.WalkSpeed());
    Animal->GetNewRandomSpot();
}

void AnimalAIStateFollow::OnTimerTick() {
    if (!NeedsPath(Animal->Spot)) return;
    // Ends the walk, so that the next `GetNextState` can pick flight or idling.
    if (Animal->IsScared() || Animal->IsChoking())
        isValid = false;
    else
        WalkTo(Animal->Spot);
}

void AnimalAIStateFollow::OnExit() {
    followRange = FollowRange.GetRandomValue();
    EndMove(m_Creature.WalkSpeed());
}

// --- Run away

AnimalAIStateRunAway::AnimalAIStateRunAway(AnimalAIController& controller, const CreatureAIStateMachine& machine)
    : CreatureMoveState(controller, machine), Animal(controller.Animal()) {}

AIState* AnimalAIStateRunAway::GetNextState() { return IsValid() ? this : UrgentState(); }
float AnimalAIStateRunAway::Speed() const {
    return Animal->WasAttacked ? m_Creature.RunSpeed() : m_Creature.WalkSpeed();
}

// The fright timer limits the run. `IsScared` also clears `WasAttacked` when the time is over, and
// as the last operand it runs only if all the others hold.
bool AnimalAIStateRunAway::OnIsValid() {
    return isValid && NavMeshAgent().IsOnMesh() && !IsAttacking() && !IsDead() && !Target() &&
           !m_Creature.IsRagdolled() && !Animal->IsChoking() && Animal->IsScared();
}

void AnimalAIStateRunAway::OnTimerTick() {
    if (!NeedsPath(Animal->Spot)) return;
    WalkTo(Animal->Spot);
    // Set with each new path, as `WasAttacked` can change on the way: an animal walking to food
    // that is then scared starts to run.
    NavMeshAgent().SetSpeed(Speed());
}

}
