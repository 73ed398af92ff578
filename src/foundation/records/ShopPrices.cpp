/*
 * Finds a product's price by shop and tells whether premium currency is involved.
 */
#include "foundation/records/ShopPrices.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::ShopType) { type.values = {{"Default", 0}, {"Mobile", 1}}; }
ENGINE_DESCRIBE(App::ShopPriceSettings) { ENGINE_FIELD(m_ShopType); }
ENGINE_DESCRIBE(App::ShopPrices) { ENGINE_FIELD(m_Prices); }

namespace App {

const ShopPriceSettings* ShopPrices::Item(ShopType shopType) const {
    // The result points into m_Prices, so do not keep it across SetPrices.
    return m_Prices.Find([&](const ShopPriceSettings& price) { return price.ShopType() == shopType; });
}

bool ShopPrices::IsPremium() const {
    // A null result converts to false, so an empty list is not premium.
    return m_Prices.Find([](const ShopPriceSettings& price) {
        return price.CurrencyType() == CurrencyType::Jx_Coin || price.CurrencyType() == CurrencyType::Diamond;
    });
}

}
