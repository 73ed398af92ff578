#pragma once
#include "foundation/input/InputActions.h"

namespace App {

/// Escape is both No and Pause: the screen that comes next must not answer the press that closed the last one.
inline void FinishEscape(InputActions& input) {
    if (!input.No.GetButtonDown() || !input.Pause.GetButtonDown()) return;
    input.No.FinishPress();
    input.Pause.FinishPress();
}

}
