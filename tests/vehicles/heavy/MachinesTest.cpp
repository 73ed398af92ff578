/*
 * Puts tanks, mechs, walkers and other crewed vehicles through combat and boarding: who takes
 * damage in them, what they crush, how their weapons and sounds start and stop, and how the army's
 * own ones behave. Tests that loop over several vehicles share one hero and one ground, so a round
 * ends by removing the vehicle and often by putting him back at the origin. Cases that depend on
 * timing run at several frame rates. Positions given to the spawn helpers are offsets from the
 * origin, while positions read back are in world space.
 */
#include "Heavy.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/navigation/NavAgent.h"
#include "engine/scene/Blueprint.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/sound/AudioSourcePauseManager.h"
#include "support/Devices.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/crime/CrimeManager.h"
#include "world/player/camera/CameraManager.h"
#include "world/population/vehicles/AIVehicleSpawners.h"
#include "world/vehicles/heavy/Mech.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/mounted/WeaponController.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Vector3;

namespace {

using Machines = HeavyGround;

TEST_F(Machines, FistsReachWhomNobodyCanPullOut) {
    // The flag says who takes the blows: the hull if the driver sits inside, the driver himself if
    // he sits in the open.
    for (const auto& [name, isInside] :
         {std::pair{"Horse", false}, {"JetMech", true}, {"Robot", true}, {"TRex", true}, {"Glider", false}}) {
        SCOPED_TRACE(name);
        const auto vehicle = Board(name);
        vehicle->health->IsBlockingDamage(10000); // that is the end of a mech's shield
        const auto officer = SpawnPerson({0, 0, 0}, 0, "Police.Officer").Cast<EnemyAgent>();
        officer->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        EXPECT_TRUE(StepUntil([&] { return (isInside ? Life(vehicle) : Life(hero)) < 0.995f; }, 12));
        StepSeconds(0.5f);
        // One of the two has just been hurt; the other must still be at exactly full life.
        EXPECT_EQ(isInside ? Life(hero) : Life(vehicle), 1) << "the other";
        EXPECT_EQ(hero->GetVehicle(), vehicle);
        EXPECT_TRUE(hero->GetActiveVehicleDriver()) << "he keeps his seat";
        // The officer goes first, or he would go on beating the hero while the check on foot runs.
        officer->Despawn();
        Press(KeyCode::F);
        ExpectOnFoot();
        vehicle->Despawn();
        // On the horse and the glider he was the one hurt, and the next round needs him at full
        // life for its own comparison.
        hero->Health()->HealToMaximum();
        hero->SetPosition(Origin);
    }
}

TEST_F(Machines, TankPivotsCrushesAndShootsWhereTheCrosshairIs) {
    const auto tank = Board("Tank");
    EXPECT_TRUE(Shows(PanelType::Tank));
    const auto engineSound = tank->Sceneling()->FindDeep("engine")->FindComponent<engine::AudioSource>();
    // Driving and turning on the spot must both raise the engine's pitch. The second of rest lets
    // it fall again, so that the next idle value is a true one.
    for (const KeyCode key : {KeyCode::W, KeyCode::D}) {
        const float idle = engineSound->Pitch();
        Press(key, 0.7f);
        EXPECT_GT(engineSound->Pitch(), idle + 0.5f);
        StepSeconds(1);
    }
    // The pose is reset before each part, so that what the tank did earlier does not shift its
    // heading or its distances.
    tank->Sceneling()->SetPose(Origin + Vector3{0, 0, 6}, {});
    Press(KeyCode::D, 1.5f);
    EXPECT_NEAR(Yaw(tank), 75, 40);
    tank->Sceneling()->SetPose(Origin + Vector3{0, 0, 6}, {});
    // The speed is given from outside, with no key held: after 0.5 s more than 3 of the 5 must
    // remain, and 4 s later next to nothing.
    tank->Rigidbody()->SetVelocity(Vector3::Forward * 5);
    StepSeconds(0.5f);
    EXPECT_GT(Speed(tank), 3) << "it coasts";
    StepSeconds(4);
    EXPECT_LT(Speed(tank), 0.1f);
    tank->Sceneling()->SetPose(Origin + Vector3{0, 0, 6}, {});
    StepSeconds(1);

    // Seen from the tank, the car is about 52 degrees to the left of the hull's heading, so a gun
    // that merely pointed ahead would miss.
    const auto target = SpawnVehicle("Vehicle.Car", {-18, 0, 20});
    LookAt(target->Position() + Vector3::Up * 0.7f);
    StepSeconds(1);
    Press(KeyCode::MouseLeft, 0.3f);
    // Kept so that the shell is judged by itself: it must take more than 0.2 on top of what the
    // burst took.
    const float afterBurst = Life(target);
    EXPECT_LT(afterBurst, 1);
    Press(KeyCode::MouseRight, 0.1f);
    Screenshot("tank");
    EXPECT_TRUE(tank->Sceneling()->FindDeep("shellMuzzle")->FindInChildren<engine::Particles>()) << "fire and smoke";
    EXPECT_TRUE(StepUntil([&] { return Life(target) < afterBurst - 0.2f; }, 1));
    EXPECT_EQ(Life(tank), 1);

    // From z 6 the tank meets the person at 11 first and then the car at 22, which stands across
    // its way. The kind of death tells being run over from being shot.
    const auto victim = SpawnPerson({0, 0, 11});
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 22}, 90);
    Press(KeyCode::W, 3.5f);
    EXPECT_EQ(victim->Health()->DeathDamageType, DamageTypes::TankSquash);
    EXPECT_TRUE(car->health->IsSquashed);
}

