/*
 * Joins the controls of one name into one answer. Held and touched are true as soon as one control
 * says so, and axes come from the first control in use. Presses and releases are judged over the
 * whole group, so going from one button to another without a gap stays one hold.
 */
#include "foundation/input/touch/TouchInputContainer.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"

ENGINE_DESCRIBE(App::TouchInputContainer) {}

namespace App {

bool ButtonHandler::GetButton(bool inPhysicsStep) const {
    return std::ranges::any_of(buttons, [&](const auto& button) { return button->GetButton(inPhysicsStep); });
}

bool ButtonHandler::GetButtonDown() const {
    const bool inPhysicsStep = engine::Time::IsInPhysicsStep();
    bool isDown = false, isAbove = false;
    // With one button held, a press on a second is not new, nor is it when the first is released
    // at that same moment. Two pressed together do count.
    for (const auto& button : buttons) {
        if (button->GetButtonDown())
            isDown = true;
        else if (button->GetButton(inPhysicsStep) || button->GetButtonUp(isAbove))
            return false;
    }
    return isDown;
}

bool ButtonHandler::GetButtonUp(bool& isPointerAbove) const {
    const bool inPhysicsStep = engine::Time::IsInPhysicsStep();
    bool isUp = false;
    isPointerAbove = false;
    for (const auto& button : buttons) {
        bool isAbove = false;
        // One release above its button is enough for isPointerAbove, but a button that is still
        // held cancels the release of the group.
        if (button->GetButtonUp(isAbove)) {
            isUp = true;
            isPointerAbove |= isAbove;
        } else if (button->GetButton(inPhysicsStep))
            return isPointerAbove = false;
    }
    return isUp;
}

float AxisHandler::GetAxis() const {
    for (const auto& axis : m_axisGroup)
        if (const float value = axis->GetAxis(); value != 0) return value;
    return 0;
}

bool Axes2Handler::Touched() const {
    return std::ranges::any_of(axes2group, [](const auto& axes) { return axes->Touched(); });
}

engine::Vector2 Axes2Handler::GetAxes() const {
    // A touched control wins even with zero axes, so a resting finger hides the controls after it.
    for (const auto& axes : axes2group)
        if (axes->Touched()) return axes->GetAxes();
    return {};
}

}
