/*
 * Checks how vehicles handle, crash and sound, and how people get in and out of them, by running a
 * simulated world and measuring it. DrivingAtRate tests repeat with the same bounds at each frame
 * rate; Driving tests run once. Launch gives a car its speed at once where the way up to it does
 * not matter, while Hold and Press drive it by keys. Tests that go through several vehicles in
 * rounds remove each one before the next round, so that it does not stand in the way.
 */
#include "engine/animation/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "vehicles/Cars.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/audio/RealisticEngineSound.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/cars/CarController.h"

namespace cars {

using Driving = CarTest;

class DrivingAtRate : public CarTest, public testing::WithParamInterface<int> {
    FrameRate m_Rate{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(, DrivingAtRate, testing::ValuesIn(FrameRates));

bool IsMotorHeard(const Ref<VehicleComponents>& car) {
    List<Ref<engine::AudioSource>> motor;
    // Collects the sources from the engine sound's node downwards, so that a sound elsewhere on
    // the car does not pass for the motor. The car must have a RealisticEngineSound, and a source
    // counts at any volume as long as it plays.
    car->FindInChildren<RealisticEngineSound>()->Sceneling()->FindAllInChildren(motor);
    return std::ranges::any_of(motor, [](const auto& each) { return each->IsPlaying(); });
}

TEST_P(DrivingAtRate, HeroTakesACarDrivesALapCrashesAndGetsOut) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0}, 180);
    const auto victim = SpawnPerson({6, 0, 0});
    Seat(victim, car);
    StepSeconds(0.5f);
    ASSERT_TRUE(Enter(car));
    EXPECT_FALSE(victim->FindComponent<CarDriver>()->Running());
    EXPECT_FALSE(victim->Sceneling()->IsChildOf(car->Sceneling()));
    EXPECT_LT(Angle(car->door->LocalRotation(), engine::Quaternion::Identity), 1) << "the door is shut";

    Hold(KeyCode::W);
    StepSeconds(2);
    EXPECT_NEAR(Speed(car), 9, 2);
    EXPECT_TRUE(IsMotorHeard(car));
    Hold(KeyCode::A);
    float turned = 0, yaw = car->Sceneling()->EulerAngles().y;
    ASSERT_TRUE(StepUntil(
        [&] {
            const float now = car->Sceneling()->EulerAngles().y;
            // Wrapped steps add up across the jump between 0 and 360: readings of 4, 358 and 350
            // give -6 and -8, so -14 in all. The raw yaw could not tell a full lap from none.
            turned += engine::DeltaAngle(std::exchange(yaw, now), now);
            return turned < -360;
        },
        14));
    Hold(KeyCode::A, false);
    StepSeconds(1);
    EXPECT_GT(car->Sceneling()->Up().y, 0.95f);

    // The car's place is taken relative to Origin and without its height, so the wall stands on
    // the ground even if the car is bouncing. W stays down until the crash, so the car does not
    // simply roll to a halt before it.
    Wall((car->Position() + car->Sceneling()->Forward() * 10 - Origin).Flat(), {6, 3, 6})
        ->SetRotation(engine::Quaternion::Look(car->Sceneling()->Forward().Flat()));
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 2; }, 3));
    EXPECT_GT(car->FindInChildren<CarSounds>()->crash->Volume(), 0.5f) << "it is heard";
    Hold(KeyCode::W, false);
    StepSeconds(1.5f);
    EXPECT_LT(car->health->GetCurrentHealth(), 0.98f);
    EXPECT_GT(car->health->GetCurrentHealth(), 0.4f);

    ASSERT_TRUE(Leave());
    StepSeconds(0.5f);
    EXPECT_FALSE(car->driver);
    EXPECT_FALSE(hero->Sceneling()->Parent());
    EXPECT_NEAR(hero->Position().y, Origin.y, 0.2f);
    EXPECT_NEAR(Distance(hero->Position().Flat(), car->Position().Flat()), 1.5f, 0.6f);
}

