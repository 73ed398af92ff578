/*
 * Keeps track of the water that a collider touches and of whether it is partly or wholly below the
 * surface. Trigger events and a timed check in the physics step both lead to CheckActiveWater,
 * which keeps the current water while it still holds the collider and otherwise looks for another.
 * SetIsUnderWater then calls the on and off hooks, only when the state changes.
 */
#include "world/water/BaseUnderwaterTrigger.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "world/water/Water.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::BaseUnderwaterTrigger) {}

namespace App {

using engine::Ref;

void BaseUnderwaterTrigger::OnObjectCreated() {
    thisRigidbody = FindComponent<engine::Body>();
    thisCollider = FindComponent<engine::Collider>();
    OnInitialize();
}

// activeWater is kept, so if the object is still submerged the next timed check calls
// OnUnderwaterOn again.
void BaseUnderwaterTrigger::OnObjectEnabled() { SetIsUnderWater(false); }

void BaseUnderwaterTrigger::SetActiveWater(const Ref<Water>& water) {
    activeWater = water;
    underwaterStateChecker.Run(CHECK_FREQUENCY);
}

void BaseUnderwaterTrigger::TriggerChanged(const Ref<engine::Collider>& collider) {
    const engine::Name tag = collider->Sceneling()->Tag();
    if (tag == Tags::UnderwaterBlocker || tag == Tags::Water) CheckActiveWater();
}

void BaseUnderwaterTrigger::CheckActiveWater() {
    if (activeWater && activeWater->ColliderInsideWater(thisCollider)) return;
    isPartialyUnderwater = false;
    // Has to come before activeWater is cleared: CustomWaterUpforce still needs the water in
    // OnUnderwaterOff to take its collider out.
    SetIsUnderWater(false);
    activeWater = {};
    if (WaterManager::IsUnderwaterBlocked(Sceneling()->Position())) return;
    if (const auto water = WaterManager::GetIntersectingWater(thisCollider)) SetActiveWater(water);
}

void BaseUnderwaterTrigger::SetIsUnderWater(bool isUnder) {
    if (std::exchange(isUnderWater, isUnder) == isUnder) return;
    if (isUnder)
        OnUnderwaterOn();
    else
        OnUnderwaterOff();
}

void BaseUnderwaterTrigger::OnFixedUpdate(float) {
    if (!activeWater || !underwaterStateChecker.Done()) return;
    CheckActiveWater(); // an object disabled in the water and enabled elsewhere sends no trigger exit
    if (!activeWater) return;
    isPartialyUnderwater = IsPartialyUnderwater_Internal();
    // With the surface at 10, a box from 9 to 11 is only partly under; one from 8 to 10 is wholly
    // under, since touching the surface counts.
    SetIsUnderWater(isPartialyUnderwater && IsUnderwater_Internal());
    underwaterStateChecker.Run(CHECK_FREQUENCY);
}

bool BaseUnderwaterTrigger::IsPartialyUnderwater_Internal() const {
    return thisCollider->WorldBounds().min.y < activeWater->WaterSurfaceYpos();
}
bool BaseUnderwaterTrigger::IsUnderwater_Internal() const {
    return thisCollider->WorldBounds().max.y <= activeWater->WaterSurfaceYpos();
}

}
