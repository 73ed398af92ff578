/*
 * Registers the fields of the exchange rates and of the asset that lists them.
 */
#include "foundation/settings/catalogues/CurrencyExchangeSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CurrencyExchangeRateSettings) {
    ENGINE_FIELD(currencyType);
    ENGINE_FIELD(currencyQuantityPerDollar);
    ENGINE_FIELD(adsRewardMultiplyOfCurrencyQuantity);
    ENGINE_FIELD(currencyImage);
}
ENGINE_DESCRIBE(App::CurrencyExchangeManagerSettings) { ENGINE_FIELD(currencyExchangeRateSettings); }
