#pragma once
#include "agents/AgentComponent.h"

namespace App {

class VehicleComponents;

/// Notices the vehicle that a character could take.
class VehicleSensor final : public AgentComponent {
    ENGINE_TYPE(VehicleSensor)
public:
    bool Triggered() const;
    engine::Ref<VehicleComponents> Components() const;
    /// Of that vehicle: the driver's, or a free passenger's when that is nearer.
    engine::Ref<engine::Sceneling> GetClosestUsableHandle(engine::Vector3 position) const;
};

}
