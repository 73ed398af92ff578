/*
 * Tests the city scene as it runs, by probing it with rays, navigation paths and a hero who is
 * driven by held keys. A test starts from the loaded scene with navigation carved, puts the hero
 * or a car somewhere, steps the game for a while and then compares positions, hits or counts with
 * limits. The hero and the director come from the shared fixture, and spawning has to be allowed
 * before people or traffic appear. Held keys, the time scale, the drawing flag and the quality
 * settings outlast a step, so a test that changes them puts them back. Many tests also demand a
 * minimum number of samples, so that a loop which found nothing cannot pass.
 */
#include "activities/money/garage/GarageControlZone.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Layers.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "support/Sightseeing.h"
#include "support/Vehicles.h"
#include "world/player/CharacterControl.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpawnUtils.h"
#include "world/population/VehicleSpawner.h"
#include "world/rendering/water/WaterSystem.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/traffic/RoadGraph.h"

using namespace support;
using engine::List, engine::Navigation, engine::Physics, engine::Ref, engine::Vector3;

namespace {

constexpr int TimedFrames = 6;

struct World : VehicleGround {
    // Some tests ask for paths before they step a single frame, so carving has to be complete
    // before their bodies begin.
    World() : VehicleGround("SceneSettings.City") { Navigation::FinishCarving(); }

    // Takes only the direct children of the root, so whatever is nested inside a site is not
    // counted as a site.
    static List<Ref<engine::Sceneling>> Sites() {
        List<Ref<engine::Sceneling>> sites;
        const auto root = engine::Scenes::FindByName("sites");
        for (int i = 0; i < root->ChildCount(); ++i) sites.Add(root->Child(i));
        return sites;
    }
    // Snaps the goal to the navigation mesh within the tolerance and then asks for a path to that
    // point. The start is passed on as it is. FindPath alone is not enough: the status must be
    // Complete, so a path that ends short of the goal counts as no way.
    static bool Leads(Vector3 from, Vector3 to, float tolerance, const engine::NavFilter& filter) {
        engine::NavPath path;
        // The search below uses the same filter, so a goal for cars is snapped to ground that cars
        // may use and not to a footpath beside it.
        const auto end = Navigation::Nearest(to, tolerance, filter);
        return end && Navigation::FindPath(from, end.position, filter, path) &&
               path.Status() == engine::NavStatus::Complete;
    }
};

}

TEST_F(World, EverySiteIsLevelAndReachableOnFootAndByCar) {
    engine::NavFilter cars;
    cars.agentType = 2;
    ASSERT_GT(Sites().Count(), 60);
    for (const auto& site : Sites()) {
        const Vector3 at = site->Position();
        const std::string name(site->Name());
        // The ray runs from 0.1 above the site to 0.2 below it, so the ground must be right at its
        // feet. A normal above 0.99 allows a tilt of about 8 degrees.
        const auto ground = Physics::CastRay(at + Vector3::Up * 0.1f, Vector3::Down, 0.3f, {.hitsTriggers = false});
        EXPECT_GT(ground.normal.y, 0.99f) << name;
        if (name.starts_with("wingsuit")) continue;                                    // the hero climbs up there
        const bool isClosed = name.starts_with("garage") || name.starts_with("house"); // reached at its front
        // A closed building is tested 12 in front of its origin, since the origin itself lies
        // where no path can end.
        const Vector3 goal = isClosed ? at + site->Forward() * 12 : at;
        EXPECT_TRUE(Leads(hero->Position(), goal, 8, {})) << name;
        // Cars start from Origin, not from the hero, and may end up to 12 from the goal, where
        // walkers get 8. Stations need to be reached on foot only.
        if (!name.starts_with("station")) EXPECT_TRUE(Leads(Origin, goal, 12, cars)) << name;
    }
}

