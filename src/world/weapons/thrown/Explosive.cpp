/*
 * Runs a mine that arms itself after a delay, and a trap built on top of it. OnFrame drives
 * UpdateTime, which arms the mine and measures the distance to the nearest target at intervals,
 * while collision and trigger events go through Touch. Both ways lead to the virtual Explode,
 * where the mine blasts everything within its radius and the trap clamps a single victim. The flag
 * isExploded closes both ways until ResetStates opens them for the next use. The owner is needed
 * throughout: the targeting manager is reached through him, and damage is dealt in his name.
 */
#include "world/weapons/thrown/Explosive.h"
#include "engine/animation/Animator.h"
#include "engine/core/Payload.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/gravity/GravityTarget.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/TargetingManager.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/LimbController.h"
#include "world/hits/Hits.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::Explosive) {
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(damage);
    ENGINE_FIELD(unbreakedObject);
    ENGINE_FIELD(explosionObject);
    ENGINE_FIELD(activatedByTouch);
    ENGINE_FIELD(activatedByDistance);
    ENGINE_FIELD(activationTime);
    ENGINE_FIELD(lifeTime);
    ENGINE_FIELD(activationClip);
    ENGINE_FIELD(collisionClip);
    ENGINE_FIELD(explosionClip);
    ENGINE_FIELD(distanceClip);
    ENGINE_FIELD(explosionMovementDetection);
    ENGINE_FIELD(explosionRadius);
    ENGINE_FIELD(explosionForce);
    ENGINE_FIELD(proximityCheckInterval);
    ENGINE_FIELD(sounds);
}

ENGINE_DESCRIBE(App::BearTrap) {
    ENGINE_FIELD(animator);
    ENGINE_FIELD(deformationClip);
    ENGINE_FIELD(upMultiplier);
    ENGINE_FIELD(multiplier);
}

