#include "activities/casino/CurrencyMoneyGameProvider.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "activities/money/minigames/Minigame.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/player/CurrenciesSaveEntity.h"
#include "foundation/save/wallet/CurrencyExchangeManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/SoundSettings.h"

ENGINE_DESCRIBE(App::CurrencyMoneyGameProvider) {}

namespace App {

void CurrencyMoneyGameProvider::OnInitialize() {
    GameplayManager::OnInitialize();
    currencyExchangeManager = m_GameplayDirector->GetGameService<CurrencyExchangeManager>();
    miniGameService = ServiceLocator::Get<MiniGameService>();
    currencyInfo = (*currencyExchangeManager)[miniGameService->Config().CurrencyType()];
    auto& save = m_GameplayDirector->Saves()->playerSave;
    if (const int left = save.GetInt(OnTableKey()); left > 0) currencyExchangeManager->Add(CurrencyType(), left);
    save.SaveParam(OnTableKey(), 0);
}

void CurrencyMoneyGameProvider::OnDeinitialize() { SetOnTable(0); }

std::string CurrencyMoneyGameProvider::OnTableKey() const {
    return "casinoOnTable" + std::to_string(int(CurrencyType()));
}

void CurrencyMoneyGameProvider::SetOnTable(int quantity) {
    if (GetIsInitialized() && std::exchange(m_OnTable, quantity) != quantity)
        m_GameplayDirector->Saves()->playerSave.SaveParam(OnTableKey(), quantity);
}

int CurrencyMoneyGameProvider::CurrencyQuantity() const { return currencyInfo->CurrentCurrencyData->OwnedQuantity(); }
CurrencyType CurrencyMoneyGameProvider::CurrencyType() const {
    return currencyInfo->CurrentCurrencyData->CurrencyType();
}

void CurrencyMoneyGameProvider::Win(int quantity) {
    if (GetIsInitialized()) currencyExchangeManager->Add(CurrencyType(), quantity);
}
void CurrencyMoneyGameProvider::Bet(int quantity) { currencyExchangeManager->Remove(CurrencyType(), quantity); }
bool CurrencyMoneyGameProvider::CanBet(int quantity) {
    return currencyExchangeManager->CanRemove(CurrencyType(), quantity);
}

void CurrencyMoneyGameProvider::PlayCashSound() { Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.Buy); }
void CurrencyMoneyGameProvider::PlayFailedSound() {
    Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.NoMoney);
}

}
