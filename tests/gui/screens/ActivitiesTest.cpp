// Opens the screens of every side activity on a phone, in the language with the longest words, and checks their texts.
#include "ScreenPlayer.h"
#include "activities/casino/CurrencyMoneyGameProvider.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/hairsalon/SaloonManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "activities/money/atm/ATMContexts.h"
#include "activities/quests/TutorialManager.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/localization/LocalizationValidator.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "support/Devices.h"
#include "support/NewProfile.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/ActivityContexts.h"
#include "world/interaction/InteractiveShoppingZone.h"
#include <regex>

namespace {

using namespace App;
using namespace support;
using engine::Ref, engine::Scenes, engine::Vector3;

// The visits are static functions, so the tests can keep them in tables as plain function
// pointers. Each one expects its scene to be running and `s_Activity` to be set already.
class ActivityTour : public ScreenPlayer, public testing::Test {
protected:
    using Path = std::initializer_list<const char*>;

    // The name becomes the end of the screenshot's name: "exchange" during Blackjack gives
    // touch_de_1560x720-Blackjack-exchange. It need not be the name of an element.
    static void Look(const std::string& name) {
        SCOPED_TRACE(name);
        CheckTexts(s_Activity + "-" + name);
        CheckFocus();
    }
    /// On the active screen, else anywhere: the tables and the slot machines have canvases of their own.
    static Ref<engine::Sceneling> Find(std::string_view name) {
        // The active screen is searched first, so its element wins over another of the same name
        // elsewhere in the scene. A view has to be active here, because it is used without a
        // check.
        engine::List<Ref<engine::RectTransform>> all;
        Views()->GetActiveView()->GetTransform()->FindAllInChildren(all);
        const auto* found = all.Find([&](const auto& rect) { return rect->Sceneling()->Name() == name; });
        const auto object = found ? (*found)->Sceneling() : Scenes::FindByName(name);
        EXPECT_TRUE(object) << name;
        return object;
    }
    // The wait before the tap is longer than the 0.6 seconds for which a closed screen keeps the
    // buttons quiet; a tap made earlier could be lost. The wait after it lets the result appear.
    static void Tap(std::string_view name) {
        StepSeconds(0.7f);
        const auto thing = Find(name);
        // What has no `RectTransform` stands in the world and is tapped where it appears on the
        // screen. A missing thing goes to `Point`, which ignores it, so the visit continues after
        // the failure that `Find` has recorded.
        thing && !engine::RectTransform::Of(thing) ? TapAt(ScreenPointOf(thing)) : Point(thing);
        StepSeconds(0.7f);
    }
    /// Taps one after the other, and looks at what each has opened.
    static void Follow(Path names) {
        // Each name serves twice, as the element to tap and as the name of the picture taken
        // afterwards. The picture called "yes" therefore shows what the tap on "yes" led to.
        for (const char* name : names) Tap(name), Look(name);
    }
    /// A short message, which the next screen must leave room for.
    static void ShowNews() { ServiceLocator::SendMessage(MessageID::GUI::ShowText, {}, std::string("+₡100")); }

