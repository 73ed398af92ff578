/*
 * Feeds mouse and keys to a running game and checks where the camera turns by itself and where it
 * leaves the view to the player. Looking lets the scene settle for a second before each test; Look
 * then moves the mouse and reports the turn after one frame and after the motion has run out. The
 * tests on death, vehicles, a glider and a climb use View() to compare the camera with the hero or
 * the vehicle. Positive pitch looks down, negative up.
 */
#include "foundation/app/Layers.h"
#include "foundation/save/SaveEntities.h"
#include "player/City.h"
#include "world/characters/damage/Health.h"
#include "world/player/ClimbController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/player/camera/VistorCamera.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using engine::DeltaAngle, engine::Input, engine::Loop, engine::Vector3;

namespace {

struct Looking : HighGround {
    Looking() { Wait(1); }
    Vector3 View() const { return director->CameraManager()->Sceneling()->EulerAngles(); }
    /// Degrees that the view turns when the mouse moves by this: in the same frame, and when it is over.
    std::pair<Vector3, Vector3> Look(engine::Vector2 by) {
        const Vector3 before = View();
        // DeltaAngle takes the short way round, so going from 350 to 10 degrees counts as 20.
        // Turns of more than half a circle cannot be told apart from shorter ones the other way.
        const auto turned = [&] { return Vector3(DeltaAngle(before.x, View().x), DeltaAngle(before.y, View().y), 0); };
        Input::SimulateMouseMovement(by);
        Loop::Step(1 / 60.0);
        // Has to be taken before the wait: turned() reads the view anew at each call.
        const Vector3 first = turned();
        Wait(0.3f);
        return {first, turned()};
    }
};

}

TEST_F(Looking, FollowsLookInputImmediately) {
    auto& settings = director->Saves()->settingsSave;
    struct Case {
        const char* name;
        engine::Vector2 by;
        float sensitivity;
        bool isInverted;
        Vector3 turn;
    };
    // At sensitivity 1, 50 units of the mouse turn the view by 20 degrees, 0.4 each. Hence -100 *
    // 0.5 * 0.4 = -20 for "left", and 25 * 0.4 = 10, with the sign reversed, for the inverted
    // case.
    for (const Case& each : {Case{"right", {50, 0}, 1, false, {0, 20, 0}},
                             {"left", {-100, 0}, 0.5f, false, {0, -20, 0}},
                             {"up", {0, 50}, 1, false, {-20, 0, 0}},
                             {"down, inverted", {0, 25}, 1, true, {10, 0, 0}}}) {
        SCOPED_TRACE(each.name);
        settings.screenSensitivy = each.sensitivity;
        settings.invertYAxis = each.isInverted;
        const auto [first, whole] = Look(each.by);
        EXPECT_LT((whole - each.turn).Length(), 0.3f);
        // The part of the first frame's turn that goes the right way: more than 8 of 20 degrees
        // must be there at once. Smoothing may spread only the rest.
        EXPECT_GT(engine::Dot(first, each.turn.Unit()), 0.4f * each.turn.Length());
    }
    // With time all but stopped the mouse must not turn the view at all, hence the exact
    // comparison. The scale is global and is put back afterwards.
    engine::Time::SetScale(0.0001f);
    EXPECT_EQ(Look({50, 50}).second, Vector3());
    engine::Time::SetScale(1);
}

TEST_F(Looking, SeesTheHeroDieAlsoFromBelow) {
    // The view starts out steeply upwards, so that the camera has to swing by more than 30 degrees
    // to look down at him when he is dead.
    Look({0, 300});
    EXPECT_LT(DeltaAngle(0, View().x), -20);
    hero->Health()->Kill({}, DamageTypes::Internal, 0);
    Wait(1.5f);
    EXPECT_GT(DeltaAngle(0, View().x), 10);
}

TEST_F(Looking, SeesTheHeroDieWithHisBackToAWall) {
    const auto wall = engine::Sceneling::Create("wall");
    // The wall turns with him, and its face is 0.8 - 0.25 = 0.55 metres behind his back.
    wall->SetPosition(hero->Position() - hero->Sceneling()->Forward() * 0.8f);
    wall->SetRotation(hero->Sceneling()->Rotation());
    wall->AddComponent<engine::BoxCollider>()->SetSize({12, 10, 0.5f});
    Wait(1);
    const auto view = [&] { return director->CameraManager()->Position() - hero->PelvisTransform()->Position(); };
    // Makes sure that the wall really holds the camera close before he dies; otherwise the
    // distance below would prove nothing.
    ASSERT_LT(view().Flat().Length(), 1);
    hero->Health()->Kill({}, DamageTypes::Internal, 0);
    Wait(2);
    EXPECT_GT(view().Length(), 2);
    // Distance alone could also be won by going through the wall, so the line from his pelvis to
    // the eye must be free of obstacles.
    EXPECT_FALSE(engine::Physics::CastRay(hero->PelvisTransform()->Position(), view().Unit(), view().Length(),
                                          {.layers = LayerMasks::Obstacles, .hitsTriggers = false}));
}

