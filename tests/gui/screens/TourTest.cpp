// Opens every screen of the HUD and the menus as a player does, with each device, and leaves it again.
// SCREENSHOTS=folder saves them all; tools/contact-sheets puts them on one sheet for each setup.
#include "ScreenPlayer.h"
#include "activities/loot/DoubledRewardManager.h"
#include "activities/loot/progress/ControlItem.h"
#include "activities/quests/QuestManager.h"
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialServiceManager.h"
#include "engine/core/Log.h"
#include "engine/input/InputAxis.h"
#include "engine/platform/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/contexts/AchievementsLoadingViewContext.h"
#include "foundation/gui/contexts/DialogContextBase.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/gui/contexts/ScreenContexts.h"
#include "foundation/records/GunType.h"
#include "foundation/save/player/LootSystemSaveEntity.h"
#include "support/Journey.h"
#include "support/Vehicles.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/map/MiniMap.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/vehicles/aircraft/drones/DroneParts.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

namespace {

// Pad codes used by the actions below. They are not in numeric order, so check the name and not
// the position when changing one.
constexpr KeyCode PadA = KeyCode::JoystickButton0, PadB = KeyCode::JoystickButton1, PadX = KeyCode::JoystickButton2,
                  PadY = KeyCode::JoystickButton3, PadBack = KeyCode::JoystickButton4,
                  PadStart = KeyCode::JoystickButton6, PadRightStick = KeyCode::JoystickButton8,
                  PadLeftStick = KeyCode::JoystickButton7, PadRB = KeyCode::JoystickButton10,
                  PadDown = KeyCode::JoystickButton12, PadUp = KeyCode::JoystickButton11;

// Bases are built in the order listed, so the input mode of ScreenPlayer is set before
// VehicleGround brings up the scene, and it is taken down again only after VehicleGround has gone.
class GameTour : public ScreenPlayer, public VehicleGround {
protected:
    // One Action serves all three devices, since Do picks the field for the current one. Board
    // both enters and leaves a vehicle, and also ends the flight of a drone.
    static constexpr Action PauseGame{KeyCode::Escape, PadStart, "pause"}, Board{KeyCode::F, PadY, "vehicleButton"},
        Use{KeyCode::E, PadX, "first"};

    // ApplySetup comes last because it needs a running game, and because the HUD should already
    // know the player as the lines before it leave him. The arrest in the tests is set by hand and
    // does not depend on a pursuit.
    explicit GameTour(const char* scene = "SceneSettings.ProvingGround") : VehicleGround(scene, true) {
        PassTutorialQuests();
        MeetPlayer(); // beginners have fewer buttons
        director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false);
        ApplySetup();
    }
    SaveEntities& Saves() const { return *director->Saves(); }
    // Lifts the save to the lowest experience of level 3 and gives it a car and a loot box. The
    // method is const only for the fixture: it writes to the live save that it reaches through the
    // director.
    void MeetPlayer() const {
        PlayerSaveEntity& player = Saves().playerSave;
        player.Experience.SetValue(ExperienceManager::GetMinExperienceForLevel(3));
        player.OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData().VehiclesSaveData().Add("Vehicle.Car");
        LootSystemManager::Add(std::make_shared<LootBoxSaveData>("LootBox.Common", RarityType::Common), player, true);
    }
    // The element name matters with touch only, so a misspelt one goes unnoticed with keyboard and
    // gamepad.
    static void Confirm(const char* element) { Do({KeyCode::Enter, PadA, element}); }
    // Yaw is in degrees. The half second lets the game act on the new position, so callers can
    // look for buttons or triggers that depend on it.
    void StandAt(Vector3 position, float yaw = 0) {
        director->GetManager<CityPlayerSpawner>()->RepositionPlayer(engine::Quaternion::Euler(0, yaw, 0), position);
        StepSeconds(0.5f);
    }
};

