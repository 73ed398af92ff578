/*
 * Follows the first finger that goes down on a pad and reports how far it moves. Drags store the
 * latest difference for GetAxes and add it to the handler's path; releasing the finger or hiding
 * the pad clears the difference, and further fingers are ignored until then.
 */
#include "foundation/input/touch/ScreenPad.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/touch/TouchInputContainer.h"

ENGINE_DESCRIBE(App::ScreenPad) { ENGINE_FIELD(axesName); }

namespace App {

using engine::PointerEvent;
using engine::Time;

void ScreenPad::OnObjectCreated() {
    axes2Handler = ServiceLocator::Get<TouchInputContainer>()->GetAxes2Handler(axesName);
    rectTransform = FindComponent<engine::RectTransform>();
    offsetMin = rectTransform->OffsetMin();
}

void ScreenPad::OnObjectEnabled() { axes2Handler->AddAxes(this); }

void ScreenPad::OnObjectDisabled() {
    axes2Handler->RemoveAxes(this);
    TryReleasePointer(pointerId); // it will get no release event
}

void ScreenPad::OnPointerDown(const PointerEvent& event) {
    if (touched) return;
    touched = true;
    pointerId = event.pointer;
    lastPointerPosition = event.position;
    lastDragFrame = Time::Frame();
}

void ScreenPad::OnDrag(const PointerEvent& event) {
    if (!ComparePointerId(event.pointer)) return;
    // From (100, 50) to (112, 45) this is (12, -5).
    axes = event.position - lastPointerPosition;
    if (axes2Handler) axes2Handler->Drag(axes); // a button may hand its finger to a pad that has never been shown
    lastPointerPosition = event.position;
    lastDragFrame = Time::Frame();
}

void ScreenPad::TryReleasePointer(int pointer) {
    if (!ComparePointerId(pointer)) return;
    touched = false;
    axes = {};
}

engine::Vector2 ScreenPad::GetAxes() const {
    // A resting finger sends no drags, so without the frame check its last movement would be
    // reported again in later frames.
    return touched && lastDragFrame != Time::Frame() ? engine::Vector2() : axes;
}

void ScreenPad::SetFullscreen(bool isOn) {
    // Acts on a change of state, and needs OnObjectCreated to have found the rectangle and its
    // first offset.
    if (std::exchange(isFullscreen, isOn) != isOn) rectTransform->SetOffsetMin(isOn ? engine::Vector2() : offsetMin);
}

}
