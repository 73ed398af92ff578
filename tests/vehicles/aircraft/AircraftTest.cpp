/*
 * Flies helicopters, airplanes and a glider by simulated keys and mouse, and also covers a winged
 * hero, the helicopter that hunts him, the airplane spawner and air traffic. A flight test spawns
 * an aircraft, boards it through its handle trigger, steps time until a height or state is reached
 * and then checks how it flew and how the hero got off. Boarding comes before any flight key,
 * because the keys act through the pilot. Tests on AircraftAtRate run at three frame rates with
 * the same limits, so the flight may not depend on the length of a frame.
 */
#include "engine/physics/Collider.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/population/vehicles/AirplaneSpawner.h"
#include "world/vehicles/aircraft/AirplaneController.h"
#include "world/vehicles/aircraft/HelicopterAI.h"
#include "world/vehicles/aircraft/HelicopterAIManager.h"
#include "world/vehicles/aircraft/HelicopterManager.h"
#include "world/vehicles/aircraft/traffic/AirTrafficManager.h"
#include "world/vehicles/aircraft/traffic/AirplaneAIController.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

namespace {

// Shared helpers for flying: heights are measured from Origin, and headings are signed angles
// around zero.
struct Aircraft : VehicleGround {
    static constexpr Vector3 RunwayStart{-130, 0.05f, -170};

    // Puts the hero just above the ground at the handle and waits for the trigger to notice him
    // before F is pressed. A failed assertion leaves only this helper, not the test that called
    // it.
    void Board(const Vehicle& vehicle) {
        hero->SetPosition(vehicle->handleTrigger->Position() + Vector3::Up * 0.05f);
        StepSeconds(0.7f);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return bool(vehicle->driver); }, 1));
    }
    static float Height(const auto& object) { return object->Position().y - Origin.y; }
    // Lies between -180 and 180, so a heading of 350 reads as -10 and comparisons near north don't
    // jump.
    static float Yaw(const Vehicle& vehicle) { return engine::DeltaAngle(0, vehicle->Sceneling()->EulerAngles().y); }
    // Spreads the counts over half a second in proportion to the frame time, so their sum is the
    // same at every rate: 60 counts are 2 per frame at 60 frames per second and 12 per frame at
    // 10.
    static void MoveMouse(engine::Vector2 counts) {
        StepSeconds(0.5f, [&] { engine::Input::SimulateMouseMovement(counts * float(s_FrameTime / 0.5)); });
    }
    // Being out of the vehicle is not enough: he must reach the ground and then walk when asked,
    // which shows that his own controls are back.
    void ExpectOnFoot() {
        EXPECT_FALSE(hero->GetVehicle());
        EXPECT_TRUE(StepUntil([&] { return hero->IsGrounded(); }, 3));
        const Vector3 before = hero->Position();
        Press(KeyCode::S, 1.5f);
        EXPECT_GT(Distance(before, hero->Position()), 1);
    }
    int Hunters() const {
        engine::List<Ref<HelicopterAI>> found;
        director->GetManager<HelicopterAIManager>()->GetSpawnedHelicopters(found);
        return found.Count();
    }
};

// Holds the frame rate as a member, so it applies to the whole test body and not just to one
// block.
struct AircraftAtRate : Aircraft, testing::WithParamInterface<int> {
    FrameRate rate{GetParam()};
    static void Picture(const char* name) {
        // Only one rate takes pictures, or the three runs would write the same names.
        if (GetParam() == 60) Screenshot(name);
    }
};
INSTANTIATE_TEST_SUITE_P(FrameRates, AircraftAtRate, testing::Values(10, 60, 144));

TEST_F(Aircraft, PhysicsStepsSeeTheSameMouseMovementAtEveryFrameRate) {
    const auto helicopter = SpawnVehicle("Vehicle.Helicopter", {8, 0, 0});
    Board(helicopter);
    StepSeconds(4);
    std::optional<float> first;
    for (const int framesPerSecond : FrameRates) {
        const FrameRate rate(framesPerSecond);
        const float before = Yaw(helicopter);
        MoveMouse({60, 0});
        StepSeconds(3);
        const float turned = engine::DeltaAngle(before, Yaw(helicopter));
        EXPECT_GT(turned, 5);
        // The first rate sets the measure and is compared with itself. If it turned by 30 and the
        // next one turns by 32, the allowed gap is 3.2 and the next one passes.
        EXPECT_NEAR(turned, first.value_or(turned), turned * 0.1f) << framesPerSecond;
        first = first.value_or(turned);
    }
}

