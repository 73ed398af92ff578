#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Switches how a character's body takes part in physics.
class RigidbodyHelper final : public AgentComponent {
    ENGINE_TYPE(RigidbodyHelper)
};

}
