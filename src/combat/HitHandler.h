#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Staggers a character that is hit.
class HitHandler final : public AgentComponent {
    ENGINE_TYPE(HitHandler)
public:
    bool Running() const;
    /// The blow that is shown now throws him down by itself.
    bool WillRagdoll() const;
};

}
