/*
 * Registers the fields that tie each currency to its icons.
 */
#include "foundation/settings/catalogues/CurrencySettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CurrencySetting) {
    ENGINE_FIELD(currencyType);
    ENGINE_FIELD(currencySprite);
    ENGINE_FIELD(currencyShopItemPriceSprite);
}
ENGINE_DESCRIBE(App::CurrencySettings) { ENGINE_FIELD(currencySettings); }
