/*
 * Describes the advert settings to the engine field by field, and works out the text and the delay
 * of an interstitial's announcement at run time. The records nest: AdsSettings holds one record
 * per ad network and the interstitial settings, which in turn hold one record for Android and one
 * for iOS. The network records keep their ids and ad items apart for the two platforms. The
 * Android delay depends on the consent that UMPService reports.
 */
#include "services/ads/AdsSettings.h"
#include "app/localization/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "services/ads/UMPService.h"

// The numbers must agree with the AdType enumerators, since the table pairs names with plain
// integers and nothing here checks them.
ENGINE_DESCRIBE_ENUM(App::AdType) { type.values = {{"Test", 0}, {"Cross", 1}, {"Interstitial", 2}, {"Rewarded", 3}}; }
ENGINE_DESCRIBE(App::AdItem) {
    type.Field("m_ID", &AdItem::m_ID);
    type.Field("m_AdType", &AdItem::m_AdType);
}
ENGINE_DESCRIBE(App::BrolvecAdsSettings) {
    type.Field("m_Android_APP_ID", &BrolvecAdsSettings::m_Android_APP_ID);
    type.Field("m_IOS_APP_Id", &BrolvecAdsSettings::m_IOS_APP_Id);
    type.Field("m_NotAllowedScenesBannerAds", &BrolvecAdsSettings::m_NotAllowedScenesBannerAds);
    type.Field("m_NotAllowedViewsBannerAds", &BrolvecAdsSettings::m_NotAllowedViewsBannerAds);
    type.Field("m_AndroidAdItems", &BrolvecAdsSettings::m_AndroidAdItems);
    type.Field("m_IOSAdItems", &BrolvecAdsSettings::m_IOSAdItems);
}
ENGINE_DESCRIBE(App::PlindtAdsSettings) {
    type.Field("m_Android_APP_ID", &PlindtAdsSettings::m_Android_APP_ID);
    type.Field("m_IOS_APP_Id", &PlindtAdsSettings::m_IOS_APP_Id);
    type.Field("m_AndroidAdItems", &PlindtAdsSettings::m_AndroidAdItems);
    type.Field("m_IOSAdItems", &PlindtAdsSettings::m_IOSAdItems);
}
ENGINE_DESCRIBE(App::VelmoAdsSettings) {
    type.Field("m_VelmoAdsID", &VelmoAdsSettings::m_VelmoAdsID);
    type.Field("m_VelmoAdsID_IOS", &VelmoAdsSettings::m_VelmoAdsID_IOS);
    type.Field("m_AndroidAdItems", &VelmoAdsSettings::m_AndroidAdItems);
    type.Field("m_IOSAdItems", &VelmoAdsSettings::m_IOSAdItems);
}
ENGINE_DESCRIBE(App::InterestitialAdSettingsItem) {
    type.Field("m_Delay", &InterestitialAdSettingsItem::m_Delay);
    type.Field("m_MessageID", &InterestitialAdSettingsItem::m_MessageID);
    type.Field("m_MessageTextColor", &InterestitialAdSettingsItem::m_MessageTextColor);
}
// Lists just the field that Android adds. m_Delay, which GetDelay_Internal also reads, is listed
// with InterestitialAdSettingsItem.
ENGINE_DESCRIBE(App::AndroidInterestitialAdSettingsItem) { type.Field("m_DelayAdsContensAccepted", &AndroidInterestitialAdSettingsItem::m_DelayAdsContensAccepted); }
ENGINE_DESCRIBE(App::IOSInterestitialAdSettingsItem) {
    type.Field("m_AppTrackingEnabledDelay", &IOSInterestitialAdSettingsItem::m_AppTrackingEnabledDelay);
    type.Field("m_AppTrackingEnabledMessageID", &IOSInterestitialAdSettingsItem::m_AppTrackingEnabledMessageID);
    type.Field("m_AppTrackingEnabledMessageColor", &IOSInterestitialAdSettingsItem::m_AppTrackingEnabledMessageColor);
}
ENGINE_DESCRIBE(App::InterestitialAdSettings) {
    type.Field("m_AndroidSettings", &InterestitialAdSettings::m_AndroidSettings);
    type.Field("m_IOSSettings", &InterestitialAdSettings::m_IOSSettings);
}
ENGINE_DESCRIBE(App::AdsSettings) {
    type.Field("m_VelmoAdsSettings", &AdsSettings::m_VelmoAdsSettings);
    type.Field("m_PlindtAdsSettings", &AdsSettings::m_PlindtAdsSettings);
    type.Field("m_BrolvecAdsSettings", &AdsSettings::m_BrolvecAdsSettings);
    type.Field("m_MinIntervalBetweenAds", &AdsSettings::m_MinIntervalBetweenAds);
    type.Field("m_InterestitialAdSettings", &AdsSettings::m_InterestitialAdSettings);
}

namespace App {

std::string InterestitialAdSettingsItem::GetMessage_Internal() const {
    // The text is asked from LocalizationManager at each call and not kept here. The colour {0, 1,
    // 0} is pure green.
    return LocalizationManager::Instance().GetColoredText(m_MessageID, engine::Color{0, 1, 0});
}

float AndroidInterestitialAdSettingsItem::GetDelay_Internal() const {
    // Consent is asked at each call, so the delay can change while the game runs. With m_Delay at
    // 5 and m_DelayAdsContensAccepted at 2, granted consent gives 2 and anything else gives 5.
    return UMPService::IsGrantedConsent() ? m_DelayAdsContensAccepted : m_Delay;
}

}
