/*
 * Helpers for a chase that keep no state of their own: turning to a target, testing the view,
 * choosing a victim and giving up a driver. Two of them also change the caller's variables:
 * `NearestCandidate` shortens the list and `StopDriver` empties the reference.
 */
#include "world/ai/machines/Pursuit.h"
#include "engine/loop/Time.h"
#include "engine/scene/Sceneling.h"
#include "foundation/app/NavMeshAreas.h"
#include "world/ai/NavMeshUtils.h"
#include "world/characters/damage/Health.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App::Pursuit {

using engine::Quaternion, engine::Ref, engine::Sceneling, engine::Vector3;

engine::NavFilter HumanoidFilter() {
    return {NavMeshAgents::Humanoid(), engine::NavFilter::AllAreas, engine::NavFilter::AreasOwn};
}

void RotateTo(Sceneling& body, Vector3 position) {
    constexpr float Rate = 30; // per second
    if (!IsSet(position) || position == body.Position()) return;
    // At 60 frames a second the share is 30 / 60 = 0.5, about half of the remaining turn.
    body.SetRotation(engine::Lerp(Quaternion::Look(body.Forward()), Quaternion::Look(position - body.Position()),
                                  engine::Time::Delta() * Rate));
}

// The threshold is a cosine, height ignored: 0.5 accepts 60 degrees to either side.
bool IsFacing(const Sceneling& body, Vector3 position, float threshold) {
    return engine::Dot((position - body.Position()).Flat().Unit(), body.Forward().Flat().Unit()) >= threshold;
}

// Drops the dead and inactive from the caller's list for good. Null if nobody remains; at equal
// distance the earlier one wins.
Ref<Sceneling> NearestCandidate(engine::List<Ref<Sceneling>>& candidates, Vector3 from) {
    candidates.RemoveAll([](const Ref<Sceneling>& candidate) {
        const auto health = candidate && candidate->IsActive() ? candidate->FindComponent<Health>() : nullptr;
        return !health || health->GetCurrentHealthNumeric() <= 0;
    });
    Ref<Sceneling> nearest;
    for (const auto& candidate : candidates)
        if (!nearest || Distance(candidate->Position(), from) < Distance(nearest->Position(), from))
            nearest = candidate;
    return nearest;
}

void StopDriver(Ref<AbstractVehicleDriver>& driver, bool isKickOut) {
    // Emptied first, so a repeated call does nothing.
    const auto stopped = std::exchange(driver, {});
    if (!stopped || !stopped->Vehicle()) return;
    if (isKickOut)
        stopped->HandleKickOutOffVehicle(true, false, false);
    else
        stopped->Stop();
}

}
