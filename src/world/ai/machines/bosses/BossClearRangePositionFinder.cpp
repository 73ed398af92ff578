/*
 * Searches rings around the target for a navmesh point that the boss has a path to and that passes
 * the raycast test. `Initialize` comes first; `GetClearPosition` remembers what it finds, and
 * `IsValid` tests that point again.
 */
#include "world/ai/machines/bosses/BossClearRangePositionFinder.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/Navigation.h"
#include "world/ai/NavMeshUtils.h"
#include "world/ai/machines/Pursuit.h"
#include "world/ai/machines/bosses/Boss.h"
#include "world/ai/machines/bosses/BossTargetManager.h"

namespace App {

using engine::Vector3;

void BossClearRangePositionFinder::Initialize(const engine::Ref<Boss>& boss, BossTargetManager* targets) {
    owner = boss;
    targetManager = targets;
    raycastTester.Initialize(boss, nullptr, nullptr, nullptr);
}

bool BossClearRangePositionFinder::IsValid() const {
    return lastTarget && lastTarget == targetManager->Target() && IsSet(lastValidPoint) &&
           path.Status() == engine::NavStatus::Complete && raycastTester.DoRaycast(lastTarget, lastValidPoint);
}

Vector3 BossClearRangePositionFinder::GetClearPosition() {
    const auto target = targetManager->Target();
    if (!target) return {};
    constexpr float Step = 2 * std::numbers::pi_v<float> / TESTED_POSITIONS_COUNT;
    const Vector3 centre = target->Position(), from = owner->Position();
    const float bearing = std::atan2(from.z - centre.z, from.x - centre.x);
    for (const float radius : RADIUSES)
        for (const int steps : {0, -1, 1, -2, 2, -3, 3}) {
            // Starts on the boss's side of the target and fans out in steps of 40 degrees: from a
            // bearing of 90 it tries 90, 50, 130, 10, 170, -30 and 210. The far side is left out,
            // and a nearer ring is finished before a wider one.
            const float angle = bearing + Step * float(steps);
            const Vector3 point =
                FindClosestPoint({centre.x + std::cos(angle) * radius, from.y, centre.z + std::sin(angle) * radius});
            if (!IsSet(point) || !raycastTester.DoRaycast(target, point)) continue;
            lastTarget = target;
            return lastValidPoint = point;
        }
    return {};
}

Vector3 BossClearRangePositionFinder::FindClosestPoint(Vector3 position) {
    const auto point = engine::Navigation::Nearest(position, CLOSEST_NAVMESH_POINT_DISTANCE, Pursuit::HumanoidFilter());
    // `FindPath` also fills `path`, whose status `IsValid` reads later.
    return point && owner->NavMeshAgent()->FindPath(point.position, path) ? point.position : Vector3();
}

}
