/*
 * Starts the advert services, shows adverts of three types and handles their outcomes.
 * Initializing starts with the first non-additive scene other than the menu and runs in steps;
 * per-frame updates wait until it is done. To show an advert, StartShowAd looks for a ready one,
 * announces it with a countdown if asked, and ShowAd hands it to the network and subscribes to the
 * outcome. OnAdsShow then passes the result on, may send the information message, and for an
 * interstitial restarts the automatic timer. The shown type and the active flag tie these steps
 * together.
 */
#include "foundation/services/ads/AdvertisementProvider.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/controls/HUDAdsNotifyPanel.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AudioAdsManager.h"
#include "foundation/services/ads/AutoRunInterestitialAdsManager.h"
#include "foundation/services/ads/BrolvecAdsListener.h"
#include "foundation/services/ads/IBillboards.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/util/time/Runlets.h"

ENGINE_DESCRIBE(App::AdvertisementProvider) {}

namespace App {

AdvertisementProvider::AdvertisementProvider() = default;
AdvertisementProvider::~AdvertisementProvider() = default;

// Must run before a scene is reported as loaded with game data present, because OnSceneLoaded uses
// the automatic manager without a check.
void AdvertisementProvider::OnInitialize() {
    const InterestitialAdSettings& settings = m_GameData->GameConfig()->AdsSettings().InterestitialAdSettings();
    m_AutoRunInterestitialAdsManager = std::make_unique<AutoRunInterestitialAdsManager>(settings, this);
    m_CrossAdsManager = std::make_unique<CrossAdsManager>(this);
}

engine::Runlet AdvertisementProvider::OnInitializeAds() {
    const engine::Ref<AdvertisementProvider> self = this; // the routine runs on another host
    // The steps are spread out, with a pause of 0.3 real seconds after each, so the three take
    // about 0.9 seconds in total.
    for (const auto step : {&AdvertisementProvider::InitBrolvec, &AdvertisementProvider::InitializeQuimmet,
                            &AdvertisementProvider::InitializeSorvani}) {
        (this->*step)();
        co_await engine::RealSeconds(0.3f);
        // The provider may be gone after a wait; going on would touch a destroyed object.
        if (!self) co_return;
    }
    // Set after the last step, as OnFrame starts updating the listeners as soon as it sees this.
    m_IsInitializedAds = true;
    co_await engine::NextFrame();
}

// Until this has run the listener pointer is null, which is why the methods below test it.
void AdvertisementProvider::InitBrolvec() {
    m_BrolvecAdsListener = &AdsListenersProvider::Instance().BrolvecAdsListener();
    m_BrolvecAdsListener->Initialize(m_GameData);
}

void AdvertisementProvider::InitializeQuimmet() {
    // A scene without billboards is accepted and the step does nothing.
    if (const auto billboards = engine::Scenes::Find<IBillboards>()) billboards->Init(*m_GameData->Saves());
}

void AdvertisementProvider::InitializeSorvani() {
    // Skips a manager that has already started, so it is not initialized twice.
    if (const auto audio = engine::Scenes::Find<AudioAdsManager>(); audio && !audio->HasStarted()) audio->Init();
}

void AdvertisementProvider::OnFrame(float) {
    if (!m_IsInitializedAds) return;
    // Unscaled time keeps the retry and interstitial timers running while the game is paused or
    // slowed.
    AdsListenersProvider::Instance().Update(engine::Time::UnscaledDelta());
    m_AutoRunInterestitialAdsManager->Update(engine::Time::UnscaledDelta());
}

void AdvertisementProvider::OnSceneLoading(const engine::Ref<SceneSettingItem>&) {
    // A scene can begin to load before OnInitialize has created the manager.
    if (m_AutoRunInterestitialAdsManager) m_AutoRunInterestitialAdsManager->OnSceneLoadingStarted();
}

void AdvertisementProvider::OnSceneLoaded(const LoadedSceneData& data) {
    if (!m_GameData) return;
    if (!data.IsAdditive) {
        // An additive scene does not start the adverts, nor does the menu; the first full scene
        // after it does.
        if (!m_IsInitializedAds && m_GameData->CurrentScene() != m_GameData->GameConfig()->MenuSceneID())
            Runlets::Start(InitializeAds());
        // Replaced with each full scene and null if the scene has no interface, so nothing of the
        // old scene is kept.
        m_MvcApp = data.Scene ? data.Scene->GetSceneObject<App::MvcApp>() : nullptr;
        m_AutoRunInterestitialAdsManager->OnSceneLoaded();
    }
    // Outside the block above, so the listener also hears of additive scenes.
    if (m_BrolvecAdsListener) m_BrolvecAdsListener->OnSceneLoaded(data);
}

bool AdvertisementProvider::OnCanDisplayBannerAds(PanelType activeViewType) const {
    return m_BrolvecAdsListener &&
           m_BrolvecAdsListener->CanDisplayBannerAds(activeViewType, m_GameData->CurrentScene());
}

void AdvertisementProvider::OnDisplayBannerAds() {
    if (m_BrolvecAdsListener) m_BrolvecAdsListener->DisplayBannerAds();
}

void AdvertisementProvider::OnHideBannerAds() {
    if (m_BrolvecAdsListener) m_BrolvecAdsListener->HideBannerAds();
}

bool AdvertisementProvider::OnIsShowingAnyAd() const {
    return m_BrolvecAdsListener && m_BrolvecAdsListener->IsShowing();
}

// Answers 1 or 0, not a true count. When no rewarded advert can be shown now, it also asks the
// network to load, so calling it has a side effect.
int AdvertisementProvider::GetLoadedVideoRewardsCount_Internal() {
    if (!m_BrolvecAdsListener || !m_BrolvecAdsListener->IsInitialized()) return 0;
    if (m_BrolvecAdsListener->FindFirstReadyAdItemLoadingInfoByType(AdType::Rewarded) && !IsShowingAnyAd()) return 1;
    m_BrolvecAdsListener->LoadAds();
    return 0;
}

bool AdvertisementProvider::AdReward_Internal() {
    // The count comes first, so a request that cannot be met still triggers loading for the next
    // one.
    return GetLoadedVideoRewardsCount_Internal() != 0 && StartShowAd(AdType::Rewarded, false);
}

void AdvertisementProvider::AdCross_Internal() {
    if (!IsShowingAnyAd()) StartShowAd(AdType::Cross, true);
}

void AdvertisementProvider::AdInterstitial_Internal(bool isWithCountDownInfo, bool isRequiredShowAdsInfoPanel) {
    // Kept for OnAdsShow, which runs later and decides by it whether to send the information
    // message.
    IsRequiredShowAdsInfoPanel = isRequiredShowAdsInfoPanel;
    // Nothing starts while an earlier interstitial awaits its outcome or another advert is on
    // screen.
    if (m_IsInterstitialActive || IsShowingAnyAd() || !StartShowAd(AdType::Interstitial, isWithCountDownInfo)) return;
    m_IsInterstitialActive = true;
    constexpr float OutcomeTimeout = 70; // seconds
    // If no outcome arrives within 70 seconds, the flag is dropped; otherwise one lost answer
    // would block later interstitials for good.
    m_InterstitialTimeout = CallLater(OutcomeTimeout, [this] { DeactiveInterstitial(); });
}

// Reached from the outcome and from the timeout. Cancelling matters after an early outcome: the
// old timer could otherwise clear the flag of the next interstitial.
void AdvertisementProvider::DeactiveInterstitial() {
    m_IsInterstitialActive = false;
    m_InterstitialTimeout.Cancel();
}

// True means that an advert was found and shown or announced; with a countdown, showing comes
// later. False means that none is ready.
bool AdvertisementProvider::StartShowAd(AdType adType, bool isWithCountDown) {
    const Info info =
        m_BrolvecAdsListener ? m_BrolvecAdsListener->FindFirstReadyAdItemLoadingInfoByType(adType) : nullptr;
    if (!info) return false;
    // Without a countdown, a holder or a panel, the advert is shown at once.
    const auto holder = isWithCountDown ? HUDAdsControlsHolder() : nullptr;
    if (const auto panel = holder ? holder->HUDAdsNotifyPanel() : nullptr) {
        panel->Activate(info);
        panel->OnAdsNotifyEnd = [self = engine::Ref(this)](const Info& announced) { self->ShowAd(announced); };
    } else {
        ShowAd(info);
    }
    return true;
}

void AdvertisementProvider::ShowAd(const Info& info) {
    if (info->AdsProviderType != AdsProviderType::Brolvec) return;
    // Set before Show, so that an outcome can be matched with the advert it belongs to.
    m_ShownType = info->AdItem.m_AdType;
    m_BrolvecAdsListener->Show(info);
    AdsListenersProvider& listeners = AdsListenersProvider::Instance();
    listeners.OnAdsShow.Add(this, &AdvertisementProvider::OnAdsShow);
    // Removes itself at the first start signal and does nothing else.
    listeners.OnAdsShowStart.Add(this, [&listeners](const AdsShowResult&) { listeners.OnAdsShowStart.Remove(); });
    // The time of the start, not of the end, on the clock that ignores pauses.
    TimeOfShowedLastAds = engine::Time::UnscaledNow();
}

void AdvertisementProvider::OnAdsShow(const AdsShowResult& result) {
    // An interstitial that fails to load while a rewarded advert plays is not that advert's outcome.
    const AdType adType = result.AdType;
    // If a rewarded advert is showing and an interstitial error arrives, this returns with the
    // handler still in place, so the real outcome is received later.
    if (adType != m_ShownType) return;
    // One outcome per advert: ShowAd subscribes again for the next.
    AdsListenersProvider::Instance().OnAdsShow.Remove();
    OnResult(result.ResultType);
    // A cross advert brings the message regardless of the flag; a rewarded one does not bring it.
    if (adType == AdType::Cross || (adType == AdType::Interstitial && IsRequiredShowAdsInfoPanel)) {
        const InterestitialAdSettings& settings = m_GameData->GameConfig()->AdsSettings().InterestitialAdSettings();
        ServiceLocator::SendMessage(MessageID::Reward::ShowAdsInfoView, this, settings.Settings().Message());
    }
    if (adType != AdType::Interstitial) return;
    // Done for an error or a skip as well as a completed advert, so the wait for the next
    // automatic one begins anew from here.
    m_AutoRunInterestitialAdsManager->Restart();
    DeactiveInterstitial();
}

}
