#pragma once
#include "engine/core/Ref.h"
#include "foundation/gui/PanelType.h"
#include "foundation/services/ads/AdsSettings.h"

namespace App {

class AdvertisementProvider;

/// The timer of the interstitials that come by themselves. It runs only in scenes that allow them.
class AutoRunInterestitialAdsManager {
public:
    AutoRunInterestitialAdsManager(const InterestitialAdSettings& settings,
                                   const engine::Ref<AdvertisementProvider>& provider);

    void Update(float deltaTime);
    void Restart() { m_Timer = m_InterestitialAdSettings.Settings().Delay(); }
    void OnSceneLoadingStarted() { m_IsTimerPaused = true; }
    void OnSceneLoaded() { CheckScene(); }
    void CheckScene() { m_IsTimerPaused = !IsEnableInterestitial() || !IsAvaiableInCurrentScene(); }
    static bool IsEnableInterestitial();
    static bool IsAvaiableInCurrentScene();
    bool IsAllowedWithOpenedView() const;

private:
    static constexpr PanelType m_NotAllowedInPanelType[] = {PanelType::AdsInfoView, PanelType::LoadingScreen};

    InterestitialAdSettings m_InterestitialAdSettings;
    engine::Ref<AdvertisementProvider> m_AdvertisementProvider;
    float m_Timer = 0; ///< real seconds left
    bool m_IsTimerPaused = false, m_IsFirstCheckControl = false;
};

/// Adverts for other titles; switched off.
class CrossAdsManager {
public:
    explicit CrossAdsManager(const engine::Ref<AdvertisementProvider>& provider) : m_AdvertisementProvider(provider) {}

private:
    engine::Ref<AdvertisementProvider> m_AdvertisementProvider;
};

}
