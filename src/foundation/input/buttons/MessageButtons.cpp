/*
 * Describes the button classes to the engine by expanding the lists of MessageButtons.h a second
 * time, and sends a button's message with its parameter when it is clicked.
 */
#include "foundation/input/buttons/MessageButtons.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::AbstractMessageButton) { type.Operation("Click", &AbstractMessageButton::Click); }
#define APP_BUTTON(name, id) \
    ENGINE_DESCRIBE(App::name) {}
APP_MESSAGE_BUTTONS(APP_BUTTON)
#undef APP_BUTTON
#define APP_BUTTON(name, id, number) \
    ENGINE_DESCRIBE(App::name) { type.Field(#number, &name::number); }
APP_NUMBER_BUTTONS(APP_BUTTON)
#undef APP_BUTTON
ENGINE_DESCRIBE(App::ClothesKindButton) { ENGINE_FIELD(clothesKind); }

namespace App {

void AbstractMessageButton::OnObjectCreated() { m_Button = FindComponent<engine::Button>(); }
void AbstractMessageButton::Click() {
    // A click counts unless a button was found and is not interactable; without one nothing holds
    // it back.
    if (!m_Button || m_Button->IsInteractable()) OnPointerClick_Internal();
}
void AbstractMessageButton::OnPointerClick_Internal() { ServiceLocator::SendMessage(GetMessageId(), this, GetParam()); }

// Character alone changes the message; the other kinds go out as ClothesKindClicked.
engine::Name ClothesKindButton::GetMessageId() const {
    return clothesKind == ClothesKind::Character ? MessageID::InputSignal::CharacterSelectorClicked
                                                 : MessageID::InputSignal::ClothesKindClicked;
}

}
