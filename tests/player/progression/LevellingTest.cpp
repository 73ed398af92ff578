/*
 * Checks experience, levels, skills, powers and boosters on a hero under a frozen clock. The
 * player's save ties it together: points, skills and boosters are kept there, and a hero created
 * anew by Arrive has to find them again. Tests act by calls or messages, then read the effect from
 * the save, from the attributes through Percentage, or from the messages that the subscriptions
 * gather in heard.
 */
#include "engine/core/DateTime.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/BoosterSettings.h"
#include "support/Journey.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/player/progression/BoosterAttributesManager.h"
#include "world/player/progression/BoosterSaveEntityManager.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/player/progression/SkillBonusProvider.h"
#include "world/player/progression/SkillsManager.h"

using namespace App;
using engine::DateTime, engine::Payload, engine::Ref, engine::Sceneling;

namespace {

/// A hero in a street of his own, with the skills and boosters of the demo.
struct Growth : Journey, engine::Object {
    Growth() {
        DateTime::Freeze(now);
        const auto scene = engine::Scenes::Find<SceneBase>();
        engine::Scenes::Find<PlayerAgent>()->Deinitialize(); // the one in the menu would learn too
        engine::Scenes::SetActive(engine::Scenes::Create("Street"));
        director = Sceneling::Create("director")->AddComponent<GameplayDirector>();
        director->Initialize(scene);
        save = &director->Saves()->playerSave;
        for (const engine::Name id :
             {MessageID::Player::ExperienceGained, MessageID::Player::LevelUp, MessageID::Player::FirstLevelUp})
            ServiceLocator::SubscribeMessage(
                id, static_cast<engine::Object*>(this), [this, id](const Payload&, const Payload& data) {
                    // The first seven characters of the id are cut off. A bool is shown as 0 or 1,
                    // and -1 stands where the payload has no number.
                    heard += id.Text().substr(7) + " " +
                             std::to_string(data.Value<bool>() ? *data.Value<bool>() : data.ValueOr(-1)) + "; ";
                });
        ServiceLocator::SubscribeMessage(
            MessageID::GUI::ShowText, static_cast<engine::Object*>(this),
            [this](const Payload&, const Payload& text) { heard += *text.Value<std::string>() + "; "; });
        Arrive();
    }
    ~Growth() override { DateTime::Freeze({}); }

    // Replaces the hero but keeps director and save, so it serves as a new day or a change of
    // scene. What the start itself reports is dropped from heard.
    void Arrive() {
        if (hero) hero->Sceneling()->DestroyNow();
        hero = Sceneling::Create("hero")->AddComponent<PlayerAgent>();
        hero->Sceneling()->AddComponent<Health>();
        hero->Initialize(director, nullptr, {});
        hero->Spawn({}, {}, false);
        heard.clear();
    }
    // Moves the clock, backwards if minutes is negative, then runs 20 steps of 0.3, six seconds of
    // game time, so that the change is noticed.
    void Pass(double minutes) {
        DateTime::Freeze(now = now.AddMinutes(minutes));
        for (int i = 0; i < 20; ++i) engine::Loop::Step(0.3); // longer than from one look at the clock to the next
        hero->Update(0);
    }
    // The update comes first because changed attributes are summed up only with the next tick.
    float Percentage(AttributeType type) {
        hero->Update(0);
        return AgentExtensions::GetAttributeValuePercentual(hero, type);
    }
    std::string Heard() { return std::exchange(heard, {}); }

    DateTime now = DateTime::Of(2026, 5, 1, 12);
    Ref<GameplayDirector> director;
    Ref<PlayerAgent> hero;
    PlayerSaveEntity* save;
    std::string heard;
};

}

