#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Snaps points to the navigation mesh. A singleton, created at its first use in a scene.
class ClosestPointOnNavmeshFinder final : public engine::Component {
    ENGINE_TYPE(ClosestPointOnNavmeshFinder)
public:
    static engine::Ref<ClosestPointOnNavmeshFinder> Instance();
    /// `targetPos` itself when there is none so near. `areaMask` as in `NavMeshAreas`.
    engine::Vector3 FindClosestPointOnNavmesh(engine::Vector3 targetPos, float maxDistance, int areaMask) const;
};

}
