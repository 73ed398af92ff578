#pragma once
#include "activities/loot/ProgressRewards.h"
#include "foundation/records/BoringContract.h"
#include "foundation/services/achievements/AchievementsShownGroup.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"

namespace App {

enum class PanelType : int32_t;
class ChallengeTrackItem;

/// A milestone reward that may be drawn.
class ProgressTrackRewardItem final : public SettingsItem {
    ENGINE_TYPE(ProgressTrackRewardItem)
public:
    APP_SETTING(int, tier, Tier)
    mutable RewardsHelper reward;

    /// A new one each time.
    std::shared_ptr<ProgressRewardItem> Reward() const { return reward.NewProgressRewardItem(false, true); }
    bool NotDisabled() const { return !IsDisabled() && !Reward()->IsDisabled(); }
    /// For authors: the ID is made of the tier and what it gives.
    void RefreshSettingsId();
};

/// What the milestones of the challenge track can give.
class ProgressTrackRewards final : public SettingsAsset<ProgressTrackRewardItem> {
    ENGINE_TYPE(ProgressTrackRewards)
public:
    /// Any usable one of that tier; nothing when there is none.
    engine::Ref<ProgressTrackRewardItem> GetRandomReward(int tier, bool casinoMoneyAllowed);
};

/// How much of the challenge track one kind of piece takes.
struct ProgressAmountWeight {
    ENGINE_RECORD(ProgressAmountWeight)
    float weight = 0;
    int progress = 0; ///< points, worked out from all weights
};

/// The road that claimed challenges fill: a start, then a middle piece and a milestone for each reward.
struct ChallengeTrackSettingsItem {
    ENGINE_RECORD(ChallengeTrackSettingsItem)
    APP_SETTING(int, totalTrackProgress, TotalTrackProgress) ///< points that complete it
    APP_SETTING(BoringContract, trackDuration, TrackDuration)
    ProgressAmountWeight startProgressWeight, middleProgressWeight, milestoneProgressWeight;
    engine::List<int> rewardsTierPattern; ///< one tier for each milestone
    engine::Held<ProgressTrackRewards> trackRewards;

    std::shared_ptr<ChallengeTrackItem> StartProgress() const;
    std::shared_ptr<ChallengeTrackItem> MiddleProgress() const;
    int MilestoneProgress() const { return milestoneProgressWeight.progress; }
    void RefreshTrackProgressAmounts();
    /// One ID for each milestone; an empty one where no reward can be given.
    engine::List<std::string> GenerateNewTrackRewards(bool casinoMoneyAllowed) const;
    std::string GetRandomTrackRewardId(int index, bool casinoMoneyAllowed) const;
    engine::Ref<ProgressTrackRewardItem> GetProgressTrackRewardItem(std::string_view id) const;
};

namespace ProgressTracker {

/// A currency that rewards can pay.
class CurrencySettingsItem final : public SettingsItem, public IKeyloadSettingsItem, public IPreviewSettings {
    ENGINE_TYPE(CurrencySettingsItem)
public:
    APP_SETTING(App::CurrencyType, currencyType, CurrencyType)
    int titleID = 0; ///< text
    APP_SETTING(engine::Held<engine::Sprite>, icon, Icon)
    engine::AssetLink<engine::Blueprint> blueprintReference;
    APP_SETTING(App::TransformSetting, transformSetting, TransformSetting)
    engine::AssetLink<engine::Sprite> spriteReferece;
    App::PreviewSettings previewSettings;

    const std::string& Title() const;
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return blueprintReference; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return spriteReferece; }
    const App::PreviewSettings& PreviewSettings() const override { return previewSettings; }
};

class CurrencySettings final : public SettingsAsset<CurrencySettingsItem> {
    ENGINE_TYPE(CurrencySettings)
};

}

struct CategorySettingsItem {
    ENGINE_RECORD(CategorySettingsItem)
    int nameId = 0; ///< text of its button
};
struct ProgressTrackerCategorySettingsItem : CategorySettingsItem {
    ENGINE_RECORD(ProgressTrackerCategorySettingsItem)
    PanelType panelType{}; ///< opened inside the tracker
};
struct ChallengeCategorySettingsItem : CategorySettingsItem {
    ENGINE_RECORD(ChallengeCategorySettingsItem)
    ChallengeDuration challengeDuration = ChallengeDuration::Daily;
    int maxActive = 0;             ///< challenges at once
    BoringContract activeDuration; ///< then there are new ones
};
struct AchievementCategorySettingsItem : CategorySettingsItem {
    ENGINE_RECORD(AchievementCategorySettingsItem)
    AchievementsShownGroup achievementsGroup = AchievementsShownGroup::All;
};

/// The screens of daily rewards, challenges and achievements.
class ProgressTrackerSettings final : public engine::Asset {
    ENGINE_TYPE(ProgressTrackerSettings)
public:
    APP_SETTING(engine::List<ProgressTrackerCategorySettingsItem>, progressTrackerSubViews, ProgressTrackerSubViews)
    APP_SETTING(engine::Held<engine::Sprite>, normalSprite, NormalSprite) ///< a reward's tile
    APP_SETTING(engine::Held<engine::Sprite>, claimableSprite, ClaimableSprite)
    int rewardClaimedMessage = 11841; ///< texts
    engine::Held<ProgressTracker::CurrencySettings> currencySettings;
    int dailyRewardAvailableMessage = 11831;
    /// Until the place has a new challenge.
    APP_SETTING(BoringContract, abandonChallengeCooldownDuration, AbandonChallengeCooldownDuration)
    int challengeCompletedMessage = 11832;
    int milestoneReachedMessage = 11833;
    APP_SETTING(engine::List<ChallengeCategorySettingsItem>, challengeCategories, ChallengeCategories)
    ChallengeTrackSettingsItem challengeTrack;
    APP_SETTING(engine::List<AchievementCategorySettingsItem>, achievementCategories, AchievementCategories)

    const std::string& PrizeClaimedMessage() const;
    const std::string& DailyRewardAvailableMessage() const;
    const std::string& ChallengeCompletedMessage() const;
    const std::string& MilestoneReachedMessage() const;
    ChallengeTrackSettingsItem& ChallengeTrack() { return challengeTrack; }
    engine::Ref<ProgressTracker::CurrencySettings> CurrencySettings() const { return currencySettings; }
    engine::Ref<ProgressTracker::CurrencySettingsItem> GetCurrencySettings(CurrencyType currencyType) const;
    engine::Ref<ProgressTracker::CurrencySettingsItem> GetCurrencySettings(std::string_view id) const;
    /// Seconds; 0 when there is no such category.
    int GetChallengeCategoryDuration(ChallengeDuration duration) const;
};

/// The look of a challenge's row.
class ChallengeControlItemSettings final : public engine::Asset {
    ENGINE_TYPE(ChallengeControlItemSettings)
public:
    APP_SETTING(int, expiryMessageId, ExpiryMessageId, 11882) ///< texts
    APP_SETTING(int, challengeCompleteMessageId, ChallengeCompleteMessageId, 11884)
    APP_SETTING(int, claimMessageId, ClaimMessageId, 11885)
    APP_SETTING(int, abandonMessageId, AbandonMessageId, 11886)
    APP_SETTING(engine::Color, claimableColor, ClaimableColor)
    APP_SETTING(engine::Color, defaultColor, DefaultColor)
};

}
