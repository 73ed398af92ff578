#pragma once
#include "activities/loot/RewardsHelper.h"

namespace App {

/// A day of the reward calendar.
struct DailyRewardItem {
    ENGINE_RECORD(DailyRewardItem)
    engine::List<RewardsHelper> rewards; ///< one for each pass through the calendar; later passes use the last
    bool useCycleMultiplier = true;      ///< money and experience grow with each pass
    engine::List<std::shared_ptr<ProgressRewardItem>> rewardItems; ///< made from `rewards`
    int cycleCount = 0;                                            ///< completed passes
    bool isAllowedCasinoMoney = false;

    /// Of the current pass.
    std::shared_ptr<ProgressRewardItem> Reward();
    void GenerateRewards(bool casinoMoneyAllowed);
    engine::List<std::shared_ptr<ProgressRewardItem>> RewardItems() const { return rewardItems; }
    int XpAmount();
    void SetCycleCount(int count);
    void SetIsCasinoMoneyIsAvailable(bool isAllowed) { isAllowedCasinoMoney = isAllowed; }
    /// For a day that is not authored.
    static DailyRewardItem GenerateMissingReward(int day);
};

}
