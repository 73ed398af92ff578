/*
 * Connects the weapon's blade triggers to what a hit does. From OnInitialize until OnDeinitialize
 * the triggers call OnContact, which drops contacts while the weapon is unarmed, has no controller
 * or is outside its hit window, as well as those with things it may not hit, and hands the rest to
 * the subclass's OnTrigger. The controller comes with the owner and goes when the weapon is
 * removed.
 */
#include "world/weapons/melee/MeleeWeapon.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/MeleeWeaponTrigger.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"

ENGINE_DESCRIBE(App::MeleeWeapon) {
    ENGINE_FIELD(animationCountBaseAttack);
    ENGINE_FIELD(animationCountExtraAttack);
    ENGINE_FIELD(swingSounds);
    ENGINE_FIELD(humanHitSounds);
    ENGINE_FIELD(nonHumanHitSounds);
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(weaponCollider);
    ENGINE_FIELD(weaponMeshCollider);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(weaponRigidBodyForce);
    ENGINE_FIELD(leftHandPosition);
    ENGINE_FIELD(idleGrip);
    ENGINE_FIELD(runGrip);
    ENGINE_FIELD(attackGrip);
    ENGINE_FIELD(weaponModel);
}

namespace App {

void MeleeWeapon::OnInitialize() {
    WeaponAdapter::OnInitialize();
    for (const auto& trigger : weaponCollider) trigger->_OnTriggerEnter.Add(this, &MeleeWeapon::OnContact);
}

void MeleeWeapon::OnDeinitialize() {
    // A trigger may be gone by now, hence the null check that OnInitialize does without.
    for (const auto& trigger : weaponCollider)
        if (trigger) trigger->_OnTriggerEnter.Remove(this, &MeleeWeapon::OnContact);
    WeaponAdapter::OnDeinitialize();
}

void MeleeWeapon::OnWeaponAssigned(const engine::Ref<Agent>& owner) {
    meleeWeaponController = owner->GetAgentComponent<MeleeWeaponController>();
}

void MeleeWeapon::OnSwing() { playRandomSound(swingSounds); }

void MeleeWeapon::playRandomSound(const AudioClips& clips) const { PlayRandom(m_AudioSource, clips); }

// Relies on OnContact having checked the controller first. An override that returns true, as in
// DoubleKatana, lifts the limit of the window.
bool MeleeWeapon::IsHitWindowOpen() const { return meleeWeaponController->CanApplyHit(); }

void MeleeWeapon::OnContact(const ColliderRef& other, const ColliderRef& weapon) {
    if (IsArmed() && meleeWeaponController && IsHitWindowOpen() && IsHittable(other, targetMask, Owner()))
        OnTrigger(other, weapon);
}

void MeleeWeapon::ApplyDamageToVehicle(const SceneRef& target, const ColliderRef& collider) const {
    const auto health = target->FindComponent<Health>();
    // A target without a Health gets neither the damage nor the hit effect.
    if (!health || !meleeWeaponController->IsNewHit(target, collider)) return;
    // First: the damage may blow the vehicle up, and the wielder and his weapon with it.
    meleeWeaponController->DoHitBaseEffect(target, collider, m_AudioSource, nonHumanHitSounds);
    ApplyDamage(health);
}

}
