/*
 * Describes Ability and AbilityManager to the engine, both with empty field lists, so the
 * manager's `actives` is not among the described fields.
 */
#include "abilities/AbilityManager.h"
#include "abilities/Ability.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Ability) {}
ENGINE_DESCRIBE(App::AbilityManager) {}

namespace App {

bool AbilityManager::IsMovementBlocked() const { return engine::NotBuiltYet(); }
bool AbilityManager::TryProcessAttackButton() { return engine::NotBuiltYet(); }
void AbilityManager::ClearUnlearnedAbilities(const engine::List<std::shared_ptr<Skill>>&) { engine::NotBuiltYet(); }

}
