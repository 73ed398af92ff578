// The city's population over time. tools/soak runs the long ones.
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "engine/render/Camera.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "support/Chauffeur.h"
#include "support/Vehicles.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/jobs/garbage/GarbageTruckAI.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/AirplaneSpawner.h"
#include "world/population/vehicles/EmptyVehicleSpawner.h"
#include "world/vehicles/traffic/AIVehicleModesHandler.h"
#include "world/vehicles/traffic/RoadSeeker.h"
#include <malloc.h>

using namespace App;
using namespace support;
using engine::KeyCode, engine::List, engine::Ref, engine::Vector3;

namespace {

// Runs the city's traffic on a simulated clock and judges it. Time that is to count must pass
// through Step, which advances seconds, keeps one Record for each spawned vehicle and has Judge
// look at the driven ones once a second. The counters add up over the whole run, and
// StandAndDriveInTurn compares them with its limits at the end.
struct Population : VehicleGround {
    /// What is known of one life of a vehicle.
    struct Record {
        // Empty once this life of the vehicle is over, although the vehicle itself may come back
        // at the same address. That tells a respawn from a vehicle already known.
        engine::LifeRef<engine::Sceneling> life;
        Vector3 stoodAt;
        int stood = 0, astray = 0, offLane = 0; ///< seconds
        bool wasDriven = false;
        std::vector<std::string> diary; ///< since it last drove along its lane
    };

    explicit Population(int seed = 1, int quality = 1) : VehicleGround("SceneSettings.City"), seed(seed) {
        // Another quality takes effect by a restart: the options are saved first, then the loop is
        // shut down and the city started again.
        if (auto& options = director->Saves()->settingsSave; quality != options.graphicQuality) {
            options.graphicQuality = quality;
            options.enableDestructionCars = quality >= 2;
            options.Save();
            engine::Loop::ShutDown();
            StartIn("SceneSettings.City");
            // The member initialisers took both managers from the session that has just been shut
            // down.
            spawner = director->GetManager<VehicleSpawner>();
            people = director->GetManager<HumanSpawner>();
        }
        // Seeded before spawning is allowed, so that the spawners draw from the seed's own
        // sequence.
        engine::Random::Seed(seed);
        people->SetCanSpawn(true);
        spawner->SetCanSpawn(true);
        director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false);
        ServiceLocator::SubscribeMessage(MessageID::WorldEvent::PersonHitByVehicle, director.Get(),
                                         [this](const engine::Payload&, const engine::Payload& vehicle) {
                                             const auto car = vehicle.As<VehicleComponents>();
                                             // Adds 1 only if the car has a driver and is not the
                                             // one the hero sits in; a driverless car that rolls
                                             // into somebody does not count.
                                             runOver += car->driver && car != hero->GetVehicle();
                                         });
    }

    std::string Describe(const Vehicle& car) const {
        const Vector3 at = car->Position();
        return engine::FormatFixed("{0} at {1:0}, {2:0}, {3:0} heading {4:0} after {5} s", car->Settings()->ID(), at.x,
                                   at.y, at.z, car->Sceneling()->EulerAngles().y, int(seconds));
    }
    void Report(const Vehicle& car, const char* fault) {
        // The failure does not end the test, so one run can collect several faults. A car without
        // a record gets an empty one from operator[], and its diary prints nothing.
        ADD_FAILURE() << Describe(car) << " " << fault;
        for (const std::string& line : records[car.Get()].diary) std::printf("  %s\n", line.c_str());
        if (!ScreenshotFolder()) return;
        const auto camera = engine::Sceneling::Create("photographer");
        camera->SetPose(car->Position() + Vector3::Up * 22, engine::Quaternion::Euler(90, 0, 0));
        camera->AddComponent<engine::Camera>()->SetOrder(50);
        Screenshot(engine::FormatFixed("fault_{0}_{1}", seed, int(seconds)));
        camera->DestroyNow();
    }

