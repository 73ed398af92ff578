#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "world/projectiles/Projectile.h"

namespace engine {
class Line;
}

namespace App {

/// Settles its whole flight with one ray when it is spawned, and shows a line for a moment.
class RaycastProjectile : public Projectile {
    ENGINE_TYPE(RaycastProjectile)
public:
    /// Draws the line from the start to there.
    void SetTrailRenderer(engine::Vector3 target);
    void ProcessDespawn();

protected:
    void OnSpawned() override;
    void OnUpdate(float deltaTime) override;
    void OnResetToDefault() override;
    void OnHit(const engine::RayHit& hit) override;
    void ExplodeOnMaxRangeReached() override { Explode(EndOfRange(), engine::Vector3::Up); }

private:
    engine::Vector3 EndOfRange() const;

    float m_DespawnDelay = 0;                 ///< seconds that the line stays
    engine::Ref<engine::Line> m_LineRenderer; ///< may be missing
    float m_DespawnTimer = 0;
};

/// Sends the people and vehicles that it hits up to heaven.
class HeavenGunProjectile final : public RaycastProjectile {
    ENGINE_TYPE(HeavenGunProjectile)
private:
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData& data) override;
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                             const HitData& data) override;

    engine::Held<engine::Blueprint> m_TravelParticleBlueprint;
    engine::List<engine::Held<engine::AudioClip>> m_EffectShortClips; ///< for the living and for vehicles
    engine::List<engine::Held<engine::AudioClip>> m_EffectLongClips;  ///< for the dead
};

}
