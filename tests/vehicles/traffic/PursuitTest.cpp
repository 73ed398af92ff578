/*
 * Sets police vehicles on the player and checks how the cars drive and when their officers get
 * out, stay out or shoot. A test places the player, puts vehicles into the town and raises his
 * crime value, then steps the simulation until a condition holds or its time runs out. Several
 * tests keep rewriting positions, speeds or the player's visibility inside the stepped condition,
 * so that the behaviour under test is the one thing left to chance. Where a test has several
 * rounds, it clears away the vehicles and people of one before the next begins.
 */
#include "Roads.h"
#include "engine/navigation/NavObstacle.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/traffic/SkidBrake.h"

using namespace App;
using namespace support;

namespace {

/// A straight street of the town without any traffic.
class PursuitAtRate : public VehicleGround, public testing::WithParamInterface<int> {
protected:
    // Stops random traffic and passers-by. The tests' own requests in Put and SpawnForce come
    // after this and are still expected to deliver.
    PursuitAtRate() : VehicleGround("SceneSettings.City") {
        spawner->ReleaseAllVehicles();
        spawner->SetCanSpawn(false);
        director->HumanSpawner()->SetCanSpawn(false);
    }

    Vehicle Put(const char* id, float z, bool isPolice) { return Put(id, At(z), isPolice); }
    Vehicle Put(const char* id, engine::Vector3 place, bool isPolice) {
        Vehicle vehicle;
        // The spawner hands the vehicle over through this callback and not as a return value, so
        // Put steps the simulation until it has arrived.
        const auto keep = [&](const auto& spawned) { vehicle = spawned; };
        if (isPolice)
            spawner->SpawnAIVehicle(id, place, {}, keep, EnemyType::Police, {});
        else
            spawner->SpawnVehicle(id, place, {}, keep);
        EXPECT_TRUE(StepUntil([&] { return bool(vehicle); })) << id;
        // Switched off, so that it can't take the vehicle away in the middle of a test.
        if (const auto despawner = vehicle->FindComponent<DestroySceneling>()) despawner->IsActive = false;
        return vehicle;
    }
    // Only z varies, so the difference of two arguments is the distance in metres: At(0) and
    // At(-60) lie 60 m apart.
    static engine::Vector3 At(float z) { return Origin + engine::Vector3{1.75f, 0.2f, z}; }

    engine::Ref<VehicleSpawner> spawner = director->GetManager<VehicleSpawner>();
    engine::Ref<CrimeManager> crimes = director->CrimeManager();
    engine::Ref<CrimePolicePursuitManager> pursuit = director->GetManager<CrimePolicePursuitManager>();
    FrameRate m_Rate{GetParam()};
};
// Each test runs three times, with steps of 0.1 s, about 17 ms and about 7 ms. Limits in the tests
// have to hold for the coarsest step, too. The empty prefix leaves the test names with just an
// index at the end, /0 being 10 frames per second.
INSTANTIATE_TEST_SUITE_P(, PursuitAtRate, testing::Values(10, 60, 144));

}

TEST_P(PursuitAtRate, APoliceCarChasesHimAndItsOfficerGetsOut) {
    hero->SetPositionAndRotation(At(0), {}, false);
    const Vehicle police = Put("Vehicle.Police", -60, true);
    // A fifth above the threshold and not right on it, so that the level is clearly reached.
    crimes->SetCrime(1.2f * crimes->Threshold(1));
    EXPECT_TRUE(StepUntil([&] { return police->AIVehicleModesHandler->Mode() == AIVehicleMode::Navmesh; }, 3));
    EXPECT_TRUE(pursuit->PlayerSeenRecently());
    // The driver reference becomes empty once the officer is out. On failure the distance shows
    // how far the car got.
    EXPECT_TRUE(StepUntil([&] { return !police->driver; }, 30)) << Distance(police->Position(), hero->Position());
}

