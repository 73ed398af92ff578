#pragma once
#include "engine/animation/Animator.h"

namespace App {

/// One state of an animator, by its full path: "Base Layer.Jump".
class AnimatorState {
public:
    AnimatorState(engine::Name name, const engine::Ref<engine::Animator>& animator, int layerIndex)
        : hash(name), animator(animator), layerIndex(layerIndex) {}

    bool Running() const { return animator->CurrentState(layerIndex).path == hash; }
    /// A cross-fade leads to it.
    bool RunningNext() const { return animator->NextState(layerIndex).path == hash; }
    bool RunningNowOrNext() const { return Running() || RunningNext(); }

    // On whatever layer has it
    /// Not while the animator's object is switched off.
    void RunPrompt() const {
        if (animator->Sceneling()->IsActive()) animator->Play(hash);
    }
    void RunCross(float transitionDuration) const {
        animator->CrossFade(hash, transitionDuration);
    } ///< share of the state's length
    void RunCrossFixed(float transitionDuration) const { animator->CrossFadeSeconds(hash, transitionDuration); }
    engine::Name Hash() const { return hash; }

private:
    engine::Name hash;
    engine::Ref<engine::Animator> animator;
    int layerIndex; ///< where the tests look
};

/// Several states that count as one.
class AnimatorMachine {
public:
    explicit AnimatorMachine(engine::List<AnimatorState> states) : states(std::move(states)) {}

    bool Running() const { return Any(&AnimatorState::Running); }
    bool RunningNext() const { return Any(&AnimatorState::RunningNext); }
    bool RunningNowOrNext() const { return Any(&AnimatorState::RunningNowOrNext); }

private:
    bool Any(bool (AnimatorState::*test)() const) const { return states.Find(std::mem_fn(test)); }

    engine::List<AnimatorState> states;
};

}
