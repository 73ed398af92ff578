#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Notices the doors of vehicles.
class VehicleHandleSensor final : public AgentComponent {
    ENGINE_TYPE(VehicleHandleSensor)
};

}