    // If the exchange does not open within 3 seconds, the assertion leaves only this function. The
    // caller still goes on with its own taps, which then report what they cannot find.
    static void TakeChips() {
        ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::CurrencyExchange; }, 3));
        Look("exchange");
        Scenes::Find<CurrencyMoneyGameProvider>()->Win(100);
        Tap("cancel");
    }
    // Puts the player `distance` units in front of the thing, slightly above its height and facing
    // it, then waits before tapping the button named "first". The distance differs from thing to
    // thing: 1 for the cash machine, 1.6 for the dumpster.
    static void Use(const Ref<engine::Sceneling>& thing, float distance) {
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPose(thing->Position() + thing->Forward() * distance +
                                                              Vector3::Up * 0.2f,
                                                          engine::Quaternion::Look(-thing->Forward()));
        StepSeconds(1.2f);
        Follow({"first"});
    }
    static void ReadTutorial() {
        // The first step gives the dialog time to open. Without the test for a failure the loop
        // would never end if "close" could not be found, because the dialog would stay visible.
        for (StepSeconds(0.6f); TutorialManager::Instance()->IsDialogVisible() && !HasFailure();) Tap("close");
    }

    static void Blackjack() { TakeChips(), Follow({"orangeChip", "dealButton"}); }
    static void Roulette() { TakeChips(), ShowNews(), Follow({"space7"}); }
    static void Horses() { TakeChips(), Follow({"value5", "1_1", "StartRaceButton"}); }
    static void Slots() {
        ASSERT_TRUE(StepUntil([] { return bool(Scenes::FindByName("collect")); }));
        StepSeconds(1);
        // Only looks: "gift" is the name of the picture, and the first tap is the one on
        // "collect".
        Look("gift");
        Follow({"collect", "game0", "ButtonSpin"});
    }
    static void Mine() {
        ServiceLocator::SendMessage(MessageID::BoringGame::TutorialComplete, {}, TutorialState::Complete);
        // Has to be a reference: the wait for a deposit further down watches this very save while
        // the game goes on.
        auto& save = BoringUtils::Save();
        save.TutorialState = TutorialState::CompleteWithWelcome;
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPose({0, 0, 2.6f}, {});
        StepSeconds(1);
        Follow({"first", "yes"});
        // The screens below are opened with the first deposit, so the visit ends here if there is
        // none.
        ASSERT_TRUE(StepUntil([&] { return !save.DepositSaves.IsEmpty(); }));
        StepSeconds(8); // he gets up again
        Views()->ShowNestedView(PanelType::BoringHire, save.DepositSaves.First());
        Follow({"hireButton", "closeButton"});
        // Stands on the diagonal between the x and z axes and looks along it, away from the
        // origin.
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPose({1.6f, 0, 1.6f}, engine::Quaternion::Look({1, 0, 1}));
        StepSeconds(1);
        Follow({"first", "showAssignedButton", "upgradeButton", "closeButton", "sellButton"});
        // Takes the first miner of the save, so this has to come after the tap on "hireButton".
        Views()->ShowNestedView(PanelType::BoringMinerUpgrade, save.MinerSaves.First());
        Look("miner");
        Views()->ShowNestedView(PanelType::BoringDeposit, save.DepositSaves.First());
        Look("deposit");
    }
    static void Farm() {
        const auto fields = Scenes::Find<FieldsManager>();
        const auto plot = fields->GetFieldInstanceByID(1);
        fields->TeleportPlayerOnField(plot);
        StepSeconds(3);
        Look("plot");
        // Sets the state of the field directly, so the visit need not do the work that leads to
        // it.
        plot->SwitchFieldState(FieldState::Cutted, true, false);
        StepSeconds(1);
        Look("mown");
        Follow({"buyButton"});
        ReadTutorial();
        Follow({"back"});
        ShowNews();
        Follow({"fieldsListIcon", "tabButtonFields", "help"});
        ReadTutorial();
        Follow({"buttonClose"});
        // The message and the change of state come before the animals, because these are created
        // through the enclosure of the plot.
        ServiceLocator::SendMessage(MessageID::Farming::NewEnclosureCreated, {}, plot);
        plot->SwitchFieldState(FieldState::Enclosure, true, false);
        for (const char* breed : {"Animal.Pig", "Animal.Cow", "Animal.Sheep"})
            plot->Enclosure()->CreateNewAnimal(SettingsManager::FarmingAnimalsSettings()->Find(breed));
        // In the middle: at the fence, where he arrives, an animal may push him out of the pen and its button away.
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPosition(plot->Sceneling()->Position() + Vector3::Up * 0.3f);
        StepSeconds(1);
        ReadTutorial();
        Follow({"animalListIcon", "tabbuttonGoods", "tabbuttonManage", "buttonSellEnclosure"});
    }
    static void FightClub() {
        Look("menu");
        Follow({"tournamenntButton", "exitButton"});
        ShowNews();
        Follow({"placeBetButton", "bet1", "backButton", "quickFightButton", "hard", "fightButton", "skipButton"});
    }
    static void HairSalon() {
        // Opens and closes the pause menu, once in the room and once at a customer's chair. If the
        // menu does not open, the failure is recorded and the tap on "buttonResume" is still
        // tried.
        const auto pause = [] {
            Tap("pauseButton");
            EXPECT_EQ(Shown(), PanelType::Pause);
            Tap("buttonResume");
        };
        StepSeconds(3);
        Look("room");
        pause();
        Ref<HairDresser::Customer> customer;
        ASSERT_TRUE(StepUntil(
            [&] {
                // Runs again and again until a customer waits in a `BarberChair`; one who waits on
                // another kind of chair does not count. If several match, the last one is kept.
                // The assertion around it also protects the use of `customer` below, which would
                // be empty after 30 seconds without a match.
                for (const auto& each : Scenes::Find<HairDresser::SaloonManager>()->Customers())
                    if (each->State() == HairDresser::ActionState::Waiting &&
                        each->Chair().Is<HairDresser::BarberChair>())
                        customer = each;
                return bool(customer);
            },
            30));
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPose(
            customer->Chair()->StayPosition(), engine::Quaternion::Look(customer->Chair()->CameraDirection()));
        Follow({"first"});
        pause();
        Follow({"right", "buy"});
    }
    static void Dancing() {
        Look("door");
        // The door is looked at before this wait, since the menu of songs opens by itself some
        // time later.
        ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::DancingMiniGameMenu; }, 10));
        Look("songs");
        Follow({"playSongButton"});
    }
    static void Wingsuit() {
        Look("games");
        Follow({"selectMinigameButton", "selectCourseButton", "startButton"});
    }
    // Shares its scene with `Wingsuit`, but moves on to another minigame before selecting.
    static void AirTrack() { Follow({"nextMinigameButton", "selectMinigameButton"}); }
    // The machine is found through its interface, which has no place in the scene of its own; the
    // cast to `Component` leads to the object that has one. The path begins on the screen that
    // "first" has opened.
    static void UseCashMachine(Path path) {
        Use(Scenes::Find<IATMContext>().Cast<engine::Component>()->Sceneling(), 1);
        Follow(path);
    }
    static void Hack() { UseCashMachine({"buttonHackingTypeOffer", "m_ButtonTerminalHacking"}); }
    static void Shares() {
        UseCashMachine({"buttonDeposit", "buttonInvestmentTypesOffer", "m_ButtonStockExchange"});
        // Chosen by its position: index 1 is the second child of "content". `Point` does not wait
        // as `Tap` does, but the `Follow` inside `UseCashMachine` has already let enough time
        // pass.
        Point(Element("content")->Children()[1]);
        Look("buy");
        Follow({"buttonConfirm", "buttonOwned"});
    }
    static void Business() {
        UseCashMachine({"buttonInvestmentTypesOffer", "m_ButtonBussinessInvestment", "upgrade", "slotNewsPaper", "buy",
                        "m_ButtonInfo"});
    }
    static void Dumpster() { Use(Scenes::Find<DumpsterInteractiveObject>()->Sceneling(), 1.6f); }
    static void House() { Use(Scenes::Find<HouseShoppingZone>()->Sceneling(), 0.3f); }

    // Static like the visits that read it through `Look`. Both tests set it before they start a
    // scene.
    static inline std::string s_Activity; ///< for the names of screenshots
};