TEST_F(Machines, TheirOwnBlastsDoNotReachThemThroughTheirDoors) {
    for (const char* name : {"Tank", "JetMech"}) {
        SCOPED_TRACE(name);
        const auto machine = Board(name);
        machine->health->IsBlockingDamage(10000); // that is the end of a mech's shield
        // As long as he stays there, the blast reaches the doors, but not the hull.
        const auto victim = SpawnPerson({10, 0, 6});
        victim->FindComponent<IParalyzable>()->Paralyze(10);
        LookAt(victim->Position() + Vector3::Up);
        Press(KeyCode::MouseRight, 0.3f);
        // His loss of life proves that the blast went off; without it, an unhurt machine would
        // mean nothing.
        EXPECT_TRUE(StepUntil([&] { return Life(victim) < 1; }, 1));
        EXPECT_EQ(Life(machine), 1);
        machine->KickOffCurrentDriver(true, false);
        machine->Despawn();
        StepSeconds(3);
    }
}

TEST_F(Machines, TheGunThatHeFiresOnTheWayInFallsSilent) {
    for (const char* name : {"TRex", "Robot", "Speedboat"}) {
        SCOPED_TRACE(name);
        const auto vehicle = SpawnVehicle(std::string("Vehicle.") + name, {0, 0.1f, 6});
        hero->WeaponInventory()->SwitchWeapon(
            SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(GunType::Uzi));
        hero->SetPosition(vehicle->handleTrigger->Position() + Vector3::Up * 0.05f);
        ASSERT_TRUE(StepUntil([&] { return hero->ShotController()->Running(); }, 3));
        StepSeconds(1);
        // The trigger stays held from here through the boarding. The gun he carries must therefore
        // stop because he got in, not because the button was let go.
        Hold(KeyCode::MouseLeft);
        StepSeconds(0.3f);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return bool(vehicle->driver); }, 4));
        StepSeconds(0.5f);
        EXPECT_FALSE(hero->ShotController()->Running());
        Hold(KeyCode::MouseLeft, false);
        hero->GetDriver(vehicle)->ResetStates();
        vehicle->Despawn();
        hero->SetPosition(Origin);
    }
}

