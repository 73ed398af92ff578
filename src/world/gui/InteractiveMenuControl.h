#pragma once
#include "engine/core/List.h"
#include "world/gui/InteractiveMenuItemControl.h"
#include "world/interaction/InteractiveObject.h"

namespace engine {
class Blueprint;
}

namespace App {

class InteractiveMenuControl;

/// Places the menu's buttons, and creates more if the settings define a place.
class InteractionButtonBuilder {
public:
    explicit InteractionButtonBuilder(InteractiveMenuControl& menu) : m_InteractiveMenuControl(menu) {}
    void CheckSettings();
    const InteractiveMenuItemSettings* FindSettingsByID(int id) const;
    /// 0 without buttons.
    int GetLastID() const;
    /// Nothing when there is no place left.
    engine::Ref<InteractiveMenuItemControl> CreateAndAddButton();

private:
    InteractiveMenuControl& m_InteractiveMenuControl;
};

/// Buttons for what the player can do where he stands, one for each action.
class InteractiveMenuControl final : public engine::Component {
    ENGINE_TYPE(InteractiveMenuControl)
public:
    void Initialize(const engine::Ref<GameplayDirectorBase>& director);
    /// Offers these; false when there are none.
    bool CheckInteractiveObjects(const engine::List<engine::Ref<InteractiveObject>>& objects);
    /// Any button is shown.
    bool IsAnyButtonActive() const;

    const engine::Held<engine::Blueprint>& Blueprint() const { return m_Blueprint; }
    const engine::List<InteractiveMenuItemSettings>& Settings() const;
    engine::List<engine::Ref<InteractiveMenuItemControl>>& Buttons() { return m_Buttons; }

private:
    void RegisterInteractiveObjects(const engine::List<engine::Ref<InteractiveObject>>& objects);
    void UnregisterInteractiveObjects();
    engine::Ref<InteractiveMenuItemControl> FindFreeButton();
    void ShareKeys();

    engine::Held<engine::Blueprint> m_Blueprint; ///< of a button
    engine::List<InteractiveMenuItemSettings> m_Settings, m_SettingsOnTouch;
    engine::List<std::string> m_Keys; ///< actions: of what came first, and of what came next
    engine::List<engine::Ref<InteractiveMenuItemControl>> m_Buttons; ///< those of content first
    engine::Held<engine::Sprite> m_DefaultInteractionIcon;
    InteractionButtonBuilder m_InteractionButtonBuilder{*this};
    engine::Ref<GameplayDirectorBase> m_GameplayDirector;
    engine::List<InteractiveAction> m_Actions; ///< of this refresh
    engine::List<std::string> m_Arrived;       ///< their ids, the oldest first
};

}
