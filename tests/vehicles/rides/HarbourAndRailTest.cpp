/*
 * Takes boats, a glider and a train through the city, and checks where the hero and the things he
 * orders end up: afloat, on land, aboard or back on the street. Most tests put him at a known
 * place, spawn or order a vehicle, work it with keys and wait for a result under a time limit.
 * Positions are world coordinates, but SpawnVehicle counts from Origin, hence the many
 * subtractions. Some cases set a frame rate of their own, since floating, collisions and riding
 * along must hold at low rates as well as high ones.
 */
#include "Rides.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Layers.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/ai/machines/animals/AnimalRagdollHelper.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/ragdoll/RagdollInteractor.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/map/MapIcon.h"
#include "world/player/SwimController.h"
#include "world/population/HumanSpawner.h"
#include "world/population/SpawnUtils.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/RandomTrainSpawner.h"
#include "world/population/vehicles/ShipSpawner.h"
#include "world/props/Billboards.h"
#include "world/vehicles/boats/ShipController.h"
#include "world/vehicles/boats/WatersManager.h"
#include "world/vehicles/drivers/AircraftDrivers.h"
#include "world/vehicles/trains/SplinoTrainManager.h"

using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

namespace {

struct Mainland : Rides {
    // Height of the water in the world. Other heights are derived from it: a hero put at Sea - 1.4
    // has his position at 16.2, deep enough to swim.
    static constexpr float Sea = 17.6f;
    static constexpr Vector3 Harbour{550, Sea, 0}, Platform{502, 27.3f, 600};

    // With these two spawners off, no passer-by or car of theirs gets in the way of a measurement.
    // Trains still come, and the rail tests depend on that.
    Mainland() : Rides("SceneSettings.City") {
        director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
        director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
    }
    // Does nothing without a screenshot folder, so no check may rely on it. The offset leads from
    // the target to the camera, which looks back along it, and so must not be zero. The extra
    // camera is destroyed at once, or it would go on covering the game's own view.
    static void Photograph(const std::string& name, Vector3 target, Vector3 offset) {
        if (!ScreenshotFolder()) return;
        const auto camera = engine::Sceneling::Create("photographer");
        camera->SetPose(target + offset, engine::Quaternion::Look(-offset));
        camera->AddComponent<engine::Camera>()->SetOrder(50);
        Screenshot(name);
        camera->DestroyNow();
    }
    // Reaches the manager through the last car in the list, so a train must have spawned already.
    // Callers first put the hero on the platform and wait 2 s for it.
    Ref<App::SplinoTrainManager> FirstTrain() {
        App::VehicleSpawnerBase::Vehicles cars;
        director->GetManager<App::RandomTrainSpawner>()->GetSpawnedVehicles(cars);
        return cars[cars.Count() - 1]->FindInParents<App::SplinoTrainManager>(true);
    }
};

TEST_F(Mainland, TheViewPassesBelowABridgeWithTheBoat) {
    constexpr float Deck = 20, BridgeStart = 291, BridgeEnd = 309; // the east bridge of the old town
    hero->SetPosition({477, Sea - 1, 255});
    const auto boat = SpawnVehicle("Vehicle.Speedboat", Vector3{465, Sea, 255} - Origin, 0);
    StepSeconds(3);
    // Flat drops the height of the handle, so the sum sets his depth from the water and not from
    // the boat.
    hero->SetPosition(boat->handleTrigger->Position().Flat() + Vector3{3, Sea - 1.4f, 0});
    StepSeconds(1);
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return bool(boat->driver); }, 1));
    Hold(KeyCode::W);
    const auto camera = director->Camera()->Sceneling();
    // The check sits inside the condition, so the eye is tested on each poll while it is between z
    // 291 and 309, not just once. The wait ends when it has passed the far side.
    EXPECT_TRUE(StepUntil(
        [&] {
            const Vector3 eye = camera->Position();
            if (eye.z > BridgeStart && eye.z < BridgeEnd) EXPECT_LT(eye.y, Deck) << eye.z;
            return eye.z > BridgeEnd;
        },
        12));
    Hold(KeyCode::W, false);
    StepSeconds(2);
    // The view must not stay low for good: two seconds after W is released it has to be above the
    // deck again.
    EXPECT_GT(camera->Position().y, Deck); // up again
}

