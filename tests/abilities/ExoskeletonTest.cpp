#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "support/PowerStage.h"
#include "world/abilities/exoskeletons/ExoskeletonRoboHands.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacle.h"
#include "world/abilities/exoskeletons/ExoskeletonTentacles.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/characters/ragdoll/BodyHold.h"

namespace {

using namespace engine;
using namespace support;

class ExoskeletonTest : public PowerStage {
protected:
    static constexpr const char *Tentacles = "Exoskeleton.Tentacles", *RobotHands = "Exoskeleton.RobotHands";

    void Equip(const char* id) {
        hero->Exoskeletons()->Equip(App::SettingsManager::ExoskeletonSettings()->Find(id), true);
    }
    template <class T>
    Ref<T> Wear(const char* id) {
        Equip(id);
        StepSeconds(0.6f);
        return hero->Exoskeletons()->CurrentExoskeleton().Cast<T>();
    }
};

TEST_F(ExoskeletonTest, TheLastOfOverlappingEquipsWinsAndTheCacheServesTheNextAtOnce) {
    const auto& wardrobe = hero->Exoskeletons();
    Equip(Tentacles);
    const auto hands = Wear<App::ExoskeletonRoboHands>(RobotHands);
    EXPECT_FALSE(hero->FindInChildren<App::ExoskeletonTentacles>(true));
    Equip(Tentacles);
    EXPECT_TRUE(wardrobe->CurrentExoskeleton().Is<App::ExoskeletonTentacles>());
    Equip(RobotHands);
    EXPECT_EQ(wardrobe->CurrentExoskeleton(), hands);
    EXPECT_EQ(hero->AbilityManager()->Primary()->Settings()->ID(), "Ability.LaserBeam");
    hero->Health()->Kill({}, App::DamageTypes::None, 0);
    EXPECT_FALSE(wardrobe->IsWorn());
    EXPECT_FALSE(wardrobe->IsEquipping());
}

TEST_F(ExoskeletonTest, TentaclesImpaleAtEveryFrameRateAndDropTheirVictimsWhenTakenOff) {
    const auto tentacles = Wear<App::ExoskeletonTentacles>(Tentacles);
    List<Ref<App::HumanAgent>> victims;
    for (const int framesPerSecond : FrameRates) {
        const FrameRate rate(framesPerSecond);
        person = victims.Add(SpawnVictim({0, 0, 3}));
        Press(AttackKey);
        StepSeconds(0.2f);
        if (framesPerSecond == 30) Pictures("tentacles-strike", 3);
        StepSeconds(1);
        EXPECT_TRUE(IsPersonDead()) << framesPerSecond;
        EXPECT_LT(Distance(PersonHips(), hero->Position()), 3.2f);
        EXPECT_EQ(tentacles->KillEnemyCount(), victims.Count());
    }
    Pictures("tentacles-holding", 3);
    person = SpawnVictim({0, 0, 3});
    Press(AttackKey, 0.1f);
    StepSeconds(1);
    EXPECT_FALSE(IsPersonHurt()) << "all four are in use";
    hero->Exoskeletons()->Unequip();
    for (const auto& victim : victims) EXPECT_FALSE(App::BodyHold::IsHeld(victim->Sceneling()));
}

TEST_F(ExoskeletonTest, TentaclesImpaleAfterAMinuteOfWalking) {
    Wear<App::ExoskeletonTentacles>(Tentacles);
    for (int round = 0; round < 15; ++round)
        for (const KeyCode key : {KeyCode::D, KeyCode::S, KeyCode::A, KeyCode::W}) Press(key, 1);
    StepSeconds(0.5f);
    person = SpawnVictim(hero->Sceneling()->PointToWorld({0, 0, 3}) - Origin);
    Press(AttackKey);
    StepSeconds(1.2f);
    EXPECT_TRUE(IsPersonDead());
}

TEST_F(ExoskeletonTest, TentaclesStayStillInACar) {
    const auto tentacles = Wear<App::ExoskeletonTentacles>(Tentacles);
    const auto sedan = SpawnVehicle("Vehicle.Car", {3, 0, 0}, 90);
    Seat(hero, sedan);
    Press(AttackKey);
    EXPECT_FALSE(tentacles->IsRunningAttack);
    StepSeconds(1);
    EXPECT_EQ(sedan->Health()->GetCurrentHealth(), 1);
    EXPECT_LT(Angle(hero->Sceneling()->Forward(), sedan->Sceneling()->Forward()), 1);
}

TEST_F(ExoskeletonTest, TentacleLegsRaiseTheHeroWalkHimAndGiveHimHisCapsuleBack) {
    const auto tentacles = Wear<App::ExoskeletonTentacles>(Tentacles);
    const float height = hero->CapsuleCollider()->Height();
    tentacles->ActivateLegs();
    StepSeconds(2.6f);
    EXPECT_NEAR(hero->Position().y - Origin.y, 0.55f, 0.15f);
    EXPECT_NEAR(tentacles->Tentacles()[0]->Spike()->Position().y, Origin.y + 0.3f, 0.35f);
    Hold(KeyCode::W);
    StepSeconds(1);
    Pictures("tentacles-legs", 3);
    Hold(KeyCode::W, false);
    EXPECT_NEAR(hero->Position().z - Origin.z, 10, 2);
    tentacles->DeactiveLegs();
    StepSeconds(1);
    EXPECT_EQ(hero->CapsuleCollider()->Height(), height);
    EXPECT_NEAR(hero->Position().y, Origin.y, 0.05f);
}

TEST_F(ExoskeletonTest, ThreeKillsChargeTheEscapeWhichBurnsBystandersAndShieldsTheHero) {
    const auto tentacles = Wear<App::ExoskeletonTentacles>(Tentacles);
    for (int kills = 0; kills < 3; ++kills) {
        Press(PowerKey);
        ASSERT_FALSE(tentacles->IsActiveLegs()) << kills;
        SpawnVictim({0, 0, 3});
        Press(AttackKey);
        StepSeconds(1.2f);
    }
    person = SpawnVictim({2.5f, 0, 0});
    Press(PowerKey);
    StepSeconds(1.3f);
    Screenshot("power-Ability.Tentacles.Escape");
    EXPECT_TRUE(tentacles->IsActiveLegs());
    EXPECT_TRUE(IsPersonDown());
    EXPECT_TRUE(StepUntil([&] { return IsPersonHurt(); }, 3));
    const float health = hero->Health()->GetCurrentHealthNumeric();
    hero->Health()->ApplyDamage(20, App::DamageTypes::Ability, {}, {}, 0);
    EXPECT_GE(hero->Health()->GetCurrentHealthNumeric(), health);
    EXPECT_TRUE(StepUntil([&] { return !tentacles->IsActiveLegs(); }, 11));
    EXPECT_FALSE(tentacles->CanActivateAbilityEscape());
}

TEST_F(ExoskeletonTest, RobotHandsPunchInTurnAndFoldAwayWhileTheHeroFlies) {
    const auto hands = Wear<App::ExoskeletonRoboHands>(RobotHands);
    for (const auto expected : {App::RoboHandID::Left, App::RoboHandID::Right, App::RoboHandID::Left}) {
        person = SpawnVictim({0, 0, 2.2f});
        Press(AttackKey);
        StepSeconds(0.15f);
        Pictures("robot-hands", 3);
        for (const auto& hand : hands->Hands()) EXPECT_EQ(hand->IsRunningAttack(), hand->ID() == expected);
        StepSeconds(1);
        EXPECT_EQ(person->Health()->GetCurrentHealthNumeric(), 70);
        EXPECT_GT(PersonHips().z, Origin.z + 5);
        person->Despawn();
    }
    Press(KeyCode::X);
    StepSeconds(1);
    EXPECT_FALSE(hands->Sceneling()->IsActive());
    Press(KeyCode::X);
    EXPECT_TRUE(StepUntil([&] { return hands->Sceneling()->IsActive(); }, 5));
}

}
