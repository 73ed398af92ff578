/*
 * Settles the mode once per provider: OnInit looks the provider's mode name up in the scene's
 * definitions and keeps its own clone, or an empty mode when there is none.
 */
#include "foundation/input/InputModeProvider.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputContainer.h"

ENGINE_DESCRIBE(App::AbstractModeProvider) {}
ENGINE_DESCRIBE(App::InputModeProvider) {
    type.Order(engine::Hook::ObjectCreated, -100000);
} // others ask for the platform when they are created

namespace App {

// The initializer exists for its side effect: it registers a quit handler that puts the static
// CurrentMode back to its starting value.
static const bool s_ResetsMode =
    (engine::Loop::OnQuit("input mode", [] { InputModeProvider::CurrentMode = InputModeProvider::MOBILE; }), true);

void AbstractModeProvider::OnInit() {
    const InputModeDefinition* mode = ServiceLocator::Get<InputContainer>()->actions->TryGetMode(GetModeName());
    m_mode = mode ? mode->Clone() : InputModeDefinition();
}

}
