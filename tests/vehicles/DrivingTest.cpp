#include "engine/audio/AudioSource.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Layers.h"
#include "vehicles/Cars.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/vehicles/DoorReservator.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/cars/CarController.h"

namespace cars {

using Driving = CarTest;

class DrivingAtRate : public CarTest, public testing::WithParamInterface<int> {
    FrameRate m_Rate{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(, DrivingAtRate, testing::ValuesIn(FrameRates));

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
    Hold(KeyCode::A);
    float turned = 0, yaw = car->Sceneling()->EulerAngles().y;
    ASSERT_TRUE(StepUntil(
        [&] {
            const float now = car->Sceneling()->EulerAngles().y;
            turned += engine::DeltaAngle(std::exchange(yaw, now), now);
            return turned < -360;
        },
        14));
    Hold(KeyCode::A, false);
    StepSeconds(0.7f);
    EXPECT_GT(car->Sceneling()->Up().y, 0.95f);

    Wall((car->Position() + car->Sceneling()->Forward() * 12 - Origin).Flat(), {6, 3, 6})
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
    controller->Move(0, 0, 0, 1);
    const auto& wheels = controller->WheelColliders();
    EXPECT_EQ(wheels[0]->BrakeTorque(), 0) << "the hand brake leaves the front wheels free";
    EXPECT_GT(wheels[2]->BrakeTorque(), 0);
    Hold(KeyCode::S);
    ASSERT_TRUE(StepUntil([&] { return Dot(car->Rigidbody()->Velocity(), car->Sceneling()->Forward()) < -2; }, 3.5f));
    Hold(KeyCode::S, false);
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 0.02f; }, 8));
    StepSeconds(2);
    const Vector3 rest = car->Position();
    float drift = 0;
    StepSeconds(2, [&] { drift = std::max(drift, Distance(car->Position(), rest)); });
    EXPECT_LT(drift, 0.001f);

    Press(KeyCode::W, 2);
    Hold(KeyCode::Space);
    StepSeconds(2.5f);
    EXPECT_LT(Speed(car), 0.1f) << "the brake's own key stops it, and does not reverse";
    Hold(KeyCode::Space, false);
}

TEST_P(DrivingAtRate, SlidesAlongAWallThatItGrazes) {
    Wall({6, 0, 60}, {1, 3, 140});
    const auto car = SpawnVehicle("Vehicle.Coupe", {2, 0, 0}, 20);
    Seat(hero, car);
    Hold(KeyCode::W);
    Launch(car, 30);
    StepSeconds(1);
    EXPECT_GT(Speed(car), 24);
    EXPECT_LT(std::abs(engine::DeltaAngle(0, car->Sceneling()->EulerAngles().y)), 30);
}

TEST_P(DrivingAtRate, FollowsTheWheelAtOnceAndStopsTurningSoon) {
    for (const auto& [id, least] : {std::pair{"Vehicle.Coupe", 8}, {"Vehicle.Van", 7}}) {
        const auto car = SpawnVehicle(id, {2, 0, -35});
        Seat(hero, car);
        Launch(car, 20);
        Hold(KeyCode::W);
        StepSeconds(0.3f);
        const auto turned = [&] { return engine::DeltaAngle(0, car->Sceneling()->EulerAngles().y); };
        Press(KeyCode::D, 0.25f);
        EXPECT_GT(turned(), least) << id;
        StepSeconds(0.5f);
        const float after = turned();
        StepSeconds(0.25f);
        EXPECT_NEAR(turned(), after, 1) << id;
        EXPECT_LT(after, 22) << id;
        Hold(KeyCode::W, false);
        Discard(car);
    }
}

