#pragma once
#include "activities/loot/progress/DailyRewardItem.h"

namespace App {

/// The calendar of daily rewards. It starts again when it ends.
class DailyRewardsSettings final : public engine::Asset {
    ENGINE_TYPE(DailyRewardsSettings)
public:
    int dailyRewardsAmount = 30;               ///< days
    float dailyRewardIncreasePerCycle = 0.05f; ///< how much money and experience grow with each pass
    engine::List<DailyRewardItem> items;       ///< one a day

    engine::List<DailyRewardItem>& AllDailyRewards() { return items; }
    /// For the number of rewards claimed so far; nothing when no day is authored.
    DailyRewardItem* GetDailyReward(int lastReward);
    int DailyRewardIncrease(int cycleCount, int amount) const;
    /// For authors: fills the calendar up to its length and makes all rewards anew.
    void GenerateDailyRewardItems();
};

}
