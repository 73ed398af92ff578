/*
 * Initializes a scene's actions with the registered InputActionBuilder and the mode that
 * InputModeProvider returns at that moment; the mode provider must already be registered, since
 * its result is used directly.
 */
#include "foundation/input/InputActionsProvider.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActionBuilder.h"
#include "foundation/input/InputModeProvider.h"

ENGINE_DESCRIBE(App::AbstractInputActionsProvider) {}
ENGINE_DESCRIBE(App::InputActionsProvider) {}

namespace App {

void AbstractInputActionsProvider::InitActions(IInputActionsInitialization& actions) {
    actions.Init(ServiceLocator::Get<InputActionBuilder>(), ServiceLocator::Get<InputModeProvider>()->Get());
}

}
