#pragma once
#include "engine/core/Ref.h"
#include "foundation/services/ads/AdItemState.h"

namespace App {

class GameplayDirectorBase;
class SaveEntities;
class SettingsSaveEntity;

/// What the rest of the game asks about adverts.
struct AdsUtils {
    static bool CanShowAds(const engine::Ref<SaveEntities>&, bool = true, bool = true) { return true; }
    static constexpr bool IsRewardedAdsEnabled() { return true; }
    static constexpr bool IsAdsEnabled() { return true; }
    static bool IsAllowedInterstitialAds(const engine::Ref<SettingsSaveEntity>&) { return true; }
    /// At a natural break: an interstitial without countdown and info screen, if one is due.
    static void TryInterstetialAd(const engine::Ref<GameplayDirectorBase>& gameplayDirector, bool = true, bool = true);
    static bool IsGrantedConsent();
    static constexpr AdsProviderType GetAdsProviderType() { return AdsProviderType::Brolvec; }
    static constexpr bool IsBrolvecAdsEnabled() { return true; }
    static constexpr bool IsPlindtAdsEnabled() { return false; }
    static constexpr bool IsVelmoAdsEnabled() { return false; }
    // The platform's consent form has replaced these.
    static void SetConsentType(int) {}
    static void ChangeAndInitializeContens() {}
};

}
