/*
 * Describes the weapon type, the two ammunition counts and the event flag of a GunLoad to the
 * engine by name.
 */
#include "weapons/GunLoad.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GunLoad) {
    type.Field("gunType", &GunLoad::gunType);
    type.Field("ammo", &GunLoad::ammo);
    type.Field("reserveAmmo", &GunLoad::reserveAmmo);
    type.Field("isFromGameEvent", &GunLoad::isFromGameEvent);
}
