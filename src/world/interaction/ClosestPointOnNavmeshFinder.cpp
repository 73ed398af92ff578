/*
 * Snaps a point to the navigation mesh through one shared component, which lives on an object of
 * its own.
 */
#include "world/interaction/ClosestPointOnNavmeshFinder.h"
#include "engine/core/Describe.h"
#include "engine/navigation/Navigation.h"

ENGINE_DESCRIBE(App::ClosestPointOnNavmeshFinder) {}

namespace App {

engine::Ref<ClosestPointOnNavmeshFinder> ClosestPointOnNavmeshFinder::Instance() {
    static engine::Ref<ClosestPointOnNavmeshFinder> instance; // goes with its scene
    // The reference tests false once the component is gone, so the first call in the next scene
    // creates a new one.
    if (!instance)
        instance =
            engine::Sceneling::Create("ClosestPointOnNavmeshFinder")->AddComponent<ClosestPointOnNavmeshFinder>();
    return instance;
}

engine::Vector3 ClosestPointOnNavmeshFinder::FindClosestPointOnNavmesh(engine::Vector3 targetPos, float maxDistance,
                                                                       int areaMask) const {
    engine::NavFilter filter;
    // A mask of -1 becomes 0xFFFFFFFF, with all area bits set.
    filter.areas = uint32_t(areaMask);
    const engine::NavPoint found = engine::Navigation::Nearest(targetPos, maxDistance, filter);
    return found ? found.position : targetPos;
}

}
