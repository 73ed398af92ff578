#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "world/weapons/WeaponAdapter.h"

namespace engine {
class Animator;
struct RayHit;
}

namespace App {

class MuzzleEffectsManager;

/// The base of guns with a clip and a reserve: fire rate, automatic reload, muzzle rotation, sounds and muzzle flashes.
/// A subclass says in `OnShoot` what one shot does.
class FirearmWeapon : public WeaponAdapter {
    ENGINE_TYPE(FirearmWeapon)
public:
    engine::Ref<engine::Sceneling> AttackPosition() const final { return m_AttackPosition; }
    void FocusMissileOuterTo(engine::Vector3 target) final;
    void Shoot() final { Attack(); }
    engine::Ref<engine::Sceneling> GetLeftHandPosition() const final { return m_LeftHandPosition; }
    int GetAmmo() const final { return m_Ammo; }
    void SetAmmo(int ammo) final { m_Ammo = ammo; }
    int GetAmmoReserve() const final { return m_AmmoReserve; }
    void SetAmmoReserve(int reserve) final { m_AmmoReserve = reserve; }
    int GetAmmoCommonReserve() const final;
    bool Shooting() const final { return m_IsShooting; }

    int Ammo() const { return m_Ammo; }
    /// True only in a frame in which it has fired.
    bool IsShooting() const { return m_IsShooting; }
    bool IsReloading() const { return m_ReloadTimer != 0; }
    bool HasAmmo() const { return m_IsInfiniteAmmo || m_Ammo > 0; }
    bool IsWeaponReady() const;
    const engine::Ref<engine::Sceneling>& RaycastStart() const { return m_RaycastStart; }
    /// Unit vector: towards the crosshair for the player, along the muzzle for everybody else.
    engine::Vector3 GetAttackDir() const;

    bool IsIronsight = false; ///< aimed through the scope: no muzzle flash, no dispersion

protected:
    void OnArm() override;
    void OnDisarm() override;
    void OnUpdate(float deltaTime) override;
    void OnAttack() override;
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnLateFrame(float) override { m_IsShooting = false; }

    /// One shot from this muzzle.
    virtual void OnShoot(const engine::Ref<engine::Sceneling>&) {}
    virtual void OnReloadStart() {}
    virtual void OnReloadDone() {}
    virtual bool CanAttack() const { return true; }
    virtual bool CanPlayAdditionalAttackSound() const { return true; }
    virtual void ConsumeAmmo();

    /// Hands a hit to its zone. A weapon that is an `IHitZoneListener` is called back inside the call.
    void Deliver(const engine::RayHit& hit, engine::Vector3 direction, bool dealsDamage = true);
    /// One shot that arrives at once. Returns where it ends; without damage it only tells the listener.
    engine::Vector3 FireRay(const engine::Ref<engine::Sceneling>& muzzle, bool dealsDamage = true);

    /// On the model's own animator, if it has one.
    void SetAnimationTrigger(engine::Name trigger);
    void PlayAttackSound() { PlaySound(m_AttackSound); }
    void PlayReloadSound() { PlaySound(m_ReloadSound); }
    void PlayDryFireSound();
    void PlayRandomAdditionalAttackSound();
    void SpawnMuzzleEffect(engine::Vector3 position, engine::Vector3 direction);
    /// Takes rounds out of the clip, as far as it has them.
    void RemoveAmmo(int rounds) { m_Ammo = std::max(0, m_Ammo - rounds); }

    engine::Ref<engine::Sceneling> m_AttackPosition; ///< the main muzzle; the weapon itself unless authored

private:
    void FireOnce();
    void UpdateReloadState(float deltaTime);
    void FinishReload();

    engine::List<engine::Ref<engine::Sceneling>> m_MissleOuters;     ///< muzzles used in turn; may be empty
    engine::Ref<engine::Sceneling> m_LeftHandPosition;               ///< may be empty, like all authored fields below
    engine::AssetLink<engine::Blueprint> m_MuzzleEffectBlueprintRef; ///< carries a `MuzzleEffect`
    engine::Ref<engine::Sceneling> m_RaycastStart;                   ///< where unguided projectiles start instead
    engine::Held<engine::AudioClip> m_ReloadSound, m_ReloadDoneSound, m_AttackSound, m_DryFireSound;
    engine::List<engine::Held<engine::AudioClip>> m_AdditionalAttackSounds;

    int m_AmmoReserve = 0;
    int m_Ammo = 0;
    bool m_IsInfiniteAmmo = false;
    engine::Ref<engine::Animator> m_Animator;
    engine::List<engine::Ref<engine::Sceneling>> m_Outers;
    int m_NumberOfAttacks = 1; ///< shots per attack
    int m_OuterIndex = 0;
    float m_ReloadTimer = 0;             ///< seconds left; exactly 0 while not reloading
    double m_NextAttackTime = 0;         ///< game time at which it is ready
    float m_AmmoConsumationTimer = 0;    ///< seconds of fire until the next round is gone
    float m_AmmoConsumationInterval = 0; ///< seconds
    double m_DryFireSoundTimer = 0;      ///< game time of the earliest next click
    bool m_IsShooting = false;
    bool m_HasMuzzleEffect = false;
    engine::Ref<MuzzleEffectsManager> m_MuzzleEffectsManager;
};

}
