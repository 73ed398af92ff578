#pragma once
#include "engine/core/Event.h"
#include "engine/input/KeyCode.h"
#include "engine/ui/Sprite.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/input/hints/ControllerType.h"

namespace App {

class InputHelper;

/// How hints show a key, a mouse button or an axis that needs more than its name on a key cap.
struct InputHelperPC_Customization {
    ENGINE_RECORD(InputHelperPC_Customization)
    bool CompareKey(engine::KeyCode key) const { return Key == key; }
    bool CompareAxis(std::string_view axis) const { return Axis == axis; }

    engine::KeyCode Key = engine::KeyCode::None;
    std::string Axis; ///< counts in place of the key unless it is empty
    bool UseCustomSize = false;
    float CustomWidth = 30, CustomHeight = 30; ///< units of the canvas
    bool UseCustomIcon = false;
    engine::Held<engine::Sprite> CustomIcon;
    std::string CustomKeyText; ///< in place of the key's name
};

/// Knows what the player holds right now, and keeps the hints on the screen in step with it.
class InputHelperManager final : public GameplayManager {
    ENGINE_TYPE(InputHelperManager)
public:
    static constexpr const char* LAST_USED_CONTROLLER_KEY = "lastUsedController";

    static bool IsGamepad();
    static bool IsKeyboard();
    /// The last thing pressed was a button of the mouse.
    static bool WasMouseClick();

    ControllerType CurrentControllerType() const { return m_CurrentControllerType; }
    /// Empty before the first gamepad.
    const std::string& CurrentGamepadName() const { return m_CurrentGamepadName; }
    const engine::List<InputHelperPC_Customization>& Customizations() const { return customizations; }
    engine::Event<engine::Ref<InputHelperManager>>& OnControllerChanged() { return m_ControllerChanged; }
    void SwitchCurrentController(ControllerType type);

    void RegisterElement(const engine::Ref<InputHelper>& element);
    void RefreshElement(const engine::Ref<InputHelper>& element);
    void RefreshElements();

    // In this frame
    static bool IsMouseClick();
    static bool IsGamepadButtonPressed();

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnFrame(float) override;

    engine::List<InputHelperPC_Customization> customizations;
    ControllerType m_CurrentControllerType = ControllerType::None;
    std::string m_CurrentGamepadName;
    engine::List<engine::Ref<InputHelper>> m_elements;
    engine::Event<engine::Ref<InputHelperManager>> m_ControllerChanged;
};

}
