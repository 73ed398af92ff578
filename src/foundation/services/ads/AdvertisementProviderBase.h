/*
 * Fixes the public side of an advert service and leaves the work to virtual hooks. Callers reach
 * final methods, which either forward at once or check the interval first, and a deriving class
 * overrides the hooks it supports, since the defaults for showing do nothing or answer no. The
 * outcome travels back through OnResult to the single handler behind Result. The deriving class
 * also has to keep TimeOfShowedLastAds and m_IsInitializedAds up to date, as the base only reads
 * them.
 */
#pragma once
#include "foundation/app/loading/ISceneLoaderListener.h"
#include "foundation/services/ads/IAdvertisementProvider.h"

namespace App {

enum class PanelType : int32_t;
class HUDAdsControlsHolder;

/// What showing adverts takes whatever the network is: the interval between two, and one listener for the outcome.
class AdvertisementProviderBase : public engine::Component,
                                  public IAdvertisementProvider,
                                  public ISceneLoaderListener,
                                  public IGameService {
    ENGINE_TYPE(AdvertisementProviderBase)
public:
    /// Only the first call counts.
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) final;
    void Deinitialize() final { OnDeinitialize(); }

    bool IsInitializedAds() const final { return m_IsInitializedAds; }
    SingleHandlerEvent<AdsShowResultType>& Result() final { return m_Result; }
    engine::Runlet InitializeAds() final { return OnInitializeAds(); }
    void Reklam(bool isWithCountDownInfo, bool isRequiredShowAdsInfoPanel) final;
    void ReklamCross() final;
    // Rewarded adverts skip the interval check, unlike Reklam and ReklamCross.
    bool Reward() final { return AdReward_Internal(); }
    bool IsIntervalAlreadyPassed() const final;
    /// Real seconds; at least 1 once the interval has passed.
    float GetMinTimeToNextAds() const;
    bool IsShowingAnyAd() const final { return OnIsShowingAnyAd(); }
    int GetLoadedVideoRewardsCount() final { return GetLoadedVideoRewardsCount_Internal(); }
    // These defaults apply only to calls through this class or one deriving from it; a call
    // through IAdvertisementProvider takes the defaults declared there.
    bool CanShowRewardedVideoAd(const engine::Ref<SaveEntities>& saves, bool = true, bool = true) final;

    bool CanDisplayBannerAds(PanelType activeViewType) const { return OnCanDisplayBannerAds(activeViewType); }
    void DisplayBannerAds() { OnDisplayBannerAds(); }
    void HideBannerAds() { OnHideBannerAds(); }

    void SceneLoading(const SceneData& data) final;
    // Additive scenes are passed on here too, whereas SceneLoading holds them back.
    void SceneLoaded(const LoadedSceneData& data) final { OnSceneLoaded(data); }
    void SceneUnloading(const SceneData&) final {}
    void SceneUnloaded(const SceneData&) final {}

    /// Without looking at the interval.
    virtual void AdInterstitial_Internal(bool, bool) {}

protected:
    virtual int GetLoadedVideoRewardsCount_Internal() { return 0; }
    virtual void AdCross_Internal() {}
    virtual bool AdReward_Internal() { return false; }
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnSceneLoading(const engine::Ref<SceneSettingItem>&) {}
    virtual void OnSceneLoaded(const LoadedSceneData&) {}
    virtual bool OnCanDisplayBannerAds(PanelType) const { return false; }
    virtual void OnDisplayBannerAds() {}
    virtual void OnHideBannerAds() {}
    virtual bool OnIsShowingAnyAd() const { return false; }
    // The wait makes the body a coroutine. m_IsInitializedAds stays false here, and while it is
    // false AutoRunInterestitialAdsManager asks for no advert.
    virtual engine::Runlet OnInitializeAds() { co_await engine::NextFrame(); }
    virtual void OnResult(AdsShowResultType resultType) { m_Result.Raise(resultType); }

    // Looked up on first use. Inside the class App:: is needed, because the method hides the type
    // of the same name.
    engine::Ref<App::HUDAdsControlsHolder> HUDAdsControlsHolder();

    engine::Ref<GameData> m_GameData; ///< of the first data provider, whose scene does not last
    double TimeOfShowedLastAds = 0;   ///< real seconds since the start; 0 before the first advert
    bool IsRequiredShowAdsInfoPanel = true;
    bool m_IsInitializedAds = false;

private:
    float MinInterval() const;

    engine::Ref<App::HUDAdsControlsHolder> m_HUDAdsControlsHolder;
    SingleHandlerEvent<AdsShowResultType> m_Result;
};

}
