/*
 * Works out what a touched collider belongs to, by searching its parents and asking WhoIs.
 * IsMeleeContact is the filter; the lookups after it turn a collider into a body, a victim or a
 * vehicle. Where nothing fits they give null or an empty contact, except BodyOf, which falls back
 * to the collider's own object.
 */
#include "world/weapons/melee/MeleeContact.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "world/characters/Agent.h"
#include "world/characters/damage/Health.h"
#include "world/combat/melee/LimbController.h"
#include "world/vehicles/IVehicleController.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Collider;
using engine::Ref;

bool IsMeleeContact(const Ref<Collider>& other, engine::LayerMask targetMask, const Ref<engine::Sceneling>& wielder) {
    const auto object = other->Sceneling();
    if (!targetMask.Has(object->Layer()) || object->IsChildOf(wielder)) return false;
    // A trigger under an Agent counts only if it is tagged as a ragdoll part; one with no Agent
    // above it counts like a solid collider.
    return !other->IsTrigger() || object->Tag() == Tags::RagdollPart || !other->FindInParents<Agent>();
}

Ref<engine::Sceneling> BodyOf(const Ref<Collider>& collider) {
    // The Agent goes first, so a character parented to a vehicle is found before the vehicle.
    if (const auto agent = collider->FindInParents<Agent>()) return agent->Sceneling();
    if (const auto vehicle = collider->FindInParents<VehicleComponents>()) return vehicle->Sceneling();
    return collider->Sceneling();
}

Ref<engine::Sceneling> LivingVictimOf(const Ref<Collider>& collider, const WhoIsMask& mask) {
    if (const auto resolved = WhoIs::Resolve(collider, mask).sceneling) return resolved;
    const auto body = BodyOf(collider);
    // The layer tested is the body's, not the touched collider's, and health is not looked at.
    return body->Layer() == Layers::Enemy ? body : nullptr;
}

VehicleContact VehicleOfContact(const Ref<Collider>& collider) {
    const auto object = WhoIs::Resolve(collider, WhoIs::Masks().AllVehicles()).sceneling;
    if (!object) return {};
    return {.object = object,
            .hub = object->FindComponent<VehicleComponents>(),
            .isStreetVehicle = WhoIs::Compare(collider, WhoIs::Masks().AllStreetVehicles()),
            .isMotorbike = bool(object->FindComponent<IMotorbikeControl>())};
}

Ref<engine::Sceneling> VehicleContact::RiderTarget() const {
    // An empty contact has both flags false, so object is not read then.
    const auto health = isStreetVehicle || isMotorbike ? object->FindInChildren<Health>() : nullptr;
    return health ? health->Sceneling() : nullptr;
}

void CutTouchedLimb(const Ref<Collider>& collider, const Ref<engine::Sceneling>& aggressor) {
    if (const auto limbs = collider->FindInParents<LimbController>())
        limbs->CutBonePart(collider->Sceneling(), aggressor, DamageTypes::Punch, false);
}

}