TEST_F(Aircraft, WingedHeroBeatsHisWayUpAndForward) {
    director->GetManager<PlayerSpawnerBase>()->SpawnPlayerAtIndex(1);
    StepSeconds(1);
    // A different hero has been spawned, so the reference of the fixture must be renewed before it
    // is used again.
    hero = director->Player();
    const auto wing = hero->Sceneling()->FindDeep("leftWing");
    ASSERT_TRUE(wing);
    const float folded = wing->LocalScale().x;
    float back = 0, ahead = 0; // degrees
    Press(KeyCode::X);
    Hold(KeyCode::Space);
    StepSeconds(1.5f, [&] {
        const float swept = engine::DeltaAngle(0, wing->LocalRotation().EulerAngles().y);
        // Both extremes start at 0 and move apart, so their difference is the full arc of the
        // wing: 40 back and -25 ahead make 65, which passes.
        back = std::max(back, swept);
        ahead = std::min(ahead, swept);
    });
    Hold(KeyCode::Space, false);
    Screenshot("wings");
    EXPECT_GT(back - ahead, 60) << "a beat";
    EXPECT_GT(wing->LocalScale().x, 3 * folded);
    EXPECT_GT(Height(hero), 3);
    Press(KeyCode::W, 1.5f);
    EXPECT_GT(hero->Position().z - Origin.z, 5);
}

// At a yaw of 90 it flies towards +x, which is why progress is read from x. The test goes through
// rising, cruising, climbing, diving and landing without a new spawn.
TEST_P(AircraftAtRate, HelicopterRisesFliesTurnsAndLands) {
    const auto helicopter = SpawnVehicle("Vehicle.Helicopter", {8, 0, 0}, 90);
    const auto manager = helicopter->helicopterManager;
    Picture("heli_parked");
    Board(helicopter);
    Press(KeyCode::F); // refused while it rises
    // The manager allows landing only after the climb to about 5, so this also marks the end of
    // the rise.
    ASSERT_TRUE(StepUntil([&] { return manager->CanLand(); }, 4));
    EXPECT_NEAR(Height(helicopter), 5, 0.3f);

    Hold(KeyCode::W);
    StepSeconds(3);
    Picture("heli_flying");
    EXPECT_GT(helicopter->Position().x - Origin.x, 35);
    EXPECT_NEAR(Height(helicopter), 5, 2);
    MoveMouse({60, 170});
    EXPECT_GT(Yaw(helicopter), 95);
    ASSERT_TRUE(StepUntil([&] { return Height(helicopter) > 32; }, 8));
    // Twice the earlier 170 the other way: it undoes the climb and points the nose about as far
    // below level.
    MoveMouse({0, -340});
    const float top = Height(helicopter);
    StepSeconds(2);
    Hold(KeyCode::W, false);
    EXPECT_LT(Height(helicopter), top - 5);

    // Height and speed are set anew, so the landing has to manage 20 within 4 seconds however the
    // flight before it ended.
    helicopter->SetPosition(Origin + Vector3{20, 20, 0});
    helicopter->ResetVelocity();
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return !helicopter->driver; }, 4));
    EXPECT_NEAR(Height(helicopter), 0, 0.2f);
    ExpectOnFoot();
    Picture("heli_landed");
}

