#pragma once
#include "engine/audio/AudioClip.h"
#include "world/projectiles/DamageBase.h"
#include "world/projectiles/effects/AddMaterialOnHitEffect.h"

namespace App {

class Health;
class ProgressiveExplosion;

/// The missile of a freezing cannon. It bursts once, into a blast that freezes people and paralyses everything else
/// under a coat of frost. The coats last until the missile's mover destroys it.
class FreezingBullet final : public DamageBase {
    ENGINE_TYPE(FreezingBullet)
private:
    void OnInitialize() override;
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnContactEnter(const engine::Contact&) override { Explode(); }

    void Explode();
    void OnExplosionHit(const engine::Ref<Health>& target);
    void FreezeHuman(const engine::Ref<engine::Sceneling>& human) const;
    void Paralyze(const engine::Ref<engine::Sceneling>& object) const;

    engine::Held<engine::Blueprint> frozenEffect;    ///< a `GameplayEffect` with an `AbilityEffect`
    engine::Held<engine::Blueprint> effectBlueprint; ///< an `AddMaterialOnHitEffect`
    engine::Ref<ProgressiveExplosion> explosion;     ///< on an inactive child; may be missing
    engine::Ref<engine::Sceneling> m_FlightEffect;   ///< a child that goes with the burst; may be missing
    engine::Held<engine::AudioClip> m_ExplosionAudioClip;
    float m_Radius = 10;          ///< metres
    float m_ParalyzeDuration = 3; ///< seconds
    // Handed to the explosion
    bool m_IsAllowedDetectFragmentablePart = true;
    float m_FragmentPartExplosionForce = 50, m_FragmentPartExplosionRadius = 5;
    bool m_IsAllowedDetectVegetation = true;
    float m_VegetationExplostionForce = 100, m_VegetationRadius = 5;
    bool m_IsAllowedDetectProjectilImpact = true;
    engine::Held<ProjectileImpactScheme> m_ImpactScheme;

    engine::Ref<EffectsManager> m_EffectsManager;
    AddMaterialOnHitEffect::Overlays m_Effects;
    bool m_IsActivated = false; ///< it has burst
};

}
