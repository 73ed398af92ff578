/*
 * Holds the advert settings of a title with their defaults: app IDs and advert items per network,
 * the shortest interval between adverts, and the timer for interstitials. AdsSettings contains the
 * rest, and code reaches the timer through InterestitialAdSettings and then Settings(). That
 * returns a base reference to the Android item, whose virtual methods choose the delay and build
 * the message, so callers need not know which kind they hold.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "engine/math/Vector.h"
#include "foundation/settings/Setting.h"

namespace App {

enum class PanelType : int32_t;

// Test is also a wildcard: AdsListenerBase takes it to match items of any type.
enum class AdType : int32_t { Test = 0, Cross = 1, Interstitial = 2, Rewarded = 3 };

/// One place for adverts at a network.
struct AdItem {
    ENGINE_RECORD(AdItem)
    std::string m_ID;
    // Zero when not set, which is Test.
    AdType m_AdType{};
};

/// The network that the game uses.
struct BrolvecAdsSettings {
    ENGINE_RECORD(BrolvecAdsSettings)
    APP_SETTING(std::string, m_Android_APP_ID, APP_ID, "7fb39d04c") ///< on every platform
    std::string m_IOS_APP_Id = "c17e3b90";
    APP_SETTING(engine::List<std::string>, m_NotAllowedScenesBannerAds, NotAllowedScenesBannerAds)
    APP_SETTING(engine::List<PanelType>, m_NotAllowedViewsBannerAds, NotAllowedViewsBannerAds)
    APP_SETTING(engine::List<AdItem>, m_AndroidAdItems, AdItems, {RewardedAdsID, AdType::Rewarded},
                {InterstitialAdsID, AdType::Interstitial})
    engine::List<AdItem> m_IOSAdItems = {{RewardedAdsID, AdType::Rewarded}, {InterstitialAdsID, AdType::Interstitial}};

    // Used in the default lists above although declared below them; default member initializers
    // may refer to the whole class. Those lists have no Cross item.
    static constexpr const char* RewardedAdsID = "Brolvec_RewardedADs";
    static constexpr const char* InterstitialAdsID = "Brolvec_InterstitialADs";
    bool IsTestMode() const { return false; }
};

/// Switched off.
struct PlindtAdsSettings {
    ENGINE_RECORD(PlindtAdsSettings)
    std::string m_Android_APP_ID;
    std::string m_IOS_APP_Id;
    engine::List<AdItem> m_AndroidAdItems;
    engine::List<AdItem> m_IOSAdItems;

    bool IsTestMode() const { return false; }
};

/// Switched off.
struct VelmoAdsSettings {
    ENGINE_RECORD(VelmoAdsSettings)
    std::string m_VelmoAdsID;
    std::string m_VelmoAdsID_IOS;
    engine::List<AdItem> m_AndroidAdItems = {
        {"VideoStart", AdType::Cross}, {"rewardedVideo", AdType::Rewarded}, {"video", AdType::Interstitial}};
    // Same types in the same order as for Android, but the rewarded and interstitial IDs differ.
    engine::List<AdItem> m_IOSAdItems = {
        {"VideoStart", AdType::Cross}, {"Rewarded_iOS", AdType::Rewarded}, {"Interstitial_iOS", AdType::Interstitial}};

    bool IsTestMode() const { return false; }
};

/// The timer of the adverts that come by themselves.
struct InterestitialAdSettingsItem {
    // Delay() and Message() are the public way in; derived types change the answers by overriding
    // the protected methods.
    ENGINE_RECORD(InterestitialAdSettingsItem)
    float m_Delay = 660;                          ///< seconds
    // The number of a localized text, not the text itself.
    int m_MessageID = 4900;                       ///< what is said before one
    engine::Color m_MessageTextColor = {0, 1, 0}; ///< not used: the message is always green

    virtual ~InterestitialAdSettingsItem() = default;
    // Call it through a reference or pointer. Copying an Android item into a plain base value
    // would lose its override, and with it the consent delay.
    float Delay() const { return GetDelay_Internal(); }
    std::string Message() const { return GetMessage_Internal(); }

protected:
    virtual float GetDelay_Internal() const { return m_Delay; }
    virtual std::string GetMessage_Internal() const;
};

struct AndroidInterestitialAdSettingsItem : InterestitialAdSettingsItem {
    ENGINE_RECORD(AndroidInterestitialAdSettingsItem)
    float m_DelayAdsContensAccepted = 300; ///< seconds, for those who agreed to personal adverts

protected:
    float GetDelay_Internal() const override;
};

struct IOSInterestitialAdSettingsItem : InterestitialAdSettingsItem {
    ENGINE_RECORD(IOSInterestitialAdSettingsItem)
    float m_AppTrackingEnabledDelay = 660;
    int m_AppTrackingEnabledMessageID = 4902;
    // Red, green and blue from 0 to 1; the last two are 235 and 4 out of 255.
    engine::Color m_AppTrackingEnabledMessageColor = {1, 0.92156863f, 0.015686275f};
};

struct InterestitialAdSettings {
    ENGINE_RECORD(InterestitialAdSettings)
    AndroidInterestitialAdSettingsItem m_AndroidSettings;
    IOSInterestitialAdSettingsItem m_IOSSettings;

    /// The same on every platform.
    const InterestitialAdSettingsItem& Settings() const { return m_AndroidSettings; }
    // Gives the same object as Settings().
    const InterestitialAdSettingsItem& GetSettings() const { return m_AndroidSettings; }
};

/// The adverts of a title.
struct AdsSettings {
    ENGINE_RECORD(AdsSettings)
    APP_SETTING(App::VelmoAdsSettings, m_VelmoAdsSettings, VelmoAdsSettings)
    APP_SETTING(App::PlindtAdsSettings, m_PlindtAdsSettings, PlindtAdsSettings)
    APP_SETTING(App::BrolvecAdsSettings, m_BrolvecAdsSettings, BrolvecAdsSettings)
    APP_SETTING(float, m_MinIntervalBetweenAds, MinIntervalBetweenAds,
                120) ///< real seconds between the starts of two adverts
    APP_SETTING(App::InterestitialAdSettings, m_InterestitialAdSettings, InterestitialAdSettings)
};

}
