#pragma once
#include "world/weapons/launchers/KnockbackFirearm.h"

namespace engine {
class Animator;
class Particles;
}

namespace App {

class SonicGunBullet;
class SonicGunTrigger;

/// Sends out a sound wave that flings everything it touches, once per shot. Bodies take their damage when they land.
class SonicGun final : public KnockbackFirearm {
    ENGINE_TYPE(SonicGun)
private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void OnGravityTriggerEnter(const engine::Ref<engine::Collider>& collider);
    void ThrowOwner(const engine::Ref<engine::Collider>& collider);
    void ThrowCheck(GravityTarget& target);
    void ApplyForce(GravityTarget& target) const;
    float GetForceMultiplier(bool isHuman) const { return isHuman ? humanForceMultiplier : vehicleForceMultiplier; }

    float humanForceMultiplier = 0.5f;
    float vehicleForceMultiplier = 1;
    engine::Ref<SonicGunTrigger> sonicGunTrigger;
    engine::Ref<SonicGunBullet> sonicGunBullet;
    engine::List<engine::Ref<engine::Particles>> sparks; ///< idle effects
    engine::Ref<engine::Particles> sparksFire;           ///< of a shot

    // Met by the current shot
    engine::List<engine::Ref<engine::Sceneling>> impactObjects;
    engine::List<engine::Ref<engine::Collider>> collided;
    engine::List<engine::Ref<Health>> healths;
};

/// The wave, a direct child of its gun.
class SonicGunBullet final : public engine::Component {
    ENGINE_TYPE(SonicGunBullet)
public:
    /// Restarts a wave that is still travelling.
    void Activate();
    /// Hides it below its gun.
    void Dissable();

private:
    void OnFrame(float deltaTime) override;

    float shotSpeed = 50;                         ///< metres per second
    engine::Ref<engine::Animator> effectAnimator; ///< may be missing
    engine::Ref<SonicGun> gravityGun;
    engine::Vector3 targetPosition;
};

/// The wave's trigger volume.
class SonicGunTrigger final : public engine::Component {
    ENGINE_TYPE(SonicGunTrigger)
public:
    engine::Event<const engine::Ref<engine::Collider>&> _OnTriggerEnter;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { _OnTriggerEnter.Raise(other); }
};

/// Added to a flung body: damages it once it has landed, and leaves a survivor lying for a while.
class SonicGunDamage final : public engine::Component {
    ENGINE_TYPE(SonicGunDamage)
public:
    void ApplyDamageOnGround(const engine::Ref<Health>& health, const engine::Ref<SonicGun>& gun);

private:
    engine::Runlet ApplyDamage(engine::Ref<Health> health);

    float lifeTime = 4; ///< seconds that it waits for the landing
    engine::Ref<WeaponSettingsItem> weaponSettingsItem;
    engine::Ref<engine::Sceneling> owner;
    engine::CallHandle m_Removal;
};

}
