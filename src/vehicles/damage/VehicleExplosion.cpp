/*
 * Describes the explosion part to the engine. Its three state queries and the call that cools the
 * fire go to engine::NotBuiltYet(), and no state is kept here.
 */
#include "vehicles/damage/VehicleExplosion.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::VehicleExplosion) {}

namespace App {

bool VehicleExplosion::IsExploded() const { return engine::NotBuiltYet(); }
bool VehicleExplosion::IsFireInitialized() const { return engine::NotBuiltYet(); }
bool VehicleExplosion::IsInFire() const { return engine::NotBuiltYet(); }
void VehicleExplosion::CoolDownFire() { engine::NotBuiltYet(); }

}
