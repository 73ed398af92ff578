/*
 * Supplies the current shop, clothes shop and garage in one of two ways, chosen by isMenuScene. In
 * the menu it looks up one slider and one stand at creation and listens to nothing. Elsewhere it
 * looks up three zones at creation and then follows the zone-entered messages, which replace one
 * reference at a time. GetGunSlider and GetDressStand hide the difference from their callers.
 */
#include "activities/shop/ControlZoneProvider.h"
#include "activities/money/garage/GarageControlZone.h"
#include "activities/shop/ClothesShoppingZone.h"
#include "activities/shop/GunSliderControl.h"
#include "activities/shop/ShoppingZone.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/clothes/DressStand.h"

ENGINE_DESCRIBE(App::ControlZoneProvider) { ENGINE_FIELD(isMenuScene); }

namespace App {

using engine::Payload, engine::Ref;

void ControlZoneProvider::OnObjectCreated() {
    if (isMenuScene) {
        gunSlider = ServiceLocator::Get<GunSliderControl>();
        dressStand = ServiceLocator::Get<DressStand>();
        return;
    }
    // Start values, in use until the first message of each sort names the zone that the player
    // really entered.
    m_ShoppingZone = ServiceLocator::Get<App::ShoppingZone>();
    m_ClothesShoppingZone = ServiceLocator::Get<App::ClothesShoppingZone>();
    m_GarageControlZone = ServiceLocator::Get<App::GarageControlZone>();
    ServiceLocator::SubscribeMessage(MessageID::Shop::ShopZoneEntered, this, &ControlZoneProvider::OnShopZoneEntered);
    ServiceLocator::SubscribeMessage(MessageID::Shop::ClothesShopZoneEntered, this,
                                     &ControlZoneProvider::OnClothesShopZoneEntered);
    ServiceLocator::SubscribeMessage(MessageID::Garage::ZoneEntered, this, &ControlZoneProvider::OnGarageZoneEntered);
}

void ControlZoneProvider::OnObjectDestroyed() {
    // Mirrors the early return at creation: a menu scene has subscribed to nothing. The flag must
    // therefore keep its value for the component's whole life.
    if (isMenuScene) return;
    ServiceLocator::UnsubscribeMessage(MessageID::Shop::ShopZoneEntered, this, &ControlZoneProvider::OnShopZoneEntered);
    ServiceLocator::UnsubscribeMessage(MessageID::Shop::ClothesShopZoneEntered, this,
                                       &ControlZoneProvider::OnClothesShopZoneEntered);
    ServiceLocator::UnsubscribeMessage(MessageID::Garage::ZoneEntered, this, &ControlZoneProvider::OnGarageZoneEntered);
}

// Both shop messages carry the zone as their data, and the sender is ignored.
void ControlZoneProvider::OnShopZoneEntered(const Payload&, const Payload& data) {
    m_ShoppingZone = data.As<App::ShoppingZone>();
}
void ControlZoneProvider::OnClothesShopZoneEntered(const Payload&, const Payload& data) {
    m_ClothesShoppingZone = data.As<App::ClothesShoppingZone>();
}
// Unlike the shops, a garage zone sends itself as the sender, so the data is ignored here.
void ControlZoneProvider::OnGarageZoneEntered(const Payload& sender, const Payload&) {
    m_GarageControlZone = sender.As<App::GarageControlZone>();
}

Ref<GunSliderControl> ControlZoneProvider::GetGunSlider() const {
    // Read through the zone at each call, so the answer follows the last shop entered. It is null
    // when no shop is known.
    return isMenuScene ? gunSlider : m_ShoppingZone ? m_ShoppingZone->sliderControl : nullptr;
}
Ref<DressStand> ControlZoneProvider::GetDressStand() const {
    return isMenuScene ? dressStand : m_ClothesShoppingZone ? m_ClothesShoppingZone->dressStand : nullptr;
}

}
