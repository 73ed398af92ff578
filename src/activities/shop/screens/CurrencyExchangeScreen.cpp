/*
 * Exchanges game money for a casino's chips or back, with one flag giving the direction. The
 * controller takes the currency from its context, limits the quantity to what the player can pay,
 * and redraws texts and cost at each refresh. InitializeQuantity has to run whenever the balance
 * or the direction changes, so opening, trading, switching and a saved score all lead to it.
 * Messages on opening and closing tell listeners that the exchange has begun or ended.
 */
#include "activities/shop/screens/CurrencyExchangeScreen.h"

#include "activities/casino/screens/CurrencyExchangeMoneyControl.h"
#include "activities/money/minigames/Minigame.h"
#include "activities/shop/ShopFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/QuantityControl.h"
#include "foundation/input/InputActions.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyManager.h"

ENGINE_DESCRIBE(App::CurrencyExchangeScreenView) {
    ENGINE_FIELD(quantityControl);
    ENGINE_FIELD(buyButton);
    ENGINE_FIELD(cancelButton);
    ENGINE_FIELD(switchButton);
    ENGINE_FIELD(exchangeText);
    ENGINE_FIELD(exchangeRateText);
    ENGINE_FIELD(costsText);
}
ENGINE_DESCRIBE(App::CurrencyExchangeScreenViewController) {}

namespace App {

void CurrencyExchangeScreenView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(true);
    SelectFirst(buyButton);
}

// Reports a click on the No input and does nothing about it here; before an input is assigned the
// answer is false.
bool CurrencyExchangeScreenView::TakePauseKey() { return m_input && m_input->No.GetClick(); }

void CurrencyExchangeScreenViewController::OnShow(bool) {
    exchange = ServiceLocator::Get<CurrencyExchangeManager>();
    // The context must exist before anything below runs, since the rate and the limits are read
    // from it. Without one, the currency comes from the current mini-game's configuration.
    if (!context) {
        m_SceneContext = std::make_shared<CurrencyExchangeDataContext>(
            ServiceLocator::Get<MiniGameService>()->Config().CurrencyType());
        context = m_SceneContext.get();
    }
    exchange->InitializeByData(*context);
    ServiceLocator::SendMessage(MessageID::CurrencyExchange::ExchangeMoney, this,
                                std::make_shared<CurrencyExchangeStateDataContext>(true));
    m_Chips = engine::Scenes::Find<CurrencyExchangeMoneyControl>();
    InitializeQuantity();
    view->quantityControl->Show();
    m_Buttons.OnClick(view->buyButton, [this] { OnBuy(); });
    m_Buttons.OnClick(view->cancelButton, [this] { OnCancel(); });
    m_Buttons.OnClick(view->switchButton, [this] { OnSwitch(); });
    // Money can change while the screen is open, so each save of the score sets the limits again.
    // OnHide removes this listener.
    gameplayDirector->Saves()->playerSave.Score.PropertySavedEvent.AddUnique(
        this, &CurrencyExchangeScreenViewController::InitializeQuantity);
}

void CurrencyExchangeScreenViewController::OnHide(bool) {
    view->quantityControl->Hide();
    m_Buttons.Clear();
    gameplayDirector->Saves()->playerSave.Score.PropertySavedEvent.RemoveAll(this);
    ServiceLocator::SendMessage(MessageID::CurrencyExchange::ExchangeMoney, this,
                                std::make_shared<CurrencyExchangeStateDataContext>(false));
}

// Zero stands for a currency without rate settings; MaxQuantity and the cost then become zero too,
// and nothing can be traded.
int CurrencyExchangeScreenViewController::Rate() const {
    const CurrencyExchangeRateSettings* settings = context->CurrencyInfo->CurrentCurrencySettings;
    return settings ? settings->currencyQuantityPerDollar : 0;
}

