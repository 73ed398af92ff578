/*
 * Limits where a farm animal wanders and flees to the pen assigned to it, and leaves the choice to
 * the base class without one.
 */
#include "activities/farming/FarmingEnclosureNavmeshController.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::FarmingEnclosureNavmeshController) {}

namespace App {

using engine::Vector3;

Vector3 FarmingEnclosureNavmeshController::FindRandomWanderingPoint() {
    constexpr int Attempts = 10;
    Vector3 point = BaseAnimalNavmeshController::FindRandomWanderingPoint();
    const auto isInside = [&](const engine::Bounds& field) { return field.Contains(point); };
    // Up to ten more draws follow the first. If none lies inside a field trigger, the last one is
    // returned anyway.
    for (int attempt = 0; enclosure && attempt < Attempts && !enclosure->fieldTriggersBounds.Find(isInside); ++attempt)
        point = BaseAnimalNavmeshController::FindRandomWanderingPoint();
    return point;
}

Vector3 FarmingEnclosureNavmeshController::FindFleePoint(Vector3 threat) {
    if (!enclosure || enclosure->corners.IsEmpty()) return BaseAnimalNavmeshController::FindFleePoint(threat);
    return std::ranges::max(enclosure->corners.Span(), {}, [&](Vector3 corner) { return Distance(corner, threat); });
}

}
