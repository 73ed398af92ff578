/*
 * Picks points for animals to wander or flee to. The base controller draws a point and snaps it to
 * the walkable mesh; the enclosure controller redraws the base's points until one lies in its pen,
 * and flees to a corner.
 */
#include "ai/machines/animals/AnimalNavmeshControllers.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "agents/world/ClosestPointOnNavmeshFinder.h"
#include "app/NavMeshAreas.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

ENGINE_DESCRIBE(App::BaseAnimalNavmeshController) {
    ENGINE_FIELD(BeNearInitPoint);
    ENGINE_FIELD(WanderingRadius);
    ENGINE_FIELD(MaxFleeDistance);
}
ENGINE_DESCRIBE(App::FarmingEnclosureNavmeshController) {}

namespace App {

using engine::Vector3;

static Vector3 NearestWalkable(Vector3 point, float radius) {
    return ClosestPointOnNavmeshFinder::Instance()->FindClosestPointOnNavmesh(point, radius, NavMeshAreas::AllAreas);
}

Vector3 BaseAnimalNavmeshController::FindRandomWanderingPoint() {
    const Vector3 origin = BeNearInitPoint ? initPoint : Position();
    return NearestWalkable(origin + engine::Random::InsideUnitSphere() * WanderingRadius, 10);
}

// With the threat at 0 and the animal at 4 on one axis, a distance of 10 aims at 14, and the
// nearest walkable point is searched from there.
Vector3 BaseAnimalNavmeshController::FindFleePoint(Vector3 threat) {
    return NearestWalkable(Position() + (Position() - threat).Unit() * MaxFleeDistance, 300);
}

Vector3 FarmingEnclosureNavmeshController::FindRandomWanderingPoint() {
    constexpr int Attempts = 10;
    Vector3 point = BaseAnimalNavmeshController::FindRandomWanderingPoint();
    const auto isInside = [&](const engine::Bounds& field) { return field.Contains(point); };
    // The lambda sees point by reference and so tests the newest draw. After ten redraws the last
    // point is returned, inside or not.
    for (int attempt = 0; enclosure && attempt < Attempts && !enclosure->fieldTriggersBounds.Find(isInside); ++attempt)
        point = BaseAnimalNavmeshController::FindRandomWanderingPoint();
    return point;
}

Vector3 FarmingEnclosureNavmeshController::FindFleePoint(Vector3 threat) {
    // std::ranges::max needs at least one element, so a pen without corners must take the base's
    // way.
    if (!enclosure || enclosure->corners.IsEmpty()) return BaseAnimalNavmeshController::FindFleePoint(threat);
    return std::ranges::max(enclosure->corners.Span(), {}, [&](Vector3 corner) { return Distance(corner, threat); });
}

}
