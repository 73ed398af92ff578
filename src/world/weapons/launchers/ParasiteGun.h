#pragma once
#include "world/projectiles/Projectile.h"
#include "world/weapons/ProjectileWeapon.h"

namespace App {

/// Shoots a parasite, which sits on the gun while it is loaded.
class ParasiteGun final : public ProjectileWeapon {
    ENGINE_TYPE(ParasiteGun)
private:
    void OnArm() override;
    void OnInitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void OnReloadDone() override { kranionBullet->SetActive(true); }

    engine::Ref<engine::Sceneling> kranionBullet; ///< the model on the gun
};

/// Clings to its victim's head and makes him choke until he dies or despawns; then it bursts.
class ParasiteGunBullet final : public Projectile {
    ENGINE_TYPE(ParasiteGunBullet)
private:
    void OnInitialize() override { m_FlightScale = Sceneling()->Scale(); }
    void OnSpawn() override;
    void OnDespawn() override;
    void OnUpdate(float deltaTime) override;
    void OnAgentHitZoneHit(const engine::Ref<Agent>& agent, const engine::Ref<HitZone>&, const HitData&) override {
        StickOnAgentTarget(agent);
    }
    void OnVehicleHitZoneHit(const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<HitZone>&,
                             const HitData&) override;

    void UpdateMovement(float deltaTime);
    void UpdateTarget(float deltaTime);
    void StickOnAgentTarget(const engine::Ref<Agent>& agent);
    void Burst();
    void OnTargetDespawned(const engine::Ref<Agent>& agent);

    engine::Held<engine::AudioClip> explodeClip;
    engine::Held<engine::Blueprint> explosionBlueprint; ///< carries a `GameplayEffect`
    float m_BulletSpeed = 100;                          ///< metres per second
    float m_AnimTimer = 0;                              ///< seconds until the victim chokes in another way
    engine::Ref<Agent> m_Target;
    bool m_IsFirst = false;        ///< on this victim: his death counts once, however many cling to him
    engine::Vector3 m_FlightScale; ///< as authored; it grows on a victim
};

}
