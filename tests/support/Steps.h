#pragma once
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/render/Texture.h"

/// How tests advance the game, press keys and save screenshots.
namespace support {

/// The frame rates that everything that moves is tested at.
constexpr int FrameRates[] = {10, 30, 60, 144};

/// Seconds per frame of the functions below.
inline double s_FrameTime = 1.0 / 60;

/// Steps at another frame rate while it lives.
struct FrameRate {
    explicit FrameRate(int framesPerSecond) : before(std::exchange(s_FrameTime, 1.0 / framesPerSecond)) {}
    ~FrameRate() { s_FrameTime = before; }
    double before;
};

inline void StepFrames(int frames = 1) {
    for (int frame = 0; frame < frames; ++frame) engine::Loop::Step(s_FrameTime);
}

inline void StepSeconds(float seconds, const std::function<void()>& eachFrame = {}) {
    for (double time = 0; time < seconds - 0.001; time += s_FrameTime) {
        StepFrames();
        if (eachFrame) eachFrame();
    }
}

/// Whether the condition came true within the time limit.
[[nodiscard]] inline bool StepUntil(const std::function<bool()>& condition, float limitSeconds = 10) {
    for (double time = 0; !condition(); time += s_FrameTime) {
        if (time >= limitSeconds) return false;
        StepFrames();
    }
    return true;
}

inline void Hold(engine::KeyCode key, bool isDown = true) { engine::Input::Simulate(key, isDown); }

/// Holds a key or mouse button for at least one frame, releases it and steps one more frame.
inline void Press(engine::KeyCode key, float seconds = 0.05f) {
    Hold(key);
    StepSeconds(std::max(seconds, 0.002f));
    Hold(key, false);
    StepFrames();
}

/// The folder that SCREENSHOTS names; without it tests save none.
inline const char* ScreenshotFolder() { return std::getenv("SCREENSHOTS"); }

/// Saves the frame drawn last as NAME.png.
inline void SaveScreenshot(const std::string& name) {
    if (!ScreenshotFolder()) return;
    std::filesystem::create_directories(ScreenshotFolder());
    engine::Device::CaptureScreen()->SavePng(std::filesystem::path(ScreenshotFolder()) / (name + ".png"));
}

/// In pixels. SCREENSHOT_SIZE=1560x720 has the pictures of all tests in that size.
inline void OpenWindow(int width, int height) {
    if (engine::Window::IsOpen()) return;
    if (const char* size = std::getenv("SCREENSHOT_SIZE")) std::sscanf(size, "%dx%d", &width, &height);
    engine::Window::Open({.width = width, .height = height, .isHeadless = true});
}

/// For tests that run without drawing: draws one frame and saves it.
inline void Screenshot(const std::string& name, int width = 640, int height = 360) {
    if (!ScreenshotFolder()) return;
    OpenWindow(width, height);
    engine::Loop::SetDrawing(true);
    StepFrames();
    engine::Loop::SetDrawing(false);
    SaveScreenshot(name);
}

}
