/*
 * Puts the hero and citizens on bikes, scooters and boards at the proving ground, steers by
 * simulated key presses and checks what becomes of vehicle and rider. A test first parks a
 * vehicle, which also moves the hero near it, then seats somebody on it and lets time run until a
 * condition holds or a limit passes. A key that is held stays down across the steps that follow
 * until it is released, so the order of holds, presses and waits is part of each case.
 */
#include "Rides.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/bikes/BikeController.h"
#include "world/vehicles/boards/PlayerSkateboardController.h"
#include "world/vehicles/effects/WheelEffects.h"

using namespace support;
using App::StreetVehicleMode, engine::KeyCode, engine::Vector3;

namespace {

struct TwoWheelers : Rides {
    /// The greatest height of a point of the vehicle during the next seconds.
    static float Peak(const Vehicle& vehicle, float seconds, Vector3 point = {}) {
        // Starting at 0 means that a point which stays below Origin gives 0, not a negative peak.
        // The point is in the vehicle's own space, so pitching raises it as well.
        float peak = 0;
        StepSeconds(seconds, [&] { peak = std::max(peak, vehicle->Sceneling()->PointToWorld(point).y - Origin.y); });
        return peak;
    }
};

TEST_F(TwoWheelers, MountainBikeHopsPullsAWheelieAndCrashesIntoAWall) {
    const auto bike = Park("MountainBike", {0, 0.05f, -25}, 0);
    ASSERT_TRUE(Board(bike));
    Press(KeyCode::Space, 0.5f);
    const auto swingArm = bike->Sceneling()->FindDeep("swingArm");
    float peak = 0, swing = 0;
    StepSeconds(1.5f, [&] {
        peak = std::max(peak, bike->Position().y - Origin.y);
        swing = std::max(swing, Angle(swingArm->LocalRotation(), {}));
    });
    EXPECT_GT(peak, 0.3f);
    EXPECT_NEAR(swing, 14, 9) << "the landing compresses the rear suspension";
    Hold(KeyCode::Q);
    // The point lies 0.55 m ahead of the bike's origin. If that origin stays at ground height,
    // 0.25 m takes a pitch of about 27 degrees, as 0.55 * sin 27 is 0.25.
    EXPECT_GT(Peak(bike, 2.5f, {0, 0, 0.55f}), 0.25f);
    Screenshot("wheelie");
    Hold(KeyCode::Q, false);
    Hold(KeyCode::E);
    EXPECT_TRUE(StepUntil([&] { return hero->RagdollHelper()->Ragdolled(); }, 10)) << bike->Position().z;
    Hold(KeyCode::E, false);
    // It set off at z = -25, so this asks for more than 55 m along z.
    EXPECT_GT(bike->Position().z, Origin.z + 30);
    EXPECT_EQ(bike->streetVehicleModesHelper->Mode(), StreetVehicleMode::Free);
}

TEST_F(TwoWheelers, EveryMotorbikeLightsTheRoadOnlyWhileRiddenAtNight) {
    // Pitched to -60 degrees, the sun shines upwards from below the horizon, which makes it night.
    engine::Scenes::FindByName("sun")->SetEulerAngles({-60, 0, 0});
    for (const char* id : {"Motorbike", "Scooter", "PoliceMotorbike"}) {
        const auto bike = Park(id);
        const auto lamp = bike->Sceneling()->FindDeep("HeadLights");
        ASSERT_TRUE(lamp) << id;
        // The unridden lamp gets as long to come on as the ridden one does below, so a lamp that
        // ignores the rider shows here.
        StepSeconds(2.1f);
        EXPECT_FALSE(lamp->IsActive()) << id;
        Seat(hero, bike);
        EXPECT_TRUE(StepUntil([&] { return lamp->IsActive(); }, 2.1f)) << id;
        Screenshot(id);
        bike->Despawn();
    }
}

TEST_F(TwoWheelers, TheScooterStartsInATurnAndCoastsInItOnceItRolls) {
    const auto scooter = Park("Scooter");
    ASSERT_TRUE(Board(scooter));
    const auto [start, ahead] = std::pair(scooter->Position(), scooter->Sceneling()->Forward());
    Hold(KeyCode::D);
    Press(KeyCode::W, 2);
    EXPECT_GT(Distance(scooter->Position(), start), 2);
    EXPECT_GT(Angle(scooter->Sceneling()->Forward(), ahead), 45);
    Hold(KeyCode::D, false);
    Press(KeyCode::W, 2);
    const float fast = Speed(scooter);
    Hold(KeyCode::D);
    // The throttle is open for this second too, yet in the turn the scooter must lose more than 1
    // m/s.
    Press(KeyCode::W, 1);
    Hold(KeyCode::D, false);
    EXPECT_LT(Speed(scooter), fast - 1);
}

TEST_F(TwoWheelers, MotorbikeReversesShiftsUpAndBurnsNitro) {
    const auto bike = Park("Motorbike");
    // The variable hides the namespace of the same name, but engine::List further down still
    // compiles, because lookup before :: considers only namespaces, types and templates.
    const auto& engine = *bike->bikeController;
    ASSERT_TRUE(Board(bike));
    Hold(KeyCode::S);
    StepSeconds(1.6f);
    const Vector3 foot = engine.BackingIKPoints->LeftIKPoint->LocalPosition();
    StepSeconds(0.4f);
    Screenshot("backing");
    Hold(KeyCode::S, false);
    EXPECT_GT(Distance(foot, engine.BackingIKPoints->LeftIKPoint->LocalPosition()), 0.05f);
    EXPECT_LT(foot.x, 0);
    // The bike faces east, so reversing lowers x: from -150 to less than -151.5, relative to
    // Origin.
    EXPECT_LT(bike->Position().x, Origin.x + Track.x - 1.5f);
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return engine.currentGear == 2; }, 7));
    Press(KeyCode::Q, 2);
    Screenshot("nitro");
    Hold(KeyCode::W, false);
    EXPECT_NEAR(engine.powerShift, 60, 3);
    EXPECT_GT(engine.Wheelie, 15);
    const float fast = bike->Rigidbody()->Velocity().Length();
    const auto tyre = bike->Sceneling()->FindInChildren<App::WheelEffects>();
    StepSeconds(0.1f);
    EXPECT_FALSE(tyre->skidding) << "it coasts";
    Press(KeyCode::S, 0.2f);
    EXPECT_TRUE(tyre->skidding);
    Press(KeyCode::S, 0.3f);
    EXPECT_LT(bike->Rigidbody()->Velocity().Length(), fast - 4) << "it brakes, and does not only coast";
    Press(KeyCode::W, 2);
    Press(KeyCode::F); // it rolls on and skids to a stop
    ASSERT_TRUE(StepUntil([&] { return bike->Rigidbody()->IsAsleep(); }, 10));
    // Sounds are judged only after frames have run with the body asleep.
    StepFrames();
    engine::List<engine::Ref<engine::AudioSource>> sounds;
    bike->Sceneling()->FindAllInChildren(sounds);
    EXPECT_TRUE(std::ranges::none_of(sounds, [](const auto& each) { return each->IsPlaying(); }));
}

