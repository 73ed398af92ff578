/*
 * Switching the ability on lifts whatever the camera beam finds, and switching it off throws that
 * body at a victim. The member `target` carries the state between the two: empty means nothing is
 * held, otherwise it points to one of two gravity targets that are made once and reused. The
 * physics step drives the body while it is held and goes on driving it in flight until the target
 * becomes inactive. `throwReadyTimer` separates a real throw from a forced stop, and the contact
 * callback, installed only at the throw, shares out the damage.
 */
#include "world/abilities/gravity/AbilityThrowObject.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/VirtualTarget.h"

ENGINE_DESCRIBE(App::AbilityThrowObject) {
    ENGINE_FIELD(layerMask);
    ENGINE_FIELD(humanImpactDamage);
    ENGINE_FIELD(vehicleImpactDamage);
    ENGINE_FIELD(vehicleLiftForceMultiplier);
    ENGINE_FIELD(humanLiftForceMultiplier);
    ENGINE_FIELD(vehicleThrowForceMultiplier);
    ENGINE_FIELD(humanThrowForceMultiplier);
    ENGINE_FIELD(throwReadyDuration);
    ENGINE_FIELD(targetSelectionRadius);
    ENGINE_FIELD(throwRadius);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(m_Effect);
}

namespace App {

using engine::Physics, engine::Ref, engine::Vector3;

constexpr float RiderLift = 1.5f, DrivableLift = 3; ///< lift multipliers for whatever has a vehicle hub
constexpr float ThrownFlightTime = 2;               ///< seconds until a thrown body is given back
constexpr float LandingSearchDepth = 50;            ///< metres

/// An animal can only be hit by what is thrown.
static bool CanLift(const Ref<engine::Sceneling>& object) {
    return object->FindComponent<HumanAgent>() || WhoIs::CompareSceneling(object, WhoIs::Masks().AllVehicles());
}

float AbilityThrowObject::GetEnergyConsumationModifier() {
    return Percentual(AttributeType::AntigravitationEnergyCost);
}

void AbilityThrowObject::OnInitialized() {
    Ability::OnInitialized();
    vehiclesAndHumans = WhoIsMasks::MergeMasks({WhoIs::Masks().AllHumans(), WhoIs::Masks().AllVehicles()});
    // Both targets are reused for every lift, since `SetOwner` resets them. `HitsPeople` has to be
    // set before the first lift, because the layers to report are read when activation installs
    // the contact watchers.
    humanTarget = std::make_shared<HumanGravityTarget>(sounds.HumanImpacts);
    vehicleTarget = std::make_shared<VehicleGravityTarget>(sounds.VehicleImpacts);
    humanTarget->HitsPeople = vehicleTarget->HitsPeople = true;
}

// Serves both the lift and the throw, and `target` decides which rules apply. With nothing held, a
// candidate must also pass `CanLift`; with a body in the air, whatever resolves to a person, a
// vehicle or a living ragdollable creature counts as a victim.
Ref<engine::Sceneling> AbilityThrowObject::GetTargetInDirection() {
    const engine::Ray aim = gameplayDirector->VirtualTarget()->Aim();
    const int count =
        Physics::CastSphere(hits, aim.origin, targetSelectionRadius, aim.direction, Settings()->MaxRange(),
                            {.layers = layerMask, .hitsTriggers = false, .without = Owner()});
    Ref<engine::Sceneling> nearest;
    float nearestDistance = Physics::Endless;
    // Only the first `count` entries belong to this cast; the rest of the buffer may hold hits
    // from earlier ones.
    for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) {
        WhoIsResult found = WhoIs::Resolve(hit.collider, vehiclesAndHumans);
        if (found.IsEmpty()) {
            // Second chance for those outside the first mask: they need a `Health` with something
            // left, so a dead body or one without health is passed over.
            found = WhoIs::Resolve(hit.collider, WhoIs::Masks().AllRagdollableHumans());
            const auto health = found.IsEmpty() ? nullptr : found.sceneling->FindComponent<Health>();
            if (!health || health->GetCurrentHealth() <= 0) continue;
        }
        if (!target && !CanLift(found.sceneling)) continue;
        // Measured from the hero to the object that was hit, not along the beam, so of two hits at
        // 4 m and 9 m the first wins even if the second lies closer to the line of sight.
        const float distance = Distance(hit.object->Position(), Owner()->Position());
        if (distance >= nearestDistance) continue;
        nearest = found.sceneling;
        nearestDistance = distance;
    }
    return nearest;
}

