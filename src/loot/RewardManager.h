#pragma once
#include "app/gameplay/GameplayManager.h"

namespace App {

/// What the player gets for quests, hacks and adverts.
class RewardManager final : public GameplayManager {
    ENGINE_TYPE(RewardManager)
public:
    /// The respawn screen offers anew.
    void ResetRewardStates();
};

}
