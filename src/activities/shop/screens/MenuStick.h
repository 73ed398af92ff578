#pragma once
#include "engine/input/Input.h"
#include "foundation/gui/ListenerScope.h"
#include "foundation/input/InputActions.h"

namespace App {

/// The arrow keys feed both the moving stick and the right stick or the directional pad. Wrap what the moving stick
/// does in this where a screen binds the others too, so that one press acts once.
inline std::function<void()> UnlessArrowKey(std::function<void()> call) {
    return [call = std::move(call)] {
        using enum engine::KeyCode;
        if (std::ranges::none_of(std::array{Left, Right, Up, Down},
                                 [](engine::KeyCode key) { return engine::Input::IsHeld(key); }))
            call();
    };
}

/// The left stick and the directional pad do the same.
inline void OnMenuStick(ListenerScope& inputs, InputActions& input, Axes2UsedDirection direction,
                        std::function<void()> call) {
    inputs.OnStick(input.Joystick, direction, call);
    inputs.OnStick(input.DPadJoystick, direction, std::move(call));
}

}
