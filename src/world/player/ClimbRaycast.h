#pragma once
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace App {

/// A feeler: looks ahead from an object and remembers for a moment what it found.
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

    engine::Ref<engine::Sceneling> transform; ///< where it looks from, and where to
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

/// What a climber feels of the wall.
class ClimbRaycasts final : public engine::Component {
    ENGINE_TYPE(ClimbRaycasts)
public:
    engine::LayerMask fullMask;
    float distance = 0;                     ///< metres, of each
    ClimbRaycast headRaycast;               ///< what his head comes to
    ClimbRaycast topRaycast, bottomRaycast; ///< the wall before his chest and his knees
    ClimbRaycast topEdgeRaycast;            ///< what lies behind the edge above him

private:
    void OnObjectCreated() override;
};

}
