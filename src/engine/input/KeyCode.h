/*
 * Keeps the keys and buttons in two macro lists, from which the enum below is made. Whoever needs
 * the lists defines ENGINE_KEY, passes it to them and undefines it again. Devices.cpp builds its
 * scancode table from the keyboard list this way, and Input.cpp builds the names for content from
 * both lists, so one new line in a list reaches all of these. The order matters: Input compares
 * codes to tell keyboard, mouse and gamepad apart, so each group has to stay together and in its
 * place.
 */
#pragma once

namespace engine {

/// Keys by scancode, with the character that a common layout prints on them.
#define ENGINE_KEYBOARD(KEY)        \
    KEY(A, A)                       \
    KEY(B, B)                       \
    KEY(C, C)                       \
    KEY(D, D)                       \
    KEY(E, E)                       \
    KEY(F, F)                       \
    KEY(G, G)                       \
    KEY(H, H)                       \
    KEY(I, I)                       \
    KEY(J, J)                       \
    KEY(K, K)                       \
    KEY(L, L)                       \
    KEY(M, M)                       \
    KEY(N, N)                       \
    KEY(O, O)                       \
    KEY(P, P)                       \
    KEY(Q, Q)                       \
    KEY(R, R)                       \
    KEY(S, S)                       \
    KEY(T, T)                       \
    KEY(U, U)                       \
    KEY(V, V)                       \
    KEY(W, W)                       \
    KEY(X, X)                       \
    KEY(Y, Y)                       \
    KEY(Z, Z)                       \
    KEY(Digit0, 0)                  \
    KEY(Digit1, 1)                  \
    KEY(Digit2, 2)                  \
    KEY(Digit3, 3)                  \
    KEY(Digit4, 4)                  \
    KEY(Digit5, 5)                  \
    KEY(Digit6, 6)                  \
    KEY(Digit7, 7)                  \
    KEY(Digit8, 8)                  \
    KEY(Digit9, 9)                  \
    KEY(F1, F1)                     \
    KEY(F2, F2)                     \
    KEY(F3, F3)                     \
    KEY(F4, F4)                     \
    KEY(F5, F5)                     \
    KEY(F6, F6)                     \
    KEY(F7, F7)                     \
    KEY(F8, F8)                     \
    KEY(F9, F9)                     \
    KEY(F10, F10)                   \
    KEY(F11, F11)                   \
    KEY(F12, F12)                   \
    KEY(Space, SPACE)               \
    KEY(Enter, RETURN)              \
    KEY(Escape, ESCAPE)             \
    KEY(Tab, TAB)                   \
    KEY(Backspace, BACKSPACE)       \
    KEY(CapsLock, CAPSLOCK)         \
    KEY(Up, UP)                     \
    KEY(Down, DOWN)                 \
    KEY(Left, LEFT)                 \
    KEY(Right, RIGHT)               \
    KEY(Insert, INSERT)             \
    KEY(Delete, DELETE)             \
    KEY(Home, HOME)                 \
    KEY(End, END)                   \
    KEY(PageUp, PAGEUP)             \
    KEY(PageDown, PAGEDOWN)         \
    KEY(LeftShift, LSHIFT)          \
    KEY(RightShift, RSHIFT)         \
    KEY(LeftControl, LCTRL)         \
    KEY(RightControl, RCTRL)        \
    KEY(LeftAlt, LALT)              \
    KEY(RightAlt, RALT)             \
    KEY(LeftSystem, LGUI)           \
    KEY(RightSystem, RGUI)          \
    KEY(Menu, APPLICATION)          \
    KEY(Pause, PAUSE)               \
    KEY(PrintScreen, PRINTSCREEN)   \
    KEY(Minus, MINUS)               \
    KEY(Equals, EQUALS)             \
    KEY(LeftBracket, LEFTBRACKET)   \
    KEY(RightBracket, RIGHTBRACKET) \
    KEY(Backslash, BACKSLASH)       \
    KEY(Semicolon, SEMICOLON)       \
    KEY(Apostrophe, APOSTROPHE)     \
    KEY(Backquote, GRAVE)           \
    KEY(Comma, COMMA)               \
    KEY(Period, PERIOD)             \
    KEY(Slash, SLASH)               \
    KEY(Pad0, KP_0)                 \
    KEY(Pad1, KP_1)                 \
    KEY(Pad2, KP_2)                 \
    KEY(Pad3, KP_3)                 \
    KEY(Pad4, KP_4)                 \
    KEY(Pad5, KP_5)                 \
    KEY(Pad6, KP_6)                 \
    KEY(Pad7, KP_7)                 \
    KEY(Pad8, KP_8)                 \
    KEY(Pad9, KP_9)                 \
    KEY(PadPeriod, KP_PERIOD)       \
    KEY(PadDivide, KP_DIVIDE)       \
    KEY(PadMultiply, KP_MULTIPLY)   \
    KEY(PadMinus, KP_MINUS)         \
    KEY(PadPlus, KP_PLUS)           \
    KEY(PadEnter, KP_ENTER)

/// Mouse: left, right, middle, then the side buttons. Gamepad: south, east, west, north, back, guide, start, left
/// stick, right stick, left shoulder, right shoulder, up, down, left, right, then what some pads have besides.
#define ENGINE_BUTTONS(X) \
    X(MouseLeft)          \
    X(MouseRight)         \
    X(MouseMiddle)        \
    X(MouseBack)          \
    X(MouseForward)       \
    X(JoystickButton0)    \
    X(JoystickButton1)    \
    X(JoystickButton2)    \
    X(JoystickButton3)    \
    X(JoystickButton4)    \
    X(JoystickButton5)    \
    X(JoystickButton6)    \
    X(JoystickButton7)    \
    X(JoystickButton8)    \
    X(JoystickButton9)    \
    X(JoystickButton10)   \
    X(JoystickButton11)   \
    X(JoystickButton12)   \
    X(JoystickButton13)   \
    X(JoystickButton14)   \
    X(JoystickButton15)   \
    X(JoystickButton16)   \
    X(JoystickButton17)   \
    X(JoystickButton18)   \
    X(JoystickButton19)

/// Everything that can be pressed, on all devices. Content writes the names.
enum class KeyCode : uint8_t {
    // Has to stay 0. The scancode table starts out zeroed, so keys that are not listed read as
    // None, and Input uses None to mark a queued change as a touch.
    None,
// Only the first argument counts here. The second is the end of SDL's scancode name: KEY(Enter,
// RETURN) gives the enumerator Enter here and is looked up as SDL_SCANCODE_RETURN in Devices.cpp.
#define ENGINE_KEY(name, place) name,
    // The keyboard takes 1 to 102, the mouse 103 to 107 and the gamepad 108 to 127, which makes
    // Count 128, the size of Input's bit sets. A new entry renumbers all that follow it, so code
    // should compare with the enumerators and not with numbers. The values have to fit the enum's
    // uint8_t.
    ENGINE_KEYBOARD(ENGINE_KEY)
#undef ENGINE_KEY
#define ENGINE_KEY(name) name,
        ENGINE_BUTTONS(ENGINE_KEY)
#undef ENGINE_KEY
            Count
};

// Adds to the first button, so it relies on the mouse buttons being listed without a gap: index 1
// gives 104, MouseRight. The range is not checked here, and index 5 would already be
// JoystickButton0, so callers test it first, as Input::Handle does.
constexpr KeyCode MouseButton(int index) { return KeyCode(int(KeyCode::MouseLeft) + index); }          ///< 0 to 4
// Works the same way from the first gamepad button: index 19 gives 127, the last code. Index 20
// would be Count, which is no key and lies outside Input's bit sets, so Input::Handle drops higher
// button numbers before it calls this.
constexpr KeyCode JoystickButton(int index) { return KeyCode(int(KeyCode::JoystickButton0) + index); } ///< 0 to 19

}
