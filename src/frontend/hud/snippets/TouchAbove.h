#pragma once
#include "engine/input/Input.h"
#include "engine/platform/Window.h"

namespace App {

/// A finger comes down above the thumbs that steer and look around all the time: it looks for what is hidden.
inline bool IsTouchedAboveThumbs() {
    return std::ranges::any_of(engine::Input::Touches(), [](const engine::Touch& touch) {
        return touch.phase == engine::TouchPhase::Began && touch.position.y > float(engine::Window::Height()) * 0.64f;
    });
}

}
