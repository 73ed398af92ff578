/*
 * Tests four places around a vehicle in a fixed order and returns the first where a character fits
 * and which can be reached from the vehicle's middle. If all of them fail, the top of its bounds
 * is returned without a test.
 */
#include "world/vehicles/drivers/RoomToLeave.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Physics, engine::Vector3;

engine::Vector3 RoomToLeave(const VehicleComponents& vehicle, Vector3 wished) {
    constexpr float Girth = 0.3f, Knee = 0.5f, Head = 1.5f, Clearance = 0.8f; // metres
    constexpr engine::LayerMask Solid{LayerMasks::Obstacles.bits | LayerMasks::Of({Layers::Impact}).bits};
    const auto object = vehicle.Component::Sceneling();
    const engine::Filter solid{.layers = Solid, .hitsTriggers = false, .without = object};
    // Starts as a single point, so a vehicle with no active solid collider still has a box, of
    // size zero.
    engine::Bounds bounds = engine::Bounds::Around(object->Position(), {});
    for (const auto& collider : vehicle.AllColliders)
        if (collider && !collider->IsTrigger() && collider->IsActiveAndEnabled()) bounds.Add(collider->WorldBounds());
    const Vector3 centre = bounds.Center(), size = bounds.Size(), ahead = object->Forward().Flat().Unit();
    const Vector3 base{centre.x, wished.y, centre.z}, heart = base + Vector3::Up;
    // The sideways part of the wish. Taking it off twice mirrors the place: 1.2 m to the right
    // becomes 1.2 m to the left.
    const Vector3 side = engine::ProjectOnPlane((wished - object->Position()).Flat(), ahead);
    // Half the box's extent along the heading plus clearance: facing x with a size of 4 m there, 4
    // / 2 + 0.8 = 2.8 m.
    const Vector3 end = ahead * ((std::abs(ahead.x) * size.x + std::abs(ahead.z) * size.z) / 2 + Clearance);
    const auto isFree = [&](Vector3 place) {
        const Vector3 way = place + Vector3::Up - heart;
        // Room to stand is not enough: the sphere's path from the middle rules out places behind a
        // wall. The filter leaves out the vehicle, in which that path starts.
        return Physics::IsCapsuleFree(place + Vector3::Up * Knee, place + Vector3::Up * Head, Girth, solid) &&
               !Physics::CastSphere(heart, Girth / 2, way.Unit(), way.Length(), solid);
    };
    for (const Vector3 place : {wished, wished - side * 2, base - end, base + end})
        if (isFree(place)) return place;
    return {centre.x, bounds.max.y, centre.z};
}

}
