/*
 * Follows one finger in a zone of the screen and turns its distance from the base of a stick into
 * axes. The zone keeps the finger's position and raises down, move and up events. The stick reads
 * that position in Move, while the activity script places the stick and switches it on and off.
 * While enabled, the stick offers its axes through the handler of its name.
 */
#include "foundation/input/touch/JoystickScript.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/touch/TouchInputContainer.h"
#include "foundation/input/touch/TouchZoneScript.h"

ENGINE_DESCRIBE(App::TouchZoneScript) {}
ENGINE_DESCRIBE(App::JoystickScript) {
    ENGINE_FIELD(axesName);
    ENGINE_FIELD(maxPadDistance);
    ENGINE_FIELD(padRectFrame);
    ENGINE_FIELD(hidePad);
}
ENGINE_DESCRIBE(App::JoystickActivityControlScript) { ENGINE_FIELD(fixJoystickPosition); }

namespace App {

using engine::PointerEvent;
using engine::Vector2;

static void PutAt(engine::Sceneling& object, Vector2 screenPoint) {
    object.SetPosition({screenPoint.x, screenPoint.y, 0});
}

// --- The zone

void TouchZoneScript::OnPointerDown(const PointerEvent& event) {
    if (touched) return;
    touched = true;
    pointerId = event.pointer;
    // Set before the event, since listeners read it through GetTouchPosition.
    lastPointerPosition = event.position;
    OnTouchDown.Raise();
}

void TouchZoneScript::OnDrag(const PointerEvent& event) {
    if (event.pointer != pointerId) return;
    if (!touched) { // the finger stayed while another screen was shown
        touched = true;
        // The touch starts again where the finger first went down, and the move below then brings
        // its present position.
        lastPointerPosition = event.pressPosition;
        OnTouchDown.Raise();
    }
    lastPointerPosition = event.position;
    OnTouchMove.Raise();
}

void TouchZoneScript::OnPointerUp(const PointerEvent& event) {
    if (event.pointer != pointerId) return;
    pointerId = Nobody;
    Release();
}

void TouchZoneScript::Release() {
    // Cleared before the event, so that listeners see no touch and one touch raises one release.
    // The finger's id stays when the zone is hidden, which lets OnDrag pick the touch up again.
    if (std::exchange(touched, false)) OnTouchUp.Raise();
}

// --- The stick

void JoystickScript::OnObjectCreated() {
    touchZone = FindInParents<TouchZoneScript>(true);
    axes2Handler = ServiceLocator::Get<TouchInputContainer>()->GetAxes2Handler(axesName);
}

void JoystickScript::OnObjectEnabled() {
    touchZone->OnTouchMove.Add(this, &JoystickScript::Move);
    touchZone->OnTouchDown.Add(this, &JoystickScript::Move);
    axes2Handler->AddAxes(this);
}

void JoystickScript::OnObjectDisabled() {
    touchZone->OnTouchMove.Remove(this, &JoystickScript::Move);
    touchZone->OnTouchDown.Remove(this, &JoystickScript::Move);
    axes2Handler->RemoveAxes(this);
}

void JoystickScript::Activate() {
    touched = true;
    if (hidePad) padRectFrame->Sceneling()->SetActive(true);
    Move();
}

void JoystickScript::Deactivate() {
    touched = false;
    if (hidePad) padRectFrame->Sceneling()->SetActive(false);
    axes = {};
    padRectFrame->Sceneling()->SetPosition(Sceneling()->Position());
}

void JoystickScript::Move() {
    if (!touchZone->Touched()) return;
    const auto thumb = padRectFrame->Sceneling();
    PutAt(*thumb, touchZone->GetTouchPosition());
    const engine::Vector3 place = thumb->LocalPosition();
    const Vector2 offset{place.x, place.y};
    const float reach = padRectFrame->Width() * maxPadDistance;
    // A thumb 80 wide with maxPadDistance 1.5 has a reach of 120: an offset of (90, 120) gives
    // (0.75, 1), which is shortened to (0.6, 0.8), and the thumb stops at (72, 96). A reach of 0
    // gives zero axes instead of a division by zero.
    axes = reach > 0 ? offset / reach : Vector2();
    if (axes.Length() > 1) axes = axes.Unit();
    if (offset.Length() > reach) thumb->SetLocalPosition(engine::Vector3(offset.Unit().x, offset.Unit().y, 0) * reach);
}

// --- Where the stick is

void JoystickActivityControlScript::OnObjectCreated() {
    touchZone = FindComponent<TouchZoneScript>();
    joystick = FindInChildren<JoystickScript>(true);
    // Taken before a touch can move the stick; TouchUp goes back to it.
    initialJoystickPosition = joystick->FindComponent<engine::RectTransform>()->AnchoredPosition();
}

void JoystickActivityControlScript::OnObjectEnabled() {
    touchZone->OnTouchDown.Add(this, &JoystickActivityControlScript::TouchDown);
    touchZone->OnTouchUp.Add(this, &JoystickActivityControlScript::TouchUp);
}

void JoystickActivityControlScript::OnObjectDisabled() {
    touchZone->OnTouchDown.Remove(this, &JoystickActivityControlScript::TouchDown);
    touchZone->OnTouchUp.Remove(this, &JoystickActivityControlScript::TouchUp);
    // The listener is already gone, so the release is done by hand.
    TouchUp();
}

void JoystickActivityControlScript::TouchDown() {
    // Comes before Activate, whose Move measures the thumb's offset and would otherwise do so with
    // the stick at its old place.
    if (!fixJoystickPosition) PutAt(*joystick->Sceneling(), touchZone->GetTouchPosition());
    joystick->Activate();
}

void JoystickActivityControlScript::TouchUp() {
    joystick->Deactivate();
    if (!fixJoystickPosition)
        joystick->FindComponent<engine::RectTransform>()->SetAnchoredPosition(initialJoystickPosition);
}

}
