#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Fights by hand.
class AdvancedFightController final : public AgentComponent {
    ENGINE_TYPE(AdvancedFightController)
};

}