TEST_P(DrivingAtRate, BrakesReversesAndComesToRestWithoutJitter) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0}, 180);
    Seat(hero, car);
    Press(KeyCode::W, 3);
    const auto controller = car->FindComponent<CarController>();
    // The last argument pulls the hand brake. The torques are read with no step in between, so
    // they are the ones that this call has set and not those of the next regular update.
    controller->Move(0, 0, 0, 1);
    const auto& wheels = controller->WheelColliders();
    EXPECT_EQ(wheels[0]->BrakeTorque(), 0) << "the hand brake leaves the front wheels free";
    EXPECT_GT(wheels[2]->BrakeTorque(), 0);
    Hold(KeyCode::S);
    // Measures the speed along the car's nose, so that the sign tells backwards from forwards: a
    // car still rolling ahead at 2 m/s gives +2 and does not pass.
    ASSERT_TRUE(StepUntil([&] { return Dot(car->Rigidbody()->Velocity(), car->Sceneling()->Forward()) < -2; }, 3.5f));
    Hold(KeyCode::S, false);
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 0.02f; }, 8));
    StepSeconds(2);
    const Vector3 rest = car->Position();
    float drift = 0;
    StepSeconds(2, [&] { drift = std::max(drift, Distance(car->Position(), rest)); });
    EXPECT_LT(drift, 0.001f);
}

TEST_P(DrivingAtRate, RollsOnWithoutBrakesUntilItParks) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, -40});
    Seat(hero, car);
    const auto& wheels = car->FindComponent<CarController>()->WheelColliders();
    const auto isBraked = [&] {
        return std::ranges::any_of(wheels, [](const auto& wheel) { return wheel->BrakeTorque() > 0; });
    };
    // No key is held, so the car coasts. From 14 to about 8.5 m/s in 2 s it loses some 2.75 m/s
    // each second; a brake that stays on would take it below the lower bound of 7.9.
    Launch(car, 14);
    StepSeconds(2);
    EXPECT_NEAR(Speed(car), 8.5f, 0.6f) << "no engine holds it back";
    // The two launches enclose the speed at which the car parks itself: 0.3 s after a start at 2
    // m/s no wheel may be braked, after one at 1 m/s at least one must be.
    Launch(car, 2);
    StepSeconds(0.3f);
    EXPECT_FALSE(isBraked());
    Launch(car, 1);
    StepSeconds(0.3f);
    EXPECT_TRUE(isBraked());
    EXPECT_LT(Speed(car), 0.1f);
}

TEST_P(DrivingAtRate, TurnsWithTheWheelSlidesWhenBrakedInABendAndStaysUpright) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Coupe", "Vehicle.Van"}) {
        SCOPED_TRACE(id);
        const auto car = SpawnVehicle(id, {2, 0, -35});
        Seat(hero, car);
        Launch(car, 20);
        Hold(KeyCode::W);
        StepSeconds(0.3f);
        Hold(KeyCode::D);
        StepSeconds(0.25f);
        EXPECT_GT(engine::DeltaAngle(0, car->Sceneling()->EulerAngles().y), 4);
        // D stays down while S takes the place of W, so the brakes come on in the middle of the
        // bend. That is what makes the car slide.
        Hold(KeyCode::W, false);
        Hold(KeyCode::S);
        float most = 0, least = 1;
        const auto watch = [&] {
            // In the car's own space a sideways part of the velocity is slip: (-2, 0, 10) gives
            // atan2(2, 10), about 11 degrees. Slow motion is left out, because near standstill the
            // angle means little and reversing would read as nearly 180.
            const Vector3 way = car->Sceneling()->DirectionToLocal(car->Rigidbody()->Velocity());
            if (Speed(car) > 4) most = std::max(most, std::abs(std::atan2(-way.x, way.z)) * engine::ToDegrees);
            least = std::min(least, car->Sceneling()->Up().y);
        };
        StepSeconds(0.8f, watch);
        for (const KeyCode key : {KeyCode::D, KeyCode::S}) Hold(key, false);
        // Keeps watching after the keys are up, because the slide may still grow then. The upright
        // limit of 0.9 allows a lean of about 26 degrees.
        StepSeconds(1, watch);
        EXPECT_GT(most, 3);
        EXPECT_LT(most, 45) << "it catches itself";
        EXPECT_GT(least, 0.9f);
        Discard(car);
    }
}