void AbilityThrowObject::OnActivated(Vector3 position) {
    Ability::OnActivated(position);
    TryLiftTarget();
}

// Chooses the kind of target and the strength of the lift. People are tested first, then vehicles
// with a hub, then other vehicles. The timer starts only if one of these branches was taken;
// without a find, `target` stays empty and the next physics step switches the ability off.
void AbilityThrowObject::TryLiftTarget() {
    const auto object = GetTargetInDirection();
    if (!object) return;
    if (WhoIs::CompareSceneling(object, WhoIs::Masks().AllRagdollableHumans())) {
        ApplyLiftForce(humanTarget, object, humanLiftForceMultiplier);
        target->PlayKillSound();
    } else if (!WhoIs::CompareSceneling(object, WhoIs::Masks().AllVehicles())) {
        return;
    } else if (object->FindComponent<VehicleComponents>()) {
        LiftVehicle(object);
    } else {
        ApplyLiftForce(vehicleTarget, object, vehicleLiftForceMultiplier);
    }
    throwReadyTimer.Run(throwReadyDuration);
}

// A rider is pulled from the saddle and lifted in place of the vehicle, which stays behind. Only
// when nobody was thrown off does the vehicle itself rise.
void AbilityThrowObject::LiftVehicle(const Ref<engine::Sceneling>& vehicle) {
    if (const auto rider = ThrowOffRider(vehicle->FindComponent<VehicleComponents>(), Owner())) {
        ApplyLiftForce(humanTarget, rider->Sceneling(), RiderLift);
        target->PlayKillSound();
    } else {
        ApplyLiftForce(vehicleTarget, vehicle, DrivableLift);
        target->PlayImpactSound();
    }
}

void AbilityThrowObject::ApplyLiftForce(const GravityTargetPtr& kind, const Ref<engine::Sceneling>& object,
                                        float multiplier) {
    target = kind;
    // The owner must be set before the lift: `SetOwner` clears the previous body, finds the new
    // one and its mass, and `Lift` does nothing without a body.
    target->SetOwner(object);
    target->Lift(multiplier);
}

void AbilityThrowObject::OnUpdate(float) {
    PlayCastAnimation();
    if (!m_Effect) return;
    // The effect sits at the centre of mass while the ability runs and a body exists. In flight
    // the ability is no longer running, so the effect stays hidden.
    const auto body = target && IsRunning() ? target->Rigidbody() : nullptr;
    if (body) m_Effect->SetPosition(body->Sceneling()->PointToWorld(body->CenterOfMass()));
    m_Effect->SetActive(bool(body));
}

void AbilityThrowObject::OnPhysicsStep(float step) {
    // With nothing held or in flight the ability ends itself. The branches below only clear
    // `target`, so the switch-off follows one step later.
    if (!target) return Deactivate();
    if (!target->IsActive())
        target.reset();
    else if (AgentExtensions::IsRagdolled(AgentOwner()))
        std::exchange(target, {})->Deactivate();
    else
        target->Update(step);
}

/// The object stays active: its physics step ticks the thrown body.
void AbilityThrowObject::OnDeactivated() {
    if (m_Effect) m_Effect->SetActive(false);
    if (target && !throwReadyTimer.Done()) std::exchange(target, {})->Deactivate(); // forced off before it could throw
    TryThrowTarget();
}

