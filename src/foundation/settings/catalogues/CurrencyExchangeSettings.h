/*
 * Holds, for each listed currency, how much of it one dollar is worth, and derives the reward for
 * an advert from that. At 500 per dollar and a multiplier of 2, an advert gives 1000; with the
 * default multiplier of 1 it gives exactly a dollar's worth.
 */
#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/Setting.h"

namespace App {

/// Chips for game money.
struct CurrencyExchangeRateSettings {
    ENGINE_RECORD(CurrencyExchangeRateSettings)
    APP_SETTING(App::CurrencyType, currencyType, CurrencyType)
    APP_SETTING(int, currencyQuantityPerDollar, CurrencyQuantityPerDollar)
    int adsRewardMultiplyOfCurrencyQuantity = 1;
    APP_SETTING(engine::Held<engine::Sprite>, currencyImage, CurrencyImage)

    /// For a watched advert.
    int AdsRewardCurrencyQuantity() const { return currencyQuantityPerDollar * adsRewardMultiplyOfCurrencyQuantity; }
};

class CurrencyExchangeManagerSettings final : public engine::Asset {
    ENGINE_TYPE(CurrencyExchangeManagerSettings)
public:
    engine::List<CurrencyExchangeRateSettings> currencyExchangeRateSettings;
};

}
