/*
 * Plays boss fights in a test arena and checks how they end: who dies, what is paid, how damage is
 * softened and how bystanders react. A test usually calls Summon, which leaves the boss in the
 * fixture's boss reference, then drives hero and boss through stepped time and reads the state
 * back. Once the boss is gone that reference tests false, so code that may run after its death has
 * to check it first. One set of tests runs for three boss ids, the rest choose theirs directly.
 */
#include "ai/bosses/BossArena.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Tags.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/Speech.h"
#include "world/player/progression/ExperienceManager.h"

namespace {

using namespace App;
using namespace support;

// The parameter is a boss id that also finds the altar and the hero's words on its death, so a
// further id needs an entry in the Words table too.
class BossFight : public BossArena, public testing::WithParamInterface<const char*> {
protected:
    /// Blows throw him far, and he doesn't look out for pits. Above the ground he no longer falls through it.
    void StayInTheArena() const {
        // A height more than 1 below Origin counts as a pit, so 0.9 below is still ground and 1.2
        // below is not.
        const bool isInPit = hero->Position().y < Origin.y - 1;
        // Straying more than 35 from the spawn point brings him back to the same place as a pit
        // does, 10 short of Origin along z.
        if (isInPit || Distance(hero->Position(), Manager()->SpawnPoint->Position()) > 35)
            hero->SetPosition(Origin + engine::Vector3{0, isInPit ? 2.5f : 0.1f, -10});
    }
    int Money() const { return CurrencyManager::GetCurrencyQuantity(*hero->Saves(), CurrencyType::GameMoney); }
};

TEST_P(BossFight, HeroShootsItDeadAndIsPaidOnce) {
    FrameRate rate(30);
    Draw("Minigun");
    const auto altar = Altar(GetParam());
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam(), 18));
    EXPECT_FALSE(altar->Sceneling()->IsActive());
    // ExpPerKill is copied now because the boss is gone by the time the experience is compared.
    const int money = Money(), experience = hero->ExperienceManager()->Experience(), forKill = boss->ExpPerKill;
    // The aim may be asked for after the boss has gone, so it falls back to Origin.
    const auto heart = [&] { return boss ? boss->TargetPosition()->Position() : Origin; };
    // The condition is never met, so he fires for the whole 1.5 seconds and the picture shows a
    // fight under way.
    FireUntil([] { return false; }, 1.5f, heart);
    Screenshot(std::string(GetParam()) + "-fight");
    float length = 0;                     // seconds
    hero->Health()->SetMaxHealth(10'000); // he may stand in the worst place
    FireUntil(
        [&] {
            // Only this second burst is timed; the 1.5 seconds of firing above are not in length.
            length += float(s_FrameTime);
            // This has to come before the distance is taken, which reads the boss.
            if (!boss) return true;
            hero->Health()->ResetHealth(1);
            StayInTheArena();
            // Between 10 and 14 neither key is held, so he does not jitter around a single
            // distance: at 9 he backs off, at 12 he keeps his range, at 15 he closes in.
            const float distance = Distance(boss->Position(), hero->Position());
            Hold(engine::KeyCode::S, distance < 10); // he backs away
            Hold(engine::KeyCode::W, distance > 14);
            // He changes sides every 4 seconds: at 9 s the remainder is 1 and he goes left, at 13
            // s it is 5 and he goes right.
            const bool isLeft = std::fmod(length, 8.0f) < 4;
            Hold(engine::KeyCode::A, isLeft);
            Hold(engine::KeyCode::D, !isLeft);
            // A dead hero ends the loop too, so the assertion on the boss fails at once instead of
            // after 180 seconds.
            return !hero->IsAlive();
        },
        180, heart);
    // Held keys stay down after the loop, so they are released before anything else is stepped.
    for (const auto key : {engine::KeyCode::S, engine::KeyCode::W, engine::KeyCode::A, engine::KeyCode::D})
        Hold(key, false);
    // The message is built only when the assertion fails, and then the boss still exists and its
    // health can be read.
    ASSERT_FALSE(boss) << boss->Health()->GetCurrentHealth() << " hero " << hero->Health()->GetCurrentHealth();
    EXPECT_FALSE(Manager()->boss);
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_GT(length, 12) << "the strongest gun";
    // An exact match catches a second payment as well as a missing one.
    EXPECT_EQ(Money() - money, altar->MoneyReward) << "the other altars pay nothing";
    // Reward and kill must both be credited; experience earned in other ways during the fight may
    // come on top.
    EXPECT_GE(hero->ExperienceManager()->Experience() - experience, altar->ExperienceReward + forKill);
    // The scene has to be there for karcinomorph and absent for the other two, hence the
    // comparison of two truth values.
    EXPECT_EQ(bool(engine::Scenes::FindByName("lunch")), std::string_view(GetParam()) == "karcinomorph");
    SpendSkillPoints();
    for (const char* moment : {"1", "2", "3"}) {
        StepSeconds(0.8f);
        Screenshot(std::string(GetParam()) + "-dead-" + moment);
    }
}

