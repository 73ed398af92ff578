/*
 * Gives the engine's type description the three clip lists.
 */
#include "world/abilities/AbilitySounds.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::AbilitySounds) {
    ENGINE_FIELD(HumanImpacts);
    ENGINE_FIELD(VehicleImpacts);
    ENGINE_FIELD(Throws);
}
