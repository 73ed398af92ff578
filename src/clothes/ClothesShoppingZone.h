#pragma once
#include "engine/scene/Component.h"

namespace App {

class DressStand;

/// Where the player stands to try on clothes.
class ClothesShoppingZone final : public engine::Component {
    ENGINE_TYPE(ClothesShoppingZone)
public:
    bool IsPlayerIn() const;

    engine::Ref<DressStand> dressStand;
};

}
