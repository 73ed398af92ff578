/*
 * Leads the hero by simulated keys and measures how he runs, jumps, aims, tires, rides on moving
 * things and gets upright again. Several tests keep the worst value of all frames through the
 * callback of Wait, because a single bad frame would slip between two checks. Places and speeds
 * are mostly in the ground's coordinates, where z is the way the player looks; the test on the
 * roof uses the city's own.
 */
#include "foundation/app/Tags.h"
#include "player/City.h"
#include "world/characters/EnergyScript.h"
#include "world/player/CharacterRotator.h"

using namespace App;
using engine::KeyCode;
using engine::Vector3;

TEST_F(HighGround, StepsOverLowObstaclesSmoothly) {
    struct Way {
        const char* name;
        std::function<void()> build;
        float height;         ///< where it leads to, metres
        float off;            ///< metres that the feet may be off the ground below them meanwhile
        float slowest = 4.1f; ///< metres a second
    };
    const Way ways[] = {
        {"level", [] {}, 0, 0.01f},
        {"kerb", [&] { Box({0, 0, 22}, {4, 0.3f, 40}); }, 0.15f, 0.15f},
        {"down a kerb", [&] { Box({0, 0, -16}, {4, 0.3f, 40}); }, 0, 0.16f},
        {"stairs",
         [&] {
             // Each box stands on the ground and is 0.18 higher than the one before. Its front
             // edge lies at 22 - 20 + 0.3 * i, so the first step comes at z 2 and each tread is
             // 0.3 deep.
             for (int i = 0; i < 14; ++i)
                 Box({0, 0.09f * float(i + 1), 22 + 0.3f * float(i)}, {4, 0.18f * float(i + 1), 40});
         },
         2.52f, 0.2f},
        {"doorstep",
         [&] {
             const auto house = engine::Assets::Load<engine::Blueprint>("Assets/city/HouseRow.blueprint.json");
             house->Instantiate(ground)->SetLocalPose({-2.9f, 0, 9.5f}, engine::Quaternion::Euler(0, 180, 0),
                                                      Vector3::One);
             // As a trigger it marks the space from z 2 to 6 without blocking him, and the ray
             // below passes through it. The speed limit of 0 for this way only asks that he never
             // stops or turns back.
             const auto door = Box({0, 1.5f, 4}, {4, 3, 4}); // where nobody climbs
             door->FindComponent<engine::Collider>()->SetTrigger(true);
             door->SetTag(Tags::NotClimb);
         },
         0.3f, 0.18f, 0},
        {"slope", [&] { Box({0, -0.5f, 2}, {4, 1, 60}, -25); }, 2.1f, 0.04f, 3.1f},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        for (const auto& box : ground->Children())
            if (box->SiblingIndex() > 0) box->Destroy();
        way.build();
        Put({0, 0.3f, -2});
        Hold(KeyCode::W);
        // The run-up is not measured, or the start from rest would count as the slowest moment.
        // The kerb and the stairs begin four metres ahead of where he is put.
        Wait(0.5f);
        float off = 0, slowest = 10;
        Wait(1.8f, [&] {
            const auto below = engine::Physics::CastRay(hero->Position() + Vector3::Up, Vector3::Down, 2,
                                                        {.hitsTriggers = false, .without = hero->Sceneling()});
            // A ray from one metre above his feet gives 1 on contact; 0.95 or 1.05 both count as
            // 0.05 off.
            off = std::max(off, std::abs(below.distance - 1));
            slowest = std::min(slowest, Velocity().z);
        });
        Hold(KeyCode::W, false);
        Wait(0.5f);
        EXPECT_NEAR(Place().y, way.height, 0.1f);
        EXPECT_LT(off, way.off);
        EXPECT_GT(slowest, way.slowest);
    }
}

