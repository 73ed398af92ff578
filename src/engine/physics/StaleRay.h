#pragma once
#include "engine/physics/Physics.h"

namespace engine {

/// `Physics::CastRay` for what stands still: anything that has moved since the last query is found where it was.
/// Between the steps of a crowd this spares moving everybody's colliders once more.
RayHit CastStaleRay(Vector3 origin, Vector3 direction, float distance, const Filter& filter = {});

}
