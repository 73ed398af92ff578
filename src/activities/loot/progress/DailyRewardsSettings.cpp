/*
 * Looks up the day's reward in a repeating calendar and computes how amounts grow with each pass.
 */
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::DailyRewardsSettings) {
    ENGINE_FIELD(dailyRewardsAmount);
    ENGINE_FIELD(dailyRewardIncreasePerCycle);
    ENGINE_FIELD(items);
    type.Operation("GenerateDailyRewardItems", &DailyRewardsSettings::GenerateDailyRewardItems);
}

namespace App {

DailyRewardItem* DailyRewardsSettings::GetDailyReward(int lastReward) {
    // With 30 days, 30 claimed rewards lead back to index 0. The count must not be negative.
    return items.IsEmpty() ? nullptr : &items[size_t(lastReward % items.Count())];
}

int DailyRewardsSettings::DailyRewardIncrease(int cycleCount, int amount) const {
    // At 0.05 per cycle, an amount of 50 gives 52.5 after one pass, rounded down to 52.
    return int(std::floor(dailyRewardIncreasePerCycle * float(cycleCount) * float(amount) + float(amount)));
}

void DailyRewardsSettings::GenerateDailyRewardItems() {
    items.Resize(size_t(dailyRewardsAmount));
    for (DailyRewardItem& item : items) item.GenerateRewards(true);
}

}
