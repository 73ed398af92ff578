/*
 * Plays firearms through simulated frames and checks ammunition, rate of fire, aiming, saving and
 * what shots do to people, vehicles, animals and bosses. A test typically draws a gun, aims it,
 * fires until a condition holds or time runs out, and then looks at the result. A condition that
 * is never true simply means firing for a fixed time. Where timing matters, the steps are repeated
 * at each of FrameRates. The last two tests use the boss arena as their fixture.
 */
#include "Armoury.h"
#include "ai/bosses/BossArena.h"
#include "engine/audio/AudioMixer.h"
#include "engine/physics/Collider.h"
#include "engine/render/SkinnedRenderer.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/records/GunType.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/save/SaveEntities.h"
#include "world/abilities/effects/DeformationHit.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/weapons/FirearmWeapon.h"
#include "world/weapons/WeaponsManager.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref;

// Adds nothing to Armoury, but gives these tests a suite name of their own.
class Firearms : public Armoury {};

TEST_F(Firearms, AClipEmptiesReloadsFromTheReserveAndRunsDry) {
    const auto gun = Draw("MP5").As<FirearmWeapon>();
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        const FrameRate frameRate(rate);
        gun->SetAmmo(3);
        // After the three rounds are gone, 30 of these 34 fill the clip and 4 stay in reserve.
        gun->SetAmmoReserve(34);
        ASSERT_TRUE(FireUntil([&] { return gun->IsReloading(); }, 2));
        EXPECT_EQ(gun->GetAmmo(), 0);
        // The trigger is held through nearly the whole reload, and no round may turn up early.
        EXPECT_FALSE(FireUntil([&] { return gun->GetAmmo() > 0; }, Record("MP5")->m_ReloadDuration - 0.3f));
        // Waits without firing, so the full clip can be counted before a round leaves it.
        ASSERT_TRUE(StepUntil([&] { return !gun->IsReloading(); }, 1));
        EXPECT_EQ(gun->GetAmmo(), 30);
        EXPECT_EQ(gun->GetAmmoReserve(), 4);
    }
    // The loop left 4 rounds in reserve. This last one is fired, and the reload then yields a clip
    // of only 4.
    gun->SetAmmo(1);
    EXPECT_TRUE(FireUntil([&] { return gun->GetAmmo() == 4; }, 3)); // what was left
    ASSERT_TRUE(FireUntil([&] { return gun->GetAmmo() == 0; }, 3));
    EXPECT_EQ(gun->GetAmmoReserve(), 0);
    // Pulling the trigger with nothing left must neither start a reload nor make the gun
    // disappear.
    FireUntil([] { return false; }, 3);
    EXPECT_TRUE(gun && !gun->IsReloading());
}

TEST_F(Firearms, TheInflatingBeamLiftsACar) {
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        const FrameRate frameRate(rate);
        const auto gun = Draw("InflateBeam").As<FirearmWeapon>();
        gun->SetAmmo(100);
        const auto car = SpawnVehicle("Vehicle.Car", {0, 0.1f, 9}, 90);
        const auto aim = [&] { return car->Position() + engine::Vector3::Up * 0.8f; };
        // The car is spawned slightly above the ground. It comes to rest while he aims, and only
        // then is its height taken, so that the settling does not spoil the comparison.
        StepSeconds(2, [&] { TurnTowards(aim()); });
        const float ground = car->Position().y;
        EXPECT_TRUE(FireUntil([&] { return car->Position().y > ground + 0.5f; }, 1, aim));
        car->Despawn();
        StepSeconds(1);
    }
}