TEST_F(World, NothingStandsInTheDriveOfAGarage) {
    List<Ref<App::GarageControlZone>> forecourts;
    engine::Scenes::FindAll(forecourts);
    EXPECT_EQ(forecourts.Count(), 4);
    for (const auto& forecourt : forecourts) {
        const auto place = forecourt->Sceneling();
        // He stands 8 to the side, well clear of the rays, which stay within 1.2 of the middle.
        hero->Sceneling()->SetPosition(place->PointToWorld({8, 1, 0}));
        StepSeconds(1);
        // Three parallel rays at a height of 0.5 sweep a strip 2.4 wide and 9 long in front of the
        // forecourt.
        for (const float side : {-1.2f, 0.f, 1.2f}) {
            const auto hit = Physics::CastRay(place->PointToWorld({side, 0.5f, 0}), place->Forward(), 9,
                                              {.layers = engine::LayerMask(1u << 0), .hitsTriggers = false});
            // The message reads the collider, which exists only after a hit. GoogleTest evaluates
            // it only when the expectation fails, and that is just that case.
            EXPECT_FALSE(hit) << hit.collider->Sceneling()->Name() << " at " << hit.point.x << ", " << hit.point.z;
        }
    }
}

TEST_F(World, EveryLaneLiesOnClearAsphalt) {
    List<Ref<App::TrafficRoute>> routes;
    engine::Scenes::FindAll(routes);
    int samples = 0;
    for (const auto& route : routes) {
        Ref<App::RoadSegment> segment;
        // The count goes up in the loop's header, so points that are skipped below are counted
        // among the samples too.
        for (float along = 0; along < route->road->Length; along += 3, ++samples) {
            const Vector3 at = route->GetPosition(along, segment) + Vector3{0.013f, 0, 0.017f}; // off the seams
            if (at.z < 230 && at.x < 434) continue;                                             // the suspension bridge
            // The ray starts 4.5 above the lane and ends 1.5 below it, so it meets whatever hangs
            // or stands over the road first. A crate 1 high would give 21 instead of 20 and fail.
            const auto hit =
                Physics::CastRay(at + Vector3::Up * 4.5f, Vector3::Down, 6,
                                 {.layers = engine::LayerMask(1u << 0 | 1u << 13 | 1u << 20), .hitsTriggers = false});
            // An assertion and not an expectation: one bad lane would otherwise report a failure
            // every 3 units.
            ASSERT_NEAR(hit.point.y, 20, 0.03f) << at.x << ", " << at.z;
        }
    }
    EXPECT_GT(samples, 10000);
}

// Also where geometry is saved. The spawner's own people are near him, and too small to be drawn there.
TEST_F(World, PeopleAreSeenFromHighAboveTheBeach) {
    constexpr Vector3 Place{330, 80, 150};
    director->GetManager<App::HumanSpawner>()->SetCanSpawn(true);
    if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
    auto& quality = engine::Quality::Current();
    const float geometryScale = std::exchange(quality.geometryScale, 0.2f);
    // Handed to the steps as a callback that puts him back in the air; otherwise he would fall
    // from a height of 80 while people appear.
    const auto hover = [&] { hero->Sceneling()->SetPosition(Place); };
    StepSeconds(6, hover);
    // The six seconds before pass without drawing. It is switched on just before IsVisible is
    // read, because that answer depends on frames that were drawn.
    engine::Loop::SetDrawing(true);
    StepSeconds(0.1f, hover);
    engine::Loop::SetDrawing(false);
    // These settings are shared, so the old scale returns before anything is checked.
    quality.geometryScale = geometryScale;
    List<Ref<engine::MeshRenderer>> shapes;
    engine::Scenes::FindAll(shapes);
    int drawn = 0;
    for (const auto& shape : shapes) {
        if (shape->Sceneling()->Name() != "distant person" || !shape->IsVisible()) continue;
        ++drawn;
        const Vector3 feet = shape->Sceneling()->Position();
        // Shapes are for the distance only; a person within 30 of him has to be a full one.
        EXPECT_GT(Distance(feet, Place), 30);
        const auto ground = Physics::CastRay(feet + Vector3::Up, Vector3::Down, 2, {.hitsTriggers = false});
        // The ray starts 1 above the feet, so a distance of 1 means standing exactly on the
        // ground. Between 0.5 and 1.5 passes.
        EXPECT_NEAR(ground.distance, 1, 0.5f) << feet.x << ", " << feet.z;
    }
    EXPECT_GT(drawn, 25);
}

