/*
 * Runs vehicles through a simulated road network and judges them by position, speed, health and
 * whether a driver is aboard. A test places actors at offsets from Origin with a heading in
 * degrees, steps the simulation by seconds, frames or until a condition holds, and checks the
 * outcome. East is +x and south is -z: eastbound cars keep to z = -61.75 with heading 90,
 * westbound ones to z = -58.25 with heading 270, and a crossing lies around (0, -60). Engine calls
 * that take world positions need Origin added by hand, whereas the fixture's own helpers take the
 * bare offset. Tests that loop over several vehicles despawn one before the next takes the same
 * stretch of lane.
 */
#include "Roads.h"
#include "engine/core/Json.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "support/Templates.h"
#include "world/ai/AICharacterController.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/EnemyAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/population/HumanSpawner.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/VehicleSensor.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/cars/CarAudio.h"
#include "world/vehicles/drivers/RiderDrivers.h"
#include "world/vehicles/traffic/TargettingVehicleController.h"

using namespace App;
using namespace support;

TEST_F(Roads, CarsOfEverySizeKeepTheirLanesRoundTheLoop) {
    const Vehicle cars[] = {Drive("Vehicle.Car", {20, 0, -61.75f}, 90), Drive("Vehicle.CarC", {-20, 0, -58.25f}, 270),
                            Drive("Vehicle.Bus", {40, 0, -118.25f}, 270)};
    // Speed is summed over the frames and the sideways deviation kept as a peak, so one short
    // swerve counts even if the car is back in its lane at the end.
    float driven[3] = {}, strayed[3] = {};
    StepSeconds(50, [&] {
        for (int i = 0; i < 3; ++i) {
            driven[i] += Speed(cars[i]) * float(s_FrameTime);
            strayed[i] = std::max(strayed[i], std::abs(cars[i]->roadSeeker->GetSegmentRemainDistance().x));
        }
    });
    for (int i = 0; i < 3; ++i) {
        // 250 metres in 50 seconds is a mean of 5 metres per second, so a car that is stuck for
        // long fails here.
        EXPECT_GT(driven[i], 250) << i; // whichever turns it takes at the junctions
        // Opposite lanes are 3.5 metres apart, so 1.75 would be the line between them; 1.5 keeps
        // the middle of the car on its own side.
        EXPECT_LT(strayed[i], 1.5f) << i;
        EXPECT_EQ(cars[i]->health->GetCurrentHealthNumeric(), cars[i]->health->MaxHealth()) << i;
    }
}

TEST_F(Roads, BikersKeepTheirLanesRoundTheLoop) {
    const Vehicle bikes[] = {Drive("Vehicle.Scooter", {20, 0, -61.75f}, 90),
                             Drive("Vehicle.Motorbike", {-20, 0, -58.25f}, 270)};
    float driven[2] = {}, strayed[2] = {};
    StepSeconds(40, [&] {
        for (int i = 0; i < 2; ++i) {
            driven[i] += Speed(bikes[i]) * float(s_FrameTime);
            strayed[i] = std::max(strayed[i], std::abs(bikes[i]->roadSeeker->GetSegmentRemainDistance().x));
        }
    });
    for (int i = 0; i < 2; ++i) {
        // The same mean of 5 metres per second as for the cars: 200 metres in 40 seconds.
        EXPECT_GT(driven[i], 200) << i;
        EXPECT_LT(strayed[i], 1.8f) << i;
        // A rider who has come off would leave this empty, even if the bike had covered its
        // distance before.
        EXPECT_TRUE(bikes[i]->driver) << i;
    }
}