// Every step starts from the screen that the one before left open, hence ASSERT, which ends the
// test at the first wrong screen. Reaches waits and inspects the layout; Returns only waits, and
// is enough where the screen is inspected elsewhere.
TEST_P(GameTour, PauseMenusDeathAndArrest) {
    ASSERT_TRUE(Reaches(PanelType::Game));
    Do(PauseGame);
    ASSERT_TRUE(Reaches(PanelType::Pause));
    Activate("buttonMusicSettings");
    ASSERT_TRUE(Reaches(PanelType::MusicSelection));
    Back();
    ASSERT_TRUE(Returns(PanelType::Pause));

    Activate("buttonProgressTracker");
    const auto subViews = engine::Scenes::Find<SubViewManager>();
    int tab = 0;
    for (const PanelType subView : {PanelType::DailyRewards, PanelType::Challenges, PanelType::ChallengeTrack,
                                    PanelType::Achievements, PanelType::Leaderboards}) {
        // The tracker opens on the first tab, so that one needs no input. After that a gamepad
        // moves down one tab at a time, while mouse and finger pick the child by index:
        // Achievements is fourth in the list, so tab is 3 and child 3 is tapped.
        if (tab > 0) Uses(Device::Gamepad) ? Press(PadDown) : Point(Element("tabs")->Child(tab));
        ++tab;
        // The panel is ProgressTracker for all five tabs, so Reaches cannot tell them apart. The
        // sub view only names the picture here, and the next line checks that the right tab is
        // active.
        ASSERT_TRUE(Reaches(PanelType::ProgressTracker, engine::EnumText(subView)));
        EXPECT_TRUE(subViews->CompareActiveViewType(subView)) << engine::EnumText(subView);
    }
    Back();
    ASSERT_TRUE(Returns(PanelType::Pause));

    Activate("buttonPlayersGuide");
    // Only a wait, as the full inspection follows on the last page.
    ASSERT_TRUE(Returns(PanelType::PlayersGuide));
    // Four presses lead from page 1 to page 5. The check at page == 3 runs after the third press,
    // so it looks at the fourth page. Afterwards the page label must begin with 5; what follows
    // the number is not compared.
    for (int page = 1; page < 5; ++page) {
        Do({KeyCode::E, PadRB, "next"});
        if (page == 3) CheckTexts("LongestTip");
    }
    EXPECT_TRUE(
        Element("prev")->Parent()->FindChild("pages")->FindComponent<engine::Text>()->GetText().starts_with("5"));
    ASSERT_TRUE(Reaches(PanelType::PlayersGuide));
    // Unlike the two screens before it, the guide closes to the game and not to the pause menu, so
    // no resume is needed.
    Back("close");
    ASSERT_TRUE(Returns(PanelType::Game));

    Saves().tutorialSaveEntity.Data().SetState(TutorialStateType::Done); // beginners pay nothing
    Saves().playerSave.Score.SetValue(1000);
    hero->Health()->Kill({}, DamageTypes::Ability, 0);
    // The death screen gives way to the respawn screen without any input, so nothing may be
    // pressed between these two checks.
    ASSERT_TRUE(Reaches(PanelType::Dead));
    ASSERT_TRUE(Reaches(PanelType::Respawn));
    if (!Uses(Device::Gamepad)) { // the shop beside his money
        StepSeconds(0.6f);
        Point(Element("shopButton"));
        ASSERT_TRUE(Returns(PanelType::ShopView));
        Back();
        ASSERT_TRUE(Returns(PanelType::Respawn));
    }
    // The respawn screen is left by the back action here and by the confirm action after the
    // arrest, so both keys are tried. With touch both tap the same button.
    Back("continue");
    ASSERT_TRUE(Returns(PanelType::Game));

    director->GetManager<CrimeManager>()->SetBusted(true);
    ASSERT_TRUE(Reaches(PanelType::Busted));
    ASSERT_TRUE(Returns(PanelType::Respawn));
    Confirm("continue");
    ASSERT_TRUE(Returns(PanelType::Game));
}

