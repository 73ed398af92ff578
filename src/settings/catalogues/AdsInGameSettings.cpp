/*
 * Describes the rewarded ads, their limits and rewards, and the privacy consent messages, and
 * holds the look-ups on that data. A caller finds a rewarded ad by id and then asks its
 * AdInGameData for the text that belongs to a given ad state. Both look-ups are linear searches in
 * which the first match wins.
 */
#include "settings/catalogues/AdsInGameSettings.h"
#include "engine/core/Describe.h"

// Selects by value between no restriction, a delay and a daily limit; the data for the last two
// sits side by side in AdInGameData.
ENGINE_DESCRIBE_ENUM(App::AdsRestrictionType) { type.values = {{"NoneRestrictions", 0}, {"DelayRestrictions", 1}, {"DayLimitRestrictions", 2}}; }
// RewardByCode is 10, not 4, so the values are not contiguous and cannot serve as positions in a
// table.
ENGINE_DESCRIBE_ENUM(App::AdsRewardType) { type.values = {{"None", 0}, {"ItemID", 1}, {"Currency", 2}, {"Time", 3}, {"RewardByCode", 10}}; }
ENGINE_DESCRIBE(App::AdItemOnStateSettingsItem) {
    type.Field("m_State", &AdItemOnStateSettingsItem::m_State);
    type.Field("m_TextID", &AdItemOnStateSettingsItem::m_TextID);
    type.Field("m_IsTextUpperCase", &AdItemOnStateSettingsItem::m_IsTextUpperCase);
    type.Field("m_IsVisibleAdControl", &AdItemOnStateSettingsItem::m_IsVisibleAdControl);
}
ENGINE_DESCRIBE(App::FreeRewardData) {
    type.Field("m_IsRewardFreeOnStart", &FreeRewardData::m_IsRewardFreeOnStart);
    type.Field("m_IsRewardFreeAfterDelay", &FreeRewardData::m_IsRewardFreeAfterDelay);
    type.Field("m_RewardFreeDelay", &FreeRewardData::m_RewardFreeDelay);
}
// The amount is the one field registered for this reward.
ENGINE_DESCRIBE(App::CurrencyReward) { type.Field("m_Amount", &CurrencyReward::m_Amount); }
ENGINE_DESCRIBE(App::AdInGameData) {
    type.Field("m_IsNotificationEnable", &AdInGameData::m_IsNotificationEnable);
    type.Field("m_NotifyTextID", &AdInGameData::m_NotifyTextID);
    type.Field("m_AdsRestrictionType", &AdInGameData::m_AdsRestrictionType);
    type.Field("m_Delay", &AdInGameData::m_Delay);
    type.Field("m_DailyLimitCount", &AdInGameData::m_DailyLimitCount);
    type.Field("m_HasDailyLimitDelayBetweenAds", &AdInGameData::m_HasDailyLimitDelayBetweenAds);
    type.Field("m_DailyLimitDelay", &AdInGameData::m_DailyLimitDelay);
    type.Field("m_IsEnableFreeRewards", &AdInGameData::m_IsEnableFreeRewards);
    // Free rewards are held twice, for mobile and for other platforms. The second set has an
    // enable flag of its own, next to the general m_IsEnableFreeRewards.
    type.Field("m_MobilePlatformFreeRewards", &AdInGameData::m_MobilePlatformFreeRewards);
    type.Field("m_IsEnableFreeRewardForNoMobilePlatform", &AdInGameData::m_IsEnableFreeRewardForNoMobilePlatform);
    type.Field("m_NoMobilePlatformFreeRewards", &AdInGameData::m_NoMobilePlatformFreeRewards);
    type.Field("m_AdsRewardType", &AdInGameData::m_AdsRewardType);
    // Currency, item ids and time are stored next to each other, whichever reward type is set.
    type.Field("m_CurrencyReward", &AdInGameData::m_CurrencyReward);
    type.Field("m_RewardItemIDs", &AdInGameData::m_RewardItemIDs);
    type.Field("m_RewardTime", &AdInGameData::m_RewardTime);
    type.Field("m_AdItemOnStateSettingsItems", &AdInGameData::m_AdItemOnStateSettingsItems);
}
ENGINE_DESCRIBE(App::RewardedAdsInGameSettingsItem) { type.Field("m_Data", &RewardedAdsInGameSettingsItem::m_Data); }
ENGINE_DESCRIBE(App::AdsInGameSettings) { type.Field("m_RewardedAds", &AdsInGameSettings::m_RewardedAds); }
ENGINE_DESCRIBE(App::PrivacyConsentAdsSettingsItem) {
    type.Field("m_AdsProviderType", &PrivacyConsentAdsSettingsItem::m_AdsProviderType);
    type.Field("m_MessageID", &PrivacyConsentAdsSettingsItem::m_MessageID);
}
ENGINE_DESCRIBE(App::PrivacyConsentAdsSettings) {
    type.Field("m_StartDelay", &PrivacyConsentAdsSettings::m_StartDelay);
    type.Field("m_Items", &PrivacyConsentAdsSettings::m_Items);
}
// Registered without fields of its own, so that the type is still described for the catalogue that
// follows.
ENGINE_DESCRIBE(App::AdsInGameLocationSettingsItem) {}
ENGINE_DESCRIBE(App::AdsInGameLocationSettings) { DescribeItems(type); }

namespace App {

// Gives null if no entry has the state. The pointer leads into the list itself, so it must not
// outlive a change to that list.
const AdItemOnStateSettingsItem* AdInGameData::Find(AdItemState state) const {
    return m_AdItemOnStateSettingsItems.Find([&](const AdItemOnStateSettingsItem& item) { return item.State() == state; });
}

// Gives 0 for a state without an entry, which a caller cannot tell from an entry whose text id is
// 0.
int AdInGameData::GetTextIDByAdStateItem(AdItemState state) const {
    const auto* item = Find(state);
    return item ? item->TextID() : 0;
}

// A disabled ad is passed over during the search, so it looks the same as an unknown id, and an
// enabled ad further on with the same id can still be found.
engine::Ref<RewardedAdsInGameSettingsItem> AdsInGameSettings::FindItem(std::string_view id) {
    return m_RewardedAds.Find([&](const RewardedAdsInGameSettingsItem& item) { return !item.IsDisabled() && item.ID() == id; });
}

}
