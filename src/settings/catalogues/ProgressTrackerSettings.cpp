/*
 * Describes the progress tracker's settings and computes the challenge track from them.
 * RefreshTrackProgressAmounts splits the track's total into start, middle and milestone amounts by
 * weight, and StartProgress and MiddleProgress build track items from those amounts, so the
 * refresh has to come first. Rewards are drawn at random by tier, passed on as IDs, and turned
 * back into items with GetProgressTrackRewardItem. ProgressTrackerSettings adds localized messages
 * and lookups for currencies and challenge durations.
 */
#include "settings/catalogues/ProgressTrackerSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "engine/scene/Blueprint.h"
#include "gui/minigames/progress/ChallengeTrackItem.h"

ENGINE_DESCRIBE(App::ProgressTrackRewardItem) {
    type.Field("tier", &ProgressTrackRewardItem::tier);
    type.Field("reward", &ProgressTrackRewardItem::reward);
    // Registers the method as an operation next to the fields, because the ID is derived from them
    // and has to be rebuilt when they change.
    type.Operation("RefreshSettingsId", &ProgressTrackRewardItem::RefreshSettingsId);
}
ENGINE_DESCRIBE(App::ProgressTrackRewards) { DescribeItems(type); }
// Only weight is described. The progress amount beside it is derived by
// RefreshTrackProgressAmounts and does not come from the settings.
ENGINE_DESCRIBE(App::ProgressAmountWeight) { type.Field("weight", &ProgressAmountWeight::weight); }
ENGINE_DESCRIBE(App::ChallengeTrackSettingsItem) {
    type.Field("totalTrackProgress", &ChallengeTrackSettingsItem::totalTrackProgress);
    type.Field("trackDuration", &ChallengeTrackSettingsItem::trackDuration);
    type.Field("startProgressWeight", &ChallengeTrackSettingsItem::startProgressWeight);
    type.Field("middleProgressWeight", &ChallengeTrackSettingsItem::middleProgressWeight);
    type.Field("milestoneProgressWeight", &ChallengeTrackSettingsItem::milestoneProgressWeight);
    // Lists one reward tier per milestone, so its length also sets the number of milestones on the
    // track.
    type.Field("rewardsTierPattern", &ChallengeTrackSettingsItem::rewardsTierPattern);
    type.Field("trackRewards", &ChallengeTrackSettingsItem::trackRewards);
}
ENGINE_DESCRIBE(App::ProgressTracker::CurrencySettingsItem) {
    type.Field("currencyType", &CurrencySettingsItem::currencyType);
    type.Field("titleID", &CurrencySettingsItem::titleID);
    type.Field("icon", &CurrencySettingsItem::icon);
    type.Field("blueprintReference", &CurrencySettingsItem::blueprintReference);
    type.Field("transformSetting", &CurrencySettingsItem::transformSetting);
    type.Field("spriteReferece", &CurrencySettingsItem::spriteReferece);
    type.Field("previewSettings", &CurrencySettingsItem::previewSettings);
}
ENGINE_DESCRIBE(App::ProgressTracker::CurrencySettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::CategorySettingsItem) { type.Field("nameId", &CategorySettingsItem::nameId); }
ENGINE_DESCRIBE(App::ProgressTrackerCategorySettingsItem) { type.Field("panelType", &ProgressTrackerCategorySettingsItem::panelType); }
ENGINE_DESCRIBE(App::ChallengeCategorySettingsItem) {
    type.Field("challengeDuration", &ChallengeCategorySettingsItem::challengeDuration);
    type.Field("maxActive", &ChallengeCategorySettingsItem::maxActive);
    type.Field("activeDuration", &ChallengeCategorySettingsItem::activeDuration);
}
ENGINE_DESCRIBE(App::AchievementCategorySettingsItem) { type.Field("achievementsGroup", &AchievementCategorySettingsItem::achievementsGroup); }
ENGINE_DESCRIBE(App::ProgressTrackerSettings) {
    type.Field("progressTrackerSubViews", &ProgressTrackerSettings::progressTrackerSubViews);
    type.Field("normalSprite", &ProgressTrackerSettings::normalSprite);
    type.Field("claimableSprite", &ProgressTrackerSettings::claimableSprite);
    type.Field("rewardClaimedMessage", &ProgressTrackerSettings::rewardClaimedMessage);
    type.Field("currencySettings", &ProgressTrackerSettings::currencySettings);
    type.Field("dailyRewardAvailableMessage", &ProgressTrackerSettings::dailyRewardAvailableMessage);
    type.Field("abandonChallengeCooldownDuration", &ProgressTrackerSettings::abandonChallengeCooldownDuration);
    type.Field("challengeCompletedMessage", &ProgressTrackerSettings::challengeCompletedMessage);
    type.Field("milestoneReachedMessage", &ProgressTrackerSettings::milestoneReachedMessage);
    type.Field("challengeCategories", &ProgressTrackerSettings::challengeCategories);
    type.Field("challengeTrack", &ProgressTrackerSettings::challengeTrack);
    type.Field("achievementCategories", &ProgressTrackerSettings::achievementCategories);
}
ENGINE_DESCRIBE(App::ChallengeControlItemSettings) {
    type.Field("expiryMessageId", &ChallengeControlItemSettings::expiryMessageId);
    type.Field("challengeCompleteMessageId", &ChallengeControlItemSettings::challengeCompleteMessageId);
    type.Field("claimMessageId", &ChallengeControlItemSettings::claimMessageId);
    type.Field("abandonMessageId", &ChallengeControlItemSettings::abandonMessageId);
    type.Field("claimableColor", &ChallengeControlItemSettings::claimableColor);
    type.Field("defaultColor", &ChallengeControlItemSettings::defaultColor);
}