TEST_P(DrivingAtRate, BrakingInAFastTurnThrowsTheTailRoundAndLettingGoCatchesIt) {
    const auto car = SpawnVehicle("Vehicle.Coupe", {2, 0, -40}, 0);
    Seat(hero, car);
    const auto slip = [&] {
        const Vector3 way = car->Sceneling()->DirectionToLocal(car->Rigidbody()->Velocity());
        return std::atan2(-way.x, way.z) * engine::ToDegrees;
    };
    const auto turned = [&] { return engine::DeltaAngle(0, car->Sceneling()->EulerAngles().y); };
    Launch(car, 19);
    Hold(KeyCode::D);
    Press(KeyCode::S, 0.6f);
    Hold(KeyCode::W);
    StepSeconds(0.3f);
    EXPECT_GT(slip(), 12);
    EXPECT_GT(turned(), 50);
    Hold(KeyCode::D, false);
    StepSeconds(0.8f);
    EXPECT_LT(std::abs(slip()), 5);
    EXPECT_LT(turned(), 110);
    EXPECT_GT(Speed(car), 9);
}

TEST_P(DrivingAtRate, GasRocksAVehicleBackOnToItsWheels) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Firetruck"})
        for (const float roll : {90, 180}) {
            SCOPED_TRACE(std::string(id) + " " + std::to_string(int(roll)));
            const auto car = SpawnVehicle(id, {0, 0, 0});
            Seat(hero, car);
            car->Sceneling()->SetPose(car->Position() + Vector3::Up * 2, engine::Quaternion::Euler(0, 0, roll));
            StepSeconds(2); // from its side it may roll over by itself
            ASSERT_TRUE(roll < 180 || car->IsUpsideDown());
            const float health = car->health->GetCurrentHealth();
            Hold(KeyCode::W);
            EXPECT_TRUE(StepUntil([&] { return car->Sceneling()->Up().y > 0.9f && Speed(car) > 3; }, 8));
            Hold(KeyCode::W, false);
            EXPECT_GT(car->health->GetCurrentHealth(), health - 0.1f);
            Discard(car);
        }
}

TEST_P(DrivingAtRate, ABlowFromTheSideInATurnDoesNotToppleACar) {
    for (const char* id : {"Vehicle.Van", "Vehicle.Bus"})
        for (const float roll : {-4.0f, 4.0f}) {
            SCOPED_TRACE(id);
            const auto car = SpawnVehicle(id, {0, 0, -12});
            Seat(hero, car);
            Launch(car, 11);
            for (const KeyCode key : {KeyCode::W, KeyCode::D}) Hold(key);
            StepSeconds(0.5f);
            car->Rigidbody()->SetAngularVelocity(car->Sceneling()->Forward() * roll);
            float least = 1;
            StepSeconds(2, [&] { least = std::min(least, car->Sceneling()->Up().y); });
            for (const KeyCode key : {KeyCode::W, KeyCode::D}) Hold(key, false);
            EXPECT_GT(least, 0.7f);
            Discard(car);
        }
}

TEST_P(DrivingAtRate, BacksOffAnEdgeThatItsFrontWheelsHaveLeft) {
    const auto car = SpawnVehicle("Vehicle.Taxi", {0, 0, 4});
    ASSERT_TRUE(Enter(car));
    Wall({0, 0, 20}, {8, 3, 20})->SetLayer(Layers::Ground);
    car->SetPosition(Origin + Vector3{0, 3.2f, 29.5f});
    car->Rigidbody()->SetVelocity({});
    StepSeconds(2);
    ASSERT_GT(car->Position().y, Origin.y + 2) << "it hangs on the edge";
    Press(KeyCode::S, 3);
    EXPECT_LT(car->Position().z, Origin.z + 26);
}

