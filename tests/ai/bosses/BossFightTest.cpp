#include "ai/bosses/BossArena.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Tags.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/ai/machines/bosses/BossWarnings.h"
#include "world/characters/EnemyAgent.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponsComponent.h"

namespace {

using namespace App;
using namespace support;

class BossFight : public BossArena, public testing::WithParamInterface<const char*> {
protected:
    /// Blows throw him far, and whoever is outside is let go.
    void StayInTheArena() const {
        if (Distance(hero->Position(), Manager()->SpawnPoint->Position()) > 60)
            hero->SetPosition(Origin + engine::Vector3{0, 0.1f, -10});
    }
    int Money() const { return CurrencyManager::GetCurrencyQuantity(*hero->Saves(), CurrencyType::GameMoney); }
};

TEST_P(BossFight, HeroShootsItDeadAndIsPaidOnce) {
    FrameRate rate(30);
    Draw("Minigun");
    const auto altar = Altar(GetParam());
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam(), 18));
    EXPECT_FALSE(altar->Sceneling()->IsActive());
    const int money = Money(), experience = hero->ExperienceManager()->Experience();
    const auto heart = [&] { return boss->TargetPosition()->Position(); };
    FireUntil([] { return false; }, 1.5f, heart);
    Screenshot(std::string(GetParam()) + "-fight");
    float length = 0;                     // seconds
    hero->Health()->SetMaxHealth(10'000); // he may stand in the worst place
    FireUntil(
        [&] {
            length += float(s_FrameTime);
            hero->Health()->ResetHealth(1);
            StayInTheArena();
            const float distance = Distance(boss->Position(), hero->Position());
            Hold(engine::KeyCode::S, distance < 10); // he backs away
            Hold(engine::KeyCode::W, distance > 14);
            const bool isLeft = std::fmod(length, 8.0f) < 4;
            Hold(engine::KeyCode::A, isLeft);
            Hold(engine::KeyCode::D, !isLeft);
            return !boss->IsAlive() || !hero->IsAlive();
        },
        180, heart);
    for (const auto key : {engine::KeyCode::S, engine::KeyCode::W, engine::KeyCode::A, engine::KeyCode::D})
        Hold(key, false);
    ASSERT_FALSE(boss->IsAlive()) << boss->Health()->GetCurrentHealth() << " hero "
                                  << hero->Health()->GetCurrentHealth();
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_GT(length, 80) << "the strongest gun";
    EXPECT_EQ(Money() - money, altar->MoneyReward) << "the other altars pay nothing";
    EXPECT_GE(hero->ExperienceManager()->Experience() - experience, altar->ExperienceReward + boss->ExpPerKill);
    SpendSkillPoints();
    StepSeconds(2.5f);
    Screenshot(std::string(GetParam()) + "-dead");
    EXPECT_TRUE(StepUntil([&] { return !boss; }, 9));
    EXPECT_FALSE(Manager()->boss);
}

TEST_P(BossFight, BossKillsAHeroWhoDoesNothing) {
    FrameRate rate(30);
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam(), 22));
    std::set<std::string> used;
    EXPECT_TRUE(StepUntil(
        [&] {
            StayInTheArena();
            if (const auto* attack = AI().Blackboard()->ActiveSpecialAttack()) used.insert(attack->ToString());
            return !hero->IsAlive();
        },
        120))
        << hero->Health()->GetCurrentHealth();
    if (std::string_view(GetParam()) != "cinderbull") EXPECT_FALSE(used.empty()); // its plain blows are quicker
}

INSTANTIATE_TEST_SUITE_P(Bosses, BossFight, testing::Values("karcinomorph", "golem", "cinderbull"),
                         [](const auto& each) { return each.param; });

TEST_F(BossArena, OnlyOneBossAtATime) {
    EXPECT_FALSE(Manager()->SpawnBoss("nobody"));
    EXPECT_TRUE(Manager()->SpawnBoss("golem"));
    EXPECT_FALSE(Manager()->SpawnBoss("cinderbull")) << "while the first is being created";
    ASSERT_TRUE(StepUntil([&] { return bool(boss = Manager()->boss); }, 120));
    const auto isOffered = [&] { return director->InteractiveObjects().Contains(Altar("cinderbull")); };
    UseAltar("cinderbull");
    StepSeconds(0.5f);
    EXPECT_EQ(Manager()->boss, boss);
    EXPECT_FALSE(isOffered());
    Manager()->DespawnBosss();
    StepFrames(2);
    EXPECT_TRUE(isOffered());
}

