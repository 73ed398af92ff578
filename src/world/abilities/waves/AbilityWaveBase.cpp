/*
 * Finds the people and vehicles in a sphere, lifts and throws them, and hurts them at the lift, at
 * their first impact, or both. A derived power fills the target list through a search or single
 * contacts, then calls for the lift, which asks its virtual methods for force, direction and
 * damage. People are handled at once and vehicles one frame later, so whatever those methods read
 * must still hold in the next frame. The list is shared by all these steps and is emptied by each
 * new search and when the power ends.
 */
#include "world/abilities/waves/AbilityWaveBase.h"

#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/IReset.h"
#include "world/vehicles/damage/CrumpleMesh.h"

ENGINE_DESCRIBE(App::AbilityWaveBase) {
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(humanDamageMultiplier);
    ENGINE_FIELD(vehicleDamageMultiplier);
}

namespace App {

using engine::Collider, engine::Contact, engine::NextFrame, engine::Physics, engine::Random, engine::Ref,
    engine::Runlet, engine::Vector3;

void AbilityWaveBase::OnInitialized() {
    Ability::OnInitialized();
    // Assigned here, so a derived power that wants to widen the mask must do so after calling this
    // method.
    allHumansDef = AllHumansMask();
    gravityTargetManager.Initialize(Owner(), sounds.HumanImpacts, sounds.VehicleImpacts);
}

void AbilityWaveBase::OnDeactivated() {
    ClearTargets();
    Ability::OnDeactivated();
}

void AbilityWaveBase::OnPhysicsStep(float step) {
    // An update may shrink the list, so the loop runs backwards and checks the index against the
    // current count before each access.
    for (int i = Targets().Count(); i-- > 0;)
        if (const GravityTargetPtr target = i < Targets().Count() ? Targets()[i] : nullptr;
            target && target->IsActive())
            target->Update(step);
}

float AbilityWaveBase::DistanceTo(const GravityTarget& target, Vector3 point) {
    return target.Owner() ? Distance(target.Owner()->Position(), point) : std::numeric_limits<float>::infinity();
}

Vector3 AbilityWaveBase::DirectionFrom(Vector3 point, const GravityTarget& target) {
    return target.Owner() ? (target.Owner()->Position() - point).Unit() : Vector3::Zero;
}

float AbilityWaveBase::MaxHealthOf(const GravityTarget& target) {
    const auto health = HealthOf(target.Owner());
    return health ? health->MaxHealth() : 0;
}

float AbilityWaveBase::GetDamageMultiplier(GravityTarget& target) {
    return IsHuman(target) ? humanDamageMultiplier : vehicleDamageMultiplier;
}

Vector3 AbilityWaveBase::GetThrowDirection(GravityTarget& target) { return DirectionFrom(Owner()->Position(), target); }

bool AbilityWaveBase::GetTargetsInRadius(Vector3 position, float radius, VehicleTypes notKickOffVehicleTypes) {
    ClearTargets();
    // The buffer has room for 64 colliders, and a body with several colliders can take up several
    // of them.
    const int count = Physics::FindInSphere(colliders, position, radius, {.layers = targetMask, .hitsTriggers = false});
    WhoIs::UsedTransforms animals;
    for (int i = 0; i < count; ++i) {
        TryAddHumanOrVehicle(colliders[i], notKickOffVehicleTypes);
        // Tested again after the add; a collider that is gone by now is not looked up as an
        // animal.
        if (!colliders[i]) continue;
        const WhoIsResult animal = WhoIs::Resolve(colliders[i], WhoIs::Entities().Animal, &animals);
        if (!animal.IsEmpty()) Hurt(animal.sceneling, GetFinalDamage(), GetDamageType());
    }
    // Animals do not count: a sphere with nothing but animals hurts them and still returns false,
    // so callers skip their lift.
    return !Targets().IsEmpty();
}

void AbilityWaveBase::TryAddHumanOrVehicle(const Ref<Collider>& other, VehicleTypes notKickOffVehicleTypes) {
    if (other)
        gravityTargetManager.TryAddHumanOrVehicle(other, allHumansDef, nullptr, true, true, notKickOffVehicleTypes,
                                                  false);
}

template <class Kind, class Lift>
void AbilityWaveBase::ForEachIdle(const CanLiftTest& canLift, Lift lift) {
    const GravityTargetList targets = Targets(); // damage may change the list
    for (int i = targets.Count(); i-- > 0;) {
        Kind* target = targets[i]->As<Kind>();
        // The cast yields null for the other kind of target. Skipping active ones lets a power
        // call this repeatedly on a growing list without restarting a flight.
        if (target && target->Owner() && !target->IsActive() && (!canLift || canLift(*target)))
            lift(*target, Random::Range(3.0f, 7.0f));
    }
}

void AbilityWaveBase::LiftTargets(bool reportsImpact, CanLiftTest canLift) {
    ForEachIdle<HumanGravityTarget>(
        canLift, [&](auto& human, float seconds) { OnLiftHumanTarget(human, seconds, reportsImpact); });
    // Runs apart from the power, so ending the power does not cancel it. The test is moved only
    // now, after the humans have been checked with it.
    engine::Runlets::StartPersistent(LiftVehiclesNextFrame(this, reportsImpact, std::move(canLift)));
}

// The parameters are taken by value because they must survive the wait; references to the caller's
// variables would dangle by the next frame. The target list, in contrast, is read after the wait,
// as it stands then.
Runlet AbilityWaveBase::LiftVehiclesNextFrame(Ref<AbilityWaveBase> power, bool reportsImpact, CanLiftTest canLift) {
    co_await NextFrame();
    if (!power || !power->Owner()) co_return;
    power->ForEachIdle<VehicleGravityTarget>(
        canLift, [&](auto& vehicle, float seconds) { power->OnLiftVehicle(vehicle, seconds, reportsImpact); });
}

// The virtual methods are asked before any lift damage is dealt, so a power that treats the living
// and the dead differently sees the state before the blow.
void AbilityWaveBase::Fling(GravityTarget& target, float deactivateAfter) {
    target.Lift(GetLiftForce(target));
    target.Throw(GetThrowDirection(target), GetForceMultiplier(target));
    target.Fall(deactivateAfter);
}

// Damage comes first and may cost the target its owner, hence the second check before the impact
// handler is attached.
void AbilityWaveBase::FinishLift(GravityTarget& target, bool reportsImpact) {
    if (IsApplyDamage(target)) OnApplyDamage(target);
    if (!reportsImpact || !target.Owner()) return;
    target.CollisionHit = {this, [this](GravityTarget& hit, const Contact&) {
                               hit.CollisionHit = {};
                               OnCollisionHit(hit);
                           }};
}

void AbilityWaveBase::OnLiftHumanTarget(HumanGravityTarget& target, float deactivateAfter, bool reportsImpact) {
    Fling(target, deactivateAfter);
    // The same 3 to 7 seconds that limit the fall also decide when the person gets up.
    target.SetAutoStandUp(deactivateAfter);
    FinishLift(target, reportsImpact);
}

void AbilityWaveBase::OnLiftVehicle(VehicleGravityTarget& target, float deactivateAfter, bool reportsImpact) {
    Fling(target, deactivateAfter);
    FinishLift(target, reportsImpact);
}

void AbilityWaveBase::OnApplyDamage(GravityTarget& target) {
    Hurt(target.Owner(), GetFinalDamage() * GetDamageMultiplier(target), GetDamageType());
}

void AbilityWaveBase::OnCollisionHit(GravityTarget& target) {
    HurtByImpact(target, MaxHealthOf(target) * GetDamageMultiplier(target), DamageTypes::None);
}

void AbilityWaveBase::HurtByImpact(GravityTarget& target, float damage, DamageTypes type) {
    Hurt(target.Owner(), damage, type);
    target.PlayImpactSound();
    target.PlayKillSound();
}

void AbilityWaveBase::Kill(GravityTarget& target, DamageTypes type, Murder murder) {
    // Detached first, so that a body already lifted does not pay for its landing as well.
    target.CollisionHit = {};
    const auto health = HealthOf(target.Owner());
    if (!health) return;
    const bool wasAlive = !health->Dead();
    Hurt(target.Owner(), health->MaxHealth(), type);
    PlayStrikeSounds(target);
    // A crime needs a victim who was alive before the blow and is dead after it; striking a corpse
    // reports nothing. The health is tested again because the blow may have removed it.
    if (murder == Murder::Unreported || !wasAlive || !health || !health->Dead()) return;
    if (const auto crimeManager = gameplayDirector->GetManager<CrimeManager>())
        crimeManager->MarkCrime(CrimeType::KillPerson, 0);
}

void AbilityWaveBase::KillWithin(Vector3 centre, float radius, DamageTypes type, Murder murder) {
    // Works on a copy, since a kill may change the list. A target without an owner is infinitely
    // far away and is therefore passed over.
    for (const auto& target : GravityTargetList(Targets()))
        if (DistanceTo(*target, centre) <= radius) Kill(*target, type, murder);
}

void AbilityWaveBase::DentVehicle(GravityTarget& target) {
    if (!target.Is<VehicleGravityTarget>()) return;
    // The chance is drawn for each part on its own, so a vehicle may come away with no dents or
    // with all its parts dented.
    for (const auto& part : GetComponentsInChildrenSafe<CrumpleMesh>(target.Owner()))
        if (Random::Value() < 0.5f) Dent(part, -AwayFrom(Owner()->Position(), part));
}

void AbilityWaveBase::PlayStrikeSounds(GravityTarget& target) {
    // `as_const` gives both pointers the same type, without which the braced list would not
    // compile.
    for (const AbilityClips* clips : {&std::as_const(target).ImpactSounds, &target.KillSounds()})
        if (!clips->IsEmpty()) PlaySound(CollectionExtensions::GetRandomElement(*clips));
}

void AbilityWaveBase::HideEffect(const Ref<engine::Sceneling>& effect) {
    ResetEffect(effect);
    SetActiveSafe(effect, false);
}

}
