#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

namespace App {

class VehicleComponents;

/// A piece of the damage model, initialised by the hub unless the quality is low.
class IDeformable {
public:
    virtual ~IDeformable() = default;
    /// Wrecks have no hub.
    virtual void Initialize(const engine::Ref<VehicleComponents>& vehicle) = 0;
    virtual void Deinitialize() = 0;
};

/// On an object tagged "Impactor": dents with a velocity of its own instead of the physical one.
class IImpactor {
public:
    virtual ~IImpactor() = default;
    virtual engine::Vector3 Force() const = 0; ///< metres per second
};

}
