#pragma once
#include "world/projectiles/explosions/Explosion.h"

namespace App {

class IAttackableObject;

/// Freezes people and vehicles that are under no other status effect. It throws nobody down and breaks nothing.
class FreezingExplosion final : public Explosion {
    ENGINE_TYPE(FreezingExplosion)
private:
    void OnInitialize() override;
    void OnAgentHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData& data) override;
    void OnVehicleHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                      const HitData& data) override;
    void OnVegetationHit(const engine::Ref<DestroyableVegetation>&) override {}
    bool CanBreak(const engine::Ref<BreakableItem>&) const override { return false; }
    void SetStatusEffect(const engine::Ref<IAttackableObject>& target, const HitData& data);

    float m_StatusDuration = 5; ///< seconds
    engine::AssetLink<engine::Blueprint> m_StatusEffectRef;
};

/// Puts its status effect on people for five seconds, or renews the one that they have.
class GasExplosion final : public Explosion {
    ENGINE_TYPE(GasExplosion)
private:
    void OnInitialize() override;
    void OnAgentHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData& data) override;

    engine::AssetLink<engine::Blueprint> m_StatusEffectBlueprint;
};

}
