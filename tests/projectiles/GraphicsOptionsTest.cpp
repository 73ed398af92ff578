/*
 * Changes one influence on the city camera at a time, first the exposure option, then the hour and
 * last the hero's height, and compares the image effects or the far distance with values taken
 * before.
 */
#include "Range.h"
#include "engine/physics/Body.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/RotateLight.h"

namespace {

struct GraphicsInTheCity : Range {
    GraphicsInTheCity() : Range("SceneSettings.City") {}
};

TEST_F(GraphicsInTheCity, TheViewFollowsTheExposureOptionTheHourAndTheHeight) {
    using namespace support;
    const auto camera = director->Camera();
    // This is a copy, so it keeps the starting look while the camera's own effects change.
    const engine::ImageEffects day = camera->Effects();
    director->Saves()->settingsSave.exposureMultiplier = 1;
    // The new option value is announced by message, and a frame passes before the effect is read.
    App::ServiceLocator::SendMessage(App::MessageID::GUI::ExposureChanged, director);
    StepFrames();
    EXPECT_NEAR(camera->Effects().exposure / day.exposure, 1.25f, 0.01f);

    App::RotateLight::RotateToAngleClosestInTime(270, 0);
    StepFrames(2);
    EXPECT_LT(camera->Effects().tint.r, day.tint.r);
    EXPECT_EQ(camera->Effects().saturation, day.saturation);
    EXPECT_EQ(camera->Effects().contrast, day.contrast);

    // The distance is measured again here because the steps before may have changed it.
    const float inTheStreet = camera->Far();
    hero->SetPosition(hero->Position() + engine::Vector3::Up * 200);
    EXPECT_TRUE(StepUntil([&] { return camera->Far() > inTheStreet + 300; }, 2));
}

}