// Each row gives the ship, the metres it must make in 9 s from rest, and the frame rate. The
// Speedboat's 80 m are a mean of 8.9 m/s, the PaddleBoat's 20 m only 2.2.
TEST_F(Mainland, EveryShipFloatsIsBoardedFromTheWaterSailsTurnsAndAnchors) {
    const std::tuple<const char*, float, int> ships[] = {
        {"Speedboat", 80, 60}, {"Kayak", 25, 144}, {"PaddleBoat", 20, 30}, {"Hovercraft", 70, 30}, {"Tugboat", 40, 10}};
    for (const auto& [id, distance, framesPerSecond] : ships) {
        SCOPED_TRACE(id);
        const FrameRate rate(framesPerSecond);
        // The check after he leaves the ship expects full health, so damage from an earlier round
        // must not carry over.
        hero->Health()->HealToMaximum();
        hero->SetPosition(Harbour + Vector3{0, -1, 12}); // clear of the hull, which he would bump on surfacing
        const auto ship = SpawnVehicle(std::string("Vehicle.") + id, Harbour - Origin, 90);
        StepSeconds(3);
        EXPECT_LT(Speed(ship), 0.1f);
        // Between 16.55 and 17.55: neither sunk nor lifted out of the water.
        EXPECT_NEAR(ship->Position().y, Sea - 0.55f, 0.5f);
        hero->SetPosition(ship->handleTrigger->Position().Flat() + Vector3{0, Sea - 1.4f, 3});
        StepSeconds(1);
        // Shows that he boards while swimming, not while standing on something.
        EXPECT_TRUE(hero->SwimController()->Running());
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return bool(ship->driver); }, 1));
        Hold(KeyCode::W);
        StepSeconds(9);
        // The ship was spawned at a yaw of 90, so ahead is along x.
        EXPECT_GT(ship->Position().x - Harbour.x, distance);
        // He has to turn with the seat and not keep the heading he boarded with.
        EXPECT_LT(Angle(hero->Sceneling()->Rotation(), ship->sitPoint->Rotation()), 1);
        Screenshot(std::string(id) + "_helm");
        Photograph(id, ship->sitPoint->Position(), {4, 2, 7});
        // Ships without a part of this name skip the check.
        if (const auto wheel = ship->Sceneling()->FindDeep("wheel")) {
            const auto before = wheel->LocalRotation();
            // A quarter of a second is short on purpose: 90 degrees in that time is one turn a
            // second, and after a whole second the angle would read as nearly zero.
            StepSeconds(0.25f);
            EXPECT_NEAR(Angle(before, wheel->LocalRotation()), 90, 15) << "it turns with the pedals";
        }
        Hold(KeyCode::D);
        // From 90 to 170 degrees in 8 s, with W still held, so it turns under way.
        EXPECT_TRUE(StepUntil([&] { return Yaw(ship) > 170; }, 8)) << Yaw(ship);
        // An upward part of 0.9 allows a heel of about 26 degrees in the turn.
        EXPECT_GT(ship->Sceneling()->Up().y, 0.9f);
        Hold(KeyCode::D, false);
        Hold(KeyCode::W, false);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 1));
        // Nobody brakes it: the ship left behind must come to rest by itself.
        EXPECT_TRUE(StepUntil([&] { return Speed(ship) < 0.5f; }, 10));
        EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1) << "his own hull has hit him";
        hero->SetPosition(Harbour);
        ship->Kill();
        StepSeconds(0.5f);
        ship->Despawn();
    }
}

TEST_F(Mainland, ABoatThatHitsTheQuayStaysInTheWater) {
    struct Case {
        const char* name;
        Vector3 from;
        float yaw;
        int framesPerSecond;
    };
    // One boat meets the wall at a slant at 10 frames per second, where a step is long, the other
    // straight on at 60.
    for (const auto& [name, from, yaw, framesPerSecond] :
         {Case{"along it", {462, Sea, 255}, 150, 10}, Case{"head-on", {650, Sea, 60}, 0, 60}}) {
        SCOPED_TRACE(name);
        const FrameRate rate(framesPerSecond);
        hero->SetPosition(from + Vector3{0, -1, 12});
        const auto boat = SpawnVehicle("Vehicle.Speedboat", from - Origin, yaw);
        StepSeconds(1);
        hero->SetPosition(boat->handleTrigger->Position().Flat() + Vector3{3, Sea - 1.4f, 0});
        StepSeconds(1);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return bool(boat->driver); }, 1));
        const auto rise = [&] { return boat->Sceneling()->Forward().y; };
        Hold(KeyCode::W);
        // The condition describes the failure, so the boat pushes against the quay for the full 10
        // s. It fails if the bow points up by more than about 49 degrees or the hull tilts by more
        // than 60.
        EXPECT_FALSE(StepUntil([&] { return rise() > 0.75f || boat->Sceneling()->Up().y < 0.5f; }, 10));
        // A boat left leaning on the wall fails too: at the end the bow may point up by about 17
        // degrees at most.
        EXPECT_LT(rise(), 0.3f);
        Hold(KeyCode::W, false);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 1));
        boat->Despawn();
    }
}

