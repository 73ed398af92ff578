#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Notices the vehicle that a character could take.
class VehicleSensor final : public AgentComponent {
    ENGINE_TYPE(VehicleSensor)
};

}