TEST_F(Roads, PoliceStopAtABodyAndForAWantedHeroAndGetOut) {
    Stand({40, 0, -40}); // far from him a body would be gone at once
    for (const char* id : {"Vehicle.PoliceMotorbike", "Vehicle.Police"}) {
        const auto victim = SpawnPerson({45, 0, -56});
        victim->Health()->Kill({}, DamageTypes::Shot, 0);
        const Vehicle patrol = Drive(id, {10, 0, -61.75f}, 90, EnemyType::Police);
        // Copied now, because patrol->driver is empty once he is out, while the condition below
        // still needs his position.
        const auto officer = patrol->driver;
        StepSeconds(3);
        Photograph(id, patrol->Position() + Vector3{3, 1.6f, -3}, patrol->Position() + Vector3::Up);
        // The body lies 5.75 metres beside the lane's middle (61.75 - 56), so getting out level
        // with it is not enough: he has to walk towards it to come within 4.
        EXPECT_TRUE(
            StepUntil([&] { return !patrol->driver && Distance(officer->Position(), victim->Position()) < 4; }, 30))
            << id;
        patrol->Despawn();
        victim->Despawn();
    }
    Stand({36, 0, -62}); // so near that the car does not get up much speed
    // 30 percent above the second threshold, so that the level does not hang on a rounding error.
    director->CrimeManager()->SetCrime(1.3f * director->CrimeManager()->Threshold(2));
    constexpr std::pair<const char*, float> Patrols[]{{"Vehicle.PoliceMotorbike", 2.0f}, {"Vehicle.Police", 3.5f}};
    for (const auto& [id, room] : Patrols) { // half its length, and his own
        const Vehicle patrol = Drive(id, {10, 0, -61.75f}, 90, EnemyType::Police);
        // The condition also acts: each time it is asked it clears the pursuit forces, so they are
        // removed for as long as the test waits.
        const auto isOut = [&] {
            director->GetManager<CrimePolicePursuitManager>()->DespawnAllPursuitForces(); // they would run into it
            return !patrol->driver;
        };
        EXPECT_TRUE(StepUntil(isOut, 10)) << id;
        EXPECT_GT(Distance(patrol->Position(), hero->Position()), room) << id << " touches him";
        patrol->Despawn();
    }
}

TEST_F(Roads, AnOfficerWalksFromHisMotorbikeToABody) {
    Stand({40, 0, -40});
    SpawnPerson({}, 0, "Police.Officer")->Despawn(); // the next one out of the pool
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        // It needs a name to live until the end of the pass; an unnamed temporary would be gone at
        // the end of this line.
        const FrameRate frames(rate);
        const auto victim = SpawnPerson({45, 0, -56});
        victim->Health()->Kill({}, DamageTypes::Shot, 0);
        const Vehicle patrol = Drive("Vehicle.PoliceMotorbike", {10, 0, -61.75f}, 90, EnemyType::Police);
        // Fetched while he still sits on the motorbike, since there is no way to him through
        // patrol->driver afterwards.
        const auto officer = patrol->driver->FindComponent<EnemyAgent>();
        EXPECT_TRUE(StepUntil([&] { return !patrol->driver; }, 30));
        // Getting out and reaching the body have separate time limits, so a failure tells which of
        // the two went wrong.
        EXPECT_TRUE(StepUntil([&] { return officer->PlayerAnimatorHandler()->Investigate(); }, 9));
        patrol->Despawn();
        victim->Despawn();
        // He is on foot by now and is despawned on his own, so that the next frame rate does not
        // start with an officer left over.
        officer->Despawn();
    }
}

TEST_F(Roads, AnOfficerGetsOutWhereverHisCarHasPulledUpNearAWantedHeroAndDrivesOnAfterwards) {
    SpawnPerson({}, 0, "Police.Officer")->Despawn(); // the next one out of the pool; not everybody comes back
    const Vehicle patrol = Drive("Vehicle.Police", {28, 0, -61.75f}, 90, EnemyType::Police);
    // 15 metres ahead of the car and 7.75 beside its lane, so he does not block the way himself.
    Stand({43, 0, -54});
    director->CrimeManager()->SetCrime(1.2f * director->CrimeManager()->Threshold(1));
    EXPECT_TRUE(StepUntil(
        [&] {
            // Both calls are repeated at every check: the sighting is kept fresh, and the hero's
            // wounds do not add up while he waits to see the officer get out.
            director->GetManager<CrimePolicePursuitManager>()->PlayerIsSeenNow();
            hero->Health()->HealToMaximum();
            return !patrol->driver;
        },
        12));
    // The wanted level has to go first; what follows checks that the officer returns once there is
    // nobody left to pursue.
    director->CrimeManager()->ResetStates();
    // Both parts are needed: a driver who merely sits in a standing car would still block the
    // lane.
    EXPECT_TRUE(StepUntil([&] { return patrol->driver && Speed(patrol) > 3; }, 30)) << "his car blocks the lane";
}

