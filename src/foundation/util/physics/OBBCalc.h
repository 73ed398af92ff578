#pragma once
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"

namespace App {

/// Whether points lie in a box that is turned in the world. Its owner fills both fields.
struct OBBCalc {
    engine::Bounds localBounds;               ///< in the collider's space
    engine::Ref<engine::BoxCollider> trigger; ///< places the box in the world

    bool IsInside(engine::Vector3 p) const { return IsPointInOBB(trigger, p); }
    bool IsPointInOBB(const engine::Ref<engine::BoxCollider>& boxCollider, engine::Vector3 worldPoint) const {
        if (boxCollider) return localBounds.Contains(boxCollider->Sceneling()->PointToLocal(worldPoint));
        engine::Log::Error("IsPointInOBB: BoxCollider cannot be null.");
        return false;
    }
};

}
