#pragma once
#include "foundation/records/VehicleType.h"
#include "world/vehicles/VehicleComponent.h"

namespace App {

class VehicleManagerBase;
class WeaponController;

/// Turns a mounted gun to the aim point and fires it while the vehicle's weapon button is held.
class PlayerGunHandle final : public UpdatableVehicleComponent {
    ENGINE_TYPE(PlayerGunHandle)
public:
    /// Empty in a scene without an aim point.
    engine::Ref<engine::Sceneling> VirtualTargetTransform() const;

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    std::string buttonName = "MiniGunButton";
    std::string secondaryButtonName;                      ///< fires too; may be empty
    App::VehicleType VehicleType = App::VehicleType::Car; ///< whose buttons they are
    bool limitFixAngle = false;
    float maxFixAngle = 5; ///< degrees from its rest direction
    engine::Ref<WeaponController> weaponController;
    engine::Ref<VehicleManagerBase> m_VehicleManagerBase;
};

/// Enables a robot's hand gun together with itself.
class TransformerWeaponIKHand final : public engine::Component {
    ENGINE_TYPE(TransformerWeaponIKHand)
private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;

    engine::Ref<WeaponController> m_WeaponController;
};

}
