#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Glides through the air.
class GlideController final : public AgentComponent {
    ENGINE_TYPE(GlideController)
public:
    bool Running() const;
};

}