TEST_F(Firearms, WhoeverAimsIsSolidInTheOpenAndHidesNothingBesideAWall) {
    const auto body = hero->FindInChildren<engine::SkinnedRenderer>();
    // A render queue of 3000 or more is taken to mean that the body is drawn see-through.
    const auto isTranslucent = [&] { return body->SharedMaterial()->Queue() >= 3000; };
    const auto wall = engine::Sceneling::Create("wall");
    wall->SetLayer(engine::Layers::Find("Climbable"));
    wall->AddComponent<engine::BoxCollider>()->SetSize({8, 6, 1});
    // Switched on only for the second half of each round, as the first needs open space behind
    // him.
    wall->SetActive(false);
    for (const char* name : {"Pistol", "Peacekeeper", "Minigun", "Rpg"}) {
        SCOPED_TRACE(name);
        Draw(name);
        Hold(engine::KeyCode::MouseRight);
        StepSeconds(0.3f);
        // Level, steeply up and down: looking up or down moves the camera, and he must stay solid
        // all the same.
        for (const float height : {1.6f, 60.0f, -12.0f}) {
            LookAt(Origin + engine::Vector3{0, height, 40});
            // Checked during the whole second, so that even a brief flicker fails.
            StepSeconds(1, [&] { EXPECT_FALSE(isTranslucent()) << height; });
        }
        LookAt(Origin + engine::Vector3{0, 1.6f, 40});
        // The wall is one metre thick, so its near side is about 0.45 metres behind his back and
        // leaves the camera hardly any room.
        wall->SetPosition(hero->Position() + hero->Sceneling()->Forward() * -0.95f);
        wall->SetActive(true);
        StepSeconds(0.5f);
        Screenshot(std::string("wall_behind_") + name);
        EXPECT_TRUE(isTranslucent());
        wall->SetActive(false);
        StepSeconds(0.8f); // the camera comes back, and he softly with it
        Hold(engine::KeyCode::MouseRight, false);
        StepSeconds(1, [&] { EXPECT_FALSE(isTranslucent()); });
    }
}

TEST_F(Firearms, HeldTriggerFiresAsFastAtEveryFrameRate) {
    for (const char* name : {"Minigun", "Cq16"}) {
        SCOPED_TRACE(name);
        const auto gun = Draw(name).As<FirearmWeapon>();
        for (const int rate : FrameRates) {
            SCOPED_TRACE(rate);
            const FrameRate frameRate(rate);
            FireUntil([] { return false; }, 0.6f); // raises it
            // Set only after the gun is raised, so those first shots do not count. A thousand
            // rounds also keep a reload from interrupting the four seconds.
            gun->SetAmmo(1000);
            FireUntil([] { return false; }, 4);
            // The attack speed is the time between two shots: at 0.1 seconds, 40 rounds are
            // expected, and 35 to 45 pass.
            EXPECT_NEAR(1000 - gun->GetAmmo(), 4 / Record(name)->m_AttackSpeed, 5);
        }
    }
}

TEST_F(Firearms, RoundsFiredRightBeforeTheSceneEndsAreGone) {
    const auto gun = Draw("Cq16");
    StepSeconds(3); // the last synchronisation is done
    const int before = gun->GetAmmo();
    ASSERT_TRUE(FireUntil([&] { return gun->GetAmmo() <= before - 3; }, 2));
    // Only the number is kept, because the gun belongs to a scene that is about to end.
    const int left = gun->GetAmmo();
    engine::Scenes::Find<SceneBase>()->GetGameService<SceneLoadManager>()->LoadMainMenu();
    ASSERT_TRUE(StepUntil(
        [&] {
            // During loading there is no menu director yet, and a new one may not be running at
            // once.
            const auto menu = engine::Scenes::Find<MenuGameplayDirector>();
            return menu && menu->IsGameRunning();
        },
        20));
    // Read from the menu's saves, which shows that the shots reached the save and not just the gun
    // in the old scene.
    EXPECT_NEAR(engine::Scenes::Find<MenuGameplayDirector>()
                    ->Saves()
                    ->playerSave.GetGunSave(Record("Cq16")->m_GunType)
                    ->Ammo.Value(),
                left, 1);
}

TEST_F(Firearms, PelletsCostOneShellAndBeamsDrainByTime) {
    const auto shotgun = Draw("Shotgun");
    // Firing stops at the first change, so a shot that charged for each pellet would show up as
    // more than one shell.
    ASSERT_TRUE(FireUntil([&] { return shotgun->GetAmmo() < shotgun->GetClipSize(); }, 1));
    EXPECT_EQ(shotgun->GetAmmo(), shotgun->GetClipSize() - 1);

    const auto laser = Draw("BigLaser");
    for (const int rate : FrameRates) {
        const FrameRate frameRate(rate);
        laser->SetAmmo(100);
        // Waits until the beam really drains, so the time it takes to start is not measured.
        ASSERT_TRUE(FireUntil([&] { return laser->GetAmmo() < 100; }, 2));
        FireUntil([] { return false; }, 2);
        // Two seconds should cost about 20 of the 100 units, whatever the frame rate.
        EXPECT_NEAR(laser->GetAmmo(), 80, 5) << rate;
    }
}

