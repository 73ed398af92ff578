/*
 * Names the advert settings for the engine's descriptions and supplies the two settings methods
 * that need other services. The message comes from the localization manager and the Android delay
 * depends on the player's consent. Both are worked out at each call, so a change of consent
 * affects the next reading of the delay.
 */
#include "foundation/services/ads/AdsSettings.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/services/ads/UMPService.h"

// The numbers must match AdType in the header.
ENGINE_DESCRIBE_ENUM(App::AdType) { type.values = {{"Test", 0}, {"Cross", 1}, {"Interstitial", 2}, {"Rewarded", 3}}; }
ENGINE_DESCRIBE(App::AdItem) {
    ENGINE_FIELD(m_ID);
    ENGINE_FIELD(m_AdType);
}
ENGINE_DESCRIBE(App::BrolvecAdsSettings) {
    ENGINE_FIELD(m_Android_APP_ID);
    ENGINE_FIELD(m_IOS_APP_Id);
    ENGINE_FIELD(m_NotAllowedScenesBannerAds);
    ENGINE_FIELD(m_NotAllowedViewsBannerAds);
    ENGINE_FIELD(m_AndroidAdItems);
    ENGINE_FIELD(m_IOSAdItems);
}
ENGINE_DESCRIBE(App::PlindtAdsSettings) {
    ENGINE_FIELD(m_Android_APP_ID);
    ENGINE_FIELD(m_IOS_APP_Id);
    ENGINE_FIELD(m_AndroidAdItems);
    ENGINE_FIELD(m_IOSAdItems);
}
ENGINE_DESCRIBE(App::VelmoAdsSettings) {
    ENGINE_FIELD(m_VelmoAdsID);
    ENGINE_FIELD(m_VelmoAdsID_IOS);
    ENGINE_FIELD(m_AndroidAdItems);
    ENGINE_FIELD(m_IOSAdItems);
}
ENGINE_DESCRIBE(App::InterestitialAdSettingsItem) {
    ENGINE_FIELD(m_Delay);
    ENGINE_FIELD(m_MessageID);
    ENGINE_FIELD(m_MessageTextColor);
}
// Lists just the added field; the delay, message and colour are described with the base type
// above.
ENGINE_DESCRIBE(App::AndroidInterestitialAdSettingsItem) { ENGINE_FIELD(m_DelayAdsContensAccepted); }
ENGINE_DESCRIBE(App::IOSInterestitialAdSettingsItem) {
    ENGINE_FIELD(m_AppTrackingEnabledDelay);
    ENGINE_FIELD(m_AppTrackingEnabledMessageID);
    ENGINE_FIELD(m_AppTrackingEnabledMessageColor);
}
ENGINE_DESCRIBE(App::InterestitialAdSettings) {
    ENGINE_FIELD(m_AndroidSettings);
    ENGINE_FIELD(m_IOSSettings);
}
ENGINE_DESCRIBE(App::AdsSettings) {
    ENGINE_FIELD(m_VelmoAdsSettings);
    ENGINE_FIELD(m_PlindtAdsSettings);
    ENGINE_FIELD(m_BrolvecAdsSettings);
    ENGINE_FIELD(m_MinIntervalBetweenAds);
    ENGINE_FIELD(m_InterestitialAdSettings);
}

namespace App {

// Reached through Message(). The colour is fixed at full green with no red or blue.
std::string InterestitialAdSettingsItem::GetMessage_Internal() const {
    return LocalizationManager::Instance().GetColoredText(m_MessageID, engine::Color{0, 1, 0});
}

// With the defaults, a player who has consented waits 300 seconds and another 660, so consent
// means more frequent adverts.
float AndroidInterestitialAdSettingsItem::GetDelay_Internal() const {
    return UMPService::IsGrantedConsent() ? m_DelayAdsContensAccepted : m_Delay;
}

}
