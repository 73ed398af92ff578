/*
 * Turns the sun of the city through its day and checks what follows from its angle: night, the
 * colour of the sky and the brightness of the streets. The fixture switches day and night on
 * before it initialises the sun, and a later change of that option is likewise followed by a new
 * Initialize. The first test moves the angle by hand and then by timed turns, while the second
 * compares drawn frames at night with and without the lamps.
 */
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "foundation/save/SaveEntities.h"
#include "support/ProvingGround.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/rendering/RotateLight.h"
#include "world/rendering/voxel/lights/VoxelLights.h"

using namespace support;
using App::RotateLight, engine::Vector3;

namespace {

struct CityDay : ProvingGround {
    CityDay() : ProvingGround("SceneSettings.City") {
        Options().enableDayNight = true;
        sun->Initialize(director);
    }
    App::SettingsSaveEntity& Options() const { return director->Saves()->settingsSave; }

    engine::Ref<RotateLight> sun = director->GetGameplayObject<RotateLight>();
};

TEST_F(CityDay, TheSunTurnsAndTheAfternoonIsRemembered) {
    EXPECT_NEAR(sun->RotateAngle(), 35, 0.05f); // the first morning
    const auto time = director->GetManager<App::DayNightProvider>();
    int nights = 0;
    // 24 steps of 60 add 15 degrees each, so the angle runs from 35 to 395; wrapping at 360 would
    // break the difference taken below.
    for (int minute = 0; minute < 24; ++minute) { // a whole turn
        const float before = sun->RotateAngle();
        sun->Rotate(60);
        EXPECT_NEAR(sun->RotateAngle() - before, 15, 0.01f);
        nights += time->IsNight();
    }
    EXPECT_EQ(nights, 10) << "most of the city's life is to be seen by day";
    RotateLight::RotateToAngleForwardInTime(120, 0);
    // Taking the sun down and setting it up again shows that 120 outlasts it, where a first
    // morning would begin at 35.
    sun->Deinitialize();
    sun->Initialize(director);
    EXPECT_NEAR(sun->RotateAngle(), 120, 0.01f);

    bool hasArrived = false;
    RotateLight::RotateToAngleClosestInTime(270, 1, [&] { hasArrived = true; });
    ASSERT_TRUE(StepUntil([&] { return hasArrived; }, 1.1f));
    StepSeconds(2);
    EXPECT_TRUE(director->GetManager<App::DayNightProvider>()->IsNight());
    EXPECT_LT(engine::Environment::Current().skyTop.b, 0.3f);

    Options().enableDayNight = false;
    sun->Initialize(director);
    StepSeconds(1);
    EXPECT_EQ(sun->RotateAngle(), 90);
    EXPECT_GT(engine::Environment::Current().skyTop.b, 0.5f);
}

TEST_F(CityDay, LampsLightTheStreetsAtNight) {
    if (!engine::Window::IsOpen()) engine::Window::Open({.width = 320, .height = 180, .isHeadless = true});
    const auto brightness = [] { // of a pixel, 0..1
        const FrameRate slow(10);
        engine::Loop::SetDrawing(true);
        StepFrames(20);
        engine::Loop::SetDrawing(false);
        float sum = 0;
        const auto pixels = engine::Device::CaptureScreen()->Read();
        for (const engine::Color& pixel : pixels) sum += pixel.r;
        return sum / float(pixels.size());
    };
    RotateLight::RotateToAngleClosestInTime(270, 0);
    const float lit = brightness();
    EXPECT_GT(Zt::VoxelRendering::VoxelLights::LightsCount(), 400);
    engine::Scenes::FindByName("lights")->SetActive(false);
    EXPECT_GT(lit, brightness() * 1.05f);

    for (const Vector3 crossing : {Vector3{650, 20, 640}, {760, 20, 640}, {870, 20, 750}, {540, 20, 300}}) {
        // The pose refers to the crossing of this turn of the loop, so the callbacks must be
        // removed before the next turn begins.
        const auto pose = [&](float) {
            engine::Camera::Main()->Sceneling()->SetPose(crossing + Vector3::Up * 12,
                                                         engine::Quaternion::Euler(90, 0, 0));
        };
        for (const auto phase : {engine::Phase::Input, engine::Phase::AfterLate})
            engine::Loop::Add(phase, "view", pose, 1000);
        EXPECT_GT(brightness(), 0.2f) << "the asphalt at " << crossing.x << ", " << crossing.z;
        engine::Loop::Remove("view");
    }
}

}
