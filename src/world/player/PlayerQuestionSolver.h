/*
 * Base for input conditions about the hero: it fetches him from the director, and subclasses only
 * judge him.
 */
#pragma once
#include "foundation/input/ConditionSolvers.h"

namespace App {

class GameplayDirector;
class PlayerAgent;

/// A question about the hero.
class PlayerQuestionSolver : public QuestionSolver {
public:
    PlayerQuestionSolver(const engine::Ref<GameplayDirector>& director, bool isInverted)
        : QuestionSolver(isInverted), m_director(director) {}

protected:
    // Called only when a hero exists, so implementations needn't check for one.
    virtual std::optional<bool> AskAbout(const PlayerAgent& player) const = 0;

private:
    std::optional<bool> Ask(const InputConditionData&) const final;

    engine::Ref<GameplayDirector> m_director; ///< nothing outside the game
};

}
