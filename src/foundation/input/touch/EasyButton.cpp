/*
 * Turns pointer events on a screen button into held, pressed and released answers that can be read
 * from frames and from physics steps. While enabled, the button sits in the handler of its name.
 * Events set pressed and stamp a Moment; the getters compare that stamp with the current frame or
 * step. With a pad the finger is handed on to it as well, and the button follows that finger until
 * LetGo puts it back.
 */
#include "foundation/input/touch/EasyButton.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/input/touch/TouchInputContainer.h"

ENGINE_DESCRIBE(App::EasyButton) {
    ENGINE_FIELD(axisName);
    ENGINE_FIELD(pad);
}
ENGINE_DESCRIBE(App::EasyAxisButton) { ENGINE_FIELD(inputControlName); }

namespace App {

using engine::PointerEvent;
using engine::Time;

// A press after step 41 stores 42, so the coming step finds it, while the frame stored is the
// current one.
EasyButton::Moment EasyButton::Moment::Now() { return {Time::Frame(), Time::PhysicsStep() + 1}; }
bool EasyButton::Moment::IsNow() const {
    return Time::IsInPhysicsStep() ? step == Time::PhysicsStep() : frame == Time::Frame();
}

void EasyButton::OnObjectCreated() {
    rectTransform = FindComponent<engine::RectTransform>();
    buttonHandler = ServiceLocator::Get<TouchInputContainer>()->GetButtonHandler(GetAxisName());
    // Without a parent it stays 0, and Follow then holds the button at its local origin.
    if (const auto parent = rectTransform->Parent()) maxDistance = parent->Width() / 2;
    inputLockerManager = ServiceLocator::Get<InputLockerManager>(false);
    if (inputLockerManager) inputLockerManager->RegisterEasyButton(this);
}

void EasyButton::OnObjectEnabled() { buttonHandler->AddButton(this); }

void EasyButton::OnObjectDisabled() {
    buttonHandler->RemoveButton(this);
    if (std::exchange(pressed, false)) pressedUpTime = Moment::Now();
    LetGo(pointerId); // it will get no release event
}

void EasyButton::LetGo(int pointer) {
    if (pointer != pointerId) return;
    // The argument is a copy, so LetGo(pointerId) still knows the finger after the field is
    // cleared.
    pointerId = Nobody;
    if (!pad || !pad->ComparePointerId(pointer)) return;
    Sceneling()->SetLocalPosition({});
    pad->TryReleasePointer(pointer);
}

void EasyButton::OnObjectDestroyed() {
    if (inputLockerManager) inputLockerManager->UnregisterEasyButton(this);
}

void EasyButton::ChangeAxis(const std::string& newName) {
    axisName = newName;
    if (!buttonHandler) return; // it takes the name when it first shows
    buttonHandler->RemoveButton(this);
    buttonHandler = ServiceLocator::Get<TouchInputContainer>()->GetButtonHandler(newName);
    if (IsActiveAndEnabled()) buttonHandler->AddButton(this);
}

void EasyButton::OnPointerDown(const PointerEvent& event) {
    pressed = true;
    pressedTime = Moment::Now();
    if (!pad) return;
    pad->OnPointerDown(event);
    if (pad->ComparePointerId(event.pointer)) pointerId = event.pointer;
    Follow(event);
}

void EasyButton::OnDrag(const PointerEvent& event) {
    if (!pad) return;
    pad->OnDrag(event);
    Follow(event);
}

void EasyButton::OnPointerUp(const PointerEvent& event) {
    // Asked before LetGo, which may move the button back and its rectangle with it.
    const bool isAbove = rectTransform->WorldRect().Contains(event.position);
    LetGo(event.pointer);
    if (!std::exchange(pressed, false)) return; // it was hidden and shown again under the finger
    pressedUpWithPointerAbove = isAbove;
    pressedUpTime = Moment::Now();
}

void EasyButton::Follow(const PointerEvent& event) {
    if (!pad->ComparePointerId(event.pointer)) return;
    Sceneling()->SetPosition({event.position.x, event.position.y, 0});
    const engine::Vector3 offset = Sceneling()->LocalPosition();
    // A parent 200 wide gives a maxDistance of 100: an offset of (150, 200) is 250 long and
    // becomes (60, 80).
    if (offset.Length() > maxDistance) Sceneling()->SetLocalPosition(offset.Unit() * maxDistance);
}

// In a physics step a press counts even when the finger has already left, so a tap that ends
// before the next step isn't lost. A frame needs it still held.
bool EasyButton::GetButtonDown() const { return (pressed || Time::IsInPhysicsStep()) && pressedTime.IsNow(); }

bool EasyButton::GetButtonUp(bool& isPointerAbove) const {
    const bool isUp = (!pressed || Time::IsInPhysicsStep()) && pressedUpTime.IsNow();
    isPointerAbove = isUp && pressedUpWithPointerAbove;
    return isUp;
}

}
