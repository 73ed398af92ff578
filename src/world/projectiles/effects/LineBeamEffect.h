#pragma once
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"
#include "world/projectiles/effects/IBeamEffect.h"

namespace engine {
class Line;
}

namespace App {

/// A straight beam from its object along its forward direction to the first thing in the way, with an effect at its end
/// and an overlay on what it touches. Length and layers come from an `EffectControl` above it.
class LineProjectileCollisionBehaviour_Optimized final : public engine::Component, public IBeamEffect {
    ENGINE_TYPE(LineProjectileCollisionBehaviour_Optimized)
public:
    float MaxRange() override { return GetMaxRange(); }
    float GetMaxRange();
    void SetMaxRange(float metres) override;

private:
    void OnFirstFrame() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override { CollisionLeave(); }
    void OnLateFrame(float) override;
    void GetEffectSettingsComponent(const engine::Ref<engine::Sceneling>& transform);
    void InitializeDefault();
    void CollisionEnter();
    void CollisionStay();
    void CollisionLeave();
    void SetOverlaysVisible(bool isVisible);

    // Each may be missing
    engine::Ref<engine::Sceneling> EffectOnHit;          ///< placed at the end
    engine::Held<engine::Blueprint> EffectOnHiBlueprint; ///< an `AddMaterialOnHitEffect`
    engine::Ref<engine::Sceneling> ParticlesScale;       ///< its x scale becomes half the length
    engine::Ref<engine::Sceneling> GoLight;
    bool IsCenterLightPosition = false;
    engine::List<engine::Ref<engine::Line>> LineRenderers; ///< two points each: the end, then the emitter

    engine::Ref<engine::EffectControl> effectSettings;
    engine::RayHit hit;
    engine::RayHit oldRaycastHit; ///< that began the present contact
    bool isInitializedOnStart = false;
    engine::Ref<EffectsManager> effectsManager;
    engine::List<engine::Ref<engine::Particles>> effectOnHitParticles;
    engine::List<engine::LifeRef<AddMaterialOnHitEffect>> activeMaterials;
};

}
