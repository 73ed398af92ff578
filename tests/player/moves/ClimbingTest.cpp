/*
 * Sends the hero up a block and checks where climbing begins, where it leads and how it ends. The
 * fixture starts each test in mid-climb with W still held, so a test either goes on from there or
 * first calls Release and FastStop and puts him elsewhere. Places are in the coordinates of the
 * ground, with the wall's face at z = 4 and the way up along y. ExpectStanding describes the state
 * to which an ended climb has to return him.
 */
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "player/City.h"
#include "world/characters/EnergyScript.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using engine::KeyCode;
using engine::Vector3;

namespace {

class Climbing : public HighGround {
protected:
    /// He runs to a block of 6 x 8 x 4 metres and begins to climb.
    Climbing() {
        // The block reaches from z = 4 to 8 and its roof is at 8 metres. He starts 2 metres before
        // it.
        wall = Box({0, 4, 6}, {6, 8, 4}, 0, Layers::Climbable);
        Put({0, 0, 2});
        Hold(KeyCode::W);
        Wait(0.9f);
        // An EXPECT, since an ASSERT returns from its function and cannot be used in a
        // constructor.
        EXPECT_TRUE(climb->Running());
    }
    // The constructor leaves W down; without this he would go on climbing or run at the wall
    // again.
    void Release() { Hold(KeyCode::W, false); }
    /// On his feet as before.
    void ExpectStanding() {
        EXPECT_FALSE(climb->Running());
        EXPECT_TRUE(hero->CharacterControl()->Grounded());
        EXPECT_TRUE(hero->Rigidbody()->UsesGravity());
        EXPECT_GT(hero->Sceneling()->Up().y, 0.9999f);
        EXPECT_FLOAT_EQ(hero->CapsuleCollider()->Height(), height);
    }

    engine::Ref<engine::Sceneling> wall;
    engine::Ref<ClimbController> climb = hero->ClimbController();
    // Taken before the constructor's body makes him climb, so it is his height when standing.
    float height = hero->CapsuleCollider()->Height();
};

}

TEST_F(Climbing, LeadsRoundBalconiesAndOverTheEdgeOnToTheRoof) {
    // Juts out 1.4 metres from the wall and covers 4 of its 6 metres in width, so the straight way
    // up is blocked but there is room on both sides.
    Box({0, 4.6f, 3.3f}, {4, 0.2f, 1.4f}, 0, Layers::Climbable);
    // Ends as soon as he is nearly on the roof, so that he does not run on across it; 400 frames
    // are the limit if he gets stuck.
    for (int frame = 0; frame < 400 && Place().y < 7.9f; ++frame) Wait(1 / 60.f);
    Release();
    Wait(1);
    ExpectStanding();
    EXPECT_NEAR(Place().y, 8, 0.02f);
}

TEST_F(Climbing, WithAGunLeavesTheViewAsItWas) {
    // Ends the climb that the constructor began, because this one has to begin with a gun in his
    // hand.
    Release();
    climb->FastStop();
    Box({0, 9.5f, 7.5f}, {6, 3, 1}); // on the roof, right before the crosshair
    Put({0, 0, 2});
    hero->WeaponInventory()->SwitchToUnarmed(GunType::Pistol);
    Wait(1);
    const auto view = engine::Scenes::Find<ThirdPersonCamera>();
    const float pitch = view->Pitch();
    Hold(KeyCode::W);
    for (int frame = 0; frame < 400 && Place().y < 7.9f; ++frame) Wait(1 / 60.f);
    Release();
    Wait(2);
    ExpectStanding();
    EXPECT_NEAR(view->Pitch(), pitch, 1);
}

TEST_F(Climbing, OverAnEdgeDoesNotPullTheViewToHisBack) {
    const auto view = engine::Scenes::Find<ThirdPersonCamera>();
    for (const int rate : {10, 60, 144}) {
        SCOPED_TRACE(rate);
        const support::FrameRate frames(rate);
        Release();
        climb->FastStop();
        Put({0, 0, 2});
        // Looks up from below, which puts the camera low behind him.
        view->SetRotation(ground->Rotation() * engine::Quaternion::Euler(-20, 0, 0));
        Hold(KeyCode::W);
        float nearest = 99;
        Wait(4, [&] {
            // Counts only once he is well off the ground. If he never got there, 99 would remain,
            // but the check of his height would fail.
            if (Place().y > 2) nearest = std::min(nearest, view->Distance());
        });
        EXPECT_GT(Place().y, 7.9f);
        EXPECT_GT(nearest, 2);
    }
}

