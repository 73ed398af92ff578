/*
 * Casts the rays used for climbing and keeps the last result of each, so callers can ask about a
 * hit without casting again. A group of four rays shares one mask and one distance, handed out
 * when the object is created.
 */
#include "player/ClimbRaycast.h"
#include "app/Layers.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"

ENGINE_DESCRIBE(App::ClimbRaycast) {
    type.Field("transform", &ClimbRaycast::transform);
    type.Field("mask", &ClimbRaycast::mask);
    type.Field("distance", &ClimbRaycast::distance);
    type.Field("delay", &ClimbRaycast::delay);
}
ENGINE_DESCRIBE(App::ClimbRaycasts) {
    type.Field("fullMask", &ClimbRaycasts::fullMask);
    type.Field("distance", &ClimbRaycasts::distance);
    type.Field("headRaycast", &ClimbRaycasts::headRaycast);
    type.Field("topRaycast", &ClimbRaycasts::topRaycast);
    type.Field("bottomRaycast", &ClimbRaycasts::bottomRaycast);
    type.Field("topEdgeRaycast", &ClimbRaycasts::topEdgeRaycast);
}

namespace App {

void ClimbRaycast::Refresh(bool isForced) {
    const double now = engine::Time::PhysicsNow();
    // An unforced call waits until more than delay has passed: with a delay of 0.5 and a check at
    // 10.0, a call at 10.4 keeps the old result and one at 10.6 casts. Forcing skips the wait but
    // not the need for a transform.
    if (!transform || (!isForced && lastCheckTime + delay >= now)) return;
    lastCheckTime = now;
    raycastHit = engine::Physics::CastRay(transform->Position(), transform->Forward(), distance, {.layers = mask, .hitsTriggers = false});
    hit = bool(raycastHit);
    // A miss overwrites the distance of any earlier hit with 999.
    hitDistance = hit ? raycastHit.distance : 999;
}

bool ClimbRaycast::HitClimbable() { return Hit() && raycastHit.collider && raycastHit.collider->Sceneling()->Layer() == Layers::Climbable; }

void ClimbRaycasts::OnObjectCreated() {
    // Overwrites the mask and distance each ray held; transform and delay stay its own.
    for (ClimbRaycast* each : {&headRaycast, &topRaycast, &bottomRaycast, &topEdgeRaycast}) {
        each->mask = fullMask;
        each->distance = distance;
    }
}

}