TEST_F(Roads, ADriverWhoFledDrivesOnAndACarThatNobodyComesBackToGoes) {
    // Lets the car drive for a second, tells its driver to stop and waits until the seat is empty.
    // It gives false if he is still inside after ten seconds.
    const auto getOut = [&](const Vehicle& car) {
        StepSeconds(1);
        car->GetCurrentDriver()->Stop();
        return StepUntil([&] { return !car->driver; }, 10);
    };
    SpawnPerson({}, 0, "Civil.Ben")->Despawn(); // the next one out of the pool; not everybody comes back
    const Vehicle car = Drive("Vehicle.Car", {10, 0, -61.75f}, 90);
    EXPECT_TRUE(getOut(car));
    EXPECT_TRUE(StepUntil([&] { return car->driver && Speed(car) > 3; }, 30)) << "it blocks the lane";
    EXPECT_TRUE(getOut(car));
    // Set while the car is empty and its driver is outside. The same wait for a return that
    // succeeded above must now come to nothing.
    car->IsPlayerOwner = true;
    StepSeconds(10);
    EXPECT_FALSE(car->driver) << "the hero has taken it";

    // The parked car has had no driver at all; it serves as a contrast to the one that is
    // abandoned.
    const Vehicle left = Drive("Vehicle.Car", {-20, 0, -58.25f}, 270), parked = Park("Vehicle.Car", {0, 0, -50}, 0);
    // Taken before he gets out, because the spawner needs him below, when the car no longer refers
    // to him.
    const auto driver = left->driver->FindComponent<EnemyAgent>();
    left->FindComponent<DestroySceneling>()->IsActive = true;
    EXPECT_TRUE(getOut(left));
    // With its driver gone from the world nobody can come back to this car, unlike the first one.
    director->HumanSpawner()->Despawn(driver, false);
    StepSeconds(50);
    EXPECT_FALSE(left->IsSpawned());
    // Being empty must not be reason enough to vanish: one of these was parked that way and the
    // other belongs to the hero.
    EXPECT_TRUE(parked->IsSpawned() && car->IsSpawned());
}

TEST_F(Roads, ThreeCarsTakeTurnsAtACrossingAndLeaveNoReservations) {
    // All three start 25 metres from the middle of the crossing, the van from the south (85 - 60),
    // so that they get there at about the same time and have to give way.
    const Vehicle cars[] = {Drive("Vehicle.Car", {-25, 0, -61.75f}, 90), Drive("Vehicle.Car", {25, 0, -58.25f}, 270),
                            Drive("Vehicle.Van", {1.75f, 0, -85}, 0)};
    // A set, because a car is within the six metres for many frames but must count once.
    std::set<int> crossed;
    StepSeconds(30, [&] {
        for (int i = 0; i < 3; ++i)
            if (Distance(Offset(cars[i]), {0, 0, -60}) < 6) crossed.insert(i);
    });
    EXPECT_EQ(crossed.size(), 3u);
    for (const Vehicle& car : cars) {
        EXPECT_EQ(car->health->GetCurrentHealthNumeric(), car->health->MaxHealth());
        // The cars must be gone before the lanes are counted, since one that is still driving
        // rightly occupies a lane.
        car->Despawn();
    }
    engine::List<engine::Ref<TrafficRoute>> lanes;
    engine::Scenes::FindAll(lanes);
    // A count left above zero would make the lane look occupied with nobody on it.
    for (const auto& lane : lanes) EXPECT_TRUE(lane->VehicleCount == 0 && lane->WaiterCount == 0);
}

