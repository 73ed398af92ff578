#include "world/population/PlainView.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Vector3;

bool IsInPlainView(const engine::Ref<GameplayDirector>& director, Vector3 place, float halfWidth, float reach) {
    constexpr float HalfAngle = 60; // degrees: some more than the picture shows
    const auto own = director->Camera();
    const auto drawn = own && !own->IsEnabled() ? engine::Camera::Main() : own; // the intro has a camera of its own
    if (!drawn) return false;
    const engine::Sceneling& camera = *drawn->Sceneling();
    const Vector3 eye = camera.Position(), way = place - eye;
    constexpr float Elsewhere = 70, More = 60; // metres: a shot of a place far away is there to be looked at
    if (director->Player() && Distance(eye, director->Player()->Position()) > Elsewhere) reach += More;
    if (way.Length() > reach || Angle(way.Flat(), camera.Forward().Flat()) > HalfAngle) return false;
    const Vector3 side = Cross(Vector3::Up, way).Unit();
    const auto isFree = [](Vector3 from, Vector3 to) {
        return !engine::Physics::CastLine(from, to,
                                          {.layers = LayerMasks::Obstacles, .hitsTriggers = false, .isStale = true});
    };
    constexpr float Head = 1.6f, Middle = 0.9f; // metres; one sees a car below the roof of a bus shelter
    for (const float aside : {0.0f, halfWidth, -halfWidth})
        for (const float height : {Head, Middle})
            if (isFree(eye, place + side * aside + Vector3::Up * height)) return true;
    constexpr float Step = 0.8f; // metres: from a lamp post or a corner it is only one to where he sees it
    return std::ranges::any_of(std::array{Step, -Step}, [&](float aside) {
        const Vector3 next = eye + side * aside;
        return isFree(eye, next) && isFree(next, place + Vector3::Up * Middle);
    });
}

}
