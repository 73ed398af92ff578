#pragma once
#include "engine/scene/Layers.h"
#include "foundation/app/WhoIs.h"
#include "foundation/records/IShopItemPreview.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/abilities/AbilitySounds.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/population/IResetable.h"
#include "world/weapons/thrown/IGrenade.h"

namespace engine {
class Animator;
class AudioSource;
}

namespace App {

class Agent;
class Health;

/// A pooled mine. It arms itself, and blows up when it is touched or when somebody close by turns to leave.
class Explosive : public engine::Component, public IResetable, public IShopItemPreview {
    ENGINE_TYPE(Explosive)
public:
    const engine::Ref<Agent>& Owner() const { return owner; }
    /// Without one it finds no targets.
    void SetOwner(const engine::Ref<Agent>& thrower) { owner = thrower; }
    void RefreshNearestTarget() { nearestTarget = GetNearestTarget_Internal(); }
    const engine::Ref<engine::Sceneling>& GetNearestTarget() const { return nearestTarget; }
    bool IsExploded() const { return isExploded; }
    bool IsActivated() const { return isActivated; } ///< armed
    void SetExploded() { isExploded = true; }

    void ResetStates() override;
    void ActivatePreview() final { SetPreviewMode(true); }
    void DeactivatePreview() final { SetPreviewMode(false); }

protected:
    virtual void UpdateTime();
    /// `collider` has touched it; without one, somebody is leaving. `collision` only for solid contacts.
    virtual void Explode(const engine::Ref<engine::Collider>& collider, const engine::Contact* collision);
    engine::Ref<engine::Sceneling> OwnerObject() const;
    void Play(const engine::Held<engine::AudioClip>& clip) const;

    float damage = 60;          ///< at the centre
    float explosionRadius = 10; ///< metres
    engine::Ref<engine::Sceneling> unbreakedObject, explosionObject;
    engine::Held<engine::AudioClip> explosionClip;

private:
    static constexpr float NoTargetDistance = 100; ///< metres

    void OnObjectCreated() override;
    void OnObjectEnabled() override;
    void OnFrame(float) override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override { Touch(other, nullptr); }
    void OnContactEnter(const engine::Contact& collision) override;
    void SetPreviewMode(bool isPreview);
    void Touch(const engine::Ref<engine::Collider>& collider, const engine::Contact* collision);
    engine::Ref<engine::Sceneling> GetNearestTarget_Internal() const;
    void ThrowAway(const engine::Ref<Health>& health) const;
    void Hurt(const engine::Ref<Health>& health) const;

    engine::LayerMask targetMask; ///< what sets it off, and what the blast reaches
    bool activatedByTouch = true, activatedByDistance = true;
    float activationTime = 1.5f;                                                 ///< seconds until it is armed
    float lifeTime = 60;                                                         ///< seconds
    float proximityCheckInterval = 0.33f;                                        ///< seconds
    float explosionMovementDetection = 3;                                        ///< metres
    float explosionForce = 500;                                                  ///< on glass and plants
    engine::Held<engine::AudioClip> activationClip, collisionClip, distanceClip; ///< each may be missing
    AbilitySounds sounds;

    engine::Ref<Agent> owner;
    engine::Ref<engine::AudioSource> audioSource; ///< may be missing
    engine::Ref<engine::Sceneling> nearestTarget;
    DurationTimer activationTimer, distanceTimer;
    float lastDistance = NoTargetDistance;
    double lastDistanceTimeSound = 0; ///< physics time of the last beep
    bool isExploded = false, isActivated = false, isPreviewMode = false;
};

/// Hops towards the nearest target, snaps shut on whoever touches it, and holds him down.
class BearTrap final : public Explosive, public IGrenade {
    ENGINE_TYPE(BearTrap)
public:
    void Initialize(const engine::Ref<WeaponSettingsItem>&, const engine::Ref<GameplayDirector>&) override {
        isInitialized = true;
    }
    void SetThrower(const engine::Ref<engine::Sceneling>& thrower) override;
    void Throw() override {}
    void ResetStates() override;

private:
    void UpdateTime() override;
    void Explode(const engine::Ref<engine::Collider>& collider, const engine::Contact* collision) override;
    void Hop(engine::Vector3 toTargetVector);
    void Catch(const engine::Ref<Health>& victim);
    void SetShut(bool isShut);
    void EnableColliders(bool isEnabled);

    engine::Ref<engine::Animator> animator; ///< with the bool "Activated"
    engine::Held<engine::AudioClip> deformationClip;
    float upMultiplier = 0.5f; ///< upward part of a hop
    float multiplier = 14;     ///< newton seconds of a hop

    double blockedFor = 0; ///< physics time of the next hop
    bool isInitialized = false;
    BodyHold m_Victim;
};

}
