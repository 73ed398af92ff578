#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The exoskeletons that the hero owns.
class PlayerExoskeletonsComponent final : public AgentComponent {
    ENGINE_TYPE(PlayerExoskeletonsComponent)
};

}
