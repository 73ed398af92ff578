#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/List.h"

namespace App {

class Ability;

/// The powers of a character.
class AbilityManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(AbilityManager)
public:
    /// One of them holds the character where he is.
    bool IsMovementBlocked() const;
    /// Whether an active power takes the press for itself.
    bool TryProcessAttackButton();

    engine::List<engine::Ref<Ability>> actives;
};

}