TEST_F(Looking, TurnsBehindAVehicleUnlessThePlayerLooksAround) {
    const auto vehicle = engine::Sceneling::Create("vehicle", ground)->AddComponent<VehicleComponents>();
    vehicle->Sceneling()->SetLocalPose({0, 0, 20}, engine::Quaternion::Euler(0, 100, 0), Vector3::One);
    const auto off = [&] { return std::abs(DeltaAngle(View().y, vehicle->Sceneling()->EulerAngles().y)); };
    director->CameraManager()->SetVehicleCamera(vehicle);
    Wait(2.5f);
    EXPECT_LT(off(), 1);
    EXPECT_NEAR(engine::Scenes::Find<ThirdPersonCamera>()->Distance(), vehicle->cameraViewSetting.distance, 0.1f);
    Look({500, 0});
    const float chosen = off();
    EXPECT_GT(chosen, 40);
    Wait(1);
    EXPECT_NEAR(off(), chosen, 0.1f); // a moment's patience
    // The view still holds 1.3 seconds after the mouse has moved, counting the wait in Look, and
    // is back behind the vehicle 3 seconds later.
    Wait(3);
    EXPECT_LT(off(), 1);
    director->CameraManager()->SetPlayerCamera();
    Wait(1);
    EXPECT_NEAR(engine::Scenes::Find<ThirdPersonCamera>()->Distance(), 3.6f, 0.1f);
}

// The road that it has left behind the crest would hold the view right above its roof.
TEST_F(Looking, StaysBehindACarThatJumpsOverTheCrestOfABridge) {
    constexpr float Slope = 6, Speed = 32, Gravity = 9.8f; // degrees, metres a second, and each second
    const Vector3 crest = hero->Position() + Vector3{200, 0, 0};
    for (const float side : {-1.0f, 1.0f}) {
        // Each slab is 2 thick and 200 long. Its centre is moved 1 down and 100 along the slope,
        // so both upper faces meet in the crest and fall away from it on either side.
        const auto road = engine::Sceneling::Create("road");
        const auto turn = engine::Quaternion::Euler(side * Slope, 0, 0);
        road->SetPose(crest + turn * Vector3{0, -1, side * 100}, turn);
        road->AddComponent<engine::BoxCollider>()->SetSize({20, 2, 200});
    }
    const auto car = engine::Sceneling::Create("car")->AddComponent<VehicleComponents>();
    car->cameraViewSetting.distance = 7;
    car->cameraViewSetting.height = 2.7f;
    const auto drive = [&](float time) {
        // The car climbs at 32 * tan(6°), about 3.4 metres a second. Past the crest it keeps that
        // rise while gravity pulls, and the higher of flight and road wins: it lands after about
        // 1.4 seconds, some 44 metres on.
        const float rise = Speed * std::tan(Slope * engine::ToRadians), road = -rise * std::abs(time);
        car->Sceneling()->SetPosition(
            crest +
            Vector3{0, time < 0 ? road : std::max(road, rise * time - Gravity / 2 * time * time), time * Speed});
    };
    // The camera settles behind the car standing 64 metres before the crest, so the minimum below
    // does not include its approach.
    drive(-2);
    director->CameraManager()->SetVehicleCamera(car);
    Wait(2);
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    float nearest = 99;
    for (float time = -2; time < 2; time += 1 / 60.0f) {
        drive(time);
        Loop::Step(1 / 60.0);
        nearest = std::min(nearest, rig->Distance());
    }
    EXPECT_GT(nearest, 0.8f * car->cameraViewSetting.distance);
}

TEST_F(Looking, AGliderKeepsThePitchThatThePlayerChose) {
    const auto glider = engine::Sceneling::Create("glider", ground)->AddComponent<VehicleComponents>();
    glider->type = VehicleType::Glider;
    glider->Sceneling()->SetLocalPosition({0, 20, 20});
    glider->cameraViewSetting.vehicleMinPitch = -50;
    glider->cameraViewSetting.vehicleMaxPitch = 60;
    director->CameraManager()->SetVehicleCamera(glider);
    Wait(2.5f);
    for (const float turn : {300.0f, -500.0f}) {
        Look({0, turn});
        const float chosen = DeltaAngle(0, View().x);
        EXPECT_GT(std::abs(chosen), 15);
        // As long as the car in the test above is given to get the view back behind it after a
        // look aside; here nothing may turn back.
        Wait(4);
        EXPECT_NEAR(DeltaAngle(0, View().x), chosen, 0.5f);
    }
}

TEST_F(Looking, LooksBackToTheWallThatTheHeroClimbs) {
    const auto wall = engine::Sceneling::Create("wall", ground);
    wall->SetLayer(Layers::Climbable);
    wall->SetLocalPosition({0, 20, 3});
    wall->AddComponent<engine::BoxCollider>()->SetSize({20, 40, 1});
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    const auto off = [&] { return std::abs(DeltaAngle(View().y, hero->Sceneling()->EulerAngles().y)); };
    Hold(engine::KeyCode::W);
    Wait(2);
    ASSERT_TRUE(hero->ClimbController()->Running());
    // Turned 150 degrees away from where the hero faces. The check right after it shows that the
    // view does not snap back at once.
    rig->SetRotation(engine::Quaternion::Euler(8, View().y + 150, 0));
    Wait(0.05f);
    EXPECT_NEAR(off(), 150, 1);
    Wait(0.6f);
    // Thirteen steps lead from 150 to 85, where rounding decides whether one more follows. The
    // tolerance of 3 around 82.5 takes in both 85 and 80.
    EXPECT_NEAR(off(), 82.5f, 3); // it turns by 5 degrees a frame until these are at most 85
    Hold(engine::KeyCode::W, false);
    Look({500, 0}); // the player wants to see the town
    const float chosen = off();
    EXPECT_GT(chosen, 100);
    Wait(2);
    EXPECT_NEAR(off(), chosen, 1);
    // Climbing is what brings the view back: with the key released it stayed over 100 degrees away
    // for 2 seconds.
    Hold(engine::KeyCode::W); // and climbs on
    Wait(2);
    EXPECT_LT(off(), 87);
}
