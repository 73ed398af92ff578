#pragma once
#include "engine/scene/Blueprint.h"
#include "world/abilities/powers/AbilityBeam.h"

namespace App {

class AbilityEffect;
class WeaponBase;
class Health;

/// Burns whatever is in its trigger, in each physics step.
class LaserBeam final : public Beam {
    ENGINE_TYPE(LaserBeam)
private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    bool HitVehicle(const engine::Ref<engine::Collider>& other);
    bool HitStreetVehicle(const engine::Ref<engine::Collider>& other);
    /// False without a health.
    bool Hurt(const engine::Ref<engine::Sceneling>& target, float damage) const;
};

/// Freezes whoever stays in it for a moment, and stalls vehicles.
class FrostBeam final : public Beam {
    ENGINE_TYPE(FrostBeam)
private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    void OnFrame(float) override;
    void OnObjectDisabled() override { SetCandidate({}); }
    void SetCandidate(const engine::Ref<engine::Sceneling>& human);

    engine::Held<engine::Blueprint> frostEffect; ///< with an ice crystal
    float freezeHumanTime = 1;                   ///< seconds in the beam
    float paralyzeDuration = 10;                 ///< seconds, of vehicles

    engine::Ref<engine::Sceneling> humanTarget;
    DurationTimer timer;
    engine::List<engine::Ref<AbilityEffect>> runningEffects;
};

/// Takes health from enemies and gives half of it to the hero.
class LifeDrainBeam final : public Beam {
    ENGINE_TYPE(LifeDrainBeam)
private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    void OnActivate() override { m_DrainParticles->SetActive(false); }
    void OnDeactivate() override { m_DrainParticles->SetActive(false); }
    void OnLateFrame(float) override;

    engine::Ref<engine::Sceneling> m_DrainParticles; ///< leave along +z, which is kept from the victim to the hero
    engine::Ref<engine::Sceneling> m_Victim;
    double m_LastDrain = 0; ///< game time
};

/// The arc of a lightning weapon: damages what is in its trigger by the weapon's settings.
class Lightning final : public engine::Component {
    ENGINE_TYPE(Lightning)
private:
    void OnObjectEnabled() override;
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) override;
    bool HitVehicle(const engine::Ref<engine::Collider>& other);
    void ApplyWeaponDamage(const engine::Ref<Health>& health, float factor) const;

    bool isPlayerOwner = false;
    engine::Ref<engine::Sceneling> owner;
    engine::Ref<WeaponBase> weapon;
    double m_timer = 0; ///< game time before which nothing is hit
};

}
