/*
 * Steps a hero and his camera through the game loop and measures how the eye moves. The tests
 * share the Shot fixture: each picks a camera, lets it settle, and reads Eye() or rig->Distance()
 * while the hero moves, the rig turns or boxes stand around Hero(). Leaps are differences between
 * neighbouring readings, so the settling has to come before the first one; otherwise the approach
 * to the rest position would count as a leap.
 */
#include "foundation/app/Layers.h"
#include "player/camera/Shot.h"

ENGINE_DESCRIBE(Stage) {}

// Nothing in the picture may jump, whatever the hero does and however long the frames last.
TEST_F(Shot, FollowsSmoothlyAtAnyFrameRate) {
    for (const bool isAiming : {false, true}) {
        SCOPED_TRACE(isAiming ? "aiming" : "on the way");
        if (isAiming)
            cameras->SetPlayerAimingShootingCamera({});
        else
            cameras->SetPlayerCamera();
        Wait(2);
        // The last leg of the way is "stand", so the hero is at rest here in the second round too.
        // The camera has to come back to this distance at the end.
        const float rest = (Eye() - Hero()).Length();
        struct {
            const char* what;
            Vector3 velocity;
            float seconds;
        } const way[] = {{"run", {0, 0, 6}, 2},    {"turn", {6, 0, 0}, 2},   {"climb", {0, 3, 0}, 2},
                         {"fall", {0, -15, 0}, 1}, {"dive", {0, -35, 0}, 1}, {"stand", {}, 2}};
        Vector3 seen = Eye() - Hero(), speed;
        float farthest = 0;
        int frame = 0;
        for (const auto& leg : way) {
            // Must be read before SetVelocity replaces the old velocity. If he still runs at {0,
            // 0, 6} when "turn" begins, the change is the length of {6, 0, -6}, about 8.5, and the
            // camera may jolt by less than 1.7.
            const float change = (leg.velocity - hero->Velocity()).Length();
            float worst = 0;
            hero->SetVelocity(leg.velocity);
            for (float t = 0; t < leg.seconds; ++frame) {
                // Frames 0, 3, 6 and so on last 22 ms, the two between them 7 ms each. A camera
                // that moved by a fixed share per frame, whatever the time, would show up as a
                // jolt.
                const float delta = frame % 3 ? 1 / 144.f : 1 / 45.f;
                Loop::Step(delta);
                t += delta;
                // The exchange stores the new offset and hands back the old one, which gives the
                // speed of the eye relative to the hero: zero for a camera that keeps pace with
                // him, however fast he is.
                const Vector3 now = Eye() - Hero(), newSpeed = (now - std::exchange(seen, now)) / delta;
                // Metres a second, between two frames.
                const float jolt = (newSpeed - std::exchange(speed, newSpeed)).Length();
                // The turn to a new velocity may be felt for a tenth of a second. The drift from
                // the rest distance counts from the first frame.
                if (t > 0.1f) worst = std::max(worst, jolt);
                farthest = std::max(farthest, std::abs(now.Length() - rest));
            }
            EXPECT_LT(worst, 0.2f * change) << leg.what;
        }
        EXPECT_LT(farthest, 1);
        EXPECT_NEAR((Eye() - Hero()).Length(), rest, 0.01f);
    }
}

TEST_F(Shot, OnlyOccludersPullTheCameraIn) {
    cameras->SetPlayerCamera();
    Wait(0.5f);
    const Vector3 back = (Eye() - Hero()).Flat().Unit();
    const float rest = rig->Distance();
    struct Case {
        const char* name;
        engine::Sight sight;
        bool isLoose, isInTheWay;
    };
    for (const Case& each : {Case{"wall", engine::Sight::Blocks, false, true},
                             {"tree", engine::Sight::Fades, false, false},
                             {"railing", engine::Sight::Ignored, false, false},
                             {"wall of a crate that was run over", engine::Sight::Blocks, true, false}}) {
        SCOPED_TRACE(each.name);
        const auto thing = Sceneling::Create("thing");
        thing->SetPosition(Hero() + back * 2.5f + Vector3::Up);
        const auto box = thing->AddComponent<engine::BoxCollider>();
        box->SetSize({2, 4, 0.5f});
        box->SetSight(each.sight);
        if (each.isLoose) thing->AddComponent<engine::Body>();
        Loop::Step(0.1);
        // Compares two booleans, so a tree that draws the camera in fails just like a wall that
        // does not. The one step of 0.1 seconds has to suffice for the half metre.
        EXPECT_EQ(rig->Distance() < rest - 0.5f, each.isInTheWay);
        // The next case needs the camera at its full distance again, so the obstacle goes first
        // and the return is checked as well.
        thing->DestroyNow();
        Wait(2);
        EXPECT_NEAR(rig->Distance(), rest, 0.01f);
    }
}

