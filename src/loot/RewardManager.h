#pragma once
#include "app/gameplay/GameplayManager.h"
#include "engine/core/List.h"

namespace App {

/// What the player gets for quests, hacks and adverts.
class RewardManager final : public GameplayManager {
    ENGINE_TYPE(RewardManager)
public:
    /// The respawn screen offers anew.
    void ResetRewardStates();
    /// What the player got since he came back last, in words.
    const engine::List<std::string>& Rewards() const { return rewards; }
    bool HasAnyRewardCompleted() const;
    /// Those that have to wait until the respawn screen closes.
    void AssignWaitingRewards();
    bool CanShowInterestialAd() const;
    void ShowInterstitialAd();

private:
    engine::List<std::string> rewards;
};

}
