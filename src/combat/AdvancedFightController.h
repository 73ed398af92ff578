#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Fights by hand.
class AdvancedFightController final : public AgentComponent {
    ENGINE_TYPE(AdvancedFightController)
public:
    /// A move with a hit of its own runs.
    bool RunningCustomMovement() const;
};

}