TEST_F(Mainland, ABoatThatWasTakenAndLeftGoesAway) {
    hero->SetPosition(Harbour + Vector3{0, 2.6f, 140});
    const auto boat = SpawnVehicle("Vehicle.Kayak", Harbour - Origin, 90);
    // Stands in for boarding: the boat counts as taken by the player though he never sat in it.
    boat->IsPlayerOwner = true;
    hero->SetPosition(Harbour + Vector3{0, 2.6f, 190});
    StepSeconds(1);
    // At 190 m it is still there and at 240 m it is gone, so the limit lies between the two.
    EXPECT_TRUE(boat->IsSpawned());
    hero->SetPosition(Harbour + Vector3{0, 2.6f, 240});
    StepSeconds(1);
    EXPECT_FALSE(boat->IsSpawned());
}

TEST_F(Mainland, AGliderSteeredIntoTheSeaLeavesItsRiderThere) {
    const auto glider = SpawnVehicle("Vehicle.Glider", Harbour - Origin + Vector3{0, 5, 0}, 90);
    hero->SetPosition(glider->handleTrigger->Position());
    // Seats him without the handle and its key, because the glider starts 5 m above the water and
    // there is no time to board.
    hero->FindComponent<App::GliderDriver>()->RunDirectlySitting(glider, false);
    StepSeconds(1);
    // The glider follows his view, so looking 45 degrees down steers it into the sea.
    LookAt(hero->Position() + Vector3{10, -10, 0});
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 12)) << hero->Position().y;
    EXPECT_TRUE(hero->SwimController()->Running());
    // He may dip, but not go down with the glider: 11.6 is the lowest allowed.
    EXPECT_GT(hero->Position().y, Sea - 6);
    Hold(KeyCode::W, false);
}

