#pragma once
#include "engine/scene/Component.h"

namespace App {

/// The row of boxes in the loot scene.
class LootShopManager : public engine::Component {
    ENGINE_TYPE(LootShopManager)
};

}
