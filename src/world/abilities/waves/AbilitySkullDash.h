#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/waves/AbilityWaveBase.h"

namespace App {

/// Hurls a fan of three flaming skulls. Each dents, breaks or flings the first thing it hits.
class AbilitySkullDash final : public AbilityWaveBase {
    ENGINE_TYPE(AbilitySkullDash)
public:
    AbilitySkullDash() { vehicleDamageMultiplier = 3; }
    float GetEnergyConsumationModifier() override;
    float GetFinalDamage() override;

private:
    void OnActivated(engine::Vector3 point) override;
    void OnUpdate(float) override;
    void OnDeactivated() override;
    float GetForceMultiplier(GravityTarget& target) override { return IsHuman(target) ? 0.75f : 3; }
    bool IsApplyDamage(GravityTarget& target) override { return IsHuman(target); }
    void ThrowSkull(int side);
    void OnColliderEnter(const engine::Ref<engine::Collider>& collider);

    engine::Held<engine::Blueprint> effectBlueprint; ///< carries a `SkullSpawner`
    int AnimParamCreate = 8;
    float startEffectTime = 0.5f;                                   ///< seconds until the throw
    float dispersion = 10;                                          ///< degrees between two skulls
    engine::LayerMask layerMask = LayerMasks::Of({Layers::Player}); ///< contacts that are ignored
    engine::Vector3 fireVector;                                     ///< the point aimed at
    DurationTimer startTimer;
};

}
