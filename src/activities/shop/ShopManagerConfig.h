#pragma once
#include "foundation/records/ShopPrices.h"

namespace App {

/// What the button of a shop row does.
enum class ActionState : int32_t { None = 0, Buy = 1, Spawn = 2, Respawn = 3 };

/// The options of one shop screen.
struct ShopManagerConfig {
    bool IsAllowedSaleBySkill = false;
    ShopType PriceShopType = ShopType::Default;
    engine::List<ActionState> AllowedActions{ActionState::Buy};
};

}
