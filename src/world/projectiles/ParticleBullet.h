#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace engine {
class AudioSource;
}

namespace App {

class RagdollInteractor;

/// The weapon that fires a `ParticleBullet`.
class IParticleBulletWeapon {
public:
    virtual ~IParticleBulletWeapon() = default;
    /// Deals with what the bullet has touched, and calls back for each victim, now or in later frames.
    virtual void ProcessTargets(const engine::Ref<engine::Collider>& collider,
                                std::function<void(const engine::Ref<engine::Collider>&)> onVictim) = 0;
    /// The object of the last person it has hit, if any.
    virtual engine::Ref<engine::Sceneling> LastHumanTarget() const = 0;
    virtual bool IsDeinitialized() const = 0;
};

/// The slow, visible bullet of a particle weapon. It hands its first contact to its weapon, which calls it back for
/// each victim: then it bursts, and may choke him or pin him to a wall.
class ParticleBullet final : public engine::Component {
    ENGINE_TYPE(ParticleBullet)
public:
    /// After it was taken from the pool and turned towards its aim. It needs a `Trigger` beside it, and flies through
    /// everything of `spared`.
    void Activate(const engine::Ref<IParticleBulletWeapon>& weapon, engine::LayerMask layerMask, float lifetime,
                  float range, const engine::Ref<engine::Sceneling>& spared);
    bool IsIgnoredCollision(const engine::Ref<engine::Collider>& collider) const;
    void Action(const engine::Ref<engine::Collider>& collider);

    float Speed = 1; ///< metres a second; above 50 it flies to the point that a ray finds

private:
    void OnLateFrame(float deltaTime) override;
    void OnObjectDisabled() override { m_Pin.Release(); }
    bool IsWeaponGone() const { return !particleWeapon || particleWeapon->IsDeinitialized(); }
    void OnColliderEnter(const engine::Ref<engine::Collider>& collider);
    void FindPrecisePoints(float range);
    void PreparePin();
    void FlyToPrecisePoint(float deltaTime);
    void FlyAndFall(float deltaTime);

    engine::Held<engine::AudioClip> explosionClip;
    engine::Held<engine::Blueprint> particleExplosion, particleExplosionExtra; ///< each may be missing
    float fallDistance = 0;                                                    ///< metres flown straight; 0 never falls
    float fallMultiplier = 0;                                                  ///< metres a second, at first
    bool choke = false;
    engine::List<engine::Held<engine::AudioClip>> painMale, painFemale;
    bool canPinToWall = false;
    engine::LayerMask pinLayerMask;
    float pinMaxDistance = 5; ///< metres behind the victim
    engine::LayerMask notCollisionLayerMask = LayerMasks::Of({Layers::Bullet});

    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<IParticleBulletWeapon> particleWeapon;
    engine::LayerMask targetLayerMask;
    engine::Ref<engine::Sceneling> m_Spared;
    float lifetime = 0; ///< seconds
    bool locked = true; ///< it flies no more
    float fallMultiplierCurrent = 0;
    engine::Vector3 startPos;
    bool preciseHit = false;
    engine::Vector3 precisePoint;
    engine::Ref<engine::Collider> preciseCollider;
    std::optional<engine::Vector3> pinToPoint;
    engine::Ref<engine::Sceneling> hips;
    engine::Ref<RagdollInteractor> ragdollInteractor;
    BodyHold m_Pin; ///< on the victim while he is pinned
};

}
