#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Sets a character on fire.
class HumanFireManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(HumanFireManager)
};

}