TEST_F(Aircraft, TooHighToLandTheHelicopterKeepsItsPilotAndWithoutOneItLandsAlone) {
    const auto helicopter = SpawnVehicle("Vehicle.Helicopter", {0, 0, -20});
    helicopter->Rigidbody()->SetUsesGravity(true); // as a power that has lifted it leaves it
    Board(helicopter);
    ASSERT_TRUE(StepUntil([&] { return helicopter->helicopterManager->CanLand(); }, 4));
    // From 60 up the key must be refused: a second later the pilot is still in and the height has
    // hardly changed.
    helicopter->SetPosition(Origin + Vector3{0, 60, -20});
    StepFrames(2);
    Press(KeyCode::F);
    StepSeconds(1);
    EXPECT_TRUE(helicopter->driver);
    EXPECT_NEAR(Height(helicopter), 60, 1);
    // Throwing the pilot out skips that refusal. With nobody aboard the helicopter must come down
    // by itself, and it stops being active once it has landed.
    helicopter->KickOffCurrentDriver(true, false);
    ASSERT_TRUE(StepUntil([&] { return !helicopter->helicopterManager->active; }, 20));
    EXPECT_NEAR(Height(helicopter), 0, 0.5f);
}

TEST_F(Aircraft, APilotBesideAHouseDoesNotGetOutIntoItsWall) {
    for (const char* id : {"Vehicle.Helicopter", "Vehicle.PropellerPlane", "Vehicle.Glider"}) {
        SCOPED_TRACE(id);
        const auto aircraft = SpawnVehicle(id, {8, 0, 0});
        Board(aircraft);
        // Only the helicopter has this manager and must first rise. For the two others the
        // condition holds at once.
        ASSERT_TRUE(StepUntil([&] { return !aircraft->helicopterManager || aircraft->helicopterManager->CanLand(); }));
        const auto house = engine::Sceneling::Create("house");
        // Built only after boarding, or it would bar the way to the handle. The box is 2 wide and
        // its middle lies 0.5 to the -x side of the handle, so it covers x from -1.5 to 0.5 around
        // it and the usual way out ends in the wall.
        house->SetPosition(aircraft->handleTrigger->Position().Flat() + Vector3{-0.5f, Origin.y, 0});
        house->AddComponent<engine::BoxCollider>()->SetSize({2, 20, 20});
        Press(KeyCode::F);
        // The limit is long because the helicopter has to land before its pilot gets out.
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 12));
        // The wall ends 1 from the middle of the house, so 1.2 leaves him 0.2 clear of it on the
        // open side.
        EXPECT_GT(hero->Position().x, house->Position().x + 1.2f);
        ExpectOnFoot();
        house->Destroy();
        aircraft->Despawn();
    }
}

TEST_F(Aircraft, HelicopterShootsOnlyWithItsPilot) {
    const auto helicopter = SpawnVehicle("Vehicle.Helicopter", {0, 0, -20});
    // Set broadside, 34 ahead of the helicopter, to give both weapons a wide target.
    const auto car = SpawnVehicle("Vehicle.Bus", {0, 0, 14}, 90);
    Board(helicopter);
    StepSeconds(3);
    LookAt(car->Position() + Vector3::Up);
    float before = car->health->GetCurrentHealthNumeric();
    for (const KeyCode button : {KeyCode::MouseLeft, KeyCode::MouseRight}) {
        Hold(button);
        StepSeconds(0.35f);
        Screenshot(button == KeyCode::MouseLeft ? "heli_gun" : "heli_rockets");
        Hold(button, false);
        StepSeconds(1.5f);
        // The exchange returns the former health and stores the present one, so each weapon must
        // do damage of its own: after 1000 and 900 for the gun, the rockets have to bring it below
        // 900.
        EXPECT_LT(car->health->GetCurrentHealthNumeric(),
                  std::exchange(before, car->health->GetCurrentHealthNumeric()));
    }
    // Its own rockets and bullets may not hurt it.
    EXPECT_EQ(helicopter->health->GetCurrentHealth(), 1);
    helicopter->KickOffCurrentDriver(true, false);
    EXPECT_TRUE(StepUntil([&] { return !helicopter->helicopterManager->active; }, 4));
}