TEST_F(HighGround, RunsAgainstATableNotOnToIt) {
    // The top lies at 0.42 + 0.425 = 0.845 and the front face at z 3. He should come to rest 0.3
    // before that face, at 2.7, running or sprinting.
    Box({0, 0.42f, 4}, {4, 0.85f, 2});
    for (const bool isFast : {false, true}) {
        Put({0, 0, -2});
        Hold(KeyCode::LeftShift, isFast);
        Hold(KeyCode::W);
        float highest = 0;
        Wait(2.5f, [&] { highest = std::max(highest, Place().y); });
        Hold(KeyCode::W, false);
        Hold(KeyCode::LeftShift, false);
        EXPECT_LT(highest, 0.1f);
        EXPECT_NEAR(Place().z, 2.7f, 0.1f);
    }
}

TEST_F(HighGround, RespondsToInputImmediately) {
    Hold(KeyCode::W);
    // Two frames at 60 a second: he must already be moving by then.
    Wait(2 / 60.f);
    EXPECT_GT(Velocity().z, 1);
    Wait(0.2f);
    EXPECT_GT(Velocity().z, 4);

    // He is still running forward at this point. The way he needs to brake and the way he runs
    // back nearly cancel out, so after half a second he is close to this place again.
    const Vector3 start = Place(); // about turn
    Hold(KeyCode::W, false);
    Hold(KeyCode::S);
    Wait(0.5f);
    EXPECT_LT(Velocity().z, -4);
    EXPECT_NEAR(Place().z, start.z, 1.2f);

    Hold(KeyCode::S, false);
    const Vector3 end = Place();
    Wait(0.5f);
    EXPECT_LT(Distance(Place(), end), 0.45f);
    EXPECT_LT(Velocity().Length(), 0.01f);
}

// However quickly he obeys: no limb leaps, in whatever part of a step or breath he is told.
TEST_F(HighGround, GaitsBlendSmoothly) {
    struct Change {
        const char* name;
        KeyCode from, to;
    };
    // None stands for no key, which makes these a start from rest, a sprint from rest, a stop and
    // a turn.
    for (const Change& change : {Change{"start", KeyCode::None, KeyCode::W},
                                 {"sprint", KeyCode::None, KeyCode::LeftShift},
                                 {"stop", KeyCode::W, KeyCode::None},
                                 {"about turn", KeyCode::W, KeyCode::S}})
        for (int moment = 0; moment < 6; ++moment) {
            SCOPED_TRACE(change.name + std::to_string(moment));
            Put({0, 0, -40});
            Hold(change.from);
            // The six moments lie a tenth of a second apart, so the change of keys meets the gait
            // at different points.
            Wait(0.8f + 0.1f * float(moment));
            constexpr std::array ends{engine::HumanBone::LeftFoot, engine::HumanBone::RightFoot,
                                      engine::HumanBone::LeftHand, engine::HumanBone::RightHand};
            std::array<Vector3, 4> seen;
            const auto leap = [&] {
                float farthest = 0;
                for (size_t i = 0; i < seen.size(); ++i) {
                    // Measured in his own space, so that running along does not count as movement
                    // of the limbs.
                    const Vector3 now = hero->Sceneling()->PointToLocal(hero->Animator()->Bone(ends[i])->Position());
                    farthest = std::max(farthest, Distance(std::exchange(seen[i], now), now));
                }
                return farthest;
            };
            // Only fills in the first positions, and its result is dropped. Without it the first
            // frame would be measured from the origin and look like a leap.
            leap();
            Hold(change.from, false);
            Hold(change.to);
            float worst = 0;
            Wait(0.5f, [&] { worst = std::max(worst, leap()); });
            EXPECT_LT(worst, 0.25f); // metres a frame; a sprint has 0.2
            Hold(change.to, false);
            Wait(0.5f);
        }
}

