#pragma once
#include "foundation/app/WhoIs.h"
#include "foundation/records/VehicleType.h"
#include "world/projectiles/effects/GameplayEffect.h"

namespace App {

/// The jet of a broken hydrant: the particles beside it knock people over and throw riders off light vehicles.
class HydrantWaterEffect final : public GameplayEffect {
    ENGINE_TYPE(HydrantWaterEffect)
private:
    void OnParticleHit(const engine::ParticleContact& contact) override;

    engine::List<VehicleType> m_KickoffVehicles{VehicleType::Bicycle, VehicleType::Gyroboard, VehicleType::Skateboard,
                                                VehicleType::Unicycle};
};

/// A trigger in the jet that lifts people, animals and vehicles.
class HydrantWaterForce final : public engine::Component {
    ENGINE_TYPE(HydrantWaterForce)
private:
    void OnObjectCreated() override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& collider) override;

    float upwardForce = 1500; ///< newtons on each collider
    float lateralPush = 5;    ///< newtons at most, along x and z
    WhoIsMask m_targetsDef;
};

}
