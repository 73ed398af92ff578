#include "activities/slots/TouchPad.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(App::Slots::TouchPadMessageTarget) { ENGINE_FIELD(interactable); }
ENGINE_DESCRIBE(App::Slots::SceneButton) {
    ENGINE_FIELD(normalSprite);
    ENGINE_FIELD(pressedSprite);
    ENGINE_FIELD(canFixed);
    type.Event("clickEvent", &App::Slots::SceneButton::clickEvent);
}
ENGINE_DESCRIBE(App::Slots::TouchPad) {}

namespace App::Slots {

void TouchPadMessageTarget::OnObjectCreated() {
    const auto button = FindComponent<engine::Button>();
    if (!button) return;
    button->Clicked().Add(this, [this] {
        const TouchPadEventArgs tap{.firstSelected = this};
        PointerDownEvent.Raise(tap);
        PointerUpEvent.Raise(tap);
    });
}

void TouchPadMessageTarget::SetInteractable(bool isInteractable) {
    interactable = isInteractable;
    if (const auto button = FindComponent<engine::Button>()) button->SetInteractable(isInteractable);
}

void SceneButton::OnFirstFrame() {
    PointerDownEvent.Add(this, &SceneButton::OnDown);
    PointerUpEvent.Add(this, &SceneButton::OnUp);
}

void SceneButton::Show(bool isPressed) {
    if (normalSprite && pressedSprite)
        SetImageSprite(FindComponent<engine::Image>(), isPressed ? pressedSprite : normalSprite);
}

void SceneButton::OnDown() {
    if (!interactable) return;
    pDown = true;
    Show(true);
}

void SceneButton::OnUp() {
    if (!interactable || !std::exchange(pDown, false)) return;
    Pressed = canFixed && !Pressed; // only with the click: a touch that slides off must not switch it unreported
    Show(Pressed);
    clickEvent.Raise();
    clickEventAction.Raise(this);
}

void SceneButton::Release() {
    Pressed = false;
    Show(false);
}

void TouchPad::SetTouch(Vector2 point, bool hasMoved) {
    const Vector2 delta = point - std::exchange(tpea.touchPos, point);
    tpea.touchDeltaPosRaw = delta;
    if (hasMoved) {
        tpea.lastDragDir = delta;
        tpea.priorityAxe = std::abs(delta.x) > std::abs(delta.y) ? Vector2{1, 0} : Vector2{0, 1};
    }
    tpea.hits.Clear();
    engine::Scenes::FindAll(tpea.hits);
    tpea.hits.RemoveAll([&](const auto& target) {
        return !engine::RectTransform::Of(target->Sceneling())->WorldRect().Contains(point);
    });
}

void TouchPad::Send(const Ref<TouchPadMessageTarget>& target, TouchEvent TouchPadMessageTarget::* message) {
    if (target && target->IsActiveAndEnabled()) ((*target).*message).Raise(tpea);
}

void TouchPad::OnPointerDown(const engine::PointerEvent& event) {
    if (!m_IsActive || m_IsTouched) return;
    m_IsTouched = true;
    pointerID = event.pointer;
    tpea = {.touchPos = event.position};
    SetTouch(event.position, false);
    hitList = tpea.hits;
    if (!hitList.IsEmpty()) tpea.firstSelected = hitList.First();
    for (const auto& target : hitList) Send(target, &TouchPadMessageTarget::PointerDownEvent);
    ScreenPointerDownEvent.Raise(tpea);
}

void TouchPad::OnDragBegin(const engine::PointerEvent& event) {
    if (!Tracks(event)) return;
    SetTouch(event.position, true);
    for (const auto& target : std::exchange(hitList, tpea.hits)) Send(target, &TouchPadMessageTarget::DragBeginEvent);
    ScreenDragEvent.Raise(tpea);
}

void TouchPad::OnDrag(const engine::PointerEvent& event) {
    if (!Tracks(event)) return;
    SetTouch(event.position, true);
    const auto before = std::exchange(hitList, tpea.hits);
    for (const auto& target : before)
        Send(target,
             hitList.Contains(target) ? &TouchPadMessageTarget::DragEvent : &TouchPadMessageTarget::DragExitEvent);
    for (const auto& target : hitList)
        if (!before.Contains(target)) Send(target, &TouchPadMessageTarget::DragEnterEvent);
    ScreenDragEvent.Raise(tpea);
}

void TouchPad::OnPointerUp(const engine::PointerEvent& event) {
    if (EndTouch(event)) ScreenPointerUpEvent.Raise(tpea);
}

bool TouchPad::EndTouch(const engine::PointerEvent& event) {
    m_IsTouched = false;
    if (!Tracks(event)) return false;
    SetTouch(event.position, false);
    const auto before = std::exchange(hitList, {});
    for (const auto& target : before) Send(target, &TouchPadMessageTarget::PointerUpEvent);
    for (const auto& target : tpea.hits) {
        if (!before.Contains(target)) Send(target, &TouchPadMessageTarget::PointerUpEvent);
        Send(target, &TouchPadMessageTarget::DragDropEvent);
    }
    return true;
}

}
