#pragma once
#include "world/weapons/FirearmWeapon.h"

namespace engine {
class Body;
class Trail;
}

namespace App {

/// Throws a spinning frog ball at the point under the crosshair.
class FrogGun final : public FirearmWeapon {
    ENGINE_TYPE(FrogGun)
private:
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;

    engine::Held<engine::Blueprint> frogBulletBlueprint; ///< carries a `FrogGunBullet`
};

/// Damages a person or vehicle that it touches, turns into a living frog on the ground, or bursts after a while.
class FrogGunBullet final : public engine::Component {
    ENGINE_TYPE(FrogGunBullet)
public:
    /// Before every launch.
    void Initialize(const engine::Ref<Agent>& shooter, const engine::Ref<WeaponBase>& weapon);
    /// The length of `direction` scales the launch speed.
    void Activate(engine::Vector3 position, engine::Vector3 direction);

private:
    void OnFrame(float deltaTime) override;
    void OnContactEnter(const engine::Contact& contact) override;
    void TargetDetection(const engine::Ref<engine::Collider>& collider);
    void ExplodeToFrog(engine::Vector3 point);
    void Explode();

    engine::Held<engine::AudioClip> frogClip;
    engine::Ref<engine::Trail> trailRenderer; ///< may be missing
    engine::Held<engine::Blueprint> frogBlueprint, explosionBlueprint;
    float speed = 30;                       ///< metres per second
    engine::Vector3 angularSpeed{60, 0, 0}; ///< radians per second, in its own space
    float explosionLifeTime = 3;            ///< seconds
    float explodeTime = 3;                  ///< seconds of flight

    engine::Ref<Agent> owner;
    engine::Ref<WeaponSettingsItem> weaponSettingsItem;
    engine::Ref<engine::Body> body;
    engine::Ref<engine::Collider> bulletCollider;
    engine::Vector3 iniDirection;
    float elapsedTime = 0;
    bool isExploded = true; ///< not in flight
};

}
