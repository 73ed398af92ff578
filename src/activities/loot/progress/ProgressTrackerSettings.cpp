/*
 * Tells the engine which settings fields to keep, and works out what the challenge track gives.
 * RefreshTrackProgressAmounts divides the track's points among its pieces and the Progress methods
 * hand the results out, so it has to run first. A new track draws a reward for each entry of the
 * tier pattern and passes on its ID, by which the reward is found again later. The remaining
 * methods look up currencies, categories and localized texts.
 */
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/records/ChallengeTrackItem.h"

ENGINE_DESCRIBE(App::ProgressTrackRewardItem) {
    ENGINE_FIELD(tier);
    ENGINE_FIELD(reward);
    // Registered by name so that authors can renew the ID after changing the tier or the reward;
    // the setters shown here do not do it.
    type.Operation("RefreshSettingsId", &ProgressTrackRewardItem::RefreshSettingsId);
}
ENGINE_DESCRIBE(App::ProgressTrackRewards) { DescribeItems(type); }
// The points are not described: RefreshTrackProgressAmounts derives them, and they are 0 until
// then.
ENGINE_DESCRIBE(App::ProgressAmountWeight) { ENGINE_FIELD(weight); }
ENGINE_DESCRIBE(App::ChallengeTrackSettingsItem) {
    ENGINE_FIELD(totalTrackProgress);
    ENGINE_FIELD(trackDuration);
    ENGINE_FIELD(startProgressWeight);
    ENGINE_FIELD(middleProgressWeight);
    ENGINE_FIELD(milestoneProgressWeight);
    ENGINE_FIELD(rewardsTierPattern);
    ENGINE_FIELD(trackRewards);
}
ENGINE_DESCRIBE(App::ProgressTracker::CurrencySettingsItem) {
    ENGINE_FIELD(currencyType);
    ENGINE_FIELD(titleID);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(blueprintReference);
    ENGINE_FIELD(transformSetting);
    ENGINE_FIELD(spriteReferece);
    ENGINE_FIELD(previewSettings);
}
ENGINE_DESCRIBE(App::ProgressTracker::CurrencySettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::CategorySettingsItem) { ENGINE_FIELD(nameId); }
ENGINE_DESCRIBE(App::ProgressTrackerCategorySettingsItem) { ENGINE_FIELD(panelType); }
ENGINE_DESCRIBE(App::ChallengeCategorySettingsItem) {
    ENGINE_FIELD(challengeDuration);
    ENGINE_FIELD(maxActive);
    ENGINE_FIELD(activeDuration);
}
ENGINE_DESCRIBE(App::AchievementCategorySettingsItem) { ENGINE_FIELD(achievementsGroup); }
ENGINE_DESCRIBE(App::ProgressTrackerSettings) {
    ENGINE_FIELD(progressTrackerSubViews);
    ENGINE_FIELD(normalSprite);
    ENGINE_FIELD(claimableSprite);
    ENGINE_FIELD(rewardClaimedMessage);
    ENGINE_FIELD(currencySettings);
    ENGINE_FIELD(dailyRewardAvailableMessage);
    ENGINE_FIELD(abandonChallengeCooldownDuration);
    ENGINE_FIELD(challengeCompletedMessage);
    ENGINE_FIELD(milestoneReachedMessage);
    ENGINE_FIELD(challengeCategories);
    ENGINE_FIELD(challengeTrack);
    ENGINE_FIELD(achievementCategories);
}
ENGINE_DESCRIBE(App::ChallengeControlItemSettings) {
    ENGINE_FIELD(expiryMessageId);
    ENGINE_FIELD(challengeCompleteMessageId);
    ENGINE_FIELD(claimMessageId);
    ENGINE_FIELD(abandonMessageId);
    ENGINE_FIELD(claimableColor);
    ENGINE_FIELD(defaultColor);
}

