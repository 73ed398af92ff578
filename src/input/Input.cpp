#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "input/InputActionsProvider.h"
#include "input/InputLockerManager.h"
#include "input/InputModeProvider.h"

ENGINE_DESCRIBE(App::InputActionsProvider) {}
ENGINE_DESCRIBE(App::InputLockerManager) {}

namespace App {

bool InputModeProvider::IsMobilePlatform() { return engine::NotBuiltYet(); }

}
