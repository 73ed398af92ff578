/*
 * Describes the rules for rewarded adverts and privacy consent to the engine, and answers lookups
 * on them. A place is found by ID through AdsInGameSettings, and its AdInGameData then gives the
 * text for a button's state.
 */
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::AdsRestrictionType) {
    type.values = {{"NoneRestrictions", 0}, {"DelayRestrictions", 1}, {"DayLimitRestrictions", 2}};
}
ENGINE_DESCRIBE_ENUM(App::AdsRewardType) {
    // The numbers are not consecutive: RewardByCode is 10, so a position in this list can't stand
    // for the value.
    type.values = {{"None", 0}, {"ItemID", 1}, {"Currency", 2}, {"Time", 3}, {"RewardByCode", 10}};
}
ENGINE_DESCRIBE(App::AdItemOnStateSettingsItem) {
    ENGINE_FIELD(m_State);
    ENGINE_FIELD(m_TextID);
    ENGINE_FIELD(m_IsTextUpperCase);
    ENGINE_FIELD(m_IsVisibleAdControl);
}
ENGINE_DESCRIBE(App::FreeRewardData) {
    ENGINE_FIELD(m_IsRewardFreeOnStart);
    ENGINE_FIELD(m_IsRewardFreeAfterDelay);
    ENGINE_FIELD(m_RewardFreeDelay);
}
ENGINE_DESCRIBE(App::CurrencyReward) { ENGINE_FIELD(m_Amount); }
ENGINE_DESCRIBE(App::AdInGameData) {
    ENGINE_FIELD(m_IsNotificationEnable);
    ENGINE_FIELD(m_NotifyTextID);
    ENGINE_FIELD(m_AdsRestrictionType);
    ENGINE_FIELD(m_Delay);
    ENGINE_FIELD(m_DailyLimitCount);
    ENGINE_FIELD(m_HasDailyLimitDelayBetweenAds);
    ENGINE_FIELD(m_DailyLimitDelay);
    ENGINE_FIELD(m_IsEnableFreeRewards);
    ENGINE_FIELD(m_MobilePlatformFreeRewards);
    ENGINE_FIELD(m_IsEnableFreeRewardForNoMobilePlatform);
    ENGINE_FIELD(m_NoMobilePlatformFreeRewards);
    ENGINE_FIELD(m_AdsRewardType);
    ENGINE_FIELD(m_CurrencyReward);
    ENGINE_FIELD(m_RewardItemIDs);
    ENGINE_FIELD(m_RewardTime);
    ENGINE_FIELD(m_AdItemOnStateSettingsItems);
}
ENGINE_DESCRIBE(App::RewardedAdsInGameSettingsItem) { ENGINE_FIELD(m_Data); }
// This asset keeps its own list instead of deriving from SettingsAsset, so the list is described
// as a field and not through DescribeItems.
ENGINE_DESCRIBE(App::AdsInGameSettings) { ENGINE_FIELD(m_RewardedAds); }
ENGINE_DESCRIBE(App::PrivacyConsentAdsSettingsItem) {
    ENGINE_FIELD(m_AdsProviderType);
    ENGINE_FIELD(m_MessageID);
}
ENGINE_DESCRIBE(App::PrivacyConsentAdsSettings) {
    ENGINE_FIELD(m_StartDelay);
    ENGINE_FIELD(m_Items);
}
ENGINE_DESCRIBE(App::AdsInGameLocationSettingsItem) {}
ENGINE_DESCRIBE(App::AdsInGameLocationSettings) { DescribeItems(type); }

namespace App {

// Gives a pointer into the list, or null when the state has no record; it must not outlive a
// change to the list.
const AdItemOnStateSettingsItem* AdInGameData::Find(AdItemState state) const {
    return m_AdItemOnStateSettingsItems.Find(
        [&](const AdItemOnStateSettingsItem& item) { return item.State() == state; });
}

// With the default records Reward gives 16109. Waiting gives 0 because its record says so, and a
// state without a record gives 0 too, so callers can't tell these apart.
int AdInGameData::GetTextIDByAdStateItem(AdItemState state) const {
    const auto* item = Find(state);
    return item ? item->TextID() : 0;
}

// A disabled item is passed over even when its ID fits, so an empty result doesn't prove that the
// ID is unknown. The index operator ends up here as well.
engine::Ref<RewardedAdsInGameSettingsItem> AdsInGameSettings::FindItem(std::string_view id) {
    return m_RewardedAds.Find(
        [&](const RewardedAdsInGameSettingsItem& item) { return !item.IsDisabled() && item.ID() == id; });
}

}
