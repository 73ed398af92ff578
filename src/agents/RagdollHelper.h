#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Lets a body fall limp, and brings it back.
class RagdollHelper final : public UpdatableAgentComponent {
    ENGINE_TYPE(RagdollHelper)
};

}
