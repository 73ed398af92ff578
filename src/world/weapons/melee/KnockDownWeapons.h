#pragma once
#include "world/weapons/melee/MeleeWeapon.h"

namespace engine {
class Material;
}

namespace App {

class Health;

/// A melee weapon that turns whoever survives its hit into a ragdoll.
class KnockDownWeapon : public MeleeWeapon {
    ENGINE_TYPE(KnockDownWeapon)
protected:
    /// Props and glass, a human, then a vehicle; the rider of a bicycle or board is knocked off.
    void Smash(const ColliderRef& other, const ColliderRef& weapon);
    /// The settings' damage, the hit effect and the fall, once a swing.
    void ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider);
    /// The long yell, unless overridden.
    virtual void Scream(const engine::Ref<Health>& victim) const;
};

class BatWeapon final : public KnockDownWeapon {
    ENGINE_TYPE(BatWeapon)
public:
    BatWeapon() { maxDistance = 2.5f; }

private:
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;
    void Scream(const engine::Ref<Health>& victim) const override;
};

/// Cuts off every limb that it touches. Its engine idles while it is in the hand.
class ChainsawWeapon final : public KnockDownWeapon {
    ENGINE_TYPE(ChainsawWeapon)
public:
    ChainsawWeapon();
    ~ChainsawWeapon() override;

private:
    void OnUpdate(float deltaTime) override;
    void OnSwing() override;
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon) override;

    AudioClips idlingSounds;                      ///< the first idles, as the first of `swingSounds` works
    engine::Held<engine::Material> chainMaterial; ///< scrolls; may be missing
    float chainOffset = 0;                        ///< 0..1
};

}
