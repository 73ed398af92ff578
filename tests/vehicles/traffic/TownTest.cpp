/*
 * Watches the city's population at work: traffic, parked cars, police, distant shapes, special
 * vehicles and an airplane's passengers. The fixture lets people and vehicles spawn, and tests
 * that bring their own switch spawners off first. Most wait for something to happen within a time
 * limit, while those about driving add up or take the extremes of what they measure step by step.
 * Places are mostly given as offsets from one point in the town.
 */
#include "Roads.h"
#include "engine/physics/Wheel.h"
#include "foundation/app/Layers.h"
#include "world/characters/EnemyAgent.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/vehicles/DistantTraffic.h"
#include "world/population/vehicles/EmptyVehicleSpawner.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "world/vehicles/aircraft/traffic/AirTraffic.h"
#include "world/vehicles/aircraft/traffic/AirplaneAIController.h"
#include "world/vehicles/drivers/CarDriver.h"
#include "world/vehicles/effects/SireneController.h"

using namespace App;
using namespace support;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr Vector3 TownCentre{300, 20, 300};

// Starts the city with both spawners on. Stand() moves the hero by an offset from TownCentre,
// height included: 0.2 puts him at 20.2.
struct Town : ProvingGround {
    Town() : ProvingGround("SceneSettings.City") {
        director->GetManager<HumanSpawner>()->SetCanSpawn(true);
        director->GetManager<VehicleSpawner>()->SetCanSpawn(true);
    }

    void Stand(Vector3 offset) { director->Player()->Sceneling()->SetPosition(TownCentre + offset); }
    engine::List<Ref<VehicleComponents>> Vehicles() const {
        engine::List<Ref<VehicleComponents>> vehicles;
        director->GetManager<VehicleSpawner>()->GetSpawnedVehicles(vehicles);
        return vehicles;
    }

private:
    FrameRate m_Rate{30};
};

}

TEST_F(Town, TrafficFlowsOnTheRoadsAndCarsParkBesideThem) {
    Stand({12, 0.2f, 12});
    engine::List<engine::Ref<EmptyVehicleSpawner>> parking;
    director->GetInterfaces(parking);
    // The best of 45 samples, kept apart for each kind: the most driving and the most parked cars
    // need not be there in the same second.
    int mostDriving = 0, mostParked = 0;
    for (int second = 0; second < 45; ++second) {
        StepSeconds(1);
        int driving = 0, parked = 0;
        for (const auto& car : Vehicles()) {
            // A car counts as parked if one of the parking spawners says it is its own, whether or
            // not it stands still.
            parked += parking.Find([&](const auto& spots) { return spots->IsSpawnedVehicle(car); }) != nullptr;
            driving += car->driver && car->Rigidbody()->Velocity().Length() > 1;
        }
        mostDriving = std::max(mostDriving, driving);
        mostParked = std::max(mostParked, parked);
    }
    EXPECT_GE(mostDriving, 6);
    EXPECT_GE(mostParked, 3);
    // One metre off the vertical, since a view straight down has no definite upward direction.
    Photograph("town_above", TownCentre + Vector3{0, 130, -1}, TownCentre);
    Photograph("town_street", TownCentre + Vector3{-2, 5, -16}, TownCentre + Vector3{0, 1, 20});
}

TEST_F(Town, PursuersOnALongStraightDriveOnInTheirLane) {
    const auto spawner = director->GetManager<VehicleSpawner>();
    spawner->SetCanSpawn(false);
    for (const Vector3 offset : {Vector3{350, 0, 684}, {760, 0, 630}}) { // the last straight of its road, and the first
        const Vector3 place = TownCentre + offset;
        director->Player()->Sceneling()->SetPosition(place + Vector3{12, 1, 0});
        StepSeconds(0.3f);
        engine::List<Ref<RoadSegment>> segments;
        // The search may return several segments near the place; the one wanted has its own
        // position within 5 m of it.
        FindRoadSegments(place, 5, segments);
        const auto* start =
            segments.Find([&](const auto& segment) { return Distance(segment->Position(), place) < 5; });
        ASSERT_TRUE(start);
        const auto lane = (*start)->road->routes.First();
        // The lane's direction at the start serves twice: the car is spawned facing it, and every
        // later heading is measured against it.
        const auto facing = lane->GetRotation(*start);
        Ref<VehicleComponents> car;
        // The car is handed over through the callback, perhaps some frames later, hence the wait
        // before it is used.
        spawner->SpawnAIVehicleOnSegment("Vehicle.Police", (*start)->Position(), facing, *start, lane,
                                         [&](const auto& made) { car = made; }, EnemyType::Police, {});
        ASSERT_TRUE(StepUntil([&] { return bool(car); }, 3));
        float turn = 0;
        // Keeps the largest angle of the four seconds, so a swerve fails even if the car has
        // straightened out by the end.
        StepSeconds(4, [&] { turn = std::max(turn, Angle(car->Sceneling()->Forward(), facing * Vector3::Forward)); });
        EXPECT_LT(turn, 25);
    }
}

