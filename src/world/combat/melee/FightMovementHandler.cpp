/*
 * Keeps a fight move in step with the animator. Run starts the crossfade, UpdateStates follows the
 * animator through the move's states each frame, and MustExit and MustRagdollize answer from the
 * times it stored last. The owner must act on those two answers, because the handler itself ends a
 * move only when the animator has left its states.
 */
#include "world/combat/melee/FightMovementHandler.h"
#include "engine/animation/Animator.h"
#include "engine/loop/Time.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/FightDefinitions.h"

namespace App {

FightMovementHandler::FightMovementHandler(const engine::Ref<engine::Animator>& animator,
                                           const engine::Ref<Health>& health)
    : animator(animator), health(health) {}

bool FightMovementHandler::IsKinematic() const { return m_Animation && m_Animation->kinematic; }

void FightMovementHandler::Run(const FightMovementDefinition& move) {
    // The handler keeps pointers into the move, which must therefore outlive the run.
    const Animation oldAnimation = std::exchange(m_Animation, &move.animations.First());
    const Move oldMove = std::exchange(m_Definition, &move);
    m_LastDefinition = &move;
    runTime = engine::Time::Now();
    animator->Ease(0.08f); // the blow itself begins at once, or it would not reach as far
    animator->CrossFade(m_Animation->Hash(),
                        m_Animation->useCustomTransition ? m_Animation->customTransitionDuration : 0.25f);
    isInTransition = true;
    exceedAnimationTime = 0;
    // Far from any exit time until UpdateStates has read the real one.
    remainingAnimationTime = 999;
    OnMovementChange.Raise(oldMove, m_Definition);
    OnAnimationChange.Raise(oldAnimation, m_Animation);
}

void FightMovementHandler::UpdateStates() {
    // In the frame of Run the animator may not show the new state yet, and the move would be
    // cleared at once.
    if (!m_Definition || engine::Time::Now() == runTime) return;
    const auto isOwn = [this](const engine::StateInfo& state) {
        return state.path == m_Animation->Hash() || TryUpdateAnimationDefinition(state);
    };
    // The next state is tried first, because during a crossfade it is the one being entered.
    engine::StateInfo state = animator->NextState();
    if (!isOwn(state)) {
        state = animator->CurrentState();
        if (!isOwn(state)) return Clear();
    }
    // The state's time is a fraction of its length: 0.25 of a 2 s state is 0.5 s.
    exceedAnimationTime = state.length * state.time;
    remainingAnimationTime = state.SecondsLeft();
    isInTransition = animator->IsInTransition();
}

bool FightMovementHandler::TryUpdateAnimationDefinition(const engine::StateInfo& state) {
    for (const App::AnimationDefinition& animation : m_Definition->animations) {
        if (&animation == m_Animation || animation.Hash() != state.path) continue;
        // The field changes before the listeners run, so they already see the new animation.
        OnAnimationChange.Raise(std::exchange(m_Animation, &animation), &animation);
        return true;
    }
    return false;
}

void FightMovementHandler::Clear() {
    const Move oldMove = std::exchange(m_Definition, nullptr);
    const Animation oldAnimation = std::exchange(m_Animation, nullptr);
    isInTransition = false;
    exceedAnimationTime = remainingAnimationTime = 0;
    if (oldMove) OnMovementChange.Raise(oldMove, nullptr);
    if (oldAnimation) OnAnimationChange.Raise(oldAnimation, nullptr);
}

bool FightMovementHandler::MustExit() const {
    return m_Animation && !isInTransition && remainingAnimationTime <= m_Animation->maxRemainExitTime;
}

bool FightMovementHandler::MustRagdollize() const {
    // Counts within the running state, so the time starts anew with each animation of a combo.
    return m_Definition && WillRagdollize() && exceedAnimationTime >= m_Definition->ragdollTime;
}

bool FightMovementHandler::WillRagdollize(Move move) const {
    if (!move) move = m_Definition;
    // A dead victim gives true even with no move, hence the separate test for one in
    // MustRagdollize.
    return (move && move->alwaysRagdollize) || (health && health->Dead());
}

}
