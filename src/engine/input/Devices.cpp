/*
 * Translates SDL events into the simulated input that Input queues or gathers for the next frame,
 * and applies cursor and typing settings to SDL. A handler registered during static initialization
 * stores the window's size and density before it passes on each event, because positions are
 * converted with them. SDL counts from the upper left, while Input counts pixels from the lower
 * left.
 */
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/input/InputAxis.h"
#include "engine/platform/Window.h"
#include <SDL.h>

namespace engine {

namespace {

Vector2 s_Screen{1, 1}; ///< pixels
float s_Density = 1;
bool s_IsLocked = false;
SDL_Cursor* s_Cursor = nullptr;

KeyCode FromScancode(SDL_Scancode code) {
    static const auto table = [] {
        // Scancodes without an entry stay KeyCode::None, which Input::Simulate ignores.
        std::array<KeyCode, SDL_NUM_SCANCODES> keys{};
#define ENGINE_KEY(name, place) keys[SDL_SCANCODE_##place] = KeyCode::name;
        ENGINE_KEYBOARD(ENGINE_KEY)
#undef ENGINE_KEY
        keys[SDL_SCANCODE_AC_BACK] = KeyCode::Escape; // a phone's back key
        return keys;
    }();
    return code >= 0 && code < SDL_NUM_SCANCODES ? table[code] : KeyCode::None;
}

// The variable exists only so that its initializer registers the handler.
const bool s_IsListening = [] {
    Window::AddHandler("input", [](const SDL_Event& event) {
        Input::SetScreen({float(Window::Width()), float(Window::Height())}, Window::Density());
        Input::Handle(event);
    });
    return true;
}();

void StartGamepads() {
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
        Log::Warning("Gamepads are not available: {0}", SDL_GetError());
}

// Without video, as in a headless run, the cursor and typing calls leave SDL alone.
bool HasWindow() { return SDL_WasInit(SDL_INIT_VIDEO); }

void ApplyCursor() {
    if (!HasWindow()) return;
    SDL_SetRelativeMouseMode(s_IsLocked ? SDL_TRUE : SDL_FALSE);
    SDL_ShowCursor(s_IsLocked ? SDL_DISABLE : SDL_ENABLE);
}

}

void Input::SetScreen(Vector2 pixels, float density) {
    s_Screen = pixels;
    s_Density = density;
}

void Input::SetTyping(bool isOn) {
    if (HasWindow()) isOn ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Input::SetCursorLocked(bool isLocked) {
    // Stored even without a window, so IsCursorLocked still answers with what was set.
    s_IsLocked = isLocked;
    ApplyCursor();
}
bool Input::IsCursorLocked() { return s_IsLocked; }

void Input::SetCursorShape(std::span<const uint8_t> pixels, int width, int height, Vector2 hot) {
    // Checked before the window, so a wrong size also raises in headless runs. A 32 by 32 cursor
    // needs 4096 bytes.
    if (!pixels.empty() && (width <= 0 || height <= 0 || pixels.size() < size_t(width) * height * 4))
        Raise("a cursor needs four bytes for each pixel");
    if (!HasWindow()) return;
    SDL_Cursor* cursor = nullptr;
    if (!pixels.empty()) {
        // The surface only borrows the pixels. SDL copies them into the cursor, so the surface can
        // be freed right after.
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.data()), width, height,
                                                                  32, width * 4, SDL_PIXELFORMAT_RGBA32);
        cursor = SDL_CreateColorCursor(surface, int(hot.x), int(hot.y));
        SDL_FreeSurface(surface);
    }
    SDL_SetCursor(cursor ? cursor : SDL_GetDefaultCursor());
    // The old cursor is freed only after another one is set, so it is no longer in use.
    if (s_Cursor) SDL_FreeCursor(s_Cursor);
    s_Cursor = cursor;
}

