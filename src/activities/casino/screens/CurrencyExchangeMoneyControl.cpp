/*
 * Shows the player's balance in one currency and opens the exchange, either on a click or by
 * itself when the balance is empty. Initialize has to come first, because the other steps read the
 * currency from the data context it builds. Show then connects the button and starts a timer if
 * there is no money, and repeated Refresh calls watch that timer. Both ways of opening set the
 * same flag, so the exchange no longer opens by itself after either.
 */
#include "activities/casino/screens/CurrencyExchangeMoneyControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/wallet/CurrencyExchangeManager.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/catalogues/CurrencyExchangeSettings.h"

ENGINE_DESCRIBE(App::CurrencyExchangeMoneyControl) {
    ENGINE_FIELD(icon);
    ENGINE_FIELD(currencyValue);
    ENGINE_FIELD(currencyExchangeButton);
}

namespace App {

void CurrencyExchangeMoneyControl::Initialize(CurrencyType currencyType) {
    dataContext = std::make_shared<CurrencyExchangeDataContext>(currencyType);
    ServiceLocator::Get<CurrencyExchangeManager>()->InitializeByData(*dataContext);
}

int CurrencyExchangeMoneyControl::Quantity() const {
    return CurrencyManager::GetCurrencyQuantity(*ServiceLocator::Get<CurrencyExchangeManager>()->PlayerSaveEntity(),
                                                dataContext->CurrencyType);
}

// The icon keeps its present sprite when the currency has no settings or no image.
void CurrencyExchangeMoneyControl::Show() {
    if (const auto* settings = dataContext->CurrencyInfo->CurrentCurrencySettings;
        settings && settings->CurrencyImage())
        icon->SetSprite(settings->CurrencyImage());
    currencyValue->SetText(GetFormatWithoutSymbol(dataContext->CurrencyType, Quantity()));
    // Clearing the handlers first keeps a repeated Show from stacking them, which would open the
    // exchange several times per click.
    Hide();
    currencyExchangeButton->Clicked().Add(this, [this] { OpenExchange(false); });
    if (!HasGameMoney()) timerCheck.Run(1);
}

void CurrencyExchangeMoneyControl::Refresh(bool mayOffer) {
    currencyValue->SetText(GetFormatWithoutSymbol(dataContext->CurrencyType, Quantity()));
    if (HasGameMoney()) timerCheck.Stop(); // a gift came first
    // While mayOffer is false the flag stays unset, so a later call can still make the offer.
    if (mayOffer && !isCheckCompleted && timerCheck.Done()) OpenExchange(true);
}

// Removes every click handler of the button, not only the one added by Show.
void CurrencyExchangeMoneyControl::Hide() { currencyExchangeButton->Clicked().Clear(); }

void CurrencyExchangeMoneyControl::OpenExchange(bool isIgnorePostponed) {
    isCheckCompleted = true;
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::CurrencyExchange, dataContext, isIgnorePostponed);
}

}