TEST_F(HighGround, TheCameraFollowsHimSmoothlyOffARoof) {
    // The ground goes too, since he would land on it instead of falling past the edge.
    for (const auto& box : ground->Children()) box->Destroy();
    // The top lies at height 0 and the far edge at z 0. He starts between 6 and 6.5 metres before
    // it, so he steps off at a different point of his stride each time.
    Box({0, -20, -20}, {20, 40, 40});
    const auto away = [&] {
        return Distance(director->Camera()->Sceneling()->Position(),
                        hero->Animator()->Bone(engine::HumanBone::Hips)->Position());
    };
    for (int start = 0; start < 6; ++start) {
        Put({0, 0, -6 - 0.1f * float(start)});
        Wait(1);
        Hold(KeyCode::LeftShift);
        float before = away(), change = 0, jolt = 0;
        Wait(1.5f, [&] {
            // Here by is how much the distance to the camera changed in this frame, and the jolt
            // is how much that differs from the frame before. Distances of 5.0, 5.1 and 5.4 give
            // changes of 0.1 and 0.3, a jolt of 0.2.
            const float now = away(), by = now - std::exchange(before, now);
            jolt = std::max(jolt, std::abs(by - std::exchange(change, by)));
        });
        Hold(KeyCode::LeftShift, false);
        EXPECT_LT(jolt, 0.28f) << start; // metres
        // Makes sure that he really fell, since a run that stayed on the roof would prove nothing.
        EXPECT_LT(Place().y, -5);
    }
}

TEST_F(HighGround, JumpsWithWeightAndRunsOn) {
    struct Jump {
        KeyCode with;
        float speed, height;
    };
    // The speed is the least he may have from take-off until after landing, and the height is
    // where the jump peaks, give or take 0.3.
    for (const Jump& jump : {Jump{KeyCode::W, 2.7f, 3.2f}, {KeyCode::LeftShift, 3.8f, 7.2f}}) {
        Put({0, 0, -60});
        Hold(jump.with);
        Wait(0.6f);
        Hold(KeyCode::Space);
        Wait(0.1f);
        Hold(KeyCode::Space, false);
        float top = 0, slowest = 10, lowest = 0;
        Wait(2.5f, [&] {
            top = std::max(top, Place().y);
            // Catches him sinking into the ground as he lands, for which 2 centimetres are
            // allowed.
            lowest = std::min(lowest, Place().y);
            slowest = std::min(slowest, Velocity().z);
        });
        Hold(jump.with, false);
        EXPECT_NEAR(top, jump.height, 0.3f);
        EXPECT_GT(lowest, -0.02f);
        EXPECT_GT(slowest, jump.speed);
        EXPECT_TRUE(hero->CharacterControl()->Grounded());
    }
}

TEST_F(HighGround, AimsWhereThePlayerLooksAndWalksSlowlyMeanwhile) {
    // Turned away from where the player looks, so aiming has to bring him round. A product above
    // 0.99 means within about 8 degrees.
    hero->Sceneling()->Rotate({0, 180, 0});
    Hold(KeyCode::MouseRight);
    Wait(0.6f);
    EXPECT_TRUE(hero->PlayerController()->IsAimingShooting());
    EXPECT_GT(Dot(hero->Sceneling()->Forward(), ground->Forward()), 0.99f);
    for (const auto& [key, way] : {std::pair{KeyCode::W, Vector3{0, 0, 1}},
                                   {KeyCode::S, {0, 0, -1}},
                                   {KeyCode::A, {-1, 0, 0}},
                                   {KeyCode::D, {1, 0, 0}}}) {
        Hold(key);
        Wait(1);
        // Each way has length 1, so the product is his speed in that direction: between 0.7 and
        // 2.3 metres a second.
        EXPECT_NEAR(Dot(Velocity(), way), 1.5f, 0.8f)
            << way.x << ' ' << way.z << ' ' << Velocity().x << ' ' << Velocity().z;
        Hold(key, false);
        Wait(0.5f);
    }
    Hold(KeyCode::MouseRight, false);
    Wait(0.1f);
    EXPECT_FALSE(hero->PlayerController()->IsAimingShooting());
}

