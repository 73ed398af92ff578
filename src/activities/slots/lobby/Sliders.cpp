/*
 * Progress bars, and a carousel built from slides. The carousel gives each slide the same list of
 * places, one more than there are slides, and a different place to start from. A move shifts all
 * slides by one place, so no two ever share one, and the page dots follow the number of moves.
 */
#include "activities/slots/lobby/Sliders.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::Slots::SimpleSlider) { ENGINE_FIELD(fillImage); }
ENGINE_DESCRIBE(App::Slots::ProgressSlider) {
    ENGINE_FIELD(posX);
    ENGINE_FIELD(offset);
    ENGINE_FIELD(pointer);
    ENGINE_FIELD(progressImage);
}
ENGINE_DESCRIBE(App::Slots::ProgressBarSlider) { ENGINE_FIELD(full); }
ENGINE_DESCRIBE(App::Slots::GuiSlider) {
    ENGINE_FIELD(sliderTransforms);
    ENGINE_FIELD(navs);
    ENGINE_FIELD(emptyNav);
    ENGINE_FIELD(fullNav);
    ENGINE_FIELD(changeTime);
}

namespace App::Slots {

void ProgressSlider::OnFrame(float) {
    const auto rect = FindComponent<engine::RectTransform>();
    if (!progressImage || !rect) return;
    const float fill = progressImage->FillAmount();
    // At half fill a bar 200 wide is shifted by -100. The offset is dropped near the end, so that
    // a full bar rests exactly at posX.
    rect->SetAnchoredPosition(
        {posX + (fill < 0.981f ? offset : 0) + (fill - 1) * rect->Width(), rect->AnchoredPosition().y});
    if (pointer) pointer->SetActive(fill > 0.05f);
}

void ProgressBarSlider::SetFillAmount(float fill) {
    const int steps = int(fill * 10 + 0.001f); // 1 - 0.1 - 0.1 falls just short of 0.8
    for (int i = 0; i < full.Count(); ++i) full[size_t(i)]->SetEnabled(i < steps);
}

Slide::Slide(Ref<engine::RectTransform> rect, int start, List<Vector2> places)
    : rT(std::move(rect)), position(start), positions(std::move(places)) {
    rT->SetAnchoredPosition(positions[size_t(position)]);
}

// Returns the place the move starts from and leaves the index at the one where it ends. With
// places 0 to 3, a slide at 0 jumps to 3 and moves to 2, which brings it back in from the right.
Vector2 Slide::Advance() {
    if (position == 0) position = positions.Count() - 1;
    return positions[size_t(position--)];
}

void Slide::MoveLeft() {
    Advance();
    rT->SetAnchoredPosition(positions[size_t(position)]);
}

void Slide::MoveLeft(float time, Callback completion) {
    const Vector2 from = Advance();
    rT->SetAnchoredPosition(from);
    // The index has already moved on, so it names the target here. The height stays that of the
    // starting place.
    engine::Tweens::Run(rT.Get(), from.x, positions[size_t(position)].x, time,
                        [rect = rT, y = from.y](float x) { rect->SetAnchoredPosition({x, y}); },
                        {.done = std::move(completion)});
}

void GuiSlider::OnFirstFrame() {
    if (sliderTransforms.IsEmpty()) return;
    const float width = FindComponent<engine::RectTransform>()->Width();
    List<Vector2> sliderPositions;
    // Three slides of width 100 get places at -100, 0, 100 and 200 from the first slide.
    for (int i = 0; i <= sliderTransforms.Count(); ++i)
        sliderPositions.Add(sliderTransforms.First()->AnchoredPosition() + Vector2{float(i - 1) * width, 0});
    // The count is taken before the slide is added, so the first starts at 1, in view, and the
    // next at 2.
    for (const auto& rect : sliderTransforms) slides.Add({rect, slides.Count() + 1, sliderPositions});
    SetNavs();
}

void GuiSlider::OnFrame(float deltaTime) {
    if (slides.Count() < 2 || (dTime += deltaTime) < changeTime) return;
    dTime = 0;
    MoveLeft(0.2f);
}

void GuiSlider::MoveLeft() {
    ++current;
    SetNavs();
    for (Slide& slide : slides) slide.MoveLeft();
}

void GuiSlider::MoveLeft(float time, Callback completion) {
    if (moving > 0) return;
    // Set before the tweens start, because each one counts it down at its end. The last to finish
    // calls the completion.
    moving = slides.Count();
    ++current;
    SetNavs();
    for (Slide& slide : slides)
        slide.MoveLeft(time, [self = Ref(this), completion] {
            if (self && --self->moving == 0 && completion) completion();
        });
}

void GuiSlider::SetNavs() {
    // With three dots, the fourth move lights dot 1. Without dots the loop does not run, so
    // nothing is divided by zero.
    for (int i = 0; i < navs.Count(); ++i)
        SetImageSprite(navs[size_t(i)], i == current % navs.Count() ? fullNav : emptyNav);
}

}
