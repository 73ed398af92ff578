/*
 * Press and release only flip `pressed`; `OnFrame` reads it and raises the event, so nothing is
 * raised from inside the pointer calls themselves.
 */
#include "foundation/util/scene/EventEasyButton.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::EventEasyButton) {
    ENGINE_FIELD(maxPressedDuration);
    type.Event("Event", &EventEasyButton::Event);
}

namespace App {

void EventEasyButton::OnPointerDown(const engine::PointerEvent&) {
    pressed = true;
    pressedTimer.Run(maxPressedDuration);
}

void EventEasyButton::OnPointerUp(const engine::PointerEvent&) {
    pressed = false;
    pressedTimer.Stop();
}

}
