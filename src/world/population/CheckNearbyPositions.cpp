/*
 * Offers spawn places that keep themselves on the ground and can tell whether they are occupied.
 * Each trigger drops its box onto the ground below at intervals, and FindSpawnPosition asks the
 * triggers in list order whether their rays hit something.
 */
#include "world/population/CheckNearbyPositions.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

ENGINE_DESCRIBE(App::CollisionCheckTrigger) {
    ENGINE_FIELD(Yoffset);
    ENGINE_FIELD(raycastMask);
    ENGINE_FIELD(checkFrequency);
}
ENGINE_DESCRIBE(App::CheckNearbyPositions) { ENGINE_FIELD(collisionCheckTriggers); }

namespace App {

using engine::Vector3;

void CollisionCheckTrigger::OnObjectCreated() {
    collider = FindComponent<engine::BoxCollider>();
    checkTimer.Run(checkFrequency);
}

Vector3 CollisionCheckTrigger::Position() const { return collider->WorldBounds().Center(); }

void CollisionCheckTrigger::OnPhysicsStep(float) {
    if (!checkTimer.Done()) return;
    checkTimer.Run(checkFrequency);
    // The base's position is that of the object; the one declared here would give the centre of
    // the box.
    Vector3 place = BaseBehaviour::Position();
    // Starts above and ends as far below: with 40, the ray covers 80 metres. Without ground the
    // box stays where it is.
    const auto ground = engine::Physics::CastRay(place + Yoffset * Vector3::Up, -Vector3::Up, 2 * Yoffset,
                                                 {.layers = raycastMask, .without = Sceneling()});
    if (!ground) return;
    // Half its height up, a box centred on its object stands on the ground: ground at 3 and height
    // 2 give 4.
    place.y = ground.point.y + collider->Size().y / 2;
    SetPosition(place);
}

bool CollisionCheckTrigger::IsColliding() const {
    const Vector3 centre = Position();
    const auto isCrossed = [&](Vector3 axis, float size) {
        // ClosestPoint keeps both ends of the ray within the collider.
        const Vector3 from = collider->ClosestPoint(centre + axis * (size / 2)),
                      to = collider->ClosestPoint(centre - axis * (size / 2));
        return bool(
            engine::Physics::CastRay(from, (to - from).Unit(), size, {.layers = raycastMask, .without = Sceneling()}));
    };
    return isCrossed(Sceneling()->Right(), collider->Size().x) || isCrossed(Sceneling()->Forward(), collider->Size().y);
}

engine::Ref<CollisionCheckTrigger> CheckNearbyPositions::FindSpawnPosition() const {
    for (const auto& trigger : collisionCheckTriggers)
        if (trigger && !trigger->IsColliding()) return trigger;
    return collisionCheckTriggers.IsEmpty() ? nullptr : collisionCheckTriggers[0];
}

}