TEST_P(ActivityTour, EveryTextIsLegible) {
    constexpr const char *City = "SceneSettings.ProvingGround", *Air = "SceneSettings.Aerial";
    const struct {
        const char *name, *scene;
        void (*visit)();
    } activities[] = {
        {"Blackjack", "SceneSettings.BlackJack", Blackjack},
        {"Roulette", "SceneSettings.Roulette", Roulette},
        {"HorseRace", "SceneSettings.HorsesRace", Horses},
        {"Slots", "SceneSettings.Slots", Slots},
        {"Mine", "SceneSettings.Mine", Mine},
        {"Farm", City, Farm},
        {"FightClub", "SceneSettings.PrisonFightClub", FightClub},
        {"HairSalon", "SceneSettings.HairSalon", HairSalon},
        {"Dancing", "SceneSettings.Dancing", Dancing},
        {"Wingsuit", Air, Wingsuit},
        {"AirTrack", Air, AirTrack},
        {"Hack", City, Hack},
        {"Shares", City, Shares},
        {"Business", City, Business},
        {"Dumpster", City, Dumpster},
        {"House", City, House},
    };
    const PlayedWith finger(PlayerDevice::Touch);
    for (const auto& activity : activities) {
        // The assignment inside the macro does two things: it names the activity in failure
        // messages and sets the prefix for the screenshots.
        SCOPED_TRACE(s_Activity = activity.name);
        // A new profile for each activity keeps the saves of one from changing what the next one
        // shows.
        PrepareNewProfile();
        EXPECT_TRUE(StartScene(activity.scene));
        // Possible only after the start of the scene, because the saves are reached through its
        // `SceneBase`.
        Scenes::Find<SceneBase>()->Saves()->playerSave.Score.SetValue(200'000);
        StepSeconds(0.6f);
        activity.visit();
        // An assertion that fails in a visit returns only from that visit, so these two lines
        // still run and the next activity begins without held input or a running loop.
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
    }
}

/// Beside those of `LocalizedText`, which change by themselves.
TEST_P(ActivityTour, AChangedLanguageLeavesNoOldWords) {
    const std::string before = GetParam().language, after = "ru";
    engine::Map<int, std::string> old, fresh;
    LocalizationValidator::Load_Internal(before, old);
    LocalizationValidator::Load_Internal(after, fresh);
    // The words that would betray the old language. A text with a placeholder is left out, because
    // on the screen it is filled in and would not equal its pattern.
    std::set<std::string> words;
    for (const auto [id, text] : old)
        if (text != fresh.Get(id) && text.find('{') == text.npos) words.insert(text);
    // A word may be right in the new language under another id. If, say, id 7 is "Bonus" only in
    // the old language but id 9 is "Bonus" in the new one, seeing it proves nothing.
    for (const auto [id, text] : fresh) words.erase(text);

    // The fixture loads the language of the setup in every frame, which would undo the change at
    // once; hence the same key is removed and added again. The lambda copies the string because it
    // outlives this call.
    const auto speak = [](const std::string& language) { // in place of the fixture's
        engine::Loop::Remove("language");
        engine::Loop::Add(engine::Phase::Input, "language",
                          [=](float) { LocalizationManager::Instance().Load(language); });
    };
    const PlayedWith finger(PlayerDevice::Touch);
    const std::tuple<const char*, const char*, void (*)()> activities[] = {
        {"Blackjack", "SceneSettings.BlackJack", Blackjack},
        {"HorseRace", "SceneSettings.HorsesRace", Horses},
        {"Slots", "SceneSettings.Slots", Slots},
        {"SlotLobby", "SceneSettings.Slots", [] { StepSeconds(3), Follow({"collect"}); }},
        {"HairSalon", "SceneSettings.HairSalon", [] { StepSeconds(3); }},
        {"Loot", "SceneSettings.Loot", [] { StepSeconds(5); }},
    };
    for (const auto& [name, scene, visit] : activities) {
        SCOPED_TRACE(s_Activity = name);
        PrepareNewProfile();
        // Needed in each round, since the round before has left the new language in the loop.
        speak(before);
        EXPECT_TRUE(StartScene(scene));
        StepSeconds(0.6f);
        visit();
        // The order matters: the new language is loaded only in the input phase of the next frame,
        // so one frame has to pass before the texts are reloaded and the message is sent. Two more
        // frames let the screens follow.
        speak(after);
        StepFrames(1);
        LocalizedText::ReloadAll();
        ServiceLocator::SendMessage(MessageID::GUI::LanguageChanged, {});
        StepFrames(2);
        Screenshot(std::string("language-") + name);
        engine::List<Ref<engine::Text>> shown;
        Scenes::FindAll(shown);
        for (const auto& text : shown) {
            const std::string whole = std::regex_replace(text->GetText(), std::regex("<[^>]*>"), ""); // no colours
            // Compares only what stands before a colon, so that a label with a value is
            // recognised: "<b>Einsatz</b>: 100" becomes "Einsatz: 100" and then "Einsatz". Without
            // a colon the whole text is compared.
            EXPECT_FALSE(words.contains(whole.substr(0, whole.find(':'))))
                << text->Sceneling()->Name() << ": " << whole;
        }
        engine::Input::ReleaseAll();
        engine::Loop::ShutDown();
    }
}
// These pixels have the proportions of a phone with a notch, which switches on the checks of
// control sizes in `CheckTexts`.
INSTANTIATE_TEST_SUITE_P(, ActivityTour, testing::Values(Setup{Device::Touch, "de", 1560, 720}),
                         [](const auto& info) { return info.param.Name(); });

}
