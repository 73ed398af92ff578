#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Moves a human on his feet.
class CharacterControl final : public AgentComponent {
    ENGINE_TYPE(CharacterControl)
};

}
