#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "foundation/util/data/Ranges.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilitySounds.h"

namespace App {

class AddMaterialOnHitEffect;
class GameplayEffect;
class Health;
class ProgressiveExplosion;

/// Reports what the body or the particles on its object hit, on certain layers.
class CollisionMonitor final : public engine::Component {
    ENGINE_TYPE(CollisionMonitor)
public:
    // Each may clear itself.
    std::function<void(const engine::Contact&)> Collision;
    std::function<void(const engine::ParticleContact&)> ParticleCollision;
    engine::LayerMask LayerMask; ///< starts as the authored one

private:
    void OnObjectCreated() override { LayerMask = layerMask; }
    void OnContactEnter(const engine::Contact& contact) override;
    void OnParticleHit(const engine::ParticleContact& contact) override;

    engine::LayerMask layerMask;
};

/// Drops a ball of ice on the target point; it bursts where it lands.
class AbilityFrostBomb final : public Ability {
    ENGINE_TYPE(AbilityFrostBomb)
public:
    float GetFinalDamage() override;
    float GetEnergyConsumationModifier() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void Burst(const engine::Contact& collision);

    engine::Ref<engine::Sceneling> sphere; ///< with a body and a `CollisionMonitor`
    engine::Ref<ProgressiveExplosion> explosion;
    engine::Ref<engine::Sceneling> m_BurstEffect; ///< replaces the sphere where it lands; may be missing

    engine::Vector3 spherePos; ///< where it starts, in the power's space
    engine::Ref<CollisionMonitor> monitor;
};

/// Rains arrows of ice on the target point; one burst where the first of them hits.
class AbilityIceArrows final : public Ability {
    ENGINE_TYPE(AbilityIceArrows)
public:
    float GetFinalDamage() override;
    float GetEnergyConsumationModifier() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    void Burst(const engine::ParticleContact& contact);
    engine::Runlet PlayHitSounds();

    float verticalOffset = 5;                         ///< metres above the target point
    int numberOfHits = 10;                            ///< sounds
    FloatRange hitInterval{.Min = 0.1f, .Max = 0.3f}; ///< seconds between them
    AbilityClips hitSounds;

    engine::Ref<ProgressiveExplosion> explosion;
    engine::Ref<CollisionMonitor> monitor;
    engine::RunletHandle hitRunlet;
};

/// Goes off at the target point: people freeze in crystals, vehicles are frosted over and stall.
class AbilityFreezingMine final : public Ability {
    ENGINE_TYPE(AbilityFreezingMine)
public:
    float GetEnergyConsumationModifier() override;

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnUpdate(float) override { PlayCastAnimation(); }
    void OnDeactivated() override;
    void OnTargetHit(const engine::Ref<Health>& health);

    engine::Held<engine::Blueprint> frozenEffect;    ///< with an ice crystal
    engine::Held<engine::Blueprint> effectBlueprint; ///< the frost overlay
    engine::Ref<ProgressiveExplosion> explosion;     ///< on a child; goes off when that is shown
    engine::Ref<engine::Sceneling> core;             ///< the mine that is seen

    engine::List<engine::Ref<AddMaterialOnHitEffect>> effects;
};

/// Passive: a trail of ice under the hero while he runs fast enough.
class AbilityFrostRoad final : public Ability {
    ENGINE_TYPE(AbilityFrostRoad)
private:
    bool OnHasValidConditions() override;
    void OnActivated(engine::Vector3 position) override;
    void OnDeactivated() override { DetachTrail(); }
    void DetachTrail();

    float verticalOffset = 0.1f; ///< metres above his feet
    engine::Held<engine::Blueprint> effectBlueprint;
    float minSpeed = 0.7f; ///< of the animator: 1 runs, 2 sprints

    engine::Ref<GameplayEffect> activeEffect;
};

/// Passive: spikes burst around the hero when he is nearly dead and enemies are close.
class AbilityFrozenSpikes final : public Ability {
    ENGINE_TYPE(AbilityFrozenSpikes)
private:
    static constexpr engine::LayerMask layerMask = LayerMasks::Of({Layers::Impact, Layers::Enemy});

    void OnInitialized() override;
    bool OnHasValidConditions() override;
    void OnActivated(engine::Vector3 position) override;

    float healthThreshold = 0.1f; ///< 0..1

    engine::Ref<ProgressiveExplosion> explosion;
    float checkRadius = 0; ///< metres
};

}
