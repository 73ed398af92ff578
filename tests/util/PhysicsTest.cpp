/*
 * Checks physics helpers against a few boxes and bodies placed by hand: the search for a free
 * place, the choice among ray hits, overlap counts, containment in a turned box, collision modes
 * and settling. The fixture shuts the loop down after each test. PhysicsUtils keeps its hits and
 * colliders in shared static buffers, so within a test the order of calls matters: a later check
 * reads what an earlier call left there.
 */
#include "engine/loop/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "foundation/util/physics/OBBCalc.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "foundation/util/physics/Settling.h"
#include "world/characters/ragdoll/RigidbodyExt.h"
#include "world/characters/ragdoll/RigidbodyStateHolder.h"

using namespace App;
using engine::Collider, engine::Detection, engine::LayerMask, engine::List, engine::RayHit, engine::Ref,
    engine::Sceneling, engine::Vector3;

namespace {

constexpr LayerMask All{LayerMask::Everything};

class PhysicsTools : public testing::Test {
protected:
    ~PhysicsTools() override { engine::Loop::ShutDown(); }
    // The size is the full edge length, not half of it: {6, 2, 6} around x = 50 reaches from 47 to
    // 53.
    static Ref<engine::BoxCollider> Box(Vector3 position, Vector3 size, bool isTrigger = false) {
        const auto box = Sceneling::Create("Box")->AddComponent<engine::BoxCollider>();
        box->Sceneling()->SetPosition(position);
        box->SetSize(size);
        box->SetTrigger(isTrigger);
        return box;
    }
};

}

TEST_F(PhysicsTools, FreePlaceOnRings) {
    const Vector3 pivot{50, 5, 50};
    Box(pivot, {6, 2, 6}); // covers the first rings
    Box(pivot + Vector3(0, 0, 4), {2, 2, 2});
    // A trigger must not block the search. This one reaches from x = -4.5 to 4.5 and z = -8.5 to
    // 0.5 around the pivot, so the expected place {4, 0, 0} lies inside it.
    Box(pivot + Vector3(0, 0, -4), {9, 9, 9}, true);
    // Returns the offset from the pivot. A failed search yields the pivot itself, so it shows up
    // here as zero.
    const auto find = [&](float from, float most, float angle, float step = 1,
                          const std::function<bool(Vector3)>& isValid = {}) {
        return PhysicsUtils::GetValidSpherePosition(pivot, Vector3::Forward, 0.4f, from, most, angle, All, step,
                                                    isValid) -
               pivot;
    };
    // A sphere of 0.4 needs a ring beyond 3.4 to clear the first box. On ring 4 the place ahead is
    // blocked, so a quarter turn gives {4, 0, 0}; with one place per ring, the box ahead ends at 5
    // and ring 6 is the first free one. The upper limit is not tried itself: 1 to 4 finds nothing
    // although ring 4 has room. An angle of 0 falls back to 30 degrees, giving 4 * sin 30 = 2 and
    // 4 * cos 30 = 3.4641.
    const struct {
        float from, most, angle;
        Vector3 place;
    } cases[] = {
        {1, 10, 90, {4, 0, 0}},  // ahead is a box: the next place of the ring
        {1, 10, 360, {0, 0, 6}}, // a single place on each ring
        {1, 4, 90, {}},
        {4, 4, 90, {}},
        {1, 0, 90, {}},
        {-5, -1, 90, {}},
        {4, 4.5f, 0, {2, 0, 3.4641f}}, // every 30 degrees, one ring
    };
    for (const auto& c : cases)
        EXPECT_LT(Distance(find(c.from, c.most, c.angle), c.place), 1e-3f) << c.from << ' ' << c.most << ' ' << c.angle;
    // Rings 10 and 11 are clear of the boxes, so each of their four places is put to isValid: 2 *
    // 4 = 8 questions. Ring 12 is the excluded limit.
    int asked = 0;
    EXPECT_EQ(find(10, 12, 90, 1,
                   [&](Vector3) {
                       ++asked;
                       return false;
                   }),
              Vector3());
    EXPECT_EQ(asked, 8);
    EXPECT_EQ(find(1, 10, 90, 0), Vector3()); // a step of nothing ends
}

TEST_F(PhysicsTools, NearestHitThatPasses) {
    const auto near = Box({0, 5, 5}, Vector3::One), far = Box({0, 5, 9}, Vector3::One);
    const int count = engine::Physics::CastRay(PhysicsUtils::HitList, {0, 5, 0}, Vector3::Forward);
    ASSERT_EQ(count, 2);
    EXPECT_EQ(PhysicsUtils::GetClosestHit(PhysicsUtils::HitList, count).collider, near);
    // The count may be far larger than the two hits stored. The filter turns down the near box,
    // which leaves the far one.
    EXPECT_EQ(PhysicsUtils::GetClosestHit(PhysicsUtils::HitList, 1000,
                                          [&](const RayHit& hit) { return hit.collider != near; })
                  .collider,
              far);
    EXPECT_FALSE(PhysicsUtils::GetClosestHit(PhysicsUtils::HitList, 0));
    // Makes a tie by hand; the far box is then the expected answer, unlike above.
    PhysicsUtils::HitList[1].distance = PhysicsUtils::HitList[0].distance;
    EXPECT_EQ(PhysicsUtils::GetClosestHit(PhysicsUtils::HitList, count).collider, far);
    // After clearing, the same count finds nothing, so entries without a collider are passed over.
    PhysicsUtils::ClearCaches();
    EXPECT_FALSE(PhysicsUtils::GetClosestHit(PhysicsUtils::HitList, count));
}

