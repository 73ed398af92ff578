/*
 * Works out from presses and touches which controller the player uses, and refreshes the hints
 * when it changes. OnFrame judges the input of a frame and passes the result to
 * SwitchCurrentController, which updates the state, then the registered InputHelpers, then the
 * listeners. Whether a gamepad or keyboard is in use is static, so it outlives the manager. On PC
 * the type is also written to the preferences when a manager ends and read when the next one
 * starts.
 */
#include "foundation/input/hints/InputHelperManager.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/storage/Preferences.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/InputHelper.h"

ENGINE_DESCRIBE_ENUM(App::ControllerType) { type.values = {{"None", 0}, {"KeyboardMouse", 1}, {"Gamepad", 2}}; }
ENGINE_DESCRIBE(App::InputHelperPC_Customization) {
    using App::InputHelperPC_Customization;
    ENGINE_FIELD(Key);
    ENGINE_FIELD(Axis);
    ENGINE_FIELD(UseCustomSize);
    ENGINE_FIELD(CustomWidth);
    ENGINE_FIELD(CustomHeight);
    ENGINE_FIELD(UseCustomIcon);
    ENGINE_FIELD(CustomIcon);
    ENGINE_FIELD(CustomKeyText);
}
ENGINE_DESCRIBE(App::InputHelperManager) {
    ENGINE_FIELD(customizations);
    type.Order(engine::Hook::Frame, -1990); // before others ask for the device in this frame
}

namespace App {

using engine::Input;
using engine::Ref;

/// Known from one scene to the next.
static struct Held {
    bool isGamepad = false, isKeyboard = false, wasMouseClick = false;
} s_Held;
// The initializer runs for its side effect: it has the static state cleared at quit.
static const bool s_StartsFresh = (engine::Loop::OnQuit("controller in use", [] { s_Held = {}; }), true);

bool InputHelperManager::IsGamepad() { return s_Held.isGamepad; }
bool InputHelperManager::IsKeyboard() { return s_Held.isKeyboard; }
bool InputHelperManager::WasMouseClick() { return s_Held.wasMouseClick; }

// Needs codes that follow one another: the mouse check covers MouseLeft and the two after it, the
// gamepad check JoystickButton0 and the 19 after it.
static bool AnyWentDown(engine::KeyCode first, int count) {
    for (int i = 0; i < count; ++i)
        if (Input::WentDown(engine::KeyCode(int(first) + i))) return true;
    return false;
}

bool InputHelperManager::IsMouseClick() { return AnyWentDown(engine::KeyCode::MouseLeft, 3); }
bool InputHelperManager::IsGamepadButtonPressed() { return AnyWentDown(engine::KeyCode::JoystickButton0, 20); }

// Platforms other than these two choose nothing here and wait for the first press or touch.
void InputHelperManager::OnInitialize() {
    if (InputModeProvider::IsSwitchPlatform())
        SwitchCurrentController(ControllerType::Gamepad);
    else if (InputModeProvider::IsPCPlatform()) {
        const int last =
            engine::Preferences::Shared().GetInt(LAST_USED_CONTROLLER_KEY, int(ControllerType::KeyboardMouse));
        // A stored value other than Gamepad, None included, becomes KeyboardMouse.
        SwitchCurrentController(last == int(ControllerType::Gamepad) ? ControllerType::Gamepad
                                                                     : ControllerType::KeyboardMouse);
    }
}

void InputHelperManager::OnDeinitialize() {
    OnFrame(0); // the press that leaves the scene counts too
    if (InputModeProvider::IsPCPlatform())
        engine::Preferences::Shared().SetInt(LAST_USED_CONTROLLER_KEY, int(m_CurrentControllerType));
}

void InputHelperManager::OnFrame(float) {
    const bool isTouched =
        Input::Touches().Find([](const engine::Touch& touch) { return touch.phase == engine::TouchPhase::Began; });
    // A frame without a new press changes nothing, so wasMouseClick tells about the latest press
    // until another comes.
    if (!Input::AnyWentDown() && !isTouched) return;
    s_Held.wasMouseClick = IsMouseClick() || isTouched;
    // The gamepad is asked first and wins when a button and a touch fall into the same frame. Off
    // mobile platforms a touch counts as KeyboardMouse.
    if (IsGamepadButtonPressed())
        SwitchCurrentController(ControllerType::Gamepad);
    else if (isTouched && InputModeProvider::IsMobilePlatform())
        SwitchCurrentController(ControllerType::None); // as before a phone's gamepad was used
    else
        SwitchCurrentController(ControllerType::KeyboardMouse);
}

void InputHelperManager::SwitchCurrentController(ControllerType type) {
    const bool isGamepad = type == ControllerType::Gamepad, isKeyboard = type == ControllerType::KeyboardMouse;
    // A new scene knows no controller yet, but what the last one held still counts.
    const bool isHeld = isGamepad == s_Held.isGamepad && isKeyboard == s_Held.isKeyboard;
    if (type == m_CurrentControllerType && isHeld) return;
    // The state is stored before anyone is told, because ControllerElementsManager asks IsGamepad
    // when the event reaches it.
    s_Held.isGamepad = isGamepad;
    s_Held.isKeyboard = isKeyboard;
    if (s_Held.isGamepad)
        m_CurrentGamepadName =
            InputModeProvider::IsSwitchPlatform() ? GamepadTypes::Switch : GamepadTypes::XboxController;
    m_CurrentControllerType = type;
    RefreshElements();
    m_ControllerChanged.Raise(this);
}

void InputHelperManager::RegisterElement(const Ref<InputHelper>& element) {
    m_elements.Add(element);
    // Initialize comes before the refresh, as it can bind the action; an unbound hint ignores
    // Refresh.
    element->Initialize(this);
    RefreshElement(element);
}

void InputHelperManager::RefreshElement(const Ref<InputHelper>& element) {
    element->Refresh(m_CurrentControllerType, m_CurrentGamepadName);
}

void InputHelperManager::RefreshElements() {
    // Empty references are dropped here, so the list may hold some until the next change of
    // controller.
    m_elements.RemoveAll([](const Ref<InputHelper>& element) { return !element; });
    for (int i = 0; i < m_elements.Count(); ++i) RefreshElement(m_elements[i]);
}

}