void Input::Handle(const SDL_Event& event) {
    static std::once_flag opened;
    std::call_once(opened, StartGamepads);

    // The extra 1 maps the bottom row to 0: with height 600 and density 1, y 599 becomes 0 and y 0
    // becomes 599.
    const auto onScreen = [](float x, float y) { return Vector2{x * s_Density, s_Screen.y - (y + 1) * s_Density}; };
    const auto touch = [&](TouchPhase phase) {
        // SDL gives fingers as fractions of the window, so they scale by its pixels and need no
        // density.
        SimulateTouch(event.tfinger.fingerId, phase,
                      {event.tfinger.x * s_Screen.x, (1 - event.tfinger.y) * s_Screen.y});
    };
    switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        // SDL sends no text for backspace. Key repeats count here, so holding it goes on deleting,
        // while the key state below ignores them.
        if (event.type == SDL_KEYDOWN && event.key.keysym.scancode == SDL_SCANCODE_BACKSPACE) SimulateText("\b");
        if (!event.key.repeat) Simulate(FromScancode(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
        break;
    case SDL_TEXTINPUT: SimulateText(event.text.text); break;
    case SDL_MOUSEMOTION:
        // SDL also makes mouse events out of touches; those would count the finger twice.
        if (event.motion.which == SDL_TOUCH_MOUSEID) break;
        if (s_IsLocked)
            SimulateMouseMovement(Vector2{float(event.motion.xrel), -float(event.motion.yrel)} * s_Density);
        else
            SimulateMouse(onScreen(event.motion.x, event.motion.y));
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.which == SDL_TOUCH_MOUSEID) break;
        constexpr int order[] = {0, 2, 1, 3, 4}; // left, middle, right, back, forward there
        // SDL counts from 1: its right button is 3, index 2 here, which the table turns into 1,
        // MouseRight.
        if (const int button = event.button.button - 1; button >= 0 && button < 5)
            Simulate(MouseButton(order[button]), event.type == SDL_MOUSEBUTTONDOWN);
        break;
    }
    case SDL_MOUSEWHEEL:
        if (event.wheel.which != SDL_TOUCH_MOUSEID) SimulateWheel({event.wheel.preciseX, event.wheel.preciseY});
        break;
    case SDL_FINGERDOWN: touch(TouchPhase::Began); break;
    case SDL_FINGERMOTION: touch(TouchPhase::Moved); break;
    case SDL_FINGERUP: touch(TouchPhase::Ended); break;
    case SDL_CONTROLLERDEVICEADDED: SDL_GameControllerOpen(event.cdevice.which); break;
    case SDL_CONTROLLERDEVICEREMOVED:
        if (SDL_GameController* pad = SDL_GameControllerFromInstanceID(event.cdevice.which))
            SDL_GameControllerClose(pad);
        // A pad that is gone sends no release for its held buttons. This lets go of the other
        // devices as well.
        ReleaseAll();
        break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        if (event.cbutton.button < 20)
            Simulate(JoystickButton(event.cbutton.button), event.type == SDL_CONTROLLERBUTTONDOWN);
        break;
    case SDL_CONTROLLERAXISMOTION: {
        constexpr AxisSource sources[] = {AxisSource::LeftStickX,  AxisSource::LeftStickY,  AxisSource::RightStickX,
                                          AxisSource::RightStickY, AxisSource::LeftTrigger, AxisSource::RightTrigger};
        const int axis = event.caxis.axis;
        if (axis >= int(std::size(sources))) break;
        // The lowest value, -32768, would come out slightly below -1.
        const float value = std::max(-1.0f, event.caxis.value / 32767.0f);
        const bool isUpright =
            axis == SDL_CONTROLLER_AXIS_LEFTY || axis == SDL_CONTROLLER_AXIS_RIGHTY; // down is positive there
        SimulateStick(sources[axis], isUpright ? -value : value);
        break;
    }
    case SDL_WINDOWEVENT:
        // Releases that happen while another window has the focus do not arrive here.
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) ReleaseAll();
        break;
    default: break;
    }
}

}
