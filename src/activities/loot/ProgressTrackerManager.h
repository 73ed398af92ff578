#pragma once
#include "activities/loot/ProgressTrackerCountDown.h"
#include "engine/core/Map.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class ChallengeSaveEntity;
class ChallengeSettingsItem;
class ProgressTrackerSaveEntity;
enum class ChallengeType : int32_t;

/// Keeps the set of active challenges full, counts their progress, and runs the daily reward.
class ProgressTrackerManager final : public GameplayManager {
    ENGINE_TYPE(ProgressTrackerManager)
public:
    /// Abandons expired challenges, starts new ones where a category is short, and returns the active set.
    static engine::List<std::shared_ptr<ChallengeSaveEntity>> PrepareData(ProgressTrackerSaveEntity& save);
    void AddProgress(ChallengeType type, int amount);
    void RefreshChallenges();
    void InitializeChallengeResetTimer();

    ProgressTrackerCountDown DailyRewardsCountDown;
    int availableDailyReward = 0; ///< the day of the cycle that can be claimed, from 1; 0 for none
    void CheckDailyRewards();
    void ClaimDailyReward();
    void InitializeDailyRewardTimer();

    // For developers
    void AdvanceChallengeExpiryTimes(engine::TimeSpan span);
    void ResetTrackDebug();
    void AdvanceLastDailyRewardTime(engine::TimeSpan span);
    void ResetDailyDebug();

private:
    void OnInitialized() override;
    void OnRun() override;
    void OnDeinitialize() override;
    ProgressTrackerSaveEntity& SaveEntity() const;
    void ResetMessageTimer(ProgressTrackerCountDown& countDown);
    engine::Runlet RefreshChallengesWhenDue();
    void ShowText(const std::string& text);

    engine::Map<ChallengeType, engine::Ref<ChallengeSettingsItem>> Challenges;
    ProgressTrackerCountDown challengeResetCountDown, challengeCompletedMessageCooldown, milestoneReachedCooldown;
};

}
