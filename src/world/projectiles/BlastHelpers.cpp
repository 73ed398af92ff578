/*
 * Leads from a collider or object that a blast meets to the breakable part, plant, ragdoll or
 * topmost body behind it, and applies the effect there.
 */
#include "world/projectiles/BlastHelpers.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/WhoIs.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/props/DestroyableVegetation.h"
#include "world/vehicles/damage/FragmentablePart.h"

namespace App {

using engine::Collider, engine::Ref, engine::Sceneling, engine::Vector3;

Ref<FragmentablePart> FindFragmentablePart(const Ref<Collider>& collider) {
    if (!collider) return {};
    // The general lookup goes first; the component on the collider's own object counts only under
    // the VehicleCollider tag.
    if (const auto part = FragmentablePart::TryGetFragmentablePart(collider)) return part;
    return collider->Sceneling()->Tag() == Tags::VehicleCollider ? collider->FindComponent<FragmentablePart>()
                                                                 : nullptr;
}

void ExplodeFragmentablePart(const Ref<Collider>& collider, Vector3 center, float force, float radius) {
    if (const auto part = FindFragmentablePart(collider)) part->Explode(center, force, radius);
}

Ref<DestroyableVegetation> FindPlant(const Ref<Collider>& collider) {
    const WhoIsResult whoIs =
        collider ? WhoIs::Resolve(collider, WhoIs::Entities().DestroyableVegetation) : WhoIsResult();
    if (whoIs.IsEmpty()) return {};
    // The plant's component may lie below or above the resolved object, so children are searched
    // before parents.
    const auto below = whoIs.sceneling->FindInChildren<DestroyableVegetation>();
    return below ? below : whoIs.sceneling->FindInParents<DestroyableVegetation>();
}

void ExplodePlant(const Ref<Collider>& collider, Vector3 center, float force, float radius) {
    if (const auto plant = FindPlant(collider)) plant->Explode(force, center, radius, 0, true);
}

void KnockDown(const Ref<Sceneling>& person, float seconds) {
    const auto ragdoll = person->FindComponent<RagdollHelper>();
    const auto interactor = person->FindComponent<RagdollInteractor>();
    // Both are needed, or a person could fall without a timer to stand up again.
    if (!ragdoll || !interactor) return;
    ragdoll->SetRagdolled(true);
    interactor->SetStandUpTimer(seconds);
}

void IgnoreCollisions(const Ref<Sceneling>& object, const Ref<Sceneling>& other) {
    if (!other) return;
    // Kept between calls, hence cleared first; a nested or parallel call would overwrite them.
    // Every pair is set: 3 colliders against 10 make 30 calls.
    static engine::List<Ref<Collider>> own, others;
    own.Clear();
    others.Clear();
    object->FindAllInChildren(own, true);
    other->FindAllInChildren(others, true);
    for (const auto& collider : own)
        for (const auto& ignored : others) collider->SetIgnored(ignored, true);
}

Ref<Sceneling> RootBodyOf(const Ref<Sceneling>& object) {
    auto root = object;
    // Goes on to the top instead of stopping at the first body: for a driver on a seat in a car,
    // the car is returned.
    for (auto above = object->Parent(); above; above = above->Parent())
        if (above->FindComponent<engine::Body>()) root = above;
    return root;
}

}
