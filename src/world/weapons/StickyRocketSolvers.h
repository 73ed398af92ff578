/*
 * Answers whether the player can plant sticky rockets, and whether he can launch them, by asking
 * his StickyRocketController.
 */
#pragma once
#include "world/characters/PlayerAgent.h"
#include "world/combat/StickyRocketController.h"
#include "world/player/PlayerQuestionSolver.h"

namespace App {

class CanPlantStickyRocketsSolver final : public PlayerQuestionSolver {
    using PlayerQuestionSolver::PlayerQuestionSolver;
    /* Without a controller the answer is a definite false rather than an empty optional. */
    std::optional<bool> AskAbout(const PlayerAgent& player) const override {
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