TEST_F(PhysicsTools, WhatTouchesASphereOrACapsule) {
    Box({0, 5, 0}, Vector3::One);
    Box({0, 5, 0}, Vector3::One, true);
    // The solid box counts and the trigger at the same place does not. The capsule query below
    // does count triggers.
    EXPECT_EQ(PhysicsUtils::GetNumberOfObjectsInRadius({0, 5, 0}, 1, All), 1);
    EXPECT_TRUE(PhysicsUtils::IsValidPosition({0, 8, 0}, 1, All));

    const auto capsule = Sceneling::Create("Man")->AddComponent<engine::CapsuleCollider>();
    capsule->Sceneling()->SetPosition({0.9f, 6, 0});
    // The list already holds the capsule, and results are appended without clearing it or dropping
    // duplicates: 1 + 3 = 4.
    List<Ref<Collider>> found{capsule};
    EXPECT_EQ(PhysicsUtils::GetCapsuleOverlappingColliders(capsule, All, found), 3); // both boxes and itself
    EXPECT_EQ(found.Count(), 4);
    // The shared buffer is emptied after use, so it keeps no references to colliders.
    EXPECT_FALSE(PhysicsUtils::CollidersArray[0]);
    EXPECT_EQ(PhysicsUtils::GetCapsuleOverlappingColliders({}, All, found), 0);
}

TEST_F(PhysicsTools, BoxThatIsTurnedAndScaled) {
    const auto box = Box({10, 5, 0}, {4, 1, 1});
    // The length of 4 doubles to 8 and the quarter turn lays it along z, so the box reaches from z
    // = -4 to 4. That puts 3.9 inside and 4.1 outside, while x = 11 is beyond the half width of
    // 0.5.
    box->Sceneling()->SetEulerAngles({0, 90, 0});
    box->Sceneling()->SetLocalScale({2, 1, 1});
    const OBBCalc obb{engine::Bounds::Around(box->Center(), box->Size()), box};
    EXPECT_TRUE(obb.IsInside({10, 5, 3.9f}));
    EXPECT_FALSE(obb.IsInside({10, 5, 4.1f}) || obb.IsInside({11, 5, 0}));
    EXPECT_FALSE(OBBCalc().IsInside({}));
}

TEST_F(PhysicsTools, BodiesGetASuitableCollisionMode) {
    const auto body = Sceneling::Create("Body")->AddComponent<engine::Body>();
    body->SetDetection(Detection::Discrete);
    // A holder that was never initialized has no mode to give back, so the body gets Continuous.
    // Once initialized it remembers Discrete, which returns after the kinematic phase with its
    // Speculative mode.
    RigidbodyStateHolder before;
    RigidbodyExt::SetIsKinematic(body, false, before);
    EXPECT_EQ(body->Detection(), Detection::Continuous);
    body->SetDetection(Detection::Discrete);
    before.Initialize(body);
    RigidbodyExt::SetIsKinematic(body, true, before);
    EXPECT_TRUE(body->IsKinematic() && body->Detection() == Detection::Speculative);
    RigidbodyExt::SetIsKinematic(body, false, before);
    EXPECT_TRUE(!body->IsKinematic() && body->Detection() == Detection::Discrete);

    EXPECT_FALSE(ScriptlingUtility::IsNullSceneling(body));
    body->Sceneling()->Destroy();
    EXPECT_TRUE(ScriptlingUtility::IsNullSceneling(body));
}

TEST_F(PhysicsTools, WhatCameToRestWhileItWasHeldUpFallsWhenReleased) {
    const auto body = Box({0, 50, 0}, Vector3::One)->Sceneling()->AddComponent<engine::Body>();
    Settling settling;
    // Settling is stepped by hand after each frame of the loop, with the same 0.02 seconds, and is
    // handed the one body through the callback. Fifty steps make one second.
    const auto run = [&](int steps) {
        for (; steps > 0; --steps) {
            engine::Loop::Step(0.02);
            settling.Step(0.02f, [&](const auto& call) { call(*body); });
        }
    };
    body->SetUsesGravity(false);
    body->SetVelocity({0.1f, 0, 0});
    run(50);
    ASSERT_EQ(body->Velocity(), Vector3()); // asleep
    body->SetUsesGravity(true);
    // The small upward speed is as slow as the drift that was put to rest above, so the body must
    // not be stopped again while gravity acts. At about 9.8 a second of falling takes it from 50
    // to roughly 45, well under 47; a sleeping body would stay at 50.
    body->SetVelocity({0, 0.1f, 0}); // gravity needs a moment to turn it round
    run(50);
    EXPECT_LT(body->Sceneling()->Position().y, 47);
}
