/*
 * Describes AdvertisementProvider to the engine without fields and defines its banner calls, a
 * check by panel plus show and hide, which call engine::NotBuiltYet.
 */
#include "services/ads/AdvertisementProvider.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::AdvertisementProvider) {}

namespace App {

bool AdvertisementProvider::CanDisplayBannerAds(PanelType) const { return engine::NotBuiltYet(); }
void AdvertisementProvider::DisplayBannerAds() { engine::NotBuiltYet(); }
void AdvertisementProvider::HideBannerAds() { engine::NotBuiltYet(); }

}
