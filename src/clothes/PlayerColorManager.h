#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The colours that the player chose for the hero.
class PlayerColorManager final : public AgentComponent {
    ENGINE_TYPE(PlayerColorManager)
};

}
