/*
 * Puts a car on a flat or tilted slab, or on a moving platform, steps the simulation for a set
 * time and checks wheel contact, speed, slip and pose against values worked out from mass, torque
 * and wheel radius. Roads and cars built inside a loop are destroyed at the end of their round,
 * since the next round builds its own in the same place. Where a sleeping body would hide
 * creeping, the body is woken before each step.
 */
#include "Car.h"

constexpr float Locked = std::numeric_limits<float>::max();

class Wheels : public PhysicsTest {
protected:
    // The slab is one unit thick, so its centre is moved half a unit along its own tilted down
    // axis, which keeps the top surface running through the origin at any slope. A positive slope
    // makes the road rise towards +z.
    static Ref<Sceneling> Road(float slope = 0) {
        const Ref<Sceneling> road = Box("road", {0, 0, 0}, {4000, 1, 4000})->Sceneling();
        road->SetPose(Quaternion::Euler(-slope, 0, 0) * Vector3{0, -0.5f, 0}, Quaternion::Euler(-slope, 0, 0));
        return road;
    }
};

TEST_F(Wheels, RestAtTheSuspensionTarget) {
    Road();
    Car car({0, 1, 0});
    Run(3);
    for (const Ref<Wheel>& wheel : car.wheels) {
        Vector3 position;
        Quaternion rotation;
        wheel->WorldPose(position, rotation);
        EXPECT_TRUE(wheel->IsGrounded());
        // The wheel radius is 0.35 and the road's top is at 0, so the wheel centres rest at 0.35.
        // A quarter of 1300 kg weighs about 3188 N.
        EXPECT_NEAR(position.y, 0.35f, 0.01f);
        EXPECT_NEAR(wheel->GroundContact().force, 1300 * 9.81f / 4, 60);
    }
    EXPECT_NEAR(car.object->Position().y, 0.35f + 0.1f - 0.05f, 0.01f); // half of the travel
    EXPECT_TRUE(car.body->IsAsleep());
    // New torque has to wake a sleeping body, otherwise a parked car would not react to it.
    car.wheels[3]->SetMotorTorque(100);
    EXPECT_FALSE(car.body->IsAsleep());
}

TEST_F(Wheels, HoldOnSlopesWithoutCreeping) {
    for (float slope : {5.0f, 15.0f, 25.0f}) {
        const Ref<Sceneling> road = Road(slope);
        for (float heading : {0.0f, 45.0f, 90.0f, 180.0f}) {
            SCOPED_TRACE(std::to_string(slope) + " degrees up, heading " + std::to_string(heading));
            Car car(road->Up() * 0.6f, road->Rotation() * Quaternion::Euler(0, heading, 0));
            car.Drive(0, 0, 0, Locked);
            // On 25 degrees the pull is tan 25 = 0.47 of the load, so two locked wheels carrying
            // about half the weight would need a grip of about 0.93; here all wheels are locked.
            if (heading == 90 || slope > 20)
                for (auto& wheel : car.wheels) wheel->SetBrakeTorque(Locked);
            Run(1.5);
            const Vector3 start = car.body->Position();
            float jitter = 0;
            for (int i = 0; i < 250; ++i) {
                // A sleeping body would report no motion at all, so it is kept awake for these 5
                // s, and the highest speed seen counts, not the last.
                car.body->Wake();
                Loop::Step(0.02);
                jitter = std::max(jitter, car.body->Velocity().Length());
            }
            EXPECT_LT(Distance(car.body->Position(), start), 0.01f);
            EXPECT_LT(jitter, 0.02f);
            car.object->DestroyNow();
        }
        road->DestroyNow();
    }
}

TEST_F(Wheels, StopWhenBrakedDownhill) {
    const Ref<Sceneling> road = Road(-1.5f);
    for (const float brake : {300.0f, 1300.0f}) {
        Car car(road->Up() * 0.41f, road->Rotation());
        car.body->SetVelocity(road->Forward() * 3);
        Run(0.2);
        car.Drive(0, brake, 5);
        for (int i = 0; i < 200; ++i) {
            car.body->Wake();
            Loop::Step(0.02);
        }
        EXPECT_LT(car.body->Velocity().Length(), 0.005f);
        car.object->DestroyNow();
    }
}

