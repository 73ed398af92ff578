#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/Event.h"

namespace App {

/// Lets a body fall limp, and brings it back.
class RagdollHelper final : public UpdatableAgentComponent {
    ENGINE_TYPE(RagdollHelper)
public:
    /// Down, or still getting up.
    bool Ragdolled() const;
    void SetRagdolled(bool isRagdolled);
    bool StandingUp() const;
    /// The last who subscribed is told first.
    engine::Event<bool>& OnRaggdolled() { return onRagdolledListeners; }

private:
    engine::Event<bool> onRagdolledListeners;
};

}