TEST_F(Machines, WhoRanIntoASeatStandsStillWhenHeGetsOut) {
    for (const char* name : {"Helicopter", "RaceKart"}) { // one walks to no door
        const auto vehicle = SpawnVehicle(std::string("Vehicle.") + name, {0, 0.1f, 6});
        StepSeconds(0.5f);
        // He starts 1.5 short of the trigger and runs at it, so F comes in the middle of a run. W
        // is let go right after, before he is seated.
        hero->SetPosition(vehicle->handleTrigger->Position() + Vector3{0, 0.05f, -1.5f});
        Hold(KeyCode::W);
        StepSeconds(0.4f);
        Press(KeyCode::F);
        Hold(KeyCode::W, false);
        ASSERT_TRUE(StepUntil([&] { return bool(vehicle->driver); }, 3)) << name;
        StepSeconds(2);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 6)) << name;
        // A value left over from the run would have him striding on the spot after he gets out.
        EXPECT_LT(hero->Animator()->Float("Forward"), 0.1f) << name;
        vehicle->Despawn();
        hero->SetPosition(Origin);
    }
}

struct TankAtRate : HeavyGround, testing::WithParamInterface<int> {
    FrameRate rate{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(FrameRates, TankAtRate, testing::ValuesIn(FrameRates));

TEST_P(TankAtRate, AButtonHeldOnTheWayInFiresOnceItIsPressedAgain) {
    for (const auto& [name, key] : {std::pair{"Tank", KeyCode::MouseRight}, // he aimed, sprinted or threw a grenade
                                    {"Tank", Pad::LB},
                                    {"Tank", Pad::RB},
                                    {"Robot", KeyCode::MouseRight}}) {
        SCOPED_TRACE(testing::Message() << name << " " << int(key));
        const auto vehicle = SpawnVehicle(std::string("Vehicle.") + name, {0, 0.1f, 6});
        StepSeconds(0.5f);
        int shots = 0;
        engine::List<engine::Ref<IWeapon>> guns;
        vehicle->Sceneling()->FindAllInChildren(guns, true);
        // The guns found on the vehicle report to one counter, so it makes no difference which of
        // them the key fires.
        for (const auto& gun : guns) gun->RegisterOnShot([&] { ++shots; });
        hero->SetPosition(vehicle->handleTrigger->Position() + Vector3{0, 0.05f, -0.2f});
        hero->Sceneling()->SetRotation({});
        StepSeconds(0.5f);
        // The button goes down before F and stays down for the 3 s after he is seated, during
        // which not a single shot may fall.
        Hold(key);
        StepFrames(2);
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return bool(vehicle->driver); }, 4));
        StepSeconds(3);
        EXPECT_EQ(shots, 0);
        // The two frames of release are needed for the next Hold to count as a new press, which
        // then has to fire within half a second.
        Hold(key, false);
        StepFrames(2);
        Hold(key);
        EXPECT_TRUE(StepUntil([&] { return shots > 0; }, 0.5f));
        Hold(key, false);
        Press(KeyCode::F);
        ExpectOnFoot();
        vehicle->Despawn();
        hero->SetPosition(Origin);
    }
}

TEST_P(TankAtRate, StandingKillsNobodyWhoStepsUpToIt) {
    Board("Tank");
    // The tank stands at z 6, so one officer starts 3 in front of it and the other 11 behind.
    for (const float z : {9.0f, -5.0f}) { // from further away an officer shoots
        const auto officer = SpawnPerson({0, 0, z}, 0, "Police.Officer").Cast<EnemyAgent>();
        officer->TargetsManager()->SetAggression(hero, AggressionType::MeleeAttack, 100);
        EXPECT_TRUE(StepUntil([&] { return Distance(officer->Position(), hero->Position()) < 4.5f; }, 20));
        // Five seconds right beside a tank that is not driven: mere contact with it must not kill.
        StepSeconds(5);
        EXPECT_TRUE(officer->IsAlive()) << z;
        officer->Despawn();
    }
}

TEST_P(TankAtRate, ParkedCrushesNobodyWhoRamsIt) {
    const auto tank = SpawnVehicle("Vehicle.Tank", {0, 0.1f, 20});
    const auto car = Board("Car");
    const Vector3 before = tank->Position();
    // At 32 the car crosses the gap of 14 in under half a second. That the tank has been shifted
    // proves the collision, and a tank moved in this way must not count as one that rolls over the
    // car.
    car->Rigidbody()->SetVelocity(Vector3::Forward * 32);
    StepSeconds(1);
    EXPECT_GT(Distance(tank->Position(), before), 0.5f) << "it is pushed";
    EXPECT_FALSE(car->health->IsSquashed);
    EXPECT_FALSE(hero->Health()->Dead());
}