TEST_P(GameTour, ScreensOverTheGameLeaveItsHintsAsTheyWere) {
    // Builds a function that sends the message later. The payload is copied into it, but the id is
    // held by reference, so pass only ids that outlive the table of cases, never a temporary.
    const auto send = [](const MessageText& id, const engine::Payload& data) {
        return [&id, data] { ServiceLocator::SendMessage(id, nullptr, data); };
    };
    const auto result = std::make_shared<ResultWithRewardAdsViewContext>();
    result->TitleText = result->CloseButtonText = result->RewardLabelText = LocalizationManager::GetLocalizedText(4165);
    result->RewardText = "300";
    result->AdInGameID = "Ad.DoubleReward";
    result->IsTimeDisplayed = true; // no interstitial advert follows
    // With a gamepad the question is opened from a menu that shows while B is held: the left stick
    // points from the centre to the loot icon, and letting go of B chooses it. Unit() keeps only
    // the direction, so an icon at an offset of (30, 40, 0) from the centre gives a stick of (0.6,
    // 0.8).
    const auto openLootQuestion = [] {
        if (!Uses(Device::Gamepad)) return Do({.key = KeyCode::L, .element = "enter"});
        StepSeconds(1);
        Hold(PadB);
        StepSeconds(0.5f);
        const Vector3 way = (Element("lootIcon")->Position() - Element("info")->Position()).Unit();
        engine::Input::SimulateStick(engine::AxisSource::LeftStickX, way.x);
        engine::Input::SimulateStick(engine::AxisSource::LeftStickY, way.y);
        StepSeconds(0.3f);
        // B goes up while the stick still points at the icon. Were the stick released first, it
        // would be back in the centre when the choice is made. The frame in between lets the game
        // see the button go up.
        Hold(PadB, false);
        StepFrames();
        engine::Input::ReleaseAll();
    };
    // Each case opens a screen over the running game; back names what a finger taps to close it.
    // For the map a finger taps the minimap itself, so the Action for the other devices can do
    // without an element name.
    const struct {
        PanelType screen;
        std::function<void()> open;
        const char* back;
    } cases[] = {
        {PanelType::Map,
         [] { Uses(Device::Touch) ? Point(engine::Scenes::Find<MiniMap>()->Sceneling()) : Do({KeyCode::M, PadBack}); },
         "back"},
        {PanelType::WeaponSelection, [] { Do({KeyCode::Tab, PadUp, "weaponSnippet_mobile"}); }, "close"},
        {PanelType::YesNoView, openLootQuestion, "no"},
        // The game opens these.
        {PanelType::Message, send(MessageID::Game::Message, LocalizationManager::GetLocalizedText(4159)),
         "buttonClose"},
        {PanelType::AdsInfoView, send(MessageID::Reward::ShowAdsInfoView, LocalizationManager::GetLocalizedText(4159)),
         "m_ButtonNo"},
        {PanelType::ResultWithRewardAds, [&] { Views()->ShowView(PanelType::ResultWithRewardAds, result); }, "close"},
        {PanelType::DoubledRewardView,
         [&] {
             director->GetManager<DoubledRewardManager>()->SetRewards(300, 5, "Ad.DoubleReward");
             Views()->ShowView(PanelType::DoubledRewardView);
         },
         "close"},
    };
    StepSeconds(10); // hints that leave by themselves
    // The state that each screen must leave behind. As a multiset it ignores the order of the
    // hints but notices a caption that is lost, added or shown twice.
    const auto hints = Hints();
    for (const auto& each : cases) {
        each.open();
        ASSERT_TRUE(Reaches(each.screen));
        Back(each.back);
        ASSERT_TRUE(Returns(PanelType::Game));
        StepSeconds(1);
        EXPECT_EQ(Hints(), hints) << engine::EnumText(each.screen);
    }

    if (!Uses(Device::Touch)) { // there its items are buttons of the HUD
        // This menu stays open only while the key is held, so letting go takes the place of Back.
        const KeyCode key = Uses(Device::Gamepad) ? PadB : KeyCode::Q;
        StepSeconds(2);
        Hold(key);
        ASSERT_TRUE(Reaches(PanelType::HotMenuView));
        Hold(key, false);
        ASSERT_TRUE(Returns(PanelType::Game));
    }
}

