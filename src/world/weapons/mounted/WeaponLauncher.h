#pragma once
#include "engine/render/Texture.h"
#include "engine/scene/Blueprint.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/weapons/WeaponAdapter.h"
#include "world/weapons/mounted/AimOverlay.h"

namespace engine {
class Animator;
class Camera;
}

namespace App {

class AimingController;
class PairWeapon;

/// The self-contained gun of vehicles and mounts: its own clip and reload, bursts, pooled missiles with damage scripts,
/// ejected shells, lock-on and on-screen marks.
class WeaponLauncher final : public WeaponAdapter {
    ENGINE_TYPE(WeaponLauncher)
public:
    using Objects = engine::List<engine::Ref<engine::Sceneling>>;

    float Range() const override { return range; }
    engine::Ref<engine::Sceneling> AttackPosition() const override {
        return attackPosition ? attackPosition : Sceneling();
    }
    bool IsAutomat() const override { return isAutomat; }
    /// Turns the muzzle that the next shot will use.
    void FocusMissileOuterTo(engine::Vector3 point) override;
    void Shoot() override;
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const override { return leftHandPosition; }
    int GetAmmo() const override { return Ammo; }
    void SetAmmo(int value) override { Ammo = value; }
    int GetAmmoReserve() const override { return AmmoReserve; }
    void SetAmmoReserve(int value) override { AmmoReserve = value; }
    int GetAmmoCommonReserve() const override { return AmmoCommonReserve; }

    const Objects& ProjectilePositions() const { return projectilePositions; }
    /// What it has locked on to; may be empty.
    const engine::Ref<engine::Sceneling>& Target() const { return target; }
    void Unlock();
    /// Returns its muzzle flashes to their pool.
    void DisableMuzzles();

    engine::List<engine::Name> TargetTag{engine::Name("Enemy")}; ///< of lock-on candidates
    bool ShowCrosshair = false;
    bool OnActive = false; ///< the current weapon of its list: only then it locks on, reloads and draws
    bool Reloading = false;
    float ReloadingProcess = 0; ///< 1 at the start of a reload, 0 at its end
    engine::Vector3 AimPoint;   ///< of the last aim ray, like the next
    engine::Ref<engine::Sceneling> AimObject;

private:
    void OnUpdate(float deltaTime) override;
    void OnInitialize() override;
    void SetOwner_Internal(const engine::Ref<engine::Sceneling>& owner) override;
    void OnWeaponAssigned(const engine::Ref<Agent>& owner) override;
    void OnFirstFrame() override;
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float) override;

    bool IsReadyToFire() const;
    bool TakeBurstShot();
    void FireOnce();
    void LaunchMissile(const engine::Ref<engine::Sceneling>& outer, int index);
    void EjectShell() const;
    void rayAiming();
    void CutLimbs();
    void UpdateLockOn();
    void UpdateReload();
    /// Alive, and within the lock-on's cone and range.
    bool IsCandidate(const engine::Ref<engine::Sceneling>& object) const;
    float AimCosine(const engine::Ref<engine::Sceneling>& object) const;
    const Objects& FindTagged(engine::Name tag);
    void DrawTargetLockon(const engine::Ref<engine::Sceneling>& object, bool isLocked);
    void DrawCrosshair();
    void SetShootAnimation(bool isOn) const;
    void SetReloadAnimation(bool isOn) const;

    // Authored; objects and assets may be missing
    bool isAutomat = false;
    float range = 0; ///< metres
    engine::Ref<engine::Sceneling> attackPosition, leftHandPosition;
    Objects MissileOuter; ///< muzzles, used in turn
    engine::Held<engine::Blueprint> Missile;
    engine::List<engine::Name> IgnoreTag; ///< handed to the missiles
    bool RigidbodyProjectile = false;     ///< missiles are pushed by `ForceShoot`
    float ForceShoot = 8000;              ///< newtons, for one physics step
    int NumBullet = 1;                    ///< missiles per shot
    int impactParticlesDensity = 1;       ///< every n-th missile of a shot shows impact particles
    float FireRate = 0.1f;                ///< seconds; shots are at least twice as far apart
    float Spread = 1;                     ///< hundredths of the unit direction
    float semiAutoShotCount = 0;          ///< shots per burst; 0 is no bursts
    float semiAutoTimePause = 0;          ///< seconds between bursts
    int Ammo = 10, AmmoMax = 10, AmmoReserve = 20, AmmoCommonReserve = 20;
    bool InfinityAmmo = false;
    float ReloadTime = 1;                        ///< seconds
    engine::Ref<engine::Sceneling> TorqueObject; ///< spins after each shot
    engine::Vector3 TorqueSpeedAxis;             ///< degrees per second
    bool OnScreenAiming = false;                 ///< the aim ray goes through the pointer
    int MaxAimRange = 10000;                     ///< metres
    bool Seeker = false;                         ///< it locks on
    float DistanceLock = 200;                    ///< metres
    float TimeToLock = 2;                        ///< seconds since the last unlock
    float AimDirection = 0.8f;                   ///< cosine of the lock-on cone
    bool ShowHUD = true;                         ///< draws lock-on marks
    engine::Held<engine::Texture> CrosshairTexture, TargetLockOnTexture, TargetLockedTexture;
    engine::Held<engine::Blueprint> Shell;
    float ShellLifeTime = 4; ///< seconds
    Objects ShellOuter;      ///< ejection points, one for each muzzle
    int ShellOutForce = 300; ///< newtons, for one physics step
    engine::Held<engine::Blueprint> Muzzle;
    float MuzzleLifeTime = 2; ///< seconds
    engine::List<engine::Held<engine::AudioClip>> SoundGun;
    engine::Held<engine::AudioClip> SoundReloading, SoundReloaded, takeWeaponClip;
    engine::Ref<engine::Animator> weaponAnimator; ///< gets the bools "shoot" and "reload"
    engine::Ref<PairWeapon> pairWeapon;
    bool CutLimbGun = false;   ///< the player's shots cut the limb under the crosshair
    float ChanceToCutLimb = 1; ///< 0..1
    float cutPower = 75;

    Objects projectilePositions, m_Tagged;
    int currentOuter = 0;
    float dispersion = 0;
    double nextFireTime = 0, timetolockcount = 0, reloadTimeTemp = 0; ///< game time
    float semiAutoShotCountActual = 0;                                ///< shots left in this burst
    double semiAutoTimePauseActual = 0;                               ///< physics time at which the pause ends
    engine::Ref<engine::Sceneling> target;
    engine::Vector3 torqueTemp;
    engine::List<engine::LifeRef<engine::Sceneling>> muzzles; ///< flashes that are out of their pool
    engine::Ref<AimingController> aimingController;
    bool IsAimingLastFrame = false;
    DurationTimer takeWeaponTimer;
    engine::Ref<engine::Camera> CurrentCamera;
    engine::Vector3 crosshairPos; ///< pixels, smoothed
    AimOverlay m_Overlay;
};

}