TEST_P(BossFight, BossKillsAHeroWhoDoesNothing) {
    FrameRate rate(30);
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam(), 22));
    EXPECT_TRUE(StepUntil(
        [&] {
            // He presses no key and is only put back when he strays, since a hero thrown out of
            // reach could outlast the 120 seconds.
            StayInTheArena();
            return !hero->IsAlive();
        },
        120))
        << hero->Health()->GetCurrentHealth();
}

TEST_P(BossFight, ItsBlowsMeetWhoeverStandsAside) {
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam(), 22));
    // With both lists empty, only its ordinary blows are left to hurt him.
    boss->SpecialAttacks.Clear();
    boss->OrderedSpecialAttacks.Clear();
    const auto stayAside = [&] { // as far as it does not turn for
        // He is put back on every check 36 degrees off its facing and at 98% of weapon range, so a
        // range of 5 gives 4.9. Any loss of health counts as a hit.
        const auto way = engine::Quaternion::Euler(0, 36, 0) * boss->Sceneling()->Forward().Flat().Unit();
        hero->SetPosition(boss->Position() + way * (0.98f * AI().GetWeaponRange()));
        return hero->Health()->GetCurrentHealth() < 1;
    };
    EXPECT_TRUE(StepUntil(stayAside, 15));
}

TEST_P(BossFight, HeroHasAWordForItsDeath) {
    static const std::map<std::string, int> Words{{"karcinomorph", 70386}, {"golem", 70394}, {"cinderbull", 70396}};
    ASSERT_NO_FATAL_FAILURE(Summon(GetParam(), 22));
    hero->SetPosition(Manager()->SpawnPoint->Position() + engine::Vector3{0, 0.1f, 160});
    StepSeconds(76); // he talks little
    // The handler shares ownership of the text, so it may outlive this function. It appends, so a
    // second phrase would spoil the match as well.
    const auto heard = std::make_shared<std::string>();
    Speech::Said().Add(director.Get(), [heard](const auto&, const std::string& words, bool) { *heard += words; });
    // No time is stepped between the blow and the check, so the phrase has to be said within
    // ApplyDamage itself.
    boss->Health()->ApplyDamage(1e6f, DamageTypes::Shot, hero->Sceneling(), {}, 0);
    EXPECT_EQ(*heard, LocalizationManager::GetLocalizedText(Words.at(GetParam())));
}

// The id becomes the suffix of the test name, where GoogleTest takes only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Bosses, BossFight, testing::Values("karcinomorph", "golem", "cinderbull"),
                         [](const auto& each) { return each.param; });

TEST_F(BossArena, GunsThatEndAnybodyEarnItsReward) {
    FrameRate rate(30);
    const std::pair<const char*, const char*> fights[] = {
        {"VacuumGun", "golem"}, {"HeavenGun", "karcinomorph"}, {"Infector", "cinderbull"}};
    for (const auto& [gun, id] : fights) {
        SCOPED_TRACE(gun);
        Draw(gun);
        const auto altar = Altar(id);
        ASSERT_NO_FATAL_FAILURE(Summon(id, 18));
        const auto money = [&] {
            return CurrencyManager::GetCurrencyQuantity(*hero->Saves(), CurrencyType::GameMoney);
        };
        // The same hero goes through the fights one after another, so the money is taken anew
        // before each and only the difference is compared.
        const int before = money();
        const auto heart = [&] { return boss ? boss->TargetPosition()->Position() : Origin; };
        FireUntil(
            [&] {
                hero->Health()->ResetHealth(1);
                return !boss;
            },
            40, heart);
        EXPECT_FALSE(boss);
        EXPECT_EQ(money() - before, altar->MoneyReward);
        SpendSkillPoints();
    }
}

