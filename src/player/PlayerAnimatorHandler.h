#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// All that the game asks of a human's animator.
class PlayerAnimatorHandler final : public AgentComponent {
    ENGINE_TYPE(PlayerAnimatorHandler)
};

}
