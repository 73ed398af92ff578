/*
 * Two powers that place a creature at the aimed point, wait for a timer and then strike once
 * around that point. In both, activation stores the point and shows the effect, the update runs
 * the strike when the timer is done, and deactivation stops the timer and hides the effect, so
 * ending early cancels the strike. The dragon sets people alight, kills and then flings; the golem
 * grades lift, throw and damage by distance. Both leave the search and the lifting to the base and
 * shape them through its virtual methods.
 */
#include "world/abilities/waves/CreatureAbilities.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/records/AttributeData.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/FxScripts.h"

ENGINE_DESCRIBE(App::AbilityDragon) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(fireBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(killRadius);
    ENGINE_FIELD(activationTime);
}

ENGINE_DESCRIBE(App::AbilityGolem) {
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(impactRadius);
    ENGINE_FIELD(activationTime);
    ENGINE_FIELD(replaceModelOnCollision);
}

namespace App {

using engine::Clamp01, engine::Quaternion, engine::Random, engine::Vector3;

void AbilityDragon::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    // The search includes inactive objects, which is needed because the strike model is hidden
    // again on the next line.
    replaceModelOnCollision = FindInChildren<Jx_Zfx4_ReplaceModelOnCollision>(true);
    replaceModelOnCollision->Sceneling()->SetActive(false);
    currentPosition = point;
    activationTimer.Run(activationTime);
    // Turned so that the dragon hovers beyond the point and faces the hero.
    Sceneling()->SetPose(point, Quaternion::Look((point - Owner()->Position()).Flat()));
    SetActiveSafe(effectBlueprint, true);
}

void AbilityDragon::OnUpdate(float) {
    if (activationTimer.Done()) {
        activationTimer.Stop();
        DragonCollision();
        replaceModelOnCollision->Sceneling()->SetActive(true);
    }
    // Done in each frame, since the burning bodies are flying while their fires are moved
    // separately.
    RefreshBurningFireObjectsPosition();
    PlayCastAnimation();
}

void AbilityDragon::OnDeactivated() {
    activationTimer.Stop();
    HideEffect(effectBlueprint);
    DestroyBurningFireObjects();
    AbilityWaveBase::OnDeactivated();
}

// The fires are attached before the kill and the lift, while the list is as the search left it.
// The dead are flung too, because the lift does not ask for health.
void AbilityDragon::DragonCollision() {
    if (!GetTargetsInRadius(currentPosition, impactRadius)) return;
    AddFireToAllHumanTargets();
    // The larger radius counts: with 5 and 10 metres everyone within 10 dies. Distance is taken to
    // the target's own position, so one whose collider merely reaches into the sphere may survive
    // and is only lifted and damaged.
    KillWithin(currentPosition, std::max(killRadius, impactRadius), DamageTypes::None);
    LiftTargets(true);
}

void AbilityDragon::AddFireToAllHumanTargets() {
    for (const auto& target : Targets()) {
        if (!IsHuman(*target) || !fireBlueprint) continue;
        // The entry keeps its own pointer to the target, so the fires do not depend on the base's
        // list.
        burningTargets.Add({fireBlueprint->Instantiate(Sceneling()), target}).fire->SetActive(true);
    }
}

void AbilityDragon::RefreshBurningFireObjectsPosition() {
    // A target without a rigidbody leaves its fire where it was.
    for (const auto& [fire, target] : burningTargets)
        if (fire && target->Rigidbody()) fire->SetPosition(target->Rigidbody()->WorldCenterOfMass());
}

void AbilityDragon::DestroyBurningFireObjects() {
    for (const auto& burning : burningTargets)
        if (burning.fire) burning.fire->Destroy();
    burningTargets.Clear();
}

float AbilityDragon::GetDamageMultiplier(GravityTarget& target) {
    // Both the damage at the lift and the damage at the first impact use this multiplier, so the
    // attribute raises both.
    return Raised(AbilityWaveBase::GetDamageMultiplier(target), AttributeType::DragonDamage);
}

float AbilityDragon::GetForceMultiplier(GravityTarget& target) {
    const float distance = DistanceTo(target, currentPosition);
    // With the default radii a body at 3 metres gets 0.01, one at 8 metres 0.5, and one whose
    // position lies beyond 10 metres 0.4.
    return distance <= killRadius ? 0.01f : distance <= impactRadius ? 0.5f : 0.4f;
}

