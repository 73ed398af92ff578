#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"

namespace App {

enum class PlantMeshType : int32_t {
    GrassLike = 0, ///< drawn with the grass
    CustomMesh = 1 ///< has meshes of its own
};

enum class FarmingAssignableTextureType : int32_t { Empty = 0, HarvestedWheat = 1, PloughedSeeds = 2 };

/// For each unit of a field's size.
struct FarmingReward {
    ENGINE_RECORD(FarmingReward)
    int Money = 0;
    int Experience = 0;
};

/// How much of one product a breed yields.
struct AnimalGoodsPresetData {
    ENGINE_RECORD(AnimalGoodsPresetData)
    APP_SETTING(std::string, goodsID, GoodsID)
    APP_SETTING(int, baseValue, BaseValue, 10) ///< an hour
    APP_SETTING(float, valueMultiplierByLevel, ValueMultiplierByLevel, 5)

    AnimalGoodsPresetData() = default;
    explicit AnimalGoodsPresetData(std::string goodsID) : goodsID(std::move(goodsID)) {}
    /// Units an hour of an animal; `randomOffset` is its own difference from the breed in percent.
    int GetIncrementedValue(int animalLevel, float randomOffset) const;
};

struct AnimalGoodsPreset {
    ENGINE_RECORD(AnimalGoodsPreset)
    APP_SETTING(engine::List<AnimalGoodsPresetData>, goods, Goods)
};

}
