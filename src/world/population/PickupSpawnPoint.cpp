/*
 * Describes both pickup places to the engine; only the weapon's has a field.
 */
#include "world/population/PickupSpawnPoint.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::PickupSpawnPoint) {}
ENGINE_DESCRIBE(App::WeaponPickupSpawnPoint) { ENGINE_FIELD(m_WeaponID); }
