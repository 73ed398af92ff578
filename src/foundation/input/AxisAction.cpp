/*
 * Turns sticks, fingers and keys into one value for an action that goes two ways. The builder
 * calls PreInit first and adds sources afterwards, since keys and axes become cacher indexes at
 * that moment. On each secondary hybrid update Target boils the digital sources down to -1, 0 or 1
 * and the virtual axis glides there. GetAxis returns a moved analog source if there is one and the
 * glided value otherwise. Reading has an effect: an analog value resets the glide.
 */
#include "foundation/input/AxisAction.h"
#include "engine/loop/Time.h"
#include "engine/math/Math.h"
#include "foundation/input/InputCacher.h"
#include "foundation/input/InputsUpdater.h"

namespace App {

void VirtualAxisHandler::UpdateValue(float deltaTime, int target) {
    // Saved before the early return, so ReupdateValue also finds the right start when the value
    // did not change.
    m_previous = m_value;
    if (m_value == float(target)) return;
    // At normal time scale with snap, speed 4, a step of 0.1 s and a value of 0.5, target -1 gives
    // -0.4 instead of 0.1. A target of 0 makes the product 0, so released keys still glide back
    // from where they were.
    const bool startsAnew = (m_snap && float(target) * m_value < 0) || engine::Time::Scale() < 1;
    m_value = engine::MoveTowards(startsAnew ? 0 : m_value, float(target), m_speed * deltaTime);
}

void VirtualAxisHandler::ReupdateValue(float deltaTime, int target) {
    // Rewinds first, so that the second call replaces the movement of this frame instead of adding
    // to it.
    m_value = m_previous;
    UpdateValue(deltaTime, target);
}

void AxisAction::PreInit(const InputServices& services, float virtualAxisSpeed, bool snapAxis) {
    m_services = services;
    services.updater->OnHybridUpdateSecondary.AddUnique(this, &AxisAction::UpdateStates);
    services.updater->OnUpdateFinal.AddUnique(this, &AxisAction::OnUpdateFinal);
    Clear();
    m_virtualAxisHandler = VirtualAxisHandler(virtualAxisSpeed, snapAxis);
}

void AxisAction::Clear() {
    m_axisItems.Clear();
    m_digitalAxisItems.Clear();
    m_touchAxisItems.Clear();
    m_keyboardButtonItems.Clear();
    m_touchButtonItems.Clear();
    ResetVirtualAxis();
}

void AxisAction::AddKeyboardButton(engine::KeyCode key, ButtonModulation modulation, InputConditions conditions,
                                   engine::List<CombinationItem> combinations) {
    m_keyboardButtonItems.Add(
        {{std::move(conditions), std::move(combinations)}, modulation, m_services.cacher->GetButtonIndex(key)});
}

void AxisAction::AddKeyboardAxis(engine::Name axis, AxisModulation modulation, InputConditions conditions,
                                 engine::List<CombinationItem> combinations) {
    (modulation.isDigital ? m_digitalAxisItems : m_axisItems)
        .Add({{std::move(conditions), std::move(combinations)}, modulation, m_services.cacher->GetAxisIndex(axis)});
}

void AxisAction::AddTouchscreenButton(const engine::Ref<IButtonTouchInput>& button, ButtonModulation modulation,
                                      InputConditions conditions, bool bypassConditions) {
    // The index is -1 because touch sources are read through their own object, not through the
    // cacher.
    m_touchButtonItems.Add({{std::move(conditions)}, modulation, -1, button, bypassConditions});
}

void AxisAction::AddTouchscreenAxis(const engine::Ref<IAxisTouchInput>& axis, AxisModulation modulation,
                                    InputConditions conditions) {
    m_touchAxisItems.Add({{std::move(conditions)}, modulation, -1, axis});
}

/// What is left of a value when only one side of its axis counts.
static float Bend(float value, const AxisModulation& modulation) {
    // Inverts before the polarity test: a raw -0.3 becomes 0.3 and passes as Positive.
    if (modulation.invert) value = -value;
    return (modulation.polarity == AxisPolarity::Positive && value < 0) ||
                   (modulation.polarity == AxisPolarity::Negative && value > 0)
               ? 0
               : value;
}

float AxisAction::GetAxis() const {
    if (IsDelayed() || !IsAvailable()) return 0;
    const auto take = [&](float value) {
        // Without this the old glide of the keys would show again once the stick returns to 0.
        m_virtualAxisHandler.Reset();
        return value;
    };
    for (const AxisInputItem& item : m_touchAxisItems)
        if (Match(item.conditions))
            if (const float value = Bend(item.axisTouchInput->GetAxis(), item.modulation); value != 0)
                return take(value);
    for (const AxisInputItem& item : m_axisItems) {
        const float value = Bend(m_services.cacher->GetAxisStates()[item.axisIndex], item.modulation);
        if (value != 0 && Match(item.conditions) && IsHeldTogether(item)) return take(value);
    }
    return m_virtualAxisHandler.Value();
}

/// Where keys and digital sticks push it now. Sticks win over fingers, fingers over keys.
int AxisAction::Target() const {
    for (const AxisInputItem& item : m_digitalAxisItems) {
        const float value = Bend(m_services.cacher->GetAxisStates()[item.axisIndex], item.modulation);
        if (value != 0 && Match(item.conditions) && IsHeldTogether(item)) return value < 0 ? -1 : 1;
    }
    for (const ButtonInputItem& item : m_touchButtonItems)
        if (Match(item.conditions) && item.buttonTouchInput->GetButton(false)) return item.modulation.invert ? -1 : 1;
    // Two opposite keys held together do not cancel out; the one added earlier decides.
    for (const ButtonInputItem& item : m_keyboardButtonItems)
        if (m_services.cacher->GetButtonStates()[item.buttonIndex] && Match(item.conditions))
            return item.modulation.invert ? -1 : 1;
    return 0;
}

/// Touches arrive after the physics steps, so a frame with several steps has not seen the newest yet.
void AxisAction::OnUpdateFinal(float, float previousDeltaTime) {
    if (!m_touchButtonItems.IsEmpty() && m_services.updater->FixedUpdateIndex() > 0)
        m_virtualAxisHandler.ReupdateValue(previousDeltaTime, Target());
}

}
