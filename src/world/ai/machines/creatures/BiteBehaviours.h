#pragma once
#include "world/ai/machines/TimedStateBehaviour.h"

namespace App {

/// Times the bite of an attack animation.
class CreatureAttackBehaviour : public TimedStateBehaviour {
    ENGINE_TYPE(CreatureAttackBehaviour)
public:
    float attackTime = 0.11f; ///< seconds
    StateCallback<> Enter, Exit, Attack;

private:
    float EventTime() const override { return attackTime; }
    void RaiseEnter() override { Enter(); }
    void RaiseEvent() override { Attack(); }
    void RaiseExit() override { Exit(); }
};

class AnimalAttackBehaviour final : public CreatureAttackBehaviour {
    ENGINE_TYPE(AnimalAttackBehaviour)
};

class DogAttackBehaviour final : public CreatureAttackBehaviour {
    ENGINE_TYPE(DogAttackBehaviour)
};

/// Holds the animator's "Choking" for a while. Entering the state again does not extend it.
class AnimalChokeBehaviour final : public engine::StateBehaviour {
    ENGINE_TYPE(AnimalChokeBehaviour)
public:
    void OnStateEnter(engine::Animator& animator, const engine::StateInfo&, int) override;
    void OnStateUpdate(engine::Animator& animator, const engine::StateInfo&, int) override;

    float ChokeTime = 4; ///< seconds

private:
    DurationTimer timer;
};

}
