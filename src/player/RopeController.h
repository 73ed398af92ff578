#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Zips along a rope.
class RopeController final : public AgentComponent {
    ENGINE_TYPE(RopeController)
};

}
