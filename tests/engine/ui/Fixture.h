/*
 * Gives user interface tests a headless window and a new scene with a canvas, and shuts the loop
 * down after each test. Tests put boxes under the canvas frame and call Step, which advances the
 * loop by 0.02 s a frame.
 */
#pragma once
#include "engine/loop/Loop.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"

/// An empty canvas on a screen of 1280 x 720 pixels, one pixel a unit.
class CanvasTest : public testing::Test {
protected:
    CanvasTest() {
        // The window may still be open from an earlier test that changed its size, so the size is
        // set in either case.
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
        engine::Window::SetSize(1280, 720);
        engine::Scenes::Create("test");
        canvas = engine::Canvas::Create();
        frame = canvas->Frame();
    }
    ~CanvasTest() override { engine::Loop::ShutDown(); }

    static engine::Ref<engine::RectTransform>
    Box(engine::Vector2 size, const engine::Ref<engine::RectTransform>& parent, engine::Vector2 position = {}) {
        const engine::Ref<engine::RectTransform> box = engine::RectTransform::Create("box", parent, size);
        box->SetAnchoredPosition(position);
        return box;
    }
    static void Step(int frames = 1) {
        while (frames--) engine::Loop::Step(0.02);
    }

    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::RectTransform> frame;
};