namespace App {

// Joins tier and settings ID, so tier 2 with a reward "gold" becomes "2.gold". The ID goes stale
// if the tier or reward changes without this call, and after it IDs handed out earlier no longer
// find the item.
void ProgressTrackRewardItem::RefreshSettingsId() { SetID(engine::FormatFixed("{0}.{1}", tier, Reward()->SettingsId())); }

// Gathers the enabled rewards of the tier and picks one of them. The result refers to the item in
// this catalogue, or is empty if nothing qualifies.
engine::Ref<ProgressTrackRewardItem> ProgressTrackRewards::GetRandomReward(int tier, bool casinoMoneyAllowed) {
    engine::List<engine::Ref<ProgressTrackRewardItem>> candidates;
    for (ProgressTrackRewardItem& item : items) {
        if (item.tier != tier || !item.NotDisabled()) continue;
        // Null when the reward is not a currency. Such rewards pass the test below even if casino
        // money is not allowed.
        const auto currency = item.Reward()->SettingsItem().As<ProgressTracker::CurrencySettingsItem>();
        if (casinoMoneyAllowed || !currency || !IsCasinoMoney(currency->CurrencyType())) candidates.Add(&item);
    }
    // Has to come before the draw, as there is no valid index into an empty list.
    if (candidates.IsEmpty()) return {};
    // Count() as the upper bound relies on Range leaving out its upper end: three candidates need
    // an index of 0, 1 or 2.
    return candidates[size_t(engine::Random::Range(0, candidates.Count()))];
}

// Creates a new item on each call from the amount computed by RefreshTrackProgressAmounts, so it
// reflects the weights as they were at the last refresh.
std::shared_ptr<ChallengeTrackItem> ChallengeTrackSettingsItem::StartProgress() const {
    return std::make_shared<ChallengeTrackItem>(startProgressWeight.progress);
}

// The middle amount is the same for every milestone, so no index is needed.
std::shared_ptr<ChallengeTrackItem> ChallengeTrackSettingsItem::MiddleProgress() const {
    return std::make_shared<ChallengeTrackItem>(middleProgressWeight.progress);
}

// Call again after changing the total, a weight or the tier pattern. With a total of 100, four
// milestones and weights of 1, 1 and 2 for start, middle and milestone, the weights sum to 1 + 3 *
// 4 = 13. Middle gets floor(7.69) = 7, a milestone gets floor(15.38) = 15, and the start gets 100
// - 4 * 22 = 12.
void ChallengeTrackSettingsItem::RefreshTrackProgressAmounts() {
    const int milestones = rewardsTierPattern.Count();
    // The start counts once, while middle and milestone occur once per milestone.
    const float all = startProgressWeight.weight + (middleProgressWeight.weight + milestoneProgressWeight.weight) * float(milestones);
    // Weights that sum to zero would divide by zero, so the parts are 0 then and the whole total
    // falls to the start. Rounding down keeps the parts from adding up to more than the total.
    const auto part = [&](float weight) { return all > 0 ? int(std::floor(weight / all * float(totalTrackProgress))) : 0; };
    middleProgressWeight.progress = part(middleProgressWeight.weight);
    milestoneProgressWeight.progress = part(milestoneProgressWeight.weight);
    // What rounding leaves over lies at the start, so that all pieces make up the whole.
    startProgressWeight.progress = totalTrackProgress - milestones * (middleProgressWeight.progress + milestoneProgressWeight.progress);
}

// Returns one ID per milestone in pattern order. The draws are independent, so milestones of the
// same tier can get the same reward.
engine::List<std::string> ChallengeTrackSettingsItem::GenerateNewTrackRewards(bool casinoMoneyAllowed) const {
    engine::List<std::string> ids;
    for (int i = 0; i < rewardsTierPattern.Count(); ++i) ids.Add(GetRandomTrackRewardId(i, casinoMoneyAllowed));
    return ids;
}

// The index is a milestone's position in rewardsTierPattern and must lie within it; the tier to
// draw from is the value stored there.
std::string ChallengeTrackSettingsItem::GetRandomTrackRewardId(int index, bool casinoMoneyAllowed) const {
    const auto reward = trackRewards->GetRandomReward(rewardsTierPattern[size_t(index)], casinoMoneyAllowed);
    // An empty string marks a milestone without a suitable reward. It keeps its place in the list,
    // so later IDs still line up with their milestones.
    return reward ? reward->ID() : "";
}

// The way back from an ID made by GenerateNewTrackRewards to its item. The ID is matched against
// the current catalogue.
engine::Ref<ProgressTrackRewardItem> ChallengeTrackSettingsItem::GetProgressTrackRewardItem(std::string_view id) const { return trackRewards->Find(id); }

const std::string& ProgressTracker::CurrencySettingsItem::Title() const { return LocalizationManager::GetLocalizedText(titleID); }

// The message fields hold localization IDs. This getter and the three below look the text up on
// each call and keep no copy, so they follow the text LocalizationManager currently gives.
const std::string& ProgressTrackerSettings::PrizeClaimedMessage() const { return LocalizationManager::GetLocalizedText(rewardClaimedMessage); }
const std::string& ProgressTrackerSettings::DailyRewardAvailableMessage() const { return LocalizationManager::GetLocalizedText(dailyRewardAvailableMessage); }
const std::string& ProgressTrackerSettings::ChallengeCompletedMessage() const { return LocalizationManager::GetLocalizedText(challengeCompletedMessage); }
const std::string& ProgressTrackerSettings::MilestoneReachedMessage() const { return LocalizationManager::GetLocalizedText(milestoneReachedMessage); }

// Empty both when no currency catalogue is set and when it has no entry for the type, so callers
// cannot tell the two apart.
engine::Ref<ProgressTracker::CurrencySettingsItem> ProgressTrackerSettings::GetCurrencySettings(CurrencyType currencyType) const {
    if (!currencySettings) return {};
    return currencySettings->Items().Find([&](const ProgressTracker::CurrencySettingsItem& item) { return item.CurrencyType() == currencyType; });
}

// Looks up by the catalogue's item ID instead of the currency type, and is empty in the same two
// cases.
engine::Ref<ProgressTracker::CurrencySettingsItem> ProgressTrackerSettings::GetCurrencySettings(std::string_view id) const {
    return currencySettings ? currencySettings->Find(id) : nullptr;
}

// Returns whole seconds of the category's activeDuration, so one day gives 86400. A missing
// category gives 0, the same as a category whose duration is zero.
int ProgressTrackerSettings::GetChallengeCategoryDuration(ChallengeDuration duration) const {
    const auto* category = challengeCategories.Find([&](const ChallengeCategorySettingsItem& item) { return item.challengeDuration == duration; });
    return category ? category->activeDuration.TotalSeconds() : 0;
}

}
