#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Walks a character over the navigation mesh.
class NavmeshWalker final : public UpdatableAgentComponent {
    ENGINE_TYPE(NavmeshWalker)
};

}
