/*
 * Casts the rays that probe the wall and caches their answers, so that repeated questions share
 * one cast. Hit, HitClimbable and GetHitDistance refresh a stale answer first; GetRaycastHit
 * returns the stored one as it is.
 */
#include "world/player/ClimbRaycast.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"

ENGINE_DESCRIBE(App::ClimbRaycast) {
    ENGINE_FIELD(transform);
    ENGINE_FIELD(mask);
    ENGINE_FIELD(distance);
    ENGINE_FIELD(delay);
}
ENGINE_DESCRIBE(App::ClimbRaycasts) {
    ENGINE_FIELD(fullMask);
    ENGINE_FIELD(distance);
    ENGINE_FIELD(headRaycast);
    ENGINE_FIELD(topRaycast);
    ENGINE_FIELD(bottomRaycast);
    ENGINE_FIELD(topEdgeRaycast);
}

namespace App {

void ClimbRaycast::Refresh(bool isForced) {
    const double now = engine::Time::PhysicsNow();
    // An answer holds up to and including its delay: even with a delay of 0, a second unforced
    // question at the same physics time reuses the first cast.
    if (!transform || (!isForced && lastCheckTime + delay >= now)) return;
    lastCheckTime = now;
    raycastHit = engine::Physics::CastRay(transform->Position(), transform->Forward(), distance,
                                          {.layers = mask, .hitsTriggers = false});
    hit = bool(raycastHit);
    hitDistance = hit ? raycastHit.distance : 999;
}

bool ClimbRaycast::HitClimbable() {
    return Hit() && raycastHit.collider && raycastHit.collider->Sceneling()->Layer() == Layers::Climbable;
}

void ClimbRaycasts::OnObjectCreated() {
    // This replaces whatever mask and distance a ray had of its own.
    for (ClimbRaycast* each : {&headRaycast, &topRaycast, &bottomRaycast, &topEdgeRaycast}) {
        each->mask = fullMask;
        each->distance = distance;
    }
}

}
