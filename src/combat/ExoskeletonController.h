#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Drives what the hero wears over his clothes.
class ExoskeletonController final : public AgentComponent {
    ENGINE_TYPE(ExoskeletonController)
};

}
