/*
 * Deals one blow in two phases: HitNow first gathers the distinct targets from a single sphere
 * query, then acts on them, so nothing is changed while the colliders are still being read. Health
 * owners go through Strike, which treats them as a person, a vehicle or anything else by the
 * components they carry. Plants and fragmentable parts simply explode, if their flags allow it.
 */
#include "world/ai/machines/bosses/hazards/BossAreaDamage.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/props/BreakableItemInstantiate.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/damage/FragmentablePart.h"

ENGINE_DESCRIBE(App::BossAreaDamage) {
    ENGINE_FIELD(IsAllowedDetectFragmentablePart);
    ENGINE_FIELD(FragmentPartExplosionForce);
    ENGINE_FIELD(FragmentPartExplosionRadius);
    ENGINE_FIELD(IsAllowedDetectVegetation);
    ENGINE_FIELD(VegetationExplostionForce);
    ENGINE_FIELD(VegetationRadius);
    ENGINE_FIELD(HitDirection);
    ENGINE_FIELD(Radius);
    ENGINE_FIELD(Force);
    ENGINE_FIELD(Damage);
    ENGINE_FIELD(HumanMassMod);
    ENGINE_FIELD(VehicleMassMod);
    ENGINE_FIELD(BreakableObjMassMod);
    ENGINE_FIELD(NPCDamageMultiplier);
    ENGINE_FIELD(VehicleDamageMultiplier);
    ENGINE_FIELD(BreakableDamageMultiplier);
}

namespace App {

using engine::Body, engine::Collider, engine::List, engine::Ref, engine::Vector3;

void BossAreaDamage::HitNow(const Ref<engine::Sceneling>& owner) {
    const Vector3 origin = Position();
    // Set before the strikes, because Strike names Owner as the attacker.
    Owner = owner;
    List<Ref<Health>> healths;
    List<Ref<DestroyableVegetation>> plants;
    List<Ref<FragmentablePart>> parts;
    // The array caps one blow at 256 colliders.
    std::array<Ref<Collider>, 256> colliders;
    for (const auto& collider : std::span(colliders).first(engine::Physics::FindInSphere(colliders, origin, Radius))) {
        if (collider->Sceneling() == Owner) continue;
        // A person or vehicle has many colliders, and AddUnique makes sure that it is hurt once
        // and not once for each of them.
        if (const auto object = WhoIs::Resolve(collider, WhoIs::Masks().BulletImpactResolving()).sceneling)
            if (const auto health = object->FindComponent<Health>()) healths.AddUnique(health);
        if (const auto plant = IsAllowedDetectVegetation ? PlantOf(collider) : nullptr) plants.AddUnique(plant);
        if (!IsAllowedDetectFragmentablePart) continue;
        if (const auto part = FragmentablePart::TryGetFragmentablePart(collider)) parts.AddUnique(part);
    }

    while (!healths.IsEmpty()) {
        const auto health = healths.TakeLast();
        // The query found a collider in reach, but the position of the health must be in reach
        // too. With a Radius of 3, a truck whose side is 2 m away and whose position is 4 m away
        // is spared.
        if (!health || Distance(health->Position(), origin) > Radius) continue;
        Strike(health);
        if (TargetHit) TargetHit(health);
    }
    for (const auto& plant : plants)
        if (plant) plant->Explode(VegetationExplostionForce, origin, VegetationRadius, 0, false);
    for (const auto& part : parts)
        if (part) part->Explode(origin, FragmentPartExplosionForce, FragmentPartExplosionRadius);
}

void BossAreaDamage::Strike(const Ref<Health>& health) const {
    if (health->IsBlockingDamage(Damage)) return;
    // The default direction (0, 1, 1) is scaled to length 1 first, so a Force of 200 gives about
    // 141 up and 141 forward, turned with this object.
    const Vector3 push = Sceneling()->DirectionToWorld(HitDirection.Unit()) * Force;
    const bool isPushing = push != Vector3::Zero;
    const auto hurt = [&](float multiplier) {
        health->ApplyDamage(Damage * multiplier, DamageTypes::Punch, Owner, {}, 0);
    };
    const auto ragdoll = health->FindComponent<RagdollHelper>();
    const auto body = health->FindComponent<Body>();

    if (isPushing && ragdoll && ragdoll->pelvis) {
        ragdoll->SetRagdolled(true);
        if (const auto pelvis = ragdoll->pelvis->FindComponent<Body>())
            pelvis->AddForce(push * (pelvis->Mass() * HumanMassMod), engine::Push::VelocityChange);
        // With the defaults the player takes 500 and any other person 5000.
        hurt(health->Sceneling()->Tag() == Tags::Player ? 1 : NPCDamageMultiplier);
    } else if (isPushing && body && health->FindComponent<VehicleComponents>()) {
        body->AddForce(push * (body->Mass() * VehicleMassMod), engine::Push::Impulse);
        hurt(VehicleDamageMultiplier);
    } else {
        // Without a push, people and vehicles end up in this branch as well, and take
        // BreakableDamageMultiplier. The prop is looked up before the damage is dealt, and broken
        // after it.
        const auto prop = health->FindComponent<BreakableItemInstantiate>();
        hurt(BreakableDamageMultiplier);
        if (isPushing && prop) prop->DestroyByForce(push, BreakableObjMassMod);
    }
}

}
