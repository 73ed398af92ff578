#pragma once
#include "foundation/save/activities/ActivitySaveEntity.h"

namespace App {

/// How far the player is in the calendar of daily rewards.
class DailyRewardsSaveEntity final : public ActivitySaveEntity<DailyRewardsSaveEntity> {
public:
    static constexpr const char* Key = "dailyRewardsSaveEntity";
    static constexpr const char* LastRewardKey = "LastRewardKey";
    static constexpr const char* LastRewardTimeKey = "GetLastRewardTimeKey";
    DailyRewardsSaveEntity(std::string_view parentKey, std::function<void()> savedAction);

    int RewardsCycle = 0;            ///< how often the calendar was gone through
    int LastReward = 0;              ///< how many rewards were claimed
    engine::DateTime LastRewardTime; ///< universal, when the last one was

    /// True when a new pass has begun.
    bool IncrementDailyRewardCycle();
    void IncrementLastReward();
    void SetLastRewardTime(engine::DateTime time) { LastRewardTime = time.ToUniversal(); }
    void SaveLastRewardTime();
    void Dump() override;

private:
    void LoadData() override;
};

}
