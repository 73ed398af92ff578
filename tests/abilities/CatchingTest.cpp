#include "engine/physics/Body.h"
#include "support/PowerStage.h"
#include "world/abilities/AbilityCatchBase.h"
#include "world/combat/catching/ThrowFightController.h"

namespace {

using namespace engine;
using namespace support;
using Catcher = App::ThrowFightController;

class CatchingTest : public PowerStage {
protected:
    void Catch(const char* id) {
        controller = Slot(id).Cast<App::AbilityCatchBase>()->ThrowFightController();
        FillEnergy();
        Press(PowerKey);
        EXPECT_TRUE(StepUntil([&] { return controller->CurrentPhase() == Catcher::Phase::Hold; }, 2));
    }

    Ref<Catcher> controller;
};

TEST_F(CatchingTest, ACarIsLiftedOverTheHeadAndThrownAtEveryFrameRate) {
    LookAt(Origin + Vector3{0, 2, 40});
    for (const int framesPerSecond : FrameRates) {
        SCOPED_TRACE(framesPerSecond);
        const FrameRate rate(framesPerSecond);
        hero->Sceneling()->SetPose(Origin, {});
        car = SpawnCar({0, 0, 1.4f}, 90);
        StepSeconds(1);
        Catch("Ability.CatchAndThrow");
        ASSERT_EQ(controller->ObjectInHands(), car);
        StepSeconds(0.5f);
        EXPECT_GT(car->Position().y, Origin.y + 1.8f);
        if (framesPerSecond == 30) Pictures("catch-car", 3);
        Press(AttackKey);
        StepSeconds(3.5f, [&] { ASSERT_LT(car->FindComponent<Body>()->Velocity().Length(), 45); });
        EXPECT_GT(car->Position().z, Origin.z + 20);
        EXPECT_TRUE(IsCarHurt());
        EXPECT_FALSE(car->Parent());
        EXPECT_FALSE(power->IsRunning());
        DespawnCar();
    }
}

TEST_F(CatchingTest, ACarStaysOverHisHeadWhileHeWalks) {
    car = SpawnCar({0, 0, 1.4f}, 90);
    StepSeconds(1);
    Catch("Ability.CatchAndThrow");
    for (int round = 0; round < 5; ++round)
        for (const KeyCode key : {KeyCode::W, KeyCode::D, KeyCode::S, KeyCode::A}) Press(key, 1);
    ASSERT_EQ(controller->ObjectInHands(), car);
    EXPECT_LT((car->Position() - hero->Position()).Flat().Length(), 0.2f);
}

TEST_F(CatchingTest, ACarBesideHimIsWithinReach) {
    car = SpawnCar({0, 0, 1.4f}, 90);
    for (const float yaw : {0, 60, -60}) {
        hero->Sceneling()->SetPose(Origin, Quaternion::Euler(0, yaw, 0));
        StepFrames(2);
        Catch("Ability.CatchAndThrow");
        EXPECT_EQ(controller->ObjectInHands(), car) << yaw;
        controller->ThrowDisabled();
        power->Deactivate(true);
        car->SetPose(Origin + Vector3{0, 0, 1.4f}, Quaternion::Euler(0, 90, 0));
        StepSeconds(1);
    }
}

TEST_F(CatchingTest, APersonIsThrownOnceHoweverOftenTheButtonIsPressedAndDroppedWhenTheHeroFlies) {
    person = SpawnVictim({0, 0, 1.2f});
    Catch("Ability.CatchAndThrow");
    EXPECT_EQ(person->Health()->GetCurrentHealthNumeric(), 95);
    Hold(KeyCode::W);
    StepSeconds(2);
    Pictures("catch-person", 3);
    Hold(KeyCode::W, false);
    EXPECT_LT(Distance(PersonHips(), hero->Position()), 1.8f);
    Press(AttackKey, 3);
    StepSeconds(2);
    EXPECT_EQ(person->Health()->GetCurrentHealthNumeric(), 45);

    hero->Sceneling()->SetPose(Origin, {});
    person = SpawnVictim({0, 0, 1.2f});
    Catch("Ability.CatchAndThrow");
    Press(KeyCode::X);
    EXPECT_TRUE(StepUntil([&] { return PersonHeight() > 1.5f; }, 1));
    EXPECT_TRUE(StepUntil([&] { return PersonHeight() < 0.7f; }, 3));
    EXPECT_TRUE(StepUntil([&] { return !person->RagdollHelper()->Ragdolled(); }, 12));
    EXPECT_EQ(person->Health()->GetCurrentHealthNumeric(), 95);
}

TEST_F(CatchingTest, APersonFliesWhereTheCrosshairIs) {
    const auto target = SpawnVictim({0, 0, 12});
    person = SpawnVictim({0, 0, 1.2f});
    Catch("Ability.CatchAndThrow");
    LookAt(target->Position() + Vector3::Up * 1.2f);
    Press(AttackKey);
    ASSERT_TRUE(StepUntil([&] { return PersonHips().z > Origin.z + 10; }, 3));
    EXPECT_NEAR(PersonHips().x, Origin.x, 0.4f) << "the swinging arm turned him off his course";
    EXPECT_GT(PersonHeight(), 0.5f);
}

TEST_F(CatchingTest, SceneryThatCanFallCanBeTaken) {
    for (const char* id : {"Ability.CatchAndThrow", "Ability.CatchAndFight"}) {
        SCOPED_TRACE(id);
        hero->Sceneling()->SetPose(Origin, {});
        const auto tree = Place("Assets/city/TreeRound.blueprint.json", {0, 0, 0.8f});
        StepFrames(2);
        Catch(id);
        ASSERT_TRUE(controller->ObjectInHands());
        EXPECT_TRUE(controller->ObjectInHands()->FindComponent<App::Grip>());
        EXPECT_FALSE(tree->IsActive());
        controller->ThrowDisabled();
        StepSeconds(1);
    }
}

TEST_F(CatchingTest, AClubDissolvesAfterItsLastSwing) {
    for (const char* address :
         {Pole, "Assets/vehicles/street/tree.blueprint.json", "Assets/templates/breakable/pine.blueprint.json"}) {
        SCOPED_TRACE(address);
        hero->Sceneling()->SetPose(Origin, {});
        const auto club = Place(address, {0, 0, 1})->FindInChildren<App::Grip>()->Sceneling();
        StepFrames(2);
        Catch("Ability.CatchAndFight");
        for (int swing = 0; swing < 3; ++swing) {
            EXPECT_EQ(controller->ObjectInHands(), club);
            Press(AttackKey);
            StepSeconds(0.45f);
            if (swing == 1) Pictures("catch-swing-" + club->Name(), 5);
            StepSeconds(0.8f);
            EXPECT_LT(Distance(hero->Position(), Origin), 1.5f) << "his own club pushes him";
        }
        EXPECT_FALSE(power->IsRunning());
        StepSeconds(0.5f);
        EXPECT_TRUE(club);
        StepSeconds(2.5f);
        EXPECT_FALSE(club);
    }
}

}