TEST_F(Mainland, BoughtShipIsLaunchedOffTheQuayAndMovedNotCopied) {
    const auto spawner = director->GetManager<App::ShipSpawner>();
    const auto record = App::VehicleSpawnerBase::FindSettings("Vehicle.Speedboat").As<App::ShipSettingsItem>();
    const auto& waters = director->GetManager<App::WatersManager>()->Waters();
    hero->SetPosition({240, 20.2f, 330}); // beside the pond, where a boat would lie for nothing
    // The water found here is passed to each launch and move below.
    const auto sea = director->GetManager<App::WatersManager>()->FindWaterForShip(record);
    ASSERT_TRUE(waters.Contains(sea));
    // A yaw of 180 turns him from the quay towards the water.
    hero->Sceneling()->SetPose({650, 20.2f, 142}, engine::Quaternion::Euler(0, 180, 0));
    spawner->SpawnShip("Vehicle.Speedboat", sea, hero, {});
    ASSERT_TRUE(StepUntil([&] { return spawner->IsSpawned("Vehicle.Speedboat"); }, 2));
    // Kept for the rest of the test. The later checks look for this same ship near him, and that
    // is how a move is told from a second copy.
    const auto ship = spawner->GetShip("Vehicle.Speedboat");
    StepSeconds(3);
    EXPECT_NEAR(ship->Vehicle->Position().y, Sea - 0.3f, 0.1f);
    EXPECT_LT(Distance(ship->Vehicle->Position(), hero->Position()), 15);
    // Between him and the middle of the sea lies land here.
    for (const Vector3 shallows : {Vector3{308, 17.1f, 90}, {460, 17.1f, 990}}) {
        hero->SetPosition(shallows);
        spawner->Respawn("Vehicle.Speedboat", sea, hero);
        StepSeconds(3);
        const Vector3 place = ship->Vehicle->Position();
        EXPECT_LT(Distance(place, hero->Position()), 25);
        // The ray starts 30 m above the ship and must meet the ship first; a bridge or a quay over
        // it would be hit instead.
        const auto seen =
            engine::Physics::CastRay(place + Vector3::Up * 30, Vector3::Down, 50, {.hitsTriggers = false});
        EXPECT_EQ(seen.collider->Sceneling()->FindInParents<App::ShipController>(), ship) << "below a road or a quay";
        // Leaves the ship itself out and looks 0.6 m below its position: any hit there means that
        // it touches the bottom.
        EXPECT_FALSE(
            engine::Physics::CastRay(place, Vector3::Down, 0.6f, {.hitsTriggers = false, .without = ship->Sceneling()}))
            << "aground off " << shallows.x;
    }

    spawner->RespawnInShip("Vehicle.Speedboat", sea, hero);
    StepSeconds(3);
    EXPECT_EQ(hero->GetVehicle(), ship->Vehicle);
    EXPECT_NEAR(ship->Vehicle->Position().y, Sea - 0.3f, 0.1f);
    Press(KeyCode::F);
    // Far inland, after he has got out, the ship must be taken away within 6 s.
    hero->SetPosition({1200, 21, 1300});
    EXPECT_TRUE(StepUntil([&] { return !spawner->IsSpawned("Vehicle.Speedboat"); }, 6));

    spawner->SpawnInShip("Vehicle.Kayak", sea, hero);
    ASSERT_TRUE(StepUntil([&] { return bool(hero->GetVehicle()); }, 2));
    // Measured on the hero, who sits in it: 10 m in 5 s would be out of reach for a ship still
    // held in place.
    const Vector3 start = hero->Position();
    Press(KeyCode::W, 5);
    EXPECT_GT(Distance(start, hero->Position()), 10) << "its anchor holds it";
}

// Three sorts of place are tried. Under the land he must rise and then stand on ground; deep in
// the sea it is enough that he rises; and at low but proper places he must be left where he is.
TEST_F(Mainland, WhoeverGetsBelowTheLandIsBackOnTheStreet) {
    const std::pair<const char*, Vector3> lost[] = {{"downtown", {560, 16.5f, 700}},
                                                    {"behind the quay", {478, 16.5f, 640}},
                                                    {"the old town", {330, 17.1f, 300}},
                                                    {"a hill", {300, 50, 1200}}};
    const std::pair<const char*, Vector3> drowned[] = {{"the old town's sea", {300, 3, 130}},
                                                       {"the open sea", {900, 0, -200}}};
    for (const auto& [name, place] : drowned) {
        SCOPED_TRACE(name);
        hero->SetPosition(place);
        EXPECT_TRUE(StepUntil([&] { return hero->Position().y > place.y + 2; }, 2));
    }
    for (const auto& [name, place] : lost) {
        SCOPED_TRACE(name);
        hero->SetPosition(place);
        // More than 2 m up within 2 s: from 16.5 under downtown he has to pass 18.5.
        EXPECT_TRUE(StepUntil([&] { return hero->Position().y > place.y + 2; }, 2));
        StepSeconds(0.5f);
        EXPECT_TRUE(hero->IsGrounded()) << hero->Position().x << " " << hero->Position().y << " " << hero->Position().z;
    }
    hero->SetPosition({560, 20.2f, 705});
    const auto car = SpawnVehicle("Vehicle.Car", Vector3{560, 17, 700} - Origin);
    Seat(hero, car);
    // Now with a vehicle: the car begins at 17, below the street where he stood, and must come up
    // with him still at the wheel.
    EXPECT_TRUE(StepUntil([&] { return car->Position().y > 19.8f; }, 2));
    StepSeconds(2);
    EXPECT_EQ(car->driver, hero->Sceneling());
    EXPECT_GT(car->Position().y, 19.5f);
    car->Despawn();

    const std::pair<const char*, Vector3> safe[] = {
        {"the river", {459, 16, 650}}, {"under a bridge", {300, 16, 215}}, {"beside the quay", {640, 16, 131}}};
    for (const auto& [name, place] : safe) {
        SCOPED_TRACE(name);
        hero->SetPosition(place);
        // Longer than the 2 s a rescue may take above, so a wrong one would have happened by now.
        // Height is left out, since he may sink or float.
        StepSeconds(2.5f);
        EXPECT_LT(Distance(hero->Position().Flat(), place.Flat()), 5);
    }
}