TEST_P(PursuitAtRate, AnOfficerWhoPullsUpSomeWayOffStaysOutsideHisCar) {
    hero->SetPositionAndRotation(At(0), {}, false);
    crimes->SetCrime(1.2f * crimes->Threshold(1));
    StepSeconds(2); // whoever is near by then hears of it
    // Put only after the two seconds, so that the officer hasn't heard the report. At 21.5 m the
    // car may roll no more than 1.5 m closer before the check for 20 m below fails.
    const Vehicle police = Put("Vehicle.Police", -21.5f, true);
    ASSERT_TRUE(StepUntil([&] { return !police->driver; }, 8));
    EXPECT_GT(Distance(police->Position(), hero->Position()), 20); // too far for him to notice anybody by himself
    // StepUntil returns false when the time runs out, so this demands that he stays outside for
    // the whole 8 seconds.
    EXPECT_FALSE(StepUntil([&] { return bool(police->driver); }, 8));
}

TEST_P(PursuitAtRate, APoliceCarStopsBehindAStandingDriverAndItsOfficerGetsOut) {
    hero->SetPositionAndRotation(At(0), {}, false);
    const Vehicle car = Put("Vehicle.Car", 0, false);
    hero->GetDriver(car)->RunDirectlySitting(car, false);
    const engine::Vector3 start = car->Position();
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    // One car starts almost behind him, the other has 75 m to gather speed and must still stop in
    // time.
    for (const float away : {9.0f, 75.0f}) {
        const Vehicle police = Put("Vehicle.Police", -away, true);
        EXPECT_TRUE(StepUntil([&] { return !police->driver; }, 10)) << away;
        EXPECT_LT(Distance(car->Position(), start), 3) << away; // a tap, and no push along the street
        // The next round needs a street with no police car left standing behind his.
        police->Despawn();
        director->HumanSpawner()->DespawnAll(); // its officer would arrest him
    }
}

TEST_P(PursuitAtRate, AnOfficerStaysOutsideBesideSomebodyWhomHeCannotPullOut) {
    hero->SetPositionAndRotation(At(0), {}, false);
    const Vehicle helicopter = Put("Vehicle.Helicopter", 0, false);
    hero->GetDriver(helicopter)->RunDirectlySitting(helicopter, false);
    const Vehicle police = Put("Vehicle.Police", -9, true);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    // Asserted, since an officer who never got out would look below like one who got in again.
    ASSERT_TRUE(StepUntil([&] { return !police->driver; }, 10));
    EXPECT_FALSE(StepUntil([&] { return bool(police->driver); }, 10));
}

TEST_P(PursuitAtRate, AnOfficerStaysOffHisMotorbikeWhileHisTargetDrivesAway) {
    hero->SetPositionAndRotation(At(0), {}, false);
    const Vehicle car = Put("Vehicle.Car", 0, false), bike = Put("Vehicle.PoliceMotorbike", -9, true);
    hero->GetDriver(car)->RunDirectlySitting(car, false);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    ASSERT_TRUE(StepUntil([&] { return !bike->driver; }, 10));
    // The speed is set again at each check, so the car never slows down: at 3 m/s for 12 seconds
    // it gets about 36 m away.
    const auto isBack = [&] {
        car->Rigidbody()->SetVelocity({0, 0, 3});
        return bool(bike->driver);
    };
    EXPECT_FALSE(StepUntil(isBack, 12)) << "he would get off again at once";
}

