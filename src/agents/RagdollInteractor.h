#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Lets the world push a character over, and gets him up again.
class RagdollInteractor final : public UpdatableAgentComponent {
    ENGINE_TYPE(RagdollInteractor)
};

}
