#pragma once
#include "world/characters/damage/IHitZoneListener.h"
#include "world/weapons/FirearmWeapon.h"

namespace engine {
class Line;
}

namespace App {

class VehicleComponents;

/// Switches a beam object on while it is fired; the scripts on that object do the damage. It uses no ammunition.
class BeamWeapon final : public WeaponAdapter {
    ENGINE_TYPE(BeamWeapon)
public:
    float Range() const override { return range; }
    engine::Ref<engine::Sceneling> AttackPosition() const override {
        return attackPosition ? attackPosition : Sceneling();
    }
    bool IsAutomat() const override { return true; }
    void FocusMissileOuterTo(engine::Vector3 target) override { Sceneling()->LookAt(target); }
    void Shoot() override { Attack(); }
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const override {
        return leftHandPosition ? leftHandPosition : Sceneling();
    }
    int GetAmmo() const override { return ammo; }
    void SetAmmo(int value) override { ammo = value; }
    int GetAmmoReserve() const override { return ammoReserves; }
    void SetAmmoReserve(int value) override { ammoReserves = value; }
    int GetAmmoCommonReserve() const override { return commonAmmoReserves; }
    bool Shooting() const override { return timer > 0; }
    void StopAttack();

private:
    void OnObjectCreated() override { beam->SetActive(false); }
    void OnAttack() override;
    void OnDisarm() override;
    void OnUpdate(float deltaTime) override;

    int commonAmmoReserves = 10;
    engine::Held<engine::AudioClip> ActivatedSound, DeactivatedSound;
    engine::Ref<engine::Sceneling> leftHandPosition, attackPosition; ///< the weapon itself unless set
    engine::Ref<engine::Sceneling> beam;
    float range = 0; ///< metres
    int ammo = 0, ammoReserves = 0;
    float timer = 0; ///< seconds of beam left
    int64_t m_AttackFrame = -1;
    bool isActive = false;
};

/// A beam that swells people until they burst, and blows up the wheels of cars.
class InflateBeamWeapon final : public FirearmWeapon,
                                public IHitZoneListener<Agent>,
                                public IHitZoneListener<VehicleComponents> {
    ENGINE_TYPE(InflateBeamWeapon)
public:
    void HitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override {
        ProcessAgentTarget(agent);
    }
    void HitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                    const HitData&) override;

private:
    static constexpr float HumanDamagePerSec = 0.5f; ///< swelling

    void OnDisarm() override;
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void OnReloadStart() override;
    void SetBeamStatus(bool isVisible);
    void ProcessAgentTarget(const engine::Ref<Agent>& agent);
    void ProcessVehicleTarget(const engine::Ref<VehicleComponents>& vehicle);

    engine::Ref<engine::Sceneling> lighting; ///< shown with the beam
    engine::List<engine::Held<engine::AudioClip>> audioExplosion;
    engine::Ref<engine::Line> path;               ///< in world space
    engine::Ref<engine::AudioSource> audioTarget; ///< plays the burst
    engine::Held<engine::Blueprint> bloodParticleBlueprint, carExplosionBlueprint;
    engine::Held<engine::AudioClip> loopSound; ///< may be empty
    float hitUpPower = 0.5f;                   ///< metres per second, given to a vehicle 30 times a second
    float shootingTimer = 0;                   ///< seconds for which the beam stays visible
};

}