TEST_F(Firearms, AmmunitionOutlivesTheInstanceAndTheLastOfRapidSwitchesWins) {
    const auto rifle = Draw("Cq16");
    ASSERT_TRUE(FireUntil([&] { return rifle->GetAmmo() <= 25; }, 2));
    StepFrames(2);
    const int left = rifle->GetAmmo();
    // No frame passes between these switches, so each is overtaken by the next and finally by the
    // draw below.
    for (const char* name : {"Minigun", "Rpg", "M98"}) hero->WeaponInventory()->SwitchWeapon(Record(name));
    EXPECT_EQ(Draw("Cq16")->GetAmmo(), left);
    StepSeconds(0.5f);

    engine::List<Ref<WeaponBase>> shown;
    hero->Sceneling()->FindAllInChildren(shown);
    // Weapons that are no guns may hang on the hero as well, and they do not matter here.
    shown.RemoveAll([](const Ref<WeaponBase>& weapon) { return !IsGun(weapon->GetGunType()); });
    // An ASSERT, because the next line takes the first element.
    ASSERT_EQ(shown.Count(), 1);
    EXPECT_EQ(shown[0]->Settings(), Record("Cq16"));
    EXPECT_FALSE(Weapons()->IsEquipping);
}

TEST_F(Firearms, PolicemenCarryAGunThatHurtsTheHeroLessThanHisOwnWould) {
    const auto officer = SpawnPerson({0, 0, 6}, 180, "Police.Officer");
    // He must not shoot by himself; the one shot measured below is fired by the test.
    officer->FindComponent<IParalyzable>()->Paralyze(1000);
    const auto weapons = officer->FindComponent<WeaponsComponent>();
    ASSERT_TRUE(StepUntil([&] { return bool(weapons->CurrentWeapon()); }, 2));
    EXPECT_FALSE(weapons->IsWeaponArmed());
    weapons->Arm();
    StepSeconds(0.5f);

    const auto gun = weapons->CurrentWeapon();
    const float before = hero->Health()->GetCurrentHealthNumeric();
    // The officer has no player input, so the gun is given its target directly.
    gun.As<IWeapon>()->FocusMissileOuterTo(Hips(hero));
    gun.As<IWeapon>()->Shoot();
    StepSeconds(0.2f);
    const float lost = before - hero->Health()->GetCurrentHealthNumeric();
    EXPECT_GT(lost, 0);
    // Compared with the damage in the gun's own settings, less than half of it may reach the hero.
    EXPECT_LT(lost, gun->Settings()->m_WeaponDamage.m_HumanDamage.m_Damage / 2);
}

TEST_F(Firearms, HeldVictimIsReleasedWhenTheHeroDies) {
    const auto person = Dummy({0, 0, 12});
    Draw("GravityGun");
    LookAt(Hips(person));
    ASSERT_TRUE(FireUntil([&] { return BodyHold::IsHeld(person->Sceneling()); }, 2));
    StepSeconds(0.5f);
    hero->Health()->Kill({}, DamageTypes::Shot, 0);
    StepSeconds(2);
    EXPECT_FALSE(BodyHold::IsHeld(person->Sceneling()));
    // Being released is not enough: he must also have dropped back to the ground.
    EXPECT_NEAR(Hips(person).y, Origin.y, 0.6f);
}

TEST_F(Firearms, WhatTheGravityGunHurlsAwayDiesOrComesDown) {
    // Takes hold of the target, then looks up and into the distance until it has flown more than
    // 10 metres past the origin. A failed ASSERT leaves only the lambda, which therefore has to
    // return nothing.
    const auto hurl = [&](const Ref<engine::Sceneling>& target, engine::Vector3 middle) {
        LookAt(middle);
        ASSERT_TRUE(FireUntil([&] { return BodyHold::IsHeld(target); }, 2));
        LookAt(Origin + engine::Vector3{0, 12, 50});
        ASSERT_TRUE(FireUntil([&] { return target->Position().z > Origin.z + 10; }, 6));
    };
    Draw("GravityGun");
    const auto person = Dummy({0, 0, 12});
    hurl(person->Sceneling(), Hips(person));
    hero->SetPosition(Origin + engine::Vector3::Back * 30); // people despawn at this distance
    EXPECT_TRUE(StepUntil([&] { return person->Health()->Dead(); }, 12));

    hero->SetPosition(Origin);
    const auto helicopter = SpawnVehicle("Vehicle.Helicopter", {0, 0, 12}, 90);
    hurl(helicopter->Sceneling(), helicopter->Position() + engine::Vector3::Up);
    // Both are needed: low but still moving is not landed, and a slow moment can also occur in the
    // air.
    EXPECT_TRUE(StepUntil([&] { return helicopter->Position().y < Origin.y + 1.5f && Speed(helicopter) < 0.1f; }, 10));
    // After the fall it must still let him in and take off.
    hero->SetPosition(helicopter->handleTrigger->Position());
    StepSeconds(0.6f);
    Press(engine::KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return bool(helicopter->driver); }, 3));
    EXPECT_TRUE(StepUntil([&] { return helicopter->Position().y > Origin.y + 3; }, 3));
}

