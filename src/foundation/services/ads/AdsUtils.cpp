/*
 * Connects general game code to the advert services: an interstitial is requested from the
 * provider that the gameplay director supplies, and the question of consent is passed to
 * UMPService.
 */
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/services/ads/AdvertisementProviderBase.h"
#include "foundation/services/ads/UMPService.h"

namespace App {

void AdsUtils::TryInterstetialAd(const engine::Ref<GameplayDirectorBase>& gameplayDirector, bool first, bool second) {
    const auto provider = gameplayDirector ? gameplayDirector->GetGameService<AdvertisementProviderBase>() : nullptr;
    // A provider implies a director, so reading the saves here is not a null access. Without a
    // director, a provider or finished initializing, nothing happens.
    if (provider && provider->IsInitializedAds() && CanShowAds(gameplayDirector->Saves(), first, second))
        provider->Reklam(false, false);
}

bool AdsUtils::IsGrantedConsent() { return UMPService::IsGrantedConsent(); }

}