TEST_F(Aircraft, WreckedHelicopterKillsItsPilotAndIsWholeInItsNextLife) {
    const auto helicopter = SpawnVehicle("Vehicle.Helicopter", {8, 0, 0});
    Board(helicopter);
    StepSeconds(3);
    helicopter->Kill();
    ASSERT_TRUE(StepUntil([&] { return hero->Health()->Dead(); }, 2)); // on impact, before the delay is over
    StepSeconds(0.3f);
    Screenshot("heli_wreck");
    helicopter->Despawn();
    // The same object is moved, activated and spawned again, in that order, so that its new life
    // begins at a clear place.
    helicopter->Sceneling()->SetPose(Origin + Vector3{20, 0, 0}, {});
    helicopter->SetActive(true);
    helicopter->Spawn();
    StepSeconds(1);
    // The wreck may leave nothing behind: handle and body parts are shown again, gravity is off
    // and the rotor control is idle until somebody boards.
    EXPECT_TRUE(helicopter->handleTrigger->IsActive() && helicopter->Sceneling()->FindChild("tilt")->IsActive());
    EXPECT_FALSE(helicopter->Rigidbody()->UsesGravity() || helicopter->helicopterManager->active);
}

TEST_F(Aircraft, AttackHelicopterComesAtThreeStarsShootsAndCanBeShotDown) {
    const auto crime = director->GetManager<CrimeManager>();
    director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false); // no police on the ground
    // Above the threshold with index 1 but not enough for index 2, so nothing may come in the time
    // that is stepped.
    crime->SetCrime(1.3f * crime->Threshold(1));
    StepSeconds(2.5f);
    EXPECT_EQ(Hunters(), 0);
    crime->SetCrime(1.2f * crime->Threshold(2));
    ASSERT_TRUE(StepUntil([&] { return Hunters() == 1; }, 2));
    const auto hunter = engine::Scenes::Find<HelicopterAI>();
    // The level is renewed on each check while waiting, and the same call then reports whether a
    // shot has hit.
    const auto isShot = [&] {
        crime->SetCrime(1.2f * crime->Threshold(2)); // or it would leave
        return hero->Health()->WasShot;
    };
    EXPECT_TRUE(StepUntil(isShot, 45)); // it only fires ahead: up to two laps
    LookAt(hunter->Position());
    Screenshot("hunter");
    hunter->Health()->Kill({}, DamageTypes::Shot, 0);
    // A hunter that was shot down stays on the list of the manager for a while, hence more than 5
    // seconds.
    EXPECT_TRUE(StepUntil([&] { return Hunters() == 0; }, 5.5f));

    crime->SetCrime(0);
    StepSeconds(1.5f);
    crime->SetCrime(1.2f * crime->Threshold(2));
    ASSERT_TRUE(StepUntil([&] { return Hunters() == 1; }, 2));
    crime->SetCrime(0);
    // The scene itself is searched here, so the hunter has to be gone from the world and not
    // merely from the list of the manager.
    EXPECT_TRUE(StepUntil([&] { return !engine::Scenes::Find<HelicopterAI>(); }, 2));
}

TEST_P(AircraftAtRate, AirplaneTakesOffTurnsLevelsAndDropsItsPilot) {
    for (const char* id : {"Vehicle.PropellerPlane", "Vehicle.ParkedJet"}) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(id, RunwayStart);
        const auto plane = vehicle->FindComponent<AirplaneController>();
        Board(vehicle);
        // Without throttle it must stand on its wheels and not creep, before any key is held.
        StepSeconds(1);
        EXPECT_TRUE(plane->IsOnWheels());
        EXPECT_LT(Speed(vehicle), 0.05f);
        Picture((std::string(id) + "_ground").c_str());
        Hold(KeyCode::W);
        ASSERT_TRUE(StepUntil([&] { return Height(plane) > 1; }, 9));
        // A short pull on the nose is enough; the climb to 30 then goes on with the throttle
        // alone.
        Press(KeyCode::Down, 0.6f);
        ASSERT_TRUE(StepUntil([&] { return Height(plane) > 30; }, 8));
        Press(KeyCode::Right, 0.6f);
        Picture((std::string(id) + "_bank").c_str());
        // Hands off the stick for 4 seconds: the roll must return to zero by itself, while the
        // heading it has gained remains.
        StepSeconds(4);
        Hold(KeyCode::W, false);
        EXPECT_GT(Yaw(vehicle), 15);
        EXPECT_NEAR(plane->RollAngle, 0, 0.1f);
        EXPECT_GT(Height(plane), 25);
        EXPECT_GT(vehicle->health->GetCurrentHealth(), 0.9f) << "at most a few shots at a stolen jet";

        // In the air the key lets him go at once. He starts at least 3 below the plane, clear of
        // its body, and the throttle is cut.
        Press(KeyCode::F);
        EXPECT_FALSE(hero->GetVehicle());
        EXPECT_LT(Height(hero), Height(plane) - 3);
        EXPECT_EQ(plane->Throttle(), 0);
        vehicle->Despawn();
        // He is still falling, so his speed is cleared before he is moved to the start for the
        // next plane.
        hero->Rigidbody()->SetVelocity({});
        hero->SetPosition(Origin);
        StepSeconds(4); // he lands
    }
    EXPECT_GE(director->GetManager<CrimeManager>()->StarCount(), 2); // the jet is stolen, and may hit a police car
}

