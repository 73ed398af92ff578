/*
 * Draws people, vehicles and loose bodies towards a point for some seconds, then hurls them
 * outwards and lets them go. OnActivated gathers the first targets and starts the runlet Blast,
 * which keeps the time. Until Blast sets explosionSequence, each physics step gathers again and
 * pulls whatever the target manager holds. After that the targets are only ticked while they fly,
 * until Blast clears them, gets the survivors back on their feet and destroys the grenade.
 */
#include "world/weapons/thrown/GravityGrenade.h"
#include "engine/audio/AudioSource.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::GravityGrenade) {
    ENGINE_FIELD(iniSound);
    ENGINE_FIELD(explosionSound);
    ENGINE_FIELD(sounds);
    ENGINE_FIELD(targetMask);
    ENGINE_FIELD(effectBlueprint);
    ENGINE_FIELD(grenadeTransform);
    ENGINE_FIELD(humanForceMultiplier);
    ENGINE_FIELD(vehicleForceMultiplier);
    ENGINE_FIELD(impulseRadius);
}

namespace App {

using engine::Quaternion, engine::Random, engine::Ref, engine::Vector3;

namespace {

constexpr float PullSeconds = 4, FallSeconds = 2.5f;

bool IsOnEnemyLayer(const GravityTarget& target) { return target.Owner()->Layer() == Layers::Enemy; }

/// A ragdoll lies away from its object's origin.
Vector3 PlaceOf(const GravityTarget& target) {
    return target.Rigidbody() ? target.Rigidbody()->Position() : target.Owner()->Position();
}

}

void GravityGrenade::OnInitialize() {
    Grenade::OnInitialize();
    gravityTargetManager.Initialize(Owner(), sounds.HumanImpacts, sounds.VehicleImpacts);
}

// Targets are dropped here too, so that none stays in the grenade's grip if it is disabled before
// Blast has finished.
void GravityGrenade::OnObjectDisabled() {
    isActivated = false;
    gravityTargetManager.ClearTargets();
}

void GravityGrenade::OnActivated(Vector3 position) {
    gravityTargetManager.ClearTargets();
    isActivated = true;
    explosionSequence = false;
    // Pull and fall take 6.5 seconds; the extra second keeps the grenade alive until Blast
    // destroys it.
    ExtendLife(PullSeconds + FallSeconds + 1);
    StartRunlet(Blast());
    Sceneling()->SetPose(position, {});
    if (effectBlueprint) SpawnTimed(effectBlueprint, position, effectBlueprint->Root()->LocalRotation(), 0);
    // The only call that may fell things; the repeated calls from OnFixedUpdate pass false.
    GetTargetsInRadius(Center(), impulseRadius, true);
    for (const auto& target : gravityTargetManager.Targets) {
        Scream(target->Owner());
    }
}

// Sorts what it finds into vehicles, humans and loose bodies, in that order. The result says
// whether the manager holds any targets at all, including those from earlier calls, and not
// whether this call found new ones.
bool GravityGrenade::GetTargetsInRadius(Vector3 position, float radius, bool allowDestroyForce) {
    const int count = engine::Physics::FindInSphere(
        colliders, position, radius, {.layers = targetMask, .hitsTriggers = false, .without = Sceneling()});
    for (const auto& collider : std::span(colliders).first(count)) {
        if (!collider) continue;
        if (const auto vehicle = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()).sceneling) {
            // A rider becomes a target of his own, apart from the vehicle.
            if (const auto rider = ThrowOffRider(vehicle->FindComponent<VehicleComponents>(), Owner()))
                AddHumanTarget(rider->Sceneling());
            gravityTargetManager.AddVehicleTarget(vehicle);
        } else if (const auto human = WhoIs::Resolve(collider, AllHumansMask()).sceneling) {
            AddHumanTarget(human);
        } else if (!collider->FindInParents<Agent>()) {
            if (allowDestroyForce) Fell(collider, AwayFrom(position, collider));
            // Fell may have removed the collider, hence the second test. A loose body is handled
            // as a vehicle target.
            if (collider && collider->FindComponent<engine::Body>())
                gravityTargetManager.AddVehicleTarget(collider->Sceneling());
        }
    }
    return !gravityTargetManager.Targets.IsEmpty();
}

void GravityGrenade::AddHumanTarget(const Ref<engine::Sceneling>& victim) {
    // The player is kept out both by tag and by layer.
    if (victim && victim->Tag() != Tags::Player && !gravityTargetManager.PlayerLayerMask.Has(victim->Layer()))
        gravityTargetManager.AddHumanTarget(victim);
}

void GravityGrenade::OnUpdate(float deltaTime) {
    Grenade::OnUpdate(deltaTime);
    // Repeats the sound whenever the source falls silent, but only during the pull, so it does not
    // cut into the explosion.
    if (isActivated && !explosionSequence && m_AudioSource && !m_AudioSource->IsPlaying()) PlaySound(iniSound);
}

