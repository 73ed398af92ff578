// One life of every vehicle that the hero steers with the movement keys. A new vehicle is one more row.
#include "Rides.h"

using namespace support;
using engine::KeyCode, engine::Vector3;

namespace {

struct Ride {
    const char* id;
    float seconds;              ///< for 100 m from rest, at most
    KeyCode brake = KeyCode::S; ///< held until it is slow
};

// A row with KeyCode::None has no brake key: once W is up, that vehicle has to slow down by itself
// in the time the others get for braking.
constexpr Ride EveryRide[] = {
    {"Car", 12},
    {"CityBicycle", 18},
    {"MountainBike", 18},
    {"Scooter", 12},
    {"Motorbike", 9, KeyCode::Space},
    {"Skateboard", 15},
    {"Gyroboard", 20},
    {"Unicycle", 26},
    {"Tank", 12},
    {"WaterCannon", 12},
    {"JetMech", 18, KeyCode::None},
    {"Robot", 13, KeyCode::None},
    {"TRex", 12, KeyCode::None},
    {"JetWolf", 10, KeyCode::None},
    {"Horse", 11},
};

struct EveryVehicle : Rides, testing::WithParamInterface<int> {
    FrameRate rate{GetParam()};

    void Live(const Ride& ride);
    // Taken at 60 frames per second only, so the runs at other rates don't repeat the pictures.
    void Picture(const Ride& ride, const char* moment) {
        if (GetParam() == 60) Screenshot(ride.id + std::string(moment));
    }
    // Waits until he is on foot and no longer a ragdoll, then walks him for 1.2 s; the distance
    // shows that the keys really move him again.
    void ExpectInControl() {
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle() && !hero->RagdollHelper()->Ragdolled(); }, 12));
        EXPECT_EQ(hero->Sceneling()->Scale(), Vector3::One);
        StepSeconds(0.5f);
        const Vector3 before = hero->Position();
        Press(KeyCode::S, 1.2f);
        EXPECT_GT(Distance(before, hero->Position()), 0.7f);
    }
};
INSTANTIATE_TEST_SUITE_P(FrameRates, EveryVehicle, testing::ValuesIn(FrameRates));

TEST_P(EveryVehicle, RestsTravelsTurnsIsLeftWreckedAndReused) {
    for (const Ride& ride : EveryRide) {
        SCOPED_TRACE(ride.id);
        // A failed ASSERT in Live returns from Live alone. This check ends the loop too, so the
        // next vehicle isn't tried with a hero who may still be seated.
        ASSERT_NO_FATAL_FAILURE(Live(ride));
    }
}

void EveryVehicle::Live(const Ride& ride) {
    const auto vehicle = Park(ride.id);
    StepSeconds(1.5f);
    Vector3 start = vehicle->Position();
    StepSeconds(1);
    EXPECT_LT(Distance(start, vehicle->Position()), 0.01f) << "creeps while parked";

    ASSERT_TRUE(Board(vehicle));
    StepSeconds(0.5f);
    EXPECT_LT(Speed(vehicle), 0.1f) << "creeps under its rider";
    Picture(ride, "_seated");
    Hold(KeyCode::W);
    // The track runs along x and is measured from the parked place. For the Car, 100 m in 12 s is
    // a mean of 8.3 m/s.
    EXPECT_TRUE(StepUntil([&] { return vehicle->Position().x - start.x > 100; }, ride.seconds))
        << vehicle->Position().x - start.x << " m at " << Speed(vehicle);
    EXPECT_NEAR(vehicle->Position().z, start.z, 6) << "pulls to one side";
    Hold(KeyCode::A);
    // He heads along x at a yaw of 90, and A turns left, which lowers it.
    EXPECT_TRUE(StepUntil([&] { return Yaw(vehicle) < 45; }, 3)) << Yaw(vehicle);
    Picture(ride, "_turning");
    Hold(KeyCode::A, false);
    StepSeconds(0.6f);
    // W stays down so that there is a velocity to compare; 0.95 allows about 18 degrees between
    // course and nose.
    EXPECT_GT(Dot(vehicle->Rigidbody()->Velocity().Unit(), vehicle->Sceneling()->Forward()), 0.95f) << "slides";
    Hold(KeyCode::W, false);
    Hold(ride.brake);
    // Only the forward part of the speed counts, so a vehicle that already rolls backwards has
    // passed as well.
    EXPECT_TRUE(
        StepUntil([&] { return Dot(vehicle->Rigidbody()->Velocity(), vehicle->Sceneling()->Forward()) < 1; }, 8));
    Hold(ride.brake, false);
    ASSERT_EQ(vehicle->driver, hero->Sceneling());
    Press(KeyCode::F);
    ExpectInControl();

    hero->SetPosition(vehicle->Position() + Vector3{0, 0.1f, 25}); // clear of the blast
    vehicle->Kill();
    StepSeconds(0.3f);
    vehicle->Despawn();
    hero->SetPosition(Origin + Track + Vector3{0, 0, 12});
    // The same wreck is used again, not a new vehicle: it gets its pose and is activated before
    // Spawn, with the hero already moved off the track.
    vehicle->Sceneling()->SetPose(Origin + Track, engine::Quaternion::Euler(0, 90, 0));
    vehicle->Sceneling()->SetActive(true);
    vehicle->Spawn();
    ExpectInControl();
    ASSERT_TRUE(Board(vehicle));
    start = vehicle->Position();
    Press(KeyCode::W, 3);
    EXPECT_GT(vehicle->Position().x - start.x, 5);
    // This time he doesn't leave by key but is thrown out straight after driving, and must still
    // regain control.
    vehicle->GetCurrentDriver()->HandleKickOutOffVehicle(true, false);
    ExpectInControl();
    vehicle->Despawn();
}

}
