/*
 * Keeps the list of locked actions and shows it on the screen's buttons. Each change of the list
 * goes on to RefreshEasyButtons, which scales the button of a locked action to zero and that of
 * any other known action to one. IsActionLocked reads the same list.
 */
#include "foundation/input/InputLockerManager.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/touch/EasyButton.h"

ENGINE_DESCRIBE(App::InputLockerManager) {}

namespace App {

void InputLockerManager::OnInitialize() { m_input = ServiceLocator::GetInput(); }

void InputLockerManager::LockActions(const engine::List<std::string>& actionNames) {
    if (!m_input) m_input = ServiceLocator::GetInput();
    // A name given twice, or locked before, adds no second entry, so one unlock is enough.
    for (const std::string& name : actionNames) m_lockedActions.AddUnique(m_input->GetActionByName(name, true));
    RefreshEasyButtons();
}

void InputLockerManager::UnlockActions(const engine::List<std::string>& actionNames) {
    // Names that are not locked are passed over without an error.
    m_lockedActions.RemoveAll(
        [&](const engine::Ref<IInputAction>& action) { return actionNames.Contains(action->GetName()); });
    RefreshEasyButtons();
}

void InputLockerManager::UnlockAllActions() {
    m_lockedActions.Clear();
    RefreshEasyButtons();
}

bool InputLockerManager::IsActionLocked(const IInputAction* action) const {
    // Compares identity, not names: only the very object that was locked counts.
    return std::ranges::any_of(m_lockedActions, [&](const auto& locked) { return locked.Get() == action; });
}

void InputLockerManager::RegisterEasyButton(const engine::Ref<EasyButton>& button) {
    m_easyButtons.AddUnique(button);
    if (!m_lockedActions.IsEmpty()) RefreshEasyButtons(); // it may stand for one of them
}

void InputLockerManager::RefreshEasyButtons() {
    // Buttons that are gone have to leave first, since the loop below uses each one unchecked.
    m_easyButtons.RemoveAll([](const auto& button) { return !button; });
    if (!m_input) return;
    for (const engine::Ref<EasyButton>& button : m_easyButtons)
        if (const auto action = m_input->GetActionByName(button->GetAxisRaw()))
            button->Sceneling()->SetLocalScale(IsActionLocked(action.Get()) ? engine::Vector3() : engine::Vector3::One);
}

}
