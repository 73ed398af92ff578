/*
 * Turns a swing of the held club into hits. ObjectBothHandsAttack enters the Attack phase and
 * schedules two later steps: FightHitCollision, which counts the swing and launches the runlet
 * that finds and strikes the victims, and the return to the hold phase. The victims are gathered
 * in gravityTargetManager and struck one by one by Smash. Those at the rim carry OnCollisionHit
 * with them, which breaks and dents what they fly into; Throwing.cpp hangs the same handler on
 * hurled objects.
 */
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/abilities/gravity/AbilityGravityBase.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/HitZone.h"
#include "world/combat/catching/ThrowFightController.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/damage/CrumpleMesh.h"

namespace App {

using engine::Ref, engine::Vector3;

constexpr float SwingHitTime = 0.19f, SwingTime = 1.01f; ///< seconds from the button
constexpr float SwingDistance = 6;                       ///< metres ahead of the hero
constexpr float DeadlyShare = 0.66f;                     ///< of the reach

void ThrowFightController::ObjectBothHandsAttack() {
    m_Hold.SetParent(objectHolder); // the attack may come before it is held
    SetPhase(Phase::Attack);
    Schedule(SwingHitTime, &ThrowFightController::FightHitCollision);
    // Victims are struck about 0.19 + 0.1 + 0.35 = 0.64 seconds after the button, so the hold
    // phase, which may drop a used-up club, comes after the damage.
    Schedule(SwingTime, &ThrowFightController::ObjectHoldPhase);
}

void ThrowFightController::FightHitCollision() {
    ++actualObjectAttackHits;
    StartRunlet(
        DetectNearCollisions(player->Position() + player->Sceneling()->Forward() * SwingDistance, maxDamageDistance));
    PlayFightHitSound();
}

/// The targets are still those of the last swing.
void ThrowFightController::PlayFightHitSound() const {
    const auto first = gravityTargetManager.Targets.IsEmpty() ? nullptr : gravityTargetManager.Targets[0]->Owner();
    // The grip's own hit sound replaces only attackHits; an enemy as first target gets
    // attackHumanHits whatever the club is.
    const auto grip = m_ObjectInHands ? m_ObjectInHands->FindComponent<Grip>() : nullptr;
    if (first && first->Layer() == Layers::Enemy)
        PlayRandomSound(attackHumanHits);
    else
        PlayRandomSound(grip && !grip->hitSound.IsEmpty() ? grip->hitSound : attackHits);
}

engine::Runlet ThrowFightController::DetectNearCollisions(Vector3 hitPosition, float radius) {
    SpawnTimed(hitParticlesBlueprint, hitPosition, {}, 5);
    co_await engine::Seconds(0.1);
    m_Hold.RestoreColliders();
    co_await engine::Seconds(0.35);
    // A club that was let go during the wait needs its colliders, so they are switched off again
    // only while it is held.
    if (!m_IsLettingGo) m_Hold.DisableColliders();
    FillTargetsInRadius(hitPosition, radius);
    // A copy, so that the loop does not depend on the manager's list staying unchanged while
    // victims are struck.
    const GravityTargetList targets = gravityTargetManager.Targets;
    for (const GravityTargetPtr& target : targets) {
        if (!target->Owner()) continue;
        Smash(*target, hitPosition);
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, ChallengeType::SmashThingsWithTreeOrPole);
    }
}

void ThrowFightController::FillTargetsInRadius(Vector3 position, float radius) {
    gravityTargetManager.ClearTargets();
    std::array<Ref<engine::Collider>, 64> found;
    // The array bounds the search: at most 64 colliders are handled per swing.
    const int count = engine::Physics::FindInSphere(
        found, position, radius, {.layers = layerMaskAll, .hitsTriggers = false, .without = player->Sceneling()});
    for (const auto& collider : std::span(found).first(size_t(count))) {
        const Struck struck = Identify(collider);
        // The driver is thrown out first and becomes a target of his own beside the vehicle.
        if (const auto driver = ThrowOutDriver(struck.vehicle))
            gravityTargetManager.AddHumanTarget(driver->Sceneling());
        if (struck.vehicle) gravityTargetManager.AddVehicleTarget(struck.object);
        if (struck.agent) gravityTargetManager.AddHumanTarget(struck.object);
    }
}

// With a reach of 10 metres the near limit is 6.6. A victim 5 metres away is thrown at 0.5 and
// loses health at once; one at 8 metres is thrown at 0.25 and gets the collision handler instead.
void ThrowFightController::Smash(GravityTarget& target, Vector3 hitPosition) {
    const Ref<engine::Sceneling> victim = target.Owner();
    const Vector3 way = victim->Position() - hitPosition;
    if (const auto health = victim->FindComponent<Health>(); health && !health->Dead()) target.PlayKillSound();
    // The search goes by colliders, so the victim's own position can still lie beyond the reach.
    if (way.Length() > maxDamageDistance) return;
    const bool isNear = way.Length() <= DeadlyShare * maxDamageDistance;
    target.Lift(0.1f);
    target.Throw((way + Vector3::Up * engine::Random::Range(0.25f, 0.5f)).Unit(), isNear ? 0.5f : 0.25f);
    if (isNear)
        ApplyShareOfHealth(victim, victim->FindComponent<VehicleComponents>() ? damageForceMultiplier : 1,
                           player->Sceneling());
    else
        target.CollisionHit = {this, &ThrowFightController::OnCollisionHit};
}

void ThrowFightController::OnCollisionHit(GravityTarget& target, const engine::Contact& collision) {
    // Taken off first, so that one impact uses it up, even one without a collider or contact
    // points.
    target.CollisionHit = {};
    if (!collision.collider || collision.points.empty()) return;
    const Vector3 point = collision.points[0].point, direction = (point - Sceneling()->Position()).Unit();
    Break(collision.collider, player->Sceneling()->Forward(), 2);
    Dent(collision.collider, direction, point);
    engine::List<Ref<CrumpleMesh>> meshes;
    if (target.Owner()) target.Owner()->FindAllInChildren(meshes);
    if (meshes.IsEmpty()) return;
    // The minimum of an empty range is undefined, hence the return above. Only the mesh nearest to
    // the contact is bent.
    std::ranges::min(meshes.Span(), {}, [&](const Ref<CrumpleMesh>& mesh) {
        return Distance(mesh->Sceneling()->Position(), point);
    })->Deform(point, direction);
}

}
