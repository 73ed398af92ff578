#pragma once
#include "world/combat/melee/AudioClips.h"
#include "world/weapons/WeaponAdapter.h"
#include "world/weapons/melee/IMeleeWeapon.h"

namespace App {

class MeleeWeaponController;
class MeleeWeaponTrigger;

/// What all melee weapons share: the authored answers to `IMeleeWeapon`, the owner's controller, and the contacts of
/// their triggers. Subclasses set their defaults in the constructor and say what a contact does in `OnTrigger`.
class MeleeWeapon : public WeaponAdapter, public IMeleeWeapon {
    ENGINE_TYPE(MeleeWeapon)
public:
    using SceneRef = engine::Ref<engine::Sceneling>;
    using ColliderRef = engine::Ref<engine::Collider>;

    float Range() const override { return maxDistance; }
    bool IsAutomat() const override { return false; }
    SceneRef GetLeftHandPosition() const override { return leftHandPosition; }

    float GetMaxDistance() const override { return maxDistance; }
    void BaseAttack() override { OnSwing(); }
    void ExtraAttack() override { OnSwing(); }
    void GroundAttack() override { OnSwing(); }
    void RemoteAttack() override {}
    int GetAnimationCountBaseAttack() const override { return animationCountBaseAttack; }
    int GetAnimationCountExtraAttack() const override { return animationCountExtraAttack; }
    bool CanUseMeleeAttack() const override { return true; }
    bool CanUseRemoteAttack() const override { return false; }
    bool CanUseOnlyAgainstLiveEnemy() const override { return false; }
    float GetWeaponRigidBodyForce() const override { return weaponRigidBodyForce; }
    engine::LayerMask GetTargetLayerMask() const override { return targetMask; }
    SceneRef GetIdleGrip() const override { return idleGrip; }
    SceneRef GetRunGrip() const override { return runGrip; }
    SceneRef GetAttackGrip() const override { return attackGrip; }
    SceneRef GetRemoteAttackGrip() const override { return {}; }
    SceneRef GetWeaponModel() const override { return weaponModel; }
    const engine::List<ColliderRef>& GetWeaponCollider() const override { return weaponMeshCollider; }

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnWeaponAssigned(const engine::Ref<Agent>& owner) override;
    void OnWeaponRemoved() override { meleeWeaponController = nullptr; }

    /// A base, extra or ground attack has started: plays a swing sound.
    virtual void OnSwing();
    /// Whether a contact counts now: the controller's hit window.
    virtual bool IsHitWindowOpen() const;
    /// A contact that counts: on a layer of `targetMask`, inside the hit window, and not with the wielder.
    /// `weapon` is the weapon's own trigger.
    virtual void OnTrigger(const ColliderRef& /*other*/, const ColliderRef& /*weapon*/) {}

    void playRandomSound(const AudioClips& clips) const;
    /// The settings' damage and the hit effect, once a swing.
    void ApplyDamageToVehicle(const SceneRef& target, const ColliderRef& collider) const;

    int animationCountBaseAttack = 1, animationCountExtraAttack = 1;
    AudioClips swingSounds, humanHitSounds, nonHumanHitSounds;
    engine::LayerMask targetMask;                                          ///< what it reacts to
    engine::List<engine::Ref<MeleeWeaponTrigger>> weaponCollider;          ///< one for each blade
    engine::List<ColliderRef> weaponMeshCollider;                          ///< enabled during attacks
    float maxDistance = 4;                                                 ///< metres
    float weaponRigidBodyForce = 100;                                      ///< impulse on a hit body
    SceneRef leftHandPosition, idleGrip, runGrip, attackGrip, weaponModel; ///< any may be missing

    engine::Ref<MeleeWeaponController> meleeWeaponController; ///< the owner's, while it has one

private:
    void OnContact(const ColliderRef& other, const ColliderRef& weapon);
};

}