namespace App {

void ProgressTrackRewardItem::RefreshSettingsId() {
    // Tier 2 and a settings ID of "gold" give "2.gold". Saved tracks store these IDs, so after a
    // change the old one is not found any more and LoadMilestones draws another reward for that
    // place.
    SetID(engine::FormatFixed("{0}.{1}", tier, Reward()->SettingsId()));
}

engine::Ref<ProgressTrackRewardItem> ProgressTrackRewards::GetRandomReward(int tier, bool casinoMoneyAllowed) {
    engine::List<engine::Ref<ProgressTrackRewardItem>> candidates;
    for (ProgressTrackRewardItem& item : items) {
        if (item.tier != tier || !item.NotDisabled()) continue;
        // Null for a reward that is not a currency; such a reward passes the casino test below.
        const auto currency = item.Reward()->SettingsItem().As<ProgressTracker::CurrencySettingsItem>();
        if (casinoMoneyAllowed || !currency || !IsCasinoMoney(currency->CurrencyType())) candidates.Add(&item);
    }
    // An empty list has no index to draw, so it is answered before Range is called.
    if (candidates.IsEmpty()) return {};
    return candidates[size_t(engine::Random::Range(0, candidates.Count()))];
}

std::shared_ptr<ChallengeTrackItem> ChallengeTrackSettingsItem::StartProgress() const {
    return std::make_shared<ChallengeTrackItem>(startProgressWeight.progress);
}

std::shared_ptr<ChallengeTrackItem> ChallengeTrackSettingsItem::MiddleProgress() const {
    return std::make_shared<ChallengeTrackItem>(middleProgressWeight.progress);
}

// With a total of 100, three milestones and all weights 1, the weights add up to 7 and a piece
// gets floor(100 / 7) = 14 points. The start then gets 100 - 3 * 28 = 16. If the weights add up to
// 0, the other pieces get nothing and the start takes the whole total, without a division by zero.
void ChallengeTrackSettingsItem::RefreshTrackProgressAmounts() {
    const int milestones = rewardsTierPattern.Count();
    const float all =
        startProgressWeight.weight + (middleProgressWeight.weight + milestoneProgressWeight.weight) * float(milestones);
    const auto part = [&](float weight) {
        return all > 0 ? int(std::floor(weight / all * float(totalTrackProgress))) : 0;
    };
    middleProgressWeight.progress = part(middleProgressWeight.weight);
    milestoneProgressWeight.progress = part(milestoneProgressWeight.weight);
    // The start takes the rounding remainder, so that all pieces add up to the total.
    startProgressWeight.progress =
        totalTrackProgress - milestones * (middleProgressWeight.progress + milestoneProgressWeight.progress);
}

engine::List<std::string> ChallengeTrackSettingsItem::GenerateNewTrackRewards(bool casinoMoneyAllowed) const {
    engine::List<std::string> ids;
    // The milestones draw independently, so one reward can come up several times. An entry is
    // added even where no reward was found, which keeps index i of the list on milestone i.
    for (int i = 0; i < rewardsTierPattern.Count(); ++i) ids.Add(GetRandomTrackRewardId(i, casinoMoneyAllowed));
    return ids;
}

std::string ChallengeTrackSettingsItem::GetRandomTrackRewardId(int index, bool casinoMoneyAllowed) const {
    // The index must lie within rewardsTierPattern; it is not checked here.
    const auto reward = trackRewards->GetRandomReward(rewardsTierPattern[size_t(index)], casinoMoneyAllowed);
    return reward ? reward->ID() : "";
}

// LoadMilestones takes a null result as the sign that a saved ID is no longer in the settings.
engine::Ref<ProgressTrackRewardItem> ChallengeTrackSettingsItem::GetProgressTrackRewardItem(std::string_view id) const {
    return trackRewards->Find(id);
}

// The text is looked up at each call and not stored, as with the messages below.
const std::string& ProgressTracker::CurrencySettingsItem::Title() const {
    return LocalizationManager::GetLocalizedText(titleID);
}

const std::string& ProgressTrackerSettings::PrizeClaimedMessage() const {
    return LocalizationManager::GetLocalizedText(rewardClaimedMessage);
}
const std::string& ProgressTrackerSettings::DailyRewardAvailableMessage() const {
    return LocalizationManager::GetLocalizedText(dailyRewardAvailableMessage);
}
const std::string& ProgressTrackerSettings::ChallengeCompletedMessage() const {
    return LocalizationManager::GetLocalizedText(challengeCompletedMessage);
}
const std::string& ProgressTrackerSettings::MilestoneReachedMessage() const {
    return LocalizationManager::GetLocalizedText(milestoneReachedMessage);
}

engine::Ref<ProgressTracker::CurrencySettingsItem>
ProgressTrackerSettings::GetCurrencySettings(CurrencyType currencyType) const {
    // Without a currency asset the answer is null, just as for a type that no entry has.
    if (!currencySettings) return {};
    return currencySettings->Items().Find(
        [&](const ProgressTracker::CurrencySettingsItem& item) { return item.CurrencyType() == currencyType; });
}

engine::Ref<ProgressTracker::CurrencySettingsItem>
ProgressTrackerSettings::GetCurrencySettings(std::string_view id) const {
    return currencySettings ? currencySettings->Find(id) : nullptr;
}

int ProgressTrackerSettings::GetChallengeCategoryDuration(ChallengeDuration duration) const {
    // The challengeDuration is just the key to match here; the length in seconds comes from
    // activeDuration.
    const auto* category = challengeCategories.Find(
        [&](const ChallengeCategorySettingsItem& item) { return item.challengeDuration == duration; });
    return category ? category->activeDuration.TotalSeconds() : 0;
}

}