namespace App {

using engine::Body, engine::Ref, engine::Time, engine::Vector3;

// The mine

void Explosive::OnObjectCreated() { audioSource = FindComponent<engine::AudioSource>(); }

void Explosive::OnObjectEnabled() {
    activationTimer.Run(activationTime);
    distanceTimer.Run(proximityCheckInterval);
    // Only a pool acts on it: one in a shop or on the street stays.
    Sceneling()->FindOrAdd<Poolable>()->UpdatePushTime(lifeTime);
}

// Takes back what Explode changed on the body and the two visible objects. Setting lastDistance to
// its largest value keeps the first measurement of the next use from looking like a retreat.
void Explosive::ResetStates() {
    unbreakedObject->SetActive(true);
    explosionObject->SetActive(false);
    FindComponent<Body>()->SetKinematic(false);
    FindComponent<Body>()->SetCollides(true);
    isExploded = isActivated = false;
    nearestTarget = {};
    lastDistance = NoTargetDistance;
}

// A preview neither falls nor acts: the body is kinematic, and OnFrame and Touch return early.
void Explosive::SetPreviewMode(bool isPreview) {
    isPreviewMode = isPreview;
    FindComponent<Body>()->SetKinematic(isPreview);
}

void Explosive::Play(const engine::Held<engine::AudioClip>& clip) const { PlayOneShotSafe(audioSource, clip); }
Ref<engine::Sceneling> Explosive::OwnerObject() const { return owner ? owner->Sceneling() : nullptr; }

Ref<engine::Sceneling> Explosive::GetNearestTarget_Internal() const {
    const auto targeting = owner ? owner->GameplayDirector()->GetManager<TargetingManager>() : nullptr;
    const auto health = targeting ? targeting->GetNearest(Sceneling()->Position()) : nullptr;
    return health ? health->Sceneling() : nullptr;
}

void Explosive::OnFrame(float) {
    if (!isPreviewMode && !isExploded) UpdateTime();
}

void Explosive::UpdateTime() {
    if (activationTimer.Done()) {
        // Stopped so that arming and its sound happen once per use.
        activationTimer.Stop();
        isActivated = true;
        Play(activationClip);
    }
    if (!isActivated || !activatedByDistance || !distanceTimer.Done()) return;
    const auto target = GetNearestTarget_Internal();
    // No target counts as 100 metres, so a target that appears later reads as an approach and not
    // as a retreat.
    const float currentDistance = target ? (target->Position() - Sceneling()->Position()).Length() : NoTargetDistance;
    // Somebody who stands still sways by a hair, and so does a mine that settles.
    constexpr float Tolerance = 0.005f; // metres
    // Blows up when the target moves away while still near. With the default of 3 metres, a step
    // from 2.50 to 2.60 sets it off, one from 2.60 to 2.50 only updates lastDistance, and one from
    // 4.0 to 4.1 is too far out to count.
    if (currentDistance > lastDistance + Tolerance && currentDistance < explosionMovementDetection) {
        nearestTarget = target;
        Explode({}, nullptr);
    } else {
        lastDistance = currentDistance;
        distanceTimer.Run(proximityCheckInterval);
    }
    // The beeps quicken as the target nears: with a radius of 10 they are at least 1 second apart
    // at 5 metres and 0.4 seconds at 2. This is reached only when distanceTimer is done, so the
    // check interval limits them as well.
    if (currentDistance < explosionRadius &&
        Time::PhysicsNow() > lastDistanceTimeSound + 2 * currentDistance / explosionRadius) {
        lastDistanceTimeSound = Time::PhysicsNow();
        Play(distanceClip);
    }
}

void Explosive::OnContactEnter(const engine::Contact& collision) { Touch(collision.collider, &collision); }

void Explosive::Touch(const Ref<engine::Collider>& collider, const engine::Contact* collision) {
    if (!activatedByTouch || isPreviewMode || isExploded || !collider) return;
    const int layer = collider->Sceneling()->Layer();
    // Comes before the test for isActivated, so a mine that is not armed yet still makes its
    // landing sound.
    if (layer == Layers::Ground && audioSource && !audioSource->IsPlaying()) Play(collisionClip);
    if (!isActivated || IsSensor(collider) || !targetMask.Has(layer)) return;
    // Something on a target layer but without Health does not set it off.
    if (const auto health = collider->FindInParents<Health>()) {
        nearestTarget = health->Sceneling();
        Explode(collider, collision);
    }
}

void Explosive::Explode(const Ref<engine::Collider>&, const engine::Contact*) {
    // Several contacts can arrive before the object is gone; the exchange lets only the first one
    // through.
    if (std::exchange(isExploded, true)) return;
    ReturnOrDestroy(Sceneling(), 3);
    if (!nearestTarget) RefreshNearestTarget();
    Play(explosionClip);

    const Vector3 center = Sceneling()->Position();
    WhoIs::UsedTransforms usedTransforms;
    engine::List<Ref<Health>> damagedHealth;
    engine::List<Ref<engine::Collider>> hitColliders(512);
    for (const auto& collider : hitColliders.Span().first(
             engine::Physics::FindInSphere(hitColliders, center, explosionRadius, {.layers = targetMask}))) {
        if (!collider) continue;
        const WhoIsResult whoIs = WhoIs::Resolve(collider, WhoIs::Masks().BulletImpactResolving(), &usedTransforms);
        // One victim can own many colliders. AddUnique sees to it that each Health is thrown and
        // hurt once, while Blast below still runs for each collider.
        if (const auto health = whoIs.IsEmpty() ? nullptr : whoIs.transform->FindInParents<Health>();
            health && damagedHealth.AddUnique(health)) {
            ThrowAway(health);
            Hurt(health);
        }
        Blast(collider, center, explosionForce, explosionRadius);
    }
    // The owner is hurt by the same fall-off, even if targetMask leaves out his layer.
    if (owner) Hurt(owner->Health());

    // What is left of it stays where it is, upright and out of everybody's way.
    FindComponent<Body>()->SetKinematic(true);
    FindComponent<Body>()->SetCollides(false);
    unbreakedObject->SetActive(false);
    explosionObject->SetRotation({});
    explosionObject->SetActive(true);
}

void Explosive::ThrowAway(const Ref<Health>& health) const {
    const auto victim = health->Sceneling();
    if (const auto ragdoll = victim->FindComponent<RagdollHelper>()) ragdoll->SetRagdolled(true);
    const auto vehicle = victim->FindComponent<VehicleComponents>();
    ThrowOutDriver(vehicle);
    // Vehicles are lifted and thrown, and so are humans who are not bosses. Everybody else gets no
    // further than the ragdoll above.
    if (!vehicle && (!victim->FindComponent<HumanAgent>() || health->IsBoss)) return;
    const auto target = GravityTarget::Create(vehicle ? TargetType::Vehicle : TargetType::Human, victim, sounds);
    // A short lift and one push straight away from the mine; the gravity target serves only for
    // this and is let go at once.
    target->Lift(0.5f);
    target->Throw((victim->Position() - Sceneling()->Position()).Unit() * 2, 0.5f);
    target->Deactivate();
    if (!vehicle) KnockDown(victim, 3);
}

void Explosive::Hurt(const Ref<Health>& health) const {
    if (!health) return;
    // A long vehicle may reach into the blast with its origin outside.
    const float share = 1 - (health->Sceneling()->Position() - Sceneling()->Position()).Length() / explosionRadius;
    // Damage falls off in a straight line: with 60 damage and a radius of 10 it is 60 at the
    // centre, 36 at 4 metres and nothing from 10 metres on. A negative share must not reach
    // ApplyDamage.
    if (share > 0) health->ApplyDamage(damage * share, DamageTypes::Explosion, OwnerObject(), {}, 0);
}

// The trap

void BearTrap::SetThrower(const Ref<engine::Sceneling>& thrower) {
    SetOwner(thrower ? thrower->FindComponent<Agent>() : nullptr);
}

void BearTrap::ResetStates() {
    Explosive::ResetStates();
    // The last victim must be let go before the trap is used again, or the hold from Catch would
    // go on.
    m_Victim.Release();
    SetShut(false);
}

// These settings change together. A shut trap has to stay with what it is stuck to, so physics no
// longer moves it and its colliders are off; opening it reverses all of that.
void BearTrap::SetShut(bool isShut) {
    FindComponent<Body>()->SetKinematic(isShut);
    FindComponent<Body>()->SetInterpolated(!isShut);
    EnableColliders(!isShut);
    animator->SetBool("Activated", isShut);
}

void BearTrap::EnableColliders(bool isEnabled) {
    engine::List<Ref<engine::Collider>> colliders;
    Sceneling()->FindAll(colliders);
    for (const auto& collider : colliders) collider->SetEnabled(isEnabled);
}

void BearTrap::UpdateTime() {
    // Until Initialize has been called the trap neither arms nor hops.
    if (!isInitialized) return;
    Explosive::UpdateTime();
    const auto trap = Sceneling();
    // Once it lies still, slower than 0.00001 metres a second, and tilts by more than about 2.6
    // degrees, it is set upright with its heading kept.
    if (FindComponent<Body>()->Velocity().LengthSquared() < 1e-10f && trap->Up().y < 0.999f)
        trap->SetEulerAngles({0, trap->EulerAngles().y, 0});
    if (!IsActivated() || Time::PhysicsNow() <= blockedFor) return;
    // Hops at the target picked on an earlier turn, but towards where that target is now. A new
    // one is picked afterwards, so the first turn after arming usually only chooses.
    if (const auto target = GetNearestTarget(); target && target->IsActive())
        Hop(target->Position() - trap->Position());
    RefreshNearestTarget();
    blockedFor = Time::PhysicsNow() + engine::Random::Range(1.5f, 3.0f);
}

void BearTrap::Hop(Vector3 toTargetVector) {
    if (toTargetVector.Length() >= 5 * explosionRadius) return;
    // A target straight above or below leaves no horizontal direction to face.
    if (toTargetVector.Flat() != Vector3::Zero) Sceneling()->SetForward(toTargetVector.Flat());
    // The strength does not depend on the distance. With the defaults, a target on level ground
    // gives 14 newton seconds forward and 7 upward.
    FindComponent<Body>()->AddForce((toTargetVector.Unit() + Vector3::Up * upMultiplier) * multiplier,
                                    engine::Push::Impulse);
}

void BearTrap::Explode(const Ref<engine::Collider>& collider, const engine::Contact* collision) {
    // A retreating target makes the base class call this without a collider. The trap ignores
    // that: only a touch shuts it.
    if (!isInitialized || !collider) return;
    if (collision && !collision->points.empty()) {
        const Vector3 point = collision->points[0].point;
        if (Dent(collider, (point - Sceneling()->Position()).Unit(), point)) Play(deformationClip);
    }
    auto victim = collider->FindInParents<Health>();
    if (!victim) return;
    // The base Explode is not called here, so the flag has to be set by hand to stop further
    // touches and updates.
    SetExploded();
    SetShut(true);
    StickTo(Sceneling(), collider->Sceneling());
    Play(explosionClip);

    const auto vehicle = victim->FindInParents<VehicleComponents>();
    // On a vehicle with a living rider, the rider is thrown off and takes the vehicle's place as
    // the victim.
    const auto rider = ThrowOffRider(vehicle);
    const bool hasRider = rider && rider->IsAlive();
    if (hasRider) victim = rider->Health();
    // With a person caught, the trap moves onto the collider that was touched and shows its second
    // object. On a vehicle without a living rider it stays where it struck.
    if (hasRider || !vehicle) {
        Sceneling()->SetPosition(collider->Sceneling()->Position());
        explosionObject->SetActive(true);
    }
    ReturnOrDestroy(Sceneling(), hasRider || !vehicle ? 10 : 1.5f);
    Catch(victim);
}

void BearTrap::Catch(const Ref<Health>& victim) {
    m_Victim = BodyHold(victim->Sceneling());
    // Keeps the body from being despawned while the trap holds it; ResetStates releases the hold.
    m_Victim.BlockDespawn();
    if (const auto limbs = victim->FindComponent<LimbController>()) limbs->TryDoLongScream(false);
    if (!victim->Dead()) KnockDown(victim->Sceneling(), 12);
    // Full damage, without the mine's fall-off by distance.
    victim->ApplyDamage(damage, DamageTypes::Punch, OwnerObject(), {}, 0);
}

}
