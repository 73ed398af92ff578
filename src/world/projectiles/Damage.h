#pragma once
#include "foundation/app/WhoIs.h"
#include "foundation/records/DamageTypes.h"
#include "world/projectiles/DamageBase.h"
#include "world/weapons/ProjectileImpactScheme.h"

namespace engine {
class Body;
}

namespace App {

class Health;

/// A charge that goes off on contact or when its fuse has burnt down. The fuse starts whenever it is enabled.
class FusedDamage : public DamageBase {
    ENGINE_TYPE(FusedDamage)
public:
    engine::Held<ProjectileImpactScheme> impactScheme; ///< may be missing
    bool Explosive = false;                            ///< it blows up, instead of hurting what it touches
    float ExplosionRadius = 20;                        ///< metres
    float ExplosionForce = 1000;                       ///< newtons, for one physics step
    engine::List<engine::Name> tagsForMultiplier;      ///< bodies that get a stronger push
    float multiplier = 5;
    bool HitedActive = true; ///< contacts set it off
    float TimeActive = 0;    ///< seconds of fuse; with `HitedActive`, 0 waits for a contact

protected:
    void OnInitialize() override;
    void OnFrame(float) override;
    /// Goes off and shows this template, if any.
    virtual void Active(const engine::Held<engine::Blueprint>& effect) = 0;
    virtual bool HasDirectHits() const { return !Explosive; }
    /// True when the victim shows the impact itself.
    virtual bool NormalDamage(const engine::Ref<engine::Sceneling>& object, engine::Vector3 position,
                              engine::Vector3 normal) = 0;
    virtual bool PassesPortals() const { return true; }

    /// What lies within the radius; starts a new blast for `usedTransforms`.
    std::span<const engine::Ref<engine::Collider>> FindBlastColliders();
    /// False when the object has no body.
    bool PushBody(const engine::Ref<engine::Sceneling>& object, engine::Vector3 center) const;

    double lastActivateTime = -1;         ///< game time; -1 before the first
    WhoIs::UsedTransforms usedTransforms; ///< classified in this blast

private:
    void OnObjectEnabled() final;
    void OnPhysicsStep(float) final;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) final;
    void OnContactEnter(const engine::Contact& collision) final;
    bool IsArmedForContacts() const { return HitedActive && isInitialized && IsActiveAndEnabled(); }

    double timetemp = 0; ///< game time at which the fuse was lit
    bool m_HasFuseBurnt = false;
    bool m_IgnoresOwner = false;
    WhoIs::UsedTransforms checkedCollisionTransforms; ///< touched in this physics step
    std::array<engine::Ref<engine::Collider>, 128> hitColliders;
};

/// A charge whose blast also cuts limbs, blows up plants and splashes in water.
class BlastDamage : public FusedDamage {
    ENGINE_TYPE(BlastDamage)
protected:
    void OnInitialize() override;
    void OnFrame(float deltaTime) override;
    void Active(const engine::Held<engine::Blueprint>& effect) override;
    /// Once for each health in a blast.
    virtual void DamageInBlast(const engine::Ref<Health>& health, engine::Vector3 center) = 0;
    virtual DamageTypes LimbDamageType() const = 0;

private:
    void OnTriggerStay(const engine::Ref<engine::Collider>& other) final;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) final;
    void ExplosionDamage();
    void CutLimbs(const engine::Ref<engine::Sceneling>& object);
    void AdditiveForceEnemy(const engine::Ref<engine::Sceneling>& object);
    void Splash(engine::Vector3 center);

    engine::Held<engine::Blueprint> waterSplashEffect; ///< may be missing
    float waterSplashMinScale = 0.5f, waterSplashMaxScale = 8;
    float waterSplashScaleCoeficient = 0.2f; ///< for each metre of depth
    bool CutLimbDamage = false;
    float cutPower = 75;
    float additiveForceEnemy = 0; ///< an extra impulse on people; 0 is none

    engine::List<engine::Ref<engine::Body>> additiveForceRB; ///< pushed in this blast
    engine::Ref<engine::Collider> waterCollider;             ///< that it is in
    engine::List<engine::Ref<Health>> targets;               ///< damaged in this blast
};

/// Rockets, shells and bombs: deals its weapon's damage.
class Damage final : public BlastDamage {
    ENGINE_TYPE(Damage)
private:
    bool NormalDamage(const engine::Ref<engine::Sceneling>& object, engine::Vector3 position,
                      engine::Vector3 normal) override;
    void DamageInBlast(const engine::Ref<Health>& health, engine::Vector3 center) override;
    DamageTypes LimbDamageType() const override { return DamageTypes::Punch; }
};

/// Deals its own flat damage, only by its blast, and needs no weapon.
class VehicleDamageExplosion final : public BlastDamage {
    ENGINE_TYPE(VehicleDamageExplosion)
private:
    void OnFirstFrame() override;
    bool HasDirectHits() const override { return false; }
    bool NormalDamage(const engine::Ref<engine::Sceneling>&, engine::Vector3, engine::Vector3) override {
        return false;
    }
    void DamageInBlast(const engine::Ref<Health>& health, engine::Vector3 center) override;
    DamageTypes LimbDamageType() const override { return DamageTypes::Explosion; }

    float RagdollExplosionForce = 50; ///< metres a second, given to the pelvis
};

/// Goes off once, and stuns with sparks.
class DamageElectric final : public FusedDamage {
    ENGINE_TYPE(DamageElectric)
public:
    DamageElectric();

private:
    void OnInitialize() override;
    void Active(const engine::Held<engine::Blueprint>& effect) override;
    bool NormalDamage(const engine::Ref<engine::Sceneling>& object, engine::Vector3, engine::Vector3) override;
    bool PassesPortals() const override { return false; }
    void ExplosionDamage();
    void Stun(const engine::Ref<Health>& health, engine::Vector3 center);
    void ParalyseBySparks(const engine::Ref<engine::Sceneling>& object);

    engine::List<engine::Ref<engine::Sceneling>> paralyseSparks; ///< inactive children: one for each victim
    int m_UsedSparks = 0;
    bool ExplosionDone = false;
};

}
