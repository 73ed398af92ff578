/*
 * Lists the currencies and declares how amounts of them become text. The functions sit in an
 * inline namespace, so code in App calls them without naming it.
 */
#pragma once

namespace App {

// The numbers are repeated in the enum's description in CurrencyType.cpp; both must agree.
enum class CurrencyType : int32_t {
    GameMoney = 0,
    GameDepositMoney = 1,
    RouletteMoney = 2,
    BlackJackMoney = 3,
    Jx_Coin = 4,
    HorseRaceMoney = 5,
    SuitsSlotMoney = 6,
    Diamond = 7,
    RealMoney = 1000
};

/// How amounts are shown.
inline namespace CurrencyTypeExt {

inline constexpr const char* MONEY_SYMBOL = "₡";

std::string GetFormatWithSymbol(CurrencyType currencyType, int quantity);
std::string GetFormatWithSymbol(CurrencyType currencyType, float quantity);
std::string GetFormatWithoutSymbol(CurrencyType currencyType, int quantity);
/// "+₡50" in green, "-₡50" in white. The sign is only text: give the amount as a positive number.
std::string GetPlusFormat(CurrencyType currencyType, int quantity);
std::string GetMinusFormat(CurrencyType currencyType, int quantity);
std::string GetPlusFormatWithCurrencyName(CurrencyType currencyType, int quantity);
/// Chips.
constexpr bool IsCasinoMoney(CurrencyType currencyType) {
    // A kind of chip left out here falls through to the switch in GetFormatWithSymbol and needs a
    // case of its own there.
    return currencyType == CurrencyType::RouletteMoney || currencyType == CurrencyType::BlackJackMoney ||
           currencyType == CurrencyType::HorseRaceMoney || currencyType == CurrencyType::SuitsSlotMoney;
}

}

}
