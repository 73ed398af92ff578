/*
 * Handles a spear in the hand as a melee weapon that can also be thrown. OnUpdate drives it: it
 * makes a new model when none is held, releases the held one when the throw timer ends, and clears
 * the target list when the extra attack's timer ends. Contacts come from the model's own trigger
 * and pass through OnModelContact to OnTrigger, which breaks things, impales creatures and damages
 * vehicles. After a throw the spear looks after itself.
 */
#include "world/weapons/thrown/Spear.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/MeleeWeaponTrigger.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::Spear) {
    ENGINE_FIELD(spearBlueprint);
    ENGINE_FIELD(remoteAttackGrip);
}

namespace App {

Spear::Spear() {
    maxDistance = 5;
    weaponRigidBodyForce = 20;
}

void Spear::OnUpdate(float) {
    // Replacement is tested before the release, so a spear thrown in this update is followed by a
    // new one in the next.
    if (!spearWeapon) SetNewSpear();
    if (throwTimer.Done()) ThrowSpear();
    if (resetTargetTimer.Done()) {
        resetTargetTimer.Stop();
        if (meleeWeaponController) meleeWeaponController->ResetTargetList();
    }
}

void Spear::SetNewSpear() {
    weaponModel = SpawnTimed(spearBlueprint, idleGrip->Position(), idleGrip->Rotation(), 0);
    if (!weaponModel) return;
    weaponModel->SetParent(Sceneling());
    spearWeapon = weaponModel->FindComponent<SpearWeapon>();
    spearWeapon->OnReset();
    spearWeapon->GetWeaponMelleeCollider()->_OnTriggerEnter.Add(this, &Spear::OnModelContact);
    weaponMeshCollider = spearWeapon->weaponMeshCollider;
    throwTimer.Stop();
    resetTargetTimer.Stop();
}

void Spear::ThrowSpear() {
    throwTimer.Stop();
    if (!meleeWeaponController) return;
    // Unhooked before the flight, or contacts of the thrown spear would still count as blows from
    // the hand.
    spearWeapon->GetWeaponMelleeCollider()->_OnTriggerEnter.Remove(this, &Spear::OnModelContact);
    weaponModel = {};
    weaponMeshCollider.Clear();
    std::exchange(spearWeapon, {})->Throw(meleeWeaponController->throwDirection, this);
}

void Spear::OnActivatePreviewMode() {
    if (weaponModel) weaponModel->SetActive(false);
    if (spearPreview) return;
    spearPreview = spearBlueprint->Instantiate();
    spearPreview->FindComponent<SpearWeapon>()->SetEnabled(false);
    spearPreview->SetParent(Sceneling());
    spearPreview->SetLocalPose({}, {}, engine::Vector3::One);
    spearPreview->SetLayer(Sceneling()->Layer(), true);
}

void Spear::OnDeactivatePreviewMode() {
    if (weaponModel) weaponModel->SetActive(true);
    if (spearPreview) std::exchange(spearPreview, {})->Destroy();
}

// Attacks

void Spear::ExtraAttack() {
    OnSwing();
    // A running timer is not restarted, so repeated calls cannot put off the clearing of the
    // target list, 0.34 s after the first.
    if (!resetTargetTimer.Running()) resetTargetTimer.Run(0.34f);
}

void Spear::RemoteAttack() {
    if (!throwTimer.Running()) throwTimer.Run(0.5f);
}

bool Spear::CanUseRemoteAttack() const {
    return meleeWeaponController && VirtualTarget() && IsCorrectRemoteTarget(VirtualTarget()->Hit().collider);
}

bool Spear::IsCorrectRemoteTarget(const ColliderRef& collider) {
    if (!collider) return false;
    const WhoIsMasks& masks = WhoIs::Masks();
    // Creatures and vehicles count by what they are, whatever their layer; scenery counts by its
    // layer alone.
    for (const WhoIsMask* mask : {&masks.AllHumans(), &masks.AllVehicles(), &masks.AllAnimals(), &masks.Boss()})
        if (WhoIs::Compare(collider, *mask)) return true;
    return LayerMasks::Of({Layers::Ground, Layers::Climbable, Layers::Impact}).Has(collider->Sceneling()->Layer());
}

Spear::SceneRef Spear::GetRemoteAttackGrip() const {
    if (const auto rightHand = AgentOwner() ? AgentOwner()->Animator()->Bone(engine::HumanBone::RightHand) : nullptr)
        remoteAttackGrip->SetPose(rightHand->Position(), engine::Quaternion::Euler({0, Owner()->EulerAngles().y, 0}));
    return remoteAttackGrip;
}

void Spear::OnModelContact(const ColliderRef& other, const ColliderRef& weapon) {
    if (meleeWeaponController && IsHitWindowOpen() && IsHittable(other, targetMask, Owner())) OnTrigger(other, weapon);
}

void Spear::OnTrigger(const ColliderRef& other, const ColliderRef& weapon) {
    const Struck struck = Identify(other);
    Break(other, AwayFrom(Position(), other) * 0.5f);
    if (Burst(other, Position())) playRandomSound(nonHumanHitSounds);
    if (struck.IsCreature()) ApplyDamageToEnemy(struck.object, weapon);
    // A rider who is thrown off is treated as a victim of his own, besides the damage to the
    // vehicle.
    if (const auto rider = ThrowOffRider(struck.vehicle)) ApplyDamageToEnemy(rider->Sceneling(), weapon);
    if (struck.vehicle) ApplyDamageToVehicle(struck.object, weapon);
}

void Spear::ApplyDamageToEnemy(const SceneRef& victim, const ColliderRef& weapon) {
    // A full spear fails CanImpale, so further people take neither damage nor a place. The dead
    // can pass: they skip the damage but are impaled all the same.
    if (meleeWeaponController->IsTargetInTargetList(victim, weapon) || !spearWeapon->CanImpale(victim)) return;
    if (const auto health = victim->FindComponent<Health>(); health && !health->Dead()) ApplyDamage(health);
    spearWeapon->Impale(victim);
    playRandomSound(humanHitSounds);
}

}
