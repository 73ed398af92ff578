/*
 * Checks what StartUpCheckerService does after a scene starts, such as reminding of skill points,
 * announcing boosters and giving loot boxes, and what the tutorial locks or allows. The fixture
 * sets up its own director with a hero and the service inside the menu scene and notes the
 * messages it listens for. A test prepares the save data, calls Start for a new scene start and
 * then Sent, which lets time pass and returns the messages of that span. The clock stands still
 * unless a test moves it, so a new day comes only when asked for.
 */
#include "activities/startup/StartUpCheckerService.h"
#include "engine/core/DateTime.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/ClothingSettings.h"
#include "foundation/settings/catalogues/LootSettings.h"
#include "foundation/settings/catalogues/SkillSettings.h"
#include "foundation/settings/catalogues/SoundSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Journey.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/LimitedGameModeHelper.h"
#include "world/player/progression/BoosterAttributesManager.h"
#include "world/population/PlayerSpawnerBase.h"

using namespace App;

namespace {

// Takes the PlayerAgent that Start has put on the same object, so no player has to be spawned.
struct Hero final : PlayerSpawnerBase {
    ENGINE_TYPE(Hero)
    void OnInitialize() override { m_Player = FindComponent<PlayerAgent>(); }
};

struct Shop final : GameplayObject, ILockable {
    ENGINE_TYPE(Shop)
public:
    App::LockableType LockableType() const override { return type; }
    // Derived from isLocked alone: whatever type is passed to Lock, a locked shop reads as
    // Unregister.
    App::LockType LockType() const override { return isLocked ? App::LockType::Unregister : App::LockType::None; }
    void SetLockType(App::LockType) override {}
    int LockMessageID() const override { return 0; }
    void SetLockMessageID(int) override {}
    void Lock(App::LockType, int) override { isLocked = true; }
    void Unlock() override { isLocked = false; }
    App::LockableType type = App::LockableType::ATM;
    bool isLocked = true;
};

}

ENGINE_DESCRIBE(Hero) {}
ENGINE_DESCRIBE(Shop) {}

namespace {

/// A director of its own in the menu scene, with a hero and the service.
struct Checkers : Journey, engine::Object {
    Checkers() : data(engine::Scenes::Find<SceneBase>()->GameData()), player(data->Saves()->playerSave) {
        engine::DateTime::Freeze(engine::DateTime::Of(2026, 5, 1, 12));
        // Gifts received and tutorial done is the quiet state. A test that wants either of them at
        // work has to undo it before Start.
        gifts.SetHasReceivedStartLootRewards(true);
        data->Saves()->tutorialSaveEntity.Data().SetState(TutorialStateType::Done);
        const auto listen = [this](engine::Name id) {
            ServiceLocator::SubscribeMessage(id, static_cast<engine::Object*>(this),
                                             [this, id](const engine::Payload&, const engine::Payload& data) {
                                                 // Messages are joined by their text, so two
                                                 // announcements read "gui.show.text;gui.show.text;".
                                                 sent += id.Text() + ";";
                                                 if (const auto context = data.As<YesNoViewContext>())
                                                     question = context;
                                             });
        };
        for (const engine::Name id :
             {MessageID::GUI::ShowText, MessageID::GUI::ShowSkills, MessageID::DialogView::ShowDialogView})
            listen(id);
    }
    // The clock is shared by the whole process and has to run again for other tests. This happens
    // before the base class shuts the loop down.
    ~Checkers() override { engine::DateTime::Freeze({}); }

    /// A scene starts.
    engine::Ref<StartUpCheckerService> Start() {
        // At once and not at the end of a frame, so that two directors never stand side by side.
        if (director) director->Sceneling()->DestroyNow();
        const auto object = engine::Sceneling::Create("director");
        // The components go onto the object before the director is initialised, and the agent
        // comes last because it is handed the director.
        hero = object->AddComponent<PlayerAgent>();
        object->AddComponent<Hero>();
        const auto service = object->AddComponent<StartUpCheckerService>();
        director = object->AddComponent<GameplayDirector>();
        director->Initialize(engine::Scenes::Find<SceneBase>());
        hero->Initialize(director, nullptr, {});
        boosters = hero->BoosterAttributes();
        // Drops what was sent during the start itself, so Sent reports only what the updates
        // bring.
        sent.clear();
        return service;
    }
    std::string Sent(const engine::Ref<StartUpCheckerService>& service, double seconds) {
        // Time passes in steps of 0.05 seconds, the same for the loop and the service; one second
        // is about 20 steps.
        for (; seconds > 0; seconds -= 0.05) {
            engine::Loop::Step(0.05);
            service->Update(0.05f);
        }
        // Emptied while it is handed out, so each call tells only of its own span.
        return std::exchange(sent, {});
    }

