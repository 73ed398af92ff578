#pragma once
#include "world/projectiles/DamageBase.h"

namespace engine {
class Line;
}

namespace App {

/// The instant bullet of mounted guns: one ray each time it is enabled, and a tracer until it goes back to its pool.
class RayShoot final : public DamageBase {
    ENGINE_TYPE(RayShoot)
public:
    /// Fires now, unless it has since it was enabled.
    void ForceUpdate();

    engine::Vector3 AimPoint; ///< where the shot ended

private:
    void OnObjectEnabled() override { firstUpdate = true; }
    void OnFrame(float) override { ForceUpdate(); }
    void ProcessHit();
    void ExplodeAtAimPoint();

    int Range = 10000;                         ///< metres: the length of a miss
    engine::Held<engine::Blueprint> Explosion; ///< at the end of a miss; may be missing, like the next
    engine::Held<engine::Blueprint> additiveImpactEffect;
    float LifeTime = 1; ///< seconds
    engine::Ref<engine::Line> Trail;
    bool firstUpdate = true;
};

}
