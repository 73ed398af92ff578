/*
 * Measures what drawing the city costs: processor time per frame in nine fixed views, and the most
 * draw calls that a search over the island can find. Both figures start the game themselves and
 * seed the random numbers before entering the city, so that each run sees the same streets. Views
 * are taken one after another in the same session, each setting its own camera, weather and sun.
 */
#include "Side.h"
#include "engine/assets/Assets.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "frontend/devtools/DirectStart.h"
#include "support/Sightseeing.h"
#include "world/rendering/RotateLight.h"
#include <ctime>

namespace {

using engine::Vector3;

constexpr float Day = 60, Dusk = 174, Night = 270; ///< angles of the sun

const struct View {
    const char* name;
    Vector3 from, to;
    float sun;
    bool isRaining = false;
} Views[] = {
    {"street, day", {303, 22.2f, 247}, {300, 23, 300}, Day},
    {"downtown, day", {545, 22, 520}, {700, 40, 640}, Day},
    {"air, day", {250, 110, 170}, {380, 20, 380}, Day},
    {"high, day", {250, 220, 170}, {500, 20, 500}, Day},
    {"street, dusk", {303, 22.2f, 247}, {300, 23, 300}, Dusk},
    {"street, night", {303, 22.2f, 247}, {300, 23, 300}, Night},
    {"air, night", {270, 70, 220}, {330, 20, 320}, Night},
    {"street, rain", {303, 22.2f, 247}, {300, 21, 300}, Day, true},
    {"night, rain", {545, 22, 520}, {700, 10, 640}, Night, true},
};

// Meant for differences: the clocks start at unrelated points. 2 s and 500,000,000 ns give 2.5.
double SecondsOn(clockid_t clock) {
    timespec time;
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

/// What the main thread waits for, and with it the frame rate, is true only on an idle machine.
double MillisecondsPerFrame(const View& view) {
    constexpr int SettlingFrames = 45, TimedFrames = 36; // three updates of the sky occlusion, one for each far cascade
    // Holds a reference to view, so the hooks must be gone before this function returns; the
    // single Remove at the end names them both.
    const auto pose = [&](float) {
        engine::Camera::Main()->Sceneling()->SetPose(view.from, engine::Quaternion::Look(view.to - view.from));
    };
    // Set in two phases of each frame, so that the game's own camera code does not have the last
    // word.
    for (const auto phase : {engine::Phase::AfterFrame, engine::Phase::AfterLate})
        engine::Loop::Add(phase, "view", pose, -1000);
    const auto weather = engine::Scenes::Find<App::Weathers::WeatherManager>();
    weather->OnStopProgressState();
    if (view.isRaining) {
        weather->StartRain();
        // 35 seconds at 10 frames a second are 350 steps, against 1,050 at the caller's 30. The
        // rate applies only within this block.
        const support::FrameRate slow(10);
        support::StepSeconds(35);
    }
    // Weather and sun are brought about undrawn; drawing starts when they have settled.
    App::RotateLight::RotateToAngleClosestInTime(view.sun, 0);
    support::StepFrames(30);
    engine::Loop::SetDrawing(true);
    support::StepFrames(SettlingFrames);
    // Work still queued from the settling frames would otherwise fall into the timed ones. The
    // second Finish brings in all that the timed frames queued.
    engine::Device::Finish();
    const double start = SecondsOn(CLOCK_PROCESS_CPUTIME_ID), mainStart = SecondsOn(CLOCK_THREAD_CPUTIME_ID);
    const double wallStart = SecondsOn(CLOCK_MONOTONIC);
    support::StepFrames(TimedFrames);
    engine::Device::Finish();
    // With 40 ms elapsed and 30 ms on the main thread, the line reports 10 waiting and 25 frames a
    // second. The processor time adds up all threads and so can exceed the elapsed time.
    const double elapsed = (SecondsOn(CLOCK_MONOTONIC) - wallStart) * 1000 / TimedFrames;
    const double milliseconds = (SecondsOn(CLOCK_PROCESS_CPUTIME_ID) - start) * 1000 / TimedFrames;
    const double onMainThread = (SecondsOn(CLOCK_THREAD_CPUTIME_ID) - mainStart) * 1000 / TimedFrames;
    const engine::FrameStats& figures = engine::Device::LastFigures();
    std::printf("  %-14s %4.0f ms of all cores; main thread %3.0f working, %3.0f waiting, %.0f frames a second; %3d "
                "draw calls, %d triangles\n",
                view.name, milliseconds, onMainThread, elapsed - onMainThread, 1000 / elapsed, figures.drawCalls,
                figures.triangles);
    support::SaveScreenshot(view.name);
    engine::Loop::SetDrawing(false);
    engine::Loop::Remove("view");
    return milliseconds;
}

/// At HIGH, whatever memory this machine has. Eight cores have 267 ms for each of 30 frames a second.
const Figure drawn("the slowest drawn frame of the city at 1280x720, ms of processor time", 267, [] {
    if (!engine::Window::IsOpen()) engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
    // Loading and settling are not drawn; MillisecondsPerFrame switches drawing on for its own
    // frames.
    engine::Loop::SetDrawing(false);
    engine::Assets::SetWaiting(true);
    engine::Preferences::Shared().DeletePrefix("");
    engine::Preferences::Shared().SetInt("SaveRoot>settingsSave|Param:memoryRam", 6000);
    engine::Loop::RunStartUp();
    engine::Random::Seed(7);
    App::StartInScene("SceneSettings.City");
    const support::FrameRate rate(30);
    support::StepSeconds(6); // the shadows option applies after five
    double slowest = 0;
    for (const View& view : Views) slowest = std::max(slowest, MillisecondsPerFrame(view));
    engine::Loop::ShutDown();
    return slowest;
});

/// From places all over the island the search goes towards where a view costs most. Pictures as small as these cost
/// next to nothing, and have the same draw calls. The city's test draws the most expensive views that were found.
const Figure calls("the most draw calls of any view of the city", 300, [] {
    engine::Assets::SetWaiting(true);
    engine::Preferences::Shared().DeletePrefix("");
    engine::Loop::RunStartUp();
    engine::Random::Seed(7);
    App::StartInScene("SceneSettings.City");
    support::Sightseeing sights;
    // Set after the city has started, so that start-up does not replace it.
    engine::Quality::Current().resolutionScale = 0.25f;
    int most = 0;
    Vector3 worst;
    // Looks round from one place in eight directions, 45 degrees apart and tilted by 12. Only the
    // place of a new maximum is kept, as every later visit looks all round again.
    const auto visit = [&](Vector3 from) {
        sights.eye = from;
        for (int turn = 0; turn < 8; ++turn) {
            const Vector3 ahead = engine::Quaternion::Euler({12, float(turn) * 45, 0}) * Vector3::Forward;
            sights.target = from + ahead;
            // A new place gets 20 frames to bring in its surroundings; a mere turn does not.
            if (turn == 0) support::StepFrames(20);
            const int cost = support::Sightseeing::Draw(2).drawCalls;
            // On a tie the earlier place stays, so the search does not wander between equals.
            if (cost <= most) continue;
            most = cost, worst = from;
            std::printf("  %3d from %.0f %.0f %.0f at %.0f degrees\n", cost, from.x, from.y, from.z, float(turn) * 45);
        }
    };
    // Seven by seven places at height 35, eight views from each: 392 views.
    for (float x = 240; x < 1200; x += 150)
        for (float z = 200; z < 1200; z += 150) visit({x, 35, z});
    // Four rounds with steps of 100, 50, 25 and 12.5, each starting from the best place so far.
    for (float step = 100; step > 10; step /= 2) {
        // Copied because visit may change worst in the middle of a round, and all five tries
        // should start from one place.
        const Vector3 middle = worst;
        for (const Vector3 way : {Vector3::Right, Vector3::Left, Vector3::Forward, Vector3::Back})
            visit(middle + way * step);
        // Only upwards, and by a quarter of the step: 25 in the first round, about 3 in the last.
        visit(middle + Vector3::Up * (step / 4));
    }
    return double(most);
});

}