/// Comes from the west and turns right into the southern street.
struct RightTurn : Roads {
    // Finds the turning lane by its two ends and spawns a vehicle bound to it, so the route is not
    // left to chance at the junction. The result is empty if nothing has spawned within two
    // seconds, which callers must check before they use it.
    Vehicle Turn(const char* id) {
        engine::List<engine::Ref<TrafficRoute>> lanes;
        engine::Scenes::FindAll(lanes);
        const auto* turn = lanes.Find([](const auto& lane) {
            return Distance(lane->GetBeginPosition() - Origin, {-8, 0, -61.75f}) < 1 &&
                   Distance(lane->GetEndPosition() - Origin, {-1.75f, 0, -68}) < 1;
        });
        EXPECT_TRUE(turn);
        // The callback may come some frames later. It shares ownership of this holder, so it can
        // still write there even if it comes after this method has returned.
        const auto spawned = std::make_shared<Vehicle>();
        // It starts at x = -12, four metres before the lane begins at -8, and therefore enters the
        // bend already rolling straight.
        spawner->SpawnAIVehicleOnSegment(
            id, Origin + Vector3{-12, 0, -61.75f}, engine::Quaternion::Euler(0, 90, 0), (*turn)->GetBeginSegment(),
            *turn, [spawned](const Vehicle& vehicle) { *spawned = vehicle; }, App::EnemyType::Civil, {});
        EXPECT_TRUE(StepUntil([&] { return bool(*spawned); }, 2)) << id;
        return *spawned;
    }
};

TEST_F(RightTurn, ABusTurnsPastACarThatWaitsInTheStreet) {
    // It stands in the oncoming lane of the southern street, 3.5 metres from the middle of the
    // lane the bus turns into (-1.75), close to where the bend ends at z = -68.
    Park("Vehicle.CarC", {1.75f, 0, -70.3f}, 0);
    const Vehicle bus = Turn("Vehicle.Bus");
    ASSERT_TRUE(bus);
    EXPECT_TRUE(StepUntil([&] { return Offset(bus).z < -76; }, 8)) << Offset(bus).x << ", " << Offset(bus).z;
    // GetCurrentHealth gives 1 for full health, so even a scrape along the waiting car fails.
    EXPECT_EQ(bus->health->GetCurrentHealth(), 1);
}

TEST_F(Roads, ALightShowsWhetherItsLaneMayEnterTheCrossing) {
    const auto light = Place("Assets/vehicles/street/traffic_light.blueprint.json", {-10, 0, -64.3f}, 270);
    const auto isLit = [&](const char* lamp) { return light->FindDeep(lamp)->IsActive(); };
    const auto becomes = [&](const char* lamp) { return StepUntil([&] { return isLit(lamp); }, 2); };
    EXPECT_TRUE(becomes("green"));
    engine::List<engine::Ref<TrafficRoute>> lanes;
    engine::Scenes::FindAll(lanes);
    // Raising the counts by hand makes the crossing look occupied without any car that could move
    // or be hit.
    for (const auto& lane : lanes) ++lane->VehicleCount; // somebody is everywhere
    const Vehicle car = Drive("Vehicle.Car", {-30, 0, -61.75f}, 90);
    // Amber is awaited before red, so a light that jumps straight from green to red fails.
    EXPECT_TRUE(becomes("amber"));
    EXPECT_TRUE(becomes("red"));
    StepSeconds(5);
    EXPECT_LT(Offset(car).x, -10) << "it waits before the crossing";
    // Takes away just what was added rather than setting zero, which keeps the waiting car's own
    // entry intact.
    for (const auto& lane : lanes) --lane->VehicleCount;
    EXPECT_TRUE(becomes("green"));
    light->FindComponent<BreakableItem>()->DestroyByFragmentablePart();
    StepFrames(2);
    EXPECT_FALSE(isLit("red") || isLit("green") || isLit("amber"));
}

TEST_F(Roads, ACarBrakesForSomebodyAndDrivesOnWhenHeHasGone) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Truck"}) {
        Stand({48, 0, -61.75f});
        const Vehicle car = Drive(id, {10, 0, -61.75f}, 90);
        bool hasHonked = false;
        // Collected over all frames, because the horn may well be silent again by the end.
        StepSeconds(12, [&] { hasHonked |= car->FindInChildren<App::CarSounds>()->horn->IsPlaying(); });
        EXPECT_TRUE(hasHonked) << id;
        EXPECT_LT(Speed(car), 0.1f) << id;
        // The car's middle should stop about 5.5 metres short of the hero at 48; the tolerance of
        // 3 leaves room for the different lengths of car and truck.
        EXPECT_NEAR(Offset(car).x, 42.5f, 3) << id;
        EXPECT_EQ(hero->Health()->GetCurrentHealthNumeric(), hero->Health()->MaxHealth());
        Stand({48, 0, -50});
        // 52 lies beyond the spot where he stood, so creeping up to it is not enough.
        EXPECT_TRUE(StepUntil([&] { return Offset(car).x > 52; })) << id;
        car->Despawn();
    }
}

