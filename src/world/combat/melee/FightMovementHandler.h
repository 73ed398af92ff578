#pragma once
#include "engine/core/Event.h"

namespace engine {
class Animator;
struct StateInfo;
}

namespace App {

struct AnimationDefinition;
struct FightMovementDefinition;
class Health;

/// Plays one fight move at a time on an animator, and tracks its running state and the time left in it.
class FightMovementHandler {
public:
    static constexpr const char* AnimationStatesPrefix = "Base Layer.AdvancedFightMachine.";
    using Move = const FightMovementDefinition*;
    using Animation = const App::AnimationDefinition*;

    FightMovementHandler() = default;
    FightMovementHandler(const engine::Ref<engine::Animator>& animator, const engine::Ref<Health>& health);

    Move Definition() const { return m_Definition; }         ///< null while no move runs
    Move LastDefinition() const { return m_LastDefinition; } ///< kept after the move has ended
    Animation AnimationDefinition() const { return m_Animation; }
    double RunTime() const { return runTime; }
    bool IsKinematic() const;

    void Run(const FightMovementDefinition& move);
    /// Every frame. Ends the move when the animator has left its states.
    void UpdateStates();
    void Clear();
    bool MustExit() const;
    bool MustRagdollize() const;
    /// Of the running move when none is given.
    bool WillRagdollize(Move move = nullptr) const;

    // The old one, then the new one; either may be null
    engine::Event<Move, Move> OnMovementChange;
    engine::Event<Animation, Animation> OnAnimationChange;

private:
    bool TryUpdateAnimationDefinition(const engine::StateInfo& state);

    engine::Ref<engine::Animator> animator;
    engine::Ref<Health> health;
    Move m_Definition = nullptr, m_LastDefinition = nullptr;
    Animation m_Animation = nullptr;
    float exceedAnimationTime = 0, remainingAnimationTime = 0; ///< seconds played and left of the running state
    bool isInTransition = false;
    double runTime = 0; ///< game time at which the last move started
};

}
