#pragma once
#include "engine/scene/Layers.h"
#include "world/combat/melee/AudioClips.h"
#include "world/weapons/melee/KatanaCuts.h"

namespace engine {
class Collider;
}

namespace App {

class MeleeWeaponController;
class MeleeWeaponTrigger;
class PlayerAnimatorHandler;

/// On the katana that a hero of the `DoubleKatana` fight type always carries: his bare-handed moves then cut.
class DoubleKatanaUnarmed final : public engine::Component {
    ENGINE_TYPE(DoubleKatanaUnarmed)
private:
    using SceneRef = engine::Ref<engine::Sceneling>;
    using ColliderRef = engine::Ref<engine::Collider>;

    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;

    void SetLeftHand();
    void UpdateColliders();
    void OnTrigger(const ColliderRef& other, const ColliderRef& weapon);
    void ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider, float reduction) const;
    void ApplyDamageToVehicle(const SceneRef& target, const ColliderRef& collider) const;

    KatanaCuts m_Cuts;
    float damage = 30, vehicleDamage = 10;
    float hitReductionDriver = 5; ///< divides the damage that a rider takes through his vehicle
    SceneRef weaponModelLeftHand; ///< the second katana; it moves into the left hand's "WeaponSlot"
    AudioClips swingSounds, humanHitSounds, nonHumanHitSounds;
    engine::LayerMask targetMask;
    engine::List<ColliderRef> weaponMeshCollider; ///< enabled during katana clips
    engine::List<engine::Ref<MeleeWeaponTrigger>> weaponCollider;

    SceneRef owner;
    engine::Ref<PlayerAnimatorHandler> animatorHandler;
    engine::Ref<engine::AudioSource> audioSource;
    engine::Ref<MeleeWeaponController> meleeWeaponController;
};

}
