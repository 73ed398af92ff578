/*
 * Counts the claimed daily rewards and remembers when the last one was claimed, deriving from the
 * count how many whole passes through the calendar are complete. The count and the time are stored
 * parameters, while the cycle is worked out again on each load from the number of days in the
 * settings.
 */
#include "activities/loot/saves/DailyRewardsSaveEntity.h"
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/time/DateTimeService.h"

namespace App {

DailyRewardsSaveEntity::DailyRewardsSaveEntity(std::string_view parentKey, std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, Key, std::move(savedAction)) {
    Keep(LastRewardKey, &DailyRewardsSaveEntity::LastReward);
    Keep(LastRewardTimeKey, &DailyRewardsSaveEntity::LastRewardTime, TimeEncoding::InvariantGeneral,
         &DateTimeService::UtcNow);
}

bool DailyRewardsSaveEntity::IncrementDailyRewardCycle() {
    const auto settings = SettingsManager::DailyRewardsSettings();
    const int days = settings ? settings->items.Count() : 0, cycle = days ? LastReward / days : 0;
    // Whole division counts finished passes: with 7 days, 13 rewards give 1 and 14 give 2; no
    // settings or no days give 0. The kept cycle never drops here, so going from 1 to 2 returns
    // true once and the next call returns false.
    return std::exchange(RewardsCycle, std::max(RewardsCycle, cycle)) < cycle;
}

void DailyRewardsSaveEntity::IncrementLastReward() {
    ++LastReward;
    LastRewardTime = DateTimeService::UtcNow();
}

void DailyRewardsSaveEntity::LoadData() {
    ActivitySaveEntity::LoadData();
    LastReward = std::max(0, LastReward);
    // Cleared first because the increment below only raises the cycle, and a higher value from
    // before this load would survive.
    RewardsCycle = 0;
    IncrementDailyRewardCycle();
}

void DailyRewardsSaveEntity::SaveLastRewardTime() {
    SaveParam(LastRewardTimeKey, TimeText::Write(LastRewardTime, TimeEncoding::InvariantGeneral));
}

void DailyRewardsSaveEntity::Dump() {
    engine::Log::Error("Entity Key: {0} Last Reward: {1} |***| LastRewardTime: {2} |***| Reward Cycle: {3}", EntityKey,
                       GetInt(LastRewardKey), GetString(LastRewardTimeKey), RewardsCycle);
}

}
