/*
 * Describes the farming data types to the engine by name, and works out what an animal's goods are
 * worth at its level.
 */
#include "activities/farming/FarmingTypes.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::PlantMeshType) { type.values = {{"GrassLike", 0}, {"CustomMesh", 1}}; }
ENGINE_DESCRIBE_ENUM(App::FarmingAssignableTextureType) { type.values = {{"Empty", 0}, {"HarvestedWheat", 1}, {"PloughedSeeds", 2}}; }
ENGINE_DESCRIBE(App::FarmingReward) {
    type.Field("Money", &FarmingReward::Money);
    type.Field("Experience", &FarmingReward::Experience);
}
ENGINE_DESCRIBE(App::AnimalGoodsPresetData) {
    type.Field("goodsID", &AnimalGoodsPresetData::goodsID);
    type.Field("baseValue", &AnimalGoodsPresetData::baseValue);
    type.Field("valueMultiplierByLevel", &AnimalGoodsPresetData::valueMultiplierByLevel);
}
ENGINE_DESCRIBE(App::AnimalGoodsPreset) { type.Field("goods", &AnimalGoodsPreset::goods); }

namespace App {

// `randomOffset` is in percent and the result is cut to a whole number. Base 25, multiplier 0.5,
// level 1 and offset 50 give 1.5 × (25 + 12.5) = 56.25, so 56.
int AnimalGoodsPresetData::GetIncrementedValue(int animalLevel, float randomOffset) const {
    return int((1 + randomOffset / 100) * (float(baseValue) + valueMultiplierByLevel * float(baseValue) * float(animalLevel)));
}

}
