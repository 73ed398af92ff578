#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Flies.
class FlyController final : public AgentComponent {
    ENGINE_TYPE(FlyController)
};

}
