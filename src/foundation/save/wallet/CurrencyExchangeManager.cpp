/*
 * Exchanges game money for other currencies at the configured rates and changes the player's
 * balances. Initialize must run first, as the other calls reach the save and the sounds through
 * the references it sets. Nearly everything then passes through Initialize_Internal, which finds
 * or creates the entry that ties a currency's rate to the player's record. Prices and amounts are
 * worked out in 64 bits and cut back to the range of int by Clamped.
 */
#include "foundation/save/wallet/CurrencyExchangeManager.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/gui/TextColors.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/sound/CameraSounds.h"

ENGINE_DESCRIBE(App::CurrencyExchangeManager) {
    ENGINE_FIELD(currencyExchangeManagerSettings);
    ENGINE_FIELD(maxQuantity);
}

namespace App {

static int Clamped(int64_t quantity) {
    using Range = std::numeric_limits<int>;
    // The lower bound is the negated maximum and not the minimum of int, so the result can be
    // negated without overflow.
    return int(std::clamp<int64_t>(quantity, -Range::max(), Range::max()));
}

void CurrencyExchangeManager::Initialize(const engine::Ref<IDataProvider>& dataProvider) {
    cameraSounds = ServiceLocator::Get<CameraSounds>();
    saveEntities = dataProvider->Data()->Saves();
    // Points into the save entities and not to a copy, so changes made through it reach the
    // player's real save.
    playerSave = saveEntities ? &saveEntities->playerSave : nullptr;
    isInitialized = cameraSounds && playerSave;
}

const CurrencyExchangeManager::Info* CurrencyExchangeManager::Find(CurrencyType currencyType) const {
    return usedCurrencyInfos.Find(
        [&](const Info& info) { return info->CurrentCurrencyData->CurrencyType() == currencyType; });
}

CurrencyExchangeManager::Info CurrencyExchangeManager::Initialize_Internal(CurrencyType currencyType) {
    const auto data = CurrencyManager::GetCurrencyData(*playerSave, currencyType);
    if (const Info* known = Find(currencyType)) {
        (*known)->CurrentCurrencyData = data; // a cloud copy may have brought other records
        return *known;
    }
    const auto* settings = currencyExchangeManagerSettings->currencyExchangeRateSettings.Find(
        [&](const CurrencyExchangeRateSettings& rate) { return rate.currencyType == currencyType; });
    // The settings may be null here. The entry is kept all the same, so a currency without a rate
    // can still be added, removed and counted.
    return usedCurrencyInfos.Add(std::make_shared<CurrencyInfo>(settings, data));
}

const CurrencyExchangeRateSettings& CurrencyExchangeManager::Rate(CurrencyType currencyType) {
    const auto* settings = Initialize_Internal(currencyType)->CurrentCurrencySettings;
    // Only calls that need a rate end here, so Add and CanRemove work for a currency that has
    // none.
    if (!settings) engine::Raise(engine::EnumText(currencyType) + " has no exchange rate");
    return *settings;
}

int CurrencyExchangeManager::Score() const { return playerSave->Score.Value(); }

int CurrencyExchangeManager::GetPrice(CurrencyType currencyType, int quantity) {
    const int perDollar = Rate(currencyType).currencyQuantityPerDollar;
    // A rate of 0 would divide by zero, so it gives a price of 0. At 100 per unit of money, 250
    // cost 2.
    return perDollar == 0 ? 0 : Clamped(int64_t(quantity) / perDollar);
}

int CurrencyExchangeManager::GetMaxBuyQuantity(CurrencyType currencyType) {
    // Multiplies in 64 bits, since the product can exceed an int. At a rate of 100, a score of 500
    // allows 50,000, while 200,000 would give 20,000,000 and is cut to the default limit of
    // 9,999,900.
    return Clamped(std::min<int64_t>(maxQuantity, int64_t(Score()) * Rate(currencyType).currencyQuantityPerDollar));
}

bool CurrencyExchangeManager::Buy(CurrencyType currencyType, int quantity, bool isShowBuyMessage) {
    const auto& sounds = SettingsManager::SoundSettings()->ShopSettings;
    // The payment comes first and decides: if it fails, nothing is added, and the player gets the
    // sound, the notice and the purchase screen in that order.
    if (!CurrencyManager::TryBuy(*playerSave, GetPrice(currencyType, quantity), CurrencyType::GameMoney,
                                 engine::EnumText(currencyType))) {
        PlaySound(sounds.NoMoney);
        ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                    LocalizationManager::Instance().GetColoredText(11115, TextColors::Refusal));
        ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, this);
        return false;
    }
    CurrencyManager::Add(*playerSave, quantity, currencyType);
    PlaySound(sounds.Buy);
    if (isShowBuyMessage) ShowAddText(quantity, currencyType);
    return true;
}

bool CurrencyExchangeManager::Sell(CurrencyType currencyType, int moneyQuantity, bool) {
    // Selling for 3 at a rate of 100 adds -300. The rate is looked up before either balance
    // changes, so a currency without one raises its error before any money is paid out.
    Add(currencyType, Clamped(-int64_t(moneyQuantity) * Rate(currencyType).currencyQuantityPerDollar));
    CurrencyManager::Add(*playerSave, moneyQuantity, CurrencyType::GameMoney);
    PlaySound(SettingsManager::SoundSettings()->ShopSettings.Buy);
    return true;
}

bool CurrencyExchangeManager::AdsReward(CurrencyType currencyType) {
    // Read once, so the amount shown is the amount added.
    const int quantity = Rate(currencyType).AdsRewardCurrencyQuantity();
    Add(currencyType, quantity);
    ShowAddText(quantity, currencyType);
    return true;
}

void CurrencyExchangeManager::Add(CurrencyType currencyType, int quantity) {
    // A negative quantity takes away, which is how Remove and Sell use it. The balance is not
    // checked here; CanRemove is the call for that.
    Initialize_Internal(currencyType)->CurrentCurrencyData->Add(quantity);
    playerSave->CurrenciesSaveEntityManager.Save();
}

bool CurrencyExchangeManager::CanRemove(CurrencyType currencyType, int quantity) {
    return Initialize_Internal(currencyType)->CurrentCurrencyData->OwnedQuantity() >= quantity;
}

void CurrencyExchangeManager::ShowAddText(int quantity, CurrencyType currencyType) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, this,
                                quantity < 1 ? GetMinusFormat(currencyType, quantity)
                                             : GetPlusFormat(currencyType, quantity));
}

void CurrencyExchangeManager::PlaySound(const engine::Held<engine::AudioClip>& clip) {
    // A sound that is not set in the settings is skipped, so the exchange goes on without it.
    if (clip) cameraSounds->PlayOneShot(clip, 1);
}

}