TEST_F(Wheels, DriveBrakeAndStayStable) {
    Road();
    Car car({0, 0.5f, -1900});
    Run(1);
    car.Drive(800, 0);
    double time = 0;
    while (car.Speed() < 27.8f && time < 30) Run(0.02), time += 0.02;
    printf("0-100 km/h in %.1f s, slip %.2f\n", time, car.wheels[2]->GroundContact().forwardSlip);
    // Two wheels with 800 each give 1600 / 0.35 = 4571 N, thus 3.5 m/s² and about 7.9 s.
    EXPECT_NEAR(time, 1300 * 27.8 / (1600 / 0.35), 1.0); // mass and torque decide
    EXPECT_NEAR(car.wheels[0]->Rpm(), 27.8f / 0.35f * 9.55f, 20);
    EXPECT_LT(std::abs(car.object->Position().x), 0.1f);

    const Vector3 start = car.body->Position();
    car.Drive(0, 600);
    time = 0;
    while (car.Speed() > 0.1f && time < 30) Run(0.02), time += 0.02;
    printf("100-0 km/h in %.1f s, %.0f m\n", time, Distance(start, car.body->Position()));
    // Four braked wheels slow the car by 4 * 600 / 0.35 / 1300 = 5.3 m/s², which makes about 73 m
    // from 27.8 m/s.
    EXPECT_NEAR(Distance(start, car.body->Position()), 27.8 * 27.8 / 2 / (4 * 600 / 0.35 / 1300), 5);
    EXPECT_LT(std::abs(car.object->Position().x), 0.5f);

    // At 80 m/s straight on and through a gentle bend
    car.object->SetPose({0, 0.41f, -1900}, {});
    car.Drive(0, 0);
    car.body->SetVelocity({0, 0, 80});
    Run(4);
    EXPECT_LT(std::abs(car.object->Position().x), 0.5f);
    EXPECT_LT(car.Sliding(), 0.2f);
    car.Drive(0, 0, 0.15f);
    Run(2);
    EXPECT_LT(car.Sliding(), 4);
    EXPECT_GT(car.object->Up().y, 0.98f);
    car.Drive(0, 0, 0);
    Run(2);
    EXPECT_LT(car.Sliding(), 0.5f);
    EXPECT_LT(car.body->AngularVelocity().Length(), 0.05f);
}

TEST_F(Wheels, DriftWithLockedRearWheels) {
    Road();
    float slid[2];
    for (bool isLocked : {false, true}) {
        Car car({0, 0.41f, 0});
        car.body->SetVelocity({0, 0, 20});
        Run(0.2);
        car.Drive(0, 0, 12, isLocked ? Locked : 0);
        float most = 0;
        for (int i = 0; i < 60; ++i) {
            Run(0.02);
            // The absolute speed folds a car that has turned past 90 degrees back into the same
            // range; sliding 5 at speed 10 gives 27 degrees.
            most = std::max(most, std::atan2(car.Sliding(), std::abs(car.Speed())) * ToDegrees);
        }
        slid[isLocked] = most;
        EXPECT_GT(car.object->Up().y, 0.95f);
        car.object->DestroyNow();
    }
    printf("drift angle %.0f degrees, %.0f without the handbrake\n", slid[1], slid[0]);
    EXPECT_LT(slid[0], 15);
    EXPECT_GT(slid[1], 25);
}

TEST_F(Wheels, SpinWithoutGripAndRollFreely) {
    Road(10);
    Car car(Quaternion::Euler(-10, 0, 0) * Vector3{0, 0.5f, 0}, Quaternion::Euler(-10, 0, 0));
    Run(2);
    EXPECT_LT(car.Speed(), -2); // down the hill
    FrictionCurve ice;
    ice.stiffness = 0.02f;
    for (auto& wheel : car.wheels) wheel->SetForwardFriction(ice);
    car.Drive(500, 0);
    Run(1);
    EXPECT_GT(car.wheels[3]->GroundContact().forwardSlip, 0.5f);
    EXPECT_LT(car.Speed(), -3);
    car.wheels[0]->SetEnabled(false);
    EXPECT_FALSE(car.wheels[0]->IsGrounded());
}

