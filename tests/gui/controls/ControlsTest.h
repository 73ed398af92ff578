/*
 * Fixture for tests of single controls: it opens a headless window if none is open yet, creates a
 * fresh scene with a canvas for each test and shuts the loop down afterwards. Tests put blueprints
 * under the canvas with Make() and let time pass with Step().
 */
#pragma once
#include "engine/loop/Loop.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "support/Steps.h"

/// An empty canvas on a screen of 1280 x 720 pixels. SCREENSHOTS=folder keeps what tests see.
class ControlsTest : public testing::Test {
protected:
    ControlsTest() {
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
        engine::Assets::SetWaiting(true);
        engine::Scenes::Create("test");
        canvas = engine::Canvas::Create();
    }
    ~ControlsTest() override { engine::Loop::ShutDown(); }

    // At the default 0.02 seconds a frame, 50 frames make one second.
    static void Step(int frames = 1, double seconds = 0.02) {
        while (frames--) engine::Loop::Step(seconds);
    }
    template <class T>
    engine::Ref<T> Make(std::string_view address) const {
        return engine::Assets::Load<engine::Blueprint>(address)
            ->Instantiate(canvas->Sceneling())
            ->template FindInChildren<T>(true);
    }

    engine::Ref<engine::Canvas> canvas;
};