TEST_F(TwoWheelers, AMotorbikeOnItsHeadIsTurnedUprightForItsRider) {
    const auto bike = Park("Motorbike", Track + Vector3::Up, 70);
    // Parked 1.05 m up, it has room to be rolled over; the two seconds let it drop and settle on
    // its head. The yaw stays at 70, which boarding must preserve.
    bike->Sceneling()->SetEulerAngles({0, 70, 180});
    StepSeconds(2);
    ASSERT_TRUE(bike->IsUpsideDown());
    ASSERT_TRUE(Board(bike));
    EXPECT_NEAR(Yaw(bike), 70, 5);
    const Vector3 start = bike->Position();
    Press(KeyCode::W, 2);
    EXPECT_GT(Distance(start, bike->Position()), 5);
}

TEST_F(TwoWheelers, SkateboardOlliesAndComesBackDownAVertRamp) {
    const auto board = Park("Skateboard", {-150, 0.05f, 160}, 0);
    const auto control = board->FindComponent<App::PlayerSkateboardController>();
    ASSERT_TRUE(Board(board));
    StepSeconds(1); // it still rocks on its wheels
    Press(KeyCode::Space);
    EXPECT_NEAR(Peak(board, 1.5f), 0.8f, 0.3f);
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return control->IsVertJumping; }, 6));
    Hold(KeyCode::W, false);
    StepSeconds(0.3f);
    Screenshot("vert");
    EXPECT_TRUE(StepUntil([&] { return board->Position().z < Origin.z + 176; }, 5));
    EXPECT_TRUE(board->driver);
    // A cosine of 0.95 allows a tilt of about 18 degrees.
    EXPECT_GT(board->Sceneling()->Up().y, 0.95f);
}

TEST_F(TwoWheelers, TheCarBehindASkateboardDoesNotHideIt) {
    const auto board = Park("Skateboard", {-150, 0.05f, 90}, 0);
    ASSERT_TRUE(Board(board));
    const auto van = SpawnVehicle("Vehicle.Van", {-150, 0.1f, 85}, 0);
    StepSeconds(2);
    Screenshot("skater_before_van");
    engine::List<engine::Ref<engine::MeshRenderer>> parts;
    van->Sceneling()->FindAllInChildren(parts);
    for (const auto& part : parts) EXPECT_GE(part->SharedMaterial()->Queue(), 2500) << part->Sceneling()->Name();
}

