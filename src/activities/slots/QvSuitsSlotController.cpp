/*
 * Runs the slot machine scene, switching between a lobby and one game at a time. Choosing a game
 * clears the game slot, instantiates the new game there and keeps its SlotController, through
 * which the rest of the code reaches the controls. In the late part of a frame the controller fits
 * the canvas to the screen and leaves input to the topmost layer, whether pop-up, bonus wheel or
 * game. SpinButtonBehavior tells a short press, which spins once, from a long hold, which starts
 * automatic spins.
 */
#include "activities/slots/QvSuitsSlotController.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/SoundMaster.h"
#include "activities/slots/SuitsSlotLocalization.h"
#include "activities/slots/bonus/WheelController.h"
#include "activities/slots/machine/SlotController.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventSystem.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/sound/MusicPlayer.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"

ENGINE_DESCRIBE(App::Slots::SuitsSlotExitManager) {}
ENGINE_DESCRIBE(App::Slots::SuitsSlotManager) {
    ENGINE_FIELD(lobbyCanvas);
    ENGINE_FIELD(slotMenuCanvas);
    ENGINE_FIELD(gameSlot);
}
ENGINE_DESCRIBE(App::Slots::QvSuitsSlotController) {
    ENGINE_FIELD(suitsSlotManager);
    ENGINE_FIELD(suitsSlotGames);
    ENGINE_FIELD(suitsSlotGamesInfo);
    ENGINE_FIELD(gameSlot);
    ENGINE_FIELD(m_Everything);
    ENGINE_FIELD(m_BelowOverlays);
    ENGINE_FIELD(m_LobbyButton);
    ENGINE_FIELD(m_SpinButton);
    // Operations are registered under string names, so a caller that goes by name depends on the
    // string and not on the C++ function's name.
    type.Operation("LoadSlotSuitsGame", &App::Slots::QvSuitsSlotController::LoadSlotSuitsGame);
    type.Operation("LoadLobby", &App::Slots::QvSuitsSlotController::LoadLobby);
    type.Operation("ShowGameInfo", &App::Slots::QvSuitsSlotController::ShowGameInfo);
    type.Operation("AutoSpinMinusClick", &App::Slots::QvSuitsSlotController::AutoSpinMinusClick);
    type.Operation("AutoSpinPlusClick", &App::Slots::QvSuitsSlotController::AutoSpinPlusClick);
    type.Operation("LinesMinusClick", &App::Slots::QvSuitsSlotController::LinesMinusClick);
    type.Operation("LinesPlusClick", &App::Slots::QvSuitsSlotController::LinesPlusClick);
    type.Operation("LineBetPlusClick", &App::Slots::QvSuitsSlotController::LineBetPlusClick);
    type.Operation("LineBetMinusClick", &App::Slots::QvSuitsSlotController::LineBetMinusClick);
    type.Operation("MaxBetClick", &App::Slots::QvSuitsSlotController::MaxBetClick);
    type.Operation("SpinClick", &App::Slots::QvSuitsSlotController::SpinClick);
    type.Operation("AutoSpinClick", &App::Slots::QvSuitsSlotController::AutoSpinClick);
}
ENGINE_DESCRIBE(App::Slots::SpinButtonBehavior) { ENGINE_FIELD(autoText); }

