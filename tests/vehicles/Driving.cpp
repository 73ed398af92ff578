/*
 * Plays car rides through simulated keys and checks the outcome in numbers: speed, pose, health
 * and distance. The hero gets in through a door with Enter or is put at the wheel with Seat; then
 * simulated time passes and the test measures. DrivingAtRate tests run once for each entry of
 * FrameRates, Driving tests once. A key set with Hold stays down over later steps until Hold(key,
 * false).
 */
#include "agents/RagdollHelper.h"
#include "engine/audio/AudioSource.h"
#include "vehicles/Cars.h"

namespace cars {

using Driving = CarTest;

class DrivingAtRate : public CarTest, public testing::WithParamInterface<int> {
    // As a member, the rate is set after the CarTest part is built but before the test body runs,
    // and it ends before CarTest is torn down.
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
            // Adds up wrapped steps, since the yaw itself jumps where the circle closes: from 5 to
            // 355 counts as -10, not +350. A left turn counts down, so -360 is a full lap.
            turned += engine::DeltaAngle(std::exchange(yaw, now), now);
            return turned < -360;
        },
        14));
    Hold(KeyCode::A, false);
    StepSeconds(0.7f);
    EXPECT_GT(car->Sceneling()->Up().y, 0.95f);

    // Turned to the car's heading, so that it is hit squarely. At 9 m/s the car covers 12 m in
    // about 1.3 s, well within the 3 s below.
    Wall((car->Position() + car->Sceneling()->Forward() * 12 - Origin).Flat(), {6, 3, 6})
        ->SetRotation(engine::Quaternion::Look(car->Sceneling()->Forward().Flat()));
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 2; }, 3));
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
    Hold(KeyCode::S);
    ASSERT_TRUE(StepUntil([&] { return Dot(car->Rigidbody()->Velocity(), car->Sceneling()->Forward()) < -2; }, 3.5f));
    Hold(KeyCode::S, false);
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 0.02f; }, 8));
    StepSeconds(2);
    const Vector3 rest = car->Position();
    float drift = 0;
    // Keeps the largest distance, not the last one: a car that trembles and returns to its place
    // still fails.
    StepSeconds(2, [&] { drift = std::max(drift, Distance(car->Position(), rest)); });
    EXPECT_LT(drift, 0.001f);
}

TEST_F(Driving, SlidesOverFromThePassengerDoorAndLeavesThroughItWhenHisOwnIsBlocked) {
    const auto car = SpawnVehicle("Vehicle.Taxi", {-3, 0, 0});
    const auto victim = SpawnPerson({6, 0, 0});
    Seat(victim, car);
    ASSERT_TRUE(Enter(car, true));
    EXPECT_FALSE(victim->FindComponent<CarDriver>()->Running());
    StepSeconds(0.5f);
    EXPECT_LT(Distance(hero->Position(), car->sitPoint->Position()), 0.05f);

    // Reaches from x -4.9 to -4.3, so its near face stands 1.3 m left of the car's centre and
    // shuts the driver's side.
    Wall({-4.6f, 0, 0}, {0.6f, 3, 6});
    StepFrames(2);
    ASSERT_TRUE(Leave());
    EXPECT_GT(hero->Position().x, car->Position().x + 1);
    EXPECT_TRUE(Enter(car, true)) << "no door stays reserved";
}

TEST_F(Driving, DespawningNeverTakesTheHeroAlong) {
    for (const float secondsAfterKey : {0.1f, 0.6f, 1.4f, 4.0f}) {
        SCOPED_TRACE(secondsAfterKey);
        const auto car = SpawnVehicle("Vehicle.Car", (hero->Position() - Origin).Flat() + Vector3{1.5f, 0, 0});
        StepSeconds(0.5f);
        Press(KeyCode::F);
        StepSeconds(secondsAfterKey);
        ASSERT_FALSE(IsHeroOnFoot());
        car->Despawn();
        StepSeconds(0.2f);
        EXPECT_TRUE(IsHeroOnFoot());
        EXPECT_TRUE(hero->IsActiveAndEnabled());
        ASSERT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }));
        StepSeconds(3);
    }
}

TEST_F(Driving, ModelsFeelDifferent) {
    // Lets the first model pass with less than 90; each later one must stay under nine tenths of
    // the one before. As the last must exceed 5, the van needs more than 5.5 and the car more than
    // 6.1.
    float before = 100;
    for (const char* id : {"Vehicle.CarC", "Vehicle.Car", "Vehicle.Van", "Vehicle.Truck"}) {
        const auto car = SpawnVehicle(id, (hero->Position() - Origin).Flat() + Vector3{8, 0, 0}, 180);
        Seat(hero, car);
        Press(KeyCode::W, 3);
        EXPECT_LT(Speed(car), before * 0.9f) << id;
        before = Speed(car);
        Discard(car);
    }
    EXPECT_GT(before, 5);
}

TEST_F(Driving, HeroCrawlsOutOfACarOnItsRoof) {
    const auto car = SpawnVehicle("Vehicle.Car", {5, 0, 0});
    Seat(hero, car);
    car->Sceneling()->SetPose(Origin + Vector3{5, 1.7f, 0}, engine::Quaternion::Euler(0, 0, 180));
    StepSeconds(2);
    ASSERT_TRUE(car->IsUpsideDown());
    ASSERT_TRUE(Leave());
    StepSeconds(3);
    EXPECT_GT(hero->Sceneling()->Up().y, 0.99f);
    EXPECT_NEAR(hero->Position().y, Origin.y, 0.2f);
    EXPECT_GT(Distance(hero->Position().Flat(), car->Position().Flat()), 1);
}

TEST_F(Driving, TheEngineStartsWithADriverAndChangesItsVoiceWithSpeed) {
    const auto car = SpawnVehicle("Vehicle.Car", {3, 0, 0}, 180);
    const auto playing = [&] {
        auto sources = PartsOf<engine::AudioSource>(car);
        sources.RemoveAll([](const auto& source) {
            return !source->IsActiveAndEnabled() || !source->IsPlaying() || source->Volume() < 0.05f;
        });
        return sources;
    };
    StepSeconds(1);
    EXPECT_TRUE(playing().IsEmpty());
    Seat(hero, car);
    StepSeconds(1.5f);
    // Remembers which sources are heard while the car stands. Under way, a source outside this
    // list must be heard; a mere change of volume in the same ones is not enough.
    const auto idle = playing();
    ASSERT_FALSE(idle.IsEmpty());
    Hold(KeyCode::W);
    StepSeconds(2);
    EXPECT_TRUE(std::ranges::any_of(playing(), [&](const auto& source) { return !idle.Contains(source); }));
}

TEST_F(Driving, ARopedCarFliesAtTheRopesSpeed) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 14}, 90);
    StepSeconds(1);
    LookAt(car->Position() + Vector3::Up * 0.7f);
    Press(KeyCode::C);
    float fastest = 0;
    StepSeconds(3, [&] { fastest = std::max(fastest, Speed(car)); });
    EXPECT_GT(fastest, 8);
    EXPECT_LT(fastest, 22);
}

}
