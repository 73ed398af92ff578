#pragma once
#include "vehicles/VehicleComponent.h"

namespace App {

/// Lets a vehicle burn and explode.
class VehicleExplosion final : public UpdatableVehicleComponent {
    ENGINE_TYPE(VehicleExplosion)
public:
    bool IsExploded() const;        ///< since the last repair
    bool IsFireInitialized() const; ///< it can burn
    bool IsInFire() const;
    void CoolDownFire();
};

}