TEST_F(BossArena, WhoeverUsedAnAltarSeesTheBossAfterItsEntrance) {
    hero->Sceneling()->SetRotation(engine::Quaternion::Euler(0, 180, 0));
    director->CameraManager()->VISTORCamera()->MoveBehindPlayer();
    const auto seen = [&] {
        const auto way = Manager()->SpawnPoint->Position() - hero->Position();
        return Dot(engine::Camera::Main()->Sceneling()->Forward(), way.Flat().Unit());
    };
    UseAltar("golem");
    EXPECT_LT(seen(), 0);
    ASSERT_TRUE(StepUntil([&] { return bool(boss = Manager()->boss); }, 120));
    EXPECT_TRUE(StepUntil([&] { return !Manager()->SpawnPoint->BossPreviewAnimation->IsPlaying(); }, 5));
    StepSeconds(0.2f);
    EXPECT_GT(seen(), 0.9f);
}

TEST_F(BossArena, WhoeverLeavesTheArenaIsLetGoAndMayTryAgain) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    const auto spawn = Manager()->SpawnPoint->Position();
    const auto target = [&] { return AI().CurrentTarget(); };
    ASSERT_TRUE(StepUntil([&] { return target() == hero->Sceneling(); }, 3));
    EXPECT_TRUE(Manager()->IsFightOn());
    const auto hurt = [&] { boss->Health()->ApplyDamage(1000, DamageTypes::Shot, hero->Sceneling(), {}, 0); };
    hurt();
    StepFrames(2);
    const float left = boss->Health()->GetCurrentHealth();
    hero->SetPosition(spawn + engine::Vector3{0, 0.1f, 95});
    StepFrames(2);
    hurt();
    StepSeconds(1);
    EXPECT_FLOAT_EQ(boss->Health()->GetCurrentHealth(), left) << "thrown out, he may come back";
    EXPECT_TRUE(StepUntil([&] { return !target() && Distance(boss->Position(), spawn) < 5; }, 30));
    EXPECT_FALSE(Manager()->IsFightOn());
    StepSeconds(10);
    const float rested = (1 + left) / 2;
    EXPECT_FLOAT_EQ(boss->Health()->GetCurrentHealth(), rested) << "nobody wears it down from outside";
    EXPECT_FALSE(target());

    hero->SetPosition(spawn + engine::Vector3{0, 0.1f, 40});
    EXPECT_TRUE(StepUntil([&] { return target() == hero->Sceneling(); }, 3)) << "it waits for him";
    hero->SetPosition(spawn + engine::Vector3{0, 0.1f, 160});
    EXPECT_TRUE(StepUntil([&] { return !boss; }, 3));
    EXPECT_TRUE(Altar("golem")->Sceneling()->IsActive());
    EXPECT_TRUE(director->InteractiveObjects().Contains(Altar("golem")));
    Manager()->SpawnBoss("golem");
    ASSERT_TRUE(StepUntil([&] { return bool(Manager()->boss); }, 120));
    EXPECT_FLOAT_EQ(Manager()->boss->Health()->GetCurrentHealth(), rested) << "a part of the work is done";
}

TEST_F(BossArena, WarnsOfItsAttacksAndIsOpenToShotsAfterwards) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 8));
    const auto warnings = boss->FindComponent<BossWarnings>();
    const auto mark = boss->Sceneling()->FindChild("PetrifyMark");
    const auto loss = [&](float damage) {
        const float before = boss->Health()->GetCurrentHealthNumeric();
        boss->Health()->ApplyDamage(damage, DamageTypes::Shot, hero->Sceneling(), {}, 0);
        return before - boss->Health()->GetCurrentHealthNumeric();
    };
    const float most = boss->Health()->MaxHealth() * 0.08f;
    loss(1e4f);
    Perform("Petrify");
    StepSeconds(0.2f);
    EXPECT_TRUE(mark->IsActive());
    EXPECT_FALSE(warnings->Hint().empty());
    StepSeconds(1);
    EXPECT_LT(loss(1e4f), most) << "its hide stops the rest";
    hero->SetPosition(Origin + engine::Vector3{0, 0.05f, -30}); // out of the ring
    ASSERT_TRUE(StepUntil([&] { return AI().IsOutOfBreath(); }, 6));
    EXPECT_FALSE(mark->IsActive());
    EXPECT_EQ(hero->Health()->GetCurrentHealth(), 1);
    EXPECT_NEAR(loss(most), most, 1);
}

