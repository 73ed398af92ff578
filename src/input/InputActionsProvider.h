#pragma once
#include "engine/input/KeyCode.h"
#include "engine/scene/Component.h"
#include "input/IInputAction.h"

namespace App {

/// A stick, or a finger that drags.
class Axes2Action {
public:
    explicit Axes2Action(bool isView = false) : m_IsView(isView) {}
    Axes2Action(engine::Name x, engine::Name y) : m_X(x), m_Y(y) {}

    bool Touched() const;
    /// Of a stick how far it is pushed, of a finger the pixels of this frame.
    engine::Vector2 GetAxes() const;
    void AddOnStickClickListener(const engine::Listener<>& callback, Axes2UsedDirection direction);
    void RemoveOnStickClickListener(const engine::Listener<>& callback, Axes2UsedDirection direction);

private:
    bool m_IsView = false;       ///< the mouse moves it while its right button is held or the cursor is locked
    engine::Name m_X, m_Y;
};

/// Something to press, on any device.
class ButtonAction {
public:
    ButtonAction(std::initializer_list<engine::KeyCode> keys = {}) : m_Keys(keys) {}

    bool GetButton() const;
    bool GetButtonDown() const;
    bool GetButtonUp() const;
    template <class T, class F> void AddOnClickListener(T* owner, F function) { m_Clicked.Add(owner, function); }
    template <class T, class F> void RemoveOnClickListener(T* owner, F function) { m_Clicked.Remove(owner, function); }
    void RemoveAllOnClickListeners() { m_Clicked.Clear(); }
    /// As if it had been pressed. False while buttons are blocked.
    bool TryInvokeAction();

private:
    friend class InputActions;
    static bool IsBlocked();
    bool WentDown() const;

    static double s_BlockedUntil;      ///< on the unscaled clock
    std::vector<engine::KeyCode> m_Keys;
    engine::Event<> m_Clicked;
    int64_t m_InvokedFrame = -1;       ///< reads as pressed in that frame
};

/// The named actions that controllers poll.
class InputActions final : public engine::Object {
public:
    using Key = engine::KeyCode;
    // Gamepad buttons: 0 south, 1 east, 2 west, 3 north, 4 back, 6 start, 9 and 10 shoulders, 11 to 14 the cross.
    ButtonAction Yes{Key::Enter, Key::PadEnter, Key::JoystickButton0}, No{Key::Escape, Key::JoystickButton1}, AltGUI{Key::JoystickButton2},
        AltGUI2{Key::JoystickButton3}, AltGUI_LB{Key::JoystickButton9}, AltGUI_RB{Key::JoystickButton10};
    ButtonAction Pause{Key::Escape, Key::JoystickButton6}, Map{Key::M, Key::JoystickButton4}, StartShopping, VehicleShop, ShowSkills{Key::K},
        SwitchWeapon{Key::Tab}, ShipShop, HotMenu{Key::Q}, Aim{Key::MouseRight};
    ButtonAction Jump{Key::Space, Key::JoystickButton0}, Sprint{Key::LeftShift, Key::JoystickButton9}, Vehicle{Key::E, Key::JoystickButton3}, Attack{Key::F},
        Grenade{Key::G}, SwitchGrenade, Rope{Key::R}, Fly{Key::V}, FlyButton, FlyUp{Key::Space}, FlyDown{Key::LeftControl};
    Axes2Action ScreenPad, RightStick, ScreenPadOrStick{true}, Joystick{"LeftStickX", "LeftStickY"}, KeyboardJoystick{"Horizontal", "Vertical"};

    InputActions() { ButtonAction::s_BlockedUntil = 0; }
    /// Nothing can be pressed for so many seconds of real time.
    void SetInputDelay(float seconds);
    /// Where there is a cursor at all.
    void TryLockCursor();
    void UnlockCursor();
    /// Tells the listeners of the buttons that went down, once a frame.
    void Update();
};

class InputActionsProvider final : public engine::Component {
    ENGINE_TYPE(InputActionsProvider)
public:
    engine::Ref<InputActions> Get() { return &m_Actions; }

private:
    void OnFrame(float) override { m_Actions.Update(); }

    InputActions m_Actions;
};

/// Lets the buttons yes and no press the selected element of the screen and leave it.
class InputActionsEventSystemExtension final : public engine::Component {
    ENGINE_TYPE(InputActionsEventSystemExtension)
private:
    void OnFrame(float) override;
};

}