// From the air the roads are busy, farther than the spawner reaches.
TEST_F(Town, TrafficIsSeenFarAheadFromTheAir) {
    const auto distant = director->GetManager<DistantTraffic>();
    const Vector3 place = TownCentre + Vector3{60, 60, 60};
    std::map<uint64_t, Vector3> before;
    // Shapes are keyed by ID so that one can be followed from one look to the next; those switched
    // off are left out.
    const auto shapes = [&] {
        std::map<uint64_t, Vector3> shapes;
        for (const auto& child : distant->Sceneling()->Children())
            if (child->Name() == "Far" && child->IsActive()) shapes[child->Id()] = child->Position();
        return shapes;
    };
    // Run at every step, because he would fall if he were placed in the air only once.
    const auto hover = [&] { director->Player()->Sceneling()->SetPosition(place); };
    StepSeconds(12, hover);
    before = shapes();
    StepSeconds(2, hover);
    int driving = 0, below = 0;
    for (const auto& [id, at] : shapes()) {
        EXPECT_GT(Distance(at, place), 45);
        // Over two seconds, 5 to 40 m means 2.5 to 20 m/s; a longer way would be a jump and not
        // driving. The test for the ID comes first, so that before[id] never adds an entry.
        driving += before.contains(id) && Distance(before[id], at) > 5 && Distance(before[id], at) < 40;
    }
    EXPECT_GE(driving, 5);
    constexpr int Samples = 10; // a second apart
    for (int i = 0; i < Samples; ++i) {
        StepSeconds(1, hover);
        for (const auto& [id, at] : shapes()) below += Distance(at, place) < 110;
    }
    // An average of three shapes a sample within 110 m. As he hovers 60 m up, that reaches about
    // 92 m along the ground.
    EXPECT_GE(below, 3 * Samples) << "he looks down on empty streets";
}

TEST_F(Town, TheLongestVehiclesTakeTheCornersAndGetAwayFromContainers) {
    const auto spawner = director->GetManager<VehicleSpawner>();
    spawner->SetCanSpawn(false);
    director->GetManager<HumanSpawner>()->SetCanSpawn(false);
    Stand({12, 0.2f, 12});
    engine::List<Ref<VehicleComponents>> trucks;
    const auto add = [&](const char* id, Vector3 offset, float yaw) {
        spawner->SpawnAIVehicle(id, TownCentre + offset, engine::Quaternion::Euler(0, yaw, 0),
                                [&](const auto& truck) {
                                    // The trucks are used through this list for 90 seconds, so
                                    // none may be taken away meanwhile, however far it gets from
                                    // the hero.
                                    truck->template FindComponent<DestroySceneling>()->IsActive = false;
                                    // The list follows the order in which the callbacks run, which
                                    // is also the order of the numbers in the failure messages.
                                    trucks.Add(truck);
                                },
                                EnemyType::Civil, {});
    };
    add("Vehicle.GarbageTruck", {58.25f, 0, -25}, 180); // towards a container
    add("Vehicle.Bus", {-30, 0, -1.75f}, 90);
    add("Vehicle.Bus", {-90, 0, 61.75f}, 270);
    add("Vehicle.Truck", {-30, 0, 118.25f}, 90);
    // All four must be there before the loops below index the list.
    ASSERT_TRUE(StepUntil([&] { return trucks.Count() == 4; }));
    // The inner rear wheel runs over the kerb in a right turn.
    float onPavement[4] = {}, longest[4] = {}, driven[4] = {}; // metres
    StepSeconds(90, [&] {
        for (int i = 0; i < 4; ++i) {
            const auto& truck = trucks[i];
            // The pavement is told by its height: a wheel touching the ground layer between 5 and
            // 11 cm above TownCentre, here 20.05 to 20.11. One such wheel is enough.
            const bool isUp = std::ranges::any_of(truck->AllWheelColliders, [](const auto& wheel) {
                return wheel->IsGrounded() && wheel->GroundContact().collider->Sceneling()->Layer() == Layers::Ground &&
                       std::abs(wheel->GroundContact().point.y - TownCentre.y - 0.08f) < 0.03f;
            });
            const bool isFollowingLane = truck->AIVehicleModesHandler->Mode() == AIVehicleMode::Common;
            const float step = truck->Rigidbody()->Velocity().Length() * float(s_FrameTime);
            // An unbroken stretch: it starts again from zero once no wheel is up or the truck
            // leaves lane following. 10 m, a moment on the road and another 20 m give a longest
            // stretch of 20, which passes.
            onPavement[i] = isUp && isFollowingLane ? onPavement[i] + step : 0;
            longest[i] = std::max(longest[i], onPavement[i]);
            driven[i] += step;
        }
    });
    for (int i = 0; i < 4; ++i) {
        EXPECT_LT(longest[i], 25) << i;
        // 250 m in 90 seconds is an average of about 2.8 m/s, so a truck that stays stuck at a
        // corner or a container fails.
        EXPECT_GT(driven[i], 250) << i;
    }
    for (const auto& truck : trucks) EXPECT_EQ(truck->health->GetCurrentHealth(), 1);
}