TEST_F(BossArena, LetsTheHeroGetUpAndAimAgain) {
    Draw("Pistol");
    ASSERT_NO_FATAL_FAILURE(Summon("cinderbull", 4));
    Hold(engine::KeyCode::MouseRight);
    const auto fall = [&] { return Ragdoll(hero)->Ragdolled(); };
    const auto begins = [&] { return AI().Blackboard()->IsAttacking || AI().Blackboard()->IsSpecialAttack(); };
    ASSERT_TRUE(StepUntil(fall, 8));
    ASSERT_TRUE(StepUntil([&] { return !fall(); }, 5));
    EXPECT_FALSE(StepUntil(begins, 0.9f));
    EXPECT_TRUE(hero->PlayerController()->IsAimingShooting()) << "the button is still held";
    Hold(engine::KeyCode::MouseRight, false);
    StepSeconds(0.1f);
    EXPECT_FALSE(hero->PlayerController()->IsAimingShooting());
}

TEST_F(BossArena, IsTranslucentWhereTheCameraIsInItsBody) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    const auto skin = boss->FindInChildren<engine::Renderer>();
    const auto isTranslucent = [&] { return skin->SharedMaterial()->Queue() >= 3000; };
    EXPECT_FALSE(isTranslucent());
    boss->NavMeshAgent()->Warp(engine::Camera::Main()->Sceneling()->Position());
    EXPECT_TRUE(StepUntil(isTranslucent, 0.3f));
    Screenshot("boss-at-the-camera");
}

TEST_F(BossArena, NoGunRunsDry) {
    Draw("Pistol");
    const auto gun = hero->FindComponent<WeaponsComponent>()->CurrentWeapon().As<IWeapon>();
    gun->SetAmmoReserve(0);
    StepSeconds(0.5f);
    EXPECT_EQ(gun->GetAmmoReserve(), 0) << "without a boss";
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    StepSeconds(0.5f);
    EXPECT_EQ(gun->GetAmmoReserve(), gun->GetClipSize());
}

TEST_F(BossArena, VehicleDamageIsSoftenedBeforeItCanKill) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    const auto car = engine::Sceneling::Create("car");
    car->SetTag(Tags::Vehicle);
    for (const float share : {1.0f, 1.5f}) {
        boss->Heal(0);
        boss->Health()->ApplyDamage(boss->Health()->MaxHealth() * share, DamageTypes::Shot, car, {}, 0);
        EXPECT_NEAR(boss->Health()->GetCurrentHealth(), 1 - 0.08f * share, 0.001f);
    }
    boss->Health()->Kill({}, DamageTypes::None, 0);
    EXPECT_TRUE(boss->IsAlive());
}

TEST_F(BossArena, FearZoneScaresCitizensAndTurnsThePolice) {
    const auto citizen = SpawnPerson({-10, 0, -20}).As<EnemyAgent>();
    const auto cop = SpawnPerson({-6, 0, -20}, 180, "Police.Officer").As<EnemyAgent>();
    Manager()->SpawnBoss("golem");
    ASSERT_TRUE(StepUntil([&] { return bool(boss = Manager()->boss); }, 120));
    StepSeconds(1);
    EXPECT_TRUE(citizen->IsScared());
    EXPECT_EQ(cop->GetTarget().As<Boss>(), boss);
    boss->Health()->ApplyDamage(1e6f, DamageTypes::Shot, hero->Sceneling(), {}, 0);
    EXPECT_FALSE(citizen->IsScared());
    EXPECT_FALSE(cop->HasTarget());
}

}