TEST_F(Roads, ADriverStopsForTheHeroWhoWantsHisCar) {
    Stand({40, 0, -65.2f});
    const Vehicle car = Drive("Vehicle.Car", {10, 0, -61.75f}, 90);
    ASSERT_TRUE(StepUntil([&] { return hero->VehicleSensor()->Triggered(); }, 10));
    // Still rolling when the sensor reports it, which shows that the car has not stopped of its
    // own accord before the key is pressed.
    EXPECT_GT(Speed(car), 4);
    Press(engine::KeyCode::F);
    EXPECT_TRUE(StepUntil([&] { return hero->GetVehicle() == car; }, 6));
}

TEST_F(Roads, WhoeverWantsToCrossLetsACarPassFirst) {
    const auto vehicles = director->GetManager<VehiclesManager>();
    const Vehicle car = Drive("Vehicle.Car", {8, 0, -61.75f}, 90);
    ASSERT_TRUE(StepUntil([&] { return Speed(car) > 5; }));
    // The walker heads north, from the southern edge of the street across the eastbound lane.
    const Vector3 step{0, 0, 1.5f};
    // The first argument counts from wherever the car is now, the second from Origin. At just over
    // 5 metres per second the car needs about 1.4 seconds for 7 metres but some 6 seconds for 30.
    const auto passes = [&](float ahead, float z) {
        return vehicles->IsAboutToPass({car->Position().x + ahead, Origin.y, Origin.z + z}, step);
    };
    EXPECT_TRUE(passes(7, -64.3f)) << "in front of it";
    EXPECT_TRUE(passes(1, -64.3f)) << "into its flank";
    EXPECT_TRUE(passes(1, -63)) << "he already touches it";
    EXPECT_FALSE(passes(7, -61.8f)) << "he stands in its way, and had better go on";
    EXPECT_FALSE(passes(30, -64.3f)) << "there is time enough";
    EXPECT_FALSE(passes(-6, -64.3f)) << "behind it";
    EXPECT_FALSE(passes(3, -64.5f)) << "it is past before he gets there";
    EXPECT_FALSE(passes(7, -66.5f)) << "still on the pavement";
    // The sign of z tells the side. Both -62.8 and -60.7 are 1.05 metres from the car's line and
    // are sent away from it, south and north; -64 is 2.25 metres off and gets exactly zero.
    const auto stepAside = [&](float ahead, float z) {
        return vehicles->GetStepAside({car->Position().x + ahead, Origin.y, Origin.z + z}).z;
    };
    EXPECT_LT(stepAside(5, -62.8f), -0.1f) << "its flank would graze him";
    EXPECT_GT(stepAside(5, -60.7f), 0.1f) << "on the other side";
    EXPECT_EQ(stepAside(5, -64), 0) << "it passes him";
    // Stand adds Origin itself, so it is subtracted from the car's world position here. The hero
    // now blocks the lane and brings the car to a halt.
    Stand({car->Position().x - Origin.x + 14, 0, -61.75f});
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 0.1f; }));
    StepSeconds(0.2f);
    EXPECT_FALSE(passes(3, -64.3f)) << "it waits";
}

TEST_F(RightTurn, WhoeverWantsToCrossForeseesWhereACarTurns) {
    const auto vehicles = director->GetManager<VehiclesManager>();
    const Vehicle car = Turn("Vehicle.Car");
    ASSERT_TRUE(car);
    // The bend begins at -8, so the car is barely one metre into it.
    ASSERT_TRUE(StepUntil([&] { return Offset(car).x > -7; }, 5));
    EXPECT_NEAR(car->Sceneling()->EulerAngles().y, 90, 15) << "it still drives straight on";
    // This spot is 6.25 metres south of the line the car is still pointing along. Its heading
    // alone would miss the walker; only the lane ahead of it leads there.
    EXPECT_TRUE(vehicles->IsAboutToPass(Origin + Vector3{-4.4f, 0, -68}, {1.5f, 0, 0}));
}

