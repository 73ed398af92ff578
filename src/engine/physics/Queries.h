#pragma once
// Only the sources of this folder include it.
#include "engine/physics/World.h"

namespace engine {

/// The closest points of two shapes.
struct ClosestPoints {
    float distance = std::numeric_limits<float>::max(); ///< negative when penetrating
    btVector3 point{0, 0, 0};                           ///< on the second one
    btVector3 normal{0, 1, 0};                          ///< from the second towards the first
};

/// Only gaps below `most` are found.
ClosestPoints Measure(const btConvexShape& a, const btTransform& at, const btConvexShape& b, const btTransform& bt,
                      float maxDistance);
ClosestPoints Measure(const btConvexShape& a, const btTransform& at, const ColliderProxy& proxy, float maxDistance);
bool Overlap(const ColliderProxy& a, const ColliderProxy& b);

/// Solid colliders at the box, for several rays inside it.
void FindSolids(const btVector3& low, const btVector3& high, std::vector<const ColliderProxy*>& into);
/// `Physics::CastRay` against these alone.
RayHit CastRay(std::span<const ColliderProxy* const> among, Vector3 origin, Vector3 direction, float distance,
               const Filter& filter);

}
