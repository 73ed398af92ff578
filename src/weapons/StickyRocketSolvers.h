/*
 * Answers two yes-or-no questions about a player, whether he can plant sticky rockets and whether
 * he can launch them, by asking his sticky rocket controller.
 */
#pragma once
#include "agents/PlayerAgent.h"
#include "combat/StickyRocketController.h"
#include "input/ConditionSolvers.h"

namespace App {

class CanPlantStickyRocketsSolver final : public PlayerQuestionSolver {
    using PlayerQuestionSolver::PlayerQuestionSolver;
    std::optional<bool> AskAbout(const PlayerAgent& player) const override {
        /* The controller is tested first because it may be missing; the answer is then a definite
           false, not an empty optional. */
        return player.StickyRocketController() && player.StickyRocketController()->CanStick();
    }
};

class CanLaunchStickyRocketsSolver final : public PlayerQuestionSolver {
    using PlayerQuestionSolver::PlayerQuestionSolver;
    std::optional<bool> AskAbout(const PlayerAgent& player) const override {
        return player.StickyRocketController() && player.StickyRocketController()->CanLaunch();
    }
};

}
