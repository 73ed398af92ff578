/*
 * Decides whether a button is held, went down, went up or was clicked, from keys, axes, touch
 * controls, simulated presses and switched flags. For keys and axes AnyPressed runs on the present
 * cacher states and on the previous ones, and the difference is the edge. Touch controls report
 * their own edges, which AnyTouchDown and AnyTouchUp merge. GetButton, GetClick and the two edge
 * queries return false while the action is delayed or unavailable. OnUpdateFinal turns GetClick
 * into calls to the listeners.
 */
#include "foundation/input/ButtonAction.h"
#include "engine/loop/Time.h"
#include "foundation/input/InputActionHelper.h"
#include "foundation/input/InputActionsEventSystemExtension.h"
#include "foundation/input/InputCacher.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputsUpdater.h"

namespace App {

using engine::Time;

void ButtonAction::PreInit(const InputServices& services) {
    m_services = services;
    services.updater->OnUpdateFinal.AddUnique(this, &ButtonAction::OnUpdateFinal);
    Clear();
}

void ButtonAction::Clear() {
    m_keyboardButtonItems.Clear();
    m_touchButtonItems.Clear();
    m_keyboardAxisItems.Clear();
    m_touchAxisItems.Clear();
}

// The modulation has no effect on a press; the parameter keeps the arguments equal to those of
// AxisAction, so ButtonAndAxisAction can forward one call to both.
void ButtonAction::AddKeyboardButton(engine::KeyCode key, ButtonModulation, InputConditions conditions,
                                     engine::List<CombinationItem> combinations) {
    m_keyboardButtonItems.Add(
        {{std::move(conditions), std::move(combinations)}, {}, m_services.cacher->GetButtonIndex(key)});
}

void ButtonAction::AddKeyboardAxis(engine::Name axis, AxisModulation modulation, InputConditions conditions,
                                   engine::List<CombinationItem> combinations) {
    m_keyboardAxisItems.Add(
        {{std::move(conditions), std::move(combinations)}, modulation, m_services.cacher->GetAxisIndex(axis)});
}

void ButtonAction::AddTouchscreenButton(const engine::Ref<IButtonTouchInput>& button, ButtonModulation,
                                        InputConditions conditions, bool bypassConditions) {
    m_touchButtonItems.Add({{std::move(conditions)}, {}, -1, button, bypassConditions});
}

void ButtonAction::AddTouchscreenAxis(const engine::Ref<IAxisTouchInput>& axis, AxisModulation modulation,
                                      InputConditions conditions) {
    m_touchAxisItems.Add({{std::move(conditions)}, modulation, -1, axis});
}

bool ButtonAction::AnyPressed(const engine::List<bool>& buttons, const engine::List<float>& axes) const {
    if (m_simulatedClickTime > 0) {
        // A press made in frame 100 at 5.0 s lasts until 5.1 s, but a first poll in frame 101 at
        // 5.3 s still gets it. That first poll uses it up, even when it comes too late.
        const bool isFresh = Time::UnscaledNow() < m_simulatedClickTime || Time::Frame() <= m_simulatedClickFrame + 1;
        m_simulatedClickTime = 0;
        if (isFresh) return true;
    }
    for (const ButtonInputItem& item : m_keyboardButtonItems)
        if (buttons[item.buttonIndex] && Match(item.conditions))
            return InputActionHelper::CombinationsPressed(item.combinations, buttons, axes);
    for (const AxisInputItem& item : m_keyboardAxisItems) {
        const float value = axes[item.axisIndex];
        if (value == 0) continue;
        // Has to be set before Match, which may run conditions that look at the value of this
        // axis.
        m_services.solver->CurAxisValue = value;
        if (Match(item.conditions) && InputActionHelper::AxisPressed(value, item.modulation))
            return InputActionHelper::CombinationsPressed(item.combinations, buttons, axes);
    }
    return std::ranges::any_of(m_touchAxisItems, [&](const AxisInputItem& item) {
        const float value = Match(item.conditions) ? item.axisTouchInput->GetAxis() : 0;
        return value != 0 && InputActionHelper::AxisPressed(value, item.modulation);
    });
}

bool ButtonAction::IsPressed() const {
    return AnyPressed(m_services.cacher->GetButtonStates(), m_services.cacher->GetAxisStates());
}

bool ButtonAction::WasPressed() const {
    const bool inStep = Time::IsInPhysicsStep();
    // Only the two lists come from the past; conditions and touch axes are read as they are now.
    return AnyPressed(m_services.cacher->GetPreviousButtonStates(inStep),
                      m_services.cacher->GetPreviousAxisStates(inStep));
}

/// Keys change between frames: only the first of a frame's physics steps notices.
static bool IsLaterStep(const InputsUpdater& updater) {
    return Time::IsInPhysicsStep() && updater.FixedUpdateIndex() > 0;
}

ButtonAction::Touches ButtonAction::AnyTouchDown() const {
    Touches touches;
    for (const ButtonInputItem& item : m_touchButtonItems) {
        if (!Match(item.conditions)) continue;
        const bool isHeld = item.buttonTouchInput->GetButton(Time::IsInPhysicsStep()),
                   isDown = item.buttonTouchInput->GetButtonDown();
        // A finger that already rests cancels a down found earlier in the loop, because the button
        // as a whole was held before.
        if (isHeld && !isDown) return {.isHeld = true};
        touches.isHeld |= isHeld;
        touches.happened |= isDown;
    }
    return touches;
}

ButtonAction::Touches ButtonAction::AnyTouchUp() const {
    Touches touches;
    for (const ButtonInputItem& item : m_touchButtonItems) {
        if (!Match(item.conditions)) continue;
        bool isAbove = false;
        const bool isUp = item.buttonTouchInput->GetButtonUp(isAbove);
        if (item.buttonTouchInput->GetButton(Time::IsInPhysicsStep())) return {.isHeld = true};
        touches.happened |= isUp;
        touches.isAbove |= isUp && isAbove;
    }
    return touches;
}

bool ButtonAction::GetButton() const {
    if (!IsOpen()) return false;
    const bool isTouched = std::ranges::any_of(m_touchButtonItems, [&](const ButtonInputItem& item) {
        return Match(item.conditions) && item.buttonTouchInput->GetButton(Time::IsInPhysicsStep());
    });
    return isTouched || IsPressed() || m_isSwitchedOn;
}

bool ButtonAction::GetButtonDown() const {
    if (!IsOpen()) return false;
    for (const ButtonInputItem& item : m_touchButtonItems)
        if (item.bypassConditions && item.buttonTouchInput->GetButton(Time::IsInPhysicsStep()) &&
            item.buttonTouchInput->GetButtonDown())
            return true;
    if (m_isSwitchedOnDown) return true;
    const Touches touches = AnyTouchDown();
    const bool isLater = IsLaterStep(*m_services.updater);
    // A touch is no new press if a key held the button already. The first step compares with the
    // keys as they were before; later steps use the present ones, as the first has already noticed
    // their change.
    if (touches.happened) return !(isLater ? IsPressed() : WasPressed());
    // IsPressed goes first and uses up a simulated press, so WasPressed no longer sees it and the
    // edge appears.
    return !touches.isHeld && !isLater && IsPressed() && !WasPressed();
}

bool ButtonAction::GetButtonUp() const {
    if (!IsOpen()) return false;
    const Touches touches = AnyTouchUp();
    if (touches.happened) return !IsPressed();
    return !touches.isHeld && !IsLaterStep(*m_services.updater) && !IsPressed() && (WasPressed() || m_isSwitchedOnUp);
}

bool ButtonAction::GetClick() const {
    if (!IsOpen()) return false;
    // Fingers click on release, if above the control, while keys click on the way down.
    if (const Touches touches = AnyTouchUp(); touches.happened) return touches.isAbove;
    return !IsLaterStep(*m_services.updater) && IsPressed() && !WasPressed();
}

bool ButtonAction::TryInvokeAction() {
    if (!IsOpen()) return false;
    // The unscaled clock keeps running while the game is paused or slowed. A second call before
    // the poll only renews the wait, so both give one press.
    m_simulatedClickTime = Time::UnscaledNow() + 0.1;
    m_simulatedClickFrame = Time::Frame();
    return true;
}

void ButtonAction::AddOnClickListener(const engine::Listener<Interaction>& listener, const Interaction& data) {
    m_OnClickInteractive.Add(listener);
    // Shared by all interactive listeners: the data of the last call replaces that of earlier
    // ones.
    m_interactionData = data;
}

void ButtonAction::RemoveAllOnClickListeners() {
    m_OnClick.RemoveWhere(
        [](const engine::Listener<>& listener) { return !listener.Owner().Is<InputActionsEventSystemExtension>(); });
}

void ButtonAction::OnUpdateFinal() {
    // Without listeners GetClick is not called, because it would use up a simulated press that
    // another caller may poll for.
    if ((m_OnClick.IsEmpty() && m_OnClickInteractive.IsEmpty()) || !GetClick()) return;
    m_OnClick.Raise();
    m_OnClickInteractive.Raise(m_interactionData);
}

void ButtonAction::FinishPress() {
    if (!m_services.cacher) return;
    for (const ButtonInputItem& item : m_keyboardButtonItems) m_services.cacher->FinishPress(item.buttonIndex);
}

void ButtonAction::SetSwitchedState(bool isOn) {
    m_isSwitchedOn = isOn;
    if (!isOn) ResetSwitchedStates();
}

void ButtonAction::SetSwitchedDownState() {
    // Down and up exclude each other, and reading does not clear them: they last until a reset.
    ResetSwitchedStates();
    m_isSwitchedOnDown = true;
}

void ButtonAction::SetSwitchedUpState() {
    ResetSwitchedStates();
    m_isSwitchedOnUp = true;
}

}
