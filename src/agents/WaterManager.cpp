/*
 * Finds the water at a point or around a collider by searching the scene for tagged objects. A
 * body of water counts only if its bounds match and no underwater blocker covers the place, so
 * Water and WaterManager call each other. No result is kept between calls.
 */
#include "agents/WaterManager.h"
#include "agents/Water.h"
#include "app/Tags.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(App::WatersManager) {}
ENGINE_DESCRIBE(App::Water) {}

namespace App {

using engine::Collider;
using engine::Ref;

bool Water::IsInsideWater(engine::Vector3 point) const {
    // The bounds are tested first, so the search for blockers runs only for water that could
    // match. The water object needs a collider beside it.
    return FindComponent<Collider>()->WorldBounds().Contains(point) && !WaterManager::IsUnderwaterBlocked(point);
}
bool Water::IsInsideWater(const Ref<Collider>& collider) const {
    return FindComponent<Collider>()->WorldBounds().Touches(collider->WorldBounds()) && !WaterManager::IsUnderwaterBlocked(collider);
}
void Water::ManualSplash(engine::Vector3, float) { engine::NotBuiltYet(); }

void WaterManager::Initialize(const Ref<WatersManager>&) { engine::NotBuiltYet(); }
void WaterManager::Deinitialize() { engine::NotBuiltYet(); }

/// The first object with this tag whose component passes.
template <class T>
static Ref<T> FirstOf(engine::Name tag, auto&& passes) {
    engine::List<Ref<engine::Sceneling>> objects;
    engine::Scenes::FindAllByTag(tag, objects);
    for (const auto& object : objects)
        if (const auto component = object->FindComponent<T>(); component && passes(*component)) return component;
    return {};
}

static Ref<Water> FindWater(const auto& what) { return FirstOf<Water>(Tags::Water, [&](const Water& water) { return water.IsInsideWater(what); }); }
Ref<Water> WaterManager::GetWaterOnPosition(engine::Vector3 point) { return FindWater(point); }
Ref<Water> WaterManager::GetIntersectingWater(const Ref<Collider>& collider) { return FindWater(collider); }

bool WaterManager::IsUnderwaterBlocked(engine::Vector3 point) {
    // A point inside a box is its own closest point. For a box from 0 to 2 on each axis, (1, 1, 1)
    // comes back unchanged and is blocked, while (3, 1, 1) gives (2, 1, 1) and is not.
    return bool(FirstOf<engine::BoxCollider>(Tags::UnderwaterBlocker, [&](const Collider& box) { return box.ClosestPoint(point) == point; }));
}
// Only the centre of the bounds decides, so a collider that merely reaches into a blocker still
// counts as in water.
bool WaterManager::IsUnderwaterBlocked(const Ref<Collider>& collider) { return IsUnderwaterBlocked(collider->WorldBounds().Center()); }

}
