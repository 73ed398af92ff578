/*
 * Declares the managers that sell the different kinds of shop goods. All build on
 * PurchaseManagerBase and override its hooks: one says whether a product is theirs, another
 * carries out the sale. Some also replace the price or the way the item is bought. The hooks are
 * private here, so they are reached through the base class.
 */
#pragma once
#include "activities/shop/purchase/PurchaseManagerBase.h"

namespace App {

class FieldsManager;

// Boosters are stored by their own save manager, so a paid booster is collected without
// CollectPaid.
class BoosterPurchaseManager final : public PurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

/// Sells a weapon, or ammunition for one that the player owns.
class WeaponPurchaseManager final : public PurchaseManagerBase {
    // Replaced because a gun that is already bought is charged under an ammunition ID.
    void BuyVendorItem(const VendorItem& item, ActionState action) override;
    // Empty on purpose: a call through the base shows no title for weapons. The sale sends the
    // WeaponBought message instead.
    void ShowVendorTitleText(const VendorItem&) override {}
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

/// Sells a vehicle, or its delivery.
class VehiclePurchaseManagerBase : public PurchaseManagerBase {
    // Prices depend on the action: buying, spawning and respawning each have their own.
    std::optional<ShopPriceSettings> GetSellingPrice(const VendorItem& item, ActionState action,
                                                     bool isBought) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

// Adds only the product test; price and sale come from the base, as for ships and the other
// vehicles.
class AirplanePurchaseManager final : public VehiclePurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
};

class ShipPurchaseManager final : public VehiclePurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
};

class VehiclePurchaseManager final : public VehiclePurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
};

// First aid is refused before any charge when neither the hero nor a dog of his needs it.
class ConsumablePurchaseManager final : public PurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

/// Anything else that can be collected: loot boxes, exoskeletons.
class DefaultPurchaseManager final : public PurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

/// Only charges: the farm shop sows the seeds, for the whole active field.
class FarmingPlantPurchaseManager final : public PurchaseManagerBase {
    void Register_Internal() override;
    // Gives the price for the whole active field, or for a single unit when there is no field.
    std::optional<ShopPriceSettings> GetSellingPrice(const VendorItem& item, ActionState action,
                                                     bool isBought) const override;
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;

    engine::Ref<FieldsManager> m_FieldsManager; ///< missing in scenes without farmland
};

/// Only charges: the farm shop adds the animal.
class FarmingAnimalPurchaseManager final : public PurchaseManagerBase {
    bool CanResolve_Internal(const VendorItem& item) const override;
    void Resolve_Internal(const VendorItem& item, ActionState action, bool isShowCollectMessage) override;
};

}
