/*
 * Tests the rope by handing RopeController a ray hit and checking, after a fixed wait, where the
 * hero is and what he does. Places are given in the ground's own coordinates; Aim turns them into
 * world space and casts the ray from a point of its own, so the target does not depend on where he
 * stands. One test lets the controller look for a target itself, along the camera's view.
 */
#include "engine/core/Json.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Layers.h"
#include "player/City.h"
#include "world/characters/HumanAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/player/ClimbController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/RopeController.h"
#include "world/player/camera/ThirdPersonCamera.h"

using namespace App;
using engine::RayHit;
using engine::Vector3;

namespace {

class Rope : public HighGround {
protected:
    /// At a place on the ground or on a box, as if it were aimed at.
    RayHit Aim(Vector3 from, Vector3 at) const {
        // The second place only gives the direction: the ray goes on for 200 metres and may hit
        // something before or behind it.
        const Vector3 start = ground->PointToWorld(from), end = ground->PointToWorld(at);
        return engine::Physics::CastRay(start, (end - start).Unit(), 200, {.without = hero->Sceneling()});
    }
    engine::Ref<RopeController> rope = hero->RopeController();
};

}

TEST_F(Rope, TakesHimToWallsThatHeClimbsAndToPlacesWhereHeStands) {
    Box({0, 15, 32}, {8, 30, 4}, 0, Layers::Climbable);
    Box({0, 1, -20}, {8, 2, 8}, 0, Layers::Climbable);
    Box({-32, 15, 0}, {4, 30, 8});
    struct Case {
        const char* name;
        Vector3 at;
        bool isWall;
        Vector3 place;
    };
    // On the climbable wall he hangs about 1.3 metres below the hit: 12 becomes 10.7. A hit at 1.5
    // would give 0.2, which is within the tolerance of 1 around the ground.
    for (const Case& each : {Case{"wall", {0, 12, 30}, true, {0, 10.7f, 29.7f}},
                             {"its lower end", {0, 1.5f, 30}, true, {0, 0, 29.7f}},
                             {"roof", {0, 2, -20}, false, {0, 2, -20}},
                             {"a wall that nobody can climb", {-30, 5, 0}, false, {-29.5f, 0, 0}},
                             {"ground", {20, 0, 0}, false, {20, 0, 0}}}) {
        SCOPED_TRACE(each.name);
        // The wall cases leave him climbing, which must end before he is put back.
        hero->ClimbController()->FastStop();
        Put({0, each.isWall ? 0 : 4.0f, 0}); // roofs are seen from above
        const RayHit hit = Aim({0, 20, 0}, each.at);
        ASSERT_TRUE(hit);
        rope->Run(hit);
        EXPECT_TRUE(rope->Running());
        Wait(2.5f);
        EXPECT_FALSE(rope->Running() || rope->FixingRotation);
        EXPECT_EQ(hero->ClimbController()->Running(), each.isWall);
        EXPECT_EQ(hero->PlayerAnimatorHandler()->Roll(), !each.isWall);
        EXPECT_EQ(hero->Rigidbody()->UsesGravity(), !each.isWall);
        EXPECT_LT(Distance(Place(), each.place), each.isWall ? 1 : 4.0f); // he rolls on
        EXPECT_GT(hero->Sceneling()->Up().y, 0.999f);
    }
}

TEST_F(Rope, TakesHimOntoABalconyAndNotIntoItsFloor) {
    Box({0, 15, 32}, {8, 30, 4}, 0, Layers::Climbable);
    Box({0, 10, 29.4f}, {4, 0.3f, 1.2f});
    for (const float height : {0.9f, 1.3f, 1.8f}) {
        hero->ClimbController()->FastStop();
        Put({0, 0, 0});
        // The balcony's floor reaches from 9.85 to 10.15. Hanging 1.3 below the lowest hit, at
        // 11.05, would put him at 9.75, with his body in the floor.
        rope->Run(Aim({0, 11.5f, 20}, {0, 10.15f + height, 30}));
        Wait(3);
        EXPECT_GT(Place().y, 10.05f) << height;
    }
}

TEST_F(Rope, EndsWhenSomethingHoldsHimBack) {
    Box({0, 10, 30}, {8, 20, 4}, 0, Layers::Climbable);
    const RayHit hit = Aim({0, 20, 0}, {0, 10, 28});
    Box({0, 3, 8}, {40, 6, 1});
    // A roof over his head. With the box in front, whose near side is at z 7.5, it shuts off the
    // way up and forwards.
    Box({0, 6, 0}, {40, 1, 20});
    Put({});
    rope->Run(hit);
    Wait(2);
    EXPECT_FALSE(rope->Running());
    EXPECT_LT(Place().z, 8);
    EXPECT_TRUE(hero->CharacterControl()->Grounded());
}

TEST_F(Rope, HoldsOnlyWhatIsInReach) {
    Box({0, 10, 40}, {60, 40, 4}, 0, Layers::Climbable);
    const float yaw = ground->Rotation().EulerAngles().y;
    engine::Scenes::Find<ThirdPersonCamera>()->SetRotation(engine::Quaternion::Euler(-10, yaw, 0));
    Wait(0.2f);
    RayHit hit;
    EXPECT_TRUE(rope->TryFindTargetPosition(hit) && hit.object->Layer() == Layers::Climbable);
    // The wall's face is at z 38, so from here it is 128 metres off.
    Put({0, 0, -90});
    Wait(1);
    EXPECT_FALSE(rope->TryFindTargetPosition(hit));
}

TEST_F(Rope, PullsPeopleOffTheirFeet) {
    const engine::JsonDocument somebody(R"({
        "base": "Assets/templates/human.blueprint.json", "tag": "Enemy", "layer": "Enemy",
        "components": {"CapsuleCollider": {"m_Center": [0, 0.9, 0], "m_Radius": 0.3, "m_Height": 1.8}, "Body": {"m_IsKinematic": true}, "Health": {}, "CivilianEnemyAgent": {}}})");
    struct Case {
        const char* name;
        float far;
        bool isBlocked;
    };
    for (const Case& each : {Case{"near", 20, false}, {"far", 85, false}, {"behind a wall", 20, true}}) {
        SCOPED_TRACE(each.name);
        Put({});
        const auto person =
            engine::Blueprint::Read(somebody.Root(), "somebody")->Instantiate()->FindComponent<HumanAgent>();
        person->Initialize(director, {}, {});
        person->Spawn(ground->PointToWorld({0, 0, each.far}), {}, false);
        Wait(0.2f);
        const RayHit hit = Aim({0, 1, each.far - 5}, {0, 1, each.far});
        // Built after the ray was cast and not removed again, so the blocked case has to come
        // last.
        if (each.isBlocked) Box({0, 1, 10}, {8, 2, 1});
        rope->Run(hit);
        Wait(0.3f);
        EXPECT_TRUE(rope->Running() && person->RagdollHelper()->Ragdolled());
        // Allows for 30 metres a second and some slack: about 1.5 seconds for 20 metres, 3.6 for
        // 85.
        Wait(each.far / 30 + 0.8f);
        EXPECT_FALSE(rope->Running());
        const float gap = Distance(person->RagdollHelper()->hipsBone->Position(), hero->Position());
        // A blocked person stays behind the wall, which stands 10 metres away; the others end up
        // beside the hero.
        EXPECT_TRUE(each.isBlocked ? gap > 9 : gap < 2) << gap;
        EXPECT_LT(Place().Length(), 1.5f);
        person->Despawn();
    }
}