TEST_P(TankAtRate, CrushesACarThatTouchesItOnlyOnceItRolls) {
    // Four combinations: full and low quality car, in front of the tank and behind it.
    for (const bool isLowQuality : {false, true})
        for (const float side : {1.0f, -1.0f}) {
            SCOPED_TRACE(testing::Message() << isLowQuality << side);
            const auto tank = Board("Tank", {0, 0.1f, 0});
            // The car is turned so that its nose points at the tank from either side.
            const auto car = SpawnVehicle("Vehicle.Car", {0, 0.1f, side * 6.5f}, side > 0 ? 180 : 0, isLowQuality);
            const auto driver = SpawnPerson({4, 0, side * 6.5f});
            Seat(driver, car);
            const float height = car->Sceneling()->LocalScale().y;
            // The speed is set anew in every step, because the car would otherwise come to a halt
            // by itself. In 2 s it could cover 3 of the 6.5 units, so it ends up pressed against
            // the tank.
            StepSeconds(2, [&] { car->Rigidbody()->SetVelocity(Vector3::Forward * (-1.5f * side)); });
            EXPECT_LT(std::abs(car->Position().z - tank->Position().z), 5.3f) << "they touch";
            EXPECT_FALSE(driver->Health()->Dead());
            EXPECT_FALSE(car->health->IsSquashed);
            // W or S, so that the tank rolls towards the side on which the car stands.
            Press(side > 0 ? KeyCode::W : KeyCode::S, 3);
            EXPECT_TRUE(driver->Health()->Dead());
            EXPECT_TRUE(car->health->IsSquashed);
            // The low quality car shows the crushing by a flattened scale, which Repair must put
            // back to exactly the old height.
            if (isLowQuality) EXPECT_LT(car->Sceneling()->LocalScale().y, 0.6f * height);
            Screenshot("crushed");
            car->Repair();
            EXPECT_EQ(car->Sceneling()->LocalScale().y, height);
            Press(KeyCode::F);
            ExpectOnFoot();
            for (const auto& vehicle : {tank, car}) vehicle->Despawn();
            hero->SetPosition(Origin);
            StepSeconds(1);
        }
}

TEST_P(TankAtRate, OfTheArmyCrushesACarOnItsWay) {
    Vehicle tank;
    // The tank arrives through a callback that writes to the local variable, perhaps some frames
    // later, hence the wait before its first use.
    director->GetManager<CrimeManager>()->SpawnAIVehicle("Vehicle.ArmyTank", [&](const Vehicle& made) { tank = made; });
    ASSERT_TRUE(StepUntil([&] { return bool(tank); }, 2));
    hero->SetPosition(Origin + Vector3{0, 0.1f, -45}); // out of its range
    const auto agent = tank->FindComponent<engine::NavAgent>();
    ASSERT_TRUE(StepUntil([&] { return agent->Velocity().Length() > 3; }, 15));
    // Placed 7 ahead on the tank's present course. The wait for a speed above 3 ensures that there
    // is a direction to normalise, and the origin is subtracted because SpawnVehicle adds it.
    const auto car = SpawnVehicle("Vehicle.Car", tank->Position() - Origin + agent->Velocity().Unit() * 7, 90);
    EXPECT_TRUE(StepUntil([&] { return car->health->IsSquashed; }, 15));
}