TEST_P(DrivingAtRate, TakesAStreetCornerWithoutSlowingDown) {
    struct Case {
        const char* id;
        float most; ///< metres that it gets ahead before it has turned
    };
    for (const auto& [id, most] : {Case{"Vehicle.Car", 13}, {"Vehicle.CarC", 13}, {"Vehicle.Van", 15}}) {
        SCOPED_TRACE(id);
        const auto car = SpawnVehicle(id, {2, 0, -35});
        Seat(hero, car);
        Launch(car, 13);
        Hold(KeyCode::W);
        StepSeconds(0.3f);
        // The car heads along z, so the growth of z from here is what it needs to get round the
        // corner. Forward().z below 0.1 means that it has turned by about 84 degrees.
        const float start = car->Position().z;
        Hold(KeyCode::D);
        EXPECT_TRUE(StepUntil([&] { return car->Sceneling()->Forward().z < 0.1f; }, 2.5f));
        for (const KeyCode key : {KeyCode::D, KeyCode::W}) Hold(key, false);
        EXPECT_LT(car->Position().z - start, most);
        EXPECT_GT(car->Sceneling()->Up().y, 0.95f);
        Discard(car);
    }
}

TEST_P(DrivingAtRate, PushesAStandingCarAlongAndDentsItInACrash) {
    struct Case {
        const char *own, *other;
        float speed, least, most; ///< metres a second on impact; metres that it is pushed along in 4 s
        float yaw = 0;            ///< of the standing one
    };
    for (const auto& [own, other, speed, least, most, yaw] : {Case{"Vehicle.Car", "Vehicle.Car", 0, 4, 17},
                                                              {"Vehicle.Car", "Vehicle.Car", 0, 4, 17, 90},
                                                              {"Vehicle.Coupe", "Vehicle.Van", 0, 4, 17},
                                                              {"Vehicle.Car", "Vehicle.Bus", 5, 0, 2},
                                                              {"Vehicle.Bus", "Vehicle.Car", 0, 8, 18},
                                                              {"Vehicle.Car", "Vehicle.Car", 10, 12, 30}}) {
        SCOPED_TRACE(std::string(own) + " into " + other + (yaw > 0 ? ", across" : ""));
        // Distance between the two centres at the start: 5 m, or 7.2 m as soon as either is a bus,
        // so that the longer body does not begin inside the other. The ids are compared as
        // std::string, since == on two char pointers would compare addresses.
        const float gap = 5 + (other == std::string("Vehicle.Bus") || own == std::string("Vehicle.Bus") ? 2.2f : 0);
        const auto pushed = SpawnVehicle(other, {10, 0, gap - 40}, yaw), car = SpawnVehicle(own, {10, 0, -40});
        Seat(hero, car);
        StepSeconds(1);
        // Taken after a second of settling, so that sinking onto the wheels does not count as
        // being pushed.
        const Vector3 start = pushed->Position();
        Launch(car, speed);
        Press(KeyCode::W, 4);
        EXPECT_GT(Distance(pushed->Position(), start), least);
        EXPECT_LT(Distance(pushed->Position(), start), most);
        if (speed >= 10)
            for (const auto& each : {car, pushed}) EXPECT_GT(DentedMeshes(each), 0);
        EXPECT_TRUE(StepUntil([&] { return !IsMotorHeard(pushed); }, 10)) << "nobody drives it, and it stands";
        Discard(car);
        pushed->Despawn();
    }
}