// In a picture of another place the game stands still, and nobody could fade out.
TEST_F(World, NobodyIsAShapeInAPictureFromNearBy) {
    director->GetManager<App::HumanSpawner>()->SetCanSpawn(true);
    // Keeps the shapes within reach of a place, whether or not they are visible, by removing
    // everything else from the list of all renderers.
    const auto shapesAround = [](Vector3 place, float reach) {
        List<Ref<engine::MeshRenderer>> shapes;
        engine::Scenes::FindAll(shapes);
        shapes.RemoveAll([&](const auto& shape) {
            return shape->Sceneling()->Name() != "distant person" ||
                   Distance(shape->Sceneling()->Position(), place) > reach;
        });
        return shapes;
    };
    StepSeconds(3);
    const auto shapes = shapesAround(hero->Position(), 200);
    // Has to stop the test here, since the first shape is used right below.
    ASSERT_FALSE(shapes.IsEmpty());
    const Vector3 place = shapes[0]->Sceneling()->Position();
    // The shape is rightly a shape as seen from the hero. The new eye then stands about 3.4 from
    // it, where it must not be one.
    ASSERT_GT(Distance(place, hero->Position()), 30);
    const auto eye = engine::Sceneling::Create("eye");
    eye->SetPosition(place + Vector3{0, 1.6f, -3});
    const auto picture = eye->AddComponent<App::CameraSimpleLerp>();
    // Both ends are the same point, so the view does not wander, and looping keeps it from coming
    // to an end.
    picture->pointA = picture->pointB = eye;
    picture->Loop = true;
    engine::Time::SetScale(App::ViewsManager::PausedTimeScale);
    picture->Play();
    // Counted in frames and not in seconds, because the game's time is all but standing still. The
    // switch has to happen without it.
    StepFrames(3);
    EXPECT_TRUE(shapesAround(eye->Position(), 40).IsEmpty());
    // The time scale is global and would slow down whatever runs next.
    engine::Time::SetScale(1);
    eye->DestroyNow();
}

TEST_F(World, PeopleAndTrafficFillTheMainland) {
    const auto vehicles = director->GetManager<App::VehicleSpawner>();
    vehicles->SetCanSpawn(true);
    director->GetManager<App::HumanSpawner>()->SetCanSpawn(true);
    // Agents who sit in a vehicle are left out, so traffic cannot make up for empty pavements.
    const auto walkersAround = [](Vector3 place, float reach) {
        List<Ref<App::HumanAgent>> people;
        engine::Scenes::FindAll(people);
        people.RemoveAll(
            [&](const auto& each) { return Distance(each->Position(), place) > reach || each->GetVehicle(); });
        return people.Count();
    };
    for (const Vector3 place : {Vector3{550, 20.3f, 540}, {308, 20.3f, 742}}) {
        SCOPED_TRACE(place.x);
        hero->Sceneling()->SetPosition(place);
        StepSeconds(15);
        int moving = 0, samples = 0;
        // Looks once a second for 15 seconds, so the same car may count up to 15 times. More than
        // 45 samples mean over three driven cars nearby on average.
        for (int second = 0; second < 15; ++second) {
            StepSeconds(1);
            List<Ref<App::VehicleComponents>> cars;
            vehicles->GetSpawnedVehicles(cars);
            for (const auto& car : cars) {
                if (!car->driver || Distance(car->Position(), place) > 130) continue;
                ++samples;
                // Adds 1 for a car faster than 1 and 0 for one that waits. Of 47 samples at least
                // 24 must be moving, which leaves room for queues.
                moving += car->Rigidbody()->Velocity().Length() > 1;
            }
        }
        EXPECT_GT(samples, 45);
        EXPECT_GT(moving, samples / 2);
        EXPECT_GT(walkersAround(place, 70), 6);
    }
    constexpr Vector3 Barracks{1140, 20.3f, 830};
    hero->Sceneling()->SetPosition(Barracks);
    StepSeconds(15);
    EXPECT_GT(walkersAround(Barracks, 45), 6) << "in the barracks";
    EXPECT_FALSE(App::SpawnUtils::IsCutOff({660, 20, 160}));
    EXPECT_FALSE(App::SpawnUtils::IsCutOff({1257, 20.1f, 1261})) << "on a narrow shore";
    // The container is only about 12 away from the first point and 2.6 higher, so an answer that
    // went by the area alone would fail here.
    EXPECT_TRUE(App::SpawnUtils::IsCutOff({669, 22.6f, 168})) << "on the container";
}

