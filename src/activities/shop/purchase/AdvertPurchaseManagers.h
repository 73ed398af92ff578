#pragma once
#include "activities/shop/purchase/PurchaseManagerBase.h"
#include "foundation/services/ads/AdsShowResultType.h"

namespace App {

class LuckyGameShopSettingsItem;

/// A manager for products that a rewarded advert pays for.
class AdvertPurchaseManagerBase : public PurchaseManagerBase {
protected:
    /// Calls `grant` once the advert was watched to its end. A second request replaces the first.
    void RequestAdvert(std::function<void()> grant);
    static void RecordWatched(const std::string& adsInGameSettingsID);

private:
    void AdvertisementProvider_Result(AdsShowResultType result);

    std::function<void()> m_Grant;
};

class AdsPurchaseManager final : public AdvertPurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

/// Charges nothing: the row decides when the reward is due.
class TimeRewardPurchaseManager final : public PurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

/// Sells a spin of a prize wheel, for money or an advert, and opens the wheel.
class LuckyGamePurchaseManager final : public AdvertPurchaseManagerBase {
public:
    /// Nothing happens while the wheel is shown or requested.
    static void ShowLuckyWheel(const engine::Ref<GameplayDirector>& director,
                               const engine::Ref<LuckyGameShopSettingsItem>& spin, std::function<void()> onClose = {});

    std::function<void()> OnAdsCompleted; ///< in place of opening the wheel

private:
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
    void ManageBuy(const VendorItem& item, ActionState action, bool isShowCollectMessage);
};

}
