/*
 * Runs two situations at several frame rates, because the outcome must not depend on the length of
 * a step: a fall from 45 metres, after which the camera must be back near the hero, and a swim to
 * the quay, which must end on dry ground.
 */
#include "engine/render/Camera.h"
#include "player/City.h"
#include "support/Steps.h"
#include "world/characters/damage/Health.h"
#include "world/player/SwimController.h"

namespace {

using engine::KeyCode, engine::Vector3;

TEST_F(HighGround, CameraComesBackAfterAHardLandingAtAnyFrameRate) {
    for (const int rate : {10, 14, 30, 144}) {
        SCOPED_TRACE(rate);
        Put({0, 45, 0});
        const support::FrameRate frameRate(rate);
        support::StepSeconds(9);
        const Vector3 camera = ground->PointToLocal(director->Camera()->Sceneling()->Position());
        EXPECT_GT(camera.y, 0.2f);
        EXPECT_LT(Distance(camera, Place()), 6);
        // The same hero falls four times, so each fall begins with full health.
        hero->Health()->HealToMaximum();
    }
}

TEST_F(City, SwimmerClimbsOutAtTheQuay) {
    for (const int rate : support::FrameRates) {
        SCOPED_TRACE(rate);
        hero->Sceneling()->SetPosition({440, 17, 330});
        const support::FrameRate frameRate(rate);
        ASSERT_TRUE(support::StepUntil([&] { return hero->SwimController()->Running(); }));
        support::StepSeconds(2);
        const auto lookWest = [&] {
            engine::Input::SimulateMouseMovement(
                {engine::DeltaAngle(director->Camera()->Sceneling()->EulerAngles().y, 270), 0});
        };
        support::StepSeconds(2, lookWest);
        Hold(KeyCode::W);
        // EXPECT, not ASSERT, so that W is released and the next rate still runs after a failure.
        EXPECT_TRUE(
            support::StepUntil([&] { return hero->Position().y > 20 && hero->CharacterControl()->Grounded(); }, 15))
            << hero->Position().x << " " << hero->Position().y;
        Hold(KeyCode::W, false);
        support::StepSeconds(1);
    }
}

}
