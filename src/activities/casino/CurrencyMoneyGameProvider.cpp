/*
 * Lets a casino game bet and win in the currency named by the current minigame's configuration.
 * OnInitialize looks up that currency once; balance and type are then read through the stored
 * entry, while changes go through the exchange manager. The sounds are separate calls, so a caller
 * plays them itself after a bet or a refusal.
 */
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
    // Needs the two lookups above it: the manager is indexed by the type that the minigame's
    // configuration gives. The other methods rely on this entry, so they must wait for
    // initialisation.
    currencyInfo = (*currencyExchangeManager)[miniGameService->Config().CurrencyType()];
}

// Read afresh on each call, so no copy of the balance has to be kept in step with Win and Bet.
int CurrencyMoneyGameProvider::CurrencyQuantity() const { return currencyInfo->CurrentCurrencyData->OwnedQuantity(); }
CurrencyType CurrencyMoneyGameProvider::CurrencyType() const {
    return currencyInfo->CurrentCurrencyData->CurrencyType();
}

void CurrencyMoneyGameProvider::Win(int quantity) { currencyExchangeManager->Add(CurrencyType(), quantity); }
void CurrencyMoneyGameProvider::Bet(int quantity) { currencyExchangeManager->Remove(CurrencyType(), quantity); }
bool CurrencyMoneyGameProvider::CanBet(int quantity) {
    return currencyExchangeManager->CanRemove(CurrencyType(), quantity);
}

void CurrencyMoneyGameProvider::PlayCashSound() { Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.Buy); }
void CurrencyMoneyGameProvider::PlayFailedSound() {
    Feedback::Play(SettingsManager::SoundSettings()->ShopSettings.NoMoney);
}

}
