#pragma once
#include "activities/shop/ShoppingZone.h"

namespace App {

/// Where the player opens the clothes shop. It remembers the selected kind between visits.
class ClothesShoppingZone final : public ShoppingZoneBase, public IClothesShoppingContext {
    ENGINE_TYPE(ClothesShoppingZone)
public:
    engine::Ref<App::DressStand> dressStand;

private:
    void OnInitialize() override;
    engine::Name GetEnteredMessageID() const override;
    engine::Name GetShoppingMessageID() const override;

    engine::Ref<App::PlayerActionZone> m_PlayerActionZone; ///< may be missing
};

}