TEST_F(World, TheHeroClimbsBuildingsAndQuays) {
    const struct {
        const char* what;
        Vector3 from, towards;
        float top;
    } cases[] = {
        {"the police station", {690, 20.2f, 544}, {690, 22, 560}, 36.6f},
        {"the river's wall", {470, 16.3f, 600}, {490, 18, 600}, 20.1f},
    };
    for (const auto& c : cases) {
        hero->Sceneling()->SetPosition(c.from);
        // Gives him time to settle on the ground before he is turned and sent off.
        StepSeconds(1);
        LookAt(c.towards);
        Hold(engine::KeyCode::W);
        // Height alone would also be met by a jump or in the middle of a climb, so he must be
        // grounded too. For the police station that means standing at 36.5 or higher, after
        // starting at 20.2.
        EXPECT_TRUE(
            StepUntil([&] { return hero->Position().y > c.top - 0.1f && hero->CharacterControl()->Grounded(); }, 25))
            << c.what << " at height " << hero->Position().y;
        // Released even after a failure, since the expectation does not end the loop and he would
        // walk through the next case's setup.
        Hold(engine::KeyCode::W, false);
    }
}

TEST_F(World, NothingLowHoldsTheHeroUp) {
    const struct {
        const char* what;
        Vector3 from, way;
    } cases[] = {
        {"the bridge's railing, from the beach", {292, 20.2f, 227}, {1, 0, 0}},
        {"the bridge's railing, from the road", {303, 20.3f, 225}, {1, 0, 0}},
        {"a hedge", {250, 20.3f, 309}, {0, 0, 1}},
        {"a fence", {193, 20.3f, 320}, {-1, 0, 0}},
        {"flowers before a house, which he climbs", {318, 20.3f, 246}, {0, 0, 1}},
    };
    for (const auto& c : cases) {
        hero->Sceneling()->SetPosition(c.from);
        StepSeconds(0.5f);
        // Aims from where he has settled, not from the listed start, so that he walks exactly
        // along the given way.
        LookAt(hero->Position() + c.way * 50);
        Hold(engine::KeyCode::W);
        // The distance is measured in space from the listed start. Covering 6 in 4 seconds is slow
        // enough for a short climb but not for being stuck.
        EXPECT_TRUE(StepUntil([&] { return Distance(hero->Position(), c.from) > 6; }, 4)) << c.what;
        Hold(engine::KeyCode::W, false);
    }
}

// Compares what is drawn with what carries: for each large sloping triangle of the named meshes, a
// collider has to lie close to its middle.
TEST_F(World, SlopesCarryTheHeroWhereOneSeesThem) {
    List<Ref<engine::MeshRenderer>> drawn;
    engine::Scenes::FindAll(drawn);
    for (const char* name : {"Bungalow", "Villa", "Mound"}) {
        int samples = 0, wrong = 0;
        for (const auto& one : drawn) {
            const auto& mesh = one->SharedMesh();
            if (!mesh || mesh->Name() != name) continue;
            const engine::Matrix4 pose = one->Sceneling()->ToWorld();
            // Three indices make a triangle; the bound stops before an incomplete last one.
            for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
                // Corners are taken to world space, so size and slope are judged as the mesh
                // stands in the city and not as it was modelled.
                const auto corner = [&](size_t n) { return pose.Point(mesh->positions[mesh->indices[i + n]]); };
                const Vector3 a = corner(0), b = corner(1), c = corner(2), cross = Cross(b - a, c - a);
                // The cross product is twice the area, so triangles under 2 are dropped. That test
                // comes first, which also keeps Unit from being taken of a zero vector. Heights of
                // the normal from 0.6 to 0.98 are slopes of roughly 53 down to 11 degrees; flat,
                // steep and downward faces are left out.
                if (cross.Length() < 4 || cross.Unit().y < 0.6f || cross.Unit().y > 0.98f) continue;
                const Vector3 middle = (a + b + c) / 3;
                ++samples;
                // The ray reaches from 0.12 above the middle to 0.12 below it, so a collider
                // further off than that counts as wrong.
                wrong += !Physics::CastRay(middle + Vector3::Up * 0.12f, Vector3::Down, 0.24f, {.hitsTriggers = false});
            }
        }
        EXPECT_GT(samples, 1) << name;
        EXPECT_EQ(wrong, 0) << name << " of " << samples;
    }
}

