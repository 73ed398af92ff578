#pragma once
#include "foundation/input/InputActions.h"

namespace App {

/// Adds or removes the input listeners of a screen, so that one list of bindings serves for both.
template <class Owner>
struct InputBinder {
    Owner* owner;
    bool isBound;

    void operator()(IButtonAction& button, void (Owner::*function)()) const {
        const engine::Listener<> listener(owner, function);
        if (isBound)
            button.AddOnClickListener(listener);
        else
            button.RemoveOnClickListener(listener);
    }
    void operator()(auto& stick, Axes2UsedDirection direction, void (Owner::*function)()) const {
        const engine::Listener<> listener(owner, function);
        if (isBound)
            stick.AddOnStickClickListener(listener, direction);
        else
            stick.RemoveOnStickClickListener(listener, direction);
    }
};

}
