#pragma once
#include "engine/scene/Blueprint.h"
#include "world/projectiles/MovingProjectile.h"

namespace engine {
class Body;
class MeshRenderer;
class Particles;
}

// Shots of the novelty guns: most leave something behind where they hit.

namespace App {

class HumanSpawner;

/// Ties a balloon of its colour to the person or vehicle that it hits, and pops on anything else.
class BalloonProjectile final : public MovingProjectile {
    ENGINE_TYPE(BalloonProjectile)
private:
    static const std::array<engine::Color, 6> Colors;

    void OnInitialize() override;
    void OnSpawn() override;
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override;
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>& zone,
                             const HitData& data) override;
    void OnHit(const engine::RayHit& hit) override;
    void Tie(const engine::Ref<engine::Sceneling>& target, const engine::Ref<engine::Body>& body,
             engine::Vector3 point);

    engine::Held<engine::Blueprint> destroyParticle; ///< the pop
    engine::Held<engine::Blueprint> balloonJoint;    ///< a balloon on its string
    engine::Ref<engine::MeshRenderer> m_MeshRenderer;
    engine::Color m_Color;
};

/// Becomes a frog where it hits the ground.
class FrogProjectile final : public MovingProjectile {
    ENGINE_TYPE(FrogProjectile)
private:
    void OnHit(const engine::RayHit& hit) override;

    engine::Held<engine::Blueprint> m_FrogBlueprint;
};

/// Stays as a cloud of gas after its hit, and infects the citizens in it.
class PigGunProjectile final : public MovingProjectile {
    ENGINE_TYPE(PigGunProjectile)
private:
    void OnInitialize() override;
    void OnSpawned() override;
    void OnHit(const engine::RayHit&) override;
    void OnUpdate(float deltaTime) override;
    void OnResetToDefault() override;
    void ShowGas(bool isGas);
    void InfectPeople();

    engine::Ref<engine::Particles> m_ProjectileParticles, m_ExplosionParticles, m_GasParticles;
    float m_InfectionRadius = 0; ///< metres
    engine::AssetLink<engine::Blueprint> m_StatusEffectRef;
    float m_GasLifetime = 0;       ///< seconds left; 0 in flight
    float m_CheckTargetsTimer = 0; ///< seconds
    engine::Ref<HumanSpawner> m_HumanSpawner;
};

/// Stays after its hit until its bubbles have gone.
class BubbleGunProjectile final : public MovingProjectile {
    ENGINE_TYPE(BubbleGunProjectile)
private:
    static constexpr float DespawnDelay = 4, ParticlesDisableTime = 2; ///< seconds

    void OnInitialize() override { Sceneling()->FindAllInChildren(m_ParticlesList, true); }
    void OnSpawn() override;
    void OnHit(const engine::RayHit&) override;
    void OnUpdate(float deltaTime) override;
    void OnDespawn() override;
    void SetLooping(bool loops);

    float m_DespawnTimer = 0;
    bool m_ParticlesDisabled = false;
    engine::List<engine::Ref<engine::Particles>> m_ParticlesList;
};

/// A plain shot: its explosion does the freezing.
class FreezingProjectile final : public MovingProjectile {
    ENGINE_TYPE(FreezingProjectile)
private:
    engine::Held<engine::Blueprint> m_FrozenEffect, m_OnHitEffect; ///< only kept loaded
};

}