TEST_F(Firearms, ARocketIsSilentWhileTheGameIsPaused) {
    const auto isHeard = [] {
        // The clip is tested before its name is read, as a source may have none.
        return std::ranges::any_of(engine::AudioMixer::Sources(), [](const engine::AudioSource* source) {
            return source->IsPlaying() && source->Clip() && source->Clip()->Name() == "rocket_loop";
        });
    };
    Draw("Rpg");
    Press(Trigger);
    StepSeconds(0.2f);
    EXPECT_TRUE(isHeard());
    Press(engine::KeyCode::Escape);
    StepSeconds(0.6f);
    EXPECT_FALSE(isHeard());
    Press(engine::KeyCode::Escape);
    // The same rocket must be heard again, so only a moment may pass before the check.
    StepFrames(2);
    EXPECT_TRUE(isHeard()) << "it flies on";
}

TEST_F(Firearms, FromTheSaddleHeShootsPastHisHorse) {
    // Chest is straight ahead over the horse's neck. Legs is low at his left, where the shot
    // passes the horse's flank.
    constexpr engine::Vector3 Chest{0, 0.9f, 5}, Legs{-4, 0.4f, 0};
    const std::pair<const char*, engine::Vector3> cases[] = {
        {"Vulcan", Chest},    {"BigLaser", Chest}, {"Terminator", Chest}, {"Flamethrower", Chest}, {"SonicGun", Chest},
        {"VacuumGun", Chest}, {"FrogGun", Legs},   {"PigGun", Legs},      {"WA2000", Legs}};
    for (const auto& [name, place] : cases) {
        SCOPED_TRACE(name);
        const auto horse = SpawnVehicle("Vehicle.Horse", {0, 0.1f, 0});
        const auto rider = hero->GetDriver(horse);
        rider->RunDirectlySitting(horse, false);
        StepSeconds(0.7f);
        Draw(name);
        const engine::Vector3 target = Origin + place;
        // Flat takes away the height, so the victim stands on the ground while the aim stays on
        // his chest or legs.
        const auto person = Dummy(place.Flat());
        LookAt(target);
        FireUntil([] { return false; }, 1.5f, [&] { return target; });
        // Hitting the person is not asked for. What counts is that the horse is unhurt, still
        // carries him and has not been swallowed by the VacuumGun.
        EXPECT_EQ(horse->Health()->GetCurrentHealth(), 1);
        EXPECT_EQ(hero->GetVehicle(), horse);
        EXPECT_TRUE(horse->Sceneling()->IsActive());
        if (person->IsSpawned()) person->Despawn();
        // The rider is reset while his horse is still there, and then put back at the origin for
        // the next gun.
        rider->ResetStates();
        horse->Despawn();
        hero->Sceneling()->SetPose(Origin, {});
        StepSeconds(0.5f);
    }
}

