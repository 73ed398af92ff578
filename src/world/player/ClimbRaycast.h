#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace App {

/// A ray cast ahead of an object whose result is cached for a moment.
struct ClimbRaycast {
    ENGINE_RECORD(ClimbRaycast)
    bool Hit(bool isForced = false) {
        Refresh(isForced);
        return hit;
    }
    /// Something that can be climbed.
    bool HitClimbable();
    const engine::RayHit& GetRaycastHit() const { return raycastHit; }
    /// 999 when it found nothing.
    float GetHitDistance(bool isForced = false) {
        Refresh(isForced);
        return hitDistance;
    }

    engine::Ref<engine::Sceneling> transform; ///< origin and direction
    engine::LayerMask mask;
    float distance = 0;        ///< metres
    float delay = 0;           ///< seconds that an answer holds
    double lastCheckTime = -1; ///< physics time
    bool hit = false;
    engine::RayHit raycastHit;
    float hitDistance = 999; ///< metres

private:
    void Refresh(bool isForced);
};

/// The rays that probe the wall.
class ClimbRaycasts final : public engine::Component {
    ENGINE_TYPE(ClimbRaycasts)
public:
    engine::LayerMask fullMask;
    float distance = 0;                     ///< metres, of each
    ClimbRaycast headRaycast;               ///< obstacles at his head
    ClimbRaycast topRaycast, bottomRaycast; ///< the wall at his chest and his knees
    ClimbRaycast topEdgeRaycast;            ///< what lies behind the edge above him

private:
    void OnObjectCreated() override;
};

}