TEST_P(GameTour, EveryWayOfMoving) {
    StepSeconds(10); // until the short hints are gone
    const auto hints = Hints();
    // Pausing must lead back to the screen of the current way of moving, and not to the plain game
    // screen. An ASSERT in here leaves only the lambda: the failure is recorded and the caller
    // goes on.
    const auto pauseAndGoOn = [](PanelType screen) {
        Do(PauseGame);
        ASSERT_TRUE(Returns(PanelType::Pause));
        Back("buttonResume");
        ASSERT_TRUE(Returns(screen));
    };
    // The first pair is spelled out because it gives the list its element type; the bare braces
    // after it are converted to that type.
    for (const auto& [name, screen] : {std::pair("Taxi", PanelType::Vehicle),
                                       {"MountainBike", PanelType::Bicycle},
                                       {"Skateboard", PanelType::Skate},
                                       {"Gyroboard", PanelType::Gyroboard},
                                       {"Helicopter", PanelType::Helicopter},
                                       {"Jet", PanelType::Airplane},
                                       {"Glider", PanelType::Glider},
                                       {"Tank", PanelType::Tank},
                                       {"JetMech", PanelType::Mech},
                                       {"Robot", PanelType::Transformer},
                                       {"Horse", PanelType::Mount},
                                       {"JetWolf", PanelType::Animal}}) {
        SCOPED_TRACE(name);
        // Every round starts from the same place, wherever the last vehicle let him out. He is
        // moved to the handle only once the new vehicle is there, because its trigger gives the
        // position.
        StandAt(Origin - Vector3{0, 0, 10});
        const Vehicle vehicle = SpawnVehicle(std::string("Vehicle.") + name, {0, 0.1f, 6});
        StepSeconds(0.5f);
        StandAt(vehicle->handleTrigger->Position() + Vector3::Up * 0.05f);
        StepSeconds(0.5f); // the button follows the check for nearby vehicles
        Do(Board);
        ASSERT_TRUE(Returns(screen));
        StepSeconds(2); // he takes his seat
        // Inspected only now, when boarding is over and the screen has settled; the wait above
        // merely confirms that the right screen came.
        ASSERT_TRUE(Reaches(screen));
        pauseAndGoOn(screen);
        Do(Board);
        ASSERT_TRUE(Returns(PanelType::Game));
        StepSeconds(2);
        EXPECT_EQ(Hints(), hints);
        // Removed so that the next round finds only its own vehicle within reach of the board
        // button.
        vehicle->Despawn();
    }

    StandAt(Origin);
    constexpr Action Fly {
        KeyCode::X
        , PadRightStick, "flyButton"
    };
    Do(Fly);
    ASSERT_TRUE(Reaches(PanelType::Flying));
    pauseAndGoOn(PanelType::Flying);
    Do(Fly);
    ASSERT_TRUE(Returns(PanelType::Game));

    StandAt(engine::Scenes::Find<DroneStation>()->ExitPoint->Position());
    Do(Use);
    ASSERT_TRUE(Reaches(PanelType::DroneStation));
    // A gamepad confirms the item that is already selected, while the others point at the first
    // item.
    Uses(Device::Gamepad) ? Press(PadA) : Point(Element("items")->Child(0));
    ASSERT_TRUE(Reaches(PanelType::Drone));
    // Tries the stick drawn on the screen, which only touch has: 60 pixels up for 1.5 seconds must
    // lift the drone by more than one unit. From a height of 2 it has to end above 3.
    if (Uses(Device::Touch)) {
        const float height = hero->GetVehicle()->Position().y;
        Push("shared_stick2", {0, 60}, 1.5f);
        EXPECT_GT(hero->GetVehicle()->Position().y, height + 1);
    }
    Do({KeyCode::T, PadLeftStick, "camera"});
    ASSERT_TRUE(Reaches(PanelType::DroneCameraMode));
    Back("leave");
    ASSERT_TRUE(Returns(PanelType::Drone));
    Do(Board);
    ASSERT_TRUE(Returns(PanelType::Game));
}