namespace App::Slots {

// Until the next scene is there, this one runs on: automatic spins would go on taking bets.
void SuitsSlotExitManager::OnDeinitialize() {
    CasinoMiniGameManagerBase::OnDeinitialize();
    if (const auto controller = QvSuitsSlotController::Instance) controller->LoadLobby();
}

// The lobby is the exact opposite of the menu and the game slot, so the two views are never
// switched on together.
void SuitsSlotManager::SetGameCanvasVisibility(bool showsGame) {
    lobbyCanvas->SetActive(!showsGame);
    slotMenuCanvas->SetActive(showsGame);
    gameSlot->SetActive(showsGame);
}

void QvSuitsSlotController::OnFirstFrame() {
    if (const auto cityMusic = engine::Scenes::Find<MusicPlayer>()) cityMusic->Stop(); // the scene has its own
    LoadLobby();
    ServiceLocator::SubscribeMessage(
        MessageID::GUI::LanguageChanged, this, [this](const engine::Payload&, const engine::Payload&) {
            // With a game loaded its controls do the translating; in the lobby there are none, so
            // the localization is called directly.
            const auto controls = Controls();
            controls ? controls->Translate() : SuitsSlotLocalization::Instance->Translate();
        });
}

// index picks from both lists, so they must run in parallel and the index must be valid in each.
// The old game goes first, because DestroyActiveGame clears whatever is under gameSlot and would
// take the new one too. It also stops all sound, which is why the music starts last.
void QvSuitsSlotController::LoadSlotSuitsGame(int index) {
    DestroyActiveGame();
    RegisterSlot(suitsSlotGames[size_t(index)]->Instantiate(gameSlot));
    popUpsController = suitsSlotGamesInfo[size_t(index)];
    suitsSlotManager->ActivateGameView();
    SlotSoundController::Instance->PlayCurrentMusic();
}

void QvSuitsSlotController::RegisterSlot(const Node& game) { slotController = game->FindComponent<SlotController>(); }

void QvSuitsSlotController::LoadLobby() {
    DestroyActiveGame();
    suitsSlotManager->ActivateLobbyView();
    SlotSoundController::Instance->PlayCurrentMusic();
}

void QvSuitsSlotController::DestroyActiveGame() {
    SlotSoundController::Instance->StopPlayAll();
    for (const Node& game : gameSlot->Children()) game->Destroy();
}

void QvSuitsSlotController::ShowGameInfo() { SlotGuiController::Instance->ShowPopUp(popUpsController); }

Ref<SlotControls> QvSuitsSlotController::Controls() const {
    return slotController ? slotController->controls : Ref<SlotControls>();
}

// The wheel counts as topmost when there is no pop-up or when the top one is a ScreenPU; any other
// pop-up lies over the wheel. The result is empty when nothing covers the game.
Node QvSuitsSlotController::Overlay() const {
    const auto popUp = SlotGuiController::Instance->TopPopUp();
    if (const auto wheel = m_Everything->FindInChildren<WheelController>(); wheel && (!popUp || popUp.As<ScreenPU>()))
        return wheel->Sceneling();
    return popUp ? popUp->Sceneling() : Node();
}

// A missing ViewsManager counts as covered, which keeps the scene from taking input.
bool QvSuitsSlotController::IsCovered() {
    const auto views = ServiceLocator::Get<ViewsManager>();
    return !views || !views->CompareActiveViewType(PanelType::SuitsSlotGame);
}

// Undoes one layer per call: first the overlay, then automatic spins, then the game itself. During
// a spin, or with free spins left, the call does nothing and still returns true, so the step
// counts as handled. False is returned in the lobby, where nothing is left to close.
bool QvSuitsSlotController::GoBack() {
    const auto controls = Controls();
    if (const Node overlay = Overlay()) {
        // Overlay yields either a pop-up's node or the wheel's, so one without a PopUpsController
        // is the wheel, which is closed by clicking its background button.
        if (const auto popUp = overlay->FindComponent<PopUpsController>())
            popUp->Dismiss();
        else
            overlay->FindComponent<WheelController>()->BackGroundButton()->Click();
    } else if (!controls) {
        return false;
    } else if (controls->Auto()) {
        controls->ResetAutoSpinsMode();
    } else if (!slotController->IsSpinning() && !controls->HasFreeSpin()) {
        LoadLobby();
    }
    return true;
}

void QvSuitsSlotController::OnLateFrame(float) {
    FitToScreen();
    FocusTopLayer();
}

// The layout fills its reference size, so all of that stays in view whatever the screen's shape.
void QvSuitsSlotController::FitToScreen() const {
    const auto scaler = m_Everything->FindComponent<engine::CanvasScaler>();
    const Vector2 room = engine::Canvas::ScreenSize(), needed = scaler->ReferenceSize();
    // Compares the two aspect ratios by cross-multiplying. For a reference size of 1600 by 1000, a
    // screen of 2000 by 1000 gives 2,000,000 against 1,600,000, so it is wider and 1 matches the
    // height; a screen of 1200 by 1000 gives 1,200,000, and 0 matches the width.
    const float match = room.x * needed.y > room.y * needed.x ? 1 : 0;
    if (scaler->Match() != match) scaler->SetMatch(match);
}

// Keeps keys and gamepads on the topmost layer.
void QvSuitsSlotController::FocusTopLayer() {
    const Node overlay = Overlay();
    const bool isCovered = IsCovered();
    // Equality means the state is wrong, as interactable must be the opposite of covered; it is
    // written only then.
    if (m_Everything->IsInteractable() == isCovered) m_Everything->SetInteractable(!isCovered);
    if (m_BelowOverlays->IsInteractable() == bool(overlay)) m_BelowOverlays->SetInteractable(!overlay);
    // Only the overlay's own pop-up takes input. With the wheel on top, every pop-up is switched
    // off.
    for (const auto& popUp : SlotGuiController::Instance->GetAllPopUps())
        popUp->Sceneling()->FindOrAdd<engine::CanvasGroup>()->SetInteractable(popUp->Sceneling() == overlay);

    Ref<engine::Button> focus;
    // The first usable button wins, so without an overlay the spin button comes before the lobby
    // button.
    for (const auto& button : overlay ? GetComponentsInChildrenSafe<engine::Button>(overlay, true)
                                      : List<Ref<engine::Button>>{m_SpinButton, m_LobbyButton})
        if (!focus && button->IsActiveAndEnabled() && button->IsInteractable() &&
            button->NavigationMode() != engine::Selectable::Navigation::None)
            focus = button;
    // Acts only when the target changes; selecting on every frame would undo the player's own
    // navigation. An empty focus is stored too, so a button that becomes usable again is selected
    // anew.
    if (std::exchange(m_Focus, focus) == focus || !focus) return;
    engine::EventSystem::SetFirstSelected(focus->Sceneling());
    if (InputHelperManager::IsGamepad() || InputHelperManager::IsKeyboard()) focus->Select();
}

void SpinButtonBehavior::OnFirstFrame() {
    m_Button = FindComponent<engine::Button>();
    m_Button->Clicked().Add(this, [this] {
        // With the key still down it isn't yet known whether this is a tap or a hold, so the spin
        // waits for OnFrame to see the release. Other clicks go through at once.
        m_IsKeyDown = ServiceLocator::GetInput()->Yes.GetButton();
        if (!m_IsKeyDown) Click();
    });
}

// Swallows the click that ends a long hold, since that hold has already started automatic spins.
void SpinButtonBehavior::Click() {
    if (!std::exchange(m_HasFired, false)) QvSuitsSlotController::Instance->SpinClick();
}

void SpinButtonBehavior::OnFrame(float deltaTime) {
    const auto controls = QvSuitsSlotController::Instance->Controls();
    if (!controls) return;
    if (m_IsKeyDown && !ServiceLocator::GetInput()->Yes.GetButton()) {
        m_IsKeyDown = false;
        // The button may have been disabled while the key was held; the press is then dropped.
        if (m_Button->IsInteractable()) Click();
    }
    const bool isHeld = m_IsKeyDown || m_Button->CurrentState() == engine::Selectable::State::Pressed;
    // downTime still has the previous frame's value here, so the flag outlives the frame of
    // release and a click arriving then can be swallowed. After a hold of 2 seconds, the first
    // frame without a press sets downTime to 0 and the next one clears the flag.
    if (!isHeld && downTime == 0) m_HasFired = false;
    downTime = isHeld ? downTime + deltaTime : 0;
    // m_HasFired limits this to once per hold, and a hold while automatic spins are running starts
    // nothing.
    if (downTime > HoldTime && !m_HasFired && !controls->Auto()) {
        m_HasFired = true;
        controls->SetAutoMode();
    }
    // Set on each frame with a game loaded, so the label follows changes of mode and language
    // without a notification.
    const auto& texts = *SuitsSlotLocalization::Instance;
    SetTextString(autoText, controls->Auto() ? texts.autoText : texts.holdToAutoSpin);
}

}
