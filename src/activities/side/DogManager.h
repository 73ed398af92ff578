#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The dogs that follow the hero.
class DogManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(DogManager)
};

}
