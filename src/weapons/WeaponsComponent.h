#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// The weapons that a character carries.
class WeaponsComponent : public AgentComponent {
    ENGINE_TYPE(WeaponsComponent)
};

}
