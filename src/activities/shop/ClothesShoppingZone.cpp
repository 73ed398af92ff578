/*
 * Connects a clothes shop's scene objects to the shared shopping zone code: initialization passes
 * on the described references, and two overrides name the messages for entering and for shopping.
 */
#include "activities/shop/ClothesShoppingZone.h"

#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "world/clothes/DressStand.h"
#include "world/player/PlayerActionZone.h"

ENGINE_DESCRIBE(App::ClothesShoppingZone) {
    ENGINE_FIELD(m_PlayerActionZone);
    ENGINE_FIELD(dressStand);
}

namespace App {

void ClothesShoppingZone::OnInitialize() {
    ShoppingZoneBase::OnInitialize();
    // The lower-case name is this class's described field and the other is inherited, so code that
    // knows just the base types can reach the stand.
    DressStand = dressStand;
    PlayerActionZone = m_PlayerActionZone;
}

engine::Name ClothesShoppingZone::GetEnteredMessageID() const { return MessageID::Shop::ClothesShopZoneEntered; }
engine::Name ClothesShoppingZone::GetShoppingMessageID() const { return MessageID::InputSignal::ClothesShopClicked; }

}
