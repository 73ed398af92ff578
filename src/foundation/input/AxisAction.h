#pragma once
#include "foundation/input/InputAction.h"

namespace App {

/// A value that glides to where keys push it.
class VirtualAxisHandler {
public:
    explicit VirtualAxisHandler(float speed = 0, bool snap = false) : m_speed(speed), m_snap(snap) {}

    float Value() const { return m_value; }
    /// One frame towards -1, 0 or 1.
    void UpdateValue(float deltaTime, int target);
    /// The same frame again.
    void ReupdateValue(float deltaTime, int target);
    void Reset() { m_value = m_previous = 0; }

private:
    float m_speed; ///< units a second
    bool m_snap;   ///< the opposite direction starts from 0
    float m_value = 0, m_previous = 0;
};

/// Something that goes two ways: steering, a wheel, a zoom.
class AxisAction final : public InputAction, public IAxisAction {
public:
    using InputAction::InputAction;

    float GetAxis() const override;
    void ResetVirtualAxis() override { m_virtualAxisHandler.Reset(); }

    // For the builder
    void PreInit(const InputServices& services, float virtualAxisSpeed, bool snapAxis);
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
    int Target() const;
    void UpdateStates(float deltaTime) { m_virtualAxisHandler.UpdateValue(deltaTime, Target()); }
    void OnUpdateFinal(float deltaTime, float previousDeltaTime);

    engine::List<AxisInputItem> m_axisItems, m_digitalAxisItems, m_touchAxisItems;
    engine::List<ButtonInputItem> m_keyboardButtonItems, m_touchButtonItems;
    mutable VirtualAxisHandler m_virtualAxisHandler; ///< back to 0 as soon as a stick or finger takes over
};

}