TEST_F(Machines, NeitherHedgesNorHayStopThem) {
    for (const auto& [name, piece] : {std::pair{"Tank", "Hedge"}, {"Car", "Hedge"}, {"Tank", "Bale"}}) {
        const auto vehicle = Board(name);
        engine::Assets::Load<engine::Blueprint>(std::string("Assets/city/") + piece + ".blueprint.json")
            ->Instantiate(Origin + Vector3{0, 0, 16}, {});
        Hold(KeyCode::W);
        EXPECT_TRUE(StepUntil([&] { return vehicle->Position().z > Origin.z + 24; }, 6)) << name << ", " << piece;
        Hold(KeyCode::W, false);
        // Braked first, so that he does not get off a vehicle at full speed.
        Press(KeyCode::S, 2);
        Press(KeyCode::F);
        ExpectOnFoot();
        vehicle->Despawn();
    }
}

TEST_F(Machines, AcidBurnsAndWaterKnocksDown) {
    for (const bool isAcid : {true, false}) {
        const float x = isAcid ? 10 : -10;
        const auto tank = Board(isAcid ? "AcidTank" : "WaterCannon", {x, 0.1f, 0});
        // Recognised by the clip's name, since the vehicle may have other sources playing at the
        // same time.
        const auto isHeard = [&] {
            engine::List<engine::Ref<engine::AudioSource>> sources;
            tank->Sceneling()->FindAllInChildren(sources);
            return std::ranges::any_of(sources, [](const auto& source) {
                return source->IsPlaying() && source->Clip() && source->Clip()->Name() == "water_jet_loop";
            });
        };
        const auto victim = SpawnPerson({x + 0.4f, 0, 9});
        Hold(KeyCode::MouseLeft);
        // Aims again on every call, as the victim may move while the jet is on him. Acid is
        // recognised by the burning, water by the loss of life.
        const auto isHit = [&] {
            LookAt(victim->Position() + Vector3::Up);
            return isAcid ? victim->FindComponent<HumanFireManager>()->IsBurningByAcid() : Life(victim) < 1;
        };
        EXPECT_TRUE(StepUntil(isHit, 2)) << isAcid;
        StepSeconds(0.5f);
        Screenshot(isAcid ? "acid_tank" : "water_cannon");
        EXPECT_TRUE(isHeard()) << isAcid;
        AudioSourcePauseManager pauses;
        pauses.SetPauseByView(false); // a screen below which the game goes on
        // The button is released while the sounds are paused. When they resume, the loop of the
        // jet must not come back with them, even though it was playing when the pause began.
        Hold(KeyCode::MouseLeft, false);
        StepSeconds(0.1f);
        pauses.SetPauseByView(true);
        StepSeconds(0.1f);
        EXPECT_FALSE(isHeard()) << isAcid;
        Press(KeyCode::F);
        ExpectOnFoot();
    }
}

TEST_F(Machines, ExplodingTankThrowsItsTowerAndKillsItsDriver) {
    const auto tank = Board("Tank");
    tank->Kill();
    // The wreck camera has to start and then end by itself; the driver's death and its screen are
    // looked at after that.
    ASSERT_TRUE(StepUntil([&] { return director->CameraManager()->RunningWreckCamera(); }, 1));
    StepSeconds(0.5f);
    Screenshot("tank_wreck");
    EXPECT_FALSE(tank->tankManager->Active);
    EXPECT_NEAR(hero->Sceneling()->LocalScale().y, 1, 0.001f);
    EXPECT_TRUE(StepUntil([&] { return !director->CameraManager()->RunningWreckCamera(); }, 1));
    EXPECT_TRUE(hero->Health()->Dead());
    EXPECT_TRUE(StepUntil([&] { return Shows(PanelType::Dead); }, 5)) << "or the tank's screen would stay";
}

struct MechAtRate : HeavyGround, testing::WithParamInterface<int> {
    FrameRate rate{GetParam()};
};
// Two rates far apart: steps of 0.1 s and of about 7 ms.
INSTANTIATE_TEST_SUITE_P(FrameRates, MechAtRate, testing::Values(10, 144));

