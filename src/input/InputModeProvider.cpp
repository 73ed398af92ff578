/*
 * Describes both mode providers to the engine and gives the abstract one its mode, found by name
 * in the shared definitions.
 */
#include "input/InputModeProvider.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "input/InputContainer.h"

ENGINE_DESCRIBE(App::AbstractModeProvider) {}
ENGINE_DESCRIBE(App::InputModeProvider) { type.Order(engine::Hook::ObjectEnabled, -100000); }     // others ask for the platform when they are created

namespace App {

void AbstractModeProvider::OnInit() {
    // An unknown name is allowed: m_mode is then a default definition. A known one is cloned, so
    // m_mode is not the definition in the asset.
    const InputModeDefinition* mode = ServiceLocator::Get<InputContainer>()->actions->TryGetMode(GetModeName());
    m_mode = mode ? mode->Clone() : InputModeDefinition();
}

}
