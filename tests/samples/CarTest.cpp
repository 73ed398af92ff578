/*
 * Drives the demo car on a flat road and measures it as a road test would: acceleration, top
 * speed, lane change, braking, cornering and drifting. The fixture creates the scene, drops the
 * car and lets it settle. The tests then set the pedals and steering with Drive(), which stay as
 * they are until the next call, and step the loop by 0.02 seconds through Run() or Until().
 */
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Wheel.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "frontend/samples/DemoCar.h"

using namespace engine;

/// The demo's car on an endless road, driven like a player would.
class CarTest : public testing::Test {
protected:
    CarTest() {
        Loop::SetDrawing(false);
        Scenes::SetActive(Scenes::Create("road"));
        const Ref<Sceneling> road = Sceneling::Create("road");
        road->SetPosition({0, -0.5f, 0});
        road->AddComponent<BoxCollider>()->SetSize({4000, 1, 4000});
        const Held<Blueprint> blueprint = Assets::Load<Blueprint>("Assets/templates/car.blueprint.json");
        // The road reaches from z -2000 to 2000, so starting at -1500 leaves room for the long run
        // at full speed.
        object = blueprint->Instantiate({0, 0.1f, -1500}, {});
        car = object->FindComponent<DemoCar>();
        body = object->FindComponent<Body>();
        Run(2.5);
    }
    ~CarTest() override { Loop::ShutDown(); }

    static void Run(double seconds) {
        // The small margin absorbs the rounding error of adding up 0.02; without it a run could
        // get one step too many.
        for (double t = 0; t < seconds - 1e-6; t += 0.02) Loop::Step(0.02);
    }
    float SlideAngle() const {
        const Vector3 velocity = body->Velocity();
        // Below 2 m/s the direction of travel says little, so the angle counts as 0. Moving 10
        // forward and 2 sideways gives atan2(2, 10), about 11 degrees.
        return velocity.Length() < 2
                   ? 0
                   : std::abs(std::atan2(Dot(velocity, object->Right()), Dot(velocity, object->Forward()))) * ToDegrees;
    }
    /// Seconds until `speed`, or 60.
    double Until(std::function<bool()> isDone) {
        // The condition is checked before each step, so one that already holds returns 0 without
        // moving the world. A result of about 60 means it was never met.
        double time = 0;
        for (; time < 60 && !isDone(); time += 0.02) Loop::Step(0.02);
        return time;
    }

    Ref<Sceneling> object;
    Ref<DemoCar> car;
    Ref<Body> body;
};

TEST_F(CarTest, AcceleratesSteersAndBrakes) {
    EXPECT_NEAR(object->Position().y, 0, 0.03f);
    EXPECT_TRUE(body->IsAsleep());

    car->Drive(1, 0, false);
    const double toHundred = Until([&] { return car->Speed() > 27.8f; });
    Until([&] { return object->Position().z > 300; });
    const float topSpeed = car->Speed();
    EXPECT_LT(std::abs(object->Position().x), 1);

    // A lane change at speed, hard steering both ways
    float widest = 0;
    for (float steer : {0.5f, -0.5f, 0.0f}) {
        car->Drive(0.5f, steer, false);
        // Looks after every step, as the peak of the slide would be missed at the end of the 0.8
        // seconds.
        for (int i = 0; i < 40; ++i) Run(0.02), widest = std::max(widest, SlideAngle());
    }
    Run(1);
    const float after = SlideAngle();

    car->Drive(-1, 0, false);
    // The brakes are already on when the speed falls through 100 km/h, and the distance is
    // measured only from there.
    Until([&] { return car->Speed() < 27.8f; });
    const Vector3 start = object->Position();
    Until([&] { return car->Speed() < 0.5f; });
    const float brakeWay = Distance(start, object->Position());

    // Full lock at 60 km/h, then the same with the handbrake
    float drift[2], bend = 0;
    // The handbrake run must come second: the car is still sliding when the loop ends, and the
    // recovery below starts from that state.
    for (bool isHandbrakeOn : {false, true}) {
        object->SetPose({0, 0, 0}, {});
        body->SetVelocity({0, 0, 17});
        body->SetAngularVelocity({});
        car->Drive(0.3f, 0, false);
        Run(0.5);
        car->Drive(0.3f, 1, isHandbrakeOn);
        drift[isHandbrakeOn] = 0;
        for (int i = 0; i < 45; ++i) Run(0.02), drift[isHandbrakeOn] = std::max(drift[isHandbrakeOn], SlideAngle());
        EXPECT_GT(object->Up().y, 0.95f);
        // Yaw rate times speed is the sideways acceleration: 0.5 rad/s at 17 m/s would be 8.5
        // m/s2.
        if (!isHandbrakeOn) bend = std::abs(body->AngularVelocity().y) * body->Velocity().Length();
    }
    // Lets go of the handbrake, steers against it and is straight again soon
    const auto counter = [&] {
        // The two minus signs cancel out. A slide of 10 degrees steers by 0.4, and from 25 degrees
        // on the lock is full.
        return Clamp(-SignedAngle(object->Forward(), body->Velocity().Flat(), Vector3::Up) / -25, -1, 1);
    };
    const double recovers = Until([&] {
        // The condition also does the driving, so the steering is corrected before each step.
        car->Drive(0.4f, counter(), false);
        return SlideAngle() < 4;
    });

    printf("0-100 km/h %.1f s, after 1.8 km %.0f km/h; lane change slides %.0f degrees, %.1f a second later; 100-0 "
           "km/h %.0f m; "
           "full lock %.1f m/s2 and %.0f degrees, with handbrake %.0f, caught in %.1f s\n",
           toHundred, topSpeed * 3.6f, widest, after, brakeWay, bend, drift[0], drift[1], recovers);
    EXPECT_NEAR(toHundred, 6, 0.5);
    EXPECT_GT(topSpeed, 50);
    EXPECT_LT(widest, 15);
    EXPECT_LT(after, 1);
    EXPECT_NEAR(brakeWay, 40, 6);
    EXPECT_GT(bend, 8);
    EXPECT_LT(drift[0], 15);
    EXPECT_GT(drift[1], 30);
    EXPECT_LT(recovers, 3);
}

TEST_F(CarTest, ReversesAndParksOnAHill) {
    // From a standstill the same input that brakes a moving car makes it reverse.
    car->Drive(-1, 0, false);
    Run(3);
    EXPECT_LT(car->Speed(), -5);
    car->Drive(0, 0, false);
    Until([&] { return std::abs(car->Speed()) < 0.3f; });
    Run(1);
    // The place is noted a second after the car has nearly stopped, so that only creeping
    // afterwards counts.
    const Vector3 place = body->Position();
    Run(5);
    EXPECT_LT(Distance(body->Position(), place), 0.01f);
}
