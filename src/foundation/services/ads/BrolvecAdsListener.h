#pragma once
#include "foundation/services/ads/AdsListenerBase.h"

namespace engine {
enum class AdvertKind : uint8_t;
enum class AdvertNews : uint8_t;
}

namespace App {

class GameData;
class MvcApp;
class SceneBase;
struct LoadedSceneData;

/// Loads and shows the interstitials, rewarded adverts and the banner of the platform's mediation service.
class BrolvecAdsListener final : public AdsListenerBase {
public:
    using AdsListenerBase::AdsListenerBase;

    static inline bool m_NoBanner = false; ///< the screen has no room for one
    engine::Event<> OnBannerUIEvent;       ///< a banner has loaded

    bool IsSupported() const { return true; }
    bool IsInitialized() const override { return m_IsInitialized; }
    bool IsShowing() const override { return m_IsInitialized && (m_IsShowingInterstitialAds || m_IsShowingRewardAds); }
    App::AdsProviderType AdsProviderType() const override { return App::AdsProviderType::Brolvec; }
    bool IsBannerLoaded() const { return m_IsBannerOnAdLoaded; }

    void Initialize(const engine::Ref<GameData>& gameData);
    bool CanDisplayBannerAds(PanelType activeViewType, const std::string& sceneID) const;
    void DisplayBannerAds();
    void HideBannerAds();
    void OnSceneLoaded(const LoadedSceneData& data);

private:
    bool IsReady_Internal(const AdItemLoadingInfo& info) const override;
    void Show_Internal(const AdItemLoadingInfo& info) override;
    void LoadAds_Internal() override;
    void LoadBanners_Internal() override;
    void InitializeConsent_Internal() override;

    void OnAdvertNews(engine::AdvertKind kind, engine::AdvertNews news, std::string error);
    void OnBannerNews(engine::AdvertNews news);
    PanelType ActiveViewType() const;

    bool m_IsInitialized = false, m_IsShowingInterstitialAds = false, m_IsShowingRewardAds = false;
    bool m_IsRewardEarned = false; ///< by the rewarded advert that is open
    BrolvecAdsSettings m_Settings;
    engine::Ref<GameData> m_GameData;
    bool m_IsDisplayedBanner = false, m_IsBannerOnAdLoaded = false;
    engine::Ref<SceneBase> m_Scene;
    engine::Ref<MvcApp> m_MvcApp;
};

/// Owns the listener; both outlive every scene.
class AdsListenersProvider final : public IAdsListenersProvider {
public:
    static AdsListenersProvider& Instance();
    App::BrolvecAdsListener& BrolvecAdsListener() { return m_Listener; }
    void Update(float deltaTime) { m_Listener.Update(deltaTime); }

private:
    App::BrolvecAdsListener m_Listener{*this};
};

}
