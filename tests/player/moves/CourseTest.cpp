/*
 * Plays one continuous trip through the city with key presses and camera turns, and checks by
 * position and movement state that each stage is reached. Go does the moving: it holds W and
 * steers by turning the camera, while the caller's condition decides when the stage ends. Each
 * stage starts where the last one left the hero, so the ASSERTs stop the test at the first one
 * missed.
 */
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "player/City.h"
#include "support/Steps.h"
#include "world/player/ClimbController.h"
#include "world/player/GlideController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/ThirdPersonCamera.h"

using namespace App;
using engine::KeyCode;
using engine::Vector3;

namespace {

/// One way through the whole city, played by keys and looks alone. SCREENSHOTS=folder saves a picture of each
/// stage.
class Course : public City {
protected:
    Course() {
        hero->Sceneling()->SetPose({308, 20.2f, 246}, {});
        Wait(0.5f);
    }

    Vector3 At() const { return hero->Position(); }
    void Look(Vector3 at) {
        const Vector3 way = at - director->Camera()->Sceneling()->Position();
        engine::Scenes::Find<ThirdPersonCamera>()->SetRotation(engine::Quaternion::Look(way));
    }
    /// Held forwards, eyes on a place, until something holds.
    bool Go(Vector3 to, float mostSeconds, const std::function<bool()>& isThere) {
        Hold(KeyCode::W);
        for (float time = 0; time < mostSeconds && !isThere(); time += 1 / 60.f) {
            // Only x and z of the goal count. The view drops one metre over the way there, so it
            // is nearly level from afar: about 0.6 degrees at 100 metres.
            Look({to.x, director->Camera()->Sceneling()->Position().y - 1, to.z});
            Wait(1 / 60.f);
        }
        Hold(KeyCode::W, false);
        return isThere();
    }
    bool Run(float x, float z) {
        return Go({x, 0, z}, 60, [=, this] { return (At() - Vector3{x, 0, z}).Flat().Length() < 1; });
    }
    void ShootRope(Vector3 at) {
        for (int frame = 0; frame < 60; ++frame) {
            Look(at);
            Wait(1 / 60.f);
        }
        Hold(KeyCode::C);
        Wait(0.1f);
        Hold(KeyCode::C, false);
    }
};

}

TEST_F(Course, LeadsOverRoofsAndTowerThroughAirAndWaterBackHome) {
    // Height alone is also reached on the wall, so a roof counts only once he stands and the
    // climbing is over.
    const auto isUp = [&] { return hero->CharacterControl()->Grounded() && !hero->ClimbController()->Running(); };
    const double start = engine::Time::Now();
    ASSERT_TRUE(Run(306, 262));
    support::Screenshot("1 street");
    ASSERT_TRUE(Go({400, 0, 262}, 20, [&] { return At().y > 30; }));
    support::Screenshot("2 wall");
    ASSERT_TRUE(Go({400, 0, 262}, 20, [&] { return At().y > 36 && isUp(); }));
    support::Screenshot("3 roof");
    ShootRope({314, 48, 270}); // to the house next door, which is taller
    Wait(0.3f);
    support::Screenshot("4 rope");
    ASSERT_TRUE(Go({314, 0, 400}, 60, [&] { return At().y > 53 && isUp(); }));
    ShootRope({330, 90, 324});
    ASSERT_TRUE(Go({330, 0, 400}, 90, [&] { return At().y > 119 && isUp(); }));
    support::Screenshot("5 tower");
    ASSERT_TRUE(Go({335, 0, 100}, 20, [&] { return hero->GlideController()->Running() && At().y < 80; }));
    support::Screenshot("6 glide");
    ASSERT_TRUE(Go({335, 0, 100}, 20, [&] { return hero->SwimController()->Running(); }));
    Wait(3);
    support::Screenshot("7 sea");
    ASSERT_TRUE(Run(308, 246));
    support::Screenshot("8 home");
    // The limits of the stages add up to 350 seconds, so they would let a slow hero through. This
    // allows 74 to 90 in all.
    EXPECT_NEAR(engine::Time::Now() - start, 82, 8); // seconds: nothing has held him up
}
