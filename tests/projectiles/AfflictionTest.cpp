/*
 * Checks effects that work on a body or a car over time: fire, acid, choking, inflating, charges
 * and a puddle. Each test starts an effect on a fresh target, lets time pass and looks at health,
 * bones and what is still visible. Many targets come from a pool, so the second half of a test
 * often asks whether the next user of the same body is whole again. Positions are given relative
 * to Origin, both in the helpers and in the expectations.
 */
#include "Range.h"
#include "engine/core/Records.h"
#include "world/abilities/CrawlController.h"
#include "world/abilities/MuscleBodySetUp.h"
#include "world/abilities/effects/ChokeHelper.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/damage/SkeletonEmitter.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/projectiles/Damage.h"
#include "world/projectiles/ParticleBullet.h"
#include "world/projectiles/RayShoot.h"
#include "world/projectiles/effects/DyingFires.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/projectiles/explosions/CarExplosion.h"
#include "world/projectiles/explosions/HeadExplosion.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/thrown/GrenadeProjectile.h"
#include "world/weapons/thrown/ToxicPuddle.h"

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

/// What is done to people and cars by effects that live outside the projectile pools.
class AfflictionTest : public Range {
protected:
    // The gun belongs to the hero, which gives the effects below an owner for the damage they do.
    AfflictionTest() {
        gun = engine::Sceneling::Create("gun")->AddComponent<WeaponBase>();
        gun->Initialize(&weapon, director, {});
        gun->AssignWeapon(hero);
    }

    static Ref<engine::Sceneling> Show(const std::string& path, Vector3 offset = {}) {
        return SpawnTimed(Template(path).Load(), Origin + offset, {}, 0);
    }
    // Asks for the hip bone on each call, because a burning person gets a different set of bones.
    // A stored reference would go on following the old one.
    static Vector3 Hips(const Ref<Agent>& person) { return Ragdoll(person)->hipsBone->Position() - Origin; }

    Ref<WeaponBase> gun;
};

TEST_F(AfflictionTest, FireTakesTheSkinAndTheNextUserOfTheBodyHasItAgain) {
    for (const bool isAcid : {false, true}) {
        SCOPED_TRACE(isAcid);
        const auto person = SpawnPerson({0, 0, 10});
        // Taken before the fire, to see later that the original bones are back in use.
        const auto ownHips = Ragdoll(person)->hipsBone;
        person->FindComponent<HumanFireManager>()->StartFire(hero->Sceneling(), isAcid, {});
        ASSERT_TRUE(StepUntil([&] { return Shown<MuscleBodySetUp>() == 1; }, 3));
        StepSeconds(1);
        EXPECT_GT(Hips(person).y, 0.5f);
        EXPECT_EQ(Shown<FireEffectAnimator>(), 1);
        Photo(isAcid ? "body_acid" : "body_fire", Hips(person) + Vector3{1.5f, 0.5f, -2}, Hips(person));
        Ragdoll(person)->SetRagdolled(true);
        StepSeconds(0.7f);
        // Full health first, so the drop below 71 within the next two frames comes from the shot
        // and not from the burning so far.
        person->Health()->HealToMaximum();
        Fire("sniper_ray", Hips(person) + Vector3::Up * 2, Hips(person));
        StepFrames(2);
        EXPECT_LT(Points(person), 71) << "the new bones can be hit";
        ASSERT_TRUE(StepUntil([&] { return !person->IsAlive(); }));
        // Stored at the moment of death, so the photo two seconds later still aims at the place
        // where he fell.
        const Vector3 place = Hips(person);
        StepSeconds(2);
        EXPECT_EQ(Shown<App::Skeleton>(), isAcid ? 2 : 1);
        Photo(isAcid ? "body_acid_bones" : "body_fire_bones", place + Vector3{1.5f, 1, -2}, place.Flat());

        // He may have been taken away during those two seconds, and then there is nothing left to
        // despawn.
        if (person->IsSpawned()) person->Despawn();
        const auto next = SpawnPerson({0, 0, 10});
        // The checks below mean something only if the pool hands out the same body, so the test
        // stops here otherwise.
        ASSERT_EQ(next, person);
        StepSeconds(1);
        EXPECT_EQ(Shown<MuscleBodySetUp>(), 0);
        EXPECT_EQ(Ragdoll(next)->hipsBone, ownHips);
        EXPECT_TRUE(next->Sceneling()->FindChild("Body")->IsActive());
        EXPECT_EQ(Points(next), 100);
        next->Despawn();
    }
}

