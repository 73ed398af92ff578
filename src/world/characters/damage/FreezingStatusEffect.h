#pragma once
#include "world/characters/damage/StatusEffect.h"

namespace App {

class AddMaterialOnHitEffect;
class GameplayEffect;
class IParalyzable;

/// Holds its target still: somebody in a crystal of ice, who dies when it ends, or a vehicle under a coat of ice.
class FreezingStatusEffect final : public NegativeStatusEffect {
    ENGINE_TYPE(FreezingStatusEffect)
private:
    void OnActivate(const engine::Ref<IAttackableObject>& target) override;
    void OnDeactivate() override;
    void OnUpdate(float deltaTime) override;
    void OnAgentTargetDespawned(const engine::Ref<Agent>& agent) override;
    void FreezeAgent();
    void FreezeVehicle();

    engine::Held<engine::Blueprint> m_CrystalBlueprint; ///< with a `GameplayEffect`
    engine::Held<engine::Blueprint> m_MaterialEffect;   ///< with an `AddMaterialOnHitEffect`
    float m_FreezeTimer = 0;                            ///< seconds until it is held again
    bool m_HasLeft = false;                             ///< the target is back in its pool: do not kill it
    engine::Ref<GameplayEffect> m_CrystalEffect;
    engine::List<engine::Ref<AddMaterialOnHitEffect>> m_Effects;
    engine::List<engine::Ref<IParalyzable>> m_Paralyzables;
};

}