TEST_F(Town, PoliceCarsComeForAWantedHeroWithTheirSirensOn) {
    Stand({5, 0.2f, 15});
    // A fifth above the threshold, so that the hero is clearly past it.
    director->CrimeManager()->SetCrime(1.2f * director->CrimeManager()->Threshold(2));
    Ref<VehicleComponents> chaser;
    EXPECT_TRUE(StepUntil(
        [&] {
            // He is reported as seen and healed at each step, so that neither hiding nor dying
            // ends the chase before a car has come within 20 m.
            director->GetManager<CrimePolicePursuitManager>()->PlayerIsSeenNow();
            director->Player()->Health()->Heal(100);
            for (const auto& car : Vehicles())
                if (car->AIVehicleModesHandler && car->AIVehicleModesHandler->Mode() == AIVehicleMode::Navmesh &&
                    car->driver && Distance(car->Position(), director->Player()->Position()) < 20)
                    chaser = car;
            return bool(chaser);
        },
        60));
    ASSERT_TRUE(chaser);
    EXPECT_TRUE(chaser->FindInChildren<SireneController>(true)->Running());
    Photograph("town_police", chaser->Position() + Vector3{0, 14, -3}, chaser->Position());
}

TEST_F(Town, APoliceCarComesWhereNoCrossingIsNear) {
    Stand({576, 0.2f, 115}); // halfway along a long street
    director->CrimeManager()->SetCrime(1.2f * director->CrimeManager()->Threshold(2));
    const auto police = director->GetManager<CrimePolicePursuitManager>();
    EXPECT_TRUE(StepUntil(
        [&] {
            police->PlayerIsSeenNow();
            // Any police car called in as an extra will do; it need not have reached him.
            return police->CurrentExtrasCount() > 0;
        },
        30));
}

