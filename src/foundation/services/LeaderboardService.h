#pragma once
#include "engine/platform/GameServices.h"

namespace App {

/// The players of the world by their level. All but `SubmitScore` do nothing while the player is signed out.
struct LeaderboardService {
    static constexpr const char* LEADERBOARD_SCORE = "l1";
    /// The scores and an error code, 0 for none.
    using LoadedData = std::function<void(std::vector<engine::LeaderboardScore>, int)>;

    /// Now, or once the player has signed in.
    static void SubmitScore(int score);
    static void ShowHighScoreLeaderboard();
    static void LoadPlayerCenteredScores(LoadedData onLoadedData);
    static void LoadTopScores(LoadedData onLoadedData);
};

}