TEST_F(Roads, AFigureThatStandsBeforeTheHerosCarLetsItGo) {
    constexpr Vector3 Place{10.8f, 0, -61.75f};
    // The capsule's centre at 0.9 is half its height of 1.8, so the figure's position is at its
    // feet.
    const char* giver =
        R"({"components": {"Sidestepper": {}, "CapsuleCollider": {"m_Center": [0, 0.9, 0], "m_Height": 1.8}}})";
    const auto figure = engine::Blueprint::Read(engine::JsonDocument(giver).Root(), "giver")->Instantiate();
    figure->SetPosition(Origin + Place);
    const Vehicle car = Park("Vehicle.Car", {8, 0, -61.75f}, 90);
    Seat(hero, car);
    Press(engine::KeyCode::W, 2.5f);
    EXPECT_GT(Offset(car).x, 12);
    // The hero is taken out of his driving state before the car under him is despawned.
    hero->FindComponent<CarDriver>()->ResetStates();
    car->Despawn();
    // Letting the car by is only half of it: the figure must also return to within ten centimetres
    // of where it stood.
    EXPECT_TRUE(StepUntil([&] { return Distance(figure->Position(), Origin + Place) < 0.1f; }, 6));
}

TEST_F(Roads, WhoeverStandsAtTheBumperOfTheHerosCarIsPushedAlong) {
    const Vehicle car = Park("Vehicle.Car", {8, 0, -61.75f}, 90);
    Seat(hero, car);
    // One on each side of the car's middle line, 2.3 metres ahead of its centre. They stay
    // paralysed for 9 seconds, longer than the key is held, so they cannot step aside by
    // themselves.
    for (const float side : {-0.4f, 0.4f})
        SpawnPerson({10.3f, 0, -61.75f + side})->FindComponent<AICharacterController>()->Paralyze(9); // busy, he stays
    Press(engine::KeyCode::W, 3);
    EXPECT_GT(Offset(car).x, 12);
}

TEST_F(Roads, ADriverLeavesHisDamagedCarButNotForAScratch) {
    const Vehicle car = Drive("Vehicle.Car", {8, 0, -61.75f}, 90);
    StepSeconds(1);
    car->health->ApplyDamage(3, DamageTypes::HitByVehicle, {}, {}, 0);
    StepSeconds(3);
    EXPECT_TRUE(car->driver);
    // 15 percent of full health, and from a shot; the light knock by another vehicle above must
    // not have driven him out.
    car->health->ApplyDamage(0.15f * car->health->MaxHealth(), DamageTypes::Shot, {}, {}, 0);
    EXPECT_TRUE(StepUntil([&] { return !car->driver; }));
}

TEST_F(Roads, ACarDoesNotPushARiderAlong) {
    constexpr float Grazed = 2; // metres per second; a car that pushes him gives him its own speed
    const Vehicle board = SpawnVehicle("Vehicle.Skateboard", {30, 0, -61.75f}, 90);
    Stand({30, 0, -63});
    StepFrames(5);
    hero->FindComponent<SkateboardDriver>()->RunDirectlySitting(board, false);
    StepSeconds(2);
    // Taken after two seconds of settling, so that every car below meets the board at the same
    // resting place.
    const Vector3 place = board->Position();
    // Gives the peak and not the final speed, because a short shove would have died away by the
    // end.
    const auto fastest = [&](float seconds) {
        float speed = 0;
        StepSeconds(seconds, [&] { speed = std::max(speed, Speed(board)); });
        return speed;
    };
    const Vehicle waiting = Drive("Vehicle.Car", {12, 0, -61.75f}, 90);
    EXPECT_LT(fastest(50), Grazed);
    waiting->Despawn();
    for (const float aside : {-0.9f, -0.75f, -0.6f, -0.3f, 0.3f, 0.6f}) { // between which of its rays he stands
        board->Sceneling()->SetPosition(place);
        // Without this the board would carry motion from the previous car into the next
        // measurement.
        board->Rigidbody()->SetVelocity({});
        const Vehicle car = Drive("Vehicle.Car", {12, 0, -61.75f + aside}, 90);
        // The target is at x = 45, 15 metres beyond the rider, so the car has a reason to press on
        // through him.
        car->FindInChildren<TargettingVehicleController>()->SetTarget(car->Position() + Vector3{33, 0, 0},
                                                                      TargetMode::RoadPoint, {}, {});
        car->FindInChildren<AIVehicleModesHandler>()->SetMode(AIVehicleMode::Target);
        EXPECT_LT(fastest(9), Grazed) << aside;
        car->Despawn();
    }
}

