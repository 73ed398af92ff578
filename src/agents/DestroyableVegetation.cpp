/*
 * Describes DestroyableVegetation to the engine with no fields, so the description offers nothing
 * to set on a plant.
 */
#include "agents/DestroyableVegetation.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::DestroyableVegetation) {}

namespace App {

void DestroyableVegetation::Burn() { engine::NotBuiltYet(); }
engine::Ref<ImpactEffectsManager> DestroyableVegetation::ImpactEffectsManager() const { return engine::NotBuiltYet(); }

}
