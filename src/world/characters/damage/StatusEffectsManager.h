#pragma once
#include "world/characters/damage/StatusEffect.h"

namespace App {

/// Keeps the status effects, updates them, and ends them when they expire.
class StatusEffectsManager final : public ObjectManager<StatusEffect>, public IUpdatableComponent {
    ENGINE_TYPE(StatusEffectsManager)
public:
    /// Of any kind; nothing when there is none.
    engine::Ref<StatusEffect> GetActiveEffectOnTarget(const engine::Ref<IAttackableObject>& target) const;

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;
};

}
