#pragma once

namespace App {

/// What the player holds. Stored, so the numbers stay.
enum class ControllerType : int32_t {
    None, ///< touch, or nothing pressed yet
    KeyboardMouse,
    Gamepad
};

/// Under these names actions keep what belongs to each family of gamepads.
struct GamepadTypes {
    static constexpr const char *XboxController = "Xbox", *Switch = "Switch";
};

}
