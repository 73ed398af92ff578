/*
 * Fires the shipped shots at people, walls, cars and the ground and checks what they do and what
 * they leave behind. Most tests place a target or a wall, step a few frames, call Fire and then
 * wait for a condition with a time limit. Shots, marks and status effects are followed to their
 * end, because a later shot or person must not inherit them. The last part does the same in the
 * city, where the ground decides which dust rises.
 */
#include "Range.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/abilities/effects/BalloonController.h"
#include "world/abilities/effects/Frog.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/projectiles/effects/ImpactEffect.h"
#include "world/weapons/thrown/ToxicPuddle.h"

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

class ShotTest : public Range {};

TEST_F(ShotTest, PlainShotsHitOnceAtEveryFrameRateAndStopAtWalls) {
    // At this speed a shot covers 5 in a frame at 50 frames a second, far more than the wall's
    // thickness of 0.2. It must still not skip the wall or the person behind it.
    weapon.m_ProjectileSpeed = 250;
    for (const int rate : FrameRates) {
        // The frame rate holds for as long as this object lives, which is one pass of the outer
        // loop.
        const FrameRate frameRate(rate);
        for (const char* name :
             {"bullet", "pellet", "heavy_bullet", "smart_bullet", "sniper_ray", "laser_ray", "arrow"}) {
            SCOPED_TRACE(testing::Message() << name << " at " << rate);
            const auto person = Target({0, 0, 12});
            const auto wall = Wall(6);
            StepFrames(2);
            Fire(name);
            StepSeconds(0.3f);
            EXPECT_EQ(Points(person), 100);
            // The wall has to be gone at once, since the next shot is fired without a frame in
            // between.
            wall->DestroyNow();
            Fire(name);
            StepSeconds(0.3f);
            // One hit takes 30 of the 100 points. Had the first shot come through the wall or the
            // second hit twice, 40 would be left.
            EXPECT_NEAR(Points(person), 70, 0.5f);
            person->Despawn();
        }
    }
}

TEST_F(ShotTest, EveryKindComesBackAfterAMissAndFliesAgain) {
    for (const char* name :
         {"bullet", "smart_bullet", "sniper_ray", "rocket", "missile", "plasma", "acid", "toxic", "arrow", "sonic",
          "freezing", "heaven", "balloon", "frog", "pig_gas", "bubble", "gas_canister"}) {
        SCOPED_TRACE(name);
        // The shot crosses the range from left to right at a height of about 2, where nobody
        // stands.
        const auto shot = Fire(name, {-4, 2, 8}, {4, 2.2f, 8});
        // This reference becomes empty when the flight ends, while shot keeps pointing at the
        // object, so that the two uses can be compared below.
        const engine::LifeRef<Projectile> flight(shot);
        // These two are photographed sooner than the rest. The name is compared as a string
        // because two char pointers would be compared by address.
        StepSeconds(name == std::string("heaven") || name == std::string("sniper_ray") ? 0.03f : 0.12f);
        Photo(std::string("shot_") + name, {0, 2.3f, 4.5f}, {-0.5f, 2, 8});
        EXPECT_TRUE(StepUntil([&] { return !flight; }, 12));
        // The pool must return the same object. It is fired straight up from a height of 30, away
        // from everything on the ground.
        EXPECT_EQ(Fire(name, {0, 30, 0}, {0, 40, 0}), shot);
    }
}

TEST_F(ShotTest, AMarkStaysOnTheWallForAWhile) {
    Wall(6);
    StepFrames(2);
    Fire("bullet");
    ASSERT_TRUE(StepUntil([&] { return Shown<ImpactEffectBase>() == 2; }, 1)); // the dust and the hole
    StepSeconds(4);
    // The dust is gone after 4 seconds and the hole stays. After 8 seconds the hole has gone too.
    EXPECT_EQ(Shown<ImpactEffectBase>(), 1);
    StepSeconds(4);
    EXPECT_EQ(Shown<ImpactEffectBase>(), 0);
}

TEST_F(ShotTest, AMarkMovesAndTurnsWithWhatWasHit) {
    const auto wall = Wall(6);
    StepFrames(2);
    Fire("bullet", {0.4f, 1.5f, 0}, {0.4f, 1.5f, 8});
    ASSERT_TRUE(StepUntil([&] { return Shown<DecalEffect>() == 1; }, 1));
    engine::List<Ref<DecalEffect>> marks;
    engine::Scenes::FindAll(marks);
    // The mark's place is kept in the wall's own space, where it must stay the same however the
    // wall is moved or turned.
    const Vector3 place = wall->PointToLocal(marks[0]->Position());
    // A move and a quarter turn together, so a mark that followed just one of them would end up
    // elsewhere.
    wall->SetPose(wall->Position() + Vector3{3, 0, 1}, engine::Quaternion::Euler(0, 90, 0));
    StepFrames(2);
    EXPECT_LT(Distance(wall->PointToLocal(marks[0]->Position()), place), 0.01f);
}

