/*
 * Reads keys and axes for the named actions, tells the listeners of buttons and passes yes and no
 * on to the event system of the UI. Each frame the provider updates the actions first, then the
 * extension looks at yes and no, and other components follow. The buttons share one blocking time,
 * which silences real and simulated presses alike.
 */
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/EventSystem.h"
#include "gui/ViewsManager.h"
#include "input/InputActionsProvider.h"
#include "input/InputContainer.h"
#include "input/InputLockerManager.h"
#include "input/InputModeProvider.h"

ENGINE_DESCRIBE(App::InputActionsProvider) { type.Order(engine::Hook::Frame, -2000); }   // everybody else sees this frame's presses
// One step after the provider, so click listeners of Yes and No have run before the selected
// element is submitted or cancelled.
ENGINE_DESCRIBE(App::InputActionsEventSystemExtension) { type.Order(engine::Hook::Frame, -1999); }
ENGINE_DESCRIBE(App::InputLockerManager) {}
ENGINE_DESCRIBE(App::InputContainer) { type.Field("actions", &InputContainer::actions); }

namespace App {

using engine::Input;

double ButtonAction::s_BlockedUntil = 0;

// Looks at real keys only. Update raises clicks from this, so a press by TryInvokeAction, which
// raises its own, is not reported twice.
bool ButtonAction::WentDown() const { return !IsBlocked() && std::ranges::any_of(m_Keys, Input::WentDown); }
bool ButtonAction::IsBlocked() { return engine::Time::UnscaledNow() < s_BlockedUntil; }
// The simulated press is tested outside the block, so it still counts for its frame if a listener
// starts a delay.
bool ButtonAction::GetButton() const { return m_InvokedFrame == engine::Time::Frame() || (!IsBlocked() && std::ranges::any_of(m_Keys, Input::IsHeld)); }
bool ButtonAction::GetButtonDown() const { return m_InvokedFrame == engine::Time::Frame() || WentDown(); }

bool ButtonAction::GetButtonUp() const { return !IsBlocked() && std::ranges::any_of(m_Keys, Input::WentUp); }

bool ButtonAction::TryInvokeAction() {
    if (IsBlocked()) return false;
    // Noted before the listeners run, so they already read the button as down.
    m_InvokedFrame = engine::Time::Frame();
    m_Clicked.Raise();
    return true;
}

// The last call decides: 0.5 seconds set right after 2 seconds shortens the block.
void InputActions::SetInputDelay(float seconds) { ButtonAction::s_BlockedUntil = engine::Time::UnscaledNow() + seconds; }
void InputActions::TryLockCursor() { if (!InputModeProvider::IsMobilePlatform()) Input::SetCursorLocked(true); }
void InputActions::UnlockCursor() { if (!InputModeProvider::IsMobilePlatform()) Input::SetCursorLocked(false); }

void InputActions::Update() {
    // Keys raise clicks for these buttons only; the others, such as Jump, are polled, and their
    // listeners hear only TryInvokeAction.
    for (ButtonAction* button : {&Yes, &No, &AltGUI, &AltGUI2, &AltGUI_LB, &AltGUI_RB, &Pause, &Map, &StartShopping, &VehicleShop, &ShowSkills,
                                 &SwitchWeapon, &ShipShop, &HotMenu, &Aim})
        if (button->WentDown()) button->m_Clicked.Raise();
}

void InputActionsEventSystemExtension::OnFrame(float) {
    const auto input = ServiceLocator::GetInput();
    if (!input || !(input->Yes.GetButtonDown() || input->No.GetButtonDown())) return;
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    if (views && views->GetActiveView() && views->GetActiveView()->IgnoreEventSystem()) return;
    // Yes wins when both go down in the same frame.
    if (input->Yes.GetButtonDown()) engine::EventSystem::Submit();
    else engine::EventSystem::Cancel();
}

bool Axes2Action::Touched() const { return GetAxes() != engine::Vector2(); }
engine::Vector2 Axes2Action::GetAxes() const {
    // Named axes come first, so an action built from two names never reads the mouse.
    if (!m_X.IsEmpty()) return {Input::RawAxis(m_X), Input::RawAxis(m_Y)};
    if (!m_IsView) return engine::NotBuiltYet();
    return Input::IsHeld(engine::KeyCode::MouseRight) || Input::IsCursorLocked() ? Input::MouseMovement() : engine::Vector2();
}
void Axes2Action::AddOnStickClickListener(const engine::Listener<>&, Axes2UsedDirection) { engine::NotBuiltYet(); }
void Axes2Action::RemoveOnStickClickListener(const engine::Listener<>&, Axes2UsedDirection) { engine::NotBuiltYet(); }
void InputLockerManager::LockActions(const engine::List<std::string>&) { engine::NotBuiltYet(); }
void InputLockerManager::UnlockActions(const engine::List<std::string>&) { engine::NotBuiltYet(); }
void InputLockerManager::UnlockAllActions() { engine::NotBuiltYet(); }
void InputLockerManager::RegisterEasyButton(const engine::Ref<EasyButton>&) { engine::NotBuiltYet(); }
void InputLockerManager::UnregisterEasyButton(const engine::Ref<EasyButton>&) { engine::NotBuiltYet(); }

}
