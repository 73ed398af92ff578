/*
 * Joins a button and an axis that are fed by the same sources, and puts its own conditions and
 * lock on top. The builder calls PreInit once for both sides, then each Add call stores the source
 * twice. Button and axis reads pass this action's IsAvailable before they reach a side, except
 * GetClick, which tests only the conditions. Listeners and switched flags live in the button side,
 * the glide in the axis side.
 */
#pragma once
#include "foundation/input/AxisAction.h"
#include "foundation/input/ButtonAction.h"

namespace App {

/// A stick or wheel that can also be pressed like a button. Every source feeds both sides.
class ButtonAndAxisAction final : public InputAction, public IButtonAndAxisAction {
public:
    using InputAction::InputAction;
    using IButtonAction::AddOnClickListener;
    using IButtonAction::RemoveOnClickListener;

    // IsAvailable comes first, so a simulated press is not used up here while the action is
    // unavailable.
    bool GetButton() const override { return IsAvailable() && m_buttonAction.GetButton(); }
    bool GetButtonDown() const override { return IsAvailable() && m_buttonAction.GetButtonDown(); }
    bool GetButtonUp() const override { return IsAvailable() && m_buttonAction.GetButtonUp(); }
    bool GetClick() const override;
    // Unavailable means 0, but the glide inside goes on, since the axis side has its own
    // subscription to the updater.
    float GetAxis() const override { return IsAvailable() ? m_axisAction.GetAxis() : 0; }
    void ResetVirtualAxis() override { m_axisAction.ResetVirtualAxis(); }

    void AddOnClickListener(const engine::Listener<>& listener) override {
        m_buttonAction.AddOnClickListener(listener);
    }
    void AddOnClickListener(const engine::Listener<Interaction>& listener, const Interaction& data) override {
        m_buttonAction.AddOnClickListener(listener, data);
    }
    void RemoveOnClickListener(const engine::Listener<>& listener) override {
        m_buttonAction.RemoveOnClickListener(listener);
    }
    void RemoveOnClickListener(const engine::Listener<Interaction>& listener) override {
        m_buttonAction.RemoveOnClickListener(listener);
    }
    void RemoveAllOnClickListeners() override { m_buttonAction.RemoveAllOnClickListeners(); }
    // Accepted by the button side alone; GetButton and the two edge queries check this action's
    // availability when they read it.
    bool TryInvokeAction() override { return m_buttonAction.TryInvokeAction(); }
    void SetSwitchedState(bool isOn) override { m_buttonAction.SetSwitchedState(isOn); }
    bool GetSwitchedState() const override { return m_buttonAction.GetSwitchedState(); }
    void SetSwitchedDownState() override { m_buttonAction.SetSwitchedDownState(); }
    void SetSwitchedUpState() override { m_buttonAction.SetSwitchedUpState(); }
    void ResetSwitchedStates() override { m_buttonAction.ResetSwitchedStates(); }

    // For the builder
    void PreInit(const InputServices& services, float virtualAxisSpeed, bool snapAxis);
    void Clear() override;
    // Taken by const reference because the source goes to two owners: moving it into the button
    // side could leave empty conditions and combinations for the axis side.
    template <class... A>
    void AddKeyboardButton(const A&... source) {
        m_buttonAction.AddKeyboardButton(source...);
        m_axisAction.AddKeyboardButton(source...);
    }
    template <class... A>
    void AddKeyboardAxis(const A&... source) {
        m_buttonAction.AddKeyboardAxis(source...);
        m_axisAction.AddKeyboardAxis(source...);
    }
    template <class... A>
    void AddTouchscreenButton(const A&... source) {
        m_buttonAction.AddTouchscreenButton(source...);
        m_axisAction.AddTouchscreenButton(source...);
    }
    template <class... A>
    void AddTouchscreenAxis(const A&... source) {
        m_buttonAction.AddTouchscreenAxis(source...);
        m_axisAction.AddTouchscreenAxis(source...);
    }

private:
    ButtonAction m_buttonAction; ///< both without conditions and never locked themselves
    AxisAction m_axisAction;
};

}
