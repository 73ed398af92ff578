#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// What a character wears.
class ClothesManagerBase : public AgentComponent {
    ENGINE_TYPE(ClothesManagerBase)
};

}