TEST_F(Mainland, WhoLeavesABoatAtTheQuayStaysOutsideTheWall) {
    hero->SetPosition({730, 20.2f, 142});
    const auto boat = SpawnVehicle("Vehicle.Speedboat", Vector3{730, Sea, 136.8f} - Origin);
    ASSERT_TRUE(Board(boat));
    Hold(KeyCode::S);
    // He leaves only when the boat is already moving, so that the exit is tried under way.
    ASSERT_TRUE(StepUntil([&] { return Speed(boat) > 1.2f; }, 3));
    Press(KeyCode::F);
    Hold(KeyCode::S, false);
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 2));
    // Checked at once and again a second later: he must neither be put beyond the wall nor be
    // pushed through it afterwards.
    EXPECT_LT(hero->Position().z, 139.9f);
    StepSeconds(1);
    EXPECT_LT(hero->Position().z, 139.9f);
}

TEST_F(Mainland, AnOrderedCarWaitsOnLand) {
    const auto car = App::VehicleSpawnerBase::FindSettings("Vehicle.Car");
    // Eight headings near the edge of the quay, some of them facing the water, must each give a
    // place on land.
    for (int yaw = 0; yaw < 360; yaw += 45) {
        hero->Sceneling()->SetPose({640, 20.2f, 144}, engine::Quaternion::Euler(0, float(yaw), 0));
        // A frame passes after each move, so that the queries see the new pose.
        StepFrames();
        EXPECT_TRUE(App::SpawnUtils::HasRoomFor(hero, car));
        const Vector3 place = App::SpawnUtils::GetSpawnPosition(hero, car);
        // From 1 m above the place, 3 m down: ground is accepted no more than 2 m below it.
        const auto ground = engine::Physics::CastRay(place + Vector3::Up, Vector3::Down, 3, {.hitsTriggers = false});
        EXPECT_TRUE(ground) << yaw << ": " << place.x << " " << place.z;
    }
    for (const Vector3 place : {Vector3{250, 20.2f, 228}, {250, 19.2f, 215}, {250, 18.4f, 206}}) {
        hero->Sceneling()->SetPose(place, engine::Quaternion::Euler(0, 180, 0));
        StepFrames();
        EXPECT_TRUE(App::SpawnUtils::HasRoomFor(hero, car));
        // He faces the sea from z 250, 228 down to 206, yet the car must be put further inland
        // than 230.
        EXPECT_GT(App::SpawnUtils::GetSpawnPosition(hero, car).z, 230) << "it can't leave the beach";
    }
    const auto crowd = engine::Sceneling::Create("crowd");
    // The box is 10 m high around 20, so it fills the heights from 15 to 25 over 200 m each way
    // and leaves no free spot near him.
    crowd->SetPosition({250, 20, 240});
    crowd->SetLayer(App::Layers::Impact);
    crowd->AddComponent<engine::BoxCollider>()->SetSize({200, 10, 200});
    StepFrames();
    EXPECT_FALSE(App::SpawnUtils::HasRoomFor(hero, car)) << "the street is full";
    // Removed at once, because the queries that follow need the street empty.
    crowd->DestroyNow();

    const auto tank = App::VehicleSpawnerBase::FindSettings("Vehicle.Tank");
    hero->Sceneling()->SetPose({303, 22.2f, 199}, engine::Quaternion::Euler(0, 225, 0));
    StepFrames();
    EXPECT_FALSE(App::SpawnUtils::HasRoomFor(hero, tank)) << "inside the bridge";
    hero->Sceneling()->SetPose({300, 18.2f, 204}, {});
    StepFrames();
    EXPECT_TRUE(App::SpawnUtils::HasRoomFor(hero, tank)) << "in the street behind the bridge";
    Vehicle ordered;
    // The return value only says that the order was taken; the vehicle arrives later through the
    // callback, hence the wait.
    ASSERT_TRUE(App::SpawnUtils::SpawnVehicleToPlayer(hero, car, [&](const Vehicle& vehicle) { ordered = vehicle; }));
    ASSERT_TRUE(StepUntil([&] { return bool(ordered); }, 3));
    // He stands at 18.2 beside the bridge, so the car can't just take his height.
    EXPECT_GT(ordered->Position().y, 20.5f) << "wedged below the bridge";
    ordered->Despawn();

    // 4 m above the water in the open harbour: a free space alone isn't enough, there must be land
    // for the car.
    hero->SetPosition(Harbour + Vector3{0, 4, 0});
    EXPECT_FALSE(App::SpawnUtils::HasRoomFor(hero, car)) << "on the bed of the sea";
    for (const Vector3 room : {Vector3{320, 20.2f, 580}, {270, 20.2f, 800}}) {
        hero->Sceneling()->SetPose(room, {});
        StepFrames();
        EXPECT_FALSE(App::SpawnUtils::HasRoomFor(hero, car)) << "in the house at " << room.x;
    }
}

