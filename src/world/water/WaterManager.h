#pragma once
#include "engine/core/List.h"
#include "foundation/util/physics/OBBCalc.h"

namespace App {

class Water;
class WatersManager;

/// Answers where water is. Without a waters manager there is none.
class WaterManager {
public:
    static void Initialize(const engine::Ref<WatersManager>& watersManager);
    static void Deinitialize();
    /// Also boxes that come later than the scene; none holds back water while it is inactive.
    static void AddUnderwaterBlocker(const engine::Ref<engine::BoxCollider>& box);

    static bool IsInsideWater(engine::Vector3 point) { return bool(GetWaterOnPosition(point)); }
    static bool IsInsideWater(const engine::Ref<engine::Collider>& collider, engine::Ref<Water>& water);
    static bool IsInsideWater(const engine::Ref<engine::Collider>& collider) {
        return bool(GetIntersectingWater(collider));
    }
    static engine::Ref<Water> GetWaterOnPosition(engine::Vector3 point);
    static engine::Ref<Water> GetIntersectingWater(const engine::Ref<engine::Collider>& collider);

    /// In a tunnel or a dry room below the surface.
    static bool IsUnderwaterBlocked(engine::Vector3 point);
    /// Its middle.
    static bool IsUnderwaterBlocked(const engine::Ref<engine::Collider>& collider);
    static bool IsUnderwaterBlockedLinecast(const engine::Ref<engine::Collider>& collider) {
        return IsUnderwaterBlocked(collider);
    }
    static bool IsInsideUnderwaterBlocker(engine::Vector3 point) { return IsUnderwaterBlocked(point); }

private:
    static engine::Ref<WatersManager> s_WatersManager;
    static engine::List<OBBCalc> UnderwaterBlockers;
};

}