TEST_P(MechAtRate, JetpackHoversClimbsAndLandsWithAShockWave) {
    const auto mech = Board("JetMech");
    const auto controller = mech->FindComponent<MechController>();
    Press(KeyCode::Q);
    ASSERT_TRUE(StepUntil([&] { return controller->IsFlying(); }, 2));
    StepSeconds(1.5f);
    // The hover settles near 6; one second of Space then adds about 8.5, and the mech has to hold
    // that height too.
    EXPECT_NEAR(Height(mech), 6, 0.6f);
    Press(KeyCode::Space, 1);
    StepSeconds(2);
    EXPECT_NEAR(Height(mech), 14.5f, 1.5f);
    // Spawned when the mech is already in the air, so what hurts him can only come from the way
    // down. He stands 4 to the side, out from under it.
    const auto bystander = SpawnPerson({4, 0, 6});
    Press(KeyCode::LeftControl, 3);
    // Nobody presses Q again: touching the ground has to end the flight, and with it the drag that
    // belongs to it.
    EXPECT_FALSE(controller->IsTechnologyActive());
    EXPECT_LT(Life(bystander), 1);
    EXPECT_EQ(mech->Rigidbody()->Drag(), 0);
    EXPECT_EQ(Life(mech), 1);
    EXPECT_EQ(Life(hero), 1);
}

TEST_F(Machines, MechSwitchesWeaponsAndRollsWithoutItsShield) {
    const auto mech = Board("RollerMech");
    EXPECT_TRUE(Shows(PanelType::Mech));
    const auto target = SpawnVehicle("Vehicle.Bus", {12, 0, 26}); // the gun scatters, and tyres take hits of their own
    LookAt(target->Position() + Vector3::Up * 1.5f);
    StepSeconds(0.5f);
    Press(KeyCode::MouseLeft, 0.3f);
    Screenshot("mech");
    // Taken before the grenade, so that the damage of the two weapons can be told apart.
    const float afterShot = Life(target);
    EXPECT_LT(afterShot, 1);
    Press(KeyCode::Digit1);
    EXPECT_EQ(mech->FindInChildren<WeaponController>()->CurrentWeapon, 1);
    LookAt(target->Position() + Vector3::Up * 2.5f); // grenades fall
    Press(KeyCode::MouseLeft, 0.1f);
    // The grenade may destroy the bus altogether. The empty reference is tested first, because
    // there would be no life left to read.
    EXPECT_TRUE(StepUntil([&] { return !target || Life(target) < afterShot - 0.2f; }, 2));
    // The same key goes back to the first weapon, so with two of them it works as a toggle.
    Press(KeyCode::Digit1);
    EXPECT_EQ(mech->FindInChildren<WeaponController>()->CurrentWeapon, 0);

    LookAt(Origin + Vector3{0, 0, 100});
    // Asks by offering a damage of 1. The amount is kept small because blocking wears the shield
    // down: 10000 is used elsewhere to end it.
    const auto isShielded = [&] { return mech->health->IsBlockingDamage(1); };
    EXPECT_TRUE(isShielded());
    Press(KeyCode::Q);
    Press(KeyCode::W, 1.5f);
    Screenshot("mech_rolling");
    // It starts at z 6, so it has rolled more than 12 in a second and a half.
    EXPECT_GT(mech->Position().z - Origin.z, 18);
    EXPECT_FALSE(isShielded());
    Press(KeyCode::Q);
    EXPECT_TRUE(isShielded());
    Press(KeyCode::F);
    ExpectOnFoot();
    // Without a driver the shield is down, though it was up a moment before.
    EXPECT_FALSE(isShielded());
}

TEST_F(Machines, WalkersKeepTheirWayToEverySideOfTheView) {
    for (const char* name : {"JetMech", "Robot", "TRex"}) {
        SCOPED_TRACE(name);
        const auto walker = Board(name);
        StepSeconds(2); // the camera comes behind it
        for (const KeyCode key : {KeyCode::S, KeyCode::D, KeyCode::W, KeyCode::A}) {
            // The start is taken anew for each key. A walker that went in circles would come back
            // near it, however far it had walked.
            const Vector3 start = walker->Position();
            Press(key, 2);
            EXPECT_GT(Distance(walker->Position(), start), 10) << "in circles";
        }
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 3));
        walker->Despawn();
    }
}

