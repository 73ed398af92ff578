/*
 * Runs twelve frames of a street in a 1280 by 720 window, prints the renderer's figures and saves
 * the last picture, or skips when PICTURE is unset.
 */
#include "Street.h"

using namespace engine;

/// Not a check but a picture for people: set PICTURE to where it shall go.
TEST(WorldLooks, Street) {
    const char* path = std::getenv("PICTURE");
    if (!path) GTEST_SKIP();
    if (!Window::IsOpen()) Window::Open({.width = 1280, .height = 720, .isHeadless = true});
    else Window::SetSize(1280, 720);
    Street street;
    street.Build();
    Device::SetMeasuring(true);
    for (int i = 0; i < 12; ++i) {
        Loop::Step(1 / 60.0);
        const FrameFigures& f = Device::LastFigures();
        // Frames 3, 7 and 11 report, each with the figures of the frame just finished.
        if (i % 4 == 3) std::printf("draws %d triangles %d renderers %d/%d shadow %.1f cull %.1f world %.1f effects %.1f ms\n", f.drawCalls, f.triangles, f.visibleRenderers, f.allRenderers,
                    f.shadowMilliseconds, f.cullMilliseconds, f.worldMilliseconds, f.effectMilliseconds);
    }
    Device::CaptureScreen()->SavePng(path);
}
