#pragma once
#include "engine/core/Ref.h"
#include "player/AttributeData.h"
#include "shop/ShopPrices.h"

namespace App {

class GameplayDirector;

/// Something that a shop sells.
class VendorItem {
public:
    /// An authored price as the player pays it: the platform may want another currency or other amounts, and the hero's
    /// skill changes it by `attributeType`. What costs something never becomes free.
    static ShopPriceSettings GetSellPrice(const engine::Ref<GameplayDirector>& director, const ShopPriceSettings& price, AttributeType attributeType);
    /// The same for plain game money, which has no other currency and may become free.
    static int GetSellPrice(const engine::Ref<GameplayDirector>& director, int price, AttributeType attributeType);
};

}
