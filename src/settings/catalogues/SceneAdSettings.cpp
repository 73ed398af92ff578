/*
 * Describes two separate permission flags, one for interstitial ads and one for cross ads.
 */
#include "settings/catalogues/SceneAdSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::SceneAdSettings) {
    type.Field("m_IsAllowedInterestitialAd", &SceneAdSettings::m_IsAllowedInterestitialAd);
    type.Field("m_IsAllowedCrossAd", &SceneAdSettings::m_IsAllowedCrossAd);
}
