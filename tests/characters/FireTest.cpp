/*
 * Tests burning, acid and electricity on people, the skeletons they leave, fires on wrecks, and
 * the pool that lends out effects. Most tests drive one person's HumanFireManager, let time pass
 * with Wait and read the result as lost health and as the number of flame effects in the scene.
 * Lost health adds up within a test, so expected values include all the damage dealt before.
 */
#include "characters/Street.h"
#include "engine/animation/Animator.h"
#include "engine/scene/Scene.h"
#include "world/characters/damage/FireManager.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/damage/SkeletonEmitter.h"
#include "world/population/SmartPooler.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/ParticlesGroup.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using engine::Ref;

namespace {

struct Fires : Street {
    Fires() {
        Add<SmartPooler>();
        Add<EffectsManager>();
        Open();
        person = Person();
        fire = person->GetAgentComponent<HumanFireManager>();
        Wait(0.1f);
    }
    // Counts from the 500 points a fresh person has.
    float Lost() const { return 500 - person->Health()->GetCurrentHealthNumeric(); }
    // Counts mesh effects of every kind, so electricity shows up here as well as fire.
    static int Flames() {
        engine::List<Ref<MeshEffect>> all;
        engine::Scenes::FindAll(all);
        return all.Count();
    }

    Ref<Agent> person;
    Ref<HumanFireManager> fire;
};

}

TEST_F(Fires, EnoughHeatIgnitesForElevenSeconds) {
    fire->Heat(0.6f, {}, 0);
    EXPECT_FALSE(fire->IsBurning());
    // Heat adds up: 0.6 is not enough, 1.1 is. Each unit also costs two points of health, which
    // gives the 2.2 below.
    fire->Heat(0.5f, {}, 0);
    EXPECT_TRUE(fire->IsBurning() && !fire->IsBurningByAcid());
    EXPECT_NEAR(Lost(), 2.2f, 0.001f);
    Wait(1);
    EXPECT_NEAR(Lost(), 27.2f, 0.01f);
    EXPECT_EQ(Flames(), 1);
    // The fire is now 10.9 seconds old and has hurt at 0, 2, 4, 6, 8 and 10 seconds. Six times 25
    // makes 150, plus the 2.2 from heating.
    Wait(9.9f);
    EXPECT_NEAR(Lost(), 152.2f, 0.01f); // at once, then every two seconds
    Wait(0.3f);
    EXPECT_TRUE(!fire->IsBurning() && Flames() == 0);

    // Water puts it out; a fire that was lit again lasts from then on.
    fire->StartFire({}, true, {});
    Wait(8);
    EXPECT_TRUE(fire->IsBurningByAcid());
    // Lighting again starts the time anew and turns acid into plain fire. 16 seconds after the
    // first start it still burns, with one flame effect rather than two.
    fire->StartFire({}, false, {});
    Wait(8);
    EXPECT_TRUE(fire->IsBurning() && !fire->IsBurningByAcid() && Flames() == 1);
    fire->StopFire();
    Wait(0.1f);
    EXPECT_TRUE(!fire->IsBurning() && Flames() == 0);
    // Who is gone when the flames arrive does not get them.
    fire->StartFire({}, false, {});
    // The flames arrive some time after StartFire, so the despawn comes first and they must not
    // appear.
    person->Despawn();
    Wait(0.5f);
    EXPECT_EQ(Flames(), 0);
}

TEST_F(Fires, OneShockUntilSomethingStopsIt) {
    fire->StartElectricity({}, 30);
    Wait(0.5f);
    // A second shock while the first still runs does no damage.
    fire->StartElectricity({}, 30);
    EXPECT_TRUE(fire->IsElectrified() && Lost() == 30 && Flames() == 1);
    Wait(2);
    EXPECT_TRUE(!fire->IsElectrified() && Flames() == 0);
    fire->StartElectricity({}, 30);
    // The shock has ended by itself, yet a new one is still refused. Only StopElectricity makes
    // the person receptive again, which brings the loss to 60.
    EXPECT_EQ(Lost(), 30);
    fire->StopElectricity();
    fire->StartElectricity({}, 30);
    EXPECT_EQ(Lost(), 60);
}