TEST_P(PursuitAtRate, AnOfficerShootsAtACarWhoseDoorHeCannotReachForFourSeconds) {
    hero->SetPositionAndRotation(At(0), {}, false);
    const Vehicle car = Put("Vehicle.Car", 0, false);
    hero->GetDriver(car)->RunDirectlySitting(car, false);
    const auto wall = engine::Sceneling::Create("wall");
    wall->SetPosition(car->handleTrigger->Position() + engine::Vector3::Left * 1.8f);
    // The wall gets a navigation obstacle and no collider, so it closes the way on foot to the
    // door but not the line of fire.
    const auto obstacle = wall->AddComponent<engine::NavObstacle>();
    obstacle->SetShape(engine::NavShape::Box, {}, {4, 3, 9});
    obstacle->SetCarving(true);
    // Stays true after the first shot. Other kinds of damage, such as a bump, don't count.
    bool isShotAt = false;
    car->health->OnDamage().Add(
        car.Get(), [&](float, DamageTypes kind, const auto&, float) { isShotAt |= kind == DamageTypes::Shot; });
    pursuit->SetPursuitEnabled(false); // its cars would push his away from the wall
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    // With the pursuit disabled, nobody sends an officer, so one is spawned on foot 6 m behind the
    // car. His aggression is set in the callback, where he first becomes available.
    director->HumanSpawner()->SpawnForce("Police.Officer", At(-6), {}, false, [&](const auto& officer) {
        officer->TargetsManager()->SetAggression(hero, AggressionType::CrimeReported, 0);
    });
    // The two waits follow each other: no shot in the first 4 seconds, then one at the latest 24
    // seconds after the start.
    EXPECT_FALSE(StepUntil([&] { return isShotAt; }, 4));
    EXPECT_TRUE(StepUntil([&] { return isShotAt; }, 20));
    // He must still be sitting in the car, otherwise the officer would have reached the door after
    // all.
    EXPECT_EQ(hero->GetVehicle(), car);
    wall->DestroyNow();
}

TEST_P(PursuitAtRate, APursuerComesToACarOnAMeadow) {
    const engine::Vector3 meadow{1050, 20.4f, 194}; // 75 m from the nearest road
    hero->SetPositionAndRotation(meadow, {}, false);
    // The police car starts about 103 m away, so to come within 10 m in 20 seconds it needs more
    // than 4.6 m/s on average.
    const Vehicle car = Put("Vehicle.Car", meadow, false), police = Put("Vehicle.Police", {1069, 20.4f, 295}, true);
    hero->GetDriver(car)->RunDirectlySitting(car, false);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    const auto isThere = [&] {
        // Renewed at each check, so that the chase can't end because he is out of sight.
        pursuit->PlayerIsSeenNow();
        return Distance(police->Position(), car->Position()) < 10;
    };
    EXPECT_TRUE(StepUntil(isThere, 20)) << Distance(police->Position(), car->Position());
}

TEST_P(PursuitAtRate, APursuerWaitsBelowAHoveringHelicopter) {
    const engine::Vector3 place{1050, 36, 194};
    hero->SetPositionAndRotation(place, {}, false);
    const Vehicle helicopter = Put("Vehicle.Helicopter", place, false);
    const Vehicle police = Put("Vehicle.Police", {1069, 20.4f, 270}, true);
    hero->GetDriver(helicopter)->RunDirectlySitting(helicopter, false);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    StepSeconds(25, [&] {
        pursuit->PlayerIsSeenNow();
        // Put back at each step, so the helicopter hovers on the spot without anybody flying it.
        helicopter->Sceneling()->SetPosition(place);
    });
    // Only the horizontal distance counts. The helicopter is 15.6 m above the height at which the
    // car starts, so a limit of 12 m in space would fail even straight below it.
    EXPECT_LT((police->Position() - place).Flat().Length(), 12) << "it circles";
}

TEST_P(PursuitAtRate, APursuerStopsAshoreWhileHeSwimsOrHoversOverTheSea) {
    for (const bool hovers : {false, true}) {
        SCOPED_TRACE(hovers);
        // Height 16 has him in the water, height 45 in the air above it.
        const engine::Vector3 place{90, hovers ? 45.0f : 16.0f, 700};
        hero->SetPositionAndRotation(place, {}, false);
        Vehicle helicopter;
        if (hovers) {
            helicopter = Put("Vehicle.Helicopter", place, false);
            hero->GetDriver(helicopter)->RunDirectlySitting(helicopter, false);
        }
        const Vehicle police = Put("Vehicle.Police", {165, 20.2f, 720}, true);
        crimes->SetCrime(1.2f * crimes->Threshold(2));
        // Keeps the lowest height of the whole drive, as a car that dipped into the sea and came
        // out again would pass a check at the end.
        float lowest = 20;
        StepSeconds(25, [&] { // it may get stuck at a corner on its way
            if (helicopter) helicopter->Sceneling()->SetPosition(place);
            pursuit->DespawnAllPursuitForces(); // it would circle where they already stand at the shore
            lowest = std::min(lowest, police->Position().y);
        });
        // It starts about 78 m from the swimmer and 81 m from the helicopter, so it must have come
        // at least some 8 m closer.
        EXPECT_LT(Distance(police->Position(), hero->Position()), 70) << "it doesn't come after him";
        EXPECT_GT(lowest, 19);
        police->Despawn();
    }
}

