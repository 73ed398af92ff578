/*
 * Searches for usable positions on the navigation mesh by probing around a pivot and taking the
 * first hit that passes the checks. One search walks full rings from the inside out, the other a
 * fan at one fixed distance. Both report failure through the zero vector.
 */
#include "world/ai/NavMeshUtils.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "foundation/app/NavMeshAreas.h"
#include "world/characters/Agent.h"

namespace App {

using engine::Navigation;
using engine::Quaternion;
using engine::Vector3;

Vector3 NavMeshUtils::FindValidNavMeshPosition(const ScanInput& input) {
    if (input.MaxScanDistance <= 0) return {};
    const float stepAngle = input.ScanAngle > 0 ? input.ScanAngle : 30;
    // From 0 to 10 m in steps of 3 the rings are 0, 3, 6 and 9 m. The outer limit itself is not
    // probed.
    for (float radius = input.MinScanDistance; radius < input.MaxScanDistance; radius += input.ScanStep) {
        for (float angle = 0; angle < 360; angle += stepAngle) {
            const Vector3 probe = input.Pivot + Quaternion::Euler(0, angle, 0) * input.StartDirection * radius;
            // The mesh may lie up to MaxScanDistance from the probe, so a result can be farther
            // from the pivot than that limit.
            const auto point = Navigation::Nearest(probe, input.MaxScanDistance, input.NavmeshFilter);
            if (point && (!input.Validate || input.Validate(point.position))) return point.position;
        }
        // Without a positive step the radius would never reach the limit, so only the first ring
        // is tried.
        if (input.ScanStep <= 0) break;
    }
    return {};
}

bool NavMeshUtils::TryFindPosition(Vector3& resultPosition, Vector3 pivotPosition, Vector3 direction, float maxDistance,
                                   float tolerance, float stepAngle, float maxAngle, int areaMask,
                                   bool skipPhysicalCheck) {
    resultPosition = {};
    const engine::NavFilter filter{NavMeshAgents::Humanoid(), uint32_t(areaMask), engine::NavFilter::AreasOwn};
    const engine::Filter buildings{
        .layers = LayerMasks::Of({Layers::Climbable, Layers::NotClimb}), .hitsTriggers = false, .isStale = true};
    // 90 degrees in steps of 30 give three probes at 0, -30 and +30. A step of 0 or less gives
    // none, and the search fails.
    const int iterations = stepAngle > 0 ? int(std::abs(maxAngle) / stepAngle) : 0;
    for (int i = 0; i < iterations; ++i) {
        // The direction is brought to unit length, so every probe lies maxDistance from the pivot.
        const Vector3 turned = Quaternion::Euler(0, CalculateMirroredAngle(i, stepAngle), 0) * direction.Unit();
        const auto point = Navigation::Nearest(pivotPosition + turned * maxDistance, tolerance, filter);
        if (!point || (!skipPhysicalCheck && !engine::Physics::IsSphereFree(point.position, 3, buildings))) continue;
        resultPosition = point.position;
        break;
    }
    return IsSet(resultPosition);
}

float NavMeshUtils::CalculateMirroredAngle(int iteration, float stepAngle) {
    // The integer division pairs the iterations: with a step of 20, iteration 3 gives 4 / 2 = 2
    // and -40, iteration 4 gives 5 / 2 = 2 and +40.
    return float((iteration + 1) / 2) * (iteration % 2 ? -stepAngle : stepAngle);
}

bool NavMeshUtils::IsPositionReached(Vector3 position, const engine::Ref<Agent>& agent, float minDistance) {
    if (minDistance <= 0)
        minDistance = std::max(agent->NavMeshAgent()->StoppingDistance() + agent->NavMeshAgent()->Radius(), 1.0f);
    return Distance(agent->Position(), position) < minDistance;
}

}
