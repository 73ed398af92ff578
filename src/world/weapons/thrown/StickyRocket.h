#pragma once
#include "engine/physics/Physics.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/weapons/WeaponBase.h"

namespace App {

class Damage;
class RagdollHelper;
class VehicleComponents;

/// What a rocket would stick to.
struct TargetColliderInfo {
    bool isCar = false; ///< or a tank
    engine::RayHit hit;
    engine::Ref<RagdollHelper> ragdollHelper;
    engine::Ref<VehicleComponents> vehicleComponents;
    engine::Ref<engine::Body> rigidbody;
};

/// A rocket planted on a car or a person. Once launched it drives its host along, until its damage script goes off.
class StickyRocket final : public WeaponBase {
    ENGINE_TYPE(StickyRocket)
public:
    /// Its exhaust points along `direction`.
    void Place(const TargetColliderInfo& info, engine::Vector3 direction);
    void Launch();
    bool Launched() const { return m_IsLaunched; }

private:
    void OnInitialize() override;
    void OnFixedUpdate(float) override;
    void OnObjectDisabled() override;
    void ThrowDown();

    float thrustForceOnHumans = 1000, thrustForceOnCars = 3000; ///< newtons
    engine::Ref<engine::Sceneling> m_Exhaust;                   ///< an inactive child

    TargetColliderInfo m_Target;
    engine::Ref<Damage> damage;
    BodyHold m_Host;                  ///< while it burns
    double lastThrustUpwardsTime = 0; ///< game time
    bool m_IsLaunched = false;
};

}
