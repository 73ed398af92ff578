/*
 * Ties input actions to buttons and messages. The components for keys look their action up by name
 * and poll it every frame, whereas the stick components register a click listener while they are
 * enabled. A press ends in a click on the button or message button of the same object, or, for
 * SendMessageOnInput, in a message sent directly.
 */
#include "foundation/input/buttons/BindButtons.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/BaseView.h"
#include "foundation/gui/ITutorialDialog.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/buttons/AbstractMessageButton.h"

ENGINE_DESCRIBE_ENUM(App::Axes2UsedDirection) { type.values = {{"Right", 0}, {"Left", 1}, {"Up", 2}, {"Down", 3}}; }
ENGINE_DESCRIBE_ENUM(App::JoystickSide) { type.values = {{"LeftJoystick", 0}, {"RightJoystick", 1}}; }
ENGINE_DESCRIBE(App::BindAbstractMessageButton) {
    ENGINE_FIELD(InputActionName);
    ENGINE_FIELD(ChangeColorWhenPressed);
    ENGINE_FIELD(PressedColor);
}
ENGINE_DESCRIBE(App::BindButton) { ENGINE_FIELD(InputActionName); }
ENGINE_DESCRIBE(App::JoystickBindButton) {
    ENGINE_FIELD(inputActionName);
    ENGINE_FIELD(axes2UsedDirection);
}
ENGINE_DESCRIBE(App::JoystickBindAbstractMessageButton) {
    ENGINE_FIELD(joystick);
    ENGINE_FIELD(clickDirection);
}
ENGINE_DESCRIBE(App::SendMessageOnInput) {
    ENGINE_FIELD(action);
    ENGINE_FIELD(messageID);
    ENGINE_FIELD(sendMessage);
}

namespace App {

using engine::Button;
using engine::Ref;

// The null test comes first, so a missing button simply counts as not usable.
static bool IsUsable(const Ref<Button>& button) { return button && button->IsEnabled() && button->IsInteractable(); }

// --- Keys and buttons

void BindAbstractMessageButton::OnObjectCreated() {
    m_messageButton = FindComponent<AbstractMessageButton>();
    m_buttonAction = ServiceLocator::GetInput()->GetButtonAction(InputActionName);
    m_button = FindComponent<Button>();
    m_parentView = FindInParents<BaseView>(true);
    m_viewsManager = ServiceLocator::Get<ViewsManager>();
    if (!m_button) return;
    m_initColorBlock = m_pressedColorBlock = m_button->Colors();
    // Only the normal colour differs; the button's other state colours stay as they were set up.
    m_pressedColorBlock.normal = PressedColor;
}

void BindAbstractMessageButton::OnFrame(float) {
    if (!m_buttonAction) // what all scenes share may be older than this scene's input
        m_buttonAction = ServiceLocator::GetInput()->GetButtonAction(InputActionName);
    if (!m_button || !m_buttonAction) return;
    // GetButtonDown is asked first, so the search for a tutorial dialog in CanUse runs only in the
    // frame of a press.
    const bool isPressed = m_buttonAction->GetButtonDown() && CanUse();
    if (isPressed) m_messageButton->Click();
    const engine::ColorBlock& colors = isPressed ? m_pressedColorBlock : m_initColorBlock;
    // Colours are set only when they differ, not in every frame. The pressed colour therefore
    // shows in the frame of the press, and the next frame without one restores the first colours.
    if (ChangeColorWhenPressed && m_button->Colors() != colors) m_button->SetColors(colors);
}

bool BindAbstractMessageButton::CanUse() const {
    // Outside any view there is no screen to compare with, so neither the tutorial nor the active
    // view holds the press back.
    if (!m_parentView) return true;
    const auto tutorials = ServiceLocator::Get<ITutorialDialog>(false);
    // A visible tutorial dialog takes precedence over the buttons of the view, even when that view
    // is the active one.
    if (tutorials && tutorials->IsDialogVisible()) return false;
    return m_viewsManager && m_viewsManager->GetActiveView() == m_parentView && IsUsable(m_button);
}

void BindButton::OnObjectCreated() {
    m_button = FindComponent<Button>();
    RefreshInput();
}

// The action is kept between frames, so it has to be fetched again whenever the input's actions
// are replaced.
void BindButton::RefreshInput() { m_buttonAction = ServiceLocator::GetInput()->GetButtonAction(InputActionName); }
void BindButton::OnFrame(float) {
    if (m_buttonAction->GetButtonDown() && IsUsable(m_button)) m_button->Click();
}

// --- Sticks

void JoystickBindButton::OnObjectCreated() {
    m_button = FindComponent<Button>();
    // Must be found here, because the enabling and disabling hooks use the action without a check.
    m_axes2Action = ServiceLocator::GetInput()->GetAxes2Actionw(inputActionName);
}

void JoystickBindButton::Click() {
    if (IsUsable(m_button)) m_button->Click();
}

void JoystickBindAbstractMessageButton::OnObjectCreated() {
    const auto input = ServiceLocator::GetInput();
    m_messageButton = FindComponent<AbstractMessageButton>();
    // Takes one of the input's two own sticks, so no action name is needed.
    m_axes2Action = joystick == JoystickSide::LeftJoystick ? &input->Joystick : &input->RightJoystick;
}

void JoystickBindAbstractMessageButton::Click() { m_messageButton->Click(); }

// --- A message

void SendMessageOnInput::OnObjectCreated() {
    const Ref<IInputAction> found = ServiceLocator::GetInput()->GetActionByName(action, true);
    // The action is tried as each of the three kinds; those that do not fit stay null and are
    // skipped in OnFrame.
    m_buttonAction = found.As<IButtonAction>();
    m_axisAction = found.As<IAxisAction>();
    m_axes2Action = found.As<IAxes2Action>();
}

void SendMessageOnInput::OnFrame(float) {
    // The flag is also a field of the content: set there, the message goes out in the first frame
    // without any input. An axis counts at any value but zero, in either direction.
    sendMessage = sendMessage || (m_buttonAction && m_buttonAction->GetButtonDown()) ||
                  (m_axisAction && m_axisAction->GetAxis() != 0) ||
                  (m_axes2Action && m_axes2Action->GetAxes().Length() != 0);
    if (!sendMessage) return;
    // Switched off before sending, so that a receiver which enables the component again is not
    // overruled afterwards.
    SetEnabled(false);
    ServiceLocator::SendMessage(engine::Name(messageID), this);
}

}
