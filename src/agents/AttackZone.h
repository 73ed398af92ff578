#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Knows whom a character can reach with his hands.
class AttackZone final : public AgentComponent {
    ENGINE_TYPE(AttackZone)
};

}