TEST_F(Driving, VelocityFollowsEveryTurnOfTheCar) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0});
    const auto controller = car->FindComponent<CarController>();
    StepSeconds(1);
    for (const auto& [before, after] : {std::pair{89, 91}, {359, 1}, {1, 359}}) {
        car->Sceneling()->SetRotation(engine::Quaternion::Euler(0, float(before), 0));
        controller->UpdateOldRotation();
        car->Rigidbody()->SetVelocity(Vector3::Forward * 10);
        car->Sceneling()->SetRotation(engine::Quaternion::Euler(0, float(after), 0));
        controller->SteerHelper();
        EXPECT_GT(car->Rigidbody()->Velocity().x * (after == 359 ? -1 : 1), 0.05f) << before << " to " << after;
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

TEST_F(Driving, StepsOutOnTheFreeSideOfSomebodyWhoStandsAtHisDoor) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 0});
    ASSERT_TRUE(Enter(car));
    const Vector3 door = car->handleTrigger->Position();
    SpawnPerson((door - Origin).Flat());
    ASSERT_TRUE(Leave());
    EXPECT_GT(Distance(hero->Position().Flat(), door.Flat()), 1.5f);
    EXPECT_NEAR(hero->Position().y, Origin.y, 0.2f);
}

TEST_F(Driving, StepsOutOnTheSideAwayFromTrafficAndWater) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Firetruck", "Vehicle.Motorbike"})
        for (const char* danger : {"traffic", "water"}) {
            SCOPED_TRACE(std::string(id) + ", " + danger);
            const auto vehicle = SpawnVehicle(id, {0, 0, 0});
            ASSERT_TRUE(Enter(vehicle));
            StepSeconds(1);
            const Vector3 door = vehicle->handleTrigger->Position();
            const bool isTraffic = danger == std::string("traffic");
            const auto taxi = SpawnVehicle("Vehicle.Taxi", {door.x - Origin.x - 1, 0, isTraffic ? -26.0f : -90.0f});
            const auto water = Wall({door.x - Origin.x - 1.6f, 0, 0}, {4, 2, 30});
            water->SetLayer(Layers::Water);
            water->FindComponent<engine::BoxCollider>()->SetTrigger(true);
            if (isTraffic) water->DestroyNow();
            Launch(taxi, isTraffic ? 12.0f : 0.0f);
            Press(KeyCode::F);
            StepSeconds(5, [&] { taxi->Rigidbody()->SetVelocity({0, 0, isTraffic ? 12.0f : 0.0f}); });
            EXPECT_TRUE(!hero->GetVehicle());
            EXPECT_GT(hero->Position().x, vehicle->Position().x);
            if (!isTraffic) water->DestroyNow();
            taxi->Despawn();
            vehicle->Despawn();
            PutHeroAt(Origin);
        }
}

TEST_F(Driving, ReachesTheDoorThoughSomethingHoldsHimUpOnTheWay) {
    const auto car = SpawnVehicle("Vehicle.Car", {3.6f, 0, 0});
    Wall({0.9f, 0, 0}, {0.2f, 1.5f, 60});
    PutHeroAt(Origin);
    Press(KeyCode::F);
    EXPECT_TRUE(StepUntil([&] { return IsHeroAtWheel(car); }, 8));
}

TEST_F(Driving, ACarThatHeLeavesWithTheThrottleHeldDoesNotRunHimOver) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Bus", "Vehicle.Scooter"}) {
        SCOPED_TRACE(id);
        PutHeroAt(Origin + Vector3{-3, 0.05f, 0});
        hero->Health()->HealToMaximum();
        const auto vehicle = SpawnVehicle(id, {0, 0, 0});
        ASSERT_TRUE(Enter(vehicle));
        Hold(KeyCode::W);
        ASSERT_TRUE(StepUntil([&] { return Speed(vehicle) > 4.5f; }, 5));
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 5));
        StepSeconds(2);
        Hold(KeyCode::W, false);
        EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
        vehicle->Despawn();
    }
}

TEST_F(Driving, HeStandsAndJumpsOnVehicles) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Bus", "Vehicle.Speedboat"}) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(id, {10, 0, 0});
        StepSeconds(1);
        PutHeroAt(vehicle->Position() + Vector3{0, 5, 0});
        ASSERT_TRUE(StepUntil([&] { return hero->IsGrounded(); }, 3));
        StepSeconds(1);
        const float roof = hero->Position().y;
        EXPECT_GT(roof, Origin.y + 0.5f);
        Press(KeyCode::Space);
        EXPECT_TRUE(StepUntil([&] { return hero->Position().y > roof + 0.6f; }, 1));
        vehicle->Despawn();
    }
}

