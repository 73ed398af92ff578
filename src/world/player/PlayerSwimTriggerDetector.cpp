/*
 * Finds out whether a collider is in water, twice a second and whenever it enters or leaves a
 * water or blocker trigger. CheckWater does the work for both paths and reports through
 * SetIsInsideWater, which raises one of the two events.
 */
#include "world/player/PlayerSwimTriggerDetector.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "world/water/Water.h"
#include "world/water/WaterManager.h"

ENGINE_DESCRIBE(App::PlayerSwimTriggerDetector) {
    ENGINE_FIELD(useWaterSurfaceYPosition);
    ENGINE_FIELD(walkUnderwaterOffset);
}

namespace App {

constexpr float CheckEvery = 0.5f; ///< seconds

void PlayerSwimTriggerDetector::OnObjectCreated() {
    thisCollider = FindComponent<engine::Collider>();
    checkTimer.Run(CheckEvery);
}

void PlayerSwimTriggerDetector::SetIsInsideWater(bool isInside) {
    isInsideWater = isInside;
    if (isInside)
        OnStartSwim.Raise(currentWater);
    else
        OnEndSwim.Raise();
}

bool PlayerSwimTriggerDetector::IsTopInsideWater() const {
    return bool(WaterManager::GetWaterOnPosition(thisCollider->WorldBounds().max));
}

void PlayerSwimTriggerDetector::CheckWater() {
    // Stored first, because SetIsInsideWater hands it to the listeners of OnStartSwim.
    currentWater = WaterManager::GetIntersectingWater(thisCollider);
    IsWaterBlocked = WaterManager::IsUnderwaterBlocked(thisCollider);
    // With the surface at 10 and an offset of 0.05, the collider's lower end must be below 10.05.
    // Without useWaterSurfaceYPosition, touching unblocked water is enough.
    SetIsInsideWater(currentWater && !IsWaterBlocked &&
                     (!useWaterSurfaceYPosition ||
                      thisCollider->WorldBounds().min.y < currentWater->WaterSurfaceYpos() + walkUnderwaterOffset));
}

void PlayerSwimTriggerDetector::OnPhysicsStep(float) {
    if (!checkTimer.Done()) return;
    CheckWater();
    checkTimer.Run(CheckEvery);
}

void PlayerSwimTriggerDetector::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    const engine::Name tag = other->Sceneling()->Tag();
    // Blockers count too, as crossing one can change the result while the water stays the same.
    if (tag == Tags::Water || tag == Tags::UnderwaterBlocker) CheckWater();
}

}
