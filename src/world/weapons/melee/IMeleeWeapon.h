#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "engine/scene/Layers.h"

namespace engine {
class Collider;
class Sceneling;
}

namespace App {

/// What the `MeleeWeaponController` asks of the weapon in hand. Derive from `MeleeWeapon` rather than implementing all
/// of it.
class IMeleeWeapon {
public:
    virtual ~IMeleeWeapon() = default;

    /// Metres in which the controller looks for a target.
    virtual float GetMaxDistance() const = 0;
    // The controller has started an attack of this kind
    virtual void BaseAttack() = 0;
    virtual void ExtraAttack() = 0;
    virtual void GroundAttack() = 0;
    virtual void RemoteAttack() = 0;
    virtual int GetAnimationCountBaseAttack() const = 0;
    virtual int GetAnimationCountExtraAttack() const = 0;
    virtual bool CanUseMeleeAttack() const = 0;
    virtual bool CanUseRemoteAttack() const = 0;
    /// The target search skips the dead.
    virtual bool CanUseOnlyAgainstLiveEnemy() const = 0;
    /// The impulse that a hit body gets.
    virtual float GetWeaponRigidBodyForce() const = 0;
    virtual engine::LayerMask GetTargetLayerMask() const = 0;
    // Where the model is held in each state; any may be null
    virtual engine::Ref<engine::Sceneling> GetIdleGrip() const = 0;
    virtual engine::Ref<engine::Sceneling> GetRunGrip() const = 0;
    virtual engine::Ref<engine::Sceneling> GetAttackGrip() const = 0;
    virtual engine::Ref<engine::Sceneling> GetRemoteAttackGrip() const = 0;
    virtual engine::Ref<engine::Sceneling> GetWeaponModel() const = 0;
    /// Enabled only while an attack state runs.
    virtual const engine::List<engine::Ref<engine::Collider>>& GetWeaponCollider() const = 0;
};

}