TEST_P(DrivingAtRate, TheHeroGetsOutUnhurtAtAnySpeed) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Motorbike"})
        for (const float speed : {0.0f, 10.0f, 22.0f}) {
            SCOPED_TRACE(std::string(id) + ", " + std::to_string(int(speed)));
            const auto vehicle = SpawnVehicle(id, {2, 0, -30});
            Seat(hero, vehicle);
            StepSeconds(0.5f);
            Launch(vehicle, speed);
            Press(KeyCode::F);
            bool isDown = false;
            EXPECT_TRUE(StepUntil(
                [&] {
                    // Gathers with |= at each check, so that even a short fall on the way out is
                    // remembered. Looking once at the end would miss a hero who is already up
                    // again.
                    isDown |= hero->RagdollHelper()->Ragdolled();
                    return !hero->GetVehicle();
                },
                4));
            StepSeconds(1);
            EXPECT_FALSE(isDown);
            // Read a second after he is out, so that harm from the landing counts as well. The
            // comparison is exact: the smallest loss fails.
            EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
            vehicle->Despawn();
            PutHeroAt(Origin);
        }
}

TEST_F(Driving, AShortPressAtSpeedOnlyChangesTheLane) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Coupe", "Vehicle.Van"}) {
        SCOPED_TRACE(id);
        const auto car = SpawnVehicle(id, {2, 0, -35});
        Seat(hero, car);
        Launch(car, 23.5f);
        Hold(KeyCode::W);
        StepSeconds(0.15f);
        const float lane = car->Position().x;
        Press(KeyCode::D, 0.3f);
        StepSeconds(0.7f);
        Hold(KeyCode::W, false);
        // Allows 2.9 to 4.7 m to the right, one second after the key goes down. At 23.5 m/s that
        // is a mean course of only about 9 degrees off the road.
        EXPECT_NEAR(car->Position().x - lane, 3.8f, 0.9f);
        EXPECT_LT(engine::DeltaAngle(0, car->Sceneling()->EulerAngles().y), 16);
        Discard(car);
    }
}

TEST_F(Driving, VelocityFollowsEveryTurnOfTheCar) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0});
    const auto controller = car->FindComponent<CarController>();
    StepSeconds(1);
    // Each pair is a turn of 2 degrees, and two of them cross zero. A plain difference of 1 and
    // 359 would read as 358 degrees and throw the velocity the wrong way or drop the turn.
    for (const auto& [before, after] : {std::pair{89, 91}, {359, 1}, {1, 359}}) {
        car->Sceneling()->SetRotation(engine::Quaternion::Euler(0, float(before), 0));
        // Stores the old heading that SteerHelper compares with, so it has to come before the
        // second SetRotation. No step runs in between, which leaves SteerHelper as what bends the
        // velocity.
        controller->UpdateOldRotation();
        car->Rigidbody()->SetVelocity(Vector3::Forward * 10);
        car->Sceneling()->SetRotation(engine::Quaternion::Euler(0, float(after), 0));
        controller->SteerHelper();
        // A full turn of 2 degrees would give 10 * sin(2), about 0.35 sideways; 0.05 accepts a
        // helper that follows just in part. The sign flips for the pair ending at 359, as that
        // turn goes left.
        EXPECT_GT(car->Rigidbody()->Velocity().x * (after == 359 ? -1 : 1), 0.05f) << before << " to " << after;
    }
}

TEST_F(Driving, ShowsALandingAndRaisesDustOnlyOnEarth) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, -10});
    Seat(hero, car);
    const auto dust = [&] {
        const auto parts = PartsOf<engine::Particles>(car);
        const auto found =
            std::ranges::find_if(parts, [](const auto& one) { return one->Sceneling()->Name() == "dust"; });
        // A car without such particles counts as one that raises none, so the check on the road
        // holds either way, while the one on earth needs the particles to exist.
        return found == parts.end() ? 0 : (*found)->Count();
    };
    const auto landings = [] {
        engine::List<Ref<GameplayEffect>> shown;
        engine::Scenes::FindAll(shown);
        return std::ranges::count_if(shown, [](const auto& one) { return one->Sceneling()->Name() == "landing"; });
    };
    Launch(car, 10);
    StepSeconds(0.5f);
    EXPECT_EQ(landings(), 0);
    EXPECT_EQ(dust(), 0) << "on the road";

    // A flat slab serves as the ground, 60 m long from z -10 to 50. The car is dropped at z 0 and
    // gets about 12 m ahead in 1.2 s, so it lands and rolls on the slab. Tag and layer make it
    // count as grass.
    const auto earth = Wall({0, 0, 20}, {20, 0.1f, 60});
    earth->SetTag(Tags::Grass);
    earth->SetLayer(Layers::Ground);
    car->SetPosition(Origin + Vector3{0, 2.5f, 0});
    Launch(car, 10);
    StepSeconds(1.2f);
    // Exactly one: the bounces after the first touch must not show another landing.
    EXPECT_EQ(landings(), 1);
    EXPECT_GT(dust(), 3);
}