TEST_F(Roads, WhoeverDrivesToATargetKnocksNobodyDown) {
    Stand({25, 0, -42}); // far from him people would go
    for (const char* id :
         {"Vehicle.Car", "Vehicle.Police", "Vehicle.Ambulance", "Vehicle.Firetruck", "Vehicle.GarbageTruck"}) {
        // The places are 0.9 and 0.3 metres south and 0.9 north of the lane's middle, so both
        // edges of the vehicle's path are tried as well as a spot near its centre.
        for (const Vector3 place : {Vector3{27, 0, -62.65f}, {29.4f, 0, -62.05f}, {30.2f, 0, -60.85f}}) {
            const Vehicle car = Drive(id, {5, 0, -61.75f}, 90); // its rays look only now and then
            const auto person = SpawnPerson(place, 0);
            // As long as the wait below, so it is the driver who has to avoid him.
            person->FindComponent<AICharacterController>()->Paralyze(30);
            car->FindInChildren<TargettingVehicleController>()->SetTarget(car->Position() + Vector3{45, 0, 0},
                                                                          TargetMode::RoadPoint, {}, {});
            car->FindInChildren<AIVehicleModesHandler>()->SetMode(AIVehicleMode::Target);
            // Stopping before the person would spare him too; six metres beyond him shows that the
            // vehicle really went round.
            EXPECT_TRUE(StepUntil([&] { return Offset(car).x > place.x + 6; }, 30)) << id;
            EXPECT_EQ(person->Health()->GetCurrentHealth(), 1) << id << " at " << place.x;
            car->Despawn();
            person->Despawn();
            StepFrames(3);
        }
    }
}

TEST_F(Roads, WhoeverGetsRoundTheHerosCarSparesHimBesideIt) {
    SpawnVehicle("Vehicle.Car", {30, 0, -61.75f}, 90);
    for (const char* id : {"Vehicle.Police", "Vehicle.Ambulance", "Vehicle.GarbageTruck"}) {
        // One place is close beside the parked car on its southern side, the other two are to the
        // north, at 2.75 and 3.55 metres from the lane's middle.
        for (const Vector3 place : {Vector3{28.5f, 0, -59}, {28.5f, 0, -63}, {31, 0, -58.2f}}) {
            Stand(place);
            StepSeconds(0.5f);
            const Vehicle car = Drive(id, {8, 0, -61.75f}, 90);
            EXPECT_TRUE(StepUntil([&] { return Offset(car).x > 36; }, 25)) << id;
            EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1) << id << " at " << place.x << ", " << place.z;
            // Every case starts from full health, so one hit does not make the following cases
            // fail too.
            hero->Health()->HealToMaximum();
            car->Despawn();
            StepSeconds(1);
        }
    }
}

TEST_F(Roads, ACarGetsRoundAnAbandonedOneAndBackIntoItsLane) {
    SpawnVehicle("Vehicle.Car", {30, 0, -61.75f}, 90);
    const Vehicle car = Drive("Vehicle.Hatchback", {10, 0, -61.75f}, 90);
    EXPECT_TRUE(StepUntil(
        [&] { return Offset(car).x > 38 && car->AIVehicleModesHandler->Mode() == AIVehicleMode::Common; }, 45));
    StepSeconds(4);
    EXPECT_LT(std::abs(car->roadSeeker->GetSegmentRemainDistance().x), 1);
}

