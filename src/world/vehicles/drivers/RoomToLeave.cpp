#include "world/vehicles/drivers/RoomToLeave.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Physics, engine::Vector3;

bool IsSomebodyAt(Vector3 place) {
    constexpr float Girth = 0.35f; // metres
    return !Physics::IsCapsuleFree(place + Vector3::Up * 0.5f, place + Vector3::Up * 1.5f, Girth,
                                   {.layers = LayerMasks::Of({Layers::Enemy, Layers::NPC}), .hitsTriggers = false});
}

static bool HasGround(Vector3 place) {
    constexpr float Above = 1, Drop = 2.5f, Wading = 1; // metres
    const engine::RayHit ground = Physics::CastRay(place + Vector3::Up * Above, Vector3::Down, Above + Drop,
                                                   {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    return ground && !Physics::CastRay(ground.point + Vector3::Up * (Wading + Drop), Vector3::Down, Drop,
                                       {.layers = LayerMasks::Of({Layers::Water})});
}

/// Another vehicle comes there before he has closed the door.
static bool IsInTraffic(const VehicleComponents& vehicle, Vector3 place) {
    constexpr float Reach = 30, Slow = 2, Girth = 0.6f; // metres, metres a second, metres
    constexpr float Soon = 2.5f, Step = 0.15f;          // seconds
    std::array<engine::Ref<engine::Collider>, 64> found;
    const engine::Filter others{
        .layers = LayerMasks::Of({Layers::Impact}), .hitsTriggers = false, .without = vehicle.Component::Sceneling()};
    const Vector3 chest = place + Vector3::Up;
    const int count = Physics::FindInSphere(found, chest, Reach, others);
    return std::ranges::any_of(std::span(found).first(size_t(count)), [&](const auto& collider) {
        const engine::Ref<VehicleComponents> other = collider->Sceneling()->template FindInParents<VehicleComponents>();
        const Vector3 velocity = other && other->Rigidbody() ? other->Rigidbody()->Velocity() : Vector3();
        if (velocity.Length() < Slow) return false;
        for (float time = 0; time < Soon; time += Step)
            if (const Vector3 there = chest - velocity * time; Distance(collider->ClosestPoint(there), there) < Girth)
                return true;
        return false;
    });
}

bool IsDangerousToLeaveAt(const VehicleComponents& vehicle, Vector3 place) {
    constexpr float SteppingSpeed = 6; // metres a second; from a faster one he tumbles to a side of its own
    const bool isSlow = !vehicle.Rigidbody() || vehicle.Rigidbody()->Velocity().Length() <= SteppingSpeed;
    return isSlow && (!HasGround(place) || IsInTraffic(vehicle, place));
}

engine::Vector3 RoomToLeave(const VehicleComponents& vehicle, Vector3 wished) {
    constexpr float Girth = 0.3f, Knee = 0.5f, Head = 1.5f, Clearance = 0.8f; // metres
    constexpr engine::LayerMask Solid{LayerMasks::Obstacles.bits | LayerMasks::Of({Layers::Impact}).bits};
    const auto object = vehicle.Component::Sceneling();
    const engine::Filter solid{.layers = Solid, .hitsTriggers = false, .without = object};
    engine::Bounds bounds = engine::Bounds::Around(object->Position(), {});
    for (const auto& collider : vehicle.AllColliders)
        if (collider && !collider->IsTrigger() && collider->IsActiveAndEnabled()) bounds.Add(collider->WorldBounds());
    const Vector3 centre = bounds.Center(), size = bounds.Size(), ahead = object->Forward().Flat().Unit();
    const Vector3 base{centre.x, wished.y, centre.z}, heart = base + Vector3::Up;
    const Vector3 side = engine::ProjectOnPlane((wished - object->Position()).Flat(), ahead);
    const Vector3 end = ahead * ((std::abs(ahead.x) * size.x + std::abs(ahead.z) * size.z) / 2 + Clearance);
    const auto isFree = [&](Vector3 place) {
        const Vector3 way = place + Vector3::Up - heart;
        return Physics::IsCapsuleFree(place + Vector3::Up * Knee, place + Vector3::Up * Head, Girth, solid) &&
               !Physics::CastSphere(heart, Girth / 2, way.Unit(), way.Length(), solid);
    };
    const Vector3 places[] = {wished, wished - side * 2, base - end, base + end};
    for (const Vector3 place : places)
        if (!IsSomebodyAt(place) && isFree(place) && HasGround(place)) return place;
    for (const Vector3 place : places)
        if (!IsSomebodyAt(place) && isFree(place)) return place;
    for (const Vector3 place : places)
        if (isFree(place)) return place;
    return {centre.x, bounds.max.y, centre.z};
}

}
