#include "world/population/PlainView.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Vector3;

bool IsInPlainView(const engine::Ref<GameplayDirector>& director, Vector3 place, float halfWidth, float reach) {
    constexpr float HalfAngle = 60, HeadHeight = 1.6f; // degrees: some more than the picture shows; metres
    const auto own = director->Camera();
    const auto drawn = own && !own->IsEnabled() ? engine::Camera::Main() : own; // the intro has a camera of its own
    if (!drawn) return false;
    const engine::Sceneling& camera = *drawn->Sceneling();
    const Vector3 eye = camera.Position(), way = place - eye;
    constexpr float Elsewhere = 70, More = 60; // metres: a shot of a place far away is there to be looked at
    if (director->Player() && Distance(eye, director->Player()->Position()) > Elsewhere) reach += More;
    if (way.Length() > reach || Angle(way.Flat(), camera.Forward().Flat()) > HalfAngle) return false;
    const Vector3 aside = Cross(Vector3::Up, way).Unit() * halfWidth;
    const auto isSeen = [&](Vector3 point) {
        return !engine::Physics::CastLine(eye, point + Vector3::Up * HeadHeight,
                                          {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
    };
    return isSeen(place) || isSeen(place + aside) || isSeen(place - aside);
}

}
