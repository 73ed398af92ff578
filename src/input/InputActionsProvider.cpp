/*
 * Initializes a set of actions with the action builder and the result of the input mode provider,
 * both fetched from the ServiceLocator at the time of the call.
 */
#include "input/InputActionsProvider.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Describe.h"
#include "input/InputActionBuilder.h"
#include "input/InputModeProvider.h"

ENGINE_DESCRIBE(App::AbstractInputActionsProvider) {}
ENGINE_DESCRIBE(App::InputActionsProvider) {}

namespace App {

void AbstractInputActionsProvider::InitActions(IInputActionsInitialization& actions) {
    actions.Init(ServiceLocator::Get<InputActionBuilder>(), ServiceLocator::Get<InputModeProvider>()->Get());
}

}
