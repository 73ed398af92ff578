#pragma once
#include "world/characters/AgentComponent.h"
#include "world/interaction/Triggers.h"

namespace App {

class VehicleComponents;

/// Reports the last car that has come within the hero's reach. It queries instead of carrying a large trigger, which
/// every other trigger callback of the hero and every zone would take for his body.
class VehicleSensor final : public AgentComponent {
    ENGINE_TYPE(VehicleSensor)
public:
    bool Triggered() const { return vehicleTrigger.IsTriggered(); }
    engine::Ref<VehicleComponents> Components() const;
    /// The driver's handle, or that of a free passenger seat unless it is farther.
    static engine::Ref<engine::Sceneling> GetClosestUsableHandle(const VehicleComponents& vehicle,
                                                                 engine::Vector3 invokerPosition);

private:
    void OnPhysicsStep(float) override;

    float m_Radius = 3.5f; ///< metres
    TriggerMonitor vehicleTrigger;
    engine::List<engine::Ref<VehicleComponents>> m_Touched; ///< cars within reach, the last one at the end
};

}