    // The order of these members matters: player is initialised from data, and gifts from player.
    engine::Ref<GameData> data;
    PlayerSaveEntity& player;
    LootRewardSystemSaveData& gifts =
        player.LootSystemSaveEntityManager.Entity().LootSystemSaveData().LootRewardSystemSaveData();
    engine::Ref<GameplayDirector> director;
    engine::Ref<PlayerAgent> hero;
    engine::Ref<BoosterAttributesManager> boosters;
    std::string sent;
    engine::Ref<YesNoViewContext> question;
};

constexpr const char* Question = "dialogView.showDialogView;";

}

TEST_F(Checkers, RemindOfSkillPointsOnceADay) {
    // The first three cases each fail on one condition: no points, too much experience, too many
    // skill levels. The fourth lies just inside both limits, with one experience point less than
    // 20'100'000 and 10 levels instead of 11. It also uses up the reminder of the day, so the
    // order of the cases matters.
    const struct {
        int points, experience, skillLevels;
        const char* sent;
    } cases[] = {{0, 0, 0, ""},
                 {3, 20'100'000, 0, ""},
                 {3, 0, 11, ""},
                 {3, 20'099'999, 10, Question},
                 {3, 0, 0, ""}}; // the last on the same day
    for (const auto& c : cases) {
        player.SkillPoints.SetValue(c.points);
        player.Experience.SetValue(c.experience);
        player.SkillSaveEntitiesManager.Items = {
            std::make_shared<SkillSaveEntity>(player.EntityKey, "skill", c.skillLevels, nullptr)};
        EXPECT_EQ(Sent(Start(), 1), c.sent) << c.points << " " << c.experience << " " << c.skillLevels;
    }
    engine::DateTime::Freeze(engine::DateTime::Of(2026, 5, 2, 12));
    const auto late = Start();
    // Spent between the start and the first update: the points are read when the checker runs. A
    // reminder that was not shown does not use up the day, so the next start still asks.
    player.SkillPoints.SetValue(0);
    EXPECT_EQ(Sent(late, 1), "") << "they are spent by now";
    player.SkillPoints.SetValue(3);
    const auto service = Start();
    std::string text;
    // The bus keeps one callback for each owner and form, so with hero as owner this one joins
    // that of the fixture instead of replacing it. It also comes later, which is why the question
    // is noted before the answer brings up the skills.
    ServiceLocator::SubscribeMessage(MessageID::DialogView::ShowDialogView, hero.Get(),
                                     [&](const engine::Payload&, const engine::Payload& data) {
                                         const auto context = data.As<YesNoViewContext>();
                                         text = context->Message;
                                         context->Result = DialogResult::Yes;
                                         context->OnViewResult.Raise(context);
                                         context->OnViewResult.Raise(context); // it listens once
                                     });
    EXPECT_EQ(Sent(service, 1), std::string(Question) + "gui.show.skills;");
    // The message names the number of points to spend.
    EXPECT_NE(text.find('3'), text.npos);
}

TEST_F(Checkers, AnnounceEachBoosterAfterAPause) {
    const auto service = Start();
    const auto booster =
        BoosterManagerHelper::Create(std::make_shared<BoosterSaveData>("Booster.IronHeart", nullptr, true), player);
    // Set after the start, and the same booster twice: each entry gets its own announcement.
    boosters->ActiveBoosters = {booster, booster};
    const auto checker = service->GetStartUpChecker<BoosterActivateStartUpChecker>();
    // Nothing by 0.4 seconds, the first by 0.7 and the second by 1.2, so there is a pause before
    // each one and they never come together.
    EXPECT_EQ(Sent(service, 0.4), "");
    EXPECT_EQ(Sent(service, 0.3), "gui.show.text;");
    EXPECT_EQ(Sent(service, 0.5), "gui.show.text;");
    EXPECT_EQ(Sent(service, 1), "");
    EXPECT_TRUE(checker->IsExecuted);
}

