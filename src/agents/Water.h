#pragma once
#include "engine/physics/Collider.h"

namespace App {

/// A body of water: the volume of the collider beside it.
class Water final : public engine::Component {
    ENGINE_TYPE(Water)
public:
    /// Height of its surface.
    float WaterSurfaceYpos() const { return FindComponent<engine::Collider>()->WorldBounds().max.y; }
    bool IsInsideWater(engine::Vector3 point) const;
    bool IsInsideWater(const engine::Ref<engine::Collider>& collider) const;
    /// At its surface; the larger the force, the larger the splash.
    void ManualSplash(engine::Vector3 position, float force);
};

}
