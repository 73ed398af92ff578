/*
 * Pairs a currency with an amount, filled as settings or from code, and leaves the making of its
 * text to CurrencyTypeExt.
 */
#pragma once
#include "engine/core/Type.h"
#include "foundation/save/CurrencyType.h"
#include "foundation/settings/Setting.h"

namespace App {

/// What something costs or gives.
struct PriceSettings {
    ENGINE_RECORD(PriceSettings)
    APP_SETTING(App::CurrencyType, currencyType, CurrencyType)
    APP_SETTING(int, quantity, Quantity)

    PriceSettings() = default;
    PriceSettings(App::CurrencyType currencyType, int quantity) { Initialize(currencyType, quantity); }
    // Overwrites both fields, so a price can be filled again; the amount is taken unchecked, zero
    // and negative ones too.
    void Initialize(App::CurrencyType type, int amount) {
        currencyType = type;
        quantity = amount;
    }
    std::string GetFormatWithSymbol() const { return CurrencyTypeExt::GetFormatWithSymbol(currencyType, quantity); }
    std::string GetFormatWithoutSymbol() const {
        return CurrencyTypeExt::GetFormatWithoutSymbol(currencyType, quantity);
    }
};

}
