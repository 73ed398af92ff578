#pragma once
#include "world/vehicles/VehicleManagerBase.h"

namespace App {

class PlayerGunHandle;
class WeaponController;

/// Hands a car's mounted weapons to the player while he drives it. The second weapon button selects the next weapon.
class ArmedCarManager final : public VehicleManagerBase, public IUpdatableVehicleComponent {
    ENGINE_TYPE(ArmedCarManager)
public:
    void Update(float) override;

private:
    void OnSpawn() override { SetInControl(false); }
    void SetInControl(bool isInControl);

    engine::Ref<PlayerGunHandle> m_GunHandle;
    engine::Ref<WeaponController> m_Weapons;
};

}
