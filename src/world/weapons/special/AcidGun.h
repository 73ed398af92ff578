#pragma once
#include "world/weapons/FirearmWeapon.h"

namespace App {

/// Fires a blob of acid from its main muzzle.
class AcidGun final : public FirearmWeapon {
    ENGINE_TYPE(AcidGun)
private:
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;

    engine::Held<engine::Blueprint> bulletBlueprint; ///< carries an `AcidBullet`
};

/// Flies straight behind a fan of rays, and treats one collider at its first contact: people are blown apart, vehicles
/// damaged, plants burnt.
class AcidBullet final : public engine::Component {
    ENGINE_TYPE(AcidBullet)
public:
    /// Before every launch: the pool is shared by all shooters.
    void Initialize(const engine::Ref<Agent>& shooter, const engine::Ref<WeaponBase>& weapon);
    void Activate(const engine::Ref<AcidGun>& acidGun);

private:
    void OnPhysicsStep(float step) override;
    /// What the last ray that hits has hit.
    engine::Ref<engine::Collider> Raycast(float distance) const;
    /// False when the collider is nothing that acid harms.
    bool TargetDetection(const engine::Ref<engine::Collider>& other);
    /// False when he has no limbs to lose, and was damaged instead.
    bool Dissolve(const engine::Ref<engine::Sceneling>& person);
    void Die();
    engine::Runlet ReturnToPool();

    engine::Held<engine::Blueprint> bloodParticleBlueprint;
    float forwardSpeed = 25; ///< metres per second
    float lifeTime = 1;      ///< seconds of flight
    int raysCount = 8;
    float raycastDistanceFactor = 1; ///< ray length as a multiple of one step
    engine::Vector3 left, right;     ///< the ends of the fan, in its own space

    engine::Ref<engine::Sceneling> owner;
    engine::Ref<WeaponSettingsItem> weaponSettingsItem;
    engine::Vector3 fireVector;
    float elapsedTime = 0;
    bool isExploded = true; ///< not in flight
    engine::RunletHandle m_Return;
};

}