TEST_F(Checkers, GiveLootBoxesOnceAndNothingInTheTutorial) {
    gifts.SetHasReceivedStartLootRewards(false);
    player.SkillPoints.SetValue(3);
    // With points to spend and gifts outstanding, both checkers would have a reason to act; the
    // tutorial alone keeps them quiet.
    data->Saves()->tutorialSaveEntity.Data().SetState(TutorialStateType::Ready);
    auto service = Start();
    EXPECT_TRUE(LimitedGameModeHelper::IsLimitedGameMode(director));
    EXPECT_EQ(Sent(service, 1), "");
    // Still outstanding, so the gifts are not lost and can be given after the tutorial.
    EXPECT_FALSE(gifts.HasReceivedStartLootRewards());

    data->Saves()->tutorialSaveEntity.Data().SetState(TutorialStateType::Done);
    service = Start();
    const auto gift = service->GetStartUpChecker<LootRewardStartUpChecker>();
    Sent(service, 1);
    EXPECT_TRUE(gift->ExecutedInThisLaunchGame && gifts.HasReceivedStartLootRewards());
    // Once the gifts are received, the next start does not even set up this checker.
    EXPECT_FALSE(Start()->GetStartUpChecker<LootRewardStartUpChecker>());

    const auto epic = std::make_shared<LootBoxSaveData>("LootBox.Epic", RarityType::Epic);
    EXPECT_TRUE(LootSystemManager::GetRewardedMessage(epic, nullptr)
                    .ends_with(": " + LocalizationManager::GetEnumText(RarityType::Epic)));
}

TEST_F(Checkers, LocksEndWithTheTutorial) {
    Start();
    const auto atm = engine::Sceneling::Create("atm")->AddComponent<Shop>(),
               dogs = engine::Sceneling::Create("dogs")->AddComponent<Shop>();
    dogs->type = LockableType::DogShop;
    // The helper finds lockable objects through the director, so they have to be registered with
    // it.
    for (const auto& shop : {atm, dogs}) director->Register(engine::Ref<IGameplayObject>(shop));
    LimitedGameModeHelper::Lockables found;
    LimitedGameModeHelper::LoadObjects(director, {LockableType::ATM, LockableType::House, LockableType::ATM}, found);
    // Only atm matches, and it is added once for each mention of its kind. House has no object
    // here, and dogs is not asked for.
    EXPECT_EQ(found.Count(), 2); // a kind listed twice
    LimitedGameModeHelper::UnlockLockableObjects(director);
    // Unlocking goes by kind: the ATM opens, while the dog shop stays locked.
    EXPECT_TRUE(!atm->isLocked && dogs->isLocked);
}

TEST(LimitedGameMode, WhatTheTutorialAllows) {
    LimitedGameModeSettings settings;
    // "a" stands in the lists for weapons, character clothes and skills, "b" in those for clothes
    // and abilities, so each check below shows which list was asked.
    settings.m_LimitedShop.m_AllowedWeaponIDs = settings.m_LimitedShop.m_AlowedCharacterClothesIDs =
        settings.m_LimitedSkills.m_AllowedSkillIDs = {"a"};
    settings.m_LimitedShop.m_AllowedClothesIDs = settings.m_LimitedAbilities.m_AllowedAbilityIDs = {"b"};
    // Withdraw is listed twice with opposite values. It is refused below, so the first entry
    // decides.
    settings.m_LimitedATM.m_LimitedATMActionItem = {
        {ATMAction::Withdraw, false}, {ATMAction::Withdraw, true}, {ATMAction::Deposit, true}};
    // The item is passed on as a plain SettingsItem, so its real kind has to be found at run time.
    // The reference points to the local copy and is good only during the call.
    const auto isAllowed = [&]<class T>(T item, const char* id) {
        item.SetID(id);
        return LimitedGameModeHelper::IsAllowed(settings, engine::Ref<SettingsItem>(&item));
    };
    EXPECT_TRUE(isAllowed(WeaponSettingsItem(), "a") && isAllowed(SkillSettingsItem(), "a"));
    // Character clothing passes if either of the two clothing lists names it.
    EXPECT_TRUE(isAllowed(CharacterClothingItemSettingsItem(), "a") &&
                isAllowed(CharacterClothingItemSettingsItem(), "b"));
    // IDs are compared with their case, a skill is not looked up in the other lists, and a kind
    // without a list is refused.
    EXPECT_FALSE(isAllowed(WeaponSettingsItem(), "A") || isAllowed(SkillSettingsItem(), "b") ||
                 isAllowed(SettingsItem(), "a") || isAllowed(VehicleSettingsItem(), "a"));
    settings.m_LimitedShop.m_IsAllowedAllVehicles = true;
    EXPECT_TRUE(isAllowed(VehicleSettingsItem(), "a"));
    // An empty reference is refused and raises no error.
    EXPECT_FALSE(LimitedGameModeHelper::IsAllowed(settings, engine::Ref<SettingsItem>()) ||
                 LimitedGameModeHelper::IsAllowed(settings, ATMAction::Withdraw));
    // For ATM actions the default is the other way round: Hacking is not listed at all and is
    // therefore allowed.
    EXPECT_TRUE(LimitedGameModeHelper::IsAllowed(settings, ATMAction::Deposit) &&
                LimitedGameModeHelper::IsAllowed(settings, ATMAction::Hacking));
}