TEST_F(Roads, ATruckThatComesBackTheOtherWayRoundTakesTheLaneBesideIt) {
    const Vehicle truck = Drive("Vehicle.GarbageTruck", {-10, 0, -61.75f}, 90);
    // Manual holds while the truck is put on the other lane facing west. The switch back to Common
    // then has to start from its new place.
    truck->AIVehicleModesHandler->SetMode(AIVehicleMode::Manual);
    truck->Sceneling()->SetPose(Origin + Vector3{-10, 0, -58.25f}, engine::Quaternion::Euler(0, 270, 0));
    truck->AIVehicleModesHandler->SetMode(AIVehicleMode::Common);
    // Checked at every frame: a truck that still followed its old lane would be 3.5 metres off at
    // once.
    StepSeconds(4, [&] { EXPECT_LT(std::abs(truck->roadSeeker->GetSegmentRemainDistance().x), 1); });
    EXPECT_LT(Offset(truck).x, -14);
}

TEST_F(Roads, AQueueWithoutRoomToBackUpGetsPastAnAbandonedCar) {
    SpawnVehicle("Vehicle.Car", {40, 0, -61.75f}, 90);
    std::vector<Vehicle> queue;
    // The middles are only 4.4 metres apart and the first is 5.1 behind the abandoned car, which
    // leaves hardly a gap to reverse into.
    for (const float x : {34.9f, 30.5f, 26.1f}) queue.push_back(Drive("Vehicle.Hatchback", {x, 0, -61.75f}, 90));
    // The cars are awaited one after another while time runs for all of them, so the last may take
    // up to 180 seconds.
    for (const Vehicle& car : queue) EXPECT_TRUE(StepUntil([&] { return Offset(car).x > 46; }, 60));
}

TEST_F(Roads, ACarGetsPastABodyInItsLane) {
    const auto victim = SpawnPerson({44, 0, -61.75f});
    victim->Health()->Kill({}, DamageTypes::Shot, 0);
    StepSeconds(2);
    const Vehicle car = Drive("Vehicle.Coupe", {28, 0, -61.75f}, 90);
    EXPECT_TRUE(StepUntil([&] { return Offset(car).x > 50; }, 40));
}

TEST_F(Roads, DoorsAndPanesAreSolidOnlyNearTheHeroAndWhereHeAims) {
    const Vehicle car = Drive("Vehicle.Car", {-50, 0, -61.75f}, 90);
    const auto door = car->Sceneling()->FindDeep("LeftDoor")->FindComponent<engine::Collider>();
    // Puts the car back at every check, as its driver would otherwise take it away from the
    // distances measured here.
    const auto isSolid = [&] {
        car->Sceneling()->SetPose(Origin + Vector3{0, 0.1f, -61.75f}, engine::Quaternion::Euler(0, 90, 0));
        car->ResetVelocity();
        return door->IsEnabled();
    };
    const auto becomes = [&](bool solid) { return StepUntil([&] { return isSolid() == solid; }, 1); };
    Stand({0, 0.05f, -45});
    EXPECT_TRUE(becomes(true));
    // Now 56.75 metres from the car instead of 16.75, and looking north-east, away from it.
    Stand({0, 0.05f, -5});
    LookAt(Origin + Vector3{40, 1, 60});
    EXPECT_TRUE(becomes(false));
    const engine::Ray shot{Origin + Vector3{0, 0.9f, -10}, Vector3::Back};
    const auto hit = engine::Physics::CastRay(shot.origin, shot.direction, 100, {.hitsTriggers = false});
    // The ray has to strike the car's own body, not a door: shots from afar must still hit it
    // while the doors are switched off.
    EXPECT_EQ(hit.object, car->Sceneling()) << "its hull is still there";
    // The hero has not moved, so it is his aim alone that makes the door solid again.
    LookAt(car->Position() + Vector3::Up * 0.6f);
    EXPECT_TRUE(becomes(true));
}

TEST_F(Roads, ADespawnedCarIsUsedAgainWithANewDriver) {
    const Vehicle first = Drive("Vehicle.Taxi", {20, 0, -61.75f}, 90);
    StepSeconds(3);
    first->Despawn();
    StepFrames(2);
    // The same object must come back out of the pool, although place and heading are different.
    ASSERT_EQ(Drive("Vehicle.Taxi", {-20, 0, -58.25f}, 270), first);
    // 25 metres on from its new start, which it can only reach if the reused car has a driver and
    // follows the westbound lane.
    EXPECT_TRUE(StepUntil([&] { return Offset(first).x < -45; }));
}
