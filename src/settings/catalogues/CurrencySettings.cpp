/*
 * Describes the sprites of each currency; the shop price has a sprite of its own beside the
 * general one.
 */
#include "settings/catalogues/CurrencySettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CurrencySetting) {
    type.Field("currencyType", &CurrencySetting::currencyType);
    type.Field("currencySprite", &CurrencySetting::currencySprite);
    type.Field("currencyShopItemPriceSprite", &CurrencySetting::currencyShopItemPriceSprite);
}
ENGINE_DESCRIBE(App::CurrencySettings) { type.Field("currencySettings", &CurrencySettings::currencySettings); }