TEST_F(Climbing, DoesNotLiftTheCarThatStandsAboveHim) {
    Release();
    climb->FastStop();
    // Filled by the callback, which may come some frames later; nothing below may use it before
    // the wait has succeeded.
    engine::Ref<VehicleComponents> car;
    director->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Car", ground->PointToWorld({0, 8.1f, 5.6f}),
                                                         ground->Rotation() * engine::Quaternion::Euler(0, 180, 0),
                                                         [&](const auto& made) { car = made; });
    ASSERT_TRUE(support::StepUntil([&] { return bool(car); }));
    Put({0, 0, 2});
    // The car is set down slightly above the roof, and its height counts only after it has come to
    // rest.
    Wait(1);
    const float height = car->Position().y;
    float lifted = 0;
    Hold(KeyCode::W);
    for (int frame = 0; frame < 420; ++frame) {
        Wait(1 / 60.f);
        // Keeps the highest rise of all frames, so a car that is lifted and drops back is noticed
        // too.
        lifted = std::max(lifted, car->Position().y - height);
    }
    Release();
    EXPECT_LT(lifted, 0.05f);
    // Tilted by less than 6 degrees.
    EXPECT_GT(car->Sceneling()->Up().y, 0.995f);
}

// Also from a flight and from a glide.
TEST_F(Climbing, BeginsAsSoonAsHeMeetsTheWall) {
    wall->SetLocalPose({0, 40, 6}, {}, engine::Vector3::One);
    // Now 40 wide and 80 high. With its middle at 40 it still stands on the ground, and the face
    // stays at z = 4.
    wall->FindComponent<engine::BoxCollider>()->SetSize({40, 80, 4});
    for (const int rate : {10, 60, 144})
        for (const float height : {0.0f, 10.0f, 75.0f}) {
            SCOPED_TRACE(rate);
            SCOPED_TRACE(height);
            const support::FrameRate frames(rate);
            Release();
            climb->FastStop();
            hero->EnergyManager()->ConsumeEnergy(-100);
            // The three heights are three ways to arrive: on foot, in flight from 10 metres, and
            // from 75 metres with 16 metres of way to the face, enough to begin a glide.
            Put({0, height, height > 50 ? -12 : 1.0f});
            if (height == 10) hero->FlyController()->Run();
            Hold(KeyCode::W);
            EXPECT_TRUE(support::StepUntil([&] { return climb->Running(); }, 4));
            // Climbing has to end whatever brought him there, or two controllers would move him at
            // once.
            EXPECT_FALSE(hero->FlyController()->Running() || hero->GlideController()->Running());
            const float y = Place().y;
            Wait(1);
            EXPECT_GT(Place().y, y + 2);
        }
}

// He passes a wall that he only brushes, and the corner of a house.
TEST_F(Climbing, DoesNotBeginAtWallsThatHeBrushes) {
    struct Case {
        const char* name;
        float yaw; ///< degrees between his way and the wall's normal
        Vector3 start;
        bool climbs;
    };
    // The wall ends at x = 20. At 20.2 his middle just passes it while his shoulder meets the
    // corner; at 60 degrees he slides along the face.
    const Case cases[]{
        {"head-on", 20, {0, 0, 1}, true}, {"flat", 60, {-6, 0, 1}, false}, {"corner", 0, {20.2f, 0, 1}, false}};
    wall->SetLocalPose({0, 40, 6}, {}, Vector3::One);
    wall->FindComponent<engine::BoxCollider>()->SetSize({40, 80, 4});
    const auto view = engine::Scenes::Find<ThirdPersonCamera>();
    for (const int rate : {10, 60, 144})
        for (const bool flies : {false, true})
            for (const Case& each : cases) {
                SCOPED_TRACE(testing::Message() << each.name << (flies ? " in flight, " : " on foot, ") << rate);
                const support::FrameRate frames(rate);
                Release();
                climb->FastStop();
                hero->EnergyManager()->ConsumeEnergy(-100);
                Put(each.start + Vector3{0, flies ? 10.0f : 0, 0});
                view->SetRotation(ground->Rotation() * engine::Quaternion::Euler(0, each.yaw, 0));
                if (flies) hero->FlyController()->Run();
                Hold(KeyCode::W);
                bool hasClimbed = false;
                Wait(flies ? 0.9f : 3, [&] { hasClimbed |= climb->Running(); });
                EXPECT_EQ(hasClimbed, each.climbs);
                // A flight goes on past a wall he only brushes and ends where he begins to climb.
                EXPECT_EQ(hero->FlyController()->Running(), flies && !each.climbs);
                if (!each.climbs) EXPECT_GT(Distance(Place(), each.start), 6);
                // The next round may be on foot and must not inherit the flight.
                hero->FlyController()->Stop();
            }
}

TEST_F(Climbing, LeadsRoundCornersAndDownHeadFirst) {
    Wait(0.4f);
    Release();
    // To the right and round the edge at x = 3. Afterwards he hangs 0.3 metres before the side
    // face and looks along negative x, into it.
    Hold(KeyCode::D);
    Wait(1.9f);
    EXPECT_TRUE(climb->Running());
    EXPECT_NEAR(Place().x, 3.3f, 0.1f); // on the wall beside
    EXPECT_LT(ground->DirectionToLocal(hero->Sceneling()->Forward()).x, -0.99f);
    Hold(KeyCode::D, false);
    Wait(1);
    // Taken a second after the key is released, when the movement has ended; from then on he may
    // not slide even a centimetre.
    const Vector3 hanging = Place();
    Wait(1);
    EXPECT_LT(Distance(Place(), hanging), 0.01f);
    Hold(KeyCode::S);
    Wait(0.4f);
    // His up direction points down: he has turned round instead of backing down feet first.
    EXPECT_LT(hero->Sceneling()->Up().y, -0.9f);
    Wait(2.5f);
    Hold(KeyCode::S, false);
    Wait(0.5f);
    ExpectStanding();
    EXPECT_NEAR(Place().y, 0, 0.02f);
}

