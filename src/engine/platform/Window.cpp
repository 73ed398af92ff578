/*
 * Opens either an SDL window with an OpenGL ES 3.2 context or a windowless context, and keeps the
 * result in one State that the other methods read. Open sets hints and driver variables before a
 * context exists, then settles the size and opens Device last; Close takes Device down first. Once
 * a frame PumpEvents empties SDL's queue and passes each event to the handlers. A null SDL window
 * marks the headless case, in which sizes are plain numbers and Swap does nothing.
 */
#include "engine/platform/Window.h"

#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/platform/WindowlessContext.h"
#include "engine/render/Device.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL2/SDL.h>

namespace engine {
namespace {

struct NamedHandler {
    std::string name;
    Window::Handler call;
};

// Either `window` and `context` are set or `headless` is, depending on the options given to Open.
struct State {
    bool isOpen = false, isHeadless = false;
    int width = 0, height = 0;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<WindowlessContext> headless;
};
State& s_State = *new State; // what nobody closes ends with the process

// A static inside a function, because static initializers of other files add handlers, as
// Platform.cpp does, and may run before those of this file.
std::vector<NamedHandler>& Handlers() {
    static std::vector<NamedHandler> handlers;
    return handlers;
}

/// A software rasteriser places vertices on the caller's thread, unless it was told before it starts to have one of its
/// own. That would only slow down a GPU.
void RequestDriverThread() {
    // An extension of Mesa, so it is looked up at run time and may be missing; then nothing is
    // changed.
    const auto driverName =
        reinterpret_cast<PFNEGLGETDISPLAYDRIVERNAMEPROC>(eglGetProcAddress("eglGetDisplayDriverName"));
    const EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!driverName || display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) return;
    const char* name = driverName(display);
    // Decided before eglTerminate, since the name belongs to the display.
    const bool isSoftware = name && std::string_view(name).find("swrast") != std::string_view::npos;
    eglTerminate(display);
    if (!isSoftware) return;
    // The last argument of 0 leaves a value that the user has set in the environment.
    SDL_setenv("mesa_glthread", "true", 0);
    SDL_setenv("MESA_DEBUG", "silent", 0); // it would report the line above
}

void OpenWindow(const Window::Options& options) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) Raise(Format("No window: {0}", SDL_GetError()));
    // Without a display SDL falls back to these two, and the game would play on where nobody sees it.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // Whoever names a driver in SDL_VIDEODRIVER has chosen it, so these two are then accepted.
    if ((driver == "offscreen" || driver == "dummy") && !SDL_getenv("SDL_VIDEODRIVER"))
        Raise("No window: there is no display; --headless runs without one");
    // SDL reads these attributes when it creates the window and the context, so they have to be
    // set before both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);   // the world is drawn into targets of its own
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8); // masks of the user interface
    uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.isFullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    s_State.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                      options.width, options.height, flags);
    if (s_State.window) s_State.context = SDL_GL_CreateContext(s_State.window);
    // Without a window no context was tried either, so this one check covers both failures.
    if (!s_State.context) Raise(Format("No window with OpenGL ES 3.2: {0}", SDL_GetError()));
    SDL_GL_SetSwapInterval(1);
}

const AtPhase s_Events(Phase::Input, "window events", [](float) { Window::PumpEvents(); }, -100);

void ReadSize() {
    if (s_State.window) SDL_GL_GetDrawableSize(s_State.window, &s_State.width, &s_State.height);
}

}

void Window::Open(const Options& options) {
    if (s_State.isOpen) Raise("There is a window already");
    // Otherwise SDL would catch SIGINT and SIGTERM and turn them into quit events. SDL reads the
    // hint when it starts, so it is set before the first SDL_InitSubSystem.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");       // a touch is no mouse button
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1"); // or the back key ends the program
    if (SDL_InitSubSystem(SDL_INIT_EVENTS)) Raise(Format("No events: {0}", SDL_GetError()));
    s_State.isHeadless = options.isHeadless;
    s_State.width = options.width;
    s_State.height = options.height;
    // Has to precede both kinds of context, as the driver reads the variables when it starts.
    RequestDriverThread();
    if (options.isHeadless)
        s_State.headless = std::make_unique<WindowlessContext>();
    else
        OpenWindow(options);
    // Replaces the requested size by the real one in pixels: 1280 units become 2560 pixels at a
    // density of 2. Headless, the requested size stays.
    ReadSize();
    s_State.isOpen = true;
    Device::Open();
}

void Window::Close() {
    if (!s_State.isOpen) return;
    // Device goes while the context it was opened on still exists.
    Device::Close();
    if (s_State.context) SDL_GL_DeleteContext(s_State.context);
    if (s_State.window) SDL_DestroyWindow(s_State.window);
    // Also destroys the windowless context, if there is one. Handlers are kept outside State and
    // remain for a later Open.
    s_State = {};
    SDL_Quit();
}

bool Window::IsOpen() { return s_State.isOpen; }
bool Window::IsHeadless() { return s_State.isHeadless; }
int Window::Width() { return s_State.width; }
int Window::Height() { return s_State.height; }
SDL_Window* Window::Handle() { return s_State.window; }

float Window::Density() {
    if (!s_State.window) return 1;
    int width = 0;
    SDL_GetWindowSize(s_State.window, &width, nullptr);
    // 2560 pixels over 1280 units give 2. A width of 0 would divide by zero, so it counts as 1.
    return width > 0 ? float(s_State.width) / float(width) : 1;
}

float Window::DotsPerInch() {
    float dots = 0;
    if (s_State.window && !SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(s_State.window), &dots, nullptr, nullptr) &&
        dots > 0)
        return dots;
    // Without a usable answer from SDL, 96 dots per desktop unit are assumed: a density of 2 gives
    // 192.
    return 96 * Density();
}

void Window::SetSize(int width, int height) {
    if (s_State.window)
        SDL_SetWindowSize(s_State.window, width, height);
    else
        s_State.width = std::max(1, width), s_State.height = std::max(1, height);
    // The system may apply a window's new size later; the size event in PumpEvents then reads it
    // again.
    ReadSize();
}

void Window::SetVerticalSync(bool isOn) {
    if (s_State.window) SDL_GL_SetSwapInterval(isOn ? 1 : 0);
}

void Window::AddHandler(std::string name, Handler handler) {
    Handlers().push_back({std::move(name), std::move(handler)});
}

void Window::PumpEvents() {
    if (!s_State.isOpen) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Comes before the handlers, so that they find the new size in Width() and Height().
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) ReadSize();
        // An index and a fresh size() stay valid when a handler adds another and the vector moves.
        // The added one still receives this event.
        for (size_t i = 0; i < Handlers().size(); ++i) {
            const Handler call = Handlers()[i].call; // handlers may come and go meanwhile
            call(event);
        }
    }
}

void Window::ShowMessage(const std::string& text) {
    Log::Warning("{0}", text);
    if (!s_State.isHeadless) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_WARNING, "", text.c_str(), s_State.window);
}

void Window::Swap() {
    if (s_State.window) SDL_GL_SwapWindow(s_State.window);
}

}
