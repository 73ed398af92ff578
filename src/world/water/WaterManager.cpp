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
    UnderwaterBlockers.Clear();
    for (const auto& blocker : ServiceLocator::GetScenelings(Tags::UnderwaterBlocker))
        if (const auto box = blocker->FindComponent<engine::BoxCollider>())
            UnderwaterBlockers.Add({engine::Bounds::Around(box->Center(), box->Size()), box});
}

void WaterManager::Deinitialize() {
    s_WatersManager = {};
    UnderwaterBlockers.Clear();
}

Ref<Water> WaterManager::GetWaterOnPosition(engine::Vector3 point) {
    const auto* found = s_WatersManager ? s_WatersManager->Waters().Find([&](const Ref<Water>& water) {
        return water && water->IsInsideWater(point);
    })
                                        : nullptr;
    return found ? *found : Ref<Water>();
}

Ref<Water> WaterManager::GetIntersectingWater(const Ref<engine::Collider>& collider) {
    const auto* found = s_WatersManager ? s_WatersManager->Waters().Find([&](const Ref<Water>& water) {
        return water && water->IsInsideWater(collider);
    })
                                        : nullptr;
    return found ? *found : Ref<Water>();
}

bool WaterManager::IsInsideWater(const Ref<engine::Collider>& collider, Ref<Water>& water) {
    water = GetIntersectingWater(collider);
    return bool(water);
}

bool WaterManager::IsUnderwaterBlocked(engine::Vector3 point) {
    return UnderwaterBlockers.Find(
        [&](const OBBCalc& box) { return box.trigger && box.trigger->Sceneling()->IsActive() && box.IsInside(point); });
}
bool WaterManager::IsUnderwaterBlocked(const Ref<engine::Collider>& collider) {
    return IsUnderwaterBlocked(collider->WorldBounds().Center());
}

}