TEST_F(Machines, WhatTheArmySendsCannotBeBoarded) {
    for (const char* name : {"ArmyTank", "ArmyMech"}) {
        const auto machine = SpawnVehicle(std::string("Vehicle.") + name, {0, 0, 6});
        // Stunned for far longer than the test lasts, so that it stays where it is. He then stands
        // at the door just as Board would put him, so a refusal is not due to his place.
        machine->FindComponent<IParalyzable>()->Paralyze(1000);
        hero->SetPosition(machine->handleTrigger->Position() + Vector3::Up * 0.05f);
        StepSeconds(0.5f);
        Press(KeyCode::F);
        StepSeconds(0.5f);
        EXPECT_FALSE(hero->GetVehicle()) << name;
        machine->Despawn();
    }
}

TEST_F(Machines, ArmyGunnersFireInBursts) {
    const auto mech = SpawnVehicle("Vehicle.ArmyMech", {0, 0, 40});
    // The stun keeps the mech itself out of it, and the test pulls the trigger in every step.
    mech->FindComponent<IParalyzable>()->Paralyze(1000);
    const auto gun = mech->FindInChildren<WeaponController>()->GetCurrentWeapon();
    // Starts with one empty burst, so that back() is valid for the first shot.
    std::vector<int> bursts{0};
    float silence = 0; // seconds
    StepSeconds(6, [&] {
        gun->Shoot();
        // No ammunition right after the call is read as a shot fired. More than a second without
        // one opens a new burst: seven shots, a long pause and a shot give {7, 1}.
        const bool hasFired = gun->GetAmmo() == 0;
        if (hasFired && silence > 1) bursts.push_back(0);
        if (hasFired) ++bursts.back();
        silence = hasFired ? 0 : silence + engine::Time::Delta();
    });
    // Asserted, as the lines below read the second and third entries.
    ASSERT_GE(bursts.size(), 3u);
    EXPECT_EQ(bursts[1], 7);
    EXPECT_EQ(bursts[2], 7);
}

TEST_F(Machines, ArmyTankAndMechCloseInFireAndDieWhenToppled) {
    for (const std::string name : {"ArmyTank", "ArmyMech"}) {
        SCOPED_TRACE(name);
        // Full life at the start of each round, or damage from the round before would pass for a
        // hit by this hunter.
        hero->Health()->ResetHealth(1);
        Vehicle hunter;
        ASSERT_TRUE(director->GetManager<CrimeManager>()->SpawnAIVehicle("Vehicle." + name,
                                                                         [&](const Vehicle& made) { hunter = made; }));
        ASSERT_TRUE(StepUntil([&] { return bool(hunter); }, 2));
        EXPECT_TRUE(StepUntil([&] { return Life(hero) < 1; }, 30)) << "it needs no star for that";
        EXPECT_LT(Distance(hunter->Position(), hero->Position()), 29);
        EXPECT_NEAR(Height(hunter), 0, 0.3f);
        Screenshot(name);
        // At 5 in front of it, the hunter fires almost at its own feet. He is healed in every step
        // to last the 20 s, which would otherwise end with his death.
        hero->SetPosition(hunter->Position() + hunter->Sceneling()->Forward() * 5);
        StepSeconds(20, [&] { hero->Health()->HealToMaximum(); });
        EXPECT_GT(Life(hunter), 0.95f) << "its own blasts";

        // The control: a stun while it stands upright must leave it alive. The same stun is then
        // repeated with the machine dropped on its side, and there it must be its end.
        hunter->FindComponent<IParalyzable>()->Paralyze(0.5f);
        StepSeconds(1);
        ASSERT_TRUE(hunter) << "it stayed upright";
        hunter->FindComponent<IParalyzable>()->Paralyze(0.5f);
        hunter->Sceneling()->SetPose(hunter->Position() + Vector3::Up * 2, engine::Quaternion::Euler(0, 0, 90));
        EXPECT_TRUE(StepUntil([&] { return !hunter; }, 1)) << "it lay on its side";
        hero->SetPosition(Origin + Vector3{0, 0, -15});
        StepSeconds(3);
    }
}

}
