/*
 * Handles products paid for with an advert, timed rewards, and spins of the prize wheel.
 * RequestAdvert stores what to grant and asks for the advert; the grant runs from
 * AdvertisementProvider_Result, and only for a completed advert, so m_Result tells whether an
 * advert was requested and not whether the reward arrived. Timed rewards are collected directly,
 * and a spin goes either through an advert or through ManageBuy, which charges the wallet.
 */
#include "activities/shop/purchase/AdvertPurchaseManagers.h"

#include "activities/casino/LuckyGameWheelControl.h"
#include "activities/casino/wheel/LuckyGameSaveEntity.h"
#include "activities/loot/CollectServices.h"
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/VendorItem.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/AdvertisementProvider.h"
#include "foundation/services/ads/AdvertisimentManager.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"

namespace App {

void AdvertPurchaseManagerBase::RequestAdvert(std::function<void()> grant) {
    const auto& provider = m_Services.AdvertisementProvider;
    if (!provider || !provider->CanShowRewardedVideoAd(m_Services.GameplayDirector->Saves()))
        return ShopFeedback::ShowRefusal(this, ShopFeedback::NoAdvertTextID);
    // Grant and listener are set before Reward is called, so a result that comes in during the
    // call still finds them.
    m_Grant = std::move(grant);
    provider->Result().Add(this, &AdvertPurchaseManagerBase::AdvertisementProvider_Result);
    m_Result.Result = provider->Reward();
    // A refused request is handled as an error, which removes the listener and drops the grant.
    if (!m_Result.Result) AdvertisementProvider_Result(AdsShowResultType::Error);
}

void AdvertPurchaseManagerBase::AdvertisementProvider_Result(AdsShowResultType result) {
    if (result == AdsShowResultType::Start) return; // its end is still to come
    m_Services.AdvertisementProvider->Result().Remove();
    // Taking the grant out of the member lets it run once at most, and leaves the member free for
    // a request made from within the grant.
    const auto grant = std::exchange(m_Grant, {});
    if (!grant || result != AdsShowResultType::Completed) return;
    if (!m_Services.CollectServices) // the requesting scene has been unloaded
        m_Services.CollectServices = engine::Scenes::Find<CollectServices>();
    if (m_Services.CollectServices) grant();
}

void AdvertPurchaseManagerBase::RecordWatched(const std::string& adsInGameSettingsID) {
    if (const auto adverts = AdvertisimentManager::Instance(); adverts && !adsInGameSettingsID.empty())
        adverts->SaveData(adsInGameSettingsID);
}

bool AdsPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<AdsRewardShopSettingsItem>();
}

void AdsPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState, bool) {
    // Captures the placement ID by value and not `item`, a reference that may no longer be valid
    // when the advert ends. The advert is recorded as watched even if the placement pays no
    // currency and nothing is collected.
    RequestAdvert([this, placement = item.Product().As<AdsRewardShopSettingsItem>()->m_AdsInGameSettingsID] {
        if (const auto reward = GetCollectableItem(placement)) m_Services.CollectServices->Collect(reward, true, true);
        RecordWatched(placement);
    });
}

bool TimeRewardPurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<TimeRewardShopSettingsItem>();
}

void TimeRewardPurchaseManager::Resolve_Internal(const VendorItem& item, ActionState, bool isShowCollectMessage) {
    const auto reward = GetCollectableItem(item.Product().As<TimeRewardShopSettingsItem>()->m_AdsInGameSettingsID);
    // A placement that is unknown or pays something other than currency leaves the result false,
    // and no sound is played.
    m_Result.Result = reward && m_Services.CollectServices->Collect(reward, true, isShowCollectMessage);
    if (m_Result.Result) PlayBuySound();
}

bool LuckyGamePurchaseManager::CanResolve_Internal(const VendorItem& item) const {
    return item.Product().Is<LuckyGameShopSettingsItem>();
}

void LuckyGamePurchaseManager::Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) {
    // CanResolve_Internal accepts both kinds of spin. The advert kind is told apart here, and the
    // rest are sold for their price.
    const auto spin = item.Product().As<AdsLuckyGameShopSettingsItem>();
    if (!spin) return ManageBuy(item, action, isShowCollectMessage);
    RequestAdvert([this, spin] {
        m_Services.CollectServices->Collect(spin, true, true);
        RecordWatched(spin->m_AdsInGameSettingsID);
        if (OnAdsCompleted)
            OnAdsCompleted();
        else
            ShowLuckyWheel(m_Services.GameplayDirector, spin);
    });
}

void LuckyGamePurchaseManager::ManageBuy(const VendorItem& item, ActionState action, bool isShowCollectMessage) {
    // A failed charge or a refused product ends the purchase before the spin is counted. In the
    // second case CollectPaid has already given the money back.
    if (!Charge(item, action) || !CollectPaid(item, isShowCollectMessage)) return;
    const auto& wheels = m_Services.GameplayDirector->Saves()->luckyGameSaveEntity;
    if (const auto wheel = wheels ? wheels->FindLuckyWheelData(item.Product()->ID()) : nullptr) {
        ++wheel->m_SpinBoughtCount;
        wheels->NotifyChanged();
        wheels->Save();
    }
    PlayBuySound();
    ShowLuckyWheel(m_Services.GameplayDirector, item.Product().As<LuckyGameShopSettingsItem>());
}

void LuckyGamePurchaseManager::ShowLuckyWheel(const engine::Ref<GameplayDirector>& director,
                                              const engine::Ref<LuckyGameShopSettingsItem>& spin,
                                              std::function<void()> onClose) {
    const auto wheel = DontDestroyOnLoadManager::GetComponent<LuckyGameWheelControl>();
    if (wheel && wheel->IsAvailable(director)) wheel->TryShowAsync(director, spin, std::move(onClose), 0);
}

}
