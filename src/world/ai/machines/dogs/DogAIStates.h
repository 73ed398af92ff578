/*
 * Adds to the shared creature states the two that a dog has of its own, and the machine that owns
 * them all. Idle stands still, while follow walks or runs to the spot; chasing, biting and death
 * are the creature's classes under other names.
 */
#pragma once
#include "foundation/util/data/Ranges.h"
#include "world/ai/machines/creatures/CreatureAIStates.h"

namespace App {

class Dog;
class DogAIController;

using DogAIState = CreatureAIState;
using DogAIStateGoToAttackRange = CreatureAIStateGoToAttackRange;
using DogAIStateAttack = CreatureAIStateAttack;
using DogAIStateDead = CreatureAIStateDead;

class DogAIStateMachine final : public CreatureAIStateMachine {
public:
    explicit DogAIStateMachine(DogAIController& controller);

private:
    void GenerateStates(StateList& states) override;

    DogAIController& m_Controller;
};

class DogAIStateIdle final : public DogAIState {
public:
    using CreatureAIState::CreatureAIState;
    AIState* GetNextState() override;

private:
    void OnEnter() override { SetStopped(true); }
    void OnExit() override { SetStopped(false); }
};

/// Goes to its spot beside the hero; at a run when that is far.
class DogAIStateFollow final : public CreatureMoveState {
public:
    static constexpr float MinDistanceToRun = 5; ///< metres

    DogAIStateFollow(DogAIController& controller, const CreatureAIStateMachine& machine);
    // A valid follow already rules out death and a target, so testing it first hides no urgent
    // state.
    AIState* GetNextState() override { return IsValid() ? this : UrgentState(); }

private:
    bool OnIsValid() override;
    void OnEnter() override { BeginMove(m_Creature.WalkSpeed()); }
    void OnTimerTick() override;
    void OnExit() override;

    engine::Ref<App::Dog> Dog;
    // Must stay declared before followRange, whose initializer draws from it.
    FloatRange FollowRange{1.5f, 3};
    float followRange = FollowRange.GetRandomValue(); ///< metres from the spot that count as there
};

}
