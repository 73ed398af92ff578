/*
 * Sends the hero along the legs of a Tour and measures how playing feels: how smoothly the camera
 * turns and follows, how far it falls behind at the rates 10, 30 and 144, and how soon he answers
 * a key. Tour::Go runs the engine loop and calls back after each frame, which is where a View of
 * the camera is taken. Some legs also leave a picture, checked for having enough colors.
 */
#include "engine/core/Log.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Device.h"
#include "engine/render/Texture.h"
#include "journey/Tour.h"
#include "support/StreetLife.h"

using engine::DeltaAngle, engine::Input, engine::Vector3;

namespace {

/// What a stage looks like, in build/pictures. Something must be on it.
void Keep(const std::string& name) {
    if (!engine::Window::IsOpen()) engine::Window::Open({.width = 1280, .height = 720, .isHeadless = true});
    engine::Loop::SetDrawing(true);
    engine::Loop::Step(Tour::Frame);
    engine::Loop::SetDrawing(false);
    const auto picture = engine::Device::CaptureScreen();
    std::filesystem::create_directories("build/pictures");
    picture->SavePng("build/pictures/" + name + ".png");
    const engine::Picture pixels = picture->ReadPicture();
    std::set<uint32_t> colors;
    // Looks at every 16th pixel, four bytes each: a picture of 1280 by 720 gives 57,600 samples,
    // of which over 1000 must differ.
    for (size_t i = 0; i + 4 <= pixels.pixels.size(); i += 64)
        colors.insert(pixels.pixels[i] << 16 | pixels.pixels[i + 1] << 8 | pixels.pixels[i + 2]);
    EXPECT_GT(colors.size(), 1000u) << name;
}

/// How the camera stands to the hero. What jolts between frames shows in the second differences.
struct View {
    explicit View(const Tour& tour)
        : angles(tour.View()),
          distance(Distance(tour.director->Camera()->Sceneling()->Position(),
                            tour.hero->Animator()->Bone(engine::HumanBone::Hips)->Position())) {}
    // A steady turn or a steady drift counts as nothing, only its change does: yaws of 10, 12 and
    // 15 degrees give 1, distances of 5, 5.1 and 5.4 give 0.2.
    static Vector3 Jolt(const View& a, const View& b, const View& c) {
        const auto bend = [&](float x, float y, float z) { return std::abs(DeltaAngle(y, z) - DeltaAngle(x, y)); };
        return {bend(a.angles.x, b.angles.x, c.angles.x), bend(a.angles.y, b.angles.y, c.angles.y),
                std::abs(a.distance - 2 * b.distance + c.distance)};
    }
    Vector3 angles;
    float distance;
};

}

TEST(Feel, RouteAcrossTheCityIsSmooth) {
    // Counted before the tour is built, so that failures while the city loads count as well.
    const int failures = engine::Log::Failures();
    const Tour tour;
    for (const Tour::Leg& leg : Tour::Legs()) {
        SCOPED_TRACE(leg.name);
        if (leg.name == std::string("tower")) support::SetStreetLife(false); // from now on he is far from everybody
        std::vector<View> views;
        // A negative shownAfter, the default, means that the leg gets no picture.
        bool isKept = leg.shownAfter < 0;
        ASSERT_TRUE(tour.Go(leg, [&](float time) {
            views.emplace_back(tour);
            tour.ClearTheWay();
            if (!isKept && time > leg.shownAfter) {
                isKept = true;
                Keep(leg.name);
            }
        }));
        Vector3 worst;
        for (size_t i = 2; i < views.size(); ++i) {
            const Vector3 jolt = View::Jolt(views[i - 2], views[i - 1], views[i]);
            worst = {std::max(worst.x, jolt.x), std::max(worst.y, jolt.y), std::max(worst.z, jolt.z)};
        }
        EXPECT_LT(worst.x, 0.3f); // degrees
        EXPECT_LT(worst.y, 1);
        EXPECT_LT(worst.z, 0.4f); // metres
    }
    EXPECT_EQ(engine::Log::Failures(), failures);
}

class FeelAtRate : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, FeelAtRate, testing::Values(10, 30, 144));

TEST_P(FeelAtRate, TheCameraStaysWithTheHeroAcrossTheCity) {
    const Tour tour;
    const support::FrameRate frameRate(GetParam());
    support::SetStreetLife(false);
    for (const Tour::Leg& leg : Tour::Legs()) {
        float farthest = 0;
        ASSERT_TRUE(tour.Go(leg, [&](float) { farthest = std::max(farthest, View(tour).distance); }))
            << leg.name << ", " << tour.Place().x << ", " << tour.Place().z;
        // Only the worst frame of the leg is judged, so a single one at 9 or more is enough to
        // fail.
        EXPECT_LT(farthest, 9) << leg.name << ", " << tour.Place().x << ", " << tour.Place().z;
    }
}

TEST(Feel, TheHeroMovesWithinAFrameOfThePress) {
    const Tour tour;
    // Each round waits one frame longer than the last, 60 to 65, so the press falls at another
    // point between the steps.
    for (int offset = 0; offset < 6; ++offset) { // between two physics steps
        SCOPED_TRACE(offset);
        for (int i = 0; i < 60 + offset; ++i) engine::Loop::Step(Tour::Frame);
        const auto foot = tour.hero->Animator()->Bone(engine::HumanBone::LeftFoot);
        const Vector3 stood = foot->Position();
        Input::Simulate(engine::KeyCode::W, true);
        engine::Loop::Step(Tour::Frame);
        engine::Loop::Step(Tour::Frame);
        EXPECT_GT(Distance(foot->Position(), stood), 0.01f);
        EXPECT_GT(tour.hero->Rigidbody()->Velocity().Length(), 1);
        Input::Simulate(engine::KeyCode::W, false);
    }
}
