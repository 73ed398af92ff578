#pragma once
#include "engine/core/List.h"
#include "foundation/save/PriceSettings.h"

namespace App {

/// Where something is bought: the price differs.
enum class ShopType : int32_t {
    Default = 0, ///< shops that stand in the city
    Mobile = 1   ///< the shop and the lucky wheel of the menu
};

struct ShopPriceSettings : PriceSettings {
    ENGINE_RECORD(ShopPriceSettings)
    APP_SETTING(App::ShopType, m_ShopType, ShopType)

    ShopPriceSettings() = default;
    ShopPriceSettings(App::CurrencyType currencyType, int quantity, App::ShopType shopType)
        : PriceSettings(currencyType, quantity), m_ShopType(shopType) {}
    void Reset() { Initialize(App::CurrencyType::GameMoney, 0); }
};

/// What a product costs in each kind of shop.
struct ShopPrices {
    ENGINE_RECORD(ShopPrices)
    APP_SETTING(engine::List<ShopPriceSettings>, m_Prices, Prices)

    void SetPrices(engine::List<ShopPriceSettings> prices) { m_Prices = std::move(prices); }
    /// The first of that shop; nothing where it is not sold.
    const ShopPriceSettings* Item(ShopType shopType) const;
    /// Some shop wants premium currency for it.
    bool IsPremium() const;
};

}
