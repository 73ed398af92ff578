/*
 * Produces the reward of a calendar day for the current pass. Reward objects are made from the
 * authored list on first use, and the cycle count then picks one and scales its money and
 * experience. Call SetCycleCount after GenerateRewards, because new objects haven't received the
 * count.
 */
#include "activities/loot/progress/DailyRewardItem.h"
#include "activities/loot/ProgressRewards.h"
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "engine/core/Describe.h"
#include "foundation/settings/SettingsManager.h"

ENGINE_DESCRIBE(App::DailyRewardItem) {
    ENGINE_FIELD(rewards);
    ENGINE_FIELD(useCycleMultiplier);
}

namespace App {

std::shared_ptr<ProgressRewardItem> DailyRewardItem::Reward() {
    if (rewardItems.IsEmpty()) GenerateRewards(isAllowedCasinoMoney);
    // With three rewards, pass 5 takes index 2, the last one.
    return rewardItems[size_t(std::clamp(cycleCount, 0, rewardItems.Count() - 1))];
}

void DailyRewardItem::GenerateRewards(bool casinoMoneyAllowed) {
    // One default entry keeps the list from being empty, which would leave the clamp in Reward
    // without a valid range.
    if (rewards.IsEmpty()) rewards.Add({});
    rewardItems.Clear();
    for (RewardsHelper& reward : rewards) rewardItems.Add(reward.NewProgressRewardItem(true, casinoMoneyAllowed));
}

int DailyRewardItem::XpAmount() {
    // Called even when its amount goes unused, since it fills the list that First reads below.
    // Growth is reckoned from the first pass's experience, not the current one's.
    const int own = Reward()->XpAmount();
    return useCycleMultiplier ? SettingsManager::DailyRewardsSettings()->DailyRewardIncrease(
                                    cycleCount, rewardItems.First()->XpAmount())
                              : own;
}

void DailyRewardItem::SetCycleCount(int count) {
    // Stored even without the multiplier, because Reward chooses by it.
    cycleCount = count;
    if (!useCycleMultiplier) return;
    for (const auto& reward : rewardItems)
        if (auto* currency = dynamic_cast<CurrencyProgressReward*>(reward.get())) currency->SetCycleCount(count);
}

DailyRewardItem DailyRewardItem::GenerateMissingReward(int day) {
    DailyRewardItem item;
    // Filled directly, so Reward finds an item and doesn't generate from the empty authored list.
    item.rewardItems.Add(CurrencyProgressReward::BasicMoneyReward(day));
    return item;
}

}
