#pragma once
#include "engine/math/Curve.h"
#include "world/weapons/launchers/BlastLauncher.h"

namespace App {

class RocketLauncherBullet;

/// Fires a salvo of four rockets at the point under the crosshair.
class RocketLauncher : public BlastLauncher {
    ENGINE_TYPE(RocketLauncher)
public:
    RocketLauncher() : BlastLauncher(0.2f, 0.5f, 7) {}
    void DisplayImpact(engine::Vector3 hitPoint) const;

protected:
    static constexpr int SalvoSize = 4;

    void OnShoot(const engine::Ref<engine::Sceneling>& outer) override;
    /// Also for a shot at the sky, which launches nothing.
    void ConsumeAmmo() override { RemoveAmmo(SalvoSize); }
    void ThrowAndDecreaseHealth(GravityTarget& target, const Push& push) override;
    engine::Ref<RocketLauncherBullet> GetBulletFromPool() const;

private:
    engine::Held<engine::Blueprint> impactBlueprint;
    engine::Held<engine::Blueprint> rocketLauncherBullet; ///< needs a trigger collider and a kinematic body
};

/// A pooled rocket. It ends on contact, at its target point, beyond the weapon's range or after its flight time.
class RocketLauncherBullet : public engine::Component {
    ENGINE_TYPE(RocketLauncherBullet)
public:
    /// `index` 0..3 chooses the side to which a curved flight swings out.
    void Activate(engine::Vector3 target, const engine::Ref<RocketLauncher>& launcher, int index);
    void SetTargetPoint(engine::Vector3 point) { targetPoint = point; }
    /// Sets off the blast and returns to the pool.
    void BulletDone();

protected:
    virtual void Activate_Internal(engine::Vector3 target, const engine::Ref<RocketLauncher>& launcher, int index);
    virtual void UpdateTime(float deltaTime);

private:
    void OnFrame(float deltaTime) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;

    engine::LayerMask layerMask;    ///< what ends the flight
    engine::Curve path;             ///< sideways pull over the seconds of a curved flight
    float bulletSpeed = 25;         ///< metres per second
    bool preciseNavigation = false; ///< flies straight instead of curved
    float maxFlyTime = 5;           ///< seconds

    bool blockedMovement = true; ///< not in flight
    bool isActivated = false;
    engine::Ref<RocketLauncher> rocketLauncher; ///< gone when the player has switched weapons
    engine::Ref<WeaponSettingsItem> weaponSettingsItem;
    engine::Ref<engine::Sceneling> owner;
    engine::Vector3 targetPoint, initialPosition;
    engine::Vector3 iniWayVector;    ///< side of the curved flight
    engine::Vector3 randomShift;     ///< of the point that the nose aims at
    float distanceFromHero = 0;      ///< metres from the launch point; measured only in a curved flight
    float totalDistanceToTarget = 0; ///< metres
    float range = 0;                 ///< metres
    float wayTimer = 0;              ///< seconds since the launch
};

/// A rocket that follows a moving target.
class RM202Bullet final : public RocketLauncherBullet {
    ENGINE_TYPE(RM202Bullet)
public:
    void SetTarget(const engine::Ref<engine::Sceneling>& target) { m_TargetTransform = target; }

private:
    void UpdateTime(float deltaTime) override;

    engine::Ref<engine::Sceneling> m_TargetTransform;
};

}
