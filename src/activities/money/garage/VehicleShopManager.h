#pragma once
#include "engine/ui/Sprite.h"

namespace App {

enum class VehicleCategory : int32_t;

class VehicleShopManager {
public:
    /// A tab of the shop.
    struct Group {
        int NameID = 0; ///< text
        engine::Held<engine::Sprite> Sprite;
        engine::List<VehicleCategory> Categories;
        bool PagingEnabled = false;
    };
};

}