// With each stride the muzzle sinks beside the horse's neck.
TEST_F(Firearms, AtAGallopHisRocketsPassHisHorse) {
    const FrameRate frameRate(30);
    // Far to the west and facing east, so there is room for a long gallop.
    const engine::Vector3 start{-150, 0.1f, 90};
    hero->SetPosition(Origin + start);
    const auto horse = SpawnVehicle("Vehicle.Horse", start, 90);
    hero->GetDriver(horse)->RunDirectlySitting(horse, false);
    StepSeconds(0.7f);
    const auto launcher = Draw("RocketLauncher").As<FirearmWeapon>();
    launcher->SetAmmo(24);
    // Worked out anew at each call, so the aim runs along with the horse.
    const auto ahead = [&] { return hero->Position() + horse->Sceneling()->Forward() * 30; };
    Hold(engine::KeyCode::W);
    StepSeconds(3, [&] { TurnTowards(ahead()); });
    EXPECT_GT(Speed(horse), 10);
    // The 24 rockets are fired four at a time, in six goes that end at 20, 16, 12, 8, 4 and 0.
    for (int left = 20; left >= 0; left -= 4) {
        ASSERT_TRUE(FireUntil([&] { return launcher->GetAmmo() == left; }, 2, ahead));
        StepSeconds(1.07f, [&] { TurnTowards(ahead()); }); // at another moment of the stride
        ASSERT_EQ(horse->Health()->GetCurrentHealth(), 1) << left;
    }
    EXPECT_EQ(hero->GetVehicle(), horse);
}

TEST_F(Firearms, ADriverWhoMustDanceDoesSoBesideHisCar) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 8}, 90);
    const auto driver = Dummy({4, 0, 12});
    Seat(driver, car);
    Draw("TechnoGun");
    ASSERT_TRUE(FireUntil([&] { return !driver.As<HumanAgent>()->GetVehicle(); }, 2));
    // Heights are left out of the distance. The height has its own check below, so standing on the
    // roof does not pass.
    EXPECT_GT(Distance(driver->Position().Flat(), car->Position().Flat()), 1.1f);
    EXPECT_NEAR(driver->Position().y, Origin.y, 0.1f);
}

TEST_F(Firearms, AFlameReachesWhoSitsAtTheControls) {
    Draw("Flamethrower");
    for (const char* id : {"Vehicle.Car", "Vehicle.Motorbike", "Vehicle.CityBicycle"}) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(id, {0, 0, 6}, 90);
        const auto driver = SpawnPerson({8, 0, 8}, 180, "Gangster.Rico"); // a citizen may jump off in fright
        Seat(driver, vehicle);
        const auto burns = [&] { return driver->FindComponent<HumanFireManager>()->IsBurning(); };
        // Also ends when the driver leaves, so that a flight is reported at once by the next check
        // and does not use up the six seconds.
        EXPECT_TRUE(FireUntil([&] { return burns() || !vehicle->driver; }, 6,
                              [&] { return vehicle->sitPoint->Position() + Vector3::Up * 0.4f; }));
        EXPECT_TRUE(burns() && vehicle->driver) << "in his seat, not when he has fled from it";
        driver->Despawn();
        vehicle->Despawn();
        StepSeconds(1);
    }
}

TEST_F(Firearms, GettingIntoACarAndEndingTheSceneInterruptAnAttack) {
    const auto person = Dummy({0, 0, 12});
    const auto car = SpawnVehicle("Vehicle.Car", {4, 0, 0});
    Draw("GravityGun");
    LookAt(Hips(person));
    ASSERT_TRUE(FireUntil([&] { return BodyHold::IsHeld(person->Sceneling()); }, 2));
    // He is put into the car while he still holds the victim, and nobody lets go of him first.
    Seat(hero, car);
    StepSeconds(1);
    EXPECT_FALSE(BodyHold::IsHeld(person->Sceneling()));
    car->KickOffCurrentDriver(true, false);
    // Being thrown out leaves him a ragdoll for a while, and a gun can be used only after that.
    ASSERT_TRUE(StepUntil(
        [&] { return !Ragdoll(hero)->Ragdolled() && hero->WeaponInventory()->CanUseWeapon(Record("RocketLauncher")); },
        15));

    // Rockets are in the air when the fixture shuts the scene down.
    const auto launcher = Draw("RocketLauncher");
    EXPECT_TRUE(FireUntil([&] { return launcher->GetAmmo() < launcher->GetClipSize(); }, 3));
}