TEST_F(Growth, LevelsTakeLongerEachTime) {
    const struct {
        int experience, level;
    } cases[] = {{-5, -1},
                 {0, 0},
                 {999, 0},
                 {1000, 1},
                 {2999, 1},
                 {3000, 2},
                 {6000, 3},
                 {1'998'999'999, 1998},
                 {1'999'000'000, 1999}};
    // Level n begins at 1000 * n * (n + 1) / 2: 3000 for 2, 6000 for 3, 1'999'000'000 for 1999.
    for (const auto& c : cases)
        EXPECT_EQ(ExperienceManager::GetLevelFromExperience(c.experience), c.level) << c.experience;
    EXPECT_EQ(ExperienceManager::GetMinExperienceForLevel(0), 0);
    // Levels count from 1 here and from 0 in the table above, so 6000 begins level 4, which is 3
    // there. Level 1'000'000 would need about 500 million million and is cut to the largest int.
    EXPECT_EQ(ExperienceManager::GetMinExperienceForLevel(4), 6000);
    EXPECT_EQ(ExperienceManager::GetMinExperienceForLevel(1'000'000), std::numeric_limits<int>::max());
}

TEST_F(Growth, ActionsGiveExperienceAndLevelsGiveSkillPoints) {
    const auto experience = hero->ExperienceManager();
    const auto somebody = Sceneling::Create("somebody")->AddComponent<PlayerAgent>();
    const auto kill = [&](const Ref<Agent>& dead, const Ref<Agent>& killer) {
        ServiceLocator::SendMessage(MessageID::Agent::Died, nullptr, dead, killer->Sceneling());
    };
    kill(somebody, hero);
    EXPECT_EQ(Heard(), "experience.gained 50; ");
    kill(somebody, somebody);
    kill(hero, hero);
    EXPECT_EQ(Heard(), "");

    // Quest experience counts three times: 380 gives 1140. With the 50 from before that makes
    // 1190, past the first level at 1000.
    experience->AddQuestExperience(380);
    EXPECT_EQ(Heard(), "experience.gained 1140; level.up 1; first.level.up 1; ");
    // A tenth of the price is paid: 50'000 gives 5000. The sum of 6190 goes from level 1 to 3 at
    // once, which is reported once but brings two points.
    ServiceLocator::SendMessage(MessageID::Shop::ItemBought, nullptr, 50'000);
    EXPECT_EQ(Heard(), "experience.gained 5000; level.up 3; ") << "deeds count thirty times as much";
    EXPECT_EQ(experience->Level(), 4);
    EXPECT_EQ(save->SkillPoints.Value(), 3);

    // What came past the hero is paid once.
    ExperienceManager::AddExperience(director, this, 4000);
    // The sum is now 10'190, past the 10'000 that the fourth point needs.
    EXPECT_EQ(save->SkillPoints.Value(), 4);
    experience->AddCustomExperience(1);
    EXPECT_EQ(save->SkillPoints.Value(), 4);
    experience->AddExperienceToReachLevel(11);
    EXPECT_EQ(experience->Experience(), 55'000);

    // Five below the top, so that adding the largest int has to be capped and must not overflow.
    save->Experience.SetValue(ExperienceManager::MAX_EXPERIENCE - 5);
    experience->AddCustomExperience(std::numeric_limits<int>::max());
    EXPECT_EQ(experience->Experience(), ExperienceManager::MAX_EXPERIENCE);
    hero->Sceneling()->SetActive(false);
    Heard();
    experience->AddCustomExperience(10);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Growth, SkillsAreLearnedLevelByLevelAndForgottenTogether) {
    const auto skills = hero->SkillsManager();
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.1f); // what the title gives
    EXPECT_FALSE(skills->TryUpgrade("Skill.Stamina"));           // without a point
    save->SkillPoints.SetValue(9);
    EXPECT_FALSE(skills->TryUpgrade("Skill.None"));
    for (int level = 1; level <= 3; ++level) EXPECT_EQ(skills->TryUpgrade("Skill.Stamina")->Level(), level);
    EXPECT_FALSE(skills->TryUpgrade("Skill.Stamina"));
    EXPECT_TRUE(skills->TryUpgrade("Skill.Tough"));
    // Nine less three for stamina and one for being tough; the refused tries cost nothing.
    EXPECT_EQ(save->SkillPoints.Value(), 5);
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxEnergy), 1);
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.35f);
    EXPECT_FLOAT_EQ(SkillManagerHelper::FindAttributeValue(*director->GameConfig(), *save, AttributeType::MaxHealth),
                    0.35f);

    // With 35 percent more, 10 gives 13.5, cut to 13. The next two, 2'700'000'000 and 40'500, do
    // not fit the type passed in and end at its largest value.
    EXPECT_EQ(SkillBonusProvider::GetResultWithSkillBonus(10, AttributeType::MaxHealth, true), 13);
    EXPECT_EQ(SkillBonusProvider::GetResultWithSkillBonus(2'000'000'000, AttributeType::MaxHealth, true),
              std::numeric_limits<int>::max());
    EXPECT_EQ(SkillBonusProvider::GetResultWithSkillBonus(int16_t(30'000), AttributeType::MaxHealth, true), 32'767);

    Arrive(); // the next day
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxEnergy), 1);
    save->Experience.SetValue(10'000);
    save->SkillPointsFromBooster.SetValue(2);
    hero->SkillsManager()->ResetSkills();
    // The points are counted anew, not added to the five left over: 10'000 experience is worth
    // four, and the booster's two come on top.
    EXPECT_EQ(save->SkillPoints.Value(), 6);
    EXPECT_EQ(save->SkillResetHistory.Value(), 1);
    EXPECT_EQ(hero->SkillsManager()->Skills().Count(), 3); // what the title gives: being tough, and two powers
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxEnergy), 0);
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.1f);
}