TEST_F(World, TheStreamIsWetAndTheDiversStationIsDry) {
    using Zt::Water::WaterSystem;
    const Vector3 station{650, 4.5f, 118};
    StepSeconds(1);
    // The two points differ only by 5.5 in x, so they pin down the edge of the stream between
    // them.
    EXPECT_TRUE(WaterSystem::WaterCheck({522.5f, 20.2f, 1152}));
    EXPECT_FALSE(WaterSystem::WaterCheck({528, 20.2f, 1152}));

    LookAt(hero->Position() + Vector3{0, -8, 50}); // he drifts up
    hero->Sceneling()->SetPosition(station + Vector3{0, 0.5f, -6});
    // He must be swimming before he sets out, otherwise finding him dry later would prove nothing.
    ASSERT_TRUE(StepUntil([&] { return hero->SwimController()->Running(); }, 2));
    EXPECT_TRUE(WaterSystem::WaterCheck(hero->Position()));
    Hold(engine::KeyCode::W), Hold(engine::KeyCode::LeftShift);
    // From 6 before the station to 1 beyond its origin, which is 7 along z.
    EXPECT_TRUE(StepUntil([&] { return hero->Position().z > station.z + 1; }));
    Hold(engine::KeyCode::W, false), Hold(engine::KeyCode::LeftShift, false);
    StepSeconds(2);
    Screenshot("divers_station");
    EXPECT_FALSE(hero->SwimController()->Running());
    // The station lies at 4.5, far below the level of the sea, so a check by height alone would
    // call this place wet.
    EXPECT_FALSE(WaterSystem::WaterCheck(hero->Position() + Vector3::Up));
    EXPECT_TRUE(engine::Scenes::FindByName("stationLamp"));

    // Backs out the way he came, to show that swimming starts again once he leaves the dry room.
    Hold(engine::KeyCode::S);
    EXPECT_TRUE(StepUntil([&] { return hero->SwimController()->Running(); }));
    Hold(engine::KeyCode::S, false);
}

