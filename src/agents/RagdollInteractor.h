#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Lets the world push a character over, and gets him up again.
class RagdollInteractor final : public UpdatableAgentComponent {
    ENGINE_TYPE(RagdollInteractor)
public:
    bool standUpBlocked = false;
    /// He stays down for so many seconds from now.
    void SetStandUpTimer(float seconds);
};

}
