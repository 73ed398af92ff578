/*
 * Describes the farming types to the engine and computes what an animal yields.
 */
#include "foundation/records/FarmingTypes.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::PlantMeshType) { type.values = {{"GrassLike", 0}, {"CustomMesh", 1}}; }
ENGINE_DESCRIBE_ENUM(App::FarmingAssignableTextureType) {
    type.values = {{"Empty", 0}, {"HarvestedWheat", 1}, {"PloughedSeeds", 2}};
}
ENGINE_DESCRIBE(App::FarmingReward) {
    ENGINE_FIELD(Money);
    ENGINE_FIELD(Experience);
}
ENGINE_DESCRIBE(App::AnimalGoodsPresetData) {
    ENGINE_FIELD(goodsID);
    ENGINE_FIELD(baseValue);
    ENGINE_FIELD(valueMultiplierByLevel);
}
ENGINE_DESCRIBE(App::AnimalGoodsPreset) { ENGINE_FIELD(goods); }

namespace App {

// Each level adds the base value times the multiplier, which is a factor and not a percentage.
// Base 10, multiplier 5 and level 2 give 10 + 100 = 110, and an offset of 50 percent makes that
// 165. The fraction is cut off at the end.
int AnimalGoodsPresetData::GetIncrementedValue(int animalLevel, float randomOffset) const {
    return int((1 + randomOffset / 100) *
               (float(baseValue) + valueMultiplierByLevel * float(baseValue) * float(animalLevel)));
}

}
