/*
 * Declares the animal's own states and the machine that creates them. The states work on shared
 * objects rather than copies: the animal gives the goal and the fright, the blackboard the idle
 * and bark times. Approach, attack and death are plain aliases of the creature states, so a change
 * for animals alone needs a class of its own here.
 */
#pragma once
#include "foundation/util/data/Ranges.h"
#include "world/ai/machines/creatures/CreatureAIStates.h"

namespace App {

class Animal;
class AnimalAIController;
class AnimalBlackboard;

using AnimalAIState = CreatureAIState;
using AnimalAIStateGoToAttackRange = CreatureAIStateGoToAttackRange;
using AnimalAIStateAttack = CreatureAIStateAttack;
using AnimalAIStateDead = CreatureAIStateDead;

class AnimalAIStateMachine final : public CreatureAIStateMachine {
public:
    explicit AnimalAIStateMachine(AnimalAIController& controller);

private:
    void GenerateStates(StateList& states) override;

    // Keeps the concrete type, which the states need for `Animal()`. The controller owns this
    // machine and must outlive it.
    AnimalAIController& m_Controller;
};

/// Stands, calls now and then, and changes between its idle animations.
class AnimalAIStateIdle final : public AnimalAIState {
public:
    AnimalAIStateIdle(AnimalAIController& controller, const CreatureAIStateMachine& machine);
    AIState* GetNextState() override;

private:
    // Ends when the time drawn in `OnEnter` is over; `GetNextState` reads this to allow wandering.
    bool OnIsValid() override { return !idleTimer.Done(); }
    void OnEnter() override;
    void OnTimerTick() override;
    void OnExit() override;
    void StartBarkTimer();
    void ChangeIdleAnimation(float seconds);

    engine::Ref<App::Animal> Animal;
    // Belongs to the controller, whose `UpdateAnimState` blends the animation number written here
    // into the animator.
    AnimalBlackboard& Blackboard;
    DurationTimer idleTimer, barkTimer, changeIdleAnimTimer;
};

/// Wanders to a new random spot.
class AnimalAIStateFollow final : public CreatureMoveState {
public:
    AnimalAIStateFollow(AnimalAIController& controller, const CreatureAIStateMachine& machine);
    AIState* GetNextState() override;

private:
    bool OnIsValid() override;
    void OnEnter() override;
    void OnTimerTick() override;
    void OnExit() override;

    engine::Ref<App::Animal> Animal;
    FloatRange FollowRange{0.5f, 1};
    float followRange = FollowRange.GetRandomValue(); ///< metres from the spot that count as there
};

/// Goes to its spot while it is scared: a flee point, or food.
class AnimalAIStateRunAway final : public CreatureMoveState {
public:
    AnimalAIStateRunAway(AnimalAIController& controller, const CreatureAIStateMachine& machine);
    AIState* GetNextState() override;

private:
    bool OnIsValid() override;
    void OnEnter() override { BeginMove(Speed()); }
    void OnTimerTick() override;
    void OnExit() override { EndMove(Speed()); }
    // Running speed after an attack or when hungry, else walking speed; read anew with each path.
    float Speed() const;

    engine::Ref<App::Animal> Animal;
};

}