TEST_F(World, WhereverHeCanSwimTheSeaHasASurface) {
    constexpr float Sea = 17.6f, Step = 4;
    constexpr engine::LayerMask Solid =
        App::LayerMasks::Of({App::Layers::Default, App::Layers::Ground, App::Layers::Climbable, App::Layers::NotClimb});
    constexpr int Seen = 31; // a layer of its own
    const auto drawn = engine::Scenes::FindByName("surface")->FindComponent<engine::MeshRenderer>();
    // Rays hit colliders and not drawn meshes, so the surface is copied into a temporary collider
    // with the same mesh and pose.
    const auto sheet = engine::Sceneling::Create("sheet");
    sheet->SetPose(drawn->Sceneling()->Position(), drawn->Sceneling()->Rotation());
    sheet->SetLayer(Seen);
    sheet->AddComponent<engine::MeshCollider>()->SetMesh(drawn->SharedMesh());
    // One frame for the new collider to take its place in the physics before rays are cast.
    StepFrames();
    int samples = 0;
    // A grid of 350 by 375 columns, 131,250 in all, of which more than 30,000 must turn out to be
    // sea.
    for (float x = 0.3f; x < 1400; x += Step)
        for (float z = 0.3f; z < 1500; z += Step) {
            const auto ground =
                Physics::CastRay({x, 200, z}, Vector3::Down, 250, {.layers = Solid, .hitsTriggers = false});
            // Dropped where there is no ground, or where it lies above 17.4 and the water would be
            // at most 0.2 deep.
            if (!ground || ground.point.y > Sea - 0.2f) continue;
            ++samples;
            // On the sheet's own layer nothing but the sheet can answer, so a miss is a hole in
            // the drawn sea.
            EXPECT_TRUE(Physics::CastRay({x, 200, z}, Vector3::Down, 250, {.layers = engine::LayerMask(1u << Seen)}))
                << x << ", " << z;
        }
    EXPECT_GT(samples, 30'000);
    sheet->DestroyNow();
}

TEST_F(World, ACarDrivesOverBothBridgesWithoutAJolt) {
    for (const auto& [offset, yaw] : {std::pair(Vector3{105, 0.2f, -1.75f}, 90.0f), {{1.75f, 0.2f, 105}, 0}}) {
        // Lifted 4 above the spot, so that the car does not appear inside him.
        hero->Sceneling()->SetPosition(Origin + offset + Vector3::Up * 4);
        const auto car = SpawnVehicle("Vehicle.Car", offset, yaw);
        Seat(hero, car);
        StepSeconds(1);
        Hold(engine::KeyCode::W);
        float jolt = 0;
        // The condition does two jobs: each time it is asked it records the greatest vertical
        // speed so far, then tells whether the car has come 110 far. That takes an average of more
        // than 7 in the 15 seconds allowed.
        EXPECT_TRUE(StepUntil(
            [&] {
                jolt = std::max(jolt, std::abs(car->Rigidbody()->Velocity().y));
                return Distance(car->Position(), Origin + offset) > 110;
            },
            15));
        Hold(engine::KeyCode::W, false);
        EXPECT_LT(jolt, 0.5f) << yaw;
        // Stops the car before he gets out. He must have left it before the next round seats him
        // in another.
        car->Rigidbody()->SetVelocity({});
        Press(engine::KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
        StepSeconds(2);
    }
}

// Police cars came at that speed after a hero who swam there, and sank beside him. High cars climbed over, and the
// smallest one was caught.
TEST_F(World, QuaysStopCarsAndLetThemGo) {
    const struct {
        const char* id;
        Vector3 at;
        float yaw;
    } cases[] = {{"Vehicle.Police", {725, 20.2f, 155}, 180},
                 {"Vehicle.Police", {660, 20.2f, 155}, 220},
                 {"Vehicle.Police", {699, 20.2f, 120}, 90},
                 {"Vehicle.Police", {490, 20.2f, 600}, 270},
                 {"Vehicle.Police", {420, 20.2f, 405}, 90},
                 {"Vehicle.Police", {262, 20.2f, 240}, 180},
                 {"Vehicle.Pickup", {825, 20.2f, 150}, 180},
                 {"Vehicle.Pickup", {825, 20.2f, 150}, 188},
                 {"Vehicle.Pickup", {214, 20.2f, 424}, 0},
                 {"Vehicle.Hatchback", {494, 20.2f, 400}, 280},
                 {"Vehicle.Car", {420, 20.2f, 420}, 37},
                 {"Vehicle.Hatchback", {180, 20.2f, 240}, 233}}; // the last two meet heaps of rubbish
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.id) + " from " + std::to_string(c.at.x) + ", " + std::to_string(c.at.z));
        hero->Sceneling()->SetPosition(c.at + Vector3::Up * 4);
        // SpawnVehicle takes an offset from Origin, while the cases list places in the world.
        const auto car = SpawnVehicle(c.id, c.at - Origin, c.yaw);
        Seat(hero, car);
        StepSeconds(0.5f);
        // The speed is set outright, so each car meets the quay fast without needing a run-up. The
        // throttle then stays down for 2.5 seconds to push it against the edge.
        car->Rigidbody()->SetVelocity(car->Sceneling()->Forward() * 19);
        Press(engine::KeyCode::W, 2.5f);
        const Vector3 stopped = car->Position();
        Press(engine::KeyCode::S, 2);
        // Cars start at 20.2, so one that is below 19 after all this has gone over the edge.
        EXPECT_GT(car->Position().y, 19);
        // Reversing must bring it more than 2 away from where it stopped; a car wedged in the wall
        // would stay.
        EXPECT_GT(Distance(car->Position(), stopped), 2);
        // He is still seated, so his driver's state is reset while the car exists, and only then
        // does it go.
        hero->FindComponent<App::CarDriver>()->ResetStates();
        car->Despawn();
    }
}

