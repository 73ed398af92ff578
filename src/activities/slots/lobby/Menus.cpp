/*
 * Menu actions that pass a click on to the scene loader or the slot player, and a lock that
 * follows the player's level.
 */
#include "activities/slots/lobby/Menus.h"
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/lobby/SceneLoader.h"
#include "engine/core/Describe.h"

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

void LobbyMenuController::ResetPlayer() { SlotPlayer::Instance->SetDefaultData(); }

void LockButton::OnFirstFrame() {
    SlotPlayer::Instance->ChangeLevelEvent.Add(this, &LockButton::Refresh);
    // The event tells of later changes, so the state at the start has to be set here.
    Refresh();
}

void LockButton::Refresh() {
    // The level itself already opens the button: with level 5, a player at 4 sees the lock and one
    // at 5 does not.
    const bool isOpen = SlotPlayer::Instance->Level() >= level;
    FindComponent<engine::Button>()->SetInteractable(isOpen);
    if (m_Lock) m_Lock->SetActive(!isOpen);
}

}
