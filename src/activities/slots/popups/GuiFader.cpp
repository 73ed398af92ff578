#include "activities/slots/popups/GuiFader.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE_ENUM(App::Slots::WinAnimType) { type.values = {{"AlphaFade", 0}, {"Move", 1}, {"Scale", 2}}; }
ENGINE_DESCRIBE_ENUM(App::Slots::WindowPosition) {
    type.values = {{"LeftMiddleOut", 0},  {"RightMiddleOut", 1}, {"MiddleBottomOut", 2}, {"MiddleTopOut", 3},
                   {"LeftMiddleIn", 4},   {"RightMiddleIn", 5},  {"MiddleBottomIn", 6},  {"MiddleTopIn", 7},
                   {"CustomPosition", 8}, {"AsIs", 9},           {"Center", 10}};
}
ENGINE_DESCRIBE_ENUM(App::Slots::ScaleType) {
    type.values = {{"CenterXY", 0}, {"CenterX", 1}, {"CenterY", 2}, {"Top", 3},
                   {"Bottom", 4},   {"Left", 5},    {"Right", 6}};
}
ENGINE_DESCRIBE(App::Slots::WindowAnim) {
    ENGINE_FIELD(type);
    ENGINE_FIELD(time);
    ENGINE_FIELD(ease);
    ENGINE_FIELD(toPosition);
    ENGINE_FIELD(customPosition);
    ENGINE_FIELD(scaleType);
}
ENGINE_DESCRIBE(App::Slots::WindowOpions) {
    ENGINE_FIELD(inAnim);
    ENGINE_FIELD(outAnim);
    ENGINE_FIELD(instantiatePosition);
    ENGINE_FIELD(position);
}
ENGINE_DESCRIBE(App::Slots::GuiFader_v2) {
    ENGINE_FIELD(winOptions);
    ENGINE_FIELD(guiPanel);
    type.Event("completeCallback_in", &App::Slots::GuiFader_v2::completeCallback_in);
    type.Event("completeCallback_out", &App::Slots::GuiFader_v2::completeCallback_out);
}

namespace App::Slots {

Vector2 GuiFader_v2::Locate(WindowPosition place, Vector2 custom) const {
    if (place == WindowPosition::CustomPosition) return custom;
    if (place == WindowPosition::AsIs) return startPosition;
    if (place == WindowPosition::Center) return {};
    const Vector2 sides[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    const float outwards = place < WindowPosition::LeftMiddleIn ? 1 : -1;
    return sides[int(place) % 4] * (guiPanel->Parent()->Size() + guiPanel->Size() * outwards) * 0.5f;
}

void GuiFader_v2::Show(const WindowAnim& anim, float presence) {
    Sceneling()->FindOrAdd<engine::CanvasGroup>()->SetAlpha(anim.type == WinAnimType::AlphaFade ? presence : 1);
    Vector2 away, scale{1, 1};
    if (anim.type == WinAnimType::Move) away = Locate(anim.toPosition, anim.customPosition) - startPosition;
    if (anim.type == WinAnimType::Scale) {
        // By scale type: the axes that grow, and the edge that stays.
        const Vector2 axes[] = {{1, 1}, {1, 0}, {0, 1}, {0, 1}, {0, 1}, {1, 0}, {1, 0}};
        const Vector2 edges[] = {{}, {}, {}, {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
        scale = scale - axes[int(anim.scaleType)] * (1 - presence);
        away = edges[int(anim.scaleType)] * guiPanel->Size() * 0.5f;
    }
    guiPanel->SetAnchoredPosition(startPosition + away * (1 - presence));
    guiPanel->Sceneling()->SetLocalScale({scale.x, scale.y, 1});
}

Runlet GuiFader_v2::FadeIn() {
    if (!guiPanel) co_return;
    startPosition = guiPanel->AnchoredPosition();
    startPosition = Locate(winOptions.instantiatePosition, winOptions.position);
    const WindowAnim& anim = winOptions.inAnim;
    co_await Animate(anim.time, [&](float t) { Show(anim, t); }, anim.ease);
    completeCallback_in.Raise();
}

Runlet GuiFader_v2::FadeOut() {
    if (!guiPanel) co_return;
    const WindowAnim& anim = winOptions.outAnim;
    co_await Animate(anim.time, [&](float t) { Show(anim, 1 - t); }, anim.ease);
    completeCallback_out.Raise();
}

}