    /// One frame, after which newcomers must have room; traffic is judged once a second.
    void Step() {
        StepFrames();
        // Compared with the new value below to find the frame in which a whole second begins: from
        // 4.98 to 5.01 the integer part goes from 4 to 5, and that frame judges the traffic.
        const int before = int(seconds);
        seconds += s_FrameTime;
        List<Vehicle> vehicles;
        spawner->GetSpawnedVehicles(vehicles);
        for (const Vehicle& car : vehicles) {
            Record& record = records[car.Get()];
            // True for a vehicle seen for the first time and for one that has begun a new life.
            // The assignment also resets the counters, so nothing is carried over from the former
            // life.
            if (!record.life) {
                record = {car->Sceneling(), car->Position()};
                ++spawns;
                ExpectRoom(car);
            }
            if (int(seconds) == before || car->IsStreetVehicle()) continue;
            const bool isDriven = car->driver && car->driver->Tag() == Tags::Enemy;
            // std::exchange must come first in the chain: it stores the present state each time
            // and yields that of a second ago. A car counts when an enemy drove it then and nobody
            // does now, unless its health is dead or its crew is on call.
            abandoned +=
                std::exchange(record.wasDriven, isDriven) && !car->driver && !car->health->Dead() && !IsOnCall(car);
            if (car->driver) Judge(car, record);
        }
        if (int(seconds) == before) return;
        std::erase_if(records, [](const auto& entry) { return !entry.second.life; });
        hero->Health()->HealToMaximum();
        director->CrimeManager()->SetCrime(0); // an arrest would stop the game until somebody reads it
    }

    /// Its crew gets out where somebody lies dead.
    bool IsOnCall(const Vehicle& car) const {
        // A police car or ambulance left empty this close to a body is not counted as abandoned.
        // Other categories are answered before the people are searched.
        constexpr float Near = 50; // metres
        const VehicleCategory category = car->Settings()->Category();
        if (category != VehicleCategory::PoliceCar && category != VehicleCategory::AmbulanceCar) return false;
        return std::ranges::any_of(people->SpawnedEnemies(), [&](const auto& person) {
            return person && person->Health()->Dead() && Distance(person->Position(), car->Position()) < Near;
        });
    }

    // Tests the solid boxes of the vehicle for overlap with the world and its characters, leaving
    // out the vehicle itself. Other collider shapes are passed over, and so are ships.
    void ExpectRoom(const Vehicle& car) {
        if (car->type == VehicleType::Ship) return;
        const Vector3 lift = Vector3::Up * 0.05f; // the navigation mesh may lie a little below the ground
        std::array<Ref<engine::Collider>, 8> found;
        const engine::Filter solids{.layers = LayerMasks::Of({Layers::Default, Layers::Impact, Layers::Climbable,
                                                              Layers::NotClimb, Layers::Player, Layers::Enemy}),
                                    .hitsTriggers = false,
                                    .without = car->Sceneling()};
        for (const auto& part : car->AllColliders) {
            const auto hull = part.As<engine::BoxCollider>();
            // Taking 0.45 of the size instead of half of it shrinks the box by a tenth: a hull 2 m
            // wide is tested as 1.8 m, so a light touch at the edge passes.
            if (!hull || hull->IsTrigger() ||
                !engine::Physics::FindInBox(found, hull->Sceneling()->PointToWorld(hull->Center()) + lift,
                                            hull->Size() * 0.45f, hull->Sceneling()->Rotation(), solids))
                continue;
            // Only the first overlap is reported. The temporary string lives until Report returns,
            // so c_str() stays valid.
            return Report(car, ("appeared inside " + found[0]->Sceneling()->Path()).c_str());
        }
    }

