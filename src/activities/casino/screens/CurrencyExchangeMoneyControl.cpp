#include "activities/casino/screens/CurrencyExchangeMoneyControl.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/DialogContexts.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/wallet/CurrencyExchangeManager.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/catalogues/CurrencyExchangeSettings.h"

ENGINE_DESCRIBE(App::CurrencyExchangeMoneyControl) {
    ENGINE_FIELD(icon);
    ENGINE_FIELD(currencyValue);
    ENGINE_FIELD(currencyExchangeButton);
    ENGINE_FIELD(m_FirstChips);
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

void CurrencyExchangeMoneyControl::Show() {
    if (const auto* settings = dataContext->CurrencyInfo->CurrentCurrencySettings;
        settings && settings->CurrencyImage())
        icon->SetSprite(settings->CurrencyImage());
    currencyValue->SetText(GetFormatWithoutSymbol(dataContext->CurrencyType, Quantity()));
    Hide();
    currencyExchangeButton->Clicked().Add(this, [this] { OpenExchange(false); });
    if (!HasGameMoney()) timerCheck.Run(1);
}

void CurrencyExchangeMoneyControl::Refresh(bool mayOffer, int laid) {
    currencyValue->SetText(GetFormatWithoutSymbol(dataContext->CurrencyType, std::max(Quantity() - laid, 0)));
    if (HasGameMoney()) timerCheck.Stop(); // a gift came first
    if (mayOffer && !isCheckCompleted && timerCheck.Done()) Offer();
}

void CurrencyExchangeMoneyControl::Hide() { currencyExchangeButton->Clicked().Clear(); }

void CurrencyExchangeMoneyControl::Offer() {
    const auto exchange = ServiceLocator::Get<CurrencyExchangeManager>();
    const int affordable = std::min(m_FirstChips, exchange->GetMaxBuyQuantity(dataContext->CurrencyType));
    if (affordable <= 0) return OpenExchange(true);
    isCheckCompleted = true;
    constexpr int QuestionTextID = 81009;
    const auto question = std::make_shared<YesNoViewContext>();
    question->SetMessage(engine::Format(
        LocalizationManager::GetLocalizedText(QuestionTextID), affordable,
        GetFormatWithSymbol(CurrencyType::GameMoney, exchange->GetPrice(dataContext->CurrencyType, affordable))));
    question->IsShowAsNestedView = true;
    question->OnViewResult.Add(this, [this, affordable](const engine::Ref<YesNoViewContext>& answered) {
        if (answered->Result == DialogResult::Yes)
            ServiceLocator::Get<CurrencyExchangeManager>()->Buy(dataContext->CurrencyType, affordable, true);
    });
    ServiceLocator::SendMessage(MessageID::DialogView::ShowDialogView, this, question);
}

void CurrencyExchangeMoneyControl::OpenExchange(bool isIgnorePostponed) {
    isCheckCompleted = true;
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::CurrencyExchange, dataContext, isIgnorePostponed);
}

}