TEST_F(Growth, PowersFromTheStartTakeFreeSlots) {
    save->SelectedAbilities.SetItemAtIndex("other", 0);
    save->SelectedAbilities.SetItemAtIndex("", 1);
    for (int day = 0; day < 2; ++day) {
        Arrive();
        // The second pass starts from a save that already holds both powers, and must neither add
        // them again nor move the other one.
        EXPECT_EQ(save->SelectedAbilities.Array,
                  (engine::List<std::string>{"other", "Ability.LaserBeam", "Ability.LiftObjects"}));
    }
}

TEST_F(Growth, BoostersOfOneKindWorkOneAfterTheOther) {
    BoosterSaveEntityManager owned(save);
    const auto collect = [&](const char* id) { owned.Collect(SettingsManager::BoosterSettings()->Find(id)); };
    collect("Booster.IronHeart");
    DateTime::Freeze(now = now.AddMinutes(1));
    collect("Booster.IronHeart");
    collect("Booster.BrightLight");
    EXPECT_EQ(owned.GetCount("Booster.IronHeart"), 2);
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.1f);
    // Collecting alone has changed no attribute; this message sets the boosters to work.
    ServiceLocator::SendMessage(MessageID::MobileShop::Closed, nullptr);
    EXPECT_NE(Heard().find("Iron heart"), std::string::npos);
    // 0.1 from the title and 0.5 from a single booster; two at once would give 1.1.
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.6f);
    EXPECT_FLOAT_EQ(Percentage(AttributeType::LaserBeamDamage), 1.1f);
    Arrive(); // in another scene
    EXPECT_FLOAT_EQ(hero->Health()->GetCurrentHealth(), 1);

    Pass(9);
    EXPECT_EQ(Heard(), "");
    Pass(-60); // the clock was set back: ten minutes are left
    Pass(9);
    EXPECT_EQ(owned.GetCount("Booster.IronHeart"), 2);
    // Eleven minutes since the clock was set back: the first has run out and the second takes
    // over, which keeps the value at 0.6.
    Pass(2);
    EXPECT_EQ(owned.GetCount("Booster.IronHeart"), 1);
    const std::string texts = Heard();
    EXPECT_LT(texts.find("Iron heart has worn off"), texts.find("Iron heart is at work"));
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.6f);

    // The clock jumps without any steps being run, so what ran out in between has to be cleared
    // when the new hero arrives.
    DateTime::Freeze(now = now.AddMinutes(60)); // the game is closed meanwhile
    Arrive();
    EXPECT_EQ(owned.GetCount("Booster.IronHeart") + owned.GetCount("Booster.BrightLight"), 0);
    EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 0.1f);
}

TEST_F(Growth, BoostersLiftSkillsToTheTop) {
    BoosterSaveEntityManager(save).Collect(SettingsManager::BoosterSettings()->Find("Booster.IronWill"));
    save->SkillPoints.SetValue(2);
    for (int level = 1; level <= 3; ++level) {
        ServiceLocator::SendMessage(MessageID::BoosterSystem::ReloadBooster, nullptr);
        // The same in each pass, however many levels are learned by then: the top level counts
        // while the booster works.
        EXPECT_FLOAT_EQ(Percentage(AttributeType::MaxHealth), 1.35f) << level;
        EXPECT_FLOAT_EQ(Percentage(AttributeType::MeleeDamageResist), 0.25f) << level;
        hero->SkillsManager()->TryUpgrade("Skill.Tough");
    }
    EXPECT_EQ(Heard(), "");
}

TEST_F(Growth, BoostersBringExperienceWithAndWithoutTheHero) {
    BoosterSaveEntityManager(save).Collect(SettingsManager::BoosterSettings()->Find("Booster.QuickStudy"));
    hero->ExperienceManager()->AddCustomExperience(50);
    ExperienceManager::AddExperience(director, this, 50);
    // Half as much again, through the hero and through the static call alike, and without a
    // message to reload boosters first.
    EXPECT_EQ(Heard(), "experience.gained 75; experience.gained 75; ");
}