// The constructor of GameTour has already prepared the save, the pursuit and the setup when the
// body below adds the grenades.
class CityTour : public GameTour {
protected:
    CityTour() : GameTour("SceneSettings.City") {
        // As on the proving ground, or a phone has no button for their key
        Saves().playerSave.GetGunSave(GunType::Grenade)->Ammo.SetValue(3);
        hero->FindComponent<GrenadeThrowController>()->SetGrenadeType(GunType::Grenade);
    }
    Ref<QuestManager> Quests() const { return director->GetManager<QuestManager>(); }
    // Places the player 1.8 units in front of the giver and turns him to face it: a giver at yaw
    // 90 gives a player at 270. The id must belong to a provider in the scene, since the result of
    // Find is used at once. Callers wait for the offer themselves.
    void TalkTo(std::string_view id) {
        const auto giver =
            (*Quests()->QuestProviders().Find([&](const auto& each) { return each->ProviderID() == id; }))->Sceneling();
        StandAt(giver->Position() + giver->Forward() * 1.8f, giver->EulerAngles().y + 180);
        Do(Use);
    }
};

TEST_P(CityTour, QuestsRestAndTheSea) {
    Saves().playerSave.FinishedQuests.Add(TutorialServiceManager::QUEST_USE_ABILITY());
    TalkTo("Marla");
    ASSERT_TRUE(Reaches(PanelType::QuestOffer));
    const auto firstQuest = engine::EventSystem::Selected();
    if (Uses(Device::Gamepad)) { // to the second quest and back
        Press(PadDown);
        StepSeconds(0.2f);
        EXPECT_NE(engine::EventSystem::Selected(), firstQuest);
        // The pad button went down the list, so the stick goes up and both inputs are covered. A
        // value of 1 moves the selection and 0 lets the stick go, so that it does not stay pushed
        // for the steps after.
        for (const float value : {1.f, 0.f}) {
            engine::Input::SimulateStick(engine::AxisSource::LeftStickY, value);
            StepSeconds(0.2f);
        }
        EXPECT_EQ(engine::EventSystem::Selected(), firstQuest);
    }
    Confirm("accept");
    ASSERT_TRUE(Returns(PanelType::QuestNotification));
    StepSeconds(2); // it is typed
    ASSERT_TRUE(Reaches(PanelType::QuestNotification));
    Back("exit");
    // The HUD is inspected again because it now shows an objective; the name keeps this picture
    // apart from that of the plain game screen.
    ASSERT_TRUE(Reaches(PanelType::Game, "Objective"));

    TalkTo("Theo");
    ASSERT_TRUE(Returns(PanelType::QuestOffer));
    Confirm("accept");
    // Marla's quest has been accepted and not finished, and here accepting leads to a question
    // first, which needs a confirmation of its own.
    ASSERT_TRUE(Reaches(PanelType::ConfirmDialog));
    Confirm("buttonAccept");
    ASSERT_TRUE(Returns(PanelType::Game));
    StepSeconds(1);
    // Failing the objective directly brings up the failure screen without playing the quest. The
    // second before it gives the quest time to become current, as both pointers are used
    // unchecked.
    Quests()->CurrentQuest()->CurrentObjective()->Fail();
    ASSERT_TRUE(Reaches(PanelType::QuestFailed));
    Back("close");
    ASSERT_TRUE(Returns(PanelType::Game));

    Quests()->StartQuest("TargetPractice");
    // The condition also plays the quest: each time it is asked, it finishes the active objective
    // and closes a notification, until the completed screen shows. Between objectives the quest or
    // the objective may be null or not yet active; then nothing is finished and stepping goes on.
    ASSERT_TRUE(StepUntil([&] {
        const auto quest = Quests()->CurrentQuest();
        if (const auto objective = quest ? quest->CurrentObjective() : nullptr; objective && objective->IsActive())
            objective->Finish();
        if (Shown() == PanelType::QuestNotification) Back("exit");
        return Shown() == PanelType::QuestCompleted;
    }));
    ASSERT_TRUE(Reaches(PanelType::QuestCompleted));
    Confirm("close");
    ASSERT_TRUE(Returns(PanelType::Game));
    // With this much play time the pause key brings up the rating prompt first. Putting it off
    // leads to the pause menu and not to the game, so a resume has to follow.
    Saves().historySave.rateAppStateInfo.SetPlayTime(10800);
    Do(PauseGame);
    ASSERT_TRUE(Reaches(PanelType::RateAppPrompt));
    Back("m_ButtonLater");
    ASSERT_TRUE(Returns(PanelType::Pause));
    Back("buttonResume");
    ASSERT_TRUE(Returns(PanelType::Game));

    StandAt(Origin); // away from the giver, whose offer holds the first button
    engine::List<Ref<PublicRestPlaceInteractiveObject>> seats;
    engine::Scenes::FindAll(seats);
    const auto bench =
        (*seats.Find([](const auto& seat) { return seat->Sceneling()->Name().starts_with("bench_-74"); }))->Sceneling();
    // A point 1.3 units out from the bench in its own space, turned to face it, so the place stays
    // right however the bench is rotated.
    StandAt(bench->PointToWorld({0, 0.05f, 1.3f}), bench->EulerAngles().y + 180);
    StepSeconds(1);
    Views()->ShowView(PanelType::RestOffer, bench->FindComponent<PublicRestPlaceInteractiveObject>());
    ASSERT_TRUE(Reaches(PanelType::RestOffer));
    Activate("sitDown");
    ASSERT_TRUE(Reaches(PanelType::Resting));
    StepSeconds(2);
    Back("getUp");
    ASSERT_TRUE(Returns(PanelType::Game));
    StepSeconds(2);

    // This spot lies in the water. Position alone brings up the swimming screen, so no action is
    // needed.
    StandAt(Origin + Vector3{160, 0, 30});
    ASSERT_TRUE(Reaches(PanelType::Swiming));
    Do(PauseGame);
    Back("buttonResume");
    ASSERT_TRUE(Returns(PanelType::Swiming));
}