TEST_F(Firearms, BlastsAndWavesHurtAnimalsAndHelicopters) {
    const auto isHurt = [](const Ref<Health>& health) { return health->GetCurrentHealth() < 1; };
    const auto spawner = director->GetManager<FarmingAnimalsSpawner>();
    for (const auto& [name, distance, hurtsHelicopters] :
         {std::tuple("RocketLauncher", 3.0f, false), {"PlasmaLauncher", 3.0f, true}, {"SonicGun", 1.2f, true}}) {
        SCOPED_TRACE(name);
        // The cow stands on one side of the aiming point and the helicopter on the other, so both
        // can be hurt only by the blast or wave around the shot.
        const engine::Vector3 place = Origin + engine::Vector3{-distance, 0, 12};
        Ref<Agent> cow;
        // The cow is delivered through a callback and spawned there; until then the reference is
        // empty.
        spawner->StartRunlet(spawner->SpawnAnimal("Animal.Cow", 0, place, {},
                                                  [&](const auto& animal) { (cow = animal)->Spawn(place, {}, true); }));
        ASSERT_TRUE(StepUntil([&] { return bool(cow); }, 10));
        const auto helicopter = Place("Assets/vehicles/air/attack_helicopter.blueprint.json", {distance + 1, 0, 12})
                                    ->FindComponent<Health>();
        Draw(name);
        LookAt(Origin + engine::Vector3{0, 0, 12});
        Press(Trigger);
        EXPECT_TRUE(StepUntil([&] { return isHurt(cow->Health()); }, 2));
        // Works both ways: the rocket must leave the helicopter unhurt for the whole half second,
        // and the other two must hurt it.
        EXPECT_EQ(StepUntil([&] { return isHurt(helicopter); }, 0.5f), hurtsHelicopters);
        // A cow that survives has to get up again.
        EXPECT_TRUE(StepUntil([&] { return !cow->IsAlive() || !Ragdoll(cow)->Ragdolled(); }, 10));
        cow->Despawn();
        helicopter->Sceneling()->Destroy();
    }
}

using BlastWeapons = BossArena;

TEST_F(BlastWeapons, HurtABossWithoutMovingHim) {
    // Without a boss nothing below can run, so a failure inside Summon ends the test here.
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 16)); // a golem would raise its shield
    boss->NavMeshAgent()->SetEnabled(false);
    boss->Animator()->SetSpeed(0); // he neither walks nor strikes
    for (const char* name : {"M202", "PlasmaLauncher", "SonicGun"}) {
        SCOPED_TRACE(name);
        Draw(name);
        StepSeconds(3); // until the last one's shots have landed
        // Otherwise the damage done by the previous gun would already satisfy the condition.
        boss->Health()->HealToMaximum();
        LookAt(boss->Position() + engine::Vector3::Up * 2);
        EXPECT_TRUE(FireUntil([&] { return boss->Health()->GetCurrentHealth() < 1; }, 6));
        EXPECT_NEAR(boss->Position().y, Origin.y, 0.3f);
    }
}

TEST_F(BlastWeapons, AThrownBodyKillsPeopleAndWrecksCarsButHurtsNoBoss) {
    ASSERT_NO_FATAL_FAILURE(Summon("karcinomorph", 16));
    boss->NavMeshAgent()->SetEnabled(false);
    boss->Animator()->SetSpeed(0);
    const auto person = Dummy({8, 0, 6});
    const auto car = SpawnVehicle("Vehicle.Car", {-8, 0, 6});
    // Lets a box of 0.6 metres fall or fly at the victim and returns the health left after two
    // seconds. Falling from 6 metres takes little more than one second, so the hit is over by
    // then. A victim that no longer exists counts as having none.
    const auto healthAfterHit = [](const Ref<Health>& victim, engine::Vector3 from, engine::Vector3 velocity = {}) {
        const auto thrown = engine::Sceneling::Create("thrown");
        thrown->SetPosition(victim->Position() + from);
        thrown->AddComponent<engine::BoxCollider>()->SetSize(engine::Vector3::One * 0.6f);
        thrown->AddComponent<engine::Body>()->SetVelocity(velocity);
        DeformationHit::AddFor(thrown)->bUseImpact = true;
        StepSeconds(2);
        thrown->Destroy();
        return victim ? victim->GetCurrentHealth() : 0;
    };
    const engine::Vector3 above = engine::Vector3::Up * 6;
    EXPECT_GT(healthAfterHit(boss->Health(), above), 0.9f);
    EXPECT_EQ(healthAfterHit(person->Health(), above), 0);
    // The box starts two metres beside the car and flies at it with 30 metres per second. The car
    // may keep between 0.32 and 0.62 of its health: a heavy hit, but not its end.
    EXPECT_NEAR(healthAfterHit(car->Health(), {-2, 1, 0}, {30, 0, 0}), 0.47f, 0.15f) << "through its window";
}

}
