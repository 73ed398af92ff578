#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Notices the doors of vehicles.
class VehicleHandleSensor final : public AgentComponent {
    ENGINE_TYPE(VehicleHandleSensor)
public:
    void SetTargetHandle(const engine::Ref<engine::Sceneling>& handle);
    bool TargetTriggered() const; ///< the character touches the target
    bool Triggered() const;       ///< or any
};

}