TEST_F(Driving, ACrashIsAsLoudAsTheCarWasFastAndNoneInterruptsAnother) {
    for (const auto& [speed, volume] : {std::pair{0.6f, 0.1f}, {6, 0.6f}, {20, 1}}) {
        SCOPED_TRACE(speed);
        const auto car = SpawnVehicle("Vehicle.Car", {10, 0, -20});
        const auto wall = Wall({10, 0, -16.5f}, {4, 3, 1});
        StepSeconds(0.5f);
        const auto crash = car->FindInChildren<CarSounds>()->crash;
        // The comma operator launches the car anew at each check and then asks for the sound, so
        // it meets the wall at the full speed of the case. The slowest one covers 0.6 * 4 = 2.4 m
        // within the limit.
        ASSERT_TRUE(StepUntil([&] { return Launch(car, speed), crash->IsPlaying(); }, 4));
        EXPECT_NEAR(crash->Volume(), volume, 0.08f);
        // Backs off by about half a metre and runs into the wall again at 10 m/s while the first
        // crash still sounds. The volume must keep its first value, whether the new hit would be
        // louder, as after 0.6, or quieter, as after 20.
        car->Rigidbody()->SetVelocity(car->Sceneling()->Forward() * -5);
        StepSeconds(0.1f);
        Launch(car, 10);
        StepSeconds(0.15f);
        EXPECT_NEAR(crash->Volume(), volume, 0.08f) << "the next one is not heard";
        car->Despawn();
        wall->Destroy();
    }
}

TEST_F(Driving, SlidesPastTheCornerThatItClips) {
    for (const float overlap : {0.15f, 0.4f}) {
        SCOPED_TRACE(overlap);
        // Centres 1.77 m apart would let the two cars just touch side by side; the overlap brings
        // them closer, to 1.62 and 1.37 m.
        const auto standing = SpawnVehicle("Vehicle.Car", {11.77f - overlap, 0, -25}),
                   car = SpawnVehicle("Vehicle.Car", {10, 0, -40});
        Seat(hero, car);
        StepSeconds(1);
        Launch(car, 13);
        Press(KeyCode::W, 3);
        EXPECT_GT(car->Position().z, standing->Position().z + 5);
        Discard(car);
        standing->Despawn();
    }
    for (const float ahead : {15.0f, 15.1f, 15.2f, 15.3f}) { // where in the wall a step of the simulation ends
        SCOPED_TRACE(ahead);
        // The wall's right face is at x 9.25. With half of the 1.77 m from above, the car's left
        // side runs at about 9.12, so it clips the corner by some 13 cm.
        const auto wall = Wall({8.25f, 0, -ahead}, {2, 4, 2});
        const auto car = SpawnVehicle("Vehicle.Car", {10, 0, -40});
        Seat(hero, car);
        StepSeconds(0.5f);
        Launch(car, 18);
        Press(KeyCode::W, 2);
        EXPECT_GT(car->Position().z, wall->Position().z + 5);
        EXPECT_GT(Speed(car), 12);
        Discard(car);
        wall->Destroy();
    }
}

