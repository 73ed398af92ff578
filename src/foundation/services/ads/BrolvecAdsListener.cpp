#include "foundation/services/ads/BrolvecAdsListener.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Adverts.h"
#include "foundation/app/loading/ISceneLoaderListener.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/services/ads/BannerUI.h"
#include "foundation/services/ads/UMPService.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

using engine::AdvertKind, engine::AdvertNews, engine::Adverts;

namespace {

std::unique_ptr<AdsListenersProvider> s_ListenersProvider;
const bool s_ClearsListeners = (engine::Loop::OnQuit("advert listeners", [] { s_ListenersProvider.reset(); }), true);

std::optional<AdvertKind> AdvertKindOf(const AdItemLoadingInfo& info) {
    if (info.AdItem.m_AdType == AdType::Interstitial) return AdvertKind::Interstitial;
    if (info.AdItem.m_AdType == AdType::Rewarded) return AdvertKind::Rewarded;
    return {};
}

}

AdsListenersProvider& AdsListenersProvider::Instance() {
    if (!s_ListenersProvider) s_ListenersProvider = std::make_unique<AdsListenersProvider>();
    return *s_ListenersProvider;
}

void BrolvecAdsListener::Initialize(const engine::Ref<GameData>& gameData) {
    m_GameData = gameData;
    m_Settings = gameData->GameConfig()->AdsSettings().BrolvecAdsSettings();
    if (m_IsInitialized) return;
    Adverts::Initialized().Add(this, [this] { LoadAds(); });
    Adverts::Told().Add(this, &BrolvecAdsListener::OnAdvertNews);
    InitializeConsent();
    for (const AdItem& item : m_Settings.AdItems())
        LoadingInfoItems.Add(std::make_shared<AdItemLoadingInfo>(item, App::AdsProviderType::Brolvec));
    Adverts::Initialize(m_Settings.APP_ID());
    m_IsInitialized = true;
}

void BrolvecAdsListener::InitializeConsent_Internal() {
    Adverts::SetConsent(UMPService::IsGrantedConsent());
    for (const char* key : {"device_id_opt_out", "child_directed", "do_not_sell", "age_restricted", "children_privacy"})
        Adverts::SetMetadata(key, "false");
    Adverts::SetMetadata("max_content_rating", "MAX_AD_CONTENT_RATING_T");
}

bool BrolvecAdsListener::IsReady_Internal(const AdItemLoadingInfo& info) const {
    const auto kind = AdvertKindOf(info);
    return kind && Adverts::IsReady(*kind);
}

void BrolvecAdsListener::LoadAds_Internal() {
    for (const Info& info : LoadingInfoItems) {
        if (IsReady(info) || info->AdItemLoadingState == AdItemLoadState::Loading) continue;
        info->SetLoadingState(AdItemLoadState::Loading);
        if (const auto kind = AdvertKindOf(*info)) Adverts::Load(*kind);
    }
}

void BrolvecAdsListener::Show_Internal(const AdItemLoadingInfo& info) {
    if (IsReady_Internal(info)) Adverts::Show(*AdvertKindOf(info));
    LoadAds();
}

