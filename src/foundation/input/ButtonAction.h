#pragma once
#include "foundation/input/InputAction.h"

namespace App {

/// Something to press, on any device.
class ButtonAction final : public InputAction, public IButtonAction {
public:
    using InputAction::InputAction;
    using IButtonAction::AddOnClickListener;
    using IButtonAction::RemoveOnClickListener;

    bool GetButton() const override;
    bool GetButtonDown() const override;
    bool GetButtonUp() const override;
    bool GetClick() const override;

    void AddOnClickListener(const engine::Listener<>& listener) override { m_OnClick.Add(listener); }
    void AddOnClickListener(const engine::Listener<Interaction>& listener, const Interaction& data) override;
    void RemoveOnClickListener(const engine::Listener<>& listener) override { m_OnClick.Remove(listener); }
    void RemoveOnClickListener(const engine::Listener<Interaction>& listener) override {
        m_OnClickInteractive.Remove(listener);
    }
    void RemoveAllOnClickListeners() override;
    bool TryInvokeAction() override;

    void SetSwitchedState(bool isOn) override;
    bool GetSwitchedState() const override { return m_isSwitchedOn; }
    void SetSwitchedDownState() override;
    void SetSwitchedUpState() override;
    /// Its keys that are held down count as released until they are pressed again.
    void FinishPress();

    void ResetSwitchedStates() override { m_isSwitchedOnDown = m_isSwitchedOnUp = false; }

    // For the builder
    void PreInit(const InputServices& services);
    void Clear() override;
    void AddKeyboardButton(engine::KeyCode key, ButtonModulation modulation, InputConditions conditions,
                           engine::List<CombinationItem> combinations);
    void AddKeyboardAxis(engine::Name axis, AxisModulation modulation, InputConditions conditions,
                         engine::List<CombinationItem> combinations);
    void AddTouchscreenButton(const engine::Ref<IButtonTouchInput>& button, ButtonModulation modulation,
                              InputConditions conditions, bool bypassConditions);
    void AddTouchscreenAxis(const engine::Ref<IAxisTouchInput>& axis, AxisModulation modulation,
                            InputConditions conditions);

private:
    /// What the fingers on its controls do.
    struct Touches {
        bool happened = false; ///< one of them went down, or up
        bool isHeld = false;   ///< another one rests
        bool isAbove = false;  ///< it left from above its control
    };

    bool IsOpen() const { return !IsDelayed() && IsAvailable(); }
    bool AnyPressed(const engine::List<bool>& buttons, const engine::List<float>& axes) const;
    bool IsPressed() const;
    bool WasPressed() const;
    Touches AnyTouchDown() const;
    Touches AnyTouchUp() const;
    void OnUpdateFinal();

    engine::List<ButtonInputItem> m_keyboardButtonItems,
        m_touchButtonItems; ///< the keyboard's are those of gamepads too
    engine::List<AxisInputItem> m_keyboardAxisItems, m_touchAxisItems;
    engine::Event<> m_OnClick;
    engine::Event<Interaction> m_OnClickInteractive;
    Interaction m_interactionData;
    mutable double m_simulatedClickTime =
        0;                             ///< until when a simulated press waits for the first poll; 0 when none does
    int64_t m_simulatedClickFrame = 0; ///< it waits for the frame after this one, however long that takes
    bool m_isSwitchedOn = false, m_isSwitchedOnDown = false, m_isSwitchedOnUp = false;
};

}
