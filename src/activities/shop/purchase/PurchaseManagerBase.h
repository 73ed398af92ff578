#pragma once
#include "activities/shop/ShopManagerConfig.h"
#include "engine/core/Ref.h"

namespace App {

class AdvertisementProvider;
class BoosterSaveEntityManager;
class CollectServices;
class GameplayDirector;
class ICollectableItem;
class PlayerSaveEntity;
class VendorItem;

/// The outcome of one purchase.
struct PurchaseManagerResult {
    bool Result = false;                                     ///< it went through; for adverts, one was requested
    std::optional<App::ShopPriceSettings> ShopPriceSettings; ///< charged or tried; empty for adverts and time rewards

    void Reset() { *this = {}; }
};

/// What purchase managers work with. They own none of it.
struct PurchaseServices {
    engine::Ref<App::AdvertisementProvider> AdvertisementProvider; ///< may be missing
    engine::Ref<App::CollectServices> CollectServices;
    App::BoosterSaveEntityManager* BoosterSaveEntityManager = nullptr; ///< only needed to sell boosters
    App::ShopManagerConfig ShopManagerConfig;
    engine::Ref<App::GameplayDirector> GameplayDirector;
};

/// Carries out one kind of purchase: charges the wallet, grants the product, plays the sound and shows the text.
class PurchaseManagerBase : public engine::Object {
public:
    void Initialize(const PurchaseServices& services);
    bool CanResolve(const VendorItem& item) const { return CanResolve_Internal(item); }
    /// The result is valid until the manager's next purchase; null before `Initialize`.
    const PurchaseManagerResult* Resolve(const VendorItem& item, ActionState action, bool isShowCollectMessage);
    void Register() { Register_Internal(); }
    void Unregister() { Unregister_Internal(); }

    void PlayBuySound() const;
    void PlayeNoMoneySound() const;
    void NoEnoughCurrency(const ShopPriceSettings& price);
    /// The money that an advert placement pays; empty when it pays something else.
    static engine::Ref<ICollectableItem> GetCollectableItem(std::string_view adsInGameSettingsID);

protected:
    virtual void Register_Internal() {}
    virtual void Unregister_Internal() {}
    virtual void TryBuy(const std::string& itemName, const ShopPriceSettings& price);
    virtual void BuyVendorItem(const VendorItem& item, ActionState action);
    virtual std::optional<ShopPriceSettings> GetSellingPrice(const VendorItem& item, ActionState action,
                                                             bool isBought) const;
    virtual void ShowVendorTitleText(const VendorItem& item);
    virtual bool CanResolve_Internal(const VendorItem& item) const = 0;
    /// Fills `m_Result`, which was reset.
    virtual void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) = 0;

    /// Charges the price; tells the player when he has too little.
    bool Charge(const VendorItem& item, ActionState action);
    /// Hands a paid product to the collect services. When they refuse it, the purchase fails and is refunded.
    bool CollectPaid(const VendorItem& item, bool isShowCollectMessage);

    PurchaseServices m_Services;
    engine::Ref<PlayerSaveEntity> m_PlayerSaveEntity;
    PurchaseManagerResult m_Result;
    bool m_IsInitialized = false;
};

}
