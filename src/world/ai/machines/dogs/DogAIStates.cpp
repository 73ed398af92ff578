/*
 * Sets up the dog's states and lets it idle and follow its spot beside the owner. Idle gives way
 * to an urgent state first and to following second. Following ends when the dog is close enough,
 * gets a target or finds no path.
 */
#include "world/ai/machines/dogs/DogAIStates.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/dogs/DogAIController.h"
#include "world/characters/Agent.h"
#include "world/dogs/Dog.h"

namespace App {

DogAIStateMachine::DogAIStateMachine(DogAIController& controller)
    : CreatureAIStateMachine(controller), m_Controller(controller) {}

void DogAIStateMachine::GenerateStates(StateList& states) {
    // The shared states reach these two through DefaultState and FollowState, so both pointers
    // must be set here.
    defaultState = Add<DogAIStateIdle>(states, m_Controller);
    followState = Add<DogAIStateFollow>(states, m_Controller);
    Add<DogAIStateGoToAttackRange>(states, m_Controller);
    Add<DogAIStateAttack>(states, m_Controller);
    Add<DogAIStateDead>(states, m_Controller);
}

AIState* DogAIStateIdle::GetNextState() {
    if (AIState* urgent = UrgentState()) return urgent;
    return m_Machine.FollowState()->IsValid() ? m_Machine.FollowState() : nullptr;
}

DogAIStateFollow::DogAIStateFollow(DogAIController& controller, const CreatureAIStateMachine& machine)
    : CreatureMoveState(controller, machine), Dog(controller.Dog()) {}

bool DogAIStateFollow::OnIsValid() {
    return isValid && NavMeshAgent().IsOnMesh() && !IsAttacking() && !IsDead() && !Target() &&
           Distance(Dog->Spot->Position(), Position()) > followRange;
}

void DogAIStateFollow::OnTimerTick() {
    constexpr float MeshReach = 2; // metres
    const engine::Vector3 spot = Dog->Spot->Position();
    if (!NeedsPath(spot)) return;
    // With no mesh within 2 m of the spot, the owner's own position is the goal.
    WalkTo(engine::Navigation::Nearest(spot, MeshReach, Pursuit::HumanoidFilter()) ? spot : Dog->Owner->Position());
    // Chosen only along with a new path: at 6 m from the spot the dog runs, at 4 m it walks.
    NavMeshAgent().SetSpeed(Distance(spot, Position()) > MinDistanceToRun ? m_Creature.RunSpeed()
                                                                          : m_Creature.WalkSpeed());
}

void DogAIStateFollow::OnExit() {
    followRange = FollowRange.GetRandomValue();
    EndMove(m_Creature.WalkSpeed());
}

}
