/*
 * Makes a katana and its left-hand twin cut while the animator plays a katana clip. Each frame the
 * name of the playing clip decides whether the blade colliders are on, while weapon triggers
 * report contacts to OnTrigger, which sorts what was struck and passes it to the creature or the
 * vehicle path. Both paths ask the MeleeWeaponController whether the hit is new before they do
 * anything, and its target list is reset on frames without a swing.
 */
#include "world/combat/melee/DoubleKatanaUnarmed.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/MeleeWeaponTrigger.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/weapons/WeaponPair.h"

ENGINE_DESCRIBE(App::DoubleKatanaUnarmed) {
    ENGINE_FIELD(m_Cuts);
    ENGINE_FIELD(damage);
    ENGINE_FIELD(vehicleDamage);
    ENGINE_FIELD(hitReductionDriver);
    ENGINE_FIELD(weaponModelLeftHand);
    ENGINE_FIELD(swingSounds);
    ENGINE_FIELD(humanHitSounds);
    ENGINE_FIELD(nonHumanHitSounds);
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(weaponMeshCollider);
    ENGINE_FIELD(weaponCollider);
}

namespace App {

void DoubleKatanaUnarmed::OnObjectCreated() {
    audioSource = GetComponentSafe<engine::AudioSource>(Sceneling());
    meleeWeaponController = Sceneling()->FindInParents<MeleeWeaponController>(true);
    // The object that carries the controller counts as the attacker: hits are filtered against it
    // and damage is credited to it.
    owner = meleeWeaponController->Sceneling();
    animatorHandler = owner->FindComponent<PlayerAnimatorHandler>();
    for (const auto& trigger : weaponCollider) trigger->_OnTriggerEnter.Add(this, &DoubleKatanaUnarmed::OnTrigger);
}

void DoubleKatanaUnarmed::OnFrame(float) {
    static const engine::Name walkTree = "WalkTree";
    if (!animatorHandler->Animator()) return; // its owner is not initialised yet
    // The parent serves as the flag: once the model hangs in the hand slot, this test fails and
    // the move is not repeated.
    if (weaponModelLeftHand->Parent() == Sceneling()) SetLeftHand();
    if (!weaponModelLeftHand->IsActiveSelf()) weaponModelLeftHand->SetActive(true);
    // The comparison is exact, so a value still on its way to 1, such as 0.99, gives blend 0.
    animatorHandler->SetIdleBlend(animatorHandler->Animator()->Float(walkTree) == 1 ? 2 : 0);
    UpdateColliders();
}

void DoubleKatanaUnarmed::SetLeftHand() {
    weaponModelLeftHand->SetParent(
        animatorHandler->Animator()->Bone(engine::HumanBone::LeftHand)->FindChild("WeaponSlot"), false);
    // Local values count from the new parent, so they are zeroed after the move; the model then
    // sits exactly on the slot.
    weaponModelLeftHand->SetLocalPosition({});
    weaponModelLeftHand->SetLocalRotation({});
    weaponModelLeftHand->FindOrAdd<WeaponPair>()->SetWeaponPair(Sceneling());
}

void DoubleKatanaUnarmed::UpdateColliders() {
    const auto& animator = animatorHandler->Animator();
    const auto clips = animator->PlayingClips();
    // A transition counts as no swing, so the blades stay off while a katana clip blends in or
    // out.
    const bool isSwinging = !animator->IsInTransition() && !clips.IsEmpty() &&
                            clips.First()->Name().find("DoubleKatana") != std::string::npos;
    // The last collider stands for all, since the loop below switches them together. This test
    // must come before that loop: it sees the old state, so the sound plays once as a swing
    // begins.
    if (isSwinging && !weaponMeshCollider.IsEmpty() && !weaponMeshCollider.Last()->IsEnabled())
        PlayRandom(audioSource, swingSounds);
    for (const ColliderRef& collider : weaponMeshCollider) collider->SetEnabled(isSwinging);
    if (!isSwinging) meleeWeaponController->ResetTargetList();
}

void DoubleKatanaUnarmed::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    if (!IsHittable(other, targetMask, owner)) return;
    const engine::Vector3 position = Sceneling()->Position();
    const Struck struck = Identify(other);
    Break(other, AwayFrom(position, other) * 0.5f);
    if (Burst(other, position)) PlayRandom(audioSource, nonHumanHitSounds);
    // The divisor 1 means full damage; a rider reached through his vehicle takes 30 / 5 = 6 by
    // default.
    if (struck.IsCreature()) ApplyDamageToEnemy(struck.object, weapon, 1);
    if (const auto health = HealthOfRideable(struck.vehicle))
        ApplyDamageToEnemy(health->Sceneling(), weapon, hitReductionDriver);
    if (struck.vehicle) ApplyDamageToVehicle(struck.object, weapon);
}

void DoubleKatanaUnarmed::ApplyDamageToEnemy(const SceneRef& target, const ColliderRef& collider,
                                             float reduction) const {
    const auto health = target->FindComponent<Health>();
    if (!health || !meleeWeaponController->IsNewHit(target, collider)) return;
    if (!health->Dead()) {
        // Comes before the damage, so the cut is judged by the health he had before this blow.
        m_Cuts.TryCutLimb(*health, damage, owner, false);
        meleeWeaponController->TryDoScream(health);
        const auto animator = target->FindComponent<PlayerAnimatorHandler>();
        if (animator && animator->Crawl())
            health->ApplyDamage(damage / reduction, DamageTypes::None, {}, {}, 1);
        else
            health->ApplyDamage(damage / reduction, DamageTypes::Punch, owner, {}, 1);
    }
    meleeWeaponController->DoHitBaseEffect(target, collider, audioSource, humanHitSounds, true);
    // Runs after the damage, and also for a target that was dead already, which skips the block
    // above.
    m_Cuts.TryFell(*health, damage, *meleeWeaponController);
}

void DoubleKatanaUnarmed::ApplyDamageToVehicle(const SceneRef& target, const ColliderRef& collider) const {
    const auto health = target->FindComponent<Health>();
    if (!health || !meleeWeaponController->IsNewHit(target, collider)) return;
    // First: the damage may blow the vehicle up.
    meleeWeaponController->DoHitBaseEffect(target, collider, audioSource, nonHumanHitSounds);
    health->ApplyDamage(vehicleDamage, DamageTypes::None, owner, {}, 1);
}

}
