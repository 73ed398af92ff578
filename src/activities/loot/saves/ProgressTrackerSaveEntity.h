#pragma once
#include "activities/loot/saves/ChallengeSaveEntities.h"
#include "activities/loot/saves/DailyRewardsSaveEntity.h"

namespace App {

/// The root of the daily reward, the challenge track and every challenge.
class ProgressTrackerSaveEntity final : public CloudSaveEntity<ProgressTrackerSaveEntity> {
public:
    using Challenge = std::shared_ptr<ChallengeSaveEntity>;
    using Challenges = engine::List<Challenge>;
    ProgressTrackerSaveEntity(std::string_view parentKey, std::string_view key,
                              const engine::Ref<IGameConfig>& gameConfig, std::function<void()> savedAction);

    App::DailyRewardsSaveEntity DailyRewardsSaveEntity;
    App::ChallengeTrackSaveEntity ChallengeTrackSaveEntity;
    engine::Map<ChallengeType, Challenges> ChallengeSaveEntities; ///< for each kind one per category, daily first

    Challenges AllChallenges() const;
    bool IsChallengeExpired(const ChallengeSaveEntity& challenge) const;
    /// Draws up to `amount` at random; abandoned ones return to the pool when it runs short.
    Challenges GetInactiveChallengesData(ChallengeDuration duration, int amount);
    Challenge GetInactiveChallengeData(ChallengeDuration duration);
    void Dump() override;

private:
    void CreateChallenges();
    void OnChildSavedAction() { OnNotifyPropertySaved(); }
    engine::List<AbstractSaveEntity*> Children();
    void LoadData() override;
    void SaveData() override;
    void DeleteData() override;
    void OnCloudResolveType_Merge(ProgressTrackerSaveEntity& cloudData) override;
    void OnCloudResolveType_PreferCloud(ProgressTrackerSaveEntity& cloudData) override {
        OnCloudResolveType_Merge(cloudData);
    }
};

}