Vector3 AbilityDragon::GetThrowDirection(GravityTarget& target) {
    // The upward part is added to an offset in metres before the length is set to 1, so near
    // targets fly more steeply: 0.5 up gives about 27 degrees at 1 metre but only 3 at 10.
    return ((target.Owner()->Position() - currentPosition).Flat() + Vector3::Up * Random::Range(0.25f, 0.5f)).Unit();
}

void AbilityGolem::OnInitialized() {
    AbilityWaveBase::OnInitialized();
    // Lets the search take bosses for people, so they are flung and damaged like them. It must
    // follow the base call, which overwrites the mask.
    allHumansDef = WhoIsMasks::MergeMasks({allHumansDef, WhoIs::Masks().Boss()});
}

float AbilityGolem::GetFinalRange() { return Raised(impactRadius, AttributeType::GolemRange); }

void AbilityGolem::OnActivated(Vector3 point) {
    Ability::OnActivated(point);
    activationTimer.Run(activationTime);
    currentPosition = point;
    // Kept for the efficiency, which is asked for several times per target during the lift.
    actualImpactRadius = GetFinalRange();
    Sceneling()->SetPosition(point);
    // The heading from the hero to the point, then turned by up to 65 degrees either way so that
    // the golem does not always rise at the same angle.
    const float heading = Quaternion::Look(point - Owner()->Position()).EulerAngles().y;
    effectBlueprint->SetLocalEulerAngles({0, heading + float(Random::Range(-65, 65)), 0});
    replaceModelOnCollision->Sceneling()->SetActive(false); // still shown from the last strike
    SetActiveSafe(effectBlueprint, true);
}

void AbilityGolem::OnUpdate(float) {
    if (activationTimer.Done()) {
        activationTimer.Stop();
        GolemCollisionInRadius();
        replaceModelOnCollision->Sceneling()->SetActive(true);
    }
    PlayCastAnimation();
}

void AbilityGolem::OnDeactivated() {
    activationTimer.Stop();
    HideEffect(effectBlueprint);
    AbilityWaveBase::OnDeactivated();
}

void AbilityGolem::GolemCollisionInRadius() {
    // The test narrows the search: a target whose collider reaches into the sphere but whose
    // position is not closer than `impactRadius` is found, yet neither lifted nor damaged.
    if (GetTargetsInRadius(currentPosition, GetFinalRange()))
        LiftTargets(false, [this](GravityTarget& target) { return CanLift(target); });
}

float AbilityGolem::GetEfficiency(const GravityTarget& target) const {
    // With a range of 10, a target at 4 metres gets 0.6. One without an owner is infinitely far
    // away and gets 0, and a range of zero is caught before the division.
    return actualImpactRadius > 0 ? Clamp01(1 - DistanceTo(target, effectBlueprint->Position()) / actualImpactRadius)
                                  : 0;
}

bool AbilityGolem::IsLivingHuman(const GravityTarget& target) {
    const auto health = HealthOf(target.Owner());
    return IsHuman(target) && health && !health->Dead();
}

Vector3 AbilityGolem::GetThrowDirection(GravityTarget& target) {
    const Vector3 outwards = (target.Owner()->Position() - effectBlueprint->Position()).Flat().Unit();
    // Longer than 1 on purpose of strength: at an efficiency of 0.6 a living person gets 1.8
    // upwards and anything else 1.2, both with 1 outwards.
    return outwards + Vector3::Up * (GetEfficiency(target) * (IsLivingHuman(target) ? 3 : 2));
}

void AbilityGolem::OnApplyDamage(GravityTarget& target) {
    // A share of the victim's own health replaces the base's formula. At 0.6, a person with 100
    // maximum health loses 60, and a vehicle with 300 loses 180 / 3 = 60.
    const float damage = GetEfficiency(target) * MaxHealthOf(target);
    if (IsHuman(target))
        Hurt(target.Owner(), damage, DamageTypes::Explosion);
    else
        Hurt(target.Owner(), damage / 3, DamageTypes::None);
}

void AbilityGolem::OnLiftHumanTarget(HumanGravityTarget& target, float deactivateAfter, bool reportsImpact) {
    AbilityWaveBase::OnLiftHumanTarget(target, deactivateAfter, reportsImpact);
    PlayStrikeSounds(target);
    // Follows the lift and its damage, and applies to people only; vehicles just get the sounds,
    // one frame later.
    Provoke(target.Owner(), AgentOwner(), DamageTypes::Ability);
}

void AbilityGolem::OnLiftVehicle(VehicleGravityTarget& target, float deactivateAfter, bool reportsImpact) {
    AbilityWaveBase::OnLiftVehicle(target, deactivateAfter, reportsImpact);
    PlayStrikeSounds(target);
}

}
