/*
 * Describes ExoskeletonController to the engine with no fields of its own.
 */
#include "combat/ExoskeletonController.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ExoskeletonController) {}

namespace App {

// The return type stands outside the class scope, so it means the type and not the method of that
// name.
CharacterMode ExoskeletonController::CharacterMode() const { return engine::NotBuiltYet(); }
bool ExoskeletonController::Running() const { return engine::NotBuiltYet(); }
void ExoskeletonController::Stop() { engine::NotBuiltYet(); }
bool ExoskeletonController::IsRunningAttack() const { return engine::NotBuiltYet(); }

}
