/*
 * Copies the two described references into DressStand and PlayerActionZone on initialisation, and
 * names the messages for entering the zone and for the shop click.
 */
#include "clothes/ClothesShoppingZone.h"

#include "player/PlayerActionZone.h"
#include "app/messaging/MessageID.h"
#include "clothes/DressStand.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::ClothesShoppingZone) {
    ENGINE_FIELD(m_PlayerActionZone);
    ENGINE_FIELD(dressStand);
}

namespace App {

// The base initialises first, so these assignments have the last word.
void ClothesShoppingZone::OnInitialize() {
    ShoppingZoneBase::OnInitialize();
    DressStand = dressStand;
    PlayerActionZone = m_PlayerActionZone;
}

engine::Name ClothesShoppingZone::GetEnteredMessageID() const { return MessageID::Shop::ClothesShopZoneEntered; }
engine::Name ClothesShoppingZone::GetShoppingMessageID() const { return MessageID::InputSignal::ClothesShopClicked; }

}