    // Must run once a second, since the counters grow by 1 for each call and are read as seconds.
    // Vehicles without a route are left alone.
    void Judge(const Vehicle& car, Record& record) {
        constexpr int Patience = 60, OffLanePatience = 8; // seconds
        if (!car->roadSeeker || !car->roadSeeker->Route()) return;
        const AIVehicleMode mode = car->AIVehicleModesHandler->Mode();
        const Vector3 lane = car->roadSeeker->GetSegmentRemainDistance();
        // stoodAt moves only after more than 2 m, so creeping adds up: at 0.5 m/s the car is 2.5 m
        // away in the fifth second, and stood falls back from 4 to 0.
        const bool hasMoved = Distance(record.stoodAt, car->Position()) > 2;
        const bool isOnLane = std::abs(lane.x) < 3;
        const auto collector = car->FindComponent<GarbageTruckAI>();
        const bool isAtWork = collector && collector->Target();
        if (hasMoved) record.stoodAt = car->Position();
        record.stood = hasMoved ? 0 : record.stood + 1;
        // astray also runs in modes other than Common, which gives a detour a minute to end;
        // offLane runs only in Common, where being 3 m beside the lane is tolerated for less than
        // 8 s. A garbage truck with a target does not count as astray.
        record.astray = (isOnLane && mode == AIVehicleMode::Common) || isAtWork ? 0 : record.astray + 1;
        record.offLane = isOnLane || mode != AIVehicleMode::Common ? 0 : record.offLane + 1;
        // Back to normal, the diary begins anew, with the entry pushed below as its first.
        if (record.stood + record.astray + record.offLane == 0) record.diary.clear();
        // Only names the obstacle for the diary; the verdict does not depend on it.
        const engine::RayHit ahead = engine::Physics::CastBox(car->Position() + Vector3::Up, {0.8f, 0.4f, 0.1f},
                                                              car->Sceneling()->Rotation(), car->Sceneling()->Forward(),
                                                              10, {.hitsTriggers = false, .without = car->Sceneling()});
        record.diary.push_back(engine::FormatFixed("{0}, {1:0.0} m/s, mode {2}, {3:0.0} m off its lane, behind {4}",
                                                   Describe(car), Speed(car), int(mode), lane.x,
                                                   ahead ? ahead.object->Name() : "nothing"));
        // Equality instead of >= reports each spell once. The fall through the road has no counter
        // and is reported in each second that it lasts.
        if (record.stood == Patience) Report(car, "has stood for a minute");
        if (record.astray == Patience) Report(car, "has not found its lane for a minute");
        if (record.offLane == OffLanePatience) Report(car, "has left the road");
        if (mode == AIVehicleMode::Common && lane.y < -2) Report(car, "has fallen through the road");
        ++samples;
        moving += Speed(car) > 1;
        detours += record.astray == 1;
        longestStand = std::max(longestStand, record.stood);
    }

    /// The hero appears in a car of his own on the chauffeur's way.
    Vehicle TakeCar(Chauffeur& chauffeur) {
        chauffeur.FindRoom();
        hero->SetPosition(chauffeur.Position() + Vector3::Up * 4);
        const Vehicle car = SpawnVehicle("Vehicle.Car", chauffeur.Position() - Origin, chauffeur.Yaw());
        Seat(hero, car);
        return car;
    }
    void Drive(Chauffeur& chauffeur, float topSpeed, double limitSeconds) {
        const Vehicle car = TakeCar(chauffeur);
        for (const double end = seconds + limitSeconds; seconds < end && !chauffeur.HasArrived(); Step()) {
            if (!car->driver) break; // a crash has thrown him out
            chauffeur.Drive(*car, topSpeed);
            car->health->HealToMaximum();
            driven += Speed(car) * s_FrameTime;
        }
        Chauffeur::LetGo();
        if (const auto driver = car->GetCurrentDriver()) driver->ResetStates();
        // Despawn alone would leave the object in existence, and each drive makes a new car.
        car->Despawn();
        car->Deinitialize();
        car->Sceneling()->Destroy();
    }
    /// At the nearest shop, house or quest giver, where he is in nobody's way.
    void Stand(double duration) {
        const auto sites = engine::Scenes::FindByName("sites");
        Vector3 nearest;
        for (int i = 0; i < sites->ChildCount(); ++i) {
            const auto site = sites->Child(i);
            const bool isClosed = site->Name().starts_with("garage") || site->Name().starts_with("house");
            if (!isClosed && Distance(site->Position(), hero->Position()) < Distance(nearest, hero->Position()))
                nearest = site->Position();
        }
        hero->SetPosition(nearest);
        hero->Rigidbody()->SetVelocity({});
        for (const double end = seconds + duration; seconds < end;) Step();
    }
    /// Straight and level above the roofs, at full power.
    void Fly(Vector3 from, Vector3 to) {
        director->GetManager<AirplaneSpawner>()->SpawnVehicleInAir("Vehicle.PropellerPlane");
        ASSERT_TRUE(StepUntil([&] { return bool(hero->GetVehicle()); }));
        const Vehicle plane = hero->GetVehicle();
        plane->Sceneling()->SetPose(from, engine::Quaternion::Look(to - from));
        plane->Rigidbody()->SetVelocity((to - from).Unit() * 45);
        Hold(KeyCode::W);
        // The dot product turns negative once the plane has passed the goal, measured along the
        // course, so a miss to the side still ends the loop. The 1148 m from desert to town take
        // about 26 s at 45 m/s, well under the limit.
        for (const double end = seconds + 60; Dot(to - plane->Position(), to - from) > 0 && seconds < end; Step()) {
            // A third of the height error, as a speed: 9 m too low asks for 3 m/s, 30 m too low
            // for the maximum of 5. The keys act only when the climb is off by more than 2 m/s,
            // which keeps them from alternating.
            const float climb = engine::Clamp((from.y - plane->Position().y) / 3, -5, 5);
            Hold(KeyCode::Down, plane->Rigidbody()->Velocity().y < climb - 2);
            Hold(KeyCode::Up, plane->Rigidbody()->Velocity().y > climb + 2);
        }
        engine::Input::ReleaseAll();
        EXPECT_LT(Distance(plane->Position(), to), 150);
        Press(KeyCode::F);
        plane->Despawn();
    }

