/*
 * Spreads one blast over several frames. Explode searches the sphere once and Collect sorts what
 * it finds into lists of healths, plants and vehicle parts; OnFrame then widens the front and
 * takes victims off the lists. Healths wait until the front reaches them, while plants and parts
 * go off in the first running frame. ProcessDamage works out the share for the distance, then
 * damages and pushes. The lists belong to the current blast, so a new Explode drops whoever the
 * last one had not reached.
 */
#include "world/projectiles/explosions/ProgressiveExplosion.h"
#include "engine/core/Payload.h"
#include "engine/effects/Particles.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/props/BreakableItemInstantiate.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::ProgressiveExplosion) {
    ENGINE_FIELD(IsAllowedDetectFragmentablePart);
    ENGINE_FIELD(FragmentPartExplosionForce);
    ENGINE_FIELD(FragmentPartExplosionRadius);
    ENGINE_FIELD(IsAllowedDetectVegetation);
    ENGINE_FIELD(VegetationExplostionForce);
    ENGINE_FIELD(VegetationRadius);
    ENGINE_FIELD(IsAllowedDetectProjectilImpact);
    ENGINE_FIELD(ImpactScheme);
    ENGINE_FIELD(ExplodeOnActiation);
    ENGINE_FIELD(Radius);
    ENGINE_FIELD(Speed);
    ENGINE_FIELD(Force);
    ENGINE_FIELD(Damage);
    ENGINE_FIELD(VerticalOffset);
    ENGINE_FIELD(MinDistanceScaleRatio);
    ENGINE_FIELD(HumanMassMod);
    ENGINE_FIELD(VehicleMassMod);
    ENGINE_FIELD(BreakableObjMassMod);
}

