#pragma once
#include "world/ai/machines/bosses/attacks/AttackConditions.h"

namespace App {

/// For a target that cannot be reached on foot: a place that the boss can walk to and see it from.
class BossClearRangePositionFinder {
public:
    static constexpr float RADIUSES[] = {20, 40, 60}; ///< metres around the target
    static constexpr int TESTED_POSITIONS_COUNT = 9;  ///< steps of a whole circle
    static constexpr int CLOSEST_NAVMESH_POINT_DISTANCE = 10;

    void Initialize(const engine::Ref<Boss>& boss, BossTargetManager* targets);
    /// The last position found still serves for the current target.
    bool IsValid() const;
    /// Zero when there is none.
    engine::Vector3 GetClearPosition();
    /// Zero when no path, not even a partial one, leads near the position.
    engine::Vector3 FindClosestPoint(engine::Vector3 position);

    engine::NavPath path; ///< to the last point found

private:
    engine::Ref<Boss> owner;
    BossTargetManager* targetManager = nullptr;
    RaycastCondition raycastTester;
    engine::Vector3 lastValidPoint;
    engine::Ref<engine::Sceneling> lastTarget;
};

}
