#pragma once
#include "engine/animation/Skeleton.h"
#include "world/characters/AgentComponent.h"

namespace App {

class FireEffectAnimator;

/// The body that somebody is shown with once fire or acid has taken his skin. It drains a tenth of his health a second.
class MuscleBodySetUp final : public UpdatableAgentComponent {
    ENGINE_TYPE(MuscleBodySetUp)
public:
    void ApplyFireEffect();
    void ApplyAcidEffect();

    engine::Ref<engine::Sceneling> meshRendererGO; ///< its visible mesh
    engine::Held<engine::Skeleton> avatar;

private:
    void OnInitialize(const engine::Ref<Agent>& agent) override;
    void OnDeinitialize() override { DeactivateEffects(); }
    void OnDespawned() override { DeactivateEffects(); }
    void OnRespawned() override { DeactivateEffects(); }
    /// It is added to a live agent, after the spawn hook.
    bool OnCanUpdate() const override { return IsActiveAndEnabled(); }
    void OnUpdate(float deltaTime) override;
    void DeactivateEffects();

    engine::Ref<FireEffectAnimator> fireEffect, acidEffect;
    float damageTimer = 0; ///< seconds
};

}
