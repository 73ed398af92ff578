/*
 * Fills in the hooks that AdvertisementProviderBase calls from its public methods, and owns the
 * helpers that the adverts need. Requests come in through the base, which checks the interval for
 * interstitial and cross adverts and then calls the overrides here. AutoRunInterestitialAdsManager
 * is the exception: it checks the interval itself and calls AdInterstitial_Internal directly.
 */
#pragma once
#include "foundation/services/ads/AdvertisementProviderBase.h"

namespace App {

class AdItemLoadingInfo;
class AutoRunInterestitialAdsManager;
class BrolvecAdsListener;
class CrossAdsManager;
class MvcApp;
struct AdsShowResult;
// The fixed underlying type makes AdType complete enough to hold m_ShownType by value; the
// definition must name the same type.
enum class AdType : int32_t;

/// Shows the adverts of the mediation service, and starts every other advert service.
class AdvertisementProvider final : public AdvertisementProviderBase {
    ENGINE_TYPE(AdvertisementProvider)
public:
    AdvertisementProvider();
    // Must be defined where AutoRunInterestitialAdsManager and CrossAdsManager are complete,
    // because the unique_ptr members delete them there.
    ~AdvertisementProvider() override;

    /// Of the current scene; may be missing.
    const engine::Ref<App::MvcApp>& MvcApp() const { return m_MvcApp; }
    void AdInterstitial_Internal(bool isWithCountDownInfo, bool isRequiredShowAdsInfoPanel) override;

private:
    using Info = std::shared_ptr<AdItemLoadingInfo>;

    void OnFrame(float) override;
    int GetLoadedVideoRewardsCount_Internal() override;
    void AdCross_Internal() override;
    bool AdReward_Internal() override;
    void OnInitialize() override;
    void OnSceneLoading(const engine::Ref<SceneSettingItem>&) override;
    void OnSceneLoaded(const LoadedSceneData& data) override;
    bool OnCanDisplayBannerAds(PanelType activeViewType) const override;
    void OnDisplayBannerAds() override;
    void OnHideBannerAds() override;
    bool OnIsShowingAnyAd() const override;
    engine::Runlet OnInitializeAds() override;

    void InitBrolvec();
    void InitializeQuimmet();
    void InitializeSorvani();
    bool StartShowAd(AdType adType, bool isWithCountDown);
    void ShowAd(const Info& info);
    void OnAdsShow(const AdsShowResult& result);
    void DeactiveInterstitial();

    std::unique_ptr<AutoRunInterestitialAdsManager> m_AutoRunInterestitialAdsManager;
    std::unique_ptr<CrossAdsManager> m_CrossAdsManager;
    engine::Ref<BrolvecAdsListener> m_BrolvecAdsListener; ///< nothing until the services start
    engine::Ref<App::MvcApp> m_MvcApp;
    engine::CallHandle m_InterstitialTimeout;
    AdType m_ShownType{}; ///< whose outcome is awaited
    bool m_IsInterstitialActive = false;
};

}