TEST_F(Fires, LeaveTheMatchingSkeleton) {
    // The kind of the deadly damage picks the skeleton, but a victim already on fire leaves one
    // even after a punch. The last case expects none, so the skeletons of earlier rounds must be
    // out of the way by then.
    const struct {
        DamageTypes kind;
        bool isBurning;
        const char* skeleton;
    } cases[] = {{DamageTypes::Burn, false, "charred"},
                 {DamageTypes::Acid, false, "acid"},
                 {DamageTypes::Electricity, false, "electric"},
                 {DamageTypes::Punch, true, "skeleton"},
                 {DamageTypes::Acid, false, "acid"},
                 {DamageTypes::Punch, false, nullptr}};
    for (const auto& one : cases) {
        SCOPED_TRACE(&one - cases);
        const auto victim = Person({-4, 1, 0});
        if (one.isBurning) victim->GetAgentComponent<HumanFireManager>()->StartFire({}, false, {});
        victim->Health()->Kill({}, one.kind, 0);
        // The body stays for about a second: it is still there at 0.9 and has been replaced at
        // 1.1.
        Wait(0.9f);
        EXPECT_TRUE(victim->IsSpawned());
        const auto head = victim->Animator()->Bone(engine::HumanBone::Head)->Position();
        Wait(0.2f);
        EXPECT_EQ(victim->IsSpawned(), !one.skeleton);
        const auto skeleton = engine::Scenes::Find<App::Skeleton>();
        ASSERT_EQ(bool(skeleton), bool(one.skeleton));
        if (!skeleton) continue;
        EXPECT_NE(skeleton->Sceneling()->Name().find(one.skeleton), std::string::npos) << skeleton->Sceneling()->Name();
        // The skeleton takes over the pose of the body, so its head starts close to where the
        // victim's head was.
        EXPECT_LT(
            Distance(skeleton->FindComponent<engine::Animator>()->Bone(engine::HumanBone::Head)->Position(), head),
            0.6f);
        // The skeleton goes back to the pool in 2 seconds. At 1.5 it has collapsed and still
        // carries an effect, and at 2.5 it is inactive.
        skeleton->FindComponent<Poolable>()->UpdatePushTime(2);
        Wait(1.5f);
        EXPECT_LT(skeleton->FindComponent<engine::Animator>()->Bone(engine::HumanBone::Head)->Position().y, 1.5f);
        EXPECT_GE(Flames(), 1);
        Wait(1);
        EXPECT_FALSE(skeleton->Sceneling()->IsActive());
    }
}

TEST_F(Fires, WreckFiresAreExtinguishedByCooling) {
    const auto wreck = AddFrom(
        R"({"components": {"VehicleComponents": {}, "FireManager": {"wreckFire": "#fire"}}, "children": {"fire": {}}})");
    const auto fire = wreck->FindComponent<FireManager>();
    fire->Initialize(wreck->FindComponent<VehicleComponents>());
    // Cools in quarter-second slices and tells whether any of them put the fire out. The 0.01
    // keeps a rounding rest from adding a slice.
    const auto cool = [&](float seconds) {
        bool isOut = false;
        for (; seconds > 0.01f; seconds -= 0.25f) fire->Update(0.25f), isOut |= fire->CoolDown(0.25f);
        return isOut;
    };
    EXPECT_TRUE(fire->IsWreck() && fire->IsInFire() && !cool(2));
    // 25 seconds without cooling lie between the first two seconds, which were not enough, and the
    // one that finishes the job.
    for (int i = 0; i < 100; ++i) fire->Update(0.25f);
    EXPECT_TRUE(cool(1) && !fire->IsInFire());
    wreck->FindChild("fire")->SetActive(true);
    cool(2);
    wreck->FindChild("fire")->SetActive(false);
    // This update sees the fire object inactive. Cooling then has nothing to put out, even though
    // it adds up to 4 seconds, more than the 3 that sufficed above.
    fire->Update(0.25f);
    EXPECT_FALSE(cool(2));
}

TEST_F(Fires, ComeFromThePoolAndReturn) {
    const auto pooler = director->SmartPooler();
    const engine::Held<engine::Blueprint> blueprint =
        engine::Assets::Load<engine::Blueprint>("Assets/templates/effects/humanfire.blueprint.json");
    Ref<Poolable> poolable;
    const auto first = pooler->Pop(blueprint, {1, 2, 3}, {}, poolable);
    // A LifeRef follows one use of the pooled object: it turns empty once the object is returned,
    // while the plain reference keeps working.
    const engine::LifeRef<Poolable> life = poolable;
    EXPECT_TRUE(poolable->IsNew && first->IsActive() && life);
    EXPECT_NE(pooler->Pop(blueprint), first);
    poolable->UpdatePushTime(0.5f);
    Wait(0.6f);
    EXPECT_TRUE(!first->IsActive() && !life);
    poolable->Push(); // twice is once
    EXPECT_EQ(pooler->Pop(blueprint, {4, 5, 6}, {}, poolable), first);
    EXPECT_TRUE(!poolable->IsNew && first->IsActive() && first->Position() == engine::Vector3(4, 5, 6));
    // Had the second Push added the object again, the pool would now hand out the same one twice.
    EXPECT_NE(pooler->Pop(blueprint), first);
    Wait(0.6f);
    EXPECT_FALSE(first->IsActive()); // the time counts again
}