TEST_F(Mainland, WhatIsOrderedStandsAheadOfHimAsHeLooks) {
    hero->Sceneling()->SetPose({1060, 20.2f, 1000}, engine::Quaternion::Euler(0, 40, 0));
    StepSeconds(0.5f);
    // Place and heading are noted before the order, so nothing that happens while the car loads
    // can shift what it is measured against.
    const Vector3 place = hero->Position(), ahead = hero->Sceneling()->Forward();
    Vehicle ordered;
    ASSERT_TRUE(App::SpawnUtils::SpawnVehicleToPlayer(hero, App::VehicleSpawnerBase::FindSettings("Vehicle.Car"),
                                                      [&](const Vehicle& vehicle) { ordered = vehicle; }));
    ASSERT_TRUE(StepUntil([&] { return bool(ordered); }, 3));
    // Expected 6.5 m ahead with half a metre to spare, height left out; it also has to face the
    // way he looks.
    EXPECT_LT(Distance(ordered->Position().Flat(), (place + ahead * 6.5f).Flat()), 0.5f);
    EXPECT_LT(Angle(ordered->Sceneling()->Forward(), ahead), 10);
}

TEST_F(Mainland, WhatIsOrderedOnASlopeStandsOnTheGround) {
    const std::pair<const char*, Vector3> cases[] = {{"Vehicle.Coupe", {519, 65, 1267}},
                                                     {"Vehicle.Scooter", {519, 65, 1267}},
                                                     {"Vehicle.Helicopter", {250, 20, 215}}}; // on the beach
    for (const auto& [id, place] : cases) {
        SCOPED_TRACE(id);
        hero->Sceneling()->SetPose(place, engine::Quaternion::Euler(0, 45, 0));
        StepSeconds(0.5f);
        Vehicle ordered;
        ASSERT_TRUE(App::SpawnUtils::SpawnVehicleToPlayer(hero, App::VehicleSpawnerBase::FindSettings(id),
                                                          [&](const Vehicle& vehicle) { ordered = vehicle; }));
        ASSERT_TRUE(StepUntil([&] { return bool(ordered); }, 3));
        StepSeconds(2);
        // Starts at a height of 200 and looks for the Ground layer alone, so it measures the land
        // under the vehicle and not its roof. It ends at height 0, which is enough for both
        // places.
        const auto ground = engine::Physics::CastRay(ordered->Position().Flat() + Vector3::Up * 200, Vector3::Down, 200,
                                                     {.layers = App::LayerMasks::Of({App::Layers::Ground})});
        EXPECT_NEAR(ordered->Position().y, ground.point.y, 0.3f);
        ordered->Despawn();
    }
}

