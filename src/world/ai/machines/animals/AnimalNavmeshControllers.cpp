/*
 * Picks where an animal wanders or flees by computing a raw point and snapping it to the navmesh
 * through one shared helper.
 */
#include "world/ai/machines/animals/AnimalNavmeshControllers.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "foundation/app/NavMeshAreas.h"
#include "world/interaction/ClosestPointOnNavmeshFinder.h"

ENGINE_DESCRIBE(App::BaseAnimalNavmeshController) {
    ENGINE_FIELD(BeNearInitPoint);
    ENGINE_FIELD(WanderingRadius);
    ENGINE_FIELD(MaxFleeDistance);
}

namespace App {

using engine::Vector3;

static Vector3 NearestWalkable(Vector3 point, float radius) {
    return ClosestPointOnNavmeshFinder::Instance()->FindClosestPointOnNavmesh(point, radius, NavMeshAreas::AllAreas);
}

Vector3 BaseAnimalNavmeshController::FindRandomWanderingPoint() {
    const Vector3 origin = BeNearInitPoint ? initPoint : Position();
    return NearestWalkable(origin + engine::Random::InsideUnitSphere() * WanderingRadius, 10);
}

// Goes straight away from the threat: at (0, 0, 0) with a threat at (3, 0, 0) and MaxFleeDistance
// 10, the raw point is (-10, 0, 0), then snapped within 300.
Vector3 BaseAnimalNavmeshController::FindFleePoint(Vector3 threat) {
    return NearestWalkable(Position() + (Position() - threat).Unit() * MaxFleeDistance, 300);
}

engine::Ref<FarmingAnimalEnclosure> BaseAnimalNavmeshController::Enclosure() const { return {}; }

}
