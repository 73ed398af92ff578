#pragma once
#include "foundation/services/ads/AdsShowResultType.h"
#include "foundation/services/ads/AdvertisimentManager.h"

namespace App {

/// One rewarded-advert item bound to a button: its settings, its state, and the round of watching and recording it.
class RewardedAdOffer {
public:
    /// False when the settings have no such item.
    bool Bind(const std::string& adInGameID);
    explicit operator bool() const { return Item && AdvertisimentManager::Instance(); }

    /// Recomputes the state; `Disabled` while it is not bound.
    AdItemState Refresh();
    /// An advert can be watched, or the reward is free.
    bool CanWatch();
    /// Takes the arguments of `AdvertisimentManager::UpdateControls` from the button on.
    template <class... Controls>
    void UpdateControls(const Controls&... controls) {
        if (*this) AdvertisimentManager::Instance()->UpdateControls(Item, Result, controls...);
    }
    /// Calls `done` exactly once while `owner` lives: at once for a free reward and when no advert can be shown, else
    /// when the advert ends. A completed one has been recorded by then.
    void Watch(engine::Object* owner, std::function<void(AdsShowResultType)> done);

    AdvertisimentManager::Item Item;
    AdvertisimentResult Result;
};

}