TEST_F(Mainland, HeroRidesATrainFromOneStationToTheNext) {
    const FrameRate rate(30);
    hero->SetPosition(Platform);
    StepSeconds(2);
    const auto train = FirstTrain();
    ASSERT_GE(train->Cars().Count(), 3);
    // The second car, with others before and behind it; the hero's places aboard are given in its
    // own space.
    const auto wagon = train->Cars()[1]->Sceneling();
    const auto doors = wagon->FindInChildren<engine::TrainDoorsController>(true);
    ASSERT_TRUE(StepUntil([&] { return doors->IsOpen(); }, 20));
    EXPECT_NEAR(wagon->Position().z, 610, 3);
    // On the platform beside the open doors: the inside begins towards positive x, and he has to
    // walk past the middle line.
    hero->SetPosition(wagon->PointToWorld({-3.5f, 0.1f, 0}));
    StepSeconds(1);
    LookAt(wagon->PointToWorld({3, 1.5f, 0}));
    Photograph("station", train->Cars()[0]->Sceneling()->Position(), {-5, 2.5f, 16});
    EXPECT_TRUE(wagon->FindInChildren<App::AdvertPlacement>());
    Photograph("poster", wagon->PointToWorld({0, 1.8f, 5}), wagon->DirectionToWorld({-6, 0, 0}));
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return wagon->PointToLocal(hero->Position()).x > 0; }, 3));
    Hold(KeyCode::W, false);

    ASSERT_TRUE(StepUntil([&] { return train->Speed() > 15; }, 30));
    Screenshot("aboard");
    // Noted in the wagon's space. After 15 s of travel he may have moved 0.3 m in it, however far
    // the train has gone.
    const Vector3 stood = wagon->PointToLocal(hero->Position());
    StepSeconds(15);
    EXPECT_LT(Distance(wagon->PointToLocal(hero->Position()), stood), 0.3f);
    LookAt(wagon->PointToWorld({-9, 1.5f, 0}));
    StepSeconds(1);
    Screenshot("looks_out");
    // He looks out on the negative side, so the camera behind him is pushed towards the opposite
    // wall and must stop inside it.
    EXPECT_LT(wagon->PointToLocal(engine::Camera::Main()->Sceneling()->Position()).x, 1.7f) << "it stays in the room";
    const auto shell = wagon->FindDeep("shell")->FindComponent<engine::MeshRenderer>();
    EXPECT_LT(shell->SharedMaterial()->Queue(), 2500) << "solid";

    const auto bench = wagon->FindInChildren<App::PublicTrainRestPlaceInteractiveObject>();
    hero->SetPosition(bench->Sceneling()->PointToWorld({0, 0.05f, 1}));
    StepSeconds(1);
    // The first E brings up the offer, Enter accepts it, and a later E gets him up again.
    Press(KeyCode::E);
    StepSeconds(0.5f);
    Screenshot("seat_offer");
    Press(KeyCode::Enter);
    const float yaw = wagon->EulerAngles().y;
    // DeltaAngle takes the short way round, so a turn from 350 to 55 degrees counts as 65 and not
    // 295; abs accepts bends to either side.
    const auto isRoundTheBend = [&] { return std::abs(engine::DeltaAngle(yaw, wagon->EulerAngles().y)) > 60; };
    ASSERT_TRUE(StepUntil(isRoundTheBend, 40));
    Screenshot("seated");
    ASSERT_TRUE(bench->IsResting());
    const auto view = engine::Camera::Main()->Sceneling();
    // After the bend the view must still point at him and stay within 4 m of the bench, which a
    // camera that keeps its old world heading would not manage.
    EXPECT_LT(Angle(view->Forward(), hero->Position() + Vector3::Up * 0.8f - view->Position()), 30);
    EXPECT_LT(Distance(hero->Position(), bench->Position()), 1.5f);
    EXPECT_LT(Distance(engine::Camera::Main()->Sceneling()->Position(), bench->Position()), 4);
    Press(KeyCode::E);
    StepSeconds(2);
    EXPECT_FALSE(bench->IsResting());
    ASSERT_TRUE(StepUntil([&] { return doors->IsOpen(); }, 80));
    // The first platform lies at x 502, so this can only be another station.
    EXPECT_GT(hero->Position().x, 1000);
    EXPECT_LT(Distance(hero->Position(), bench->Position()), 2.5f);

    // Set on the roof while the train stands. Once it runs faster than 10 he must still be at the
    // same spot of the wagon.
    hero->SetPosition(wagon->PointToWorld({0, 3.3f, 0}));
    ASSERT_TRUE(StepUntil([&] { return train->Speed() > 10; }, 40));
    EXPECT_LT(Distance(wagon->PointToLocal(hero->Position()), Vector3(0, 3.2f, 0)), 0.3f); // on the roof
}