TEST_F(Wheels, TakeAnyWeightAndTorque) {
    struct Case {
        const char* name;
        float mass, wheelMass, torque, brake, spring, damper, grip;
    };
    // The rows strain the step size: the kart's dampers, 4 * 20000 / 300 * 0.02 = 5.3, would take
    // away over five times the speed in 0.02 s if their force came from the old speed alone.
    const Case cases[] = {
        {"feather-light wheels", 1000, 0.5f, 700, 60000, 35000, 3500, 1.5f},
        {"monster truck", 3500, 1, 16000, 200000, 60000, 3500, 3},
        {"heavy wheels", 1300, 1000, 2000, 8000, 35000, 4000, 1.2f},
        {"tank", 40000, 200, 30000, 100000, 900000, 60000, 2},
        {"stiff as a kart", 300, 5, 150, 1000, 500000, 20000, 1.5f},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        const Ref<Sceneling> road = Road();
        Car car({0, 0.5f, -1900});
        car.body->SetMass(test.mass);
        for (auto& wheel : car.wheels) {
            wheel->SetMass(test.wheelMass);
            wheel->SetSuspension({test.spring, test.damper, 0.5f});
            wheel->SetForwardFriction({0.4f, 1, 0.8f, 0.5f, test.grip});
            wheel->SetSidewaysFriction({0.2f, 1, 0.5f, 0.75f, test.grip});
        }
        Run(2);
        // Every row must rest at the standard car's height, though a plain spring would sag by
        // load over stiffness: 0.11 m for the tank and 0.0015 m for the kart.
        EXPECT_NEAR(car.object->Position().y, 0.4f, 0.03f);
        for (auto& wheel : car.wheels) wheel->SetMotorTorque(test.torque);
        double time = 0;
        for (; car.Speed() < 20 && time < 9; time += 0.02) Run(0.02);
        EXPECT_LT(time, 8);
        for (auto& wheel : car.wheels) wheel->SetMotorTorque(0), wheel->SetBrakeTorque(test.brake);
        Run(6);
        EXPECT_LT(std::abs(car.object->Position().x), 0.1f);
        EXPECT_GT(car.object->Up().y, 0.99f);
        EXPECT_LT(car.body->Velocity().Length(), 0.01f);
        car.object->DestroyNow();
        road->DestroyNow();
    }
}

TEST_F(Wheels, RideOnTrucksAndFerries) {
    Road();
    for (bool isKinematic : {true, false}) {
        const Ref<Body> ferry = FallingBox("ferry", {0, 1, 0}, {12, 1, 30}, 50000);
        ferry->SetKinematic(isKinematic);
        ferry->SetUsesGravity(false);
        ferry->SetFrozen(Freeze::PositionY | Freeze::Rotation);
        // The deck is at 1 + 0.5 = 1.5, and the car rests 0.4 above what it stands on.
        Car car({0, 1.9f, 0});
        car.Drive(0, 0, 0, Locked);
        Run(4);
        EXPECT_TRUE(car.body->IsAsleep());
        for (int i = 0; i < 300; ++i) {
            // Speeds up by 2 m/s² until step 200, then holds 8 m/s for the last 2 s. The locked
            // wheels have to carry the car along without slipping on the deck.
            const float speed = std::min(i * 0.04f, 8.0f);
            if (isKinematic)
                ferry->MoveTo(ferry->Position() + Vector3{0, 0, speed * 0.02f}, {});
            else
                ferry->SetVelocity({0, 0, speed});
            Loop::Step(0.02);
        }
        EXPECT_NEAR(car.Speed(), 8, 0.1f);
        EXPECT_NEAR(car.body->Position().z, ferry->Position().z, 0.3f);
        ferry->SetVelocity({});
        Run(4);
        EXPECT_TRUE(car.body->IsAsleep());
        const float height = car.body->Position().y;
        EXPECT_TRUE(car.wheels[0]->IsGrounded());
        ferry->Sceneling()->Destroy();
        EXPECT_FALSE(car.wheels[0]->IsGrounded()) << "whoever asks goes on to the ground";
        Run(0.5);
        // The car slept on the deck, so losing it must also wake the car. Free fall covers about
        // 1.2 m in 0.5 s, and the road lies 1.5 m below the deck.
        EXPECT_LT(car.body->Position().y, height - 0.5f);
        car.object->DestroyNow();
    }
}
