#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Knows what a human is busy with.
class CharacterModesHandler final : public AgentComponent {
    ENGINE_TYPE(CharacterModesHandler)
};

}
