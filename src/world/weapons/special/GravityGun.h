#pragma once
#include "world/characters/damage/MaterialOverride.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/weapons/special/ChargeWeapon.h"

namespace engine {
class Body;
class Material;
class Particles;
}

namespace App {

class RagdollHelper;

/// Pulls a person or a vehicle to a point in front of the hero, holds it there, and hurls it at the next pull of the
/// trigger.
class GravityGun final : public ChargeWeapon {
    ENGINE_TYPE(GravityGun)
public:
    enum class Phase : int32_t { none, pulling };

    GravityGun() : ChargeWeapon(15) {}
    bool IsAutomat() const override { return true; }
    /// What it holds; empty when nothing.
    engine::Ref<engine::Sceneling> Target() const { return m_Hold.Target(); }

private:
    static constexpr float fireSpeed = 2;      ///< seconds from a grab to the throw, and from that to the next grab
    static constexpr float ReloadDuration = 2; ///< seconds

    void OnObjectCreated() override;
    void OnObjectDisabled() override { Reset(); }
    void OnUpdate(float deltaTime) override;

    void Activate();
    void SetUpTarget(const engine::Ref<engine::Sceneling>& target);
    void SetUpObject(const engine::Ref<engine::Sceneling>& target);
    void TryDoRagdoll() const;
    void Pull(float deltaTime);
    void Shot();
    engine::Runlet Throw(engine::Vector3 way);
    void FixHipsCollider() const;
    /// Drops what it holds where it is.
    void Reset();
    void PlayBurst(const engine::Held<engine::AudioClip>& clip) const;
    bool IsTargetHuman() const;
    bool ShootPauseIsCorrect() const { return engine::Time::Now() >= lastFireTime + fireSpeed; }

    engine::Ref<engine::Sceneling> gravityGunEffect;     ///< the beam, shown while it pulls
    engine::List<engine::Ref<engine::Particles>> sparks; ///< idle effects
    engine::Ref<engine::Particles> sparksFire;           ///< at the grab and at the throw
    engine::Held<engine::AudioClip> fireClip, pullClip, dryFireClip;
    engine::Ref<engine::Sceneling> bulletPosition; ///< a child; moved to the hold point at each grab
    engine::Ref<engine::Sceneling> objectPoint;    ///< carries a target that is not a person
    engine::Held<engine::Material> glass;          ///< lets the player see through a heavy vehicle
    float humanForceMultiplier = 150;              ///< metres per second, for the mass of the hips
    float vehicleForceMultiplier = 30;             ///< metres per second
    float pullSpeedMin = 10, pullSpeedMax = 100;   ///< metres per second

    Phase phase = Phase::none;
    BodyHold m_Hold;
    MaterialOverride m_GlassLook;
    engine::Ref<engine::Sceneling> hips;       ///< of a person
    engine::Ref<engine::Body> rigidBodyTarget; ///< the hips', else the target's own
    engine::RunletHandle m_Throw;
    float pullSpeed = 0;
    double lastFireTime = -fireSpeed;                                   ///< game time of the last grab, throw or reset
    double blockedFor = 0, colliderTimeCheck = 0, nextDryFireSound = 0; ///< physics time
};

/// Added to a thrown body: deals the gun's damage once the body has come to rest.
class GravityGunDamage final : public engine::Component {
    ENGINE_TYPE(GravityGunDamage)
public:
    /// `hips` is empty for anything but a person.
    void ApplyDamage(const engine::Ref<WeaponBase>& weapon, const engine::Ref<engine::Body>& body,
                     const engine::Ref<engine::Sceneling>& root, const engine::Ref<engine::Sceneling>& hips);
    /// Moves a character's root to his ragdoll, so that culling and distance checks see him where he lies.
    static void FixOcclusion(const engine::Ref<engine::Sceneling>& root, const engine::Ref<engine::Sceneling>& hips);

private:
    void OnObjectDisabled() override { Destroy(); }
    engine::Runlet ApplyDamageIfStayed(engine::Ref<engine::Body> body, engine::Ref<engine::Sceneling> root,
                                       engine::Ref<engine::Sceneling> hips);

    float lifeTime = 10; ///< seconds that it waits at most
    engine::Ref<WeaponSettingsItem> m_WeaponSettingsItem;
    engine::Ref<engine::Sceneling> m_Owner;
};

}
