#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Leads the hero to places by himself.
class PlayerNavigator final : public AgentComponent {
    ENGINE_TYPE(PlayerNavigator)
};

}
