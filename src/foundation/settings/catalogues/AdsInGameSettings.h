#pragma once
#include "foundation/save/PriceSettings.h"
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/services/ads/AdItemState.h"
#include "foundation/settings/DurationSettings.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

enum class AdsRestrictionType : int32_t {
    NoneRestrictions = 0,
    DelayRestrictions = 1,   ///< a wait after each advert
    DayLimitRestrictions = 2 ///< so many a day
};
enum class AdsRewardType : int32_t { None = 0, ItemID = 1, Currency = 2, Time = 3, RewardByCode = 10 };

/// What a button says in one state.
struct AdItemOnStateSettingsItem {
    ENGINE_RECORD(AdItemOnStateSettingsItem)
    APP_SETTING(AdItemState, m_State, State)
    APP_SETTING(int, m_TextID, TextID) ///< 0 for the usual text
    APP_SETTING(bool, m_IsTextUpperCase, IsTextUpperCase, true)
    APP_SETTING(bool, m_IsVisibleAdControl, IsVisibleAdControl, true)

    int GetLocalizeTextID() const { return m_TextID; }
};

/// When the reward can be had without an advert.
struct FreeRewardData {
    ENGINE_RECORD(FreeRewardData)
    APP_SETTING(bool, m_IsRewardFreeOnStart, IsRewardFreeOnStart) ///< before the first advert ever
    APP_SETTING(bool, m_IsRewardFreeAfterDelay, IsRewardFreeAfterDelay)
    APP_SETTING(DurationSettings, m_RewardFreeDelay, RewardFreeDelay)

    bool IsEnableFreeAfterDelayReward() const { return m_IsRewardFreeAfterDelay; }
};

class CurrencyReward final : public engine::Object, public ICollectableShopCurrency {
    ENGINE_TYPE(CurrencyReward)
public:
    PriceSettings m_Amount;

    const PriceSettings& Amount() const override { return m_Amount; }
};

/// The rules of a place where an advert earns something.
struct AdInGameData {
    ENGINE_RECORD(AdInGameData)
    APP_SETTING(bool, m_IsNotificationEnable, IsNotificationEnable) ///< tells when a free reward is ready again
    APP_SETTING(int, m_NotifyTextID, NotifyTextID)
    APP_SETTING(App::AdsRestrictionType, m_AdsRestrictionType, AdsRestrictionType)
    APP_SETTING(DurationSettings, m_Delay, Delay)           ///< with `DelayRestrictions`
    APP_SETTING(int, m_DailyLimitCount, DailyLimitCount, 4) ///< with `DayLimitRestrictions`; so are the next two
    APP_SETTING(bool, m_HasDailyLimitDelayBetweenAds, HasDailyLimitDelayBetweenAds)
    APP_SETTING(DurationSettings, m_DailyLimitDelay, DailyLimitDelay)
    APP_SETTING(bool, m_IsEnableFreeRewards, IsEnableFreeRewards)
    APP_SETTING(App::FreeRewardData, m_MobilePlatformFreeRewards, FreeRewardData)
    APP_SETTING(bool, m_IsEnableFreeRewardForNoMobilePlatform, IsEnableNoMobilePlatformFreeReward)
    App::FreeRewardData m_NoMobilePlatformFreeRewards;
    APP_SETTING(App::AdsRewardType, m_AdsRewardType, AdsRewardType)
    APP_SETTING(CurrencyReward, m_CurrencyReward, RewardCurrency)
    APP_SETTING(engine::List<std::string>, m_RewardItemIDs, RewardItemIDs) ///< of shops
    APP_SETTING(DurationSettings, m_RewardTime, RewardTime)                ///< given, or taken off a wait
    APP_SETTING(engine::List<AdItemOnStateSettingsItem>, m_AdItemOnStateSettingsItems, AdItemOnStateSettingsItems,
                {AdItemState::Ready, 4015}, {AdItemState::Reward, 16109}, {AdItemState::Waiting, 0},
                {AdItemState::NotAvaiableAd, 4159})

    const AdItemOnStateSettingsItem* Find(AdItemState state) const;
    int GetTextIDByAdStateItem(AdItemState state) const;
    bool IsEnableFreeReward() const { return m_IsEnableFreeRewards; }
    bool IsDelayBetweenDailyLimit() const {
        return m_AdsRestrictionType == App::AdsRestrictionType::DayLimitRestrictions && m_HasDailyLimitDelayBetweenAds;
    }
};

class RewardedAdsInGameSettingsItem final : public SettingsItem {
    ENGINE_TYPE(RewardedAdsInGameSettingsItem)
public:
    APP_SETTING(AdInGameData, m_Data, Data)
};

/// All places where an advert earns something.
class AdsInGameSettings final : public engine::Asset {
    ENGINE_TYPE(AdsInGameSettings)
public:
    engine::List<RewardedAdsInGameSettingsItem> m_RewardedAds;

    engine::List<RewardedAdsInGameSettingsItem>& RewardedAds() { return m_RewardedAds; }
    /// Only among those that are switched on.
    engine::Ref<RewardedAdsInGameSettingsItem> FindItem(std::string_view id);
    engine::Ref<RewardedAdsInGameSettingsItem> operator[](std::string_view id) { return FindItem(id); }
};

/// What each network asks the player to agree to.
struct PrivacyConsentAdsSettingsItem {
    ENGINE_RECORD(PrivacyConsentAdsSettingsItem)
    APP_SETTING(App::AdsProviderType, m_AdsProviderType, AdsProviderType)
    APP_SETTING(int, m_MessageID, MessageID) ///< text
};
struct PrivacyConsentAdsSettings {
    ENGINE_RECORD(PrivacyConsentAdsSettings)
    APP_SETTING(float, m_StartDelay, StartDelay, 1) ///< seconds
    APP_SETTING(engine::List<PrivacyConsentAdsSettingsItem>, m_Items, Items)
};

class AdsInGameLocationSettingsItem final : public SettingsItem {
    ENGINE_TYPE(AdsInGameLocationSettingsItem)
};
class AdsInGameLocationSettings final : public SettingsAsset<AdsInGameLocationSettingsItem> {
    ENGINE_TYPE(AdsInGameLocationSettings)
};

}
