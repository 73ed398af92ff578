/*
 * Declares the component that other code asks for the current zones and for the goods on show in
 * them. The zone getters expose members that messages replace, while the slider and the stand are
 * worked out per call from either the zone or the menu's own references.
 */
#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Payload;
}

namespace App {

class ClothesShoppingZone;
class DressStand;
class GarageControlZone;
class GunSliderControl;
class ShoppingZone;

/// Remembers which shop and garage the player entered last.
class ControlZoneProvider final : public engine::Component {
    ENGINE_TYPE(ControlZoneProvider)
public:
    // The getters bear the names of the zone classes and hide them in here, hence the App:: before
    // the types. The reference follows later messages, so copy the Ref to hold on to one zone.
    const engine::Ref<App::ShoppingZone>& ShoppingZone() const { return m_ShoppingZone; }
    const engine::Ref<App::ClothesShoppingZone>& ClothesShoppingZone() const { return m_ClothesShoppingZone; }
    const engine::Ref<App::GarageControlZone>& GarageControlZone() const { return m_GarageControlZone; }
    engine::Ref<GunSliderControl> GetGunSlider() const;
    /// Nothing away from clothes shops.
    engine::Ref<DressStand> GetDressStand() const;

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;
    void OnShopZoneEntered(const engine::Payload&, const engine::Payload& data);
    void OnClothesShopZoneEntered(const engine::Payload&, const engine::Payload& data);
    void OnGarageZoneEntered(const engine::Payload& sender, const engine::Payload&);

    // These three stay null in a menu scene, where creation returns before it sets them.
    engine::Ref<App::ShoppingZone> m_ShoppingZone;
    engine::Ref<App::ClothesShoppingZone> m_ClothesShoppingZone;
    engine::Ref<App::GarageControlZone> m_GarageControlZone;
    bool isMenuScene = false; ///< one shelf and one stand serve all shops there
    // This and the stand are set in a menu scene alone; elsewhere the getters go through the
    // zones.
    engine::Ref<GunSliderControl> gunSlider;
    engine::Ref<DressStand> dressStand;
};

}
