/*
 * Declares an agent component that adds only its engine type.
 */
#pragma once
#include "agents/AgentComponent.h"

namespace App {

/// Turns the hero.
class CharacterRotator final : public AgentComponent {
    ENGINE_TYPE(CharacterRotator)
};

}