TEST_F(Mainland, ATerminusSendsTheTrainBackToTheStationBefore) {
    const FrameRate rate(10);
    hero->SetPosition(Platform);
    StepSeconds(2);
    const auto train = FirstTrain();
    const auto doors = train->FindInChildren<engine::TrainDoorsController>(true);
    // Set before the doors open, so that the train learns of it while it is still on its way in or
    // stopping.
    engine::Scenes::FindByName("central")->FindComponent<engine::TrainStation>()->m_IsTerminus = true;
    ASSERT_TRUE(StepUntil([&] { return doors->IsOpen(); }, 20));
    const float stop = doors->Sceneling()->Position().z;
    ASSERT_TRUE(StepUntil([&] { return train->Speed() > 10; }, 30));
    // Having gained speed it must be more than 10 m back towards lower z, the way it came.
    EXPECT_LT(doors->Sceneling()->Position().z, stop - 10);
    // The hero goes ahead to the other station and waits there, because cars far from him are
    // switched off.
    hero->SetPosition({1023, 27.3f, 660});
    ASSERT_TRUE(StepUntil([&] { return doors->IsOpen(); }, 90));
    EXPECT_NEAR(doors->Sceneling()->Position().x, 1020, 1);
}

TEST_F(Mainland, TrainThrowsWhoeverIsOnTheTrackAndStopsForGoodWhenACarDies) {
    hero->SetPosition(Platform);
    StepSeconds(2);
    const auto train = FirstTrain();
    // 25 m ahead of the first car, on the track: the train has 5 s to reach him and knock him
    // down.
    hero->SetPosition(train->Cars()[0]->Sceneling()->PointToWorld({0, 0, 25}));
    EXPECT_TRUE(StepUntil([&] { return hero->RagdollHelper()->Ragdolled(); }, 5));
    const int cars = train->Cars().Count();
    hero->SetPosition({100, 60, 1400});
    // The car is killed only when the train is out of sight and its cars are inactive, so the loss
    // must be dealt with while nobody looks.
    ASSERT_TRUE(StepUntil([&] { return !train->Cars()[1]->Sceneling()->IsActive(); }, 3));
    train->Cars()[0]->Vehicle->Kill();
    StepSeconds(12);
    hero->SetPosition(Platform);
    EXPECT_TRUE(StepUntil([&] { return train->Cars()[0]->Sceneling()->IsActive(); }, 3)) << "it comes into view again";
    // One car fewer and a speed of exactly 0: the rest of the train stays and doesn't move on.
    EXPECT_EQ(train->Cars().Count(), cars - 1);
    EXPECT_EQ(train->Speed(), 0);

    const auto icon = train->FindInChildren<Zt::Map::MapIcon>();
    ASSERT_TRUE(icon) << "it stays on the map while a car is left";
    // The icon has to sit at the first car that is left.
    EXPECT_LT(Distance(icon->Sceneling()->Position(), train->Cars()[0]->Sceneling()->Position()), 1);
    // With the last wagon gone the icon must go dark too; until then it marked the stopped train.
    train->DestroyAllWagons();
    StepSeconds(1);
    EXPECT_FALSE(icon->IsActiveAndEnabled());
}

TEST_F(Mainland, AnAnimalSurvivesAFallOnTheQuayButDrownsInTheHarbour) {
    const Vector3 quay{650, 20.2f, 150};
    hero->SetPosition(quay + Vector3{0, 0, 8});
    const auto spawner = director->GetManager<App::FarmingAnimalsSpawner>();
    Ref<App::Animal> sheep;
    // Loading takes several frames, so the runlet has to be started and the sheep awaited. The
    // callback keeps it and puts it on the quay.
    spawner->StartRunlet(spawner->SpawnAnimal("Animal.Sheep", 0, quay, {},
                                              [&](const auto& animal) { (sheep = animal)->Spawn(quay, {}, true); }));
    ASSERT_TRUE(StepUntil([&] { return bool(sheep); }, 10));
    StepSeconds(0.5f);
    sheep->RagdollHelper->SetRagdolled(true);
    // Ten seconds is longer than the 1 s on the quay and the 4 s of the throw together, so it
    // stays limp until the end.
    sheep->FindComponent<App::RagdollInteractor>()->SetStandUpTimer(10);
    StepSeconds(1);
    ASSERT_FALSE(sheep->Health()->Dead());
    // Thrown upwards and towards lower z, over the edge of the quay into the water.
    sheep->RagdollHelper->SetRagdollVelocity({0, 10, -12});
    EXPECT_TRUE(StepUntil([&] { return sheep->Health()->Dead(); }, 4)) << sheep->RagdollHelper->pelvis->Position().y;
    // 18.6 at most, well below the quay's 20.2, so it died down in the harbour and not from
    // landing on the stones.
    EXPECT_LT(sheep->RagdollHelper->pelvis->Position().y, Sea + 1);
}

}
