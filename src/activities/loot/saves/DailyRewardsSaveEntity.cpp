#include "activities/loot/saves/DailyRewardsSaveEntity.h"
#include "activities/loot/progress/DailyRewardsSettings.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/time/DateTimeService.h"

namespace App {

using engine::DateTime;

static constexpr const char* TimeForm = "MM/dd/yyyy HH:mm:ss";

bool DailyRewardsSaveEntity::IncrementDailyRewardCycle() {
    const auto settings = SettingsManager::DailyRewardsSettings();
    const int days = settings ? settings->items.Count() : 0, cycle = days ? LastReward / days : 0;
    return std::exchange(RewardsCycle, std::max(RewardsCycle, cycle)) < cycle;
}

void DailyRewardsSaveEntity::IncrementLastReward() {
    ++LastReward;
    LastRewardTime = DateTimeService::UtcNow();
}

void DailyRewardsSaveEntity::LoadData() {
    LastReward = std::max(0, GetInt(LastRewardKey));
    // The text has no zone and is universal, wherever the player has travelled since.
    LastRewardTime = DateTime::Read(GetString(LastRewardTimeKey)).value_or(DateTimeService::UtcNow());
    if (LastRewardTime.clock == DateTime::Clock::Unknown) LastRewardTime.clock = DateTime::Clock::Universal;
    LastRewardTime = LastRewardTime.ToUniversal();
    RewardsCycle = 0;
    IncrementDailyRewardCycle();
}

void DailyRewardsSaveEntity::SaveData() {
    SaveParam(LastRewardKey, LastReward);
    SaveLastRewardTime();
}

void DailyRewardsSaveEntity::SaveLastRewardTime() {
    SaveParam(LastRewardTimeKey, LastRewardTime.ToText(TimeForm, engine::Culture::Fixed));
}

void DailyRewardsSaveEntity::DeleteData() {
    DeleteParam(LastRewardKey);
    DeleteParam(LastRewardTimeKey);
}

void DailyRewardsSaveEntity::Dump() {
    engine::Log::Error("Entity Key: {0} Last Reward: {1} |***| LastRewardTime: {2} |***| Reward Cycle: {3}", EntityKey,
                       GetInt(LastRewardKey), GetString(LastRewardTimeKey), RewardsCycle);
}

void DailyRewardsSaveEntity::OnCloudResolveType_Merge(DailyRewardsSaveEntity& cloudData) {
    LastReward = MergeHelper::MergeValue(LastReward, cloudData.LastReward, CloudInfoData);
    LastRewardTime = MergeHelper::MergeValue(LastRewardTime, cloudData.LastRewardTime, CloudInfoData);
}

}