namespace App {

using engine::Body, engine::Collider, engine::Random, engine::Ref, engine::Vector3;

void ProgressiveExplosion::OnObjectEnabled() {
    if (ExplodeOnActiation) Explode(Sceneling()->Position(), Owner);
}

void ProgressiveExplosion::Explode(Vector3 position, const Ref<engine::Sceneling>& owner) {
    Deactivate();
    origin = position;
    currentRadius = 0;
    // Set before collecting, which may only raise it.
    maxRadius = Radius;
    isRunning = true;
    Owner = owner;
    // The only search: whoever walks in later is not hit.
    for (const auto& collider :
         std::span(rayCastResults).first(engine::Physics::FindInSphere(rayCastResults, origin, Radius)))
        if (collider && collider->Sceneling() != Owner) Collect(collider);
}

void ProgressiveExplosion::Deactivate() {
    isRunning = false;
    healthTargets.Clear();
    fragmentablePartTargets.Clear();
    destroyableVegetationTargets.Clear();
}

void ProgressiveExplosion::Collect(const Ref<Collider>& collider) {
    const WhoIsResult whoIs = WhoIs::Resolve(collider, WhoIs::Masks().BulletImpactResolving());
    if (!whoIs.IsEmpty()) {
        // A collider can lie inside the sphere while its owner's position is outside. With a
        // radius of 3 and a victim at 3.6, the front must run to 3.6 or it might stop short of
        // him.
        maxRadius = std::max(maxRadius, Distance(whoIs.transform->Position(), origin));
        if (const auto health = whoIs.transform->FindComponent<Health>()) healthTargets.AddUnique(health);
    }
    if (const auto plant = IsAllowedDetectVegetation ? PlantOf(collider) : nullptr)
        destroyableVegetationTargets.AddUnique(plant);
    const auto part = FragmentablePart::TryGetFragmentablePart(collider);
    // A part that may be broken gets no impact effect; if breaking parts is off, it can still get
    // one.
    if (part && IsAllowedDetectFragmentablePart)
        fragmentablePartTargets.AddUnique(part);
    else if (IsAllowedDetectProjectilImpact && !whoIs.IsEmpty())
        PlaceImpact(collider, whoIs);
}

void ProgressiveExplosion::PlaceImpact(const Ref<Collider>& collider, const WhoIsResult& whoIs) {
    const auto host = collider->Sceneling();
    const auto impact = SpawnTimed(
        ImpactBlueprintHelper::ResolveImpactBlueprint(collider, {}, ImpactScheme, whoIs, true), host->Position(),
        engine::Quaternion::Look(Owner ? Owner->Forward() : Vector3::Up), 0, {.parent = host});
    // Only foliage has its particle speeds changed.
    if (!impact || !whoIs.Compare(WhoIs::Entities().Foliage)) return;
    engine::List<Ref<engine::Particles>> systems;
    impact->FindAllInChildren(systems);
    for (const auto& system : systems) system->m_Speed = {Random::Range(70.0f, 100.0f), Random::Range(120.0f, 150.0f)};
}

void ProgressiveExplosion::OnFrame(float deltaTime) {
    if (!isRunning) return;
    // Checked before the front grows, so the frame that passes the edge still serves its victims.
    // With a maximum of 3 and steps of 2, the front stands at 2, then 4, and the third call ends
    // the blast.
    if (currentRadius > maxRadius) return Deactivate();
    currentRadius += Speed * deltaTime;
    // A callback may end the blast or set it off anew.
    for (int i = healthTargets.Count(); (i = std::min(i, healthTargets.Count())) > 0;) {
        // Runs from the back, so a removal does not shift those still to come.
        const auto health = healthTargets[--i];
        const bool isThere = health && health->Sceneling()->IsActive();
        // Uses his present position, so one who runs outward is reached later, or not at all if
        // the blast ends first.
        if (isThere && Distance(health->Position(), origin) > currentRadius) continue;
        // Before the damage, because the calls below may change the list and make the index stale.
        healthTargets.RemoveAt(i);
        if (!isThere) continue;
        ProcessDamage(health);
        if (TargetHit) TargetHit(health);
    }
    while (!destroyableVegetationTargets.IsEmpty())
        if (const auto plant = destroyableVegetationTargets.TakeLast())
            plant->Explode(VegetationExplostionForce, Sceneling()->Position(), VegetationRadius, 0, false);
    while (!fragmentablePartTargets.IsEmpty())
        if (const auto part = fragmentablePartTargets.TakeLast())
            part->Explode(origin, FragmentPartExplosionForce, FragmentPartExplosionRadius);
}

void ProgressiveExplosion::ProcessDamage(const Ref<Health>& health) {
    // A negative offset puts the centre below the origin, which tilts the push upward: at -1, a
    // victim 3 m away on the level is pushed along (3, 1).
    const Vector3 way = health->Position() - (origin + Vector3::Up * VerticalOffset);
    // With a maximum of 4, a distance of 1 gives 0.75; 3.6 would give 0.1, but a minimum of 0.25
    // lifts it. At 500 damage that makes 375 and 125.
    const float scale = std::max(MinDistanceScaleRatio, 1 - engine::InverseLerp(0, maxRadius, way.Length()));
    // No damage means no push either.
    if (scale * Damage <= 0) return;
    health->ApplyDamage(scale * Damage, DamageTypes::Explosion, Owner, {}, 0);

    const float push = Force * scale;
    const Vector3 pushVector = way.Unit() * push;
    const bool hasDirection = pushVector != Vector3::Zero;
    const auto body = health->FindComponent<Body>();
    if (const auto ragdoll = health->FindComponent<RagdollHelper>(); hasDirection && ragdoll && ragdoll->pelvis) {
        ragdoll->SetRagdolled(true);
        // Multiplying by the mass cancels it out of the impulse: a push of 100 with a modifier of
        // 0.5 adds 50 m/s, however heavy the pelvis.
        if (const auto pelvis = ragdoll->pelvis->FindComponent<Body>())
            pelvis->AddForce(pushVector * (pelvis->Mass() * HumanMassMod), engine::Push::Impulse);
    } else if (push > 0 && body && health->FindComponent<VehicleComponents>()) {
        // Needs only the strength, as the direction follows from the origin.
        body->AddExplosion(body->Mass() * push * VehicleMassMod, origin, maxRadius, 2);
    } else if (const auto prop = health->FindComponent<BreakableItemInstantiate>(); prop && hasDirection) {
        prop->DestroyByForce(pushVector, BreakableObjMassMod);
    }
}

}
