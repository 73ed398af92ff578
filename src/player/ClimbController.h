#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Climbs walls.
class ClimbController final : public AgentComponent {
    ENGINE_TYPE(ClimbController)
public:
    bool Running() const;

    engine::Ref<engine::Sceneling> bodyCenter;
};

}