TEST_F(Aircraft, AirplaneLandsUnhurtButCrashesIntoAHouse) {
    const auto vehicle = SpawnVehicle("Vehicle.PropellerPlane", RunwayStart);
    const auto plane = vehicle->FindComponent<AirplaneController>();
    Board(vehicle);
    Hold(KeyCode::W);
    ASSERT_TRUE(StepUntil([&] { return Height(plane) > 2; }, 10));
    Hold(KeyCode::W, false);
    Hold(KeyCode::S);
    // The same key slows it in the air and brakes it on the ground, so this one wait covers
    // descent, touchdown and rollout.
    ASSERT_TRUE(StepUntil([&] { return plane->ForwardSpeed() < 1; }, 15));
    Hold(KeyCode::S, false);
    EXPECT_TRUE(plane->IsOnWheels());
    EXPECT_EQ(vehicle->health->GetCurrentHealth(), 1);

    vehicle->Sceneling()->SetPose(Origin + Vector3{0, 6, 20}, {});
    // Set after the pose, at a height of 6 and with 40 straight ahead, to make a hard hit that
    // costs about half the health but leaves the plane in one piece.
    vehicle->Rigidbody()->SetVelocity({0, 0, 40});
    StepSeconds(1);
    EXPECT_NEAR(vehicle->health->GetCurrentHealth(), 0.45f, 0.1f);
    // The reset key takes the plane back to where it was spawned, pilot included, so he is still
    // aboard when it is destroyed.
    Press(KeyCode::R);
    EXPECT_LT(Distance(plane->Position(), Origin + RunwayStart), 0.5f);
    vehicle->Kill();
    EXPECT_TRUE(StepUntil([&] { return hero->Health()->Dead(); }, 1));
}

TEST_F(Aircraft, SpawnerUsesFreeStandsAndTheBordersBringTheAirplaneBack) {
    const auto spawner = director->GetManager<AirplaneSpawner>();
    const BoxSettings& bounds = spawner->Settings()[0]->bounds;
    const auto first = spawner->FindSpawnPoistion(bounds);
    spawner->SpawnVehicle("Vehicle.Jet", false);
    EXPECT_TRUE(spawner->IsSpawned("Vehicle.Jet"));
    // The jet now stands on the first free place, so the same search has to return another.
    EXPECT_NE(spawner->FindSpawnPoistion(bounds), first);

    spawner->SpawnVehicleInAir("Vehicle.PropellerPlane");
    ASSERT_TRUE(StepUntil([&] { return bool(hero->GetVehicle()); }, 1));
    const auto vehicle = hero->GetVehicle();
    StepSeconds(10);
    EXPECT_GT(Height(vehicle), 80); // it has caught itself

    spawner->Respawn("Vehicle.PropellerPlane", false, 300);
    // Read right after the respawn: this is the stand to which the border must bring the plane
    // back.
    const Vector3 stand = vehicle->Position();
    EXPECT_NEAR(Height(vehicle), 0, 0.2f);
    vehicle->SetPosition(Origin + Vector3{0, 250, 700});
    StepSeconds(2);
    Screenshot("border");
    // The menu is opened and closed while the warning is up; the warning has to survive both.
    for (int menu = 0; menu < 2; ++menu) {
        Press(KeyCode::Escape);
        StepFrames(10);
    }
    EXPECT_TRUE(engine::Scenes::FindByName("warning")) << "after a menu, too";
    // Brackets the moment of return: after these 7 seconds the plane is still far out, and one
    // second later it is on its stand.
    StepSeconds(7);
    EXPECT_GT(Distance(vehicle->Position(), stand), 500);
    StepSeconds(1);
    EXPECT_LT(Distance(vehicle->Position(), stand), 1);
}