TEST_F(HighGround, RidesOnWhatMoves) {
    const auto raft = engine::Sceneling::Create("raft");
    raft->SetPosition(ground->PointToWorld({0, 1, 0}));
    raft->AddComponent<engine::BoxCollider>()->SetSize({4, 0.4f, 4});
    const auto body = raft->AddComponent<engine::Body>();
    // Kinematic, so neither gravity nor his weight moves the raft, only the MoveTo below.
    body->SetKinematic(true);
    // The top of the raft lies at 1 + 0.2 = 1.2, and he drops the last 0.1 on to it.
    Put({0, 1.3f, 0});
    const auto away = [&] { return (hero->Position() - raft->Position()).Flat(); };
    const Vector3 start = away();
    // At 60 frames a second this is 6 metres a second sideways, 1 up and 2 forward. He must keep
    // his place on the raft, not merely stay above it.
    Wait(3, [&] { body->MoveTo(raft->Position() + Vector3(6, 1, 2) / 60, raft->Rotation()); });
    EXPECT_LT(Distance(away(), start), 0.2f);
    EXPECT_NEAR(hero->Position().y - raft->Position().y, 0.2f, 0.05f);
}

// On the balloon of the highest roof he hung in the air for as long as one waited.
TEST_F(City, DoesNotBounceWhereItGetsTooSteepToStand) {
    for (const float x : {824.6f, 825.0f, 825.2f}) {
        SCOPED_TRACE(x);
        hero->Sceneling()->SetPose({x, 206, 702.5f}, engine::Quaternion::Euler(0, 270, 0));
        hero->Rigidbody()->SetVelocity({});
        float lowest = hero->Position().y, risen = 0;
        Wait(2, [&] {
            // The lowest point is updated first, so the rise is always counted from the lowest so
            // far. Heights of 206, 205, 205.3 and 204 give 0.3, and falling further does not add
            // to it.
            lowest = std::min(lowest, hero->Position().y);
            risen = std::max(risen, hero->Position().y - lowest);
        });
        // He starts at 206, so this fails if he hangs where he was put.
        EXPECT_LT(lowest, 205);
        EXPECT_LT(risen, 0.5f);
    }
}

TEST_F(HighGround, SprintsUntilHeIsTired) {
    Hold(KeyCode::LeftShift); // without a direction: where the player looks
    hero->Sceneling()->Rotate({0, 120, 0});
    Wait(1);
    EXPECT_GT(Velocity().z, 7.5f);
    // Uses up exactly what he has left. The key stays held to the end of the test, so only his
    // energy decides how fast he runs.
    hero->EnergyManager()->ConsumeEnergy(hero->EnergyManager()->CurrentEnergy());
    Wait(0.7f);
    EXPECT_LT(Velocity().z, 4.5f);
    Wait(1);
    EXPECT_LT(Velocity().z, 4.5f); // not before he has some breath again
    // A negative amount gives energy back.
    hero->EnergyManager()->ConsumeEnergy(-20);
    Wait(0.7f);
    EXPECT_GT(Velocity().z, 7.5f);
}

TEST_F(HighGround, RotatesUprightAboutAFixedPivot) {
    // One metre above his origin, so a turn about his feet would swing this point away and show up
    // as distance.
    const auto pivot = engine::Sceneling::Create("middle", hero->Sceneling());
    pivot->SetLocalPosition({0, 1, 0});
    const auto rotator = hero->CharacterRotator();
    using engine::Quaternion;
    for (const bool isFlip : {false, true}) {
        Put({0, 5, 0});
        // He hangs 5 metres up without gravity, so that nothing but the rotator moves the pivot.
        // Put has already let him fall for a moment, which is why the velocity is cleared once
        // more.
        hero->Rigidbody()->SetUsesGravity(false);
        hero->Rigidbody()->SetVelocity({});
        Wait(0.1f);
        hero->Sceneling()->SetRotation(Quaternion::Euler(100, 40, 0));
        const Vector3 middle = pivot->Position();
        if (isFlip)
            rotator->Flip(pivot);
        else
            rotator->StandUp(Quaternion::Euler(0, 70, 0), pivot);
        Wait(0.1f);
        EXPECT_TRUE(rotator->FixingRotation);
        // Only standing up has to hold the pivot still, within 2 centimetres. Both kinds must
        // finish within the next second and leave him upright.
        if (!isFlip) EXPECT_LT(Distance(pivot->Position(), middle), 0.02f);
        Wait(1);
        EXPECT_FALSE(rotator->FixingRotation);
        EXPECT_GT(hero->Sceneling()->Up().y, 0.999f);
        hero->Rigidbody()->SetUsesGravity(true);
    }
}
