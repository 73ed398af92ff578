/*
 * Lists the fields of GunLoad for the engine's description of the type.
 */
#include "foundation/records/GunLoad.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::GunLoad) {
    ENGINE_FIELD(gunType);
    ENGINE_FIELD(ammo);
    ENGINE_FIELD(reserveAmmo);
    ENGINE_FIELD(isFromGameEvent);
}