TEST_F(TwoWheelers, SkateboardGoesRoundTheLoopAndFliesOutOfTheBowlsCorner) {
    constexpr Vector3 Skatepark{-150, 0.05f, 170};
    const auto board = Park("ProSkateboard", Skatepark + Vector3{-28.02f, 0, -26}, 0);
    const auto control = board->FindComponent<App::PlayerSkateboardController>();
    ASSERT_TRUE(Board(board));
    Hold(KeyCode::W);
    StepSeconds(2.5f);
    Screenshot("loop_ahead");
    EXPECT_TRUE(StepUntil([&] { return board->Sceneling()->Up().y < -0.95f; }, 5));
    Screenshot("loop");
    EXPECT_TRUE(StepUntil([&] { return board->Position().z > Origin.z + Skatepark.z + 6; }, 3));
    ASSERT_TRUE(board->driver);

    // W is still held from the loop. The pose is set before the velocity, because Forward() must
    // already give the new heading of 15 degrees.
    board->Sceneling()->SetPose(Origin + Skatepark + Vector3{24, 0, -3}, engine::Quaternion::Euler(0, 15, 0));
    board->Rigidbody()->SetVelocity(board->Sceneling()->Forward() * 9);
    EXPECT_TRUE(StepUntil([&] { return control->IsVertJumping; }, 4));
    Hold(KeyCode::W, false);
    Screenshot("bowl");
    EXPECT_TRUE(StepUntil([&] { return board->Position().z < Origin.z + Skatepark.z + 6; }, 5));
    EXPECT_TRUE(board->driver);
}

TEST_F(TwoWheelers, ManualGearsPassThroughNeutral) {
    const auto bike = Park("Motorbike");
    auto& engine = *bike->bikeController;
    engine.bikeSetting.automaticGear = false;
    ASSERT_TRUE(Board(bike));
    const auto travelAfter = [&](void (App::BikeController::*shift)()) {
        // Speed left from the run before would add to the distance of this one.
        bike->ResetVelocity();
        (engine.*shift)();
        const float before = bike->Position().x;
        Press(KeyCode::W, 2);
        Press(KeyCode::Space, 2);
        return bike->Position().x - before;
    };
    // The calls depend on the gear that the one before has left: reverse to neutral, neutral to
    // first, first back to neutral. In neutral the throttle may move the bike 0.1 m at most.
    EXPECT_NEAR(travelAfter(&App::BikeController::ShiftUp), 0, 0.1f); // from reverse
    EXPECT_GT(travelAfter(&App::BikeController::ShiftUp), 3);
    EXPECT_EQ(engine.currentGear, 1);
    EXPECT_NEAR(travelAfter(&App::BikeController::ShiftDown), 0, 0.1f);
}

TEST_F(TwoWheelers, CitizensRideAndArePulledOff) {
    for (const char* id : {"CityBicycle", "MountainBike", "Skateboard", "Gyroboard", "Unicycle", "Scooter"}) {
        SCOPED_TRACE(id);
        const auto vehicle = Park(id, {0, 0.05f, 5});
        const auto citizen = SpawnPerson({0, 0, 5});
        Seat(citizen, vehicle);
        if (vehicle->IsStreetVehicle()) {
            const Vector3 start = vehicle->Position();
            EXPECT_TRUE(StepUntil([&] { return Distance(start, vehicle->Position()) > 4; }, 5));
            // Board puts the hero on the handle and then waits 0.7 s, so a vehicle that rode on
            // would leave him behind.
            vehicle->FindComponent<App::IParalyzable>()->Paralyze(10);
            StepSeconds(1);
        }
        EXPECT_EQ(vehicle->driver, citizen->Sceneling());
        EXPECT_TRUE(Board(vehicle));
        EXPECT_FALSE(citizen->Sceneling()->IsChildOf(vehicle->Sceneling()));
        Press(KeyCode::F);
        // The hero must be off before the next round, where Park sets his position anew.
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 3));
        vehicle->Despawn();
        citizen->Despawn();
    }
}

TEST_F(TwoWheelers, WhoGetsOffBesideACarStaysOnFoot) {
    // In traffic any door may count as the one that he touches: it depends on what he has just left.
    std::array<engine::Ref<engine::Sceneling>, 9> zones;
    for (auto& zone : zones) {
        zone = engine::Sceneling::Create("zone");
        zone->SetPosition(Origin + Vector3{0, 0, 5});
        const auto box = zone->AddComponent<engine::BoxCollider>();
        box->SetSize({9, 9, 9});
        box->SetTrigger(true);
    }
    const auto bike = Park("Motorbike", {0, 0.05f, 5}, 0);
    ASSERT_TRUE(Board(bike));
    const auto car = SpawnVehicle("Vehicle.Car", {20, 0.05f, 5});
    const Vector3 handle = car->passengerHandleTrigger->Position() - car->Position();
    // Places the car so that its passenger handle ends up 0.2 m from the hero in x: adding the
    // handle's offset to the car's position leaves the hero's x minus 0.2. The car must not have
    // turned since the offset was measured.
    car->SetPosition(hero->Position() - (handle + Vector3{0.2f, 0, 0}));
    StepSeconds(0.2f);
    for (const auto& zone : zones) zone->Destroy();
    StepSeconds(0.2f);
    ASSERT_EQ(hero->VehicleHandleSensor()->GetTrigger()->FindInParents<App::VehicleComponents>(), car);
    // The key that gets him off the bike must not also put him into the car whose handle he
    // touches.
    Press(KeyCode::F);
    StepSeconds(5);
    EXPECT_FALSE(hero->GetVehicle());
}

