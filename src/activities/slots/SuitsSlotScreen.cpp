#include "activities/slots/SuitsSlotScreen.h"
#include "activities/money/minigames/Minigame.h"
#include "activities/slots/QvSuitsSlotController.h"
#include "app/messaging/MessageID.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/ui/EventSystem.h"
#include "input/InputActions.h"

ENGINE_DESCRIBE(App::Slots::SuitsSlotCasinoMiniGameView) {
    ENGINE_FIELD(currencyExchangeMoneyControl);
    ENGINE_FIELD(exitButton);
}
ENGINE_DESCRIBE(App::Slots::SuitsSlotCasinoMiniGameViewController) {}

namespace App::Slots {

void SuitsSlotCasinoMiniGameView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    if (shared) shared->pauseButton.SetActive(true);
    engine::EventSystem::SetSendsNavigation(true);
}

void SuitsSlotCasinoMiniGameView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(exitButton, [this] { onExitClick(); });
    if (m_input) inputs.OnClick(m_input->No, [this] { onBack(); });
}

void SuitsSlotCasinoMiniGameViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->onExitClick = [this] { ServiceLocator::SendMessage(MessageID::CasinoMiniGames::Exit, this); };
    view->onBack = [this] {
        if (!QvSuitsSlotController::Instance->GoBack()) view->onExitClick();
    };
}

void SuitsSlotCasinoMiniGameViewController::OnShow(bool) {
    view->currencyExchangeMoneyControl->Initialize(ServiceLocator::Get<MiniGameService>()->Config().CurrencyType());
    view->currencyExchangeMoneyControl->Show();
}

}
