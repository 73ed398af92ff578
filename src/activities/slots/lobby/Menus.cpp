#include "activities/slots/lobby/Menus.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/lobby/SceneLoader.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "foundation/app/localization/LocalizationManager.h"

ENGINE_DESCRIBE(App::Slots::SlotMenuController) {
    type.Operation("Lobby_Click", &App::Slots::SlotMenuController::Lobby_Click);
}
ENGINE_DESCRIBE(App::Slots::LobbyMenuController) {
    type.Operation("ResetPlayer", &App::Slots::LobbyMenuController::ResetPlayer);
}
ENGINE_DESCRIBE(App::Slots::LockButton) {
    ENGINE_FIELD(level);
    ENGINE_FIELD(m_Lock);
}

namespace App::Slots {

void SlotMenuController::Lobby_Click() { SceneLoader::Instance->LoadScene(0); }

void LobbyMenuController::ResetPlayer() {
    constexpr int ResetTextID = 90000, QuestionTextID = 90001;
    SlotGuiController::Instance->ShowMessageWithYesNoButton(
        LocalizationManager::GetLocalizedText(ResetTextID), LocalizationManager::GetLocalizedText(QuestionTextID),
        [] { SlotPlayer::Instance->SetDefaultData(); }, [] {});
}

void LockButton::OnFrame(float) {
    const bool isOpen = SlotPlayer::Instance->Level() >= level;
    FindComponent<engine::Button>()->SetInteractable(isOpen);
    if (m_Lock) m_Lock->SetActive(!isOpen);
}

}