TEST_F(BossArena, NoShieldHoldsAgainstTheVacuumGun) {
    Draw("VacuumGun");
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 14));
    Perform("Shield");
    StepSeconds(1.5f);
    const auto heart = [&] { return boss ? boss->TargetPosition()->Position() : Origin; };
    EXPECT_TRUE(FireUntil([&] { return !boss; }, 3, heart)) << "it hangs before the muzzle";
}

TEST_F(BossArena, OnlyOneBossAtATime) {
    EXPECT_FALSE(Manager()->SpawnBoss("nobody"));
    EXPECT_TRUE(Manager()->SpawnBoss("golem"));
    EXPECT_FALSE(Manager()->SpawnBoss("cinderbull")) << "while the first is being created";
    // Creation takes time, so the boss is awaited; the single = stores it in the fixture while
    // testing it.
    ASSERT_TRUE(StepUntil([&] { return bool(boss = Manager()->boss); }, 120));
    // An altar used during a fight must neither replace the boss nor be used up.
    UseAltar("cinderbull");
    StepSeconds(0.5f);
    EXPECT_EQ(Manager()->boss, boss);
    EXPECT_TRUE(Altar("cinderbull")->Sceneling()->IsActive());
}

TEST_F(BossArena, WaitsForWhoeverLeavesAndKeepsItsWounds) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    const auto spawn = Manager()->SpawnPoint->Position();
    const auto hurt = [&] { boss->Health()->ApplyDamage(1000, DamageTypes::Shot, hero->Sceneling(), {}, 0); };
    hurt();
    hero->SetPosition(spawn + engine::Vector3{0, 0.1f, 160});
    StepSeconds(2);
    // The second 1000 lands while he is 160 away. A boss that healed or forgot him there would
    // fail the checks below.
    hurt();
    EXPECT_TRUE(boss);
    EXPECT_EQ(AI().CurrentTarget(), hero->Sceneling());
    EXPECT_NEAR(boss->Health()->GetCurrentHealthNumeric(), boss->Health()->MaxHealth() - 2000, 1);
    // The respawn message alone has to bring the boss home, as no time is stepped before its place
    // is checked.
    ServiceLocator::SendMessage(MessageID::Player::Respawned, hero);
    EXPECT_LT(Distance(boss->Position(), spawn), 1);
}

TEST_F(BossArena, MarksWhereItWillStrike) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 8));
    const auto mark = boss->Sceneling()->FindChild("PetrifyMark");
    Perform("Petrify");
    StepSeconds(0.2f);
    // The mark has to show within 0.2 seconds and go out within a further 3.5.
    EXPECT_TRUE(mark->IsActive());
    EXPECT_TRUE(StepUntil([&] { return !mark->IsActive(); }, 3.5f));
}

TEST_F(BossArena, IsTranslucentWhereTheCameraIsInItsBody) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    const auto skin = boss->FindInChildren<engine::Renderer>();
    // Render queues from 3000 up count as translucent. The material is read anew on each call, so
    // a swapped one is noticed.
    const auto isTranslucent = [&] { return skin->SharedMaterial()->Queue() >= 3000; };
    EXPECT_FALSE(isTranslucent());
    boss->NavMeshAgent()->Warp(engine::Camera::Main()->Sceneling()->Position());
    EXPECT_TRUE(StepUntil(isTranslucent, 0.3f));
    Screenshot("boss-at-the-camera");
}

TEST_F(BossArena, VehicleDamageIsSoftenedBeforeItCanKill) {
    ASSERT_NO_FATAL_FAILURE(Summon("golem", 25));
    const auto car = engine::Sceneling::Create("car");
    car->SetTag(Tags::Vehicle);
    for (const float share : {1.0f, 1.5f}) {
        boss->Heal(0);
        boss->Health()->ApplyDamage(boss->Health()->MaxHealth() * share, DamageTypes::Shot, car, {}, 0);
        // Vehicle damage counts for 8%: a blow worth the full health leaves 0.92 and one worth 1.5
        // times leaves 0.88. The second figure holds only if the first loss has been healed.
        EXPECT_NEAR(boss->Health()->GetCurrentHealth(), 1 - 0.08f * share, 0.001f);
    }
    // A kill with neither attacker nor damage type must leave it alive too.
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
    // Fear and target have to go with the death itself, as no time is stepped in between.
    EXPECT_FALSE(citizen->IsScared());
    EXPECT_FALSE(cop->HasTarget());
}

}
