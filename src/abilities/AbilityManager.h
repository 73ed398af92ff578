#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The powers of a character.
class AbilityManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(AbilityManager)
};

}
