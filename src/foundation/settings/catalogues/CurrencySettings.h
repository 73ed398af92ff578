/*
 * Maps each currency to its general icon and the one used beside prices, as a plain list that is
 * searched by currency type.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "engine/ui/Sprite.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/Setting.h"

namespace App {

struct CurrencySetting {
    ENGINE_RECORD(CurrencySetting)
    APP_SETTING(App::CurrencyType, currencyType, CurrencyType)
    APP_SETTING(engine::Held<engine::Sprite>, currencySprite, CurrencySprite)
    APP_SETTING(engine::Held<engine::Sprite>, currencyShopItemPriceSprite,
                CurrencyShopItemPriceSprite) ///< beside prices in shops
};

/// The icons of the currencies.
class CurrencySettings final : public engine::Asset {
    ENGINE_TYPE(CurrencySettings)
public:
    engine::List<CurrencySetting> currencySettings;

    // Walks the list and returns the first match, or null for a currency without an entry, so
    // check the result before use.
    const CurrencySetting* operator[](CurrencyType currencyType) const {
        return currencySettings.Find(
            [&](const CurrencySetting& setting) { return setting.currencyType == currencyType; });
    }
};

}