TEST_F(Driving, SlidesOverFromThePassengerDoorAndLeavesThroughItWhenHisOwnIsBlocked) {
    const auto car = SpawnVehicle("Vehicle.Taxi", {-3, 0, 0});
    const auto victim = SpawnPerson({6, 0, 0});
    Seat(victim, car);
    ASSERT_TRUE(Enter(car, true));
    EXPECT_FALSE(victim->FindComponent<CarDriver>()->Running());
    StepSeconds(0.5f);
    EXPECT_LT(Distance(hero->Position(), car->sitPoint->Position()), 0.05f);

    Wall({-4.6f, 0, 0}, {0.6f, 3, 6});
    StepFrames(2);
    ASSERT_TRUE(Leave());
    EXPECT_GT(hero->Position().x, car->Position().x + 1);
    EXPECT_TRUE(Enter(car, true)) << "no door stays reserved";
}

TEST_F(Driving, HeGetsOutWhereHeCanSqueezeThrough) {
    const auto car = SpawnVehicle("Vehicle.Car", {-3, 0, 0});
    ASSERT_TRUE(Enter(car));
    // Built after he is in, as they would hinder him at the door. Both faces are 1.5 m from the
    // car's centre, so neither side is better: there is a gap on each, and he comes out at the
    // passenger's handle.
    Wall({-4.8f, 0, 0}, {0.6f, 3, 6});
    Wall({-1.2f, 0, 0}, {0.6f, 3, 6});
    StepFrames(2);
    ASSERT_TRUE(Leave());
    EXPECT_LT(Distance(hero->Position().Flat(), car->passengerHandleTrigger->Position().Flat()), 0.3f);
}

TEST_F(Driving, ReachesTheDoorThoughSomethingHoldsHimUpOnTheWay) {
    const auto car = SpawnVehicle("Vehicle.Car", {3.6f, 0, 0});
    Wall({0.9f, 0, 0}, {0.2f, 1.5f, 60});
    PutHeroAt(Origin);
    Press(KeyCode::F);
    float steps = 0; // while he is moved to the handle
    const auto watch = [&] {
        // GetVehicle is already set while he is on his way to the handle. The largest value is
        // kept, so his legs must have walked at full stride at some moment, and the value must be
        // back at 0 once he sits.
        if (hero->GetVehicle()) steps = std::max(steps, hero->Animator()->Float("Forward"));
        return IsHeroAtWheel(car);
    };
    EXPECT_TRUE(StepUntil(watch, 8));
    EXPECT_EQ(steps, 1);
    EXPECT_EQ(hero->Animator()->Float("Forward"), 0);
}

TEST_F(Driving, HeStandsAndJumpsOnVehicles) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Bus", "Vehicle.Speedboat"}) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(id, {10, 0, 0});
        StepSeconds(1);
        PutHeroAt(vehicle->Position() + Vector3{0, 5, 0});
        ASSERT_TRUE(StepUntil([&] { return hero->IsGrounded(); }, 3));
        StepSeconds(1);
        // Measured after a second of standing, so that the jump is compared with his resting
        // height and not with the end of the fall.
        const float roof = hero->Position().y;
        EXPECT_GT(roof, Origin.y + 0.5f);
        Press(KeyCode::Space);
        EXPECT_TRUE(StepUntil([&] { return hero->Position().y > roof + 0.6f; }, 1));
        vehicle->Despawn();
    }
}

TEST_F(Driving, AVehicleThatStandsOnlyStopsTheHeroWhoSprintsIntoIt) {
    const std::pair<const char*, bool> vehicles[] = {{"Car", true},      {"RaceKart", true}, {"CityBicycle", false},
                                                     {"Trailer", false}, {"Glider", false},  {"Jet", false}};
    for (const auto& [id, isDriven] : vehicles) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(std::string("Vehicle.") + id, {0, 0, 9}, 90);
        // Spawned in each round, even where nobody is seated, so that the clean-up at the end is
        // the same for all. Vehicles without a driver must not knock the hero down either.
        const auto driver = SpawnPerson({6, 0, 0});
        if (isDriven) Seat(driver, vehicle);
        PutHeroAt(Origin);
        bool isDown = false;
        Hold(KeyCode::W), Hold(KeyCode::LeftShift);
        StepSeconds(3, [&] { isDown |= hero->RagdollHelper()->Ragdolled(); });
        Hold(KeyCode::W, false), Hold(KeyCode::LeftShift, false);
        EXPECT_FALSE(isDown);
        driver->Despawn();
        vehicle->Despawn();
    }
}

