#pragma once
#include "engine/assets/Assets.h"
#include "foundation/records/FastFoodDeliveryType.h"

namespace engine {
class Sprite;
}

namespace App {

struct FoodData {
    ENGINE_RECORD(FoodData)
    int NameLocID = 0; ///< text
    int Price = 0;
    engine::AssetLink<engine::Sprite> Icon;
};

struct ServiceLevelData {
    ENGINE_RECORD(ServiceLevelData)
    int UpgradePrice = 0;                     ///< to reach it
    int RequiredOrders = 0;                   ///< deliveries beyond those of the level before
    int MinOrderPrice = 0, MaxOrderPrice = 0; ///< of one order; never the largest itself
    engine::List<FoodData> Foods;
};

/// One food business.
struct ServiceData {
    ENGINE_RECORD(ServiceData)
    FastFoodDeliveryType Type = FastFoodDeliveryType::HotDog;
    int NameLocID = 0;                     ///< text
    engine::List<ServiceLevelData> Levels; ///< level 0 first
    int ProductPriceMultiplier = 1;        ///< of every food's price
};

class FastFoodDeliverySettings final : public engine::Asset {
    ENGINE_TYPE(FastFoodDeliverySettings)
public:
    engine::List<ServiceData> Services;
};

}