// Counts chips when buying and units of game money when selling. At 100 chips a unit, 250 chips
// sell for at most 2 units, and the division leaves 50 chips over. The early return also guards
// that division against a zero rate.
int CurrencyExchangeScreenViewController::MaxQuantity() const {
    if (Rate() <= 0) return 0;
    if (!isRevertToGameMoney) return std::max(0, exchange->GetMaxBuyQuantity(context->CurrencyType));
    const int chips =
        CurrencyManager::GetCurrencyQuantity(gameplayDirector->Saves()->playerSave, context->CurrencyType);
    return std::max(0, chips / Rate());
}

void CurrencyExchangeScreenViewController::InitializeQuantity() {
    // At a rate of 100 the last argument is 100 for buying, where the quantity is in chips, and 1
    // for selling, where it is in game money.
    view->quantityControl->Initialize(0, MaxQuantity(), isRevertToGameMoney ? 1 : std::max(Rate(), 0));
}

void CurrencyExchangeScreenViewController::OnRefresh(bool) {
    constexpr int ExchangeTextID = 12500, RateTextID = 4100, CostTextID = 11012;
    std::string given = LocalizationManager::GetEnumText(CurrencyType::GameMoney),
                received = LocalizationManager::GetEnumText(context->CurrencyType);
    // From here on, given names what the player pays with, whichever way the exchange goes.
    if (isRevertToGameMoney) std::swap(given, received);
    const int quantity = view->quantityControl->Quantity();
    // Selling 3 units at a rate of 100 costs 300 chips, worked out here; the price of buying comes
    // from the exchange manager.
    const int cost = Rate() <= 0           ? 0
                     : isRevertToGameMoney ? quantity * Rate()
                                           : exchange->GetPrice(context->CurrencyType, quantity);
    view->exchangeText->SetText(engine::Format(ShopFeedback::Text(ExchangeTextID), given, received));
    // The ratio reads given to received: 1:100 when buying and 100:1 when selling.
    view->exchangeRateText->SetText(ShopFeedback::Text(RateTextID) + engine::Format(" {0}:{1}",
                                                                                    isRevertToGameMoney ? Rate() : 1,
                                                                                    isRevertToGameMoney ? 1 : Rate()));
    view->costsText->SetText(ShopFeedback::Text(CostTextID) + engine::Format(": {0:N0} {1}", cost, given));
    view->quantityControl->Refresh();
    if (m_Chips) m_Chips->Refresh(false);
}

void CurrencyExchangeScreenViewController::OnBuy() {
    // Automatic spins go on behind this screen, so there may be fewer chips than when it was set.
    const int quantity = std::min(view->quantityControl->Quantity(), MaxQuantity());
    // Covers a quantity left at zero as well as one that the fresh limit has cut to zero.
    if (quantity <= 0) return ShopFeedback::PlayNoMoney();
    if (isRevertToGameMoney)
        exchange->Sell(context->CurrencyType, quantity, true);
    else
        exchange->Buy(context->CurrencyType, quantity, true);
    // The trade has changed the balance, so the old upper limit no longer holds.
    InitializeQuantity();
}

void CurrencyExchangeScreenViewController::OnSwitch() {
    // The quantity changes its unit along with the direction, so it has to be set up anew. The
    // flag is not reset on opening, and a reopened screen keeps the last direction.
    isRevertToGameMoney = !isRevertToGameMoney;
    InitializeQuantity();
}

// At a casino table this shows that table's own panel. Elsewhere it steps back to the previous
// view, or to the game panel if there is none.
void CurrencyExchangeScreenViewController::OnCancel() {
    switch (SceneHelper::GetActiveSceneType()) {
    case SceneType::RouletteMiniGame: viewsManager->ShowView(PanelType::RouletteGame); break;
    case SceneType::BlackJackMiniGame: viewsManager->ShowView(PanelType::BlackJackGame); break;
    case SceneType::HorsesRaceMiniGame: viewsManager->ShowView(PanelType::HorsesRaceGame); break;
    case SceneType::SuitsSlotMiniGame: viewsManager->ShowView(PanelType::SuitsSlotGame); break;
    default: // this screen is a gameplay screen itself, and so the last one
        if (!viewsManager->BackNestedView()) viewsManager->ShowView(PanelType::Game);
    }
}

}