TEST_F(Driving, AReservedDoorRefusesTheHero) {
    const auto car = SpawnVehicle("Vehicle.Police", {2, 0, 0}, 180);
    const auto driver = SpawnPerson({6, 0, 0});
    ASSERT_TRUE(car->doorReservator->Reserve(driver->Sceneling()));
    EXPECT_FALSE(Enter(car));
    car->doorReservator->ReleaseReservation(driver->Sceneling());
    // Shows that the reservation was what kept him out: nothing else has changed since the refused
    // attempt.
    EXPECT_TRUE(Enter(car));
}

TEST_F(Driving, TheHeroSensesTheCarThatHeTouchedLast) {
    const auto left = SpawnVehicle("Vehicle.Car", {-5, 0, 0}), right = SpawnVehicle("Vehicle.Car", {2.5f, 0, 0});
    PutHeroAt(Origin + Vector3{-3, 0, 0});
    EXPECT_TRUE(hero->VehicleSensor()->Components() == left);
    // He is 3.8 m from the left car and 3.7 m from the right one. The left was sensed before, so
    // the newly touched one has to replace it.
    PutHeroAt(Origin + Vector3{-1.2f, 0, 0}); // both are within reach
    EXPECT_TRUE(hero->VehicleSensor()->Components() == right);
}

TEST_F(Driving, TheHeroSensesEachOfManyCarsAroundHim) {
    for (const float x : {-1.7f, 1.7f}) SpawnVehicle("Vehicle.Police", {x, 0, 0});
    PutHeroAt(Origin);
    const auto last = SpawnVehicle("Vehicle.Coupe", {0, 0, 4.8f});
    StepSeconds(0.2f);
    EXPECT_TRUE(hero->VehicleSensor()->Components() == last);
}

TEST_F(Driving, WhoStandsOnTheBonnetGetsDownAndIn) {
    const auto car = SpawnVehicle("Vehicle.Hatchback", {3, 0, 0});
    for (const float side : {-0.6f, 0.0f}) {
        // The offset is turned with the car, so he lands on the bonnet whatever way it faces: 1.4
        // m up and 1.6 m ahead of its centre, first towards the side, then in the middle.
        PutHeroAt(car->Position() + car->Sceneling()->Rotation() * Vector3{side, 1.4f, 1.6f});
        Press(KeyCode::F);
        EXPECT_TRUE(StepUntil([&] { return IsHeroAtWheel(car); }, 9)) << side;
        EXPECT_TRUE(Leave());
        StepSeconds(1);
    }
}

TEST_F(Driving, WhoDiesAtTheWheelFallsOutBesideTheCar) {
    for (const bool isHero : {true, false}) {
        const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0}, 180);
        const Ref<Agent> driver = isHero ? Ref<Agent>(hero) : SpawnPerson({6, 0, 0});
        if (!isHero)
            Seat(driver, car);
        else
            ASSERT_TRUE(Enter(car));
        StepSeconds(0.5f);
        driver->Health()->Kill({}, DamageTypes::None, 0);
        StepSeconds(1.5f);
        // The pelvis tells where the body lies. In the car's space, x 0.3 and z 1 would still be
        // inside and fail; beyond 1 m sideways or 2.2 m lengthwise he is clear of it.
        const Vector3 body = car->Sceneling()->PointToLocal(driver->FindComponent<RagdollHelper>()->pelvis->Position());
        EXPECT_TRUE(std::abs(body.x) > 1 || std::abs(body.z) > 2.2f) << body.x << " " << body.z;
        EXPECT_LT(Speed(car), 1) << "his body pushes it";
        car->Despawn();
    }
}

