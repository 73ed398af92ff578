#pragma once
#include "engine/core/NotBuiltYet.h"

namespace App {

/// The players of the world by their level.
struct LeaderboardService {
    /// Now, or once the player has signed in.
    static void SubmitScore(int) { engine::NotBuiltYet(); }
};

}
