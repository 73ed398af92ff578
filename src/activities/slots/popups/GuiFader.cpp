/*
 * Places a popup's panel and animates it in and out by fading, moving or scaling. PlacePanel has
 * to run first, as it stores the resting position that moves and scalings are measured from.
 * FadeIn and FadeOut hand over to Play, which turns progress into a presence from 0 to 1 and
 * passes it to the routine of the chosen kind. The parts are switched on before the way in and off
 * after the way out, and then the matching completion event is raised.
 */
#include "activities/slots/popups/GuiFader.h"
#include "engine/core/Describe.h"

// These numbers must match the enum's order, since Play uses the value as an index into its list
// of times.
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
ENGINE_DESCRIBE(App::Slots::FadeAnim) { ENGINE_FIELD(time); }
ENGINE_DESCRIBE(App::Slots::MoveAnim) {
    ENGINE_FIELD(toPosition);
    ENGINE_FIELD(time);
    ENGINE_FIELD(customPosition);
    ENGINE_FIELD(useMask);
}
ENGINE_DESCRIBE(App::Slots::ScaleAnim) {
    ENGINE_FIELD(scaleType);
    ENGINE_FIELD(time);
}
ENGINE_DESCRIBE(App::Slots::WindowOpions) {
    ENGINE_FIELD(inAnim);
    ENGINE_FIELD(outAnim);
    ENGINE_FIELD(inMoveAnim);
    ENGINE_FIELD(outMoveAnim);
    ENGINE_FIELD(inScaleAnim);
    ENGINE_FIELD(outScaleAnim);
    ENGINE_FIELD(inFadeAnim);
    ENGINE_FIELD(outFadeAnim);
    ENGINE_FIELD(inEase);
    ENGINE_FIELD(outEase);
    ENGINE_FIELD(instantiatePosition);
    ENGINE_FIELD(position);
}
ENGINE_DESCRIBE(App::Slots::GuiFader_v2) {
    ENGINE_FIELD(winOptions);
    ENGINE_FIELD(backGround);
    ENGINE_FIELD(guiPanel);
    ENGINE_FIELD(guiMask);
    type.Event("completeCallback_in", &App::Slots::GuiFader_v2::completeCallback_in);
    type.Event("completeCallback_out", &App::Slots::GuiFader_v2::completeCallback_out);
}