TEST_F(Driving, WhoIsKnockedDownWhileHeGetsOutWalksOn) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0}, 180);
    ASSERT_TRUE(Enter(car));
    Press(KeyCode::F, 0.8f);
    // Comes 0.8 s into getting out, so the ragdoll interrupts the exit halfway. Being on foot is
    // not enough afterwards: the walk below shows that the keys move him again.
    hero->RagdollHelper()->SetRagdolled(true);
    ASSERT_TRUE(StepUntil([&] { return IsHeroOnFoot() && !hero->RagdollHelper()->Ragdolled(); }, 10));
    const Vector3 before = hero->Position();
    Press(KeyCode::W, 1);
    EXPECT_GT(Distance(before, hero->Position()), 1);
}

TEST_F(Driving, WhoIsHeldOnHisWayToTheDoorAndGivesItUpWalksOn) {
    const Vehicle car = SpawnVehicle("Vehicle.Car", {0, 0, 6});
    // One metre short of the handle, so that he still has a way to go when he is held.
    PutHeroAt(car->handleTrigger->Position() - car->handleTrigger->Forward());
    Press(KeyCode::F);
    ASSERT_FALSE(IsHeroOnFoot());
    BodyHold stone(hero->Sceneling());
    // A kinematic body is not moved by forces, so he cannot reach the door. The second F has to
    // free him from the car while he is still held; the hold is released before the walk, or he
    // could not move.
    stone.SetKinematic(hero->Rigidbody(), true);
    Press(KeyCode::F);
    EXPECT_TRUE(StepUntil([&] { return IsHeroOnFoot(); }, 5));
    stone.Release();
    const Vector3 before = hero->Position();
    Press(KeyCode::S, 1.5f);
    EXPECT_GT(Distance(before, hero->Position()), 1);
}

TEST_F(Driving, ADoorLeftOpenIsShutInTheCarsNextLifeAtLowQuality) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0}, 180, true);
    const auto doorAngle = [&] { return Angle(car->door->LocalRotation(), engine::Quaternion::Identity); };
    PutHeroAt(car->handleTrigger->Position().Flat() + Vector3::Up * Origin.y);
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return doorAngle() > 30; }, 4));
    // The car goes while its door stands open by more than 30 degrees. The angle is read from the
    // same car straight afterwards, with no step in which the door could swing shut by itself.
    Discard(car);
    EXPECT_LT(doorAngle(), 1);
}

TEST_F(Driving, CrawlsOutOfACarOnItsRoof) {
    const auto car = SpawnVehicle("Vehicle.Car", {3, 0, 0});
    Seat(hero, car);
    car->Sceneling()->SetPose(car->Position() + Vector3::Up * 1.7f, engine::Quaternion::Euler(0, 0, 180));
    StepSeconds(2);
    ASSERT_TRUE(car->IsUpsideDown());
    ASSERT_TRUE(Leave());
    StepSeconds(3);
    EXPECT_NEAR(hero->Position().y, Origin.y, 0.3f);
    EXPECT_GT(hero->Sceneling()->Up().y, 0.99f);
    EXPECT_GT(std::abs(hero->Position().x - car->Position().x), 0.9f) << "beside the car";
}

TEST_F(Driving, CrawlsOutOfACarOnItsRoofBetweenWallsIntoNeither) {
    const auto car = SpawnVehicle("Vehicle.Car", {3, 0, 0});
    Seat(hero, car);
    car->Sceneling()->SetPose(car->Position() + Vector3::Up * 1.7f, engine::Quaternion::Euler(0, 0, 180));
    StepSeconds(2);
    // F instead of Leave, so that the walls can be put up once he has begun to get out.
    Press(KeyCode::F);
    const float middle = car->Position().x - Origin.x;
    // The inner faces are 1 m from the car's middle, which leaves no room beside it. Staying
    // within 0.9 m of the middle keeps him out of both walls.
    for (const float side : {-1.5f, 1.5f}) Wall({middle + side, 0, 0}, {1, 3, 12}); // it has slid there
    ASSERT_TRUE(StepUntil([&] { return IsHeroOnFoot(); }, 5));
    StepSeconds(1);
    EXPECT_LT(std::abs(hero->Position().x - car->Position().x), 0.9f);
}

}
