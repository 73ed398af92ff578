#pragma once
#include "world/weapons/launchers/BlastLauncher.h"

namespace App {

class PlasmaLauncherBullet;

/// Fires one of a fixed set of plasma balls, which are its children; a shot launches nothing while all are busy.
class PlasmaLauncher final : public BlastLauncher {
    ENGINE_TYPE(PlasmaLauncher)
public:
    PlasmaLauncher() : BlastLauncher(0.5f, 1.5f, 9) {}

    engine::Event<> OnDeinitialized;

private:
    void OnDeinitialize() override;
    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    void ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) override;
    engine::Ref<PlasmaLauncherBullet> GetBullet() const;

    engine::List<engine::Ref<engine::Sceneling>> bullets; ///< direct children, inactive
};

/// Flies straight, bursts, shows its burst for three seconds and goes back below its launcher.
class PlasmaLauncherBullet final : public engine::Component {
    ENGINE_TYPE(PlasmaLauncherBullet)
public:
    void Activate();

private:
    void Initialize();
    void OnFrame(float deltaTime) override;
    void OnPhysicsStep(float step) override { UpdateProjectile(step); }
    void OnContactEnter(const engine::Contact& contact) override;
    void UpdateProjectile(float deltaTime);
    void OnHit();
    void DisableExplosion();
    void Weapon_OnDeinitialize();

    float maximumDistance = std::numeric_limits<float>::infinity(); ///< metres
    float lifeTime = std::numeric_limits<float>::infinity();        ///< seconds
    float speed = 50;                                               ///< metres per second
    engine::Ref<engine::Sceneling> explosion, rocket;               ///< children: the burst and the flying ball
    float explosionScale = 1;                                       ///< times the burst's authored scale

    engine::Ref<PlasmaLauncher> plasmaLauncher;
    engine::Vector3 m_BurstScale;
    engine::CallHandle m_Return;
    bool isHitted = false;
    float distance = 0;    ///< metres flown
    float elapsedTime = 0; ///< seconds flown
    engine::Vector3 fireVector;
};

}
