/*
 * Finds what the crosshair points at on each physics step and moves its own object there. The step
 * builds the camera ray, shifts its start forward to the player, casts it and stores the first hit
 * that is not a sensor. DirectionFrom reads that stored hit, while GetDirection builds the ray
 * afresh. Initialize must have supplied a camera before anything asks for the aim; the step itself
 * just waits for one.
 */
#include "world/weapons/VirtualTarget.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/hits/Hits.h"

ENGINE_DESCRIBE(App::VirtualTarget) {}

namespace App {

constexpr float Farthest = 1000, FarthestGround = 10000; ///< metres
constexpr engine::LayerMask Aimable =
    LayerMasks::Of({Layers::Default, Layers::Water, Layers::Impact, Layers::Enemy, Layers::Climbable, Layers::Ground});

// The array is scanned in the order in which the cast filled it, so that order decides which hit
// counts. No hits, or sensors alone, give an empty one.
static engine::RayHit CastPastSensors(const engine::Ray& ray) {
    std::array<engine::RayHit, 32> hits; // a crowd carries several sensors each
    const int count = engine::Physics::CastRay(hits, ray.origin, ray.direction, Farthest, {.layers = Aimable});
    for (const engine::RayHit& hit : std::span(hits).first(count))
        if (!IsSensor(hit.collider)) return hit;
    return {};
}

/// Along the ray. From steeply above, his head comes long before his feet, and so does whoever stands at arm's length.
static float WayToHim(const engine::Ray& ray, const PlayerAgent& hero) {
    constexpr float Height = 1.8f; // metres
    const auto way = [&](engine::Vector3 place) { return Dot(place - ray.origin, ray.direction); };
    const float feet = way(hero.Position());
    const bool isStanding = hero.IsGrounded() && !hero.GetVehicle();
    // Looking straight down from 5 m above his feet, the feet are 5 m along the ray and the head
    // 3.2 m, so 3.2 is used. The lower bound of 0 keeps the start from moving backwards when he is
    // behind the camera.
    return std::max(0.0f, isStanding ? std::min(feet, way(hero.Position() + engine::Vector3::Up * Height)) : feet);
}

void VirtualTarget::Initialize(const engine::Ref<engine::Camera>& camera,
                               const engine::Ref<engine::Sceneling>& crosshair) {
    _camera = camera;
    crossHair = crosshair;
    m_Director = FindInParents<GameplayDirector>();
}

engine::Ray VirtualTarget::Aim() const {
    if (!crossHair || !crossHair->IsActiveSelf()) return _camera->ViewportRay({0.5f, 0.5f});
    const engine::Vector3 place = crossHair->Position();
    return _camera->ScreenRay({place.x, place.y});
}

engine::Vector3 VirtualTarget::GetDirection() const { return Aim().direction; }

engine::Vector3 VirtualTarget::DirectionFrom(engine::Vector3 from, engine::Vector3 fallback) const {
    return hit ? (hit.point - from).Unit() : fallback;
}

void VirtualTarget::OnPhysicsStep(float) {
    if (!_camera) return;
    engine::Ray ray = Aim();
    if (const auto player =
            m_Director ? m_Director->Player() : nullptr) // what stands between the camera and him is behind him
        ray.origin = ray.At(WayToHim(ray, *player));
    hit = CastPastSensors(ray);
    Hitting = bool(hit);
    // The range counts from the shifted start: with him 4 m ahead, the point in the sky lies 1004
    // m from the camera.
    Sceneling()->SetPosition(Hitting ? hit.point : ray.origin + ray.direction * Farthest);
}

engine::Vector3 VirtualTarget::GetGroundHitPoint() {
    const engine::Ray ray = Aim();
    hit = engine::Physics::CastRay(ray.origin, ray.direction, FarthestGround,
                                   {.layers = LayerMasks::Of({Layers::Ground})});
    return hit.point;
}

}