    static int ObjectCount() {
        List<Ref<engine::Component>> components;
        engine::Scenes::FindAll(components, true);
        return components.Count();
    }

    void StandAndDriveInTurn(int minutes);

    int seed;
    FrameRate rate{30};
    Ref<VehicleSpawner> spawner = director->GetManager<VehicleSpawner>();
    Ref<HumanSpawner> people = director->GetManager<HumanSpawner>();
    std::map<const VehicleComponents*, Record> records;
    double seconds = 0, driven = 0;
    int spawns = 0, samples = 0, moving = 0, detours = 0, longestStand = 0, abandoned = 0;
    int runOver = 0; ///< by somebody else than the hero
};

void Population::StandAndDriveInTurn(int minutes) {
    constexpr Vector3 Goals[] = {{360, 20, 360}, {760, 20, 640}, {240, 20, 240}, {300, 20, 700},
                                 {420, 20, 420}, {700, 20, 300}, {180, 20, 300}, {1040, 20, 500}};
    // Seeds 1 to 8 each start at another goal, seed 9 again at the first. The time is checked only
    // between turns, so the last turn may run over.
    for (int turn = seed - 1; seconds < minutes * 60; ++turn) {
        Chauffeur chauffeur(hero->Position(), Goals[turn % std::size(Goals)]);
        Drive(chauffeur, 14, minutes * 5 + 20);
        Stand(100);
    }
    std::printf("%d s, %d m driven, %d vehicles spawned, moving %d %% of the time, %d detours, longest stand %d s, "
                "%d cars abandoned, %d people run over\n",
                int(seconds), int(driven), spawns, 100 * moving / std::max(samples, 1), detours, longestStand,
                abandoned, runOver);
    EXPECT_LE(abandoned, minutes);
    EXPECT_LE(runOver, minutes);
    EXPECT_GT(driven, minutes * 40);
    EXPECT_GT(samples, seconds * 4);
    EXPECT_GT(moving, samples / 2);
}

struct TrafficSoak : Population, testing::WithParamInterface<int> {
    TrafficSoak() : Population(GetParam(), GetParam() % 4) {} // each quality level has its turn
};
using WorldSoak = Population;
// The end of Range is left out: seeds 1 to 9, which take the qualities 1, 2, 3, 0, 1, 2, 3, 0, 1.
INSTANTIATE_TEST_SUITE_P(Seeds, TrafficSoak, testing::Range(1, 10));

TEST_F(Population, TrafficFlowsWhileTheHeroDrivesAndStands) { StandAndDriveInTurn(2); }
// GoogleTest skips names that begin with DISABLED_ unless it is told to run them too.
TEST_P(TrafficSoak, DISABLED_NothingJamsInHalfAnHour) { StandAndDriveInTurn(30); }

/// At the corners of the largest crossings, where most cars and walkers meet.
struct CrossingSoak : Population, testing::WithParamInterface<std::tuple<Vector3, int>> {
    CrossingSoak() : Population(std::get<int>(GetParam()), 3) {}
};
constexpr Vector3 Corners[] = {{880, 20.2f, 650}, {770, 20.2f, 760}, {880, 20.2f, 310}};
INSTANTIATE_TEST_SUITE_P(Seeds, CrossingSoak, testing::Combine(testing::ValuesIn(Corners), testing::Range(1, 4)));

