/*
 * Turns the pointer events of one full-screen pad into messages for the targets that lie under the
 * pointer. Each event first goes through SetTouch, which updates the shared touch record and its
 * list of hits. Comparing that list with hitList, the one from the event before, tells which
 * targets were entered, left or stayed under. SceneButton builds a push button or toggle from
 * these messages.
 */
#include "activities/slots/TouchPad.h"
#include "activities/slots/QvSuitsSlotController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "foundation/input/InputModeProvider.h"

ENGINE_DESCRIBE(App::Slots::TouchPadMessageTarget) {
    ENGINE_FIELD(interactable);
    ENGINE_FIELD(dataIcon);
}
ENGINE_DESCRIBE(App::Slots::SceneButton) {
    ENGINE_FIELD(normalSprite);
    ENGINE_FIELD(pressedSprite);
    ENGINE_FIELD(canFixed);
    type.Event("clickEvent", &App::Slots::SceneButton::clickEvent);
}
ENGINE_DESCRIBE(App::Slots::TouchPad) {}

namespace App::Slots {

bool TouchManager::IsMobileDevice() { return InputModeProvider::DeviceMode == InputModeProvider::MOBILE; }

Node TouchPadEventArgs::GetIconDrag() const { return firstSelected ? firstSelected->GetDataIcon() : Node(); }

void TouchPadMessageTarget::OnObjectCreated() {
    const auto button = FindComponent<engine::Button>();
    if (!button) return;
    // A click from the button is replayed as a full tap, press and then release, so handlers need
    // no second path for it. This made-up touch has no hits and zero positions.
    button->Clicked().Add(this, [this] {
        const TouchPadEventArgs tap{.firstSelected = this};
        PointerDown(tap);
        PointerUp(tap);
    });
}

// Both are needed: pad messages do not pass through the button, so SceneButton checks the flag
// itself.
void TouchPadMessageTarget::SetInteractable(bool isInteractable) {
    interactable = isInteractable;
    if (const auto button = FindComponent<engine::Button>()) button->SetInteractable(isInteractable);
}

void SceneButton::OnObjectCreated() {
    // The base call connects the button on the same object, without which keys and gamepads could
    // not tap this one.
    TouchPadMessageTarget::OnObjectCreated();
    // Leaving the button only restores the picture of its settled state; m_Pressed is not touched.
    DragExitEvent.Add(this, [this](const TouchPadEventArgs&) { Show(m_Pressed); });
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
    // A release counts only after a press on this button, and clearing pDown here keeps a repeated
    // release from clicking twice.
    if (!interactable || !std::exchange(pDown, false)) return;
    m_Pressed = canFixed && !m_Pressed; // only with the click: a touch that slides off must not switch it unreported
    Show(m_Pressed);
    // Raised after the state has changed, so handlers that ask Pressed() get the new value.
    clickEvent.Raise();
    clickEventAction.Raise(this);
}

void SceneButton::SetPressed(bool isPressed) { Show(m_Pressed = isPressed); }

void SceneButton::Release() {
    engine::Log::Info("release");
    SetPressed(false);
}

void TouchPad::SetTouch(Vector2 point, bool hasMoved) {
    // Needs the previous position still in tpea, and replaces it in the same step.
    const Vector2 delta = point - std::exchange(tpea.touchPos, point);
    tpea.touchDeltaPosRaw = delta;
    // Press and release pass false, so the direction of the last real movement is still there when
    // the touch ends.
    if (hasMoved) {
        tpea.lastDragDir = delta;
        // A movement of (3, -5) gives (0, 1), as 3 is not greater than 5. Equal parts also count
        // as vertical.
        tpea.priorityAxe = TouchPadEventArgs::GetPriorityOneDirAbs(delta);
    }
    const auto pad = FindComponent<engine::RectTransform>();
    const auto ray = engine::Canvas::Of(Sceneling())->RayAt(point);
    // If the point cannot be projected onto the pad, wPos keeps its last value and the hits are
    // worked out from that.
    if (const auto local = ray ? pad->LocalPoint(*ray) : std::nullopt)
        tpea.wPos = Sceneling()->PointToWorld({local->x, local->y, 0});
    tpea.hits.Clear();
    engine::Scenes::FindAll(tpea.hits);
    tpea.hits.RemoveAll([&](const auto& target) {
        return !engine::RectTransform::Of(target->Sceneling())->WorldRect().Contains({tpea.wPos.x, tpea.wPos.y});
    });
}

void TouchPad::Send(const Ref<TouchPadMessageTarget>& target,
                    void (TouchPadMessageTarget::*message)(const TouchPadEventArgs&)) {
    // Checked for each message, since a handler called just before may have switched this target
    // off.
    if (target && target->IsActiveAndEnabled()) ((*target).*message)(tpea);
}

void TouchPad::OnPointerDown(const engine::PointerEvent& event) {
    if (!m_IsActive || m_IsTouched || QvSuitsSlotController::IsCovered()) return;
    m_IsTouched = true;
    pointerID = event.pointer;
    // Starts a fresh record. Setting touchPos to the press itself makes the first delta zero
    // instead of the whole screen position.
    tpea = {.touchPos = event.position};
    SetTouch(event.position, false);
    hitList = tpea.hits;
    if (!hitList.IsEmpty()) tpea.firstSelected = hitList.First();
    for (const auto& target : hitList) Send(target, &TouchPadMessageTarget::PointerDown);
    ScreenPointerDownEvent.Raise(tpea);
}

void TouchPad::OnDragBegin(const engine::PointerEvent& event) {
    if (!Tracks(event)) return;
    SetTouch(event.position, true);
    // Goes to the targets of the previous event, where the drag started, while hitList already
    // takes the new ones.
    for (const auto& target : std::exchange(hitList, tpea.hits)) Send(target, &TouchPadMessageTarget::DragBegin);
    ScreenDragEvent.Raise(tpea);
}

void TouchPad::OnDrag(const engine::PointerEvent& event) {
    if (!Tracks(event)) return;
    SetTouch(event.position, true);
    const auto before = std::exchange(hitList, tpea.hits);
    // With A and B before and B and C now, A gets DragExit, B gets Drag and the next loop sends C
    // its DragEnter.
    for (const auto& target : before)
        Send(target, hitList.Contains(target) ? &TouchPadMessageTarget::Drag : &TouchPadMessageTarget::DragExit);
    for (const auto& target : hitList)
        if (!before.Contains(target)) Send(target, &TouchPadMessageTarget::DragEnter);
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
    for (const auto& target : before) Send(target, &TouchPadMessageTarget::PointerUp);
    // A target under both the last and the final position was already told of the release, so it
    // gets only the DragDrop here.
    for (const auto& target : tpea.hits) {
        if (!before.Contains(target)) Send(target, &TouchPadMessageTarget::PointerUp);
        Send(target, &TouchPadMessageTarget::DragDrop);
    }
    return true;
}

}