TEST_F(ShotTest, SpecialShotsDoTheirThingAndADespawnEndsIt) {
    using Person = Ref<Agent>;
    // The hips are used because the body of somebody who is thrown or lifted moves away from where
    // he was placed. The result is an offset from Origin, as Fire and Photo expect.
    const auto hips = [](const Person& person) { return Ragdoll(person)->hipsBone->Position() - Origin; };
    const auto hasStatus = [&](const Person& person) {
        return bool(director->StatusEffectsManager()->GetActiveEffectOnTarget(person));
    };
    struct Case {
        const char* name;
        int shots;
        std::function<bool(const Person&)> isDone;
    };
    // Each condition is used twice: the victim must meet it, and the next person in the same place
    // must not.
    const Case cases[] = {
        {"acid", 1, [](const Person& person) { return !person->IsAlive(); }},
        {"toxic", 1, [](const Person& person) { return person->FindComponent<HumanFireManager>()->IsBurningByAcid(); }},
        {"arrow", 1, [&](const Person& person) { return hips(person).z > 14.8f && hips(person).y > 0.8f; }},
        {"sonic", 1, [&](const Person& person) { return Ragdoll(person)->Ragdolled() && hips(person).z > 13; }},
        {"freezing", 1, hasStatus},
        {"pig_gas", 1, hasStatus},
        {"balloon", 4, [&](const Person& person) { return hips(person).y > 2; }},
        {"heaven", 4, [&](const Person& person) { return hips(person).y > 5; }},
    };
    // With so little damage from the hit itself, a death has to come from what the shot does
    // afterwards.
    weapon.m_WeaponDamage.m_HumanDamage.m_Damage = 1;
    // The wall is 3 behind the target. The arrow is expected to carry him there, with his hips
    // beyond 14.8 and still 0.8 above the ground.
    Wall(15);
    for (const Case& kind : cases) {
        SCOPED_TRACE(kind.name);
        const auto person = Target({0, 0, 12});
        StepFrames(2);
        for (int shot = 0; shot < kind.shots; ++shot) {
            // Earlier shots may have lifted or pushed him, so each one is aimed anew from 3 in
            // front of where his hips are now.
            Fire(kind.name, hips(person) + Vector3{0, 0.1f, -3}, hips(person) + Vector3{0, 0.1f, 0});
            StepSeconds(0.3f);
        }
        EXPECT_TRUE(StepUntil([&] { return kind.isDone(person); })) << hips(person).y << " " << hips(person).z;
        Photo(std::string("hit_") + kind.name, hips(person) + Vector3{3, 1, -3.5f}, hips(person) + Vector3{0, 0.4f, 0});

        // He is despawned with the effect still on him, and 6 seconds are left for it to wind down
        // before somebody else takes his place.
        person->Despawn();
        StepSeconds(6);
        const auto next = Target({0, 0, 12});
        StepSeconds(1);
        EXPECT_FALSE(kind.isDone(next));
        EXPECT_FALSE(Ragdoll(next)->Ragdolled());
        EXPECT_EQ(Points(next), 100);
        EXPECT_EQ(Shown<BalloonJoint>(), 0);
        next->Despawn();
    }
}

TEST_F(ShotTest, WhoIsNotInHeavenInTimeHangsInTheAir) {
    const auto person = Target({0, 0, 12});
    const auto height = [&] { return Ragdoll(person)->hipsBone->Position().y - Origin.y; };
    StepFrames(2);
    Fire("heaven", {0, 1.1f, 9}, {0, 1.1f, 12});
    // A low rate keeps the long wait short: 38 seconds take 380 frames.
    const FrameRate rate(10);
    StepSeconds(38);
    // The hold still forbids his despawn after 38 seconds and has let go 6 seconds later, when he
    // hangs about 1 above the ground.
    EXPECT_TRUE(BodyHold::IsDespawnBlocked(person->Sceneling()));
    StepSeconds(6);
    EXPECT_NEAR(height(), 1, 0.1f);
    EXPECT_FALSE(BodyHold::IsDespawnBlocked(person->Sceneling()));
    Fire("heaven", {0, 1, 9}, {0, 1, 12});
    StepSeconds(3);
    EXPECT_GT(height(), 0.5f) << "the next hit drops him";
}

TEST_F(ShotTest, AnExplosionPopsBalloons) {
    Target({0, 0, 12});
    StepFrames(2);
    Fire("balloon", {0, 1.1f, 9}, {0, 1.1f, 12});
    StepSeconds(1.5f);
    // Without a balloon on him the last check would pass for nothing, so the test stops here if
    // there is none.
    ASSERT_EQ(Shown<BalloonJoint>(), 1);
    Explode("small", {0, 3, 14});
    StepFrames(2);
    EXPECT_EQ(Shown<BalloonJoint>(), 0);
}

