#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Opens locks.
class PlayerLockpicker final : public UpdatablePlayerAgentComponent {
    ENGINE_TYPE(PlayerLockpicker)
};

}
