/*
 * Checks explosions through Range's Explode, which takes a pooled instance and sets it off with
 * the test's weapon record. The first test walks six kinds through the same scene of two people, a
 * crate, a phone booth and a tree, and compares damage, falls, statuses and breakage before
 * waiting for the instance to be released. The others start a second blast from inside the first
 * one's damage event, and watch the camera while a large blast shakes it.
 */
#include "Range.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/FearData.h"
#include "world/characters/damage/StatusEffectsManager.h"
#include "world/props/DestroyableVegetation.h"

using namespace App;
using namespace support;
using engine::Ref, engine::Vector3;

class ExplosionTest : public Range {};

TEST_F(ExplosionTest, EachKindHitsWhatIsNearOnceAndGoesBackToItsPool) {
    struct Case {
        const char* name;
        bool throwsDown, leavesStatus, breaksProps, breaksTrees;
    };
    weapon.m_IgnoreImpactEffect = true;
    for (const Case& kind : {Case{"small", true, false, true, false},
                             {"medium", true, false, true, true},
                             {"large", true, false, true, true},
                             {"plasma", true, false, true, false},
                             {"freezing", false, true, false, false},
                             {"gas", false, true, true, false}}) {
        SCOPED_TRACE(kind.name);
        // The blast is at x 0, so near stands 1.5 to the side and is hit, while far stands 7 away
        // and must keep its 100 points.
        const auto near = Target({1.5f, 0, 12}), far = Target({-7, 0, 12});
        const auto crate =
            Place(Template("breakable/crate").address.c_str(), {-2, 0, 12})->FindComponent<DestroyableVegetation>();
        director->Register(crate.As<IGameplayObject>());
        const auto booth = Place("Assets/city/PhoneBooth.blueprint.json", {-1, 0, 14}),
                   tree = Place("Assets/city/TreeRound.blueprint.json", {1, 0, 14});
        StepFrames(2);

        const auto explosion = Explode(kind.name, {0, 0.3f, 12});
        // Range sets the damage to 30, so a single hit leaves 100 - 30 = 70. A second hit by the
        // same blast would leave 40.
        EXPECT_NEAR(Points(near), 70, 0.2f);
        EXPECT_EQ(Points(far), 100);
        EXPECT_EQ(Ragdoll(near)->Ragdolled(), kind.throwsDown);
        EXPECT_EQ(bool(director->StatusEffectsManager()->GetActiveEffectOnTarget(near)), kind.leavesStatus);
        EXPECT_EQ(crate->IsDestroyed(), kind.breaksProps);
        EXPECT_EQ(!booth->IsActive(), kind.breaksProps);
        EXPECT_EQ(!tree->IsActive(), kind.breaksTrees);
        for (const char* moment : {"_1", "_2", "_3"}) {
            // The waits add up, so the pictures are taken about 0.1, 0.35 and 1.05 seconds after
            // the blast.
            StepSeconds(moment[1] == '1' ? 0.1f : moment[1] == '2' ? 0.25f : 0.7f);
            Photo(std::string("explosion_") + kind.name + moment, {3, 3, 2}, {0, 1.5f, 12});
        }

        EXPECT_TRUE(StepUntil([&] { return !explosion->IsActive(); }));
        // Asking again gives the same object only once it is inactive, so the wait above has to
        // come first.
        EXPECT_EQ(director->ExplosionManager()->GetInstance(Template(std::string("explosions/") + kind.name)),
                  explosion);
        for (const auto& person : {near, far})
            if (person->IsSpawned()) person->Despawn();
        if (crate) crate->Sceneling()->Destroy();
        booth->Destroy();
        tree->Destroy();
    }
}

TEST_F(ExplosionTest, ChainReactionGetsAnInstanceOfItsOwn) {
    const auto first = Target({1, 0, 12}), second = Target({-1, 0, 12}), third = Target({0, 0, 25});
    Ref<Explosion> chained;
    // This runs while the first blast is still dealing its damage, so its instance is in use and
    // the pool has to hand out another.
    first->Health()->OnDamage().Add(first.Get(), [&](auto&&...) { chained = Explode("small", {0, 0, 24}); });
    int noises = 0;
    ServiceLocator::SubscribeMessage(
        MessageID::Noise::Occurred, hero->Health().Get(), [&](const engine::Payload&, const engine::Payload& data) {
            noises += data.As<NoiseData>()->Type == NoiseType::Explosion && data.As<NoiseData>()->Initiator == hero;
        });

    EXPECT_NE(Explode("small", {0.8f, 0, 12}), chained);
    // The first blast is 0.2 from one person and 1.8 from the next. The third stands 13 behind and
    // can only lose his 30 points to the chained blast at z 24, which in turn is too far from the
    // other two to hurt them again.
    for (const auto& person : {first, second, third}) EXPECT_EQ(Points(person), 70);
    EXPECT_EQ(noises, 2);
    // The handler holds references to locals of this test, so it is taken off before they go.
    first->Health()->OnDamage().RemoveAll(first.Get());
}

TEST_F(ExplosionTest, ShakeMovesThePictureButNotTheCameraThatAims) {
    StepSeconds(1);
    const auto camera = engine::Camera::Main()->Sceneling();
    const engine::Quaternion rest = camera->Rotation();
    float widest = 0;
    engine::Loop::Add(
        engine::Phase::AfterLate, "watch",
        [&](float) { widest = std::max(widest, Distance(camera->Forward(), rest * Vector3::Forward)); }, 2000);
    Explode("large", {0, 0, 12});
    // The rotation is compared with its resting value between frames, while the watcher above
    // samples it late within the frame, where the shake shows.
    StepSeconds(1, [&] { EXPECT_TRUE(camera->Rotation() == rest); });
    engine::Loop::Remove("watch");
    // For unit vectors this distance is nearly the angle in radians, so 0.005 is about 0.3
    // degrees.
    EXPECT_GT(widest, 0.005f);
}
