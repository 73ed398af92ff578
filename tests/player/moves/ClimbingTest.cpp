#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "player/City.h"
#include "world/characters/EnergyScript.h"
#include "world/player/ClimbController.h"

using namespace App;
using engine::KeyCode;
using engine::Vector3;

namespace {

class Climbing : public City {
protected:
    /// He runs to a block of 6 x 8 x 4 metres and begins to climb.
    Climbing() {
        wall = Box({0, 4, 6}, {6, 8, 4}, 0, Layers::Climbable);
        Put({0, 0, 2});
        Hold(KeyCode::W);
        Wait(1.95f);
        EXPECT_TRUE(climb->Running());
    }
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
    float height = hero->CapsuleCollider()->Height();
};

}

TEST_F(Climbing, LeadsRoundBalconiesAndOverTheEdgeOnToTheRoof) {
    Box({0, 4.6f, 3.3f}, {4, 0.2f, 1.4f}, 0, Layers::Climbable);
    for (int frame = 0; frame < 400 && Place().y < 7.9f; ++frame) Wait(1 / 60.f);
    Release();
    Wait(1);
    ExpectStanding();
    EXPECT_NEAR(Place().y, 8, 0.02f);
}

TEST_F(Climbing, LeadsPastBalconiesUnlessHeLetsGo) {
    wall->SetLocalPose({0, 7, 6}, {}, engine::Vector3::One);
    wall->FindComponent<engine::BoxCollider>()->SetSize({6, 14, 4});
    for (const float floor : {4.0f, 7.0f, 10.0f}) Box({0, floor - 0.1f, 3.3f}, {4, 0.2f, 1.4f}, 0, Layers::Climbable);
    for (const int rate : {10, 60, 144}) {
        SCOPED_TRACE(rate);
        const support::FrameRate frames(rate);
        Release();
        climb->FastStop();
        Put({0, 0, 2});
        Wait(1);
        Hold(KeyCode::W);
        EXPECT_TRUE(support::StepUntil([&] { return Place().y > 13.9f; }, 9)) << Place().y;
    }
    Release();
    Put({0, 0, 2});
    Wait(1);
    Hold(KeyCode::W);
    EXPECT_TRUE(support::StepUntil([&] { return Place().y > 3.5f; }, 5));
    Release();
    Wait(2.5f);
    ExpectStanding();
    EXPECT_NEAR(Place().y, 4, 0.02f);
    Hold(KeyCode::W);
    EXPECT_TRUE(support::StepUntil([&] { return Place().y > 13.9f; }, 5)) << "it begins soon where there is no door";
}

TEST_F(Climbing, LeadsRoundCornersAndDownHeadFirst) {
    Wait(0.7f);
    Release();
    Hold(KeyCode::D);
    Wait(2.6f);
    EXPECT_TRUE(climb->Running());
    EXPECT_NEAR(Place().x, 3.3f, 0.1f); // on the wall beside
    EXPECT_LT(ground->DirectionToLocal(hero->Sceneling()->Forward()).x, -0.99f);
    Hold(KeyCode::D, false);
    Wait(1);
    const Vector3 hanging = Place();
    Wait(1);
    EXPECT_LT(Distance(Place(), hanging), 0.01f);
    Hold(KeyCode::S);
    Wait(0.4f);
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
        if (frame == 60) Release();
        Wait(1 / 60.f);
        for (const engine::HumanBone bone : {LeftHand, RightHand, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot})
            ASSERT_LT(ground->PointToLocal(hero->Animator()->Bone(bone)->Position()).z, Wall + Touching)
                << "frame " << frame << ", bone " << int(bone);
    }
}

TEST_F(Climbing, KeepsBothHandsOnTheWallAtItsEnd) {
    for (const float side : {-1.0f, 1.0f}) {
        const float end = Place().x + 0.1f * side;
        wall->SetLocalPosition({end - 3 * side, 4, 6});
        Wait(0.9f);
        EXPECT_TRUE(climb->Running());
        EXPECT_GT((end - Place().x) * side, 0.35f);
    }
}

TEST_F(Climbing, StaysOnTheGroundWhereHeOnlyTouchesTheWall) {
    Release();
    climb->Stop();
    Wait(1);
    for (int touch = 0; touch < 3; ++touch) {
        Put({0, 0, 3.4f});
        Hold(KeyCode::W);
        Wait(0.6f);
        EXPECT_FALSE(climb->Running());
        Release();
        Wait(0.2f);
    }
    // He slides along it, however fast he is.
    for (const bool isFast : {false, true}) {
        Put({-2.8f, 0, 3});
        Hold(KeyCode::LeftShift, isFast);
        Hold(KeyCode::W);
        Hold(KeyCode::D);
        Wait(0.9f);
        EXPECT_FALSE(climb->Running());
        EXPECT_GT(Place().x, -1);
        Release();
        Hold(KeyCode::D, false);
        Hold(KeyCode::LeftShift, false);
        Wait(0.5f);
    }
}