TEST_F(World, PeopleWalkThroughTheGapsOfTheWallsByTheSea) {
    const Vector3 lighthouse = Origin + Vector3{0, 0.1f, -242};
    for (const float yaw : {45.f, 112.5f, 180.f, 247.5f, 315.f}) {
        const Vector3 way = engine::Quaternion::Euler(0, yaw, 0) * Vector3::Forward;
        const auto outside = Navigation::Nearest(lighthouse + way * 16, 1, {});
        ASSERT_TRUE(outside) << yaw;
        engine::NavPath path;
        ASSERT_TRUE(Navigation::FindPath(lighthouse + way * 10, outside.position, {}, path)) << yaw;
        EXPECT_EQ(path.Status(), engine::NavStatus::Complete) << yaw;
        // From 10 to 16 is 6 in a straight line. A limit of 7 allows for the snapped end but not
        // for a detour through another gap.
        EXPECT_LT(path.Length(), 7) << yaw;
    }
    for (const float x : {245.f, 257.4f, 342.6f, 355.f}) { // from the pavement on to the beach
        engine::NavPath path;
        ASSERT_TRUE(Navigation::FindPath({x, 20.1f, 231}, {x, 20, 223}, {}, path)) << x;
        EXPECT_EQ(path.Status(), engine::NavStatus::Complete) << x;
        // The straight way is 8, so here too only a direct passage fits.
        EXPECT_LT(path.Length(), 9) << x;
    }
}

// They came behind his back or round a corner, since each wanted room for a bus.
TEST_F(World, WhatHeOrdersOnAPavementStandsAheadOfHim) {
    hero->Sceneling()->SetPosition({353.5f, 20.1f, 270});
    LookAt({353.5f, 21, 290});
    StepSeconds(0.5f);
    for (const char* id : {"Vehicle.ProSkateboard", "Vehicle.Scooter", "Vehicle.Hatchback"}) {
        Ref<App::VehicleComponents> ride;
        const auto settings = App::SettingsManager::VehicleSettings()->GetSettings(id);
        // The vehicle is handed over through a callback, possibly some frames later, hence the
        // wait that follows.
        ASSERT_TRUE(App::SpawnUtils::SpawnVehicleToPlayer(hero, settings, [&](const auto& made) { ride = made; }));
        ASSERT_TRUE(StepUntil([&] { return bool(ride); }));
        // Flat leaves out the difference in height, so only the direction on the ground counts.
        // Under 35 degrees to either side means that at 10 ahead it stands at most 7 off his line.
        EXPECT_LT(engine::Angle(hero->Sceneling()->Forward(), (ride->Position() - hero->Position()).Flat()), 35) << id;
        // Removed so that the next one finds the same free space.
        ride->Despawn();
    }
}

// WORLD_VIEW="x y z targetX targetY targetZ; ..." looks from elsewhere.
TEST_F(World, ViewsStayWithinAPhonesBudget) {
    // The last two cost the most of all, as the benchmark finds.
    std::vector<std::pair<Vector3, Vector3>> views = {
        {{303, 22.2f, 247}, {300, 23, 300}}, {{250, 110, 170}, {380, 20, 380}},   {{545, 22, 520}, {700, 40, 640}},
        {{380, 190, 330}, {720, 40, 690}},   {{390, 35, 350}, {387, 33.7f, 347}}, {{240, 35, 200}, {243, 33.7f, 203}},
    };
    director->GetManager<App::VehicleSpawner>()->SetCanSpawn(true);
    director->GetManager<App::HumanSpawner>()->SetCanSpawn(true);
    Sightseeing sights;
    if (const char* custom = std::getenv("WORLD_VIEW")) {
        views.clear();
        std::istringstream text(custom);
        // Reads six numbers and drops the one character after them, so the semicolon has to follow
        // the last number directly. Reading ends at the first view that is incomplete.
        for (Vector3 a, b; text >> a.x >> a.y >> a.z >> b.x >> b.y >> b.z; text.ignore()) views.emplace_back(a, b);
    }
    // The number is raised only in the last statement of the loop, so the printed line, the
    // failures and the picture of a view all carry the same one.
    for (int i = 0; const auto& [from, to] : views) {
        sights.eye = from, sights.target = to;
        // Gives the city 30 frames to adapt to the new eye before anything is measured.
        StepFrames(30);
        const engine::FrameStats figures = Sightseeing::Draw(8);
        std::printf("view %d: %d draw calls, %d triangles\n", i, figures.drawCalls, figures.triangles);
        EXPECT_LE(figures.drawCalls, 300) << i;
        EXPECT_LT(figures.triangles, 500'000) << i;
        SaveScreenshot("world_" + std::to_string(i++));
    }
}
