#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Collects the pickups that the hero touches.
class ItemsCollector final : public AgentComponent {
    ENGINE_TYPE(ItemsCollector)
};

}
