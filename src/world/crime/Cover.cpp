/*
 * Answers whether a spot or a swimmer is hidden from view above. Neither function keeps state: one
 * judges the rendered boxes of nearby colliders, the other the depth that the swim controller
 * reports.
 */
#include "world/crime/Cover.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "world/characters/HumanAgent.h"
#include "world/player/SwimController.h"

namespace App {

using engine::Vector3;

bool IsUnderCover(Vector3 place) {
    constexpr float Reach = 3.5f, Head = 2, Narrowest = 1.7f, Widest = 9, Highest = 14; // metres
    std::array<engine::Ref<engine::Collider>, 32> near;
    const engine::LayerMask things{LayerMasks::Obstacles.bits | 1u << Layers::Impact};
    const int count = engine::Physics::FindInSphere(near, place + Vector3::Up, Reach, {.layers = things});
    return std::ranges::any_of(std::span(near).first(count), [&](const auto& collider) {
        const auto renderer = collider->Sceneling()->template FindComponent<engine::Renderer>();
        if (!renderer) return false;
        const engine::Bounds box = renderer->WorldBounds();
        const Vector3 size = box.max - box.min;
        // With the place on level ground, a tree 4 m wide and 6 m high counts. A pole 0.5 m wide
        // is too narrow, a wall 12 m long too wide, and a box ending 1 m up is below his head.
        const bool isRoof = std::min(size.x, size.z) > Narrowest && std::max(size.x, size.z) < Widest &&
                            size.y < Highest && box.max.y > place.y + Head;
        return isRoof && place.x > box.min.x && place.x < box.max.x && place.z > box.min.z && place.z < box.max.z;
    });
}

bool IsSubmerged(const HumanAgent& swimmer) {
    constexpr float Murky = 1.2f; // metres
    const auto& swimming = swimmer.SwimController();
    return swimming && swimming->IsUnderwater() && swimming->DepthUnderwater() > Murky;
}

}
