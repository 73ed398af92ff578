#pragma once
#include "engine/scene/Component.h"
#include "foundation/services/ads/AdsShowResultType.h"
#include "foundation/services/ads/SingleHandlerEvent.h"

namespace App {

class SaveEntities;

/// The one service through which the game shows adverts.
class IAdvertisementProvider {
public:
    virtual ~IAdvertisementProvider() = default;
    virtual bool IsInitializedAds() const = 0;
    /// The outcome of the advert that was started last.
    virtual SingleHandlerEvent<AdsShowResultType>& Result() = 0;
    /// Starts the advert services, one after another.
    virtual engine::Runlet InitializeAds() = 0;
    /// An interstitial, unless the last advert was too recent.
    virtual void Reklam(bool isWithCountDownInfo, bool isRequiredShowAdsInfoPanel) = 0;
    virtual void ReklamCross() = 0;
    /// A rewarded advert. False when none could be started; `Result` then stays silent.
    virtual bool Reward() = 0;
    /// No advert was shown yet, or the interval between two has passed in real time.
    virtual bool IsIntervalAlreadyPassed() const = 0;
    virtual bool IsShowingAnyAd() const = 0;
    /// 0 or 1. Asking starts a load when there is none.
    virtual int GetLoadedVideoRewardsCount() = 0;
    virtual bool CanShowRewardedVideoAd(const engine::Ref<SaveEntities>& saves, bool = true, bool = true) = 0;
};

}