TEST_P(CityTour, ShopsAndSkills) {
    Saves().tutorialSaveEntity.Data().SetState(TutorialStateType::Done);
    Saves().playerSave.Score.SetValue(250'000);
    const auto openByMessage = [](const MessageText& id) {
        return [&id] { ServiceLocator::SendMessage(id, nullptr); };
    };
    // A null list means that the screen has no categories to go through.
    const struct {
        PanelType screen;
        std::function<void()> open;
        const char *list, *back;
    } shops[] = {
        {PanelType::ShopView, openByMessage(MessageID::InputSignal::PurchaseScreenOpenClicked), "categoriesList",
         "back"},
        {PanelType::VehicleShopView, openByMessage(MessageID::InputSignal::EnterVehicleShopClicked), "groupsList",
         "back"},
        {PanelType::Skills, openByMessage(MessageID::GUI::ShowSkills), nullptr, "close"},
    };
    for (const auto& shop : shops) {
        StepSeconds(1);
        shop.open();
        ASSERT_TRUE(Reaches(shop.screen));
        if (shop.screen == PanelType::VehicleShopView) {
            // World rectangles are compared because the two elements need not share a parent.
            const auto rectOf = [](const char* name) { return engine::RectTransform::Of(Element(name))->WorldRect(); };
            EXPECT_FALSE(rectOf("tag").Touches(rectOf("groups"))) << "the price covers a category";
        }
        // Zero skips the loop, for a gamepad and for a screen without a list. The loop starts at 1
        // because the check above has already seen the first category.
        const int categories = shop.list && !Uses(Device::Gamepad) ? Element(shop.list)->ChildCount() : 0;
        for (int i = 1; i < categories; ++i) {
            const auto list = Element(shop.list);
            // Scrolls the category into view before it is tapped; 1 is the top and 0 the bottom.
            // With five categories, i = 1 gives 0.75 and i = 4 gives 0. The divisor is at least 1,
            // since the loop runs only with two or more. The frame after it lets the list move.
            list->FindInParents<engine::ScrollView>()->SetVerticalPosition(1 - float(i) / float(categories - 1));
            StepFrames();
            Point(list->Child(i));
            ASSERT_TRUE(Reaches(shop.screen, std::string(engine::EnumText(shop.screen)) + std::to_string(i)));
        }
        Back(shop.back);
        ASSERT_TRUE(Returns(PanelType::Game));
    }
}

// Implements both interfaces, so that one object can feed the downloader and the loading screen.
// The progress of 0.456 is chosen to show rounding: 45.6 percent must read 46, where cutting off
// would give 45.
struct PackRequest final : engine::Object, IAssetPackRequest, ISceneLoadingContext {
    const engine::List<std::string>& AssetPacks() const override { return packs; }
    float Progress() const override { return 0.456f; }
    engine::List<std::string> packs;
};

class MenuTour : public ScreenPlayer, public Journey {
protected:
    MenuTour() { ApplySetup(); }
    // Fails the test if anything was logged as a failure during it. The count is taken after the
    // bases are built and before ApplySetup, and compared before the bases are torn down, so
    // failures from starting or ending the game do not count.
    ~MenuTour() override { EXPECT_EQ(engine::Log::Failures(), m_FailuresBefore); }

private:
    int m_FailuresBefore = engine::Log::Failures();
};

TEST_P(MenuTour, MainMenuAndWhatLiesBehindIt) {
    ASSERT_TRUE(Reaches(PanelType::MainMenu));
    // from is the screen that holds the button.
    const struct {
        const char* button;
        PanelType screen, from;
    } cases[] = {{"promoButton", PanelType::PromoCode, PanelType::MainMenu},
                 {"resetButton", PanelType::SaveResetMenu, PanelType::Options},
                 {"controlsButton", PanelType::OptionsControls, PanelType::Options},
                 {"switch_chooseLanguageButton", PanelType::LanguageSelection, PanelType::Options}};
    for (const auto& each : cases) {
        // Options is opened only when it is not already showing. After the reset menu, which
        // closes to the main menu, it has to be opened again for the controls; the language case
        // then finds it still open.
        if (Shown() != each.from) {
            Activate("optionsButton");
            ASSERT_TRUE(Reaches(PanelType::Options));
        }
        Activate(each.button);
        ASSERT_TRUE(Reaches(each.screen));
        if (each.screen == PanelType::OptionsControls && Uses(Device::Touch))
            EXPECT_TRUE(Element("control0")->FindComponent<engine::Image>()->GetSprite()); // of the stick to move
        if (each.screen == PanelType::OptionsControls && Uses(Device::Gamepad)) {          // down the list and back
            const auto bar = Element("bar")->FindComponent<engine::Scrollbar>();
            // The bar's value grows downwards: pushing down must take it past 0.5 and pushing up
            // must bring it back. The final 0 lets the stick go, and the list must then stay at
            // the top.
            for (const float value : {-1.f, 1.f, 0.f}) {
                engine::Input::SimulateStick(engine::AxisSource::LeftStickY, value);
                StepSeconds(0.8f);
                EXPECT_EQ(bar->Value() > 0.5f, value < 0);
            }
        }
        Back();
        ASSERT_TRUE(Returns(each.screen == PanelType::SaveResetMenu ? PanelType::MainMenu : each.from));
    }
    Back();
    ASSERT_TRUE(Returns(PanelType::MainMenu));

    // With one city the menu has no button for it.
    ServiceLocator::SendMessage(MessageID::InputSignal::GameSceneClicked, nullptr);
    ASSERT_TRUE(Reaches(PanelType::CitySelection));
    Back();
    ASSERT_TRUE(Returns(PanelType::MainMenu));

    engine::Services::Local().isOnline = false; // the dialog stays for a few seconds
    ServiceLocator::SendMessage(MessageID::Cloud::TrySynchronize, nullptr, true);
    // EXPECT and not ASSERT, so that the services are restored below even when the dialog fails
    // its check; otherwise the test would end with them still offline. No Back is sent, as the
    // dialog closes by itself.
    EXPECT_TRUE(Reaches(PanelType::CloudSaveLoading));
    EXPECT_TRUE(Returns(PanelType::MainMenu));
    engine::Services::Local() = {};

    Views()->ShowView(PanelType::AchievementsLoading, std::make_shared<AchievementsLoadingViewContext>());
    EXPECT_TRUE(Reaches(PanelType::AchievementsLoading));
    EXPECT_TRUE(Returns(PanelType::MainMenu));

    // No feature opens these two yet.
    const auto request = std::make_shared<PackRequest>();
    Views()->ShowNestedView(PanelType::AssetDownloader, request);
    ASSERT_TRUE(Reaches(PanelType::AssetDownloader));
    Back("close");
    ASSERT_TRUE(Returns(PanelType::MainMenu));
    ServiceLocator::SendMessage(MessageID::Game::SceneLoadingStarted, nullptr, request);
    ASSERT_TRUE(Reaches(PanelType::LoadingScreen));
    EXPECT_TRUE(Element("percent")->FindComponent<engine::Text>()->GetText().starts_with("46"));
    // The message only announces a load whose progress never changes, so the main menu is brought
    // back by hand.
    Views()->ShowView(PanelType::MainMenu);

    // The shortcut to the heroes.
    Activate("hero");
    ASSERT_TRUE(Returns(PanelType::CharacterSelector));
    Back();
    ASSERT_TRUE(Returns(PanelType::MainMenu));

    if (Uses(Device::Touch)) return; // phones leave the game by their own means
    Activate("quit");
    // The same panel asks the loot question in the game, so this picture gets a name of its own.
    // The test backs out, as a yes would leave the game.
    ASSERT_TRUE(Reaches(PanelType::YesNoView, "Quit"));
    Back();
    ASSERT_TRUE(Returns(PanelType::MainMenu));
}

/// Each device, and phones in the language with the longest texts, too. ALL_SETUPS=1 tries every language with each
/// device, and each at 16:9, 4:3, 20:9 and 16:10.
std::vector<support::Setup> Setups() {
    constexpr std::pair<int, int> Sizes[] = {{960, 540}, {800, 600}, {1200, 540}, {960, 600}};
    // Only the presence of the variable counts, so even ALL_SETUPS=0 asks for all of them.
    if (!std::getenv("ALL_SETUPS"))
        return {{Device::Keyboard, "de", 800, 600},
                {Device::Gamepad, "ru", 960, 540},
                {Device::Touch, "jp", 960, 600},
                {Device::Touch, "fr", 1200, 540}};
    // 13 languages, 3 devices and 4 sizes make 156 setups. With the six tests here that is 936
    // runs, against 24 by default.
    std::vector<support::Setup> all;
    for (const char* language : {"en", "de", "ru", "jp", "fr", "es", "pt", "it", "cs", "vt", "ko", "zhs", "zht"})
        for (const Device device : {Device::Keyboard, Device::Gamepad, Device::Touch})
            for (const auto& [width, height] : Sizes) all.push_back({device, language, width, height});
    return all;
}

// googletest appends this to the test name, so names must be unique among the setups and hold only
// letters, digits and underscores.
const auto SetupName = [](const auto& info) { return info.param.Name(); };

// The empty first argument leaves the test names without a prefix. The setups are listed while the
// tests are registered, so ALL_SETUPS must be set before the program starts.
INSTANTIATE_TEST_SUITE_P(, GameTour, testing::ValuesIn(Setups()), SetupName);
INSTANTIATE_TEST_SUITE_P(, CityTour, testing::ValuesIn(Setups()), SetupName);
INSTANTIATE_TEST_SUITE_P(, MenuTour, testing::ValuesIn(Setups()), SetupName);

}