TEST_F(AfflictionTest, SlowDeathsKillInTheEndAndNotAfterADespawn) {
    using Person = Ref<Agent>;
    // Three slow deaths in one form, each a function that starts it, so all of them go through the
    // same two phases below.
    const std::pair<const char*, std::function<void(const Person&)>> cases[] = {
        {"head",
         [&](const Person& person) {
             Show("explosions/inflate_head")->FindComponent<HeadExplosion>()->SetTarget(person->Sceneling(), gun);
         }},
        {"choke",
         [](const Person& person) {
             ChokeHelper::StartChoke(person.As<HumanAgent>(), {}, {});
             person->GetAgentComponent<PlayerAnimatorHandler>()->SetChoke(101); // two of the fits are harmless
         }},
        {"crawl", [](const Person& person) { person->GetAgentComponent<CrawlController>()->Run(); }},
    };
    for (const auto& [name, afflict] : cases) {
        SCOPED_TRACE(name);
        const auto spared = SpawnPerson({0, 0, 10});
        StepFrames(3);
        // First phase: the victim despawns after one second. Whoever is spawned next must keep
        // full health and a normal head for 12 seconds.
        afflict(spared);
        StepSeconds(1);
        spared->Despawn();
        const auto person = SpawnPerson({0, 0, 10});
        StepSeconds(12);
        EXPECT_EQ(Points(person), 100);
        EXPECT_EQ(Ragdoll(person)->headBone->LocalScale(), Vector3::One);

        // Second phase: the same effect is left alone and has to kill.
        afflict(person);
        StepSeconds(2.5f);
        Photo(std::string("body_") + name, Hips(person) + Vector3{1.5f, 0.8f, -2.2f}, Hips(person));
        EXPECT_TRUE(StepUntil([&] { return !person->IsAlive(); }, 20));
        person->Despawn();
    }
}

TEST_F(AfflictionTest, NobodyWhoIsNeededAgainWalksWithoutAHead) {
    const auto person = SpawnPerson({0, 0, 10});
    StepFrames(3);
    Show("explosions/inflate_head")->FindComponent<HeadExplosion>()->SetTarget(person->Sceneling(), gun);
    ASSERT_TRUE(StepUntil([&] { return !person->IsAlive(); }, 20));
    person->Respawn(Origin, {}); // the spawner also takes the dead when its pool is empty
    EXPECT_EQ(Ragdoll(person)->headBone->LocalScale(), Vector3::One);
    // The burst has hidden and scaled the head, so both have to be undone by Respawn.
    EXPECT_TRUE(Ragdoll(person)->headBone->IsActive());
}

TEST_F(AfflictionTest, InflatedWheelsBurstAndComeBackWithARepair) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 15}, 90);
    const auto wheel = car->Sceneling()->FindDeep("WheelFrontLeft");
    Show("explosions/inflate_car")->FindComponent<CarExplosion>()->SetTarget(car->Sceneling());
    StepSeconds(2.7f);
    EXPECT_GT(wheel->LocalScale().x, 1.2f);
    Photo("body_wheels", {3, 1.5f, 10}, {0, 0.7f, 15});
    EXPECT_TRUE(StepUntil([&] { return car->Health()->GetCurrentHealth() < 1; }, 2));
    // The repair has to bring back the wheel and its size, and also end the effect, or it would
    // inflate the car again.
    car->Repair();
    StepFrames(2);
    EXPECT_TRUE(wheel->IsActive());
    EXPECT_EQ(wheel->LocalScale(), Vector3::One);
    EXPECT_EQ(Shown<CarExplosion>(), 0);
}

