/*
 * Registers the weapon ids of a preset and their list.
 */
#include "foundation/records/WeaponsPreset.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WeaponPresetData) { ENGINE_FIELD(weaponID); }
ENGINE_DESCRIBE(App::WeaponsPreset) { ENGINE_FIELD(weapons); }