TEST_P(PursuitAtRate, AnOfficerGetsOutAshoreForASwimmerWhomHisCarCannotReach) {
    struct Case {
        engine::Vector3 swimmer, start;
    };
    const Case cases[]{{{150, 18, 300}, {177, 20.2f, 245}},
                       {{412, 16, 191}, {381, 20.5f, 327}}}; // the other at a beach
    for (const auto& [swimmer, start] : cases) {
        SCOPED_TRACE(start.x);
        hero->SetPositionAndRotation(swimmer, {}, false);
        crimes->SetCrime(1.2f * crimes->Threshold(1));
        const Vehicle police = Put("Vehicle.Police", start, true);
        // The swimmer is lower than the car, by 2.2 m in the first case and 4.5 m in the second.
        // Without Flat the car would start with its nose tipped down.
        police->Sceneling()->SetRotation(engine::Quaternion::Look((swimmer - start).Flat()));
        const auto isOut = [&] {
            pursuit->PlayerIsSeenNow();
            pursuit->DespawnAllPursuitForces(); // they would stand in its way
            return !police->driver;
        };
        // Its way past passers-by can take it into another street first.
        EXPECT_TRUE(StepUntil(isOut, 35)) << Distance(police->Position(), hero->Position());
        // Still far away, so he got out because the car could get no further and not because it
        // had arrived.
        EXPECT_GT(Distance(police->Position(), hero->Position()), 25);
        EXPECT_GT(police->Position().y, 19) << "it rolls into the sea";
        police->Despawn();
        director->HumanSpawner()->DespawnAll();
    }
}

TEST_P(PursuitAtRate, APursuerBesideHisMovingCarDrivesOn) {
    hero->SetPositionAndRotation(At(0), {}, false);
    const Vehicle car = Put("Vehicle.Car", 0, false), police = Put("Vehicle.Police", -12, true);
    hero->GetDriver(car)->RunDirectlySitting(car, false);
    crimes->SetCrime(1.2f * crimes->Threshold(3));
    const auto brake = police->FindInChildren<SkidBrake>();
    bool hasBraked = false;
    // Both vehicles are held at 10 m/s, the police car 2.2 m to the left and 1.5 m behind. Its own
    // driving can't change that, so the brake alone shows what it decides. One braking step in the
    // 4 seconds is enough to fail.
    StepSeconds(4, [&] {
        car->Rigidbody()->SetVelocity({0, 0, 10});
        police->Sceneling()->SetPose(car->Position() + engine::Vector3{-2.2f, 0, -1.5f}, {});
        police->Rigidbody()->SetVelocity({0, 0, 10});
        hasBraked |= brake->IsBreaking();
    });
    EXPECT_FALSE(hasBraked);
}

TEST_P(PursuitAtRate, APursuerWhoseBrakesAreForcedComesToAStop) {
    hero->SetPositionAndRotation(At(60), {}, false);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    const Vehicle police = Put("Vehicle.Police", -60, true);
    // It must be moving first, or the check for a standstill would pass at once.
    ASSERT_TRUE(StepUntil([&] { return Speed(police) > 6; }, 12));
    ASSERT_EQ(police->AIVehicleModesHandler->Mode(), AIVehicleMode::Navmesh);
    police->FindInChildren<SkidBrake>()->ForceBrake(5);
    EXPECT_TRUE(StepUntil([&] { return Speed(police) < 0.5f; }, 3)) << "an officer would get out of a driving car";
    // More than 30 m remain of the 120 m at the start, so the forced brakes stopped it and not its
    // arrival.
    EXPECT_GT(Distance(police->Position(), hero->Position()), 30);
}

