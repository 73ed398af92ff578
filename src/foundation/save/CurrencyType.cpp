/*
 * Names the currencies for the engine's enum description and turns amounts into text for the
 * player. The signed forms put "+" or "-" before the text of GetFormatWithSymbol and wrap both in
 * a colour. In the whole-number forms, a number that belongs to no currency is logged as an error
 * and shown bare.
 */
#include "foundation/save/CurrencyType.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "foundation/app/Errors.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE_ENUM(App::CurrencyType) {
    type.values = {{"GameMoney", 0, 50004},      {"GameDepositMoney", 1, 50003},
                   {"RouletteMoney", 2, 12503},  {"BlackJackMoney", 3, 12504},
                   {"Jx_Coin", 4, 50001},        {"HorseRaceMoney", 5, 12507},
                   {"SuitsSlotMoney", 6, 12508}, {"Diamond", 7},
                   {"RealMoney", 1000}};
}

namespace App {

inline namespace CurrencyTypeExt {

using engine::Format;

std::string GetFormatWithSymbol(CurrencyType currencyType, int quantity) {
    // Chips are taken out first and show the localized name after the amount, so the switch below
    // only has to know the other currencies.
    if (IsCasinoMoney(currencyType))
        return Format("{0:N0} {1}", quantity, LocalizationManager::GetEnumText(currencyType));
    switch (currencyType) {
    case CurrencyType::GameMoney:
    case CurrencyType::GameDepositMoney:
    case CurrencyType::RealMoney: return Format("{0}{1:N0}", MONEY_SYMBOL, quantity);
    case CurrencyType::Jx_Coin: return Format("{0:N0} Jx-Coins", quantity);
    case CurrencyType::Diamond: return Format("Diamonds: x{0:N0}", quantity);
    default: break;
    }
    // Reached by a number outside the enum, such as 8 cast to CurrencyType; the amount is still
    // shown.
    engine::Log::Error(EnumErrors::GetEnumNotDefinedError(currencyType));
    return std::to_string(quantity);
}

// Real money keeps two decimals here, so 4.5 gives "₡4.50". An int argument picks the overload
// above and shows none.
std::string GetFormatWithSymbol(CurrencyType currencyType, float quantity) {
    if (currencyType == CurrencyType::GameMoney) return Format("{0}{1:n0}", MONEY_SYMBOL, quantity);
    if (currencyType == CurrencyType::RealMoney) return Format("{0}{1:n2}", MONEY_SYMBOL, quantity);
    return Format("{0}", quantity);
}

std::string GetFormatWithoutSymbol(CurrencyType currencyType, int quantity) {
    // Looks the value up in the enum's description above, so a new currency must be listed there
    // or it counts as undefined.
    if (engine::EnumTypeOf<CurrencyType>().Find(int64_t(currencyType))) return Format("{0:N0}", quantity);
    engine::Log::Error(EnumErrors::GetEnumNotDefinedError(currencyType));
    return std::to_string(quantity);
}

std::string GetPlusFormat(CurrencyType currencyType, int quantity) {
    return LocalizationManager::Instance().GetColoredText("+" + GetFormatWithSymbol(currencyType, quantity),
                                                          engine::Color{0, 1, 0});
}

std::string GetMinusFormat(CurrencyType currencyType, int quantity) {
    return LocalizationManager::Instance().GetColoredText("-" + GetFormatWithSymbol(currencyType, quantity),
                                                          engine::Color::White);
}

std::string GetPlusFormatWithCurrencyName(CurrencyType currencyType, int quantity) {
    return GetPlusFormat(currencyType, quantity) + " " +
           LocalizationManager::Instance().GetColoredText(LocalizationManager::GetEnumText(currencyType),
                                                          engine::Color{0, 1, 0});
}

}

}
