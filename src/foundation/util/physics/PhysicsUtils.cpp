/*
 * Asks the physics engine about spheres and capsules, and finds a free place by testing ring after
 * ring around a pivot. The overlap queries write into one shared static buffer; each method takes
 * what it needs and leaves the entries empty again, so no collider stays referenced between calls.
 */
#include "foundation/util/physics/PhysicsUtils.h"
#include "engine/physics/Collider.h"
#include "foundation/util/extensions/ArrayExtensions.h"

namespace App {

using engine::Collider, engine::LayerMask, engine::List, engine::Physics, engine::Ref, engine::Vector3;

List<engine::RayHit> PhysicsUtils::HitList(20);
// Reserves room but holds no elements yet, unlike the two buffers beside it, which have their full
// length from the start.
List<Ref<Collider>> PhysicsUtils::ColliderList = [] {
    List<Ref<Collider>> list;
    list.Reserve(64);
    return list;
}();
List<Ref<Collider>> PhysicsUtils::CollidersArray(64);

bool PhysicsUtils::IsValidPosition(Vector3 position, float radius, LayerMask layerMask) {
    return Physics::IsSphereFree(position, radius, {.layers = layerMask, .hitsTriggers = false});
}

int PhysicsUtils::GetNumberOfObjectsInRadius(Vector3 position, float radius, LayerMask layerMask) {
    // Only the number is wanted, so the references are dropped before returning.
    const int count =
        Physics::FindInSphere(CollidersArray, position, radius, {.layers = layerMask, .hitsTriggers = false});
    ClearColliders();
    return count;
}

Vector3 PhysicsUtils::GetValidSpherePosition(Vector3 pivot, Vector3 forward, float sphereRadius, float startDistance,
                                             float maxDistance, float scanAngle, LayerMask layerMask, float step,
                                             const std::function<bool(Vector3)>& isValidCallback) {
    if (maxDistance <= 0) return pivot;
    // An angle of 0 or less would keep the sweep below from ever reaching 360.
    const float angleStep = scanAngle > 0 ? scanAngle : 30;
    for (float distance = startDistance; distance < maxDistance; distance += step) {
        Vector3 place = pivot + forward * distance;
        // An angle of 90 tests four places, at 0, 90, 180 and 270.
        for (float swept = 0; swept < 360; swept += angleStep) {
            if (IsValidPosition(place, sphereRadius, layerMask) && (!isValidCallback || isValidCallback(place)))
                return place;
            // Each place is turned on from the one before, about the vertical axis, so the height
            // stays the same along a ring.
            place = RotatePointAroundPivot(place, pivot, {0, angleStep, 0});
        }
        if (distance + step <= distance) break; // a step too small to count would loop forever
    }
    return pivot;
}

Vector3 PhysicsUtils::RotatePointAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) {
    return pivot + engine::Quaternion::Euler(angles) * (point - pivot);
}

int PhysicsUtils::GetCapsuleOverlappingColliders(const Ref<engine::CapsuleCollider>& capsule, LayerMask layerMask,
                                                 List<Ref<Collider>>& result) {
    if (!capsule) return 0;
    // From the centre to the middle of either round end: height 2 and radius 0.5 give 0.5. A
    // capsule no taller than twice its radius gives 0, and both ends meet in one sphere.
    const Vector3 half = Vector3::Up * std::max(capsule->Height() * 0.5f - capsule->Radius(), 0.0f);
    const auto object = capsule->Sceneling();
    const int count = Physics::FindInCapsule(CollidersArray, object->PointToWorld(capsule->Center() + half),
                                             object->PointToWorld(capsule->Center() - half), capsule->Radius(),
                                             {.layers = layerMask});
    // Moving each reference out empties the used places, so no separate clearing is needed; what
    // `result` held before stays.
    for (int i = 0; i < count; ++i) result.Add(std::exchange(CollidersArray[i], {}));
    return count;
}

void PhysicsUtils::ClearColliders() { Clear(CollidersArray); }
void PhysicsUtils::ClearHitList() { Clear(HitList); }

// The two fixed buffers keep their length and lose only their contents, while the growing list
// goes back to no elements.
void PhysicsUtils::ClearCaches() {
    ClearColliders();
    ClearHitList();
    ColliderList.Clear();
}

}
