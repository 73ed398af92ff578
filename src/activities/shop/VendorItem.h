#pragma once
#include "engine/core/Ref.h"
#include "foundation/records/AttributeData.h"
#include "foundation/records/ShopPrices.h"

namespace App {

class GameplayDirector;
class IVendorProduct;
class VendorSettingsItem;
struct ShopManagerConfig;

/// Something that a shop sells: its entry there and the product, which may be missing.
class VendorItem final : public engine::Object {
public:
    VendorItem(const engine::Ref<VendorSettingsItem>& shopSettings, const engine::Ref<IVendorProduct>& product)
        : m_ShopSettings(shopSettings), m_Product(product) {}

    /// For an entry that a creator made: the item keeps it alive.
    VendorItem(std::shared_ptr<VendorSettingsItem> shopSettings, const engine::Ref<IVendorProduct>& product);

    const engine::Ref<VendorSettingsItem>& ShopSettings() const { return m_ShopSettings; }
    void SetShopSettings(const engine::Ref<VendorSettingsItem>& shopSettings) { m_ShopSettings = shopSettings; }
    const engine::Ref<IVendorProduct>& Product() const { return m_Product; }
    void SetProduct(const engine::Ref<IVendorProduct>& product) { m_Product = product; }

    /// An authored price as the player pays it: the platform may want another currency or other amounts, and the hero's
    /// skill changes it by `attributeType`. What costs something never becomes free.
    static ShopPriceSettings GetSellPrice(const engine::Ref<GameplayDirector>& director, const ShopPriceSettings& price,
                                          AttributeType attributeType);
    /// The same for plain game money, which has no other currency and may become free.
    static int GetSellPrice(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType);

    /// The authored price in the screen's kind of shop: of ammunition for an owned gun, and growing with each spin of a
    /// lucky wheel. Empty where the product is not sold.
    std::optional<ShopPriceSettings> GetPriceSettings(const ShopManagerConfig& config,
                                                      const engine::Ref<GameplayDirector>& director,
                                                      bool isBought) const;
    std::optional<ShopPriceSettings> GetSellPrice(const ShopManagerConfig& config,
                                                  const engine::Ref<GameplayDirector>& director, bool isBought,
                                                  AttributeType attributeType) const;
    // What it costs to put an owned vehicle into the world; 0 for other products.
    ShopPriceSettings GetSpawnPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const;
    ShopPriceSettings GetRespawnPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const;
    static bool CanRecalculatePrice(const ShopManagerConfig& config, const engine::Ref<GameplayDirector>& director,
                                    AttributeType attributeType);

private:
    std::shared_ptr<VendorSettingsItem> m_OwnedSettings;
    engine::Ref<VendorSettingsItem> m_ShopSettings;
    engine::Ref<IVendorProduct> m_Product;
};

}
