/*
 * Describes a weapons preset and its entries to the engine, one field for each type.
 */
#include "weapons/WeaponsPreset.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WeaponPresetData) { type.Field("weaponID", &WeaponPresetData::weaponID); }
ENGINE_DESCRIBE(App::WeaponsPreset) { type.Field("weapons", &WeaponsPreset::weapons); }
