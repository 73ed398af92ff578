#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "input/InputActionsProvider.h"
#include "input/InputContainer.h"
#include "input/InputLockerManager.h"
#include "input/InputModeProvider.h"

ENGINE_DESCRIBE(App::InputActionsProvider) {}
ENGINE_DESCRIBE(App::InputLockerManager) {}
ENGINE_DESCRIBE(App::InputActionDefinition) { type.Field("actionName", &InputActionDefinition::actionName); }
ENGINE_DESCRIBE(App::InputActionsDefinition) { type.Field("actions", &InputActionsDefinition::actions); }
ENGINE_DESCRIBE(App::InputContainer) { type.Field("actions", &InputContainer::actions); }

namespace App {

bool Axes2Action::Touched() const { return engine::NotBuiltYet(); }
engine::Vector2 Axes2Action::GetAxes() const { return engine::NotBuiltYet(); }
bool InputModeProvider::IsMobilePlatform() { return engine::NotBuiltYet(); }
void InputLockerManager::LockActions(const engine::List<std::string>&) { engine::NotBuiltYet(); }
void InputLockerManager::UnlockActions(const engine::List<std::string>&) { engine::NotBuiltYet(); }
void InputLockerManager::UnlockAllActions() { engine::NotBuiltYet(); }

}
