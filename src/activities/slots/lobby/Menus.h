#pragma once
#include "activities/slots/SlotKit.h"

namespace App::Slots {

/// The running game's menu bar and bet buttons.
class SlotMenuController final : public engine::Component {
    ENGINE_TYPE(SlotMenuController)
public:
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }
    /// Loads the first scene of the list, with which the game starts.
    void Lobby_Click();
};

class LobbyMenuController final : public engine::Component {
    ENGINE_TYPE(LobbyMenuController)
public:
    void SetControlActivity(bool isActive) { SetWidgetsInteractable(Sceneling(), isActive); }
    /// The level starts over. The chips stay.
    void ResetPlayer();
};

/// Keeps its button inert until the player has reached a level.
class LockButton final : public engine::Component {
    ENGINE_TYPE(LockButton)
    void OnFirstFrame() override;
    void Refresh();

    int level = 0;
    Node m_Lock; ///< shown until then; may be missing
};

}
