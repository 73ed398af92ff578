/*
 * Brings up interstitials without a button, in two ways. AutoRunInterestitialAdsManager counts
 * down in Update and, when the provider's interval and the open view allow it, asks for an advert
 * and restarts. reklamaTrigg asks once when the player stands in a trigger, through Reklam, which
 * checks the interval itself.
 */
#include "foundation/services/ads/AutoRunInterestitialAdsManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/storage/Preferences.h"
#include "foundation/app/Tags.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/services/ads/AdsUtils.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

AutoRunInterestitialAdsManager::AutoRunInterestitialAdsManager(const InterestitialAdSettings& settings,
                                                               const engine::Ref<AdvertisementProvider>& provider)
    : m_InterestitialAdSettings(settings), m_AdvertisementProvider(provider) {
    Restart();
}

void AutoRunInterestitialAdsManager::Update(float deltaTime) {
    if (!std::exchange(m_IsFirstCheckControl, true)) CheckScene();
    if (m_IsTimerPaused) return;
    if (m_Timer > 0) {
        m_Timer -= deltaTime;
        if (m_Timer > 0) return;
        if (!m_AdvertisementProvider->IsIntervalAlreadyPassed()) {
            // The value is above 0 here, so the countdown goes on; at 0 the next frame would skip
            // to Restart without an advert.
            m_Timer = m_AdvertisementProvider->GetMinTimeToNextAds();
            return;
        }
        if (!IsAllowedWithOpenedView()) {
            // The timer is at or just below 0 here, so this tries again in about thirty seconds.
            m_Timer += 30;
            return;
        }
        if (m_AdvertisementProvider->IsInitializedAds()) m_AdvertisementProvider->AdInterstitial_Internal(true, true);
    }
    Restart();
}

bool AutoRunInterestitialAdsManager::IsEnableInterestitial() { return AdsUtils::IsAllowedInterstitialAds({}); }

bool AutoRunInterestitialAdsManager::IsAvaiableInCurrentScene() {
    const auto scene = SettingsManager::SceneSettings()->Get(SceneHelper::GetActiveSceneType());
    return scene && scene->SceneAdSettings().IsAllowedInterestitialAd();
}

bool AutoRunInterestitialAdsManager::IsAllowedWithOpenedView() const {
    const auto& app = m_AdvertisementProvider->MvcApp();
    const auto views = app ? app->ViewsManager() : nullptr;
    // No app, no views or no active view counts as allowed.
    return !views || !views->GetActiveView() ||
           !std::ranges::count(m_NotAllowedInPanelType, views->GetActiveView()->GetViewType());
}

/// Asks for one interstitial when the player first stands in any such trigger; then all of them disappear.
class reklamaTrigg final : public engine::Component {
    ENGINE_TYPE(reklamaTrigg)
public:
    static inline bool reklamaOn = false;

private:
    void OnFirstFrame() override { advertisementProvider = ServiceLocator::Get<AdvertisementProviderBase>(); }
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override {
        if (reklamaOn || engine::Time::Frame() % 10 != 0 || other->Sceneling()->Tag() != Tags::Player) return;
        if (advertisementProvider && engine::Preferences::Shared().GetInt("ram") > 1024)
            advertisementProvider->Reklam(true, true);
        // Set even if no request was made or the interval dropped it, so the triggers share one
        // chance, not one advert.
        reklamaOn = true;
    }
    void OnFrame(float) override {
        if (!reklamaOn) return;
        Sceneling()->Destroy(1);
        // Disabling stops OnFrame, so Destroy is not asked for again on the following frames.
        SetEnabled(false);
    }

    engine::Ref<IAdvertisementProvider> advertisementProvider;
};

// The comma expression registers the handler during static initialisation. The flag is reset on
// quitting so that another run in the same process starts with armed triggers.
static const bool s_RearmsTriggers =
    (engine::Loop::OnQuit("advert triggers", [] { reklamaTrigg::reklamaOn = false; }), true);

}

ENGINE_DESCRIBE(App::reklamaTrigg) {}
