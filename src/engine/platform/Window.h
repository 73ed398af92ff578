#pragma once

union SDL_Event;
struct SDL_Window;

namespace engine {

/// The window, or an off-screen surface when headless: both have a size, events and a readable framebuffer.
class Window {
public:
    struct Options {
        std::string title = "vandrel";
        int width = 1280, height = 720; ///< in pixels without a window, else in the desktop's units
        bool isHeadless = false;
        bool isFullScreen = false;
    };
    /// Creates the window and graphics context, or throws. Rendering before this opens a headless one.
    static void Open(const Options& options);
    static void Close();
    static bool IsOpen();
    static bool IsHeadless();

    static int Width(); ///< pixels
    static int Height();
    /// Pixels in one point of the desktop's units: 2 on many dense screens.
    static float Density();
    static float DotsPerInch();
    static void SetSize(int width, int height);
    /// Turns vertical sync on or off.
    static void SetVerticalSync(bool isOn);

    /// Every event of the system goes to every handler, in the order added.
    using Handler = std::function<void(const SDL_Event&)>;
    static void AddHandler(std::string name, Handler handler);
    /// Called once a frame in Phase::Input.
    static void PumpEvents();

    /// A box of the system's own that waits until it is closed; only a line in the log when headless.
    static void ShowMessage(const std::string& text);

    /// Presents the frame; the loop calls it at the start of the next one.
    static void Swap();
    static SDL_Window* Handle(); ///< nothing when headless
};

}
