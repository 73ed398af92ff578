/*
 * Builds the set of actions and answers questions about them by name. Init stores what the set
 * needs, empties the lists and lets OnInit build and register each action from one macro list. The
 * input delay is static, so it holds for other sets too.
 */
#include "foundation/input/InputActions.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionBuilder.h"
#include "foundation/input/InputCacher.h"
#include "foundation/input/InputConditionsSolver.h"
#include "foundation/input/InputModeProvider.h"

namespace App {

// The lists are emptied before OnInit adds to them, so that a second Init does not leave an axis
// in them twice.
void AbstractInputActions::Init(const engine::Ref<InputActionBuilder>& builder, const InputModeDefinition& mode) {
    m_inputActionBuilder = builder;
    m_mode = mode;
    m_solver = ServiceLocator::Get<InputConditionsSolver>();
    m_axes2.Clear();
    m_axes.Clear();
    m_actionsDict.Clear();
    OnInit();
}

void InputActions::OnInit() {
// Building comes first, but an action without a definition is added all the same and can be found
// by name.
#define APP_ACTION(kind, field, ...)          \
    m_inputActionBuilder->Build##kind(field); \
    Add(field);
    APP_INPUT_ACTIONS(APP_ACTION, APP_ACTION)
#undef APP_ACTION
}

void InputActions::FinishPresses() {
    for (ButtonAction* button : {&Yes, &No, &AltGUI, &AltGUI2, &AltGUI_LB, &AltGUI_RB, &Pause}) button->FinishPress();
    if (InputCacher::Instance) InputCacher::Instance->FinishPointing();
}

engine::Ref<IInputAction> AbstractInputActions::GetActionByName(const std::string& name, bool checkIfExists) const {
    if (InputAction* const* action = m_actionsDict.Find(name)) return *action;
    if (checkIfExists) engine::Raise("Input action with name " + name + " is not defined in InputActions.");
    return {};
}

bool AbstractInputActions::CanUseAction(const std::string& name) const {
    InputAction* const* action = m_actionsDict.Find(name);
    return action && CanUseAction(**action);
}

bool AbstractInputActions::CanUseAction(const IInputAction& action) const {
    return InputModeProvider::IsMobilePlatform() || m_solver->Match(action.GetActionConditions());
}

void AbstractInputActions::SetInputDelay(float seconds) {
    if (InputCacher::Instance) InputCacher::Instance->ResetInputStates();
    // Set at 100 with 0.5 seconds, the delay ends at 100.5. A new call replaces the old end, even
    // with an earlier one.
    InputAction::NoInputDelay = engine::Time::UnscaledNow() + seconds;
    ResetAllVirtualAxes();
}

void AbstractInputActions::ResetAllVirtualAxes() {
    for (AxisAction* axis : m_axes) axis->ResetVirtualAxis();
    for (Axes2Action* axes : m_axes2) axes->ResetVirtualAxis();
}

void AbstractInputActions::TryLockCursor() {
    if (m_mode.cursorLockable) engine::Input::SetCursorLocked(true);
}
void AbstractInputActions::UnlockCursor() {
    if (m_mode.cursorLockable) engine::Input::SetCursorLocked(false);
}

}