TEST_P(PursuitAtRate, ACarWaitsForItsOfficerWhoIsGettingOutWhileHeDrivesOff) {
    hero->SetPositionAndRotation(At(0), {}, false);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    const Vehicle police = Put("Vehicle.Police", -9, true);
    // Fetched while he still sits at the wheel, because the car loses its driver during the test.
    const auto officer = police->GetCurrentDriver();
    // He stops sitting before the car lets go of him as its driver. The test needs the time
    // between the two, in which the car could drive off without him.
    ASSERT_TRUE(StepUntil([&] { return !officer->SittingInVehicle(); }, 10));
    hero->SetPositionAndRotation(At(15), {}, false);
    crimes->SetCrime(1.2f * crimes->Threshold(3)); // whoever is near by hears of it
    float fastest = 0;
    // The comma notes the highest speed at each check and then gives the condition itself.
    EXPECT_TRUE(StepUntil([&] { return fastest = std::max(fastest, Speed(police)), !police->driver; }, 5));
    EXPECT_LT(fastest, 2);
}

TEST_P(PursuitAtRate, APursuerPassesACarOnABridgeWhereTheRoadIs) {
    hero->SetPositionAndRotation({302, 20.3f, 500}, {}, false);
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    for (int i = 0; i < 4; ++i) {
        SCOPED_TRACE(i);
        const engine::Vector3 place{303, 20.3f, 455}, start{303, 20.3f, 432};
        const Vehicle van = Put("Vehicle.Van", place, false), police = Put("Vehicle.Police", start, true);
        // Turned by 20 degrees, the van takes up more of the lane. This also undoes any shift
        // since it was spawned.
        van->Sceneling()->SetPose(place, engine::Quaternion::Euler(0, 20, 0));
        ASSERT_TRUE(StepUntil([&] { return police->AIVehicleModesHandler->Mode() == AIVehicleMode::Navmesh; }, 15));
        // It may have driven on while its mode changed. From here it has 30 m to z = 462 in 5.5
        // seconds, about 5.5 m/s, past a van that stands at 455.
        police->Sceneling()->SetPose(start, {});
        const auto isPast = [&] {
            pursuit->DespawnAllPursuitForces(); // they would push the van, too
            return police->Position().z > 462;
        };
        EXPECT_TRUE(StepUntil(isPast, 5.5f)) << "it rubs along the railing";
        EXPECT_LT(Distance(van->Position(), place), 1) << "it pushes the van along";
        van->Despawn();
        police->Despawn();
        director->HumanSpawner()->DespawnAll();
    }
}

TEST_P(PursuitAtRate, OnlyAHardBlowAgainstADrivenPoliceCarIsACrime) {
    // The soft blow comes first, since a crime time left from the hard one would spoil its check.
    for (const float speed : {11.0f, 15.0f}) {
        SCOPED_TRACE(speed);
        hero->SetPositionAndRotation(At(-50), {}, false);
        const Vehicle car = Put("Vehicle.Car", -50, false), police = Put("Vehicle.Police", -40, true);
        hero->GetDriver(car)->RunDirectlySitting(car, false);
        StepSeconds(1, [&] {
            police->Rigidbody()->SetVelocity({});
            // The speed is held until the centres are 5.5 m apart and then left alone, so the car
            // hits with what it has and doesn't keep pushing.
            if (Distance(car->Position(), police->Position()) > 5.5f) car->Rigidbody()->SetVelocity({0, 0, speed});
        });
        EXPECT_EQ(crimes->LastCrimeTime() > 0, speed > 12);
        // He has to be off the car before it is despawned.
        hero->GetDriver(car)->ResetStates();
        car->Despawn();
        police->Despawn();
        director->HumanSpawner()->DespawnAll();
    }
}
