/*
 * Samples the registered keys and axes once per hybrid update and keeps earlier samples, so that
 * actions can compare now with before. Lists A and B swap roles at each update: one is current,
 * the other previous. Frames without a physics step would make that step miss changes, so list C
 * keeps the sample from before the first skipped frame. All lists share one index per key or axis
 * and have to grow and be cleared together.
 */
#include "foundation/input/InputCacher.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputsUpdater.h"
#include "foundation/input/hints/InputHelperManager.h"

ENGINE_DESCRIBE(App::InputCacher) {}

namespace App {

/// Its index; a new one gets an entry in every list.
template <class K, class V>
static int IndexOf(const K& key, engine::Map<K, int>& indexes, engine::List<K>& keys,
                   std::initializer_list<engine::List<V>*> states) {
    // A known key keeps its index, so actions that use the same key share one entry.
    if (const int* known = indexes.Find(key)) return *known;
    keys.Add(key);
    // New entries start as released or 0 in every list, which keeps the lists equally long and the
    // index valid in all of them.
    for (engine::List<V>* list : states) list->Add({});
    return indexes.Add(key, keys.Count() - 1);
}

template <class V>
static void Reset(std::initializer_list<engine::List<V>*> states) {
    for (engine::List<V>* list : states) std::ranges::fill(list->Span(), V{});
}

void InputCacher::OnObjectCreated() {
    Instance = this;
    const auto updater = ServiceLocator::Get<InputsUpdater>();
    updater->OnHybridUpdate.Add(this, &InputCacher::OnHybridUpdate);
    updater->OnSkipFixedUpdate.Add(this, &InputCacher::OnSkipFixedUpdate);
    updater->OnFreshFixedUpdate.Add(this, &InputCacher::OnFreshFixedUpdate);
    // A change of view zeroes the axis samples; the buttons keep theirs.
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &InputCacher::OnViewChanged);
}

int InputCacher::GetButtonIndex(engine::KeyCode key) {
    return IndexOf(key, m_buttonIndexes, m_buttonKeys,
                   {&m_buttonStatesA, &m_buttonStatesB, &m_buttonStatesC, &m_isFinished});
}

int InputCacher::GetAxisIndex(engine::Name axis) {
    return IndexOf(axis, m_axisIndexes, m_axes, {&m_axisStatesA, &m_axisStatesB, &m_axisStatesC});
}

float InputCacher::AxisNow(int index) const {
    return InputHelperManager::IsKeyboard() ? engine::Input::RawAxis(m_axes[index])
                                            : engine::Input::Axis(m_axes[index]);
}

const InputCacher::Buttons& InputCacher::GetPreviousButtonStates(bool inPhysicsStep) const {
    // C counts only inside a physics step that follows skipped frames. Otherwise the previous
    // sample is whichever of A and B isn't current.
    return inPhysicsStep && m_useStatesC ? m_buttonStatesC : m_aIsCurrent ? m_buttonStatesB : m_buttonStatesA;
}

const InputCacher::Axes& InputCacher::GetPreviousAxisStates(bool inPhysicsStep) const {
    return inPhysicsStep && m_useStatesC ? m_axisStatesC : m_aIsCurrent ? m_axisStatesB : m_axisStatesA;
}

void InputCacher::OnHybridUpdate() {
    // Swapping first makes the last sample the previous one, and the older list is then
    // overwritten.
    m_aIsCurrent = !m_aIsCurrent;
    Buttons& buttons = m_aIsCurrent ? m_buttonStatesA : m_buttonStatesB;
    for (int i = 0; i < buttons.Count(); ++i) {
        const bool isHeld = engine::Input::IsHeld(m_buttonKeys[i]);
        // A finished press stays hidden while the key is held and ends on release or a new press.
        // Held since before: finished stays true and the button reads false; let go and pressed
        // again: finished is false and it reads true.
        m_isFinished[i] = m_isFinished[i] && isHeld && !engine::Input::WentDown(m_buttonKeys[i]);
        buttons[i] = isHeld && !m_isFinished[i];
    }
    Axes& axes = m_aIsCurrent ? m_axisStatesA : m_axisStatesB;
    for (int i = 0; i < axes.Count(); ++i) axes[i] = AxisNow(i);
}

void InputCacher::OnSkipFixedUpdate() {
    // Only the first skipped frame in a row saves its previous sample; a later one would overwrite
    // what the last step saw.
    if (m_fixedUpdateSkipped) return;
    m_buttonStatesC = GetPreviousButtonStates(false);
    m_axisStatesC = GetPreviousAxisStates(false);
    m_fixedUpdateSkipped = m_useStatesC = true;
}

// If key goes down in skipped frame 2 and is still down at the step in frame 3, the step compares
// with C, from frame 1, and sees the press. With no skip before it, the flag becomes false and the
// step uses the last frame's sample.
void InputCacher::OnFreshFixedUpdate() { m_useStatesC = std::exchange(m_fixedUpdateSkipped, false); }

void InputCacher::FinishPress(int buttonIndex) {
    m_isFinished[buttonIndex] = engine::Input::IsHeld(m_buttonKeys[buttonIndex]);
    // Clearing all three samples leaves no difference between now and before, so the cut-off press
    // isn't seen as a change.
    m_buttonStatesA[buttonIndex] = m_buttonStatesB[buttonIndex] = m_buttonStatesC[buttonIndex] = false;
}

void InputCacher::FinishPointing() {
    // Relies on the order of KeyCode: everything from JoystickButton0 upwards is treated as a
    // gamepad button.
    for (int i = 0; i < m_buttonKeys.Count(); ++i)
        if (m_buttonKeys[i] == engine::KeyCode::MouseLeft || m_buttonKeys[i] >= engine::KeyCode::JoystickButton0)
            FinishPress(i);
}

// Leaves m_isFinished alone, so a finished press stays hidden after the reset.
void InputCacher::ResetAllButtonStates() { Reset({&m_buttonStatesA, &m_buttonStatesB, &m_buttonStatesC}); }
void InputCacher::ResetAllAxisStates() { Reset({&m_axisStatesA, &m_axisStatesB, &m_axisStatesC}); }
void InputCacher::ResetAxisStateAtIndex(int index) {
    m_axisStatesA[index] = m_axisStatesB[index] = m_axisStatesC[index] = 0;
}

// Invalidates every index handed out before; users have to ask for theirs again.
void InputCacher::Clear() {
    m_aIsCurrent = m_fixedUpdateSkipped = m_useStatesC = false;
    m_buttonIndexes.Clear();
    m_axisIndexes.Clear();
    m_buttonKeys.Clear();
    m_axes.Clear();
    for (Buttons* states : {&m_buttonStatesA, &m_buttonStatesB, &m_buttonStatesC, &m_isFinished}) states->Clear();
    for (Axes* states : {&m_axisStatesA, &m_axisStatesB, &m_axisStatesC}) states->Clear();
}

}
