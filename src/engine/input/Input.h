#pragma once
#include "engine/core/List.h"
#include "engine/core/Name.h"
#include "engine/input/KeyCode.h"
#include "engine/math/Vector.h"

union SDL_Event;

namespace engine {

struct InputAxis;
enum class AxisSource : uint8_t;

enum class TouchPhase : uint8_t { Began, Moved, Still, Ended, Canceled };

/// A finger on the screen. It is listed in the frame in which it ends, and gone in the next.
struct Touch {
    int id = 0;              ///< smallest free number, from 0; kept until the finger leaves
    Vector2 position, delta; ///< pixels from the lower left; movement since the last frame
    TouchPhase phase = TouchPhase::Began;
};

/// The first touch, or the left mouse button while nothing touches.
struct Pointer {
    Vector2 position;
    bool wentDown = false, isHeld = false, wentUp = false;
};

enum class InputDevice : uint8_t { None, KeyboardMouse, Touch, Gamepad };

/// All input devices, polled once at the start of a frame, so the state is constant within the frame and its physics
/// steps. A press shorter than a frame is seen for one frame, its release in the next. Of presses that come faster than
/// that, some are left out.
class Input {
public:
    static bool IsHeld(KeyCode key);
    static bool WentDown(KeyCode key);
    static bool WentUp(KeyCode key);
    /// Consumes the key's press or release for the rest of this frame.
    static void Use(KeyCode key);
    /// A key or button of any device; touches are none.
    static bool AnyWentDown();

    static float Axis(Name axis); ///< smoothed; 0 for an unknown name
    static float RawAxis(Name axis);
    static void SetAxes(const List<InputAxis>& axes);

    static Vector2 MousePosition(); ///< pixels from the lower left
    /// Where the mouse was when this button changed in this frame; otherwise where it is now.
    static Vector2 MousePosition(KeyCode button);
    static Vector2 MouseMovement(); ///< pixels since the last frame, also while the cursor is locked; up is positive
    static Vector2 Wheel();         ///< notches since the last frame; away from the player is positive
    static const List<Touch>& Touches();
    static const engine::Pointer& Pointer();
    static InputDevice LastDevice();

    /// UTF-8 text typed in this frame; "\b" deletes. Only filled while text input is on, which also shows a phone's
    /// keyboard.
    static const std::string& TypedText();
    static void SetTyping(bool isOn);

    /// A locked cursor is hidden and stays where it is; movement still arrives.
    static void SetCursorLocked(bool isLocked);
    static bool IsCursorLocked();
    /// RGBA8 pixels, top row first; empty restores the system cursor. `hot` is the hot spot, from the upper left.
    static void SetCursorShape(std::span<const uint8_t> pixels, int width, int height, Vector2 hot);

    // Simulated device input, for tests and headless runs; takes effect in the next frame.
    static void Simulate(KeyCode key, bool isDown);
    static void SimulateMouse(Vector2 position);
    static void SimulateMouseMovement(Vector2 by);
    static void SimulateWheel(Vector2 notches);
    /// `finger` is any number that names the finger until it ends.
    static void SimulateTouch(int64_t finger, TouchPhase phase, Vector2 position);
    static void SimulateStick(AxisSource source, float value); ///< sticks -1..1, triggers 0..1
    static void SimulateText(std::string_view text);
    /// Releases all keys, buttons and touches.
    static void ReleaseAll();

    /// Fed by the window: its events, its size in pixels and its pixel density.
    static void Handle(const SDL_Event& event);
    static void SetScreen(Vector2 pixels, float density);
    /// The next frame begins.
    static void Update(float unscaledDelta);
};

}