TEST_F(Climbing, KeepsHisLimbsBeforeTheWall) {
    using enum engine::HumanBone;
    constexpr float Wall = 4, Touching = 0.02f; // metres
    for (int frame = 0; frame < 120; ++frame) {
        // The first second checks him while he climbs, the second while he hangs still.
        if (frame == 60) Release();
        Wait(1 / 60.f);
        for (const engine::HumanBone bone : {LeftHand, RightHand, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot})
            ASSERT_LT(ground->PointToLocal(hero->Animator()->Bone(bone)->Position()).z, Wall + Touching)
                << "frame " << frame << ", bone " << int(bone);
    }
}

TEST_F(Climbing, EndsWithAJumpAwayFromTheWall) {
    Wait(0.5f);
    const float z = Place().z;
    Release();
    Hold(KeyCode::Space);
    Wait(0.2f);
    Hold(KeyCode::Space, false);
    EXPECT_FALSE(climb->Running());
    // Negative z leads away from the wall, so the jump pushes him off instead of letting him drop
    // along it.
    EXPECT_LT(Velocity().z, -2);
    Wait(1.5f);
    ExpectStanding();
    EXPECT_LT(Place().z, z - 1);
}

TEST_F(Climbing, EndsWhereItIsForbiddenAndOnlyThere) {
    const auto zone = Box({0, 4, 3}, {8, 8, 6});
    // He can pass through it, so it is the tag that ends the climb and not an obstacle.
    zone->FindComponent<engine::Collider>()->SetTrigger(true);
    zone->SetTag(Tags::NotClimb);
    Wait(0.1f);
    EXPECT_FALSE(climb->Running());
    // W is still held, so he would begin again if the ban did not last.
    Wait(2);
    EXPECT_FALSE(climb->Running());
    // Switching it off may bring no message of leaving, so the climb has to notice by itself that
    // the zone is gone. W is still down and lets him begin again.
    zone->SetActive(false); // tells nobody that he has left it
    Wait(0.5f);
    EXPECT_TRUE(climb->Running());
}

TEST_F(Climbing, DoesNotBeginBelowAnOverhang) {
    Release();
    climb->FastStop();
    // Its underside is at 2.1 metres and it reaches from the wall to above the place where he
    // starts.
    Box({0, 2.2f, 3}, {6, 0.2f, 2});
    Put({0, 0, 2});
    Hold(KeyCode::W);
    // Looks at each frame, so even a short start counts.
    Wait(2, [&] { ASSERT_FALSE(climb->Running()); });
    Release();
    ExpectStanding();
}

TEST_F(Climbing, EndsUprightWhereHisHeadMeetsAnOverhang) {
    // The underside is at 5 metres and the slab is twice as wide as the wall, so he cannot get
    // round it on either side.
    Box({0, 5.1f, 3}, {12, 0.2f, 2});
    for (const KeyCode aslant : {KeyCode::None, KeyCode::A, KeyCode::D}) {
        SCOPED_TRACE(int(aslant));
        Put({0, 0, 2});
        Hold(KeyCode::W);
        Wait(0.9f);
        Hold(aslant);
        EXPECT_TRUE(support::StepUntil([&] { return !climb->Running(); }, 5));
        // Shows that he had climbed and did not merely fail at the start.
        EXPECT_GT(Place().y, 2);
        Hold(aslant, false);
        Release();
        Wait(2);
        ExpectStanding();
    }
}

TEST_F(Climbing, RestsWhenHeIsExhausted) {
    const auto energy = hero->EnergyManager();
    // Takes all but 1 of his energy while W stays down, so only exhaustion can stop him.
    energy->ConsumeEnergy(energy->CurrentEnergy() - 1);
    Wait(0.2f);
    const float y = Place().y;
    Wait(2);
    // He keeps hanging at the same height instead of falling, and after three more seconds has
    // recovered enough to climb on.
    EXPECT_TRUE(climb->Running());
    EXPECT_NEAR(Place().y, y, 0.02f);
    Wait(3);
    EXPECT_GT(Place().y, y + 0.5f);
}

TEST_F(Climbing, PutsNoPadlockOnHisOwnWeapons) {
    support::Press(KeyCode::Tab);
    Wait(0.1f);
    EXPECT_TRUE(climb->Running());
    // Shows that his weapons are on the screen at all; otherwise a missing padlock would prove
    // nothing.
    EXPECT_TRUE(engine::Scenes::FindByName("pistols"));
    EXPECT_FALSE(engine::Scenes::FindByName("pistolsLock"));
}
