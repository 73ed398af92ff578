// What `BossAIController` does when the boss's animations and tails report.
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/effects/Line.h"
#include "engine/effects/Particles.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossAIController.h"
#include "world/ai/machines/bosses/BossSpawning.h"
#include "world/ai/machines/bosses/BossTargetManager.h"
#include "world/ai/machines/bosses/attacks/BossAbilityManager.h"
#include "world/ai/machines/bosses/attacks/BossBehaviours.h"
#include "world/ai/machines/bosses/attacks/BossTailController.h"
#include "world/ai/machines/bosses/attacks/BossTailsManager.h"
#include "world/ai/machines/bosses/hazards/BossAreaDamage.h"
#include "world/population/SmartPooler.h"
#include "world/weapons/ProjectileWeapon.h"

namespace App {

using engine::Ref, engine::Vector3;

// The player's object can be missing as well, so `Charge` tests the result before it turns the
// boss.
Ref<engine::Sceneling> BossAIController::TargetOrPlayer() const {
    return targetManager->HasTarget() ? targetManager->Target() : m_Boss->PlayerObject();
}

// --- Blows

void BossAIController::CopyAreaDamageSettings(const BossAreaDamage& source, BossAreaDamage& destination, float damage) {
    destination.HitDirection = source.HitDirection;
    destination.Force = source.Force;
    destination.IsAllowedDetectVegetation = source.IsAllowedDetectVegetation;
    destination.IsAllowedDetectFragmentablePart = source.IsAllowedDetectFragmentablePart;
    destination.HumanMassMod = source.HumanMassMod;
    destination.VehicleMassMod = source.VehicleMassMod;
    destination.BreakableObjMassMod = source.BreakableObjMassMod;
    destination.NPCDamageMultiplier = source.NPCDamageMultiplier;
    destination.VehicleDamageMultiplier = source.VehicleDamageMultiplier;
    destination.BreakableDamageMultiplier = source.BreakableDamageMultiplier;
    // The damage comes from the caller, because one set of area settings can serve hits of
    // different strength.
    destination.Damage = damage;
    // The radius follows the x scale of the destination's own object, not the source: an object
    // scaled to 2 along x gives a radius of 2.
    destination.Radius = destination.Sceneling()->Scale().x;
}

/// False when the hit deals no blow.
static bool ArmBlow(const HitType& hit, const Ref<BossAreaDamage>& point) {
    // The point keeps the settings of the blow before, so it has to be armed again ahead of each
    // new kind of hit.
    const auto settings = hit.AreaDamage();
    if (settings && point) BossAIController::CopyAreaDamageSettings(*settings, *point, hit.GetDamage());
    return settings && point;
}

void BossAIController::Attack(int id) {
    // Past this test `areaDamagePoint` is known to exist. A hit without area settings ends here,
    // with neither damage nor effect.
    if (!ArmBlow(attacks.Get(id)->hitType, areaDamagePoint)) return;
    // Taken before the hit, so nothing the hit sets off can shift the place of the effect.
    const Vector3 position = areaDamagePoint->Position();
    areaDamagePoint->HitNow(Sceneling());
    if (impactEffect) smartPooler->Pop(impactEffect, position + Vector3::Up, impactEffect->Root()->LocalRotation());
}

// --- Roar

void BossAIController::Roar(int) { m_Boss->PlayRoarSound(); }

void BossAIController::OnRoarExit() {
    // Both flags fall before the attack is asked for, since the blackboard reports an animation
    // that cannot be interrupted for as long as `IsRoaring` is set.
    isRoar = blackboard.IsRoaring = false;
    AttackPlayer();
}

// --- Magic

void BossAIController::OnCastingEnter() {
    isCasting = true;
    StartEffects(castingEffects);
    m_Boss->PlayMagicCastingSound();
}

void BossAIController::OnCastingDone() {
    // Pairs with `OnCastingEnter`: the casting effects run until this call stops them.
    isCasting = false;
    StopEffects(castingEffects);
}

void BossAIController::OnMagicEnter(int id) {
    // An unknown id, a missing player or a missing target manager is logged and leaves `isMagic`
    // as it was.
    if (!magics.GetOr(id, {}))
        return engine::Log::Error("Magic with id {0} is null, boss = {1}", id, Sceneling()->Name());
    if (!m_Boss->PlayerObject()) return engine::Log::Error("Player is null!");
    if (!targetManager) return engine::Log::Error("targetManager is null!");
    isMagic = true;
}

void BossAIController::OnMagicExit() {
    ResetSpecialAttackTimer();
    isMagic = false;
}

void BossAIController::Magic(int id) {
    constexpr float BlindAimDistance = 3, GroundClearance = 0.05f; // metres
    const BossMagicBehaviour& magic = *magics.Get(id);
    const auto& body = targetManager->TargetRigidbody;
    // The lead on a moving target: at 10 m/s and a multiplier of 0.5 the aim lies 5 m ahead of it.
    // Without prediction or a body the offset is zero.
    Vector3 offset =
        magic.PredictTargetPosition && body ? body->Velocity() * targetVelocityAimingMultiplier : Vector3();

    // Shots need the weapon and abilities need the manager. When the matching one is missing, only
    // the sound below is played.
    if (weapon && (magic.MagicType == MagicType::Projectiles || magic.MagicType == MagicType::AcidCannon)) {
        const auto target = targetManager->Target();
        // The muzzle has to turn before `Shoot`. With no target it faces a point straight ahead of
        // the boss, so the shot still goes forward.
        weapon->AttackPosition()->LookAt(target ? target->Position() + offset
                                                : Position() + Sceneling()->Forward() * BlindAimDistance);
        weapon->Shoot();
    } else if (abilityManager && magic.MagicType == MagicType::Ability) {
        using enum BossAbilityActivationPosition;
        // Each activation position other than `Self` starts from the target or the player.
        const auto place = magic.AbilityActivationPosition == Self ? selfAbilityPosition : TargetOrPlayer();
        // This replaces the lead instead of adding to it. The offset is relative to `place`: a
        // target at height 6 above a mesh at height 1 gives -5 + 0.05 = -4.95 upwards.
        if (place && magic.AbilityActivationPosition == ClosestNavmeshPoint)
            offset = FindClosestPointOnNavmesh(place->Position()) - place->Position() + Vector3::Up * GroundClearance;
        abilityManager->UseAbility(magic.AbilityId, place, magic.ParentAbilityToTarget, offset);
    }
    if (m_Boss) m_Boss->PlayMagicSound();
}

Vector3 BossAIController::FindClosestPointOnNavmesh(Vector3 position) const {
    const auto point = engine::Navigation::Nearest(position, 99999, Pursuit::HumanoidFilter());
    // When no mesh point is found, the spawn point's position serves, and failing that the boss's
    // own.
    return point ? point.position : bossSpawnPoint ? bossSpawnPoint->Position() : Position();
}

// --- Charge

void BossAIController::OnChargeEnter(int id) {
    isCharge = true;
    Charge(id);
    StartEffects(chargeEffects);
}

void BossAIController::Charge(int id) {
    const BossChargeBehaviuor& charge = *charges.Get(id);
    // The result is ignored, so the boss still dashes when there are no settings to copy.
    ArmBlow(charge.ChargeHitType, chargeAreaDamagePoint);
    // Velocity does not drive a kinematic body, so it is made dynamic before the velocity is set.
    // `OnChargeExit` turns this back.
    m_Boss->Rigidbody()->SetKinematic(false);
    // The boss is aimed once, at the start, and does not steer afterwards. Equal positions give no
    // direction to look in, so it then keeps its facing.
    if (const auto aim = TargetOrPlayer(); aim && aim->Position() != Position()) Sceneling()->LookAt(aim->Position());
    // Keeps the agent from moving the boss along its path while physics carries it.
    navMeshAgent->SetStopped(true);
    // Comes after `LookAt`, because `Forward` has to be the new facing. A force of 20 and a y
    // velocity of 5 give 20 m/s ahead plus 5 m/s up.
    m_Boss->Rigidbody()->SetVelocity(Sceneling()->Forward() * charge.ChargeVelocityForce +
                                     Vector3::Up * charge.ChargeYvelocity);
    m_Boss->PlayAttackSound();
}

// `Attack` strikes once a call, while a charge strikes again at each update, as its point travels
// with the boss.
void BossAIController::OnChargeUpdate() { chargeAreaDamagePoint->HitNow(Sceneling()); }

void BossAIController::OnContactEnter(const engine::Contact& contact) {
    // Touching the ground is normal during a charge and is ignored; contact with something on
    // another layer resets the timer.
    if (blackboard.IsCharging() && contact.object->Layer() != Layers::Ground) ResetSpecialAttackTimer();
}

void BossAIController::OnChargeExit() {
    // Undoes `OnChargeEnter` in order: physics lets go first, then the agent is placed on the
    // mesh, and only then may it move again.
    m_Boss->Rigidbody()->SetKinematic(true);
    navMeshAgent->Warp(FindClosestPointOnNavmesh(Position())); // it may have ended in the air or beside the mesh
    navMeshAgent->SetStopped(false);
    ResetSpecialAttackTimer();
    isCharge = false;
    StopEffects(chargeEffects);
}

// --- Tails

void BossAIController::OnTailAttackStart(const Ref<BossTailController>&, const Ref<engine::Sceneling>& victim) {
    // `SetTarget` filters the victim, so one that is null, dead or without health changes nothing.
    targetManager->SetTarget(victim);
}

void BossAIController::OnTailAttackEnter(int id) {
    if (!tailsManager) return;
    // Each tail strikes with its own point, so all are armed with the same blow. `ArmBlow` passes
    // over a tail that has no point.
    for (const auto& tail : tailsManager->Tails())
        ArmBlow(tailAttacks.Get(id)->SnapHitType, tail->IKTargetAreaDamage());
}

void BossAIController::OnTailAttackEating() {
    isAttack = true;
    animator->SetBool("Attack", true);
}

// --- Effects

void BossSpecialEffect::EnableEffect(bool isOn) const {
    if (particles) isOn ? particles->Play(false) : particles->Stop(false);
    if (trail) trail->SetEnabled(isOn);
}

BossAIController::Effects BossAIController::LoadEffects(const Ref<engine::Sceneling>& parent) {
    Effects effects;
    // An empty list makes starting and stopping these effects do nothing.
    if (!parent) return effects;
    engine::List<Ref<engine::Particles>> systems;
    engine::List<Ref<engine::Trail>> trails;
    parent->FindAllInChildren(systems);
    parent->FindAllInChildren(trails);
    // An object with both a particle system and a trail gets two entries, each with one half
    // empty, which is why `EnableEffect` tests both.
    for (const auto& system : systems) effects.Add({system->Sceneling(), system, {}});
    for (const auto& trail : trails) effects.Add({trail->Sceneling(), {}, trail});
    return effects;
}

void BossAIController::StartEffects(const Effects& effects) {
    for (const BossSpecialEffect& effect : effects) effect.EnableEffect(true);
}

void BossAIController::StopEffects(const Effects& effects) {
    for (const BossSpecialEffect& effect : effects) effect.EnableEffect(false);
}

}