TEST_F(TwoWheelers, BikesWithoutTheirRidersAndStuckRidersGoOutOfSight) {
    // Four cases side by side, 4 m apart: one loses its rider, one has a rider who cannot move on,
    // one never had a rider and one is ridden freely. Only the first two may vanish.
    const auto left = Park("MountainBike", {0, 0.05f, -10}), stuck = Park("Skateboard", {4, 0.05f, -10}),
               parked = Park("MountainBike", {8, 0.05f, -10}), ridden = Park("Gyroboard", {-4, 0.05f, -10});
    const auto cyclist = SpawnPerson({0, 0, -10}), skater = SpawnPerson({4, 0, -10});
    Seat(cyclist, left);
    Seat(skater, stuck);
    Seat(SpawnPerson({-4, 0, -10}), ridden);
    for (const auto& vehicle : {left, stuck}) vehicle->FindComponent<App::IParalyzable>()->Paralyze(100);
    StepSeconds(1);
    cyclist->Despawn();
    hero->SetPosition(Origin + Vector3{0, 0.05f, 5}); // he looks the other way
    StepSeconds(40);
    EXPECT_TRUE(left->IsSpawned() && stuck->IsSpawned());
    // The limit thus lies between 40 and 48 s after the hero has moved away.
    StepSeconds(8);
    EXPECT_FALSE(left->IsSpawned() || stuck->IsSpawned());
    EXPECT_TRUE(parked->IsSpawned() && ridden->IsSpawned());
}

TEST_F(TwoWheelers, ACyclistDoesNotStopOrSpinTheCarThatHitsHim) {
    const auto hit = [&](float speed, float aside) { // returns the degrees that the car has turned a second later
        const auto bike = Park("MountainBike", {0, 0.05f, 5}, 180), car = SpawnVehicle("Vehicle.Suv", {-20, 0, -10});
        Seat(SpawnPerson({0, 0, 5}), bike);
        bike->FindComponent<App::IParalyzable>()->Paralyze(10);
        StepSeconds(1);
        bike->Sceneling()->SetEulerAngles({0, 172, 0}); // turned away, it would only be brushed at the handlebar
        // The car starts 4.6 m before the bicycle, measured between their positions, and faces it.
        // At 20 m/s it covers that in 0.23 s, at 10 m/s in 0.46 s, well inside the second allowed
        // below.
        car->Sceneling()->SetPose(bike->Position() + Vector3{aside, 0, -4.6f}, {});
        car->Rigidbody()->SetVelocity({0, 0, speed});
        EXPECT_TRUE(StepUntil([&] { return !bike->driver; }, 1));
        StepSeconds(0.1f);
        // At 20 m/s the car must keep more than 14 m/s.
        EXPECT_GT(Speed(car), 0.7f * speed);
        StepSeconds(1);
        const float turned = Angle(car->Sceneling()->Forward(), Vector3::Forward);
        car->Despawn();
        bike->Despawn();
        return turned;
    };
    EXPECT_LT(hit(10, 0.8f), 10);
    float turned = 0; // by four head-on crashes, since it may also run over the bicycle
    for (const float aside : {-0.05f, 0.0f, 0.05f, 0.1f}) turned += hit(20, aside);
    EXPECT_LT(turned / 4, 50);
}

TEST_F(TwoWheelers, OnlyDamageAboveFiftyThrowsTheRider) {
    const auto board = Park("Gyroboard");
    ASSERT_TRUE(Board(board));
    board->health->ApplyDamage(50, App::DamageTypes::Shot, {}, {}, 0);
    EXPECT_TRUE(board->driver);
    // Damage of 50 has left the rider seated, 51 throws him, and the driver is gone within the
    // call, before a frame has run. The change to Free may take up to 1.1 s.
    board->health->ApplyDamage(51, App::DamageTypes::Shot, {}, {}, 0);
    EXPECT_FALSE(board->driver);
    StepSeconds(1.1f);
    EXPECT_EQ(board->streetVehicleModesHelper->Mode(), StreetVehicleMode::Free);
}

}
