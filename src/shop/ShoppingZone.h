#pragma once
#include "engine/scene/Component.h"

namespace App {

class GunSliderControl;

/// Where the player stands to look at a shop's goods.
class ShoppingZone : public engine::Component {
    ENGINE_TYPE(ShoppingZone)
public:
    bool IsPlayerIn() const;

    engine::Ref<GunSliderControl> sliderControl;
};

}