TEST_F(AfflictionTest, ChargesHurtWhoIsNearOnceAndAreGoneAfterwards) {
    const std::pair<const char*, std::function<Ref<engine::Sceneling>()>> cases[] = {
        {"shell",
         [&] {
             const auto shell = Show("projectiles/shell", {1, 2, 14});
             const auto charge = shell->FindComponent<Damage>();
             // Has to be switched off before Initialize, as the expected 70 points leave no room
             // for a lost limb.
             engine::Records::Restore(*charge, R"({"CutLimbDamage": false})"); // a chance cut would kill him
             charge->Initialize(gun);
             return shell;
         }},
        {"ray",
         [&] {
             const auto ray = Show("projectiles/ray_shot", {0, 1.2f, 2});
             ray->FindComponent<RayShoot>()->Initialize(gun);
             return ray;
         }},
    };
    for (const auto& [name, start] : cases) {
        // Two rounds show that a second charge does the same as the first and keeps nothing from
        // it.
        for (int use = 0; use < 2; ++use) {
            SCOPED_TRACE(testing::Message() << name << " " << use);
            const auto near = Target({0, 0, 14}), far = Target({12, 0, 14});
            StepFrames(2);
            const auto charge = start();
            // A charge may be destroyed or just switched off when it is done, and either counts as
            // gone.
            ASSERT_TRUE(StepUntil([&] { return !charge || !charge->IsActive(); }, 3));
            // One hit takes 30 and leaves 70; a second hit by the same charge would leave 40. The
            // far target stands 12 to the side, out of reach.
            EXPECT_NEAR(Points(near), 70, 0.5f);
            EXPECT_EQ(Points(far), 100);
            near->Despawn();
            far->Despawn();
        }
    }
    const auto victim = Target({0, 0, 14});
    Show("effects/time_bomb", {1, 0, 14});
    // The fuse is checked from both sides: alive after 1.8 seconds, dead after 2.2.
    StepSeconds(1.8f);
    EXPECT_TRUE(victim->IsAlive());
    StepSeconds(0.4f);
    EXPECT_FALSE(victim->IsAlive());
    StepSeconds(1.5f);
    Photo("body_crater", {4, 2, 9}, {1, 0.5f, 14});
    StepSeconds(4);
}

TEST_F(AfflictionTest, AFastShellTellsItsLauncherOfAThinWallOnce) {
    // Stands in for a real launcher and collects each reported impact. It lives until the end of
    // the test, since the shell keeps a reference to it.
    struct Launcher : engine::Object {
        void ExplosionDetection(Vector3 position) { impacts.Add(position - Origin); }
        engine::List<Vector3> impacts;
    } launcher;
    Wall(10);
    const auto shell = Show("projectiles/launcher_shell", {0, 2, 2})->FindComponent<GrenadeProjectile>();
    shell->Initialize(Ref(&launcher));
    // At 90 a second the shell covers 1.8 in a fiftieth of a second, so it could jump across a
    // thin wall between two steps.
    shell->Rigidbody()->SetVelocity({0, 0, 90});
    StepSeconds(2);
    ASSERT_EQ(launcher.impacts.Count(), 1);
    EXPECT_NEAR(launcher.impacts[0].z, 9.8f, 0.3f);
    EXPECT_FALSE(shell->Sceneling()->IsActive());
}

TEST_F(AfflictionTest, APuddleGoesHomeWhenItDriesOrItsHostDespawns) {
    const auto puddle = Place(Template("thrown/toxic_puddle").address.c_str(), {})->FindComponent<ToxicPuddle>();
    // Noted before the first hit, because the puddle hangs on its victim while it is active.
    const auto home = puddle->Sceneling()->Parent();
    for (const bool despawns : {false, true}) {
        const auto person = Target({0, 0, 5});
        puddle->Hit(person->Position(), {}, person->Sceneling());
        StepSeconds(1);
        EXPECT_GT(puddle->Sceneling()->FindDeep("pool")->LocalScale().x, 0.9f);
        // Either the host goes after one second or the puddle has 7.2 seconds in all to dry. The
        // second round uses the same puddle, so the first must have returned it properly.
        despawns ? person->Despawn() : StepSeconds(6.2f);
        EXPECT_EQ(puddle->Sceneling()->Parent(), home);
        EXPECT_FALSE(BodyHold::IsHeld(person->Sceneling()));
    }
}
