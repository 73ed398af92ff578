/*
 * Finds the water around a point or a collider, from static state that the whole program shares.
 * Initialize stores the waters manager and gathers the blocker boxes of the scene, and
 * Deinitialize drops both. A lookup asks the waters one after the other, and each of them asks
 * back through IsUnderwaterBlocked, so a place inside an active blocker counts as dry.
 */
#include "world/water/WaterManager.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/vehicles/boats/WatersManager.h"
#include "world/water/Water.h"

namespace App {

using engine::Ref;

Ref<WatersManager> WaterManager::s_WatersManager;
engine::List<OBBCalc> WaterManager::UnderwaterBlockers;

void WaterManager::Initialize(const Ref<WatersManager>& watersManager) {
    s_WatersManager = watersManager;
    // Boxes of an earlier scene would otherwise remain when Initialize runs again without
    // Deinitialize.
    UnderwaterBlockers.Clear();
    for (const auto& blocker : ServiceLocator::GetScenelings(Tags::UnderwaterBlocker))
        if (const auto box = blocker->FindComponent<engine::BoxCollider>()) AddUnderwaterBlocker(box);
}

void WaterManager::AddUnderwaterBlocker(const Ref<engine::BoxCollider>& box) {
    UnderwaterBlockers.Add({engine::Bounds::Around(box->Center(), box->Size()), box});
}

void WaterManager::Deinitialize() {
    s_WatersManager = {};
    UnderwaterBlockers.Clear();
}

/// `body` is a point or a collider.
template <class T>
static Ref<Water> FindWaterAround(const Ref<WatersManager>& waters, const T& body) {
    if (!waters) return {};
    // Entries may be empty. Where waters overlap, the first one in the list wins.
    const auto* found = waters->Waters().Find([&](const auto& water) { return water && water->IsInsideWater(body); });
    return found ? *found : nullptr;
}

Ref<Water> WaterManager::GetWaterOnPosition(engine::Vector3 point) { return FindWaterAround(s_WatersManager, point); }
Ref<Water> WaterManager::GetIntersectingWater(const Ref<engine::Collider>& collider) {
    return FindWaterAround(s_WatersManager, collider);
}

// `water` is overwritten on a miss too, with an empty reference.
bool WaterManager::IsInsideWater(const Ref<engine::Collider>& collider, Ref<Water>& water) {
    water = GetIntersectingWater(collider);
    return bool(water);
}

bool WaterManager::IsUnderwaterBlocked(engine::Vector3 point) {
    // Activity is tested at each query, so a blocker can be switched on and off without being
    // added again.
    return UnderwaterBlockers.Find(
        [&](const OBBCalc& box) { return box.trigger && box.trigger->Sceneling()->IsActive() && box.IsInside(point); });
}
bool WaterManager::IsUnderwaterBlocked(const Ref<engine::Collider>& collider) {
    return IsUnderwaterBlocked(collider->WorldBounds().Center());
}

}
