/*
 * Passes the hero to AskAbout, and gives no answer at all when there is no director or no hero.
 */
#include "world/player/PlayerQuestionSolver.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

namespace App {

std::optional<bool> PlayerQuestionSolver::Ask(const InputConditionData&) const {
    const engine::Ref<PlayerAgent> player = m_director ? m_director->Player() : engine::Ref<PlayerAgent>();
    return player ? AskAbout(*player) : std::nullopt;
}

}