void GravityGrenade::OnFixedUpdate(float step) {
    if (isActivated && !explosionSequence && GetTargetsInRadius(Center(), impulseRadius, false))
        for (const auto& target : gravityTargetManager.Targets)
            if (target->Owner()) Pull(*target, step);
    // Runs in both phases, because targets that were flung still need their updates.
    TickTargets(gravityTargetManager.Targets, step);
}

void GravityGrenade::Pull(GravityTarget& target, float deltaTime) const {
    constexpr float SwirlSpeed = 2; // metres a second
    const Vector3 way = Center() - PlaceOf(target);
    const float distance = way.Length();
    if (const auto body = target.Rigidbody(); body && !body->IsKinematic()) {
        // Further out, the step is turned 15 degrees off the direct way, which makes a spiral:
        // 0.04 metres per step of 0.02 s. Within 2 metres the body keeps its place and spins at 20
        // degrees a second, so Unit() is not used on a way of zero length.
        if (distance > 2)
            body->MoveTo(body->Position() + Quaternion::Euler({0, 15, 0}) * way.Unit() * (SwirlSpeed * deltaTime),
                         body->Rotation());
        else
            body->MoveTo(body->Position(), Quaternion::Euler({0, 10 * SwirlSpeed * deltaTime, 0}) * body->Rotation());
    }
    const bool isHuman = IsOnEnemyLayer(target);
    const float multiplier = isHuman ? humanForceMultiplier : vehicleForceMultiplier;
    // Near the centre the pull grows: with an impulseRadius of 10 the factor is 0.25 at 3 metres,
    // 0.5 at 1 and 1 at 0, where the + 1 prevents a division by zero. Beyond 3 metres it is
    // constant.
    const float actualForce = multiplier * (distance <= 3 ? impulseRadius / (distance + 1) / 10
                                            : isHuman     ? 0.1f
                                                          : 0.3f);
    target.Pull({Center(), actualForce, impulseRadius, actualForce});
}

engine::Runlet GravityGrenade::Blast() {
    co_await engine::Seconds(PullSeconds);
    // Set before the flinging, or the next physics step would pull the targets back in.
    explosionSequence = true;
    // Remembered separately because the targets are cleared before Free runs; a victim may also be
    // destroyed during the fall.
    engine::List<engine::LifeRef<engine::Sceneling>> victims;
    // Walks a copy, so changes to the manager's list while damage is dealt do not disturb the
    // loop.
    for (const auto& target : GravityTargetList(gravityTargetManager.Targets)) {
        if (!target->Owner()) continue;
        victims.Add(target->Owner());
        Fling(*target);
    }
    PlaySound(explosionSound);
    co_await engine::Seconds(FallSeconds);
    gravityTargetManager.ClearTargets();
    for (const auto& victim : victims)
        if (victim) Free(victim.Get());
    Sceneling()->Destroy();
}

void GravityGrenade::Fling(GravityTarget& target) const {
    target.SetState(GravityState::None);
    Vector3 direction = PlaceOf(target) - Center();
    // Replaces the real height difference, so targets fly mostly outwards. At 2 metres from the
    // centre the path rises by at most 14 degrees, at half a metre by up to 45.
    direction.y = Random::Range(0.0f, 0.5f);
    target.Throw(direction.Unit(), IsOnEnemyLayer(target) ? humanForceMultiplier / 1.5f : vehicleForceMultiplier);
    if (const auto body = target.Rigidbody())
        body->AddLocalTorque(Vector3(Random::Range(35, 90), Random::Range(0, 90), Random::Range(0, 45)),
                             engine::Push::Impulse);
    // Loose bodies without Health are only thrown, with no impact sound or damage.
    if (const auto health = target.Owner()->FindComponent<Health>()) {
        target.PlayImpactSound();
        ApplyDamage(health);
    }
}

void GravityGrenade::Free(const Ref<engine::Sceneling>& victim) const {
    const auto health = victim->FindComponent<Health>();
    if (const auto ragdoll = victim->FindComponent<RagdollHelper>(); ragdoll && health && !health->Dead()) {
        // A victim whose standing up is blocked stays limp but is provoked all the same; the dead
        // are skipped altogether.
        if (!BodyHold::IsStandUpBlocked(victim)) ragdoll->SetRagdolled(false);
        SetAggression(victim);
    }
    // Drivers stay inside during the flight and are thrown out only now, unlike riders, who came
    // off when the vehicle was gathered.
    if (const auto driver = ThrowOutDriver(victim->FindComponent<VehicleComponents>()))
        SetAggression(driver->Sceneling());
}

void GravityGrenade::SetAggression(const Ref<engine::Sceneling>& victim) const {
    Provoke(victim, Owner() ? Owner()->FindComponent<Agent>() : nullptr, DamageTypes::Explosion);
}

}