namespace App::Slots {

Vector2 GuiFader_v2::Locate(WindowPosition place, Vector2 custom) const {
    if (place == WindowPosition::CustomPosition) return custom;
    if (place == WindowPosition::AsIs) return startPosition;
    if (place == WindowPosition::Center) return {};
    const Vector2 sides[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    // The first four places lie outside the area and the next four inside, with the sides in the
    // same order. In an area 800 wide, a centred panel of 200 goes to -(800 + 200) / 2 = -500 for
    // LeftMiddleOut, just out of sight, and to -(800 - 200) / 2 = -300 for LeftMiddleIn, flush
    // with the edge.
    const float outwards = place < WindowPosition::LeftMiddleIn ? 1 : -1;
    return sides[int(place) % 4] * ((guiMask ? guiMask : guiPanel->Parent())->Size() + guiPanel->Size() * outwards) *
           0.5f;
}

void GuiFader_v2::PlacePanel(std::optional<Vector2> custom) {
    if (!guiPanel) return;
    // The authored position is read first because Locate returns startPosition for AsIs; without
    // this line such a panel would jump to a stale value.
    startPosition = guiPanel->AnchoredPosition();
    startPosition = Locate(winOptions.instantiatePosition, custom.value_or(winOptions.position));
    guiPanel->SetAnchoredPosition(startPosition);
}

void GuiFader_v2::ShowFaded(float presence) { Sceneling()->FindOrAdd<engine::CanvasGroup>()->SetAlpha(presence); }

void GuiFader_v2::FadeBackGround(float presence) {
    if (backGround) backGround->Sceneling()->FindOrAdd<engine::CanvasGroup>()->SetAlpha(presence);
}

void GuiFader_v2::ShowMoved(const MoveAnim& anim, float presence) {
    if (guiMask) guiMask->Sceneling()->FindOrAdd<engine::RectMask>()->SetEnabled(anim.useMask);
    const Vector2 away = Locate(anim.toPosition, anim.customPosition);
    // Presence 1 gives the resting position and 0 the far end: from -500 to 0, a presence of 0.25
    // gives -375. With AsIs as the far end both are the same and the panel stands still.
    guiPanel->SetAnchoredPosition(away + (startPosition - away) * presence);
    FadeBackGround(presence);
}

void GuiFader_v2::ShowScaled(const ScaleAnim& anim, float presence) {
    // By scale type: the axes that grow, and the edge that stays.
    constexpr Vector2 Axes[] = {{1, 1}, {1, 0}, {0, 1}, {0, 1}, {0, 1}, {1, 0}, {1, 0}};
    constexpr Vector2 Edges[] = {{}, {}, {}, {0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    const Vector2 shrunk = Axes[int(anim.scaleType)] * (1 - presence);
    guiPanel->Sceneling()->SetLocalScale({1 - shrunk.x, 1 - shrunk.y, 1});
    // Half of the lost size is made up for by a shift towards the edge that stays. For Top, a
    // height of 400 and a presence of 0.25, the panel is 100 high and moves up by 400 * 0.75 / 2 =
    // 150, so its top remains at 200.
    guiPanel->SetAnchoredPosition(startPosition + Edges[int(anim.scaleType)] * guiPanel->Size() * shrunk * 0.5f);
    FadeBackGround(presence);
}

void GuiFader_v2::SetInitState() {
    ShowFaded(1);
    FadeBackGround(1);
    // A default scaling at full presence restores the scale and also the resting position, so it
    // undoes a move as well.
    if (guiPanel) ShowScaled({}, 1);
}

void GuiFader_v2::SetPartsActive(bool isActive) {
    for (const Rect& part : {guiMask, guiPanel, backGround}) SetShown(part, isActive);
}

Runlet GuiFader_v2::Play(WinAnimType kind, bool isComing, float delay) {
    // Moving and scaling use the panel unchecked, so a window without one is faded instead.
    if (!guiPanel) kind = WinAnimType::AlphaFade;
    const MoveAnim& move = isComing ? winOptions.inMoveAnim : winOptions.outMoveAnim;
    const ScaleAnim& scale = isComing ? winOptions.inScaleAnim : winOptions.outScaleAnim;
    const FadeAnim& fade = isComing ? winOptions.inFadeAnim : winOptions.outFadeAnim;
    const auto show = [&](float progress) {
        const float presence = isComing ? progress : 1 - progress;
        switch (kind) {
        case WinAnimType::AlphaFade: return ShowFaded(presence);
        case WinAnimType::Move: return ShowMoved(move, presence);
        case WinAnimType::Scale: return ShowScaled(scale, presence);
        }
    };
    // The reset clears what an animation of another kind has left behind. The first state is then
    // shown before the delay, so that a coming window does not appear in full while it waits.
    SetInitState();
    show(0);
    if (delay > 0) co_await engine::Seconds(delay);
    // The order is that of WinAnimType.
    const float times[] = {fade.time, move.time, scale.time};
    co_await Animate(times[int(kind)], show, isComing ? winOptions.inEase : winOptions.outEase);
}

Runlet GuiFader_v2::FadeIn(float delay) {
    // With nothing to animate, the caller goes on at once and the completion event is not raised.
    if (!guiPanel && !backGround) co_return;
    SetPartsActive(true);
    co_await Play(winOptions.inAnim, true, delay);
    completeCallback_in.Raise();
}

Runlet GuiFader_v2::FadeOut(float delay) {
    if (!guiPanel && !backGround) co_return;
    co_await Play(winOptions.outAnim, false, delay);
    SetPartsActive(false);
    completeCallback_out.Raise();
}

}
