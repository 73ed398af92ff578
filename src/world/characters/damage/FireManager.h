#pragma once
#include "world/vehicles/VehicleComponent.h"

namespace App {

class VehicleExplosion;

/// The fire of a vehicle or wreck, for those who put it out.
class FireManager final : public UpdatableVehicleComponent {
    ENGINE_TYPE(FireManager)
public:
    static constexpr float MinimalEstinguishTime = 3; ///< seconds

    bool IsWreck() const;
    const engine::Ref<engine::Sceneling>& WreckFire() const { return wreckFire; }
    bool IsFireInitialized() const;
    bool IsInFire() const;
    /// Call it in each frame of cooling; true when this put the fire out.
    bool CoolDown(float deltaTime);

private:
    void OnInitialize() override;
    void OnUpdate(float deltaTime) override;

    engine::Ref<engine::Sceneling> wreckFire;       ///< of a wreck that does not explode
    engine::Ref<VehicleExplosion> vehicleExplosion; ///< may be missing
    float currentExtinguishDuration = -1;           ///< seconds of cooling so far; -1 before the first
};

}