// Looking around in a narrow room: never through a wall, never with a leap.
TEST_F(Shot, StaysInsideARoom) {
    const auto wall = [&](Vector3 place, Vector3 size) {
        const auto object = Sceneling::Create("wall");
        object->SetPosition(Hero() + place);
        object->AddComponent<engine::BoxCollider>()->SetSize(size);
    };
    // The boxes are a metre thick, so their inner faces leave a room 4 metres wide (2.5 - 0.5 to
    // each side), 6 long and 2.5 high, with the floor at the height of Hero().
    for (const float side : {-1.f, 1.f}) {
        wall({side * 2.5f, 0, 0}, {1, 10, 20});
        wall({0, 0, side * 3.5f}, {20, 10, 1});
        wall({0, side > 0 ? 3.f : -0.5f, 0}, {20, 1, 20});
    }
    cameras->SetPlayerCamera();
    for (const float aside : {0.f, 1.6f}) { // in the middle, and with the back to a wall
        // Translations add up: 0, then 1.6, which leaves 0.4 metres to the face of the wall at 2.
        hero->Sceneling()->Translate({aside, 0, 0});
        Wait(1);
        float last = rig->Distance(), leap = 0;
        // Twelve seconds of four full turns, 2 degrees a frame, while the pitch swings between -60
        // and 60 about every 314 frames.
        for (int i = 0; i < 720; ++i) {
            rig->SetRotation(Quaternion::Euler(60 * std::sin(float(i) / 50), float(i) * 2, 0));
            Loop::Step(1 / 60.0);
            EXPECT_TRUE(engine::Physics::IsSphereFree(Eye(), 0.12f)) << aside << ' ' << i;
            leap = std::max(leap, std::abs(rig->Distance() - std::exchange(last, rig->Distance())));
        }
        EXPECT_LT(leap, 0.25f) << aside;
    }
}

// Walls are open from within. A thin one would be seen from its other side, unless it is so narrow that one sees past
// it.
TEST_F(Shot, ShowsTheHeroWithHisBackToAHouse) {
    const auto house = Sceneling::Create("house");
    house->AddComponent<engine::BoxCollider>();
    cameras->SetPlayerCamera();
    struct Case {
        const char* name;
        Vector3 size;
        float nearest, farthest;
    };
    for (const auto& [name, size, nearest, farthest] : {Case{"house", {20, 10, 10}, 2.2f, 2.5f},
                                                        {"fence", {20, 10, 0.5f}, 0, 0.8f},
                                                        {"pillar", {1, 10, 0.5f}, 2.2f, 2.5f}}) {
        SCOPED_TRACE(name);
        house->FindComponent<engine::BoxCollider>()->SetSize(size);
        // The near face is 0.4 metres behind him whatever the depth: the house has its centre at
        // -5.4 and half a depth of 5, the fence -0.65 and 0.25.
        house->SetPosition(Hero() + Vector3{0, 0, -0.4f - size.z / 2});
        rig->SetRotation(Quaternion::Euler(8, 0, 0));
        Wait(2);
        EXPECT_GT(rig->Distance(), nearest);
        EXPECT_LT(rig->Distance(), farthest);
    }
}

// As when a glide begins beside the house that the hero has just left.
TEST_F(Shot, FollowsSmoothlyWhenItBeginsToStayBesideAWall) {
    const auto house = Sceneling::Create("house");
    house->SetPosition(Hero() + Vector3{0, 0, -5.4f});
    house->AddComponent<engine::BoxCollider>()->SetSize({20, 10, 10});
    engine::List<Ref<engine::Component>> parts;
    rig->Sceneling()->FindAllInChildren(parts);
    for (const auto& part : parts)
        if (part->DescribedType().Name() == "CameraFraming") part->SetEnabled(false); // the test frames him
    cameras->SetPlayerCamera();
    rig->SetRotation(Quaternion::Euler(8, 60, 0));
    Wait(2);
    // Switched on only after the camera has settled without it, so that the leap measured from
    // here on is that of the transition.
    rig->SetFraming({.staysBesideWalls = true});
    Vector3 last = Eye();
    float leap = 0;
    Wait(0.5f, [&] { leap = std::max(leap, Distance(std::exchange(last, Eye()), Eye())); });
    EXPECT_LT(leap, 0.35f);
}