TEST_F(Climbing, StaysOnTheGroundWhereHeRunsIntoACorner) {
    for (const float side : {-1.0f, 1.0f}) {
        Release();
        climb->FastStop();
        Put({2.8f * side, 0, 2});
        Wait(1);
        Hold(KeyCode::W);
        Wait(4);
        EXPECT_FALSE(climb->Running());
        EXPECT_LT(Place().y, 0.1f);
    }
}

TEST_F(Climbing, BeginsInTheMiddleOfAJump) {
    Release();
    climb->FastStop();
    Put({0, 0, 1.5f});
    Wait(1);
    Hold(KeyCode::W);
    Wait(0.2f);
    Hold(KeyCode::Space);
    Wait(0.1f);
    Hold(KeyCode::Space, false);
    Wait(0.3f);
    float lowest = 10;
    Wait(1, [&] { lowest = std::min(lowest, Place().y); });
    EXPECT_TRUE(climb->Running());
    EXPECT_GT(lowest, 0.5f);
}

TEST_F(Climbing, BeginsSoonAfterAJumpThatCameDownShort) {
    Release();
    climb->FastStop();
    Put({0, 0, -1});
    Wait(5);
    Hold(KeyCode::W);
    Hold(KeyCode::Space);
    Wait(0.1f);
    Hold(KeyCode::Space, false);
    ASSERT_TRUE(support::StepUntil([&] { return !hero->CharacterControl()->Grounded(); }, 1));
    ASSERT_TRUE(support::StepUntil([&] { return hero->CharacterControl()->Grounded(); }, 4));
    ASSERT_LT(Place().z, 3);
    Wait(1.3f);
    EXPECT_TRUE(climb->Running());
}

TEST_F(Climbing, EndsAtTheFirstPress) {
    Release();
    climb->FastStop();
    Put({0, 0, 2});
    Wait(1);
    Hold(KeyCode::W);
    ASSERT_TRUE(support::StepUntil([&] { return climb->Running(); }, 4));
    Wait(0.4f); // as soon as he sees it
    Hold(KeyCode::Space);
    Wait(0.1f);
    Hold(KeyCode::Space, false);
    EXPECT_FALSE(climb->Running());
    Wait(1.5f);
    EXPECT_FALSE(climb->Running()) << "though he still holds W";
}

TEST_F(Climbing, EndsWithAJumpAwayFromTheWall) {
    Wait(1.2f);
    const float z = Place().z;
    Release();
    Hold(KeyCode::Space);
    Wait(0.2f);
    Hold(KeyCode::Space, false);
    EXPECT_FALSE(climb->Running());
    EXPECT_LT(Velocity().z, -2);
    Wait(1.5f);
    ExpectStanding();
    EXPECT_LT(Place().z, z - 1);
}

TEST_F(Climbing, BeginsWhetherHeJumpsBeforeTheWallOrAtIt) {
    Box({0, 16, 6}, {6, 16, 4}, 0, Layers::Climbable);
    for (const float secondsBeforeJump : {0.f, 0.3f, 0.6f, 1.f}) {
        SCOPED_TRACE(secondsBeforeJump);
        Release();
        climb->FastStop();
        Put({0, 0, 2});
        Wait(4.5f); // the jump before no longer counts
        Hold(KeyCode::W);
        Wait(secondsBeforeJump);
        Hold(KeyCode::Space);
        Wait(0.1f);
        Hold(KeyCode::Space, false);
        Wait(1.5f);
        EXPECT_TRUE(climb->Running());
        EXPECT_GT(Place().y, 0.3f);
    }
}

TEST_F(Climbing, EndsWhereItIsForbiddenAndOnlyThere) {
    const auto zone = Box({0, 4, 3}, {8, 8, 6});
    zone->FindComponent<engine::Collider>()->SetTrigger(true);
    zone->SetTag(Tags::NotClimb);
    Wait(0.1f);
    EXPECT_FALSE(climb->Running());
    Wait(2);
    EXPECT_FALSE(climb->Running());
    zone->SetActive(false); // tells nobody that he has left it
    Wait(0.5f);
    EXPECT_TRUE(climb->Running());
}

TEST_F(Climbing, RestsWhenHeIsExhausted) {
    const auto energy = hero->EnergyManager();
    energy->ConsumeEnergy(energy->CurrentEnergy() - 1);
    Wait(0.2f);
    const float y = Place().y;
    Wait(2);
    EXPECT_TRUE(climb->Running());
    EXPECT_NEAR(Place().y, y, 0.02f);
    Wait(3);
    EXPECT_GT(Place().y, y + 0.5f);
}
