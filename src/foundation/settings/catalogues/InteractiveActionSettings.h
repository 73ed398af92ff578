/*
 * Stores an action type, an icon and a title text for each action, with the action's ID being the
 * catalogue ID itself.
 */
#pragma once
#include "engine/ui/Sprite.h"
#include "foundation/settings/SettingsAsset.h"

namespace App {

// Undefined is -1 because 0 is taken by `TestActionType`; a zero value therefore doesn't mean
// unset.
enum class InteractiveActionType : int32_t { UndefinedBySettings = -1, TestActionType = 0, ATMInteraction = 1 };

/// What the player can do at something in the world.
class InteractiveActionItemSettings final : public SettingsItem {
    ENGINE_TYPE(InteractiveActionItemSettings)
public:
    APP_SETTING(App::InteractiveActionType, m_InteractiveActionType, InteractiveActionType)
    APP_SETTING(engine::Held<engine::Sprite>, m_Icon, Icon)
    APP_SETTING(int, m_TitleID, TitleID) ///< text

    const std::string& ActionID() const { return ID(); }
};
class InteractiveActionSettings final : public SettingsAsset<InteractiveActionItemSettings> {
    ENGINE_TYPE(InteractiveActionSettings)
};

}
