#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Remembers who attacked a character.
class AggressionTracker final : public AgentComponent {
    ENGINE_TYPE(AggressionTracker)
};

}
