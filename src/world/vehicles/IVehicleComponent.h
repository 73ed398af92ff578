#pragma once
#include "engine/core/Ref.h"

namespace App {

class VehicleComponents;

/// A part of a vehicle, driven by its hub.
class IVehicleComponent {
public:
    virtual ~IVehicleComponent() = default;
    virtual void Initialize(const engine::Ref<VehicleComponents>& vehicle) = 0;
    virtual void Deinitialize() = 0;
    virtual void Spawn() = 0;
    virtual void Despawn() = 0;
};

class IRepairable {
public:
    virtual ~IRepairable() = default;
    virtual void Repair() = 0;
};

}
