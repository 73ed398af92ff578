/*
 * Shows one hero out of a list and lets the player browse without committing to anything. Browsing
 * changes only the current index and what is visible, while the save keeps the last choice until
 * SaveCurrent writes the hero and his colour. Revert goes back to that choice, and so does cloud
 * data that arrives marked as new. The saved hero appears at initialization and his colour is set
 * when the scene runs.
 */
#include "world/player/heroes/PlayerSwitch.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/PlayerColorManager.h"
#include "world/player/PlayerController.h"

ENGINE_DESCRIBE(App::PlayerSwitch) {
    ENGINE_FIELD(players);
    type.Operation("MoveRight", &PlayerSwitch::MoveRight);
    type.Operation("MoveLeft", &PlayerSwitch::MoveLeft);
    type.Operation("SaveCurrent", &PlayerSwitch::SaveCurrent);
    type.Operation("Revert", &PlayerSwitch::Revert);
}

namespace App {

static engine::Ref<PlayerColorManager> Colors(const engine::Ref<GameplayDirector>& director) {
    const auto player = director->Player();
    return player ? player->PlayerColorManager() : nullptr;
}

void PlayerSwitch::OnInitialize() {
    playerSave = &m_GameplayDirector->Saves()->playerSave;
    Activate(playerSave->CharacterIndex.Value());
    ServiceLocator::SubscribeMessage(MessageID::Cloud::DataLoaded, this, &PlayerSwitch::OnCloudDataLoaded);
}

void PlayerSwitch::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Cloud::DataLoaded, this, &PlayerSwitch::OnCloudDataLoaded);
}
void PlayerSwitch::OnRun() { SetColor(playerSave->ColorIndex.Value()); }

void PlayerSwitch::OnCloudDataLoaded(const engine::Payload&, const engine::Payload& isNew) {
    // A message without the flag counts as not new, and the hero on show stays.
    if (isNew.ValueOr(false)) Revert();
}

void PlayerSwitch::Activate(int index) {
    if (players.IsEmpty()) return;
    // The clamp needs at least one hero, hence the return above. With three heroes a saved index
    // of 5 selects number 2.
    currentIndex = std::clamp(index, 0, players.Count() - 1);
    for (int i = 0; i < players.Count(); ++i)
        if (i != currentIndex) players[i]->SetActive(false);
    // Control is taken away before the hero is switched on, so he is never active with input from
    // here.
    if (const auto controller = players[currentIndex]->FindComponent<PlayerController>())
        controller->controlled = false;
    players[currentIndex]->SetActive(true);
}

void PlayerSwitch::Browse(int direction) {
    if (players.IsEmpty()) return;
    // Adding the count keeps the sum from going negative. With three heroes, left from 0 gives (0
    // - 1 + 3) % 3 = 2, and right from 2 gives 6 % 3 = 0.
    Activate((currentIndex + direction + players.Count()) % players.Count());
    // The saved colour belongs to the saved hero alone, so the others are shown in colour 0.
    SetColor(currentIndex == playerSave->CharacterIndex.Value() ? playerSave->ColorIndex.Value() : 0);
}

void PlayerSwitch::SetColor(int index) {
    if (const auto colors = Colors(m_GameplayDirector)) colors->SetColorIndex(index);
}

void PlayerSwitch::SaveCurrent() {
    playerSave->CharacterIndex.SetValue(currentIndex);
    playerSave->CharacterIndex.Save();
    const auto colors = Colors(m_GameplayDirector);
    // Without a colour manager the hero is still saved, and the saved colour stays as it was.
    if (!colors) return;
    playerSave->ColorIndex.SetValue(colors->ColorIndex());
    playerSave->ColorIndex.Save();
}

void PlayerSwitch::Revert() {
    Activate(playerSave->CharacterIndex.Value());
    SetColor(playerSave->ColorIndex.Value());
}

}
