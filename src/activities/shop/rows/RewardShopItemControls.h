#pragma once
#include "activities/shop/rows/StandardShopItemControlBase.h"
#include "engine/scene/Blueprint.h"
#include "foundation/services/ads/AdsShowResultType.h"
#include "foundation/services/ads/AdvertisimentManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace App {

class RichText;

/// The shower of cash of a reward. It starts from its authored pose every time.
class MoneyGameplayEffect final : public GameplayEffect {
    ENGINE_TYPE(MoneyGameplayEffect)
private:
    void OnInitialize() override;
    void OnActivate() override { Restore(); }
    using GameplayEffect::OnDeActivate;
    void OnDeActivate() override { Restore(); }
    void Restore();

    engine::Vector3 m_OriginalLocalPosition, m_OriginalScale;
};

/// Opens a prize wheel, which sells its spins itself.
class LuckyGameShopItemControl final : public StandardShopItemControlBase {
    ENGINE_TYPE(LuckyGameShopItemControl)
private:
    void SetPrice() override;
    void SetTopDescription() override {}
    void Refresh_Internal() override;
    void OnButtonBuyClick() override;

    engine::Ref<RichText> m_RichTextDescription;
};

/// A row whose button follows the state of a rewarded-advert placement.
class AdvertShopItemControlBase : public StandardShopItemControlBase {
    ENGINE_TYPE(AdvertShopItemControlBase)
protected:
    void SetPrice() final {}
    void SetBuy() final {}
    void SetTopDescription() override {}
    void OnFirstFrame() override { StartRunlet(ShowSymbol()); }

    void UsePlacement(const std::string& adsInGameSettingsID);
    /// Recomputes the placement's state.
    AdItemState UpdateResult();
    void UpdateControls();
    void ShowRewardDescription(const engine::Held<engine::Sprite>& symbol);
    void RecordUse() const;

    engine::Ref<RichText> m_RichTextDescription;
    // These may be missing.
    engine::Ref<engine::Image> m_ImageSymbol;
    engine::Ref<engine::Sceneling> m_DescriptionControl, m_TextAdsNotAvaiable;
    engine::Ref<AdvertisimentManager> m_AdvertisimentManager;
    AdvertisimentResult m_AdvertisimentResult;

private:
    engine::Runlet ShowSymbol();

    AdvertisimentManager::Item m_RewardedAdsInGameSettingsItem;
};

/// The screen's purchase shows the advert and pays.
class AdsRewardShopItemControl final : public AdvertShopItemControlBase {
    ENGINE_TYPE(AdsRewardShopItemControl)
private:
    void Initialize_Internal() override;
    void SetTopDescription() override;
    void OnFrame(float) override { UpdateControls(); }
};

/// A reward that is free now and then, and otherwise costs an advert.
class TimeRewardShopItemControl final : public AdvertShopItemControlBase {
    ENGINE_TYPE(TimeRewardShopItemControl)
private:
    void Initialize_Internal() override;
    void Refresh_Internal() override;
    void OnButtonBuyClick() override;
    void OnPurchaseProcessCompleted(bool result) override;
    void OnDestroyControl_Internal() override { ReleaseEffect(); }
    void OnFrame(float) override { UpdateState(); }
    void UpdateState();
    void AdvertisementProvider_Result(AdsShowResultType result);
    void ReleaseEffect();

    engine::AssetLink<engine::Blueprint> m_CashEffect; ///< may be missing
    engine::Ref<MoneyGameplayEffect> m_InstantedGameplayEffect;
};

/// A ticket for a prize wheel for an advert; with a ticket, the wheel itself.
class AdsLuckyGameShopItemControl final : public AdvertShopItemControlBase {
    ENGINE_TYPE(AdsLuckyGameShopItemControl)
private:
    void Initialize_Internal() override;
    void Refresh_Internal() override;
    void OnButtonBuyClick() override;
    void OnFrame(float) override;
    bool HasTicket() const;
    void TakeFreeTicket();

    float m_Interval = 1; ///< real seconds between two refreshes
    float m_Time = 0;
};

}
