#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/services/ads/IAdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"

namespace App {

bool RewardedAdOffer::Bind(const std::string& adInGameID) {
    Item = SettingsManager::AdsInGameSettings()->FindItem(adInGameID);
    Result = AdvertisimentResult(adInGameID);
    Refresh();
    return bool(*this);
}

AdItemState RewardedAdOffer::Refresh() {
    if (!*this) return AdItemState::Disabled;
    AdvertisimentManager::Instance()->UpdateAdvertisimentResult(Item, Result);
    return Result.AdItemState;
}

bool RewardedAdOffer::CanWatch() {
    const AdItemState state = Refresh();
    return state == AdItemState::Ready || state == AdItemState::Reward;
}

void RewardedAdOffer::Watch(engine::Object* owner, std::function<void(AdsShowResultType)> done) {
    const AdItemState state = Refresh();
    const auto finish = [id = Result.ID, done = std::move(done)](AdsShowResultType result) {
        if (result == AdsShowResultType::Completed) AdvertisimentManager::Instance()->SaveData(id);
        done(result);
    };
    if (state == AdItemState::Reward) return finish(AdsShowResultType::Completed);
    const auto provider =
        state == AdItemState::Ready ? AdvertisimentManager::Instance()->AdvertisementProvider() : nullptr;
    if (!provider || !provider->Reward()) return finish(AdsShowResultType::Error);
    provider->Result().Add(owner, [provider, finish](AdsShowResultType result) {
        provider->Result().Remove();
        finish(result);
    });
}

}
