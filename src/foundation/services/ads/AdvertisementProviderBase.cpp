/*
 * Applies the shared interval to advert requests and hands those that pass to the hooks of the
 * deriving class. Initialize has to come first, because the interval is read from the game data it
 * stores.
 */
#include "foundation/services/ads/AdvertisementProviderBase.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/HUDAdsNotifyPanel.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::AdvertisementProviderBase) {}

namespace App {

void AdvertisementProviderBase::Initialize(const engine::Ref<IDataProvider>& dataProvider) {
    if (m_GameData) return;
    m_GameData = dataProvider->Data();
    OnInitialize();
}

void AdvertisementProviderBase::Reklam(bool isWithCountDownInfo, bool isRequiredShowAdsInfoPanel) {
    // A request inside the interval is dropped, not kept for later.
    if (IsIntervalAlreadyPassed()) AdInterstitial_Internal(isWithCountDownInfo, isRequiredShowAdsInfoPanel);
}

void AdvertisementProviderBase::ReklamCross() {
    if (IsIntervalAlreadyPassed()) AdCross_Internal();
}

float AdvertisementProviderBase::MinInterval() const {
    return m_GameData->GameConfig()->AdsSettings().MinIntervalBetweenAds();
}

bool AdvertisementProviderBase::IsIntervalAlreadyPassed() const {
    return TimeOfShowedLastAds == 0 || engine::Time::UnscaledNow() - TimeOfShowedLastAds > MinInterval();
}

float AdvertisementProviderBase::GetMinTimeToNextAds() const {
    if (TimeOfShowedLastAds == 0) return MinInterval();
    const float left = MinInterval() - float(engine::Time::UnscaledNow() - TimeOfShowedLastAds);
    // With an interval of 60 and the last advert at 100, time 130 gives 30, while 160 gives 1
    // instead of 0, which keeps the countdown in AutoRunInterestitialAdsManager running.
    return left > 0 ? left : 1;
}

bool AdvertisementProviderBase::CanShowRewardedVideoAd(const engine::Ref<SaveEntities>& saves, bool first,
                                                       bool second) {
    // The count is asked for only when AdsUtils allows adverts.
    return AdsUtils::CanShowAds(saves, first, second) && GetLoadedVideoRewardsCount_Internal() > 0;
}

void AdvertisementProviderBase::SceneLoading(const SceneData& data) {
    if (!data.IsAdditive) OnSceneLoading(data.Settings);
}

engine::Ref<HUDAdsControlsHolder> AdvertisementProviderBase::HUDAdsControlsHolder() {
    // An empty lookup is not remembered, so the next call tries again.
    if (!m_HUDAdsControlsHolder) m_HUDAdsControlsHolder = ServiceLocator::Get<App::HUDAdsControlsHolder>();
    return m_HUDAdsControlsHolder;
}

}
