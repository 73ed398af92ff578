/*
 * Describes Dog to the engine without listing fields, and defines its accessors, which return what
 * engine::NotBuiltYet() gives.
 */
#include "activities/side/Dog.h"
#include "agents/Health.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::Dog) {}

namespace App {

bool Dog::IsAlive() const { return engine::NotBuiltYet(); }
std::string Dog::DisplayName() const { return engine::NotBuiltYet(); }
// The return type is looked up in the namespace and so means the class, while Dog::Health is the
// function.
engine::Ref<Health> Dog::Health() const { return engine::NotBuiltYet(); }
engine::Ref<ICompanionMaster> Dog::Master() const { return engine::NotBuiltYet(); }
engine::Ref<ImpactEffectsManager> Dog::ImpactEffectsManager() const { return engine::NotBuiltYet(); }

}
