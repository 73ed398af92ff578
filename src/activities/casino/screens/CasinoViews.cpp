/*
 * Reacts to the casino screens being shown, hidden, refreshed and clicked. The views turn button
 * clicks into calls of std::function members, which the controllers fill in when they initialize.
 * The table views share one base that handles the way out and the chip balance, and roulette adds
 * its spin button on top of it. Leaving a table ends in one exit message, while a roulette spin
 * sends a message and also calls the wheel directly.
 */
#include "activities/casino/screens/CasinoViews.h"

#include "activities/casino/roulette/RouletteWheel.h"
#include "activities/casino/screens/CurrencyExchangeMoneyControl.h"
#include "activities/money/minigames/Minigame.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Dropdown.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/player/camera/CameraManager.h"

ENGINE_DESCRIBE(App::CasinoGameView) {}
ENGINE_DESCRIBE(App::CasinoGameViewController) {}
ENGINE_DESCRIBE(App::CasinoTableView) {
    ENGINE_FIELD(exitButton);
    ENGINE_FIELD(currencyExchangeMoneyControl);
}
ENGINE_DESCRIBE(App::RouletteCasinoMiniGameView) {
    ENGINE_FIELD(resultText);
    ENGINE_FIELD(spinButton);
    ENGINE_FIELD(buttons);
}
ENGINE_DESCRIBE(App::RouletteCasinoMiniGameViewController) {}
ENGINE_DESCRIBE(App::BlackJackCasinoMiniGameView) {}
ENGINE_DESCRIBE(App::BlackJackCasinoMiniGameViewController) {}
ENGINE_DESCRIBE(App::HorsesRaceCasinoMiniGameView) {}
ENGINE_DESCRIBE(App::HorsesRaceCasinoMiniGameViewController) {}

namespace App {

void CasinoGameView::OnShow(bool resume) {
    GameViewBase::OnShow(resume);
    shared->pauseButton.SetActive(true);
    shared->scoreSnippet.SetActive(true);
    shared->crosshair.SetActive(true);
    shared->leftJoystick.SetActive(true);
}

void CasinoGameViewController::OnShow(bool) { gameplayDirector->CameraManager()->SetPlayerCamera(); }

void CasinoTableView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    shared->scoreSnippet.SetActive(false);
    shared->pauseButton.SetActive(true);
}

/// The chip balance stays visible beside other screens, and its key would open the exchange from there.
void CasinoTableView::OnHide(bool suspend) {
    BaseView::OnHide(suspend);
    if (currencyExchangeMoneyControl) currencyExchangeMoneyControl->Hide();
}

// The handler reads onExitClick at the moment of the click, so the controller may assign it after
// the inputs are registered. It has to be assigned before the first click, because calling an
// empty std::function throws.
void CasinoTableView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    inputs.OnClick(exitButton, [this] { onExitClick(); });
    // Without m_input the exit button is the only way out that is registered here.
    if (!m_input) return;
    inputs.OnClick(m_input->No, [this] {
        if (engine::Input::LastDevice() != engine::InputDevice::Gamepad) return; // on a keyboard the same key pauses
        engine::List<engine::Ref<engine::Dropdown>> lists;
        engine::Scenes::FindAll(lists);
        // An open dropdown takes the press first, so with one list open the first press closes it
        // and the second leaves the table. Leaving goes through the button's own click, so the
        // gamepad and the pointer end in the same handler.
        if (const auto* open = lists.Find([](const auto& list) { return list->IsOpen(); }))
            (*open)->Close();
        else
            exitButton->Click();
    });
}

/// After a click the gamepad's cursor is hidden and reads nothing, so the stick brings it back from here.
void CasinoTableView::OnRefresh(bool) {
    if (m_input) m_input->Joystick.GetAxes();
}

void CasinoTableView::ShowChips() {
    if (!currencyExchangeMoneyControl) return;
    // Initialize has to come before Show, which reads the data context that Initialize creates.
    currencyExchangeMoneyControl->Initialize(ServiceLocator::Get<MiniGameService>()->Config().CurrencyType());
    currencyExchangeMoneyControl->Show();
}

void CasinoTableView::RefreshChips() {
    if (currencyExchangeMoneyControl) currencyExchangeMoneyControl->Refresh();
}

void detail::SendCasinoExit(engine::Component* sender) {
    ServiceLocator::SendMessage(MessageID::CasinoMiniGames::Exit, sender);
}

void RouletteCasinoMiniGameView::OnRegisterInputs() {
    CasinoTableView::OnRegisterInputs();
    inputs.OnClick(spinButton, [this] { onSpinClick(); });
}

void RouletteCasinoMiniGameViewController::OnInitialize() {
    // The base call wires onExitClick; without it the exit button would call an empty function.
    CasinoTableController::OnInitialize();
    view->onSpinClick = [this] { OnSpin(); };
}

void RouletteCasinoMiniGameViewController::OnShow(bool resume) {
    CasinoTableController::OnShow(resume);
    view->resultText->SetText("");
}

void RouletteCasinoMiniGameViewController::OnSpin() {
    view->resultText->SetText("");
    // The buttons go before the message and the wheel, so they are already inactive when the spin
    // begins.
    view->SetActiveButtons(false);
    ServiceLocator::SendMessage(MessageID::Roulette::Spin, this);
    if (const auto wheel = engine::Scenes::Find<RouletteGame::EuropeanWheel>()) wheel->Spin(); // it ignores the message
    RouletteGame::AudioManager::instance->PlayButtonSound(0.3f);
}

// The table is cleared before the base sends the exit message, so whoever receives that message
// finds the results reset and the bets gone.
void RouletteCasinoMiniGameViewController::OnExit() {
    RouletteGame::ResultManager::Reset(); // what lies on the table is lost
    RouletteGame::BetHistoryManager::instance->ClearBets();
    CasinoTableController::OnExit();
}

}