TEST_F(Aircraft, AirTrafficFliesEveryRouteAndEndsOutsideItsBox) {
    const auto manager = director->GetManager<AirTrafficManager>();
    // A route may take up to 60 seconds; at this rate that is at most 600 frames.
    const FrameRate rate(10);
    engine::List<Ref<AirTraffic>> routes;
    manager->Sceneling()->FindAllInChildren(routes);
    for (const auto& route : routes) {
        SCOPED_TRACE(route->Sceneling()->Name());
        const auto airplane =
            Place("Assets/vehicles/air/commuter.blueprint.json", {})->FindComponent<AirplaneAIController>();
        // The callback destroys the airplane when its flight is over, which empties the reference
        // that is checked after the route.
        airplane->Initialize([](const auto& one) { one->Sceneling()->Destroy(); });
        route->Run(airplane);
        EXPECT_FALSE(route->IsReady());
        ASSERT_TRUE(StepUntil([&] { return !route->IsRunning; }, 60));
        StepFrames(2);
        EXPECT_EQ(bool(airplane), route->Sceneling()->Name() == "landing"); // that one stands within sight
        // Leaves the route stopped before the next one runs.
        route->Stop(true);
    }

    // From here on the manager starts a flight by itself, with the hero near enough. Once he moves
    // away, both the airplane and the active route must end.
    hero->SetPosition(Origin + Vector3{-110, 0, -40});
    ASSERT_TRUE(StepUntil([&] { return manager->ActiveTraffic() && manager->ActiveTraffic()->Airplane(); }, 61));
    const auto airplane = manager->ActiveTraffic()->Airplane();
    hero->SetPosition(Origin);
    StepFrames(2);
    EXPECT_FALSE(airplane || manager->ActiveTraffic());
}

TEST_P(AircraftAtRate, GliderFollowsTheCameraPassesHitsOnAndSettles) {
    // One glider is left as it was delivered and the other starts in the air with gravity on; both
    // must come to float at the same height.
    const auto delivered = SpawnVehicle("Vehicle.Glider", {-15, 0, 0});
    const auto glider = SpawnVehicle("Vehicle.Glider", {5, 4, 0});
    glider->Rigidbody()->SetUsesGravity(true); // as a power that has lifted it leaves it
    StepSeconds(2.5f);
    EXPECT_NEAR(Height(glider), 0.45f, 0.25f);
    EXPECT_NEAR(Height(delivered), 0.45f, 0.25f) << "it sinks into the ground";
    // Without a rider the hit harms nobody. With one aboard the same hit goes to him, and the
    // glider itself stays whole both times.
    glider->health->ApplyDamage(10, DamageTypes::Shot, {}, {}, 0);
    EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
    Board(glider);
    glider->health->ApplyDamage(10, DamageTypes::Shot, {}, {}, 0);
    EXPECT_LT(hero->Health()->GetCurrentHealth(), 1);
    EXPECT_EQ(glider->health->GetCurrentHealth(), 1);

    {
        const FrameRate steps(50); // a corner may press it down harder than the ground resists
        for (int i = 0; i < 20; ++i) {
            // Twenty pushes of 0.3 add up to 6, so the glider ends near the ground only if its
            // lift makes up for each push before the next.
            glider->Sceneling()->SetPosition(glider->Position() + Vector3::Down * 0.3f);
            StepFrames(1);
        }
        EXPECT_GT(Height(glider), -0.2f);
    }

    // The mouse turns the camera towards +x and slightly up. The glider follows that view, so x
    // and height are what must grow.
    MoveMouse({200, 40});
    Hold(KeyCode::W);
    StepSeconds(2);
    Picture("glider");
    EXPECT_TRUE(hero->IsSittingInAnyVehicle()) << "he leans forward";
    Hold(KeyCode::W, false);
    EXPECT_GT(glider->Position().x - Origin.x, 15);
    EXPECT_GT(Height(glider), 2);
    StepSeconds(1);
    Press(KeyCode::F);
    ExpectOnFoot();
}

}