// From there one would see it from within.
TEST_F(Shot, StaysOutsideAWallIntoWhichACrashPressesHim) {
    const auto house = Sceneling::Create("house");
    house->SetPosition(Hero() + Vector3{0, 0, 15});
    house->AddComponent<engine::BoxCollider>()->SetSize({20, 10, 10}); // its front is 10 metres ahead
    cameras->SetPlayerCamera();
    rig->SetRotation(Quaternion::Euler(8, 0, 0));
    Wait(1);
    hero->SetVelocity({0, 0, 30});
    // The plane of the front. At 30 metres a second he reaches it in about a third of a second.
    const float wall = Hero().z + 10;
    ASSERT_TRUE(support::StepUntil([&] { return Hero().z > wall - 0.3f; }));
    hero->SetVelocity({});
    hero->Sceneling()->SetPosition({Hero().x, Hero().y, wall + 0.2f});
    float nearest = 9;
    // Turns negative once the eye is behind the front, so the minimum also catches a single
    // reading inside the house.
    Wait(0.5f, [&] { nearest = std::min(nearest, wall - Eye().z); });
    EXPECT_GT(nearest, 1.5f);
}

// The corners that he passes would press it into his back for a moment, and throw it up and down.
TEST_F(Shot, StaysAwayFromWhoeverRunsThroughAGapBetweenHousesAtASlant) {
    // Inner faces at 5.5 - 5 = 0.5 metres on either side make a lane one metre wide. The pairs
    // reach from 8 to 13.8 and from 14 to 19.8 metres ahead; in 2 seconds at 15 metres a second he
    // runs 30 metres and leaves both behind.
    for (const float side : {-1.0f, 1.0f})
        for (const float end : {8.0f, 14.0f}) {
            const auto house = Sceneling::Create("house");
            house->SetPosition(Hero() + Vector3{side * 5.5f, 0, end + 2.9f});
            house->AddComponent<engine::BoxCollider>()->SetSize({10, 10, 5.8f});
        }
    cameras->SetPlayerCamera();
    rig->SetRotation(Quaternion::Euler(8, 35, 0));
    Wait(1);
    hero->SetVelocity({0, 0, 15});
    float nearest = 9, leap = 0;
    Vector3 last = Eye() - Hero();
    Wait(2, [&] {
        // Relative to him, so his own run does not count as a leap.
        const Vector3 now = Eye() - Hero();
        nearest = std::min(nearest, now.Length());
        leap = std::max(leap, Distance(std::exchange(last, now), now));
    });
    EXPECT_GT(nearest, 1.8f);
    EXPECT_LT(leap, 0.5f);
}

TEST_F(Shot, IsAboveTheWaterWithASwimmerAndBelowItWithADiver) {
    const auto water = Sceneling::Create("water");
    water->SetLayer(Layers::Water);
    const auto volume = water->AddComponent<engine::BoxCollider>();
    volume->SetSize({50, 20, 50});
    volume->SetTrigger(true);
    cameras->SetPlayerCamera();
    for (const float depth : {-1.0f, 0.5f, 3.0f}) { // of what it looks at
        const float surface = Hero().y + 1 + depth;
        // The volume is 20 high, so its top lies exactly at the surface.
        water->SetPosition({10, surface - 10, 10});
        for (const float pitch : {-40.0f, -10.0f, 10.0f, 60.0f}) {
            rig->SetRotation(Quaternion::Euler(pitch, 0, 0));
            Wait(1);
            // The sign turns the comparison round for the diver: at a depth of 3 an eye 0.3 metres
            // below the surface gives -0.3 * -1 = 0.3 and passes.
            EXPECT_GT((Eye().y - surface) * (depth < 1 ? 1 : -1), 0.25f) << depth << " deep, " << pitch << " down";
        }
    }
}

TEST_F(Shot, FramesARagdolledHero) {
    const auto ground = Sceneling::Create("ground");
    // The top is at 0.4 + 0.5 = 0.9 metres, so Hero() itself lies inside the box, and the camera
    // must still not be pulled in or pushed under.
    ground->SetPosition(Hero() + Vector3(0, 0.4f, 0)); // up to a hand below what the camera looks at
    ground->AddComponent<engine::BoxCollider>()->SetSize({50, 1, 50});
    cameras->SetPlayerCamera();
    Wait(1);
    EXPECT_GT(rig->Distance(), 3);
    EXPECT_GT(Eye().y, Hero().y + 1);
}