void BrolvecAdsListener::OnAdvertNews(AdvertKind kind, AdvertNews news, std::string error) {
    if (kind == AdvertKind::Banner) return OnBannerNews(news);
    const bool isRewarded = kind == AdvertKind::Rewarded;
    const Info info = FindAdItemLoadingInfoByID(isRewarded ? BrolvecAdsSettings::RewardedAdsID
                                                           : BrolvecAdsSettings::InterstitialAdsID);
    if (!info) return;
    bool& isShowing = isRewarded ? m_IsShowingRewardAds : m_IsShowingInterstitialAds;
    const auto reportShow = [&](AdsShowResultType type) {
        AdsListenersProvider.FireOnAdsShow(
            CreateOrInitializeResult(type, isRewarded ? AdType::Rewarded : AdType::Interstitial, error));
    };
    switch (news) {
    case AdvertNews::Ready:
        info->SetLoadingState(AdItemLoadState::Ready);
        AdsListenersProvider.FireOnAdsLoad(CreateOrInitializeResult(AdsLoadResultType::Success, {}));
        break;
    case AdvertNews::LoadFailed:
        info->SetLoadingState(AdItemLoadState::Failed);
        SetLoadAdAttempt();
        if (isRewarded)
            AdsListenersProvider.FireOnAdsLoad(CreateOrInitializeResult(AdsLoadResultType::Failed, error));
        else
            reportShow(AdsShowResultType::Error);
        break;
    case AdvertNews::Opened:
        isShowing = true;
        m_IsRewardEarned = false;
        break;
    case AdvertNews::ShowFailed:
        isShowing = false;
        info->SetLoadingState(AdItemLoadState::Failed);
        reportShow(AdsShowResultType::Error);
        LoadAds();
        break;
    case AdvertNews::Completed:
        info->Reset();
        m_IsRewardEarned = true;
        reportShow(AdsShowResultType::Completed);
        break;
    case AdvertNews::Closed:
        isShowing = false;
        if (!isRewarded) LoadAds();
        // Closed without the reward: the waiting caller still needs an outcome.
        if (isRewarded && !m_IsRewardEarned) reportShow(AdsShowResultType::Skipped);
        break;
    }
}

// --- The banner

void BrolvecAdsListener::OnBannerNews(AdvertNews news) {
    if (news == AdvertNews::LoadFailed) {
        m_IsBannerOnAdLoaded = false;
        SetLoadAdAttempt();
    }
    if (news != AdvertNews::Ready) return;
    m_IsBannerOnAdLoaded = true;
    engine::Guarded(nullptr, "banner layout", [&] { OnBannerUIEvent.Raise(); });
    if (m_Scene && CanDisplayBannerAds(ActiveViewType(), m_GameData->CurrentScene()))
        DisplayBannerAds();
    else
        HideBannerAds();
}

bool BrolvecAdsListener::CanDisplayBannerAds(PanelType activeViewType, const std::string& sceneID) const {
    return m_IsInitialized && !m_Settings.NotAllowedScenesBannerAds().Contains(sceneID) &&
           !m_Settings.NotAllowedViewsBannerAds().Contains(activeViewType);
}

void BrolvecAdsListener::DisplayBannerAds() {
    if (m_IsDisplayedBanner || m_NoBanner) return;
    Adverts::Show(AdvertKind::Banner);
    m_IsDisplayedBanner = true;
}

void BrolvecAdsListener::HideBannerAds() {
    Adverts::HideBanner();
    m_IsDisplayedBanner = false;
}

void BrolvecAdsListener::LoadBanners_Internal() {
    if (!BannerUIManager::HasRun())
        return engine::Log::Error("Add the 'BannerUIManager' component to the 'LoadingStart' scene");
    if (!m_NoBanner && !m_IsBannerOnAdLoaded && m_IsInitialized) Adverts::Load(AdvertKind::Banner);
}

void BrolvecAdsListener::OnSceneLoaded(const LoadedSceneData& data) {
    m_IsDisplayedBanner = false;
    if (data.IsAdditive) {
        m_MvcApp = ServiceLocator::Get<MvcApp>();
    } else {
        m_Scene = data.Scene;
        m_MvcApp = m_Scene ? m_Scene->GetSceneObject<MvcApp>() : nullptr;
    }
    if (!CanDisplayBannerAds(ActiveViewType(), data.SceneID())) return HideBannerAds();
    DisplayBannerAds();
    LoadBanner();
}

PanelType BrolvecAdsListener::ActiveViewType() const {
    const auto views = m_MvcApp ? m_MvcApp->ViewsManager() : nullptr;
    return views && views->GetActiveView() ? views->GetActiveView()->GetViewType() : PanelType::Unknown;
}

}