TEST_F(Driving, ACarThatWaitsOnlyStopsTheHeroWhoSprintsIntoIt) {
    for (const char* id : {"Vehicle.Car", "Vehicle.RaceKart"}) {
        SCOPED_TRACE(id);
        const auto car = SpawnVehicle(id, {0, 0, 9}, 90);
        const auto driver = SpawnPerson({6, 0, 0});
        Seat(driver, car);
        PutHeroAt(Origin);
        bool isDown = false;
        Hold(KeyCode::W), Hold(KeyCode::LeftShift);
        StepSeconds(3, [&] { isDown |= hero->RagdollHelper()->Ragdolled(); });
        Hold(KeyCode::W, false), Hold(KeyCode::LeftShift, false);
        EXPECT_FALSE(isDown);
        driver->Despawn();
        car->Despawn();
    }
}

TEST_F(Driving, OffAFastVehicleTheHeroTumblesAndIsHurt) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Motorbike"}) {
        SCOPED_TRACE(id);
        PutHeroAt(Origin + Vector3{-3, 0.05f, 0});
        hero->Health()->HealToMaximum();
        const auto vehicle = SpawnVehicle(id, {0, 0, 0});
        ASSERT_TRUE(Enter(vehicle));
        vehicle->Rigidbody()->SetVelocity(Vector3::Forward * 22);
        Press(KeyCode::F);
        EXPECT_FALSE(vehicle->driver);
        EXPECT_TRUE(hero->RagdollHelper()->Ragdolled());
        const auto& body = hero->RagdollHelper()->hipsBone;
        const Vector3 start = body->Position();
        float highest = 0; // his feet leave the ground
        StepSeconds(2,
                    [&] { highest = std::max(highest, hero->RagdollHelper()->leftFootBone->Position().y - Origin.y); });
        Screenshot(std::string("tumbling_") + id);
        EXPECT_GT(highest, 0.6f) << "he slides along as he sat";
        EXPECT_GT(body->Position().z - start.z, 4) << "he keeps the speed of the vehicle";
        EXPECT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }, 10));
        EXPECT_GT(hero->Health()->GetCurrentHealth(), 0.4f);
        EXPECT_LT(hero->Health()->GetCurrentHealth(), 0.9f);
        vehicle->Despawn();
    }
}

TEST_F(Driving, BetweenTwoCarsTheHeroSensesTheNearer) {
    const auto left = SpawnVehicle("Vehicle.Car", {-3, 0, 0}), right = SpawnVehicle("Vehicle.Car", {3, 0, 0});
    for (const float side : {-1.0f, 1.0f}) {
        PutHeroAt(Origin + Vector3::Right * (0.6f * side));
        EXPECT_TRUE(hero->VehicleSensor()->Components() == (side < 0 ? left : right)) << side;
    }
}

TEST_F(Driving, WhoeverIsGettingOutMakesRoomForTheHero) {
    const auto car = SpawnVehicle("Vehicle.Police", {2, 0, 0}, 180);
    const auto driver = SpawnPerson({6, 0, 0});
    Seat(driver, car);
    driver->FindComponent<CarDriver>()->Stop();
    ASSERT_TRUE(StepUntil([&] { return car->doorReservator->Reserved(); }));
    ASSERT_TRUE(Enter(car));
    EXPECT_FALSE(driver->FindComponent<CarDriver>()->Running());
    EXPECT_GT(Distance(driver->Position(), hero->Position()), 0.5f);
}

TEST_F(Driving, ADoorLeftOpenIsShutInTheCarsNextLifeAtLowQuality) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0}, 180, true);
    const auto doorAngle = [&] { return Angle(car->door->LocalRotation(), engine::Quaternion::Identity); };
    PutHeroAt(car->handleTrigger->Position().Flat() + Vector3::Up * Origin.y);
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return doorAngle() > 30; }, 4));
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

}