TEST_F(ShotTest, AToxicShotLeavesAPuddleOnTheGroundButNotOnAWall) {
    Wall(15);
    // The shot flies level at a height of 1.2 and needs about 0.35 seconds for the 14 to the wall,
    // so one second is enough for a puddle to appear if there were one.
    Fire("toxic");
    StepSeconds(1);
    EXPECT_EQ(Shown<ToxicPuddle>(), 0);
    // This one slopes down from 1.2 and meets the ground at z 6, well before the wall.
    Fire("toxic", {0, 1.2f, 1}, {0, 0, 6});
    StepSeconds(1.5f);
    Photo("hit_toxic_ground", {2, 2, 2}, {0, 0, 6});
    EXPECT_EQ(Shown<ToxicPuddle>(), 1);
    StepSeconds(7);
    EXPECT_EQ(Shown<ToxicPuddle>(), 0);
}

TEST_F(ShotTest, AFrogHopsToTheNearestPersonAndBursts) {
    const auto person = Target({3, 0, 16});
    // The shot comes down at z 10, about 6.7 from the person, so the frog has to cover that
    // distance itself, hence the long limit of 20 seconds.
    Fire("frog", {0, 1.2f, 6}, {0, 0, 10});
    ASSERT_TRUE(StepUntil([&] { return Shown<Frog>() == 1; }, 2));
    StepSeconds(0.8f);
    Photo("hit_frog", {3, 1, 10}, {0.5f, 0.3f, 11});
    EXPECT_TRUE(StepUntil([&] { return Points(person) < 100; }, 20));
    EXPECT_TRUE(StepUntil([&] { return Shown<Frog>() == 0; }, 5));
}

TEST_F(ShotTest, ARocketWrecksACarWhoseBlastWrecksTheNext) {
    const auto first = SpawnVehicle("Vehicle.Car", {0, 0, 16}, 90),
               second = SpawnVehicle("Vehicle.Car", {0, 0, 19.5f}, 90);
    // The second car starts almost wrecked, so the blast of the first is enough to finish it.
    second->Health()->ResetHealth(0.05f);
    weapon.m_WeaponDamage.m_VehicleDamage.m_Damage = 10000;
    // The cars stand 3.5 apart. With a radius of 1 the rocket's own blast stays with the first
    // car, and the second can only be wrecked by what follows.
    weapon.m_WeaponDamage.m_Explosion.m_Radius = 1;
    StepSeconds(0.5f);
    Fire("rocket", {0, 0.7f, 2}, {0, 0.7f, 16});
    ASSERT_TRUE(StepUntil([&] { return first->Health()->Dead(); }, 2));
    EXPECT_TRUE(StepUntil([&] { return second->Health()->Dead(); }, 15));
    StepSeconds(0.2f);
    Photo("hit_cars", {8, 4, 6}, {0, 1, 17});
}

class ShotsInTheCity : public Range {
protected:
    ShotsInTheCity() : Range("SceneSettings.City") {}
};

TEST_F(ShotsInTheCity, EachGroundThrowsUpItsOwnDust) {
    const std::tuple<const char*, Vector3, SurfaceType> cases[] = {
        {"street", {0, 0, 14}, SurfaceType::Concrete},    {"lawn", {-60, 0, 35}, SurfaceType::Dirt},
        {"hedge", {-46, 0.5f, 13}, SurfaceType::Foliage}, {"pond", {-36, -0.1f, 30}, SurfaceType::Water},
        {"sea", {-15, -1.2f, -130}, SurfaceType::Water},  {"beach", {60, 0, -90}, SurfaceType::Dirt},
        {"yard", {-30, 0, 90}, SurfaceType::Dirt},
    };
    weapon.m_ProjectileSpeed = 100;
    for (const auto& [name, at, surface] : cases) {
        SCOPED_TRACE(name);
        // The places are far apart, so the hero is brought to within 6 of each before the shot.
        hero->SetPosition(Origin + at + Vector3{0, 1, -6});
        StepFrames(2);
        Fire("bullet", at + Vector3{0, 5, -3}, at);
        EXPECT_TRUE(StepUntil([&] { return Shown<ImpactEffect>() == 1; }, 1));
        engine::List<Ref<ImpactEffect>> impacts;
        engine::Scenes::FindAll(impacts);
        // The check above does not stop the test, so an empty list must not be indexed.
        if (!impacts.IsEmpty()) EXPECT_EQ(impacts[0]->SurfaceType(), surface);
        StepSeconds(0.1f);
        Photo(std::string("ground_") + name, at + Vector3{1, 2, -3}, at);
        // The dust has to vanish before the next shot, or the count of exactly one would be wrong
        // there.
        StepSeconds(3);
    }
    const Vector3 sea{-15, -1.2f, -130};
    // Explosions that are already active in the city are counted first, so the rocket is judged by
    // the difference and not by the total.
    const int explosions = Shown<Explosion>();
    Fire("rocket", sea + Vector3{0, 5, -3}, sea);
    EXPECT_TRUE(StepUntil([&] { return Shown<ImpactEffect>() == 1; }, 1));
    EXPECT_EQ(Shown<Explosion>(), explosions) << "water puts rockets out";
    StepSeconds(0.1f);
    Photo("ground_rocket", sea + Vector3{2, 3, -6}, sea);
}
