/*
 * Reads and changes the player's balances, which live in two places: three currencies are single
 * saved numbers found through `Purse`, and casino money is a record in the save's currency
 * collection. A purchase runs from `TryBuy` through `HasEnoughCurrency` to `Remove`, which passes
 * a negated quantity to `Add`, where the balance is written and saved. Nothing is remembered
 * between calls; the state is all in the `PlayerSaveEntity` that the caller hands in.
 */
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/PriceSettings.h"
#include "foundation/services/analytics/AnalyticsUtils.h"

namespace App {

/// Nothing for what is not kept as a single number.
static IntSaveProperty* Purse(PlayerSaveEntity& player, CurrencyType currencyType) {
    switch (currencyType) {
    case CurrencyType::GameMoney: return &player.Score;
    case CurrencyType::GameDepositMoney: return &player.BankDeposit;
    case CurrencyType::Jx_Coin: return &player.JxcoinsQuantity;
    default: return nullptr;
    }
}

void CurrencyManager::Add(PlayerSaveEntity& player, int quantity, CurrencyType currencyType, bool isShowMessage,
                          ShowMessageType showMessageType, const engine::Payload& sender) {
    // Zero ends here, before the save and also before the message, even when one was asked for.
    if (quantity == 0) return;
    // The sum is made in 64 bits, so it cannot overflow before it is clamped: 2,147,483,600 plus
    // 100 ends at 2,147,483,647, and 200 minus 500 leaves -300.
    if (IntSaveProperty* purse = Purse(player, currencyType)) {
        // A debt beyond a million would be taken for a number that ran over, and make the player rich.
        purse->SetValue(
            int(std::clamp<int64_t>(int64_t(purse->Value()) + quantity, -1'000'000, std::numeric_limits<int>::max())));
        purse->Save();
    } else if (IsCasinoMoney(currencyType)) {
        GetCurrencyData(player, currencyType)->Add(quantity);
        player.CurrenciesSaveEntityManager.Save();
    }
    if (!isShowMessage) return;
    const std::string text = showMessageType == ShowMessageType::WithCurrencyName
                                 ? GetPlusFormatWithCurrencyName(currencyType, quantity)
                                 : GetPlusFormat(currencyType, quantity);
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, sender,
                                LocalizationManager::Instance().GetColoredText(text, engine::Color{0, 1, 0}));
}

void CurrencyManager::Remove(PlayerSaveEntity& player, int quantity, const std::string& itemName,
                             CurrencyType currencyType) {
    // The smallest int has no positive counterpart, so it is raised by one before `std::abs`. Both
    // 5 and -5 become 5, which can be negated without overflow below.
    quantity = std::abs(std::max(quantity, -std::numeric_limits<int>::max()));
    Add(player, -quantity, currencyType);
    AnalyticsUtils::SpendCurrencyAnalytics(itemName, quantity, currencyType);
}

void CurrencyManager::Remove(PlayerSaveEntity& player, const PriceSettings& price, const std::string& itemName) {
    Remove(player, price.quantity, itemName, price.currencyType);
}

bool CurrencyManager::TryBuy(PlayerSaveEntity& player, int quantity, CurrencyType currencyType,
                             const std::string& itemName) {
    // Must come before `Remove`, which does not look at the balance and would run into debt.
    if (!HasEnoughCurrency(player, quantity, currencyType)) return false;
    Remove(player, quantity, itemName, currencyType);
    return true;
}

bool CurrencyManager::TryBuy(PlayerSaveEntity& player, const PriceSettings& price, const std::string& itemName) {
    return TryBuy(player, price.quantity, price.currencyType, itemName);
}

bool CurrencyManager::HasEnoughCurrency(PlayerSaveEntity& player, const PriceSettings& price) {
    return HasEnoughCurrency(player, price.quantity, price.currencyType);
}

bool CurrencyManager::HasEnoughCurrency(PlayerSaveEntity& player, int quantity, CurrencyType currencyType) {
    return GetCurrencyQuantity(player, currencyType) >= quantity;
}

int CurrencyManager::GetCurrencyQuantity(PlayerSaveEntity& player, CurrencyType currencyType) {
    const IntSaveProperty* purse = Purse(player, currencyType);
    return purse ? purse->Value() : GetCurrencyData(player, currencyType)->OwnedQuantity();
}

std::shared_ptr<CurrencyData> CurrencyManager::GetCurrencyData(PlayerSaveEntity& player, CurrencyType currencyType) {
    // A purse currency gets a new object filled with the present number, so changing that object
    // does not change the save. `Add` writes to the purse itself and comes here for casino money
    // alone.
    if (const IntSaveProperty* purse = Purse(player, currencyType))
        return std::make_shared<CurrencyData>(currencyType, purse->Value());
    return player.CurrenciesSaveEntityManager.Entity().CurrenciesData().GetCurrencyData(currencyType);
}

}