TEST_F(Town, PoliceCarsThatHaveLostHimGoBackOnPatrol) {
    Stand({5, 0.2f, 15});
    director->CrimeManager()->SetCrime(1.2f * director->CrimeManager()->Threshold(2));
    std::vector<Ref<VehicleComponents>> chasers; // of some the officers get out, and search on foot
    // Cars are only ever added, once each, so a chaser stays listed after its mode changes or its
    // driver leaves. The second wait depends on that.
    const auto collect = [&] {
        for (const auto& car : Vehicles())
            if (car->driver && car->policeCarAI && car->AIVehicleModesHandler->Mode() == AIVehicleMode::Navmesh &&
                std::ranges::find(chasers, car) == chasers.end())
                chasers.push_back(car);
    };
    ASSERT_TRUE(StepUntil(
        [&] {
            director->GetManager<CrimePolicePursuitManager>()->PlayerIsSeenNow();
            collect();
            // Waits for a chaser that is still more than 50 m away, since those that arrive may be
            // left by their officers and have no patrol to go back to.
            return std::ranges::any_of(
                chasers, [&](const auto& car) { return Distance(car->Position(), hero->Position()) > 50; });
        },
        60));
    const auto roof = engine::Sceneling::Create("roof"); // nobody sees him so high up
    roof->SetLayer(Layers::Climbable);
    // The slab is 1 m thick, so its top is at 95.5 and the hero, placed at 96, drops half a metre
    // onto it.
    roof->SetPosition(TownCentre + Vector3::Up * 95);
    roof->AddComponent<engine::BoxCollider>()->SetSize({200, 1, 200});
    Stand({5, 96, 15});
    // From here on nothing reports him as seen, so the police can lose him. It is enough that one
    // chaser drives on at more than 3 m/s, or that every one has been left or is gone.
    EXPECT_TRUE(StepUntil(
        [&] {
            collect();
            const auto isLeft = [](const auto& car) { return !car || !car->driver; };
            return std::ranges::all_of(chasers, isLeft) || std::ranges::any_of(chasers, [&](const auto& car) {
                       // A car that is gone or has no driver must be passed over before its mode
                       // is read.
                       if (isLeft(car)) return false;
                       const AIVehicleMode mode = car->AIVehicleModesHandler->Mode();
                       const bool isOnPatrol =
                           mode == AIVehicleMode::Common || mode == AIVehicleMode::Target; // or on its way
                       return isOnPatrol && car->Rigidbody()->Velocity().Length() > 3;
                   });
        },
        60))
        << chasers.size() << " chasers";
}

TEST_F(Town, SpecialVehiclesWaitFarFromTheHero) {
    engine::List<Ref<SpecialVehicleSpawner>> spawners; // the farm and the wilds have small ones of their own
    director->Sceneling()->FindAllInChildren(spawners);
    // The spawner with the most points is taken as the city's.
    const auto spawner = std::ranges::max(spawners, {}, [](const auto& one) { return one->points.Count(); });
    // Kept before the loop moves him, since the distance of both points is measured from where he
    // began.
    const Vector3 start = hero->Position();
    EXPECT_TRUE(StepUntil(
        [&] {
            return std::ranges::count_if(spawner->points, [](const auto& point) { return point->Activated(); }) == 2;
        },
        15));
    auto chosen = spawner->points;
    chosen.RemoveAll([](const auto& point) { return !point->Activated(); });
    for (const auto& point : chosen) {
        EXPECT_GT(Distance(point->Position(), start), 200);
        // He is put 12 m behind the point, and only then is its vehicle waited for. Two seconds
        // later it must still be within half a metre of its place, so it has neither rolled away
        // nor been pushed.
        hero->Sceneling()->SetPosition(point->Position() - point->Sceneling()->Forward() * 12);
        ASSERT_TRUE(StepUntil([&] { return bool(point->Vehicle()); }));
        StepSeconds(2);
        EXPECT_LT(Distance(point->Vehicle()->Position(), point->Position()), 0.5f);
    }
}

TEST_F(Town, PassengersWalkToAnAirplaneBeforeItTakesOff) {
    director->GetManager<HumanSpawner>()->SetCanSpawn(false); // nobody else is about
    const auto gate = engine::Scenes::FindByName("takeOff")->FindChild("gate");
    hero->SetPosition(gate->Position() + Vector3{0, 0.2f, -20});
    const auto airplane =
        Place("Assets/vehicles/air/commuter.blueprint.json", {})->FindComponent<AirplaneAIController>();
    // The callback says what to do with the airplane when its controller is done with it: here it
    // is simply destroyed.
    airplane->Initialize([](const auto& one) { one->Sceneling()->Destroy(); });
    gate->Parent()->FindComponent<AirTraffic>()->Run(airplane);
    EXPECT_TRUE(StepUntil(
        [&] {
            engine::List<Ref<EnemyAgent>> people;
            engine::Scenes::FindAll(people);
            // With the spawner off, an agent within 14 m of the airplane can be taken for a
            // passenger. Find() gives a pointer, so null means that nobody is there yet.
            return people.Find([&](const auto& one) { return Distance(one->Position(), airplane->Position()) < 14; });
        },
        19));
    Screenshot("boarding");
}
