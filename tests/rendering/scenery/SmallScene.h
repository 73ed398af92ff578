/*
 * Gives rendering tests a window, a camera and helpers that build objects from JSON and read drawn
 * pixels. Drawing is off unless a helper or test turns it on, so plain steps cost no rendering and
 * the captured screen stays that of the last drawn frame.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Fixture.h"
#include "support/Steps.h"

/// A main camera at 0, 3.4, 0 that looks along +z, and nothing else.
struct SmallScene : SceneTest {
    SmallScene() {
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 320, .height = 180, .isHeadless = true});
        engine::Loop::SetDrawing(false);
        engine::Assets::SetWaiting(true);
        // A static local runs the start-up once per process, however many fixtures are built.
        [[maybe_unused]] static const bool hasStarted = (engine::Loop::RunStartUp(), true);
        camera = engine::Sceneling::Create("camera");
        camera->SetTag("MainCamera");
        camera->SetPosition({0, 3.4f, 0});
        camera->AddComponent<engine::Camera>();
    }
    // Runs after the derived fixture's destructor and members, so failures logged there count as
    // well.
    ~SmallScene() override { EXPECT_EQ(engine::Log::Failures(), m_Failures); }

    /// An object with these components, written as in a template.
    static engine::Ref<engine::Sceneling> Add(const std::string& components) {
        return Template(components)->Instantiate();
    }
    static engine::Held<engine::Blueprint> Template(const std::string& components) {
        return engine::Blueprint::Read(engine::JsonDocument("{\"components\": {" + components + "}}", "test").Root(),
                                       "test");
    }
    static std::vector<engine::Color> Draw(const std::string& name) {
        engine::Loop::SetDrawing(true);
        support::StepFrames();
        engine::Loop::SetDrawing(false);
        support::SaveScreenshot(name);
        return engine::Device::CaptureScreen()->Read();
    }
    // The middle of a 320 by 180 picture, at index 90 * 320 + 160 = 28960.
    static engine::Color MiddlePixel(const std::string& name) { return Draw(name).at(90 * 320 + 160); }

    engine::Ref<engine::Sceneling> camera;

private:
    int m_Failures = engine::Log::Failures();
};
