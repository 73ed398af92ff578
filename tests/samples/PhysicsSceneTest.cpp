/*
 * Loads the physics scene, holds down W for six simulated seconds and expects a car, a doll and a
 * crate to have been part of a crash without a new failure in the log.
 */
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Body.h"
#include "engine/render/Device.h"
#include "engine/scene/Scene.h"
#include "frontend/samples/DemoWalker.h"
#include "support/Steps.h"

using namespace engine;

/// The scene in which things fall, with a key held down; SCREENSHOTS=folder keeps what the player sees.
TEST(PhysicsScene, LetsThePlayerCrashIntoThings) {
    const int failures = Log::Failures();
    const char* const folder = support::ScreenshotFolder();
    const SceneLoad load = Scenes::Load("Assets/scenes/physics.scene.json");
    while (!load.IsDone()) {
        // A step of no time lets the loading go on while the scene's clock stands still, and the
        // short sleep leaves the processor to other threads.
        Loop::Step(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_FALSE(load.HasFailed());
    const Ref<Sceneling> car = Scenes::FindByName("car"), doll = Scenes::FindByName("doll"),
                         crate = Scenes::FindByName("crate2");
    ASSERT_TRUE(car && doll && crate);
    doll->FindComponent<DemoWalker>()->SetHomeRadius(0);
    doll->SetPosition({0, 0.12f, 6});
    const Vector3 stood = crate->Position();
    Input::Simulate(KeyCode::W, true);
    bool fell = false;
    for (int frame = 0; frame < 360; ++frame) {
        // Takes the last frame of each half second after frame 150: 179, 209 and so on to 359,
        // saved as crash5 to crash11. Drawing is switched on before the step, as the capture needs
        // that frame's picture.
        const bool isPictured = folder && frame % 30 == 29 && frame > 150;
        Loop::SetDrawing(isPictured);
        Loop::Step(1 / 60.0);
        // Remembers any fall, since the doll may be up again by the last frame.
        fell |= doll->FindComponent<DemoWalker>()->IsDown();
        if (isPictured)
            Device::CaptureScreen()->SavePng(std::filesystem::path(folder) /
                                             ("crash" + std::to_string(frame / 30) + ".png"));
    }
    EXPECT_TRUE(fell);
    EXPECT_GT(Distance(crate->Position(), stood), 1);
    EXPECT_GT(car->Position().z, 5);
    EXPECT_EQ(Log::Failures(), failures);
    // Simulated keys are shared state and would stay down for later tests.
    Input::ReleaseAll();
    Loop::ShutDown();
}
