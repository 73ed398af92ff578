/*
 * Describes the exchange rates, one entry to a currency type, with the quantity given per dollar
 * and a multiplier for ad rewards.
 */
#include "settings/catalogues/CurrencyExchangeSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CurrencyExchangeRateSettings) {
    type.Field("currencyType", &CurrencyExchangeRateSettings::currencyType);
    type.Field("currencyQuantityPerDollar", &CurrencyExchangeRateSettings::currencyQuantityPerDollar);
    // Kept apart from the rate, so ad rewards can be tuned without changing what a dollar buys.
    type.Field("adsRewardMultiplyOfCurrencyQuantity", &CurrencyExchangeRateSettings::adsRewardMultiplyOfCurrencyQuantity);
    type.Field("currencyImage", &CurrencyExchangeRateSettings::currencyImage);
}
ENGINE_DESCRIBE(App::CurrencyExchangeManagerSettings) { type.Field("currencyExchangeRateSettings", &CurrencyExchangeManagerSettings::currencyExchangeRateSettings); }
