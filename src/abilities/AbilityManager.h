#pragma once
#include "agents/AgentComponent.h"
#include "engine/core/List.h"

namespace App {

class Ability;
class Skill;

/// The powers of a character.
class AbilityManager final : public UpdatableAgentComponent {
    ENGINE_TYPE(AbilityManager)
public:
    /// One of them holds the character where he is.
    bool IsMovementBlocked() const;
    /// Whether an active power takes the press for itself.
    bool TryProcessAttackButton();
    /// Takes what none of these skills grants from the player's slots.
    void ClearUnlearnedAbilities(const engine::List<std::shared_ptr<Skill>>& skills);

    engine::List<engine::Ref<Ability>> actives;
};

}