void AbilityThrowObject::TryThrowTarget() {
    // After a forced stop `target` is already empty, so this returns at once and nothing is
    // thrown.
    if (!target || !target->Rigidbody() || !throwReadyTimer.Done()) return;
    const Vector3 from = target->Rigidbody()->Position();
    // The aimed victim is used only if it is not the held body itself and lies within the
    // ability's radius of it. Otherwise the search moves to the ground below the held body.
    Ref<engine::Sceneling> victim = GetTargetInDirection();
    if (!victim || victim == target->Owner() || Distance(victim->Position(), from) > Settings()->Radius())
        victim = GetClosestTarget(target->HoldRigidbody()->Position());
    // Aims one metre above the victim's position instead of at its base. Without a victim the body
    // is slammed straight down.
    const Vector3 direction = victim ? (victim->Position() + Vector3::Up - from).Unit() : Vector3::Down;
    // `Fall` comes first: it ends the hover, which gives a person back the normal drag, and starts
    // the two-second limit. The push then acts on a freely falling body; a person thrown at
    // multiplier 4 gains about 4 × 9.81 = 39 m/s.
    target->Fall(ThrownFlightTime);
    target->Throw(direction, target == humanTarget ? humanThrowForceMultiplier : vehicleThrowForceMultiplier);
    m_ImpactTime.reset();
    // Installed only now, so that bumps during the lift or hover hurt nobody. The impact time is
    // cleared beforehand, or the first contact of this throw would count as a late one.
    target->CollisionHit = {this, &AbilityThrowObject::OnCollisionHit};
    target->PlaySound(GetRandomElement(sounds.Throws));
    throwReadyTimer.Stop();
}

Ref<engine::Sceneling> AbilityThrowObject::GetClosestTarget(Vector3 position) {
    const engine::RayHit ground =
        Physics::CastRay(position, Vector3::Down, LandingSearchDepth,
                         {.layers = LayerMasks::Of({Layers::Climbable, Layers::Ground}), .hitsTriggers = false});
    // No ground within the search depth means no victim, and the caller throws downwards.
    if (!ground) return {};
    const int count = Physics::FindInSphere(hitColliders, ground.point, throwRadius,
                                            {.layers = layerMask, .hitsTriggers = false, .without = target->Owner()});
    Ref<engine::Sceneling> best;
    float bestDistance = Physics::Endless;
    for (const auto& collider : std::span(hitColliders).first(size_t(count))) {
        const WhoIsResult found = WhoIs::Resolve(collider, vehiclesAndHumans);
        const float distance = Distance(collider->Sceneling()->Position(), ground.point);
        // The hero is skipped here because the query leaves out only the thrown body. The distance
        // runs from the landing point to the collider's own object, and that object is returned,
        // so the throw aims at the part that was found.
        if (found.IsEmpty() || found.sceneling == Owner() || distance > bestDistance) continue;
        best = collider->Sceneling();
        bestDistance = distance;
    }
    return best;
}

/// Contacts of one step are one impact: the ground may be reported before the victim.
void AbilityThrowObject::OnCollisionHit(GravityTarget& thrown, const engine::Contact& collision) {
    const double now = engine::Time::PhysicsNow();
    // The first contact of a throw, whatever it touches, hurts the thrown body once. With a share
    // of 0.5, a person with 200 maximum health loses 100.
    if (!m_ImpactTime) {
        m_ImpactTime = now;
        thrown.PlayImpactSound();
        thrown.PlayKillSound();
        ApplyShareOfHealth(thrown.Owner(), thrown.Is<HumanGravityTarget>() ? humanImpactDamage : vehicleImpactDamage,
                           Owner());
    }
    const WhoIsResult vehicle = WhoIs::ResolveCollision(collision, WhoIs::Masks().AllVehicles()),
                      human = WhoIs::ResolveCollision(collision, WhoIs::Masks().AllHumans());
    // Example: at time 10.00 the ground is reported first, so the thrown body is hurt and the
    // callback stays. A person reported at 10.00 as well is still hurt, and the callback is
    // removed. Had the person come at 10.02, the contact would be late: the callback goes and
    // nobody is hurt.
    const bool isLate = m_ImpactTime != now;
    if (isLate || !vehicle.IsEmpty() || !human.IsEmpty()) thrown.CollisionHit = {};
    if (isLate) return;
    if (!vehicle.IsEmpty())
        ApplyShareOfHealth(vehicle.sceneling, vehicleImpactDamage, Owner());
    else if (!human.IsEmpty())
        ApplyShareOfHealth(human.sceneling, humanImpactDamage, Owner());
}

}
