#pragma once
#include "world/projectiles/MovingProjectile.h"

// Shots that do more to their victim than damage.

namespace App {

class BreakableItem;

/// Dissolves people, throws drivers out and burns plants. It lingers where it hit.
class AcidProjectile final : public MovingProjectile {
    ENGINE_TYPE(AcidProjectile)
private:
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData& data) override;
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                             const HitData& data) override;
    void OnDestroyableVegetationHitZoneHit(const engine::Ref<DestroyableVegetation>& plant, const engine::Ref<HitZone>&,
                                           const HitData&) override;
    void OnHit(const engine::RayHit& hit) override;
    void OnUpdate(float deltaTime) override;
    void OnResetToDefault() override;

    float m_DespawnDelay = 0; ///< seconds at the hit point
    float m_DespawnTimer = 0; ///< 0 in flight
};

/// Gives people an acid burn and breaks the fragile parts of vehicles.
class ToxicGunProjectile final : public MovingProjectile {
    ENGINE_TYPE(ToxicGunProjectile)
private:
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData& data) override;
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                             const HitData& data) override;
    void OnHit(const engine::RayHit& hit) override;

    engine::AssetLink<engine::Blueprint> m_HitEffectRef; ///< a `GameplayEffect`; may be unset
};

/// Knocks people over and pins them to a wall close behind them. It sticks for ten seconds.
class ArrowProjectile final : public MovingProjectile {
    ENGINE_TYPE(ArrowProjectile)
private:
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override;
    void OnHit(const engine::RayHit& hit) override;
    void OnUpdate(float deltaTime) override;
    void OnDespawn() override;
    void OnResetToDefault() override;
    void OnTargetDespawned() { Despawn(); }

    engine::Ref<Agent> m_Target;                    ///< who is pinned
    engine::Ref<engine::Sceneling> m_DragTransform; ///< his hips
    float m_DespawnTimer = 0;                       ///< seconds; 0 in flight
    engine::Vector3 m_DragPoint;                    ///< on the wall
};

/// A pressure wave: hits and pushes everything that a sweep meets, without impact, explosion or noise.
class SonicGunProjectile final : public MovingProjectile, public IHitZoneListener<BreakableItem> {
    ENGINE_TYPE(SonicGunProjectile)
public:
    static constexpr float FORCE = 100;

    using MovingProjectile::HitZoneHit;
    void HitZoneHit(const engine::Ref<BreakableItem>& item, const engine::Ref<HitZone>&, const HitData&) override;
    void HitZoneHit(const engine::Ref<DestroyableVegetation>& plant, const engine::Ref<HitZone>&,
                    const HitData&) override;

private:
    void ProcessHit(std::span<const engine::RayHit> hits, int hitsCount) override;
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override;
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                             const HitData&) override;

    engine::List<engine::RayHit> m_Hits; ///< its own copy: what it hits may query into the shared buffer
};

}
