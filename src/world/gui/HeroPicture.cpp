/*
 * Projects the hero's head and feet through the camera and builds a screen rectangle around them.
 */
#include "world/gui/HeroPicture.h"
#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Rect, engine::Vector3;

Rect HeroPicture() {
    constexpr float HalfWidth = 0.28f, AboveEyes = 0.2f; // metres
    const auto director = ServiceLocator::Get<GameplayDirector>(false);
    const auto hero = director ? director->Player() : nullptr;
    const auto camera = ServiceLocator::GetCamera();
    if (!hero || !camera || hero->GetVehicle() || !hero->Animator()) return {};
    const auto head = hero->Animator()->Bone(engine::HumanBone::Head);
    if (!head) return {};
    // A point beside the head, along the camera's right, gives the width in pixels, so it shrinks
    // with distance as the height does.
    const Vector3 top = camera->WorldToScreen(head->Position() + Vector3::Up * AboveEyes),
                  feet = camera->WorldToScreen(hero->Position()),
                  side = camera->WorldToScreen(head->Position() + camera->Sceneling()->Right() * HalfWidth),
                  middle = camera->WorldToScreen(head->Position());
    // A depth of 0 or less lies behind the camera, where the projected x and y are meaningless.
    if (top.z <= 0 || feet.z <= 0) return {};
    const float half = std::abs(side.x - middle.x), low = std::min(top.y, feet.y);
    const float left = std::min(top.x, feet.x) - half, right = std::max(top.x, feet.x) + half;
    // With top (500, 700), feet (520, 300) and half 40 this gives x 460, y 300, width 100 and
    // height 400.
    return {left, low, right - left, std::abs(top.y - feet.y)};
}

}
