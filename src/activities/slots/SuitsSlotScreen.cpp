/*
 * Connects the slot scene to the game's own interface: its exit button, its back and pause keys
 * and its chip display. The view turns input into the callbacks onExitClick and onBack, which the
 * controller fills in with an exit message and a call to the slot's own GoBack. Back closes one
 * open thing at a time and leaves the game only when nothing was left to close.
 */
#include "activities/slots/SuitsSlotScreen.h"
#include "activities/money/minigames/Minigame.h"
#include "activities/slots/QvSuitsSlotController.h"
#include "activities/slots/bonus/DailyGifts.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"

ENGINE_DESCRIBE(App::Slots::SuitsSlotCasinoMiniGameView) {
    ENGINE_FIELD(currencyExchangeMoneyControl);
    ENGINE_FIELD(exitButton);
}
ENGINE_DESCRIBE(App::Slots::SuitsSlotCasinoMiniGameViewController) {}

namespace App::Slots {

void SuitsSlotCasinoMiniGameView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    m_ShownFrame = engine::Time::Frame();
    if (shared) shared->pauseButton.SetActive(true);
    engine::EventSystem::SetSendsNavigation(true);
}

void SuitsSlotCasinoMiniGameView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    // The callback is looked up at the click, not here, so the controller may set it before or
    // after the inputs are registered.
    inputs.OnClick(exitButton, [this] { onExitClick(); });
    if (m_input)
        inputs.OnClick(m_input->No, [this] {
            // When one press counts as both No and Pause, this handler stands back and leaves it
            // to TakePauseKey. Otherwise the same press could close two things.
            if (!m_input->Pause.GetClick() && !onBack()) onExitClick();
        });
}

// Escape closes what is open, and pauses in the bare lobby. The press that closed another screen does neither.
bool SuitsSlotCasinoMiniGameView::TakePauseKey() {
    return m_input && m_input->No.GetClick() && (m_ShownFrame == engine::Time::Frame() || onBack());
}

void SuitsSlotCasinoMiniGameViewController::OnInitialize() {
    BaseController::OnInitialize();
    view->onExitClick = [this] { ServiceLocator::SendMessage(MessageID::CasinoMiniGames::Exit, this); };
    view->onBack = [] { return QvSuitsSlotController::Instance->GoBack(); };
}

void SuitsSlotCasinoMiniGameViewController::OnShow(bool) {
    view->currencyExchangeMoneyControl->Initialize(ServiceLocator::Get<MiniGameService>()->Config().CurrencyType());
    view->currencyExchangeMoneyControl->Show();
}

// A player without chips gets his daily gift before he is asked to buy some.
void SuitsSlotCasinoMiniGameViewController::OnRefresh(bool) {
    const auto gifts = DailyRewardController::Instance;
    // Day 0 is a real gift and a negative day means none, hence the test for >= 0.
    const bool isBusy = (gifts && gifts->RewardDay() >= 0) || QvSuitsSlotController::Instance->Overlay();
    view->currencyExchangeMoneyControl->Refresh(!isBusy);
}

}
