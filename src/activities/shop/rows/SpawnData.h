#pragma once
#include "world/population/KeyloadsSpawnData.h"

namespace App {

namespace ProgressTracker {
class CurrencySettingsItem;
}

// What shop lists load the picture or the model of a record with.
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