TEST_P(CrossingSoak, DISABLED_EachStreetHasItsTurnAndWalkersCrossUnhurt) {
    constexpr int Minutes = 5;
    hero->SetPosition(std::get<Vector3>(GetParam()));
    while (seconds < Minutes * 60) Step();
    EXPECT_LE(runOver, Minutes);
}

/// Each arrival fills the streets around at once.
TEST_P(TrafficSoak, DISABLED_EverybodyHasRoomWhereTheHeroArrives) {
    constexpr Vector3 Places[] = {{314, 20.2f, 330}, {760, 20.2f, 640},  {240, 20.2f, 240},
                                  {300, 20.2f, 700}, {420, 20.2f, 420},  {700, 20.2f, 300},
                                  {180, 20.2f, 300}, {1040, 20.2f, 500}, {250, 20.2f, 290}};
    for (int i = 0; i < 100; ++i) {
        // 7 and 9 have no common factor, so nine visits in a round reach all nine places: 0, 7, 5,
        // 3, 1, 8, 6, 4, 2. i / 9 shifts the next round by one, and the added offset varies the
        // spot by up to 12 m on each axis.
        hero->SetPosition(Places[(i * 7 + i / 9) % std::size(Places)] + Vector3(float(i % 5 * 3), 0, float(i % 7 * 2)));
        for (const double end = seconds + 4; seconds < end;) Step();
    }
}

TEST_F(Population, EveryParkingSpotHasRoomForWhatItOffers) {
    spawner->SetCanSpawn(false);
    spawner->ReleaseAllVehicles();
    people->SetCanSpawn(false);
    people->DespawnAll();
    List<Ref<VehicleSpawnPoint>> spots;
    engine::Scenes::FindAll(spots);
    // With too few spots the loops below would pass with next to nothing tested.
    ASSERT_GT(spots.Count(), 100);
    std::map<std::string, Vehicle> models; // inactive, only for their measures
    for (const auto& spot : spots) {
        for (const auto& entry : spot->SpawnTable().Records) {
            for (const auto& settings : VehicleSpawnerBase::GetCategoryItems(entry.Category())) {
                if (!entry.Vehicle().empty() && entry.Vehicle() != settings->ID()) continue;
                Vehicle& model = models[settings->ID()];
                // Each model is spawned once, 300 m up, and then moved from spot to spot while
                // despawned.
                if (!model) (model = SpawnVehicle(settings->ID(), {0, 300, 0}))->Despawn();
                model->Sceneling()->SetPose(spot->Position(), spot->Sceneling()->Rotation());
                ExpectRoom(model);
            }
        }
    }
}

TEST_F(WorldSoak, DISABLED_TenCrossingsLeaveMemoryAndObjectCountsFlat) {
    constexpr Vector3 Town{200, 20, 240}, Desert{1060, 20, 1000}, Altitude{0, 200, 0};
    std::vector<double> memory, objects;
    for (int crossing = 0; crossing < 10; ++crossing) {
        Chauffeur chauffeur(Town, Desert);
        Drive(chauffeur, 25, 600);
        EXPECT_TRUE(chauffeur.HasArrived());
        // The flight brings the hero back to town, so that each crossing covers the same round.
        Fly(Desert + Altitude, Town + Altitude);
        Stand(20);
        // Bytes that malloc has handed out and not got back, so freed memory still held by the
        // allocator does not count as growth.
        memory.push_back(double(mallinfo2().uordblks));
        objects.push_back(ObjectCount());
        std::printf("crossing %d: %d s, %d m skipped, %.1f MB, %.0f components, %d vehicles spawned\n", crossing + 1,
                    int(seconds), chauffeur.Skipped(), memory.back() / (1 << 20), objects.back(), spawns);
        std::fflush(stdout);
    }
    // The first half fills the pools and loads what is loaded on demand.
    for (const auto& values : {memory, objects})
        EXPECT_LT(values.back(), std::ranges::max(std::span(values).first((values.size() + 1) / 2)) * 1.03);
}

}
