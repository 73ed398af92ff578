#pragma once
#include "engine/input/Input.h"

namespace App {

/// The arrow keys feed both sticks and the directional pad. Wrap what the left stick does in this where a screen binds
/// the others, too, so that one press acts once.
inline std::function<void()> UnlessArrowKey(std::function<void()> call) {
    return [call = std::move(call)] {
        using enum engine::KeyCode;
        if (std::ranges::none_of(std::array{Left, Right, Up, Down},
                                 [](engine::KeyCode key) { return engine::Input::IsHeld(key); }))
            call();
    };
}

}
