/*
 * Gives shop rows short names for the spawn data of each kind of record: one for a vehicle's
 * model, the rest for sprites. The record classes are only declared here, so a user that needs
 * their members includes their own headers.
 */
#pragma once
#include "world/population/KeyloadsSpawnData.h"

namespace App {

namespace ProgressTracker {
// Declared ahead because writing class inside an alias can introduce a name in App but not in a
// nested namespace.
class CurrencySettingsItem;
}

// Used by shop lists to load the picture or model of a record.
using VehicleSpawnData = KeyloadsSpawnData<class VehicleSettingsItem>;
using VehicleSpriteSpawnData = KeyloadsSpriteSpawnData<VehicleSettingsItem>;
using WeaponSpriteSpawnData = KeyloadsSpriteSpawnData<class WeaponSettingsItem>;
using BoosterSpriteSpawnData = KeyloadsSpriteSpawnData<class BoosterSettingItem>;
using ConsumableSpriteSpawnData = KeyloadsSpriteSpawnData<class ConsumableSettingsItem>;
using ExoskeletonSpriteSpawnData = KeyloadsSpriteSpawnData<class ExoskeletonSettingsItem>;
using LootBoxSpriteSpawnData = KeyloadsSpriteSpawnData<class LootBoxSettingsItem>;
using BreedAnimalSpriteData = KeyloadsSpriteSpawnData<class BreedAnimalSettingsItem>;
using GrownPlantSpriteData = KeyloadsSpriteSpawnData<class GrownPlantSettingsItem>;
using CurrencySpriteSpawnData = KeyloadsSpriteSpawnData<ProgressTracker::CurrencySettingsItem>;

}
