/*
 * Plays the prison fight club from the outside: the tests press keys, click buttons and let time
 * pass, then read the shown screen, the money and the saved progress. FightClub starts the scene
 * with a fixed purse and a chosen tournament round, and its helpers carry a test from the menu
 * through the pre-fight screen into a fight. Screens need a moment before they accept input, so
 * waiting is part of the helpers, and several tests press too early on purpose. Knocking out a
 * whole side is the shortcut to a result. The last two tests check the save merge and the
 * fighters' levels without a scene.
 */
#include "activities/prison/PrisonFightManager.h"
#include "activities/prison/PrisonFightSaveEntity.h"
#include "activities/prison/screens/PrisonFightPopupManager.h"
#include "engine/core/Log.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "support/Devices.h"
#include "support/NewProfile.h"
#include "support/Tutorial.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/melee/HitHandler.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/population/teleports/Teleports.h"
#include "world/weapons/PlayerWeaponsComponent.h"

namespace {

using namespace App;
using namespace engine;
using namespace support;

class FightClub : public testing::Test {
protected:
    static constexpr int Purse = 5000;

    // The round has to be stored after the new profile is made and before the scene starts, since
    // the scene picks it up while loading. This is a method and not part of the constructor
    // because each test chooses its round, and because ASSERT macros need a function that returns
    // void.
    void Enter(int savedRound = 0) {
        PrepareNewProfile(960, 540);
        Preferences::Shared().SetInt(ProgressKey, savedRound);
        ASSERT_TRUE(StartScene("SceneSettings.PrisonFightClub"));
        club = Scenes::Find<PrisonFightManager>();
        SetMoney(Purse);
        StepSeconds(0.6f);
    }
    ~FightClub() override {
        Input::ReleaseAll();
        Loop::ShutDown();
        // Compared after the shutdown, so failures logged while the scene is torn down count
        // against the test too.
        EXPECT_EQ(Log::Failures(), m_FailuresBefore);
    }

    static SaveEntities& Saves() { return *Scenes::Find<SceneBase>()->Saves(); }
    static void SetMoney(int amount) {
        Saves().playerSave.Score.SetValue(amount);
        Saves().playerSave.RefreshScoreMemory(); // neither earned nor spent, so no achievement pays
    }
    static int Money() { return Saves().playerSave.Score.Value(); }
    static int Wins() { return Saves().prisonFightMinigameSaveEntity->wins; }
    static Ref<IView> View() { return Scenes::Find<MvcApp>()->ViewsManager()->GetActiveView(); }
    static PanelType Shown() { return View()->GetViewType(); }
    static Ref<PanelAnimator> Popup() { return Scenes::Find<PrisonFightPopupManager>()->ActivePopup(); }
    // Gives an empty string when no popup is open, so a comparison fails with a readable name
    // instead of following a null reference.
    static std::string PopupName() { return Popup() ? std::string(Popup()->Sceneling()->Name()) : ""; }

    // The 0.8 seconds let a screen or popup finish changing. Tests that want to be too quick use
    // Press with a shorter time.
    static void Answer(KeyCode key) {
        Press(key);
        StepSeconds(0.8f);
    }
    // Searches the open popup if there is one and the active view otherwise, so a button behind a
    // popup is not found and the test fails. The first match by name wins.
    static void Click(std::string_view name) {
        List<Ref<RectTransform>> all;
        (Popup() ? Popup()->Sceneling() : View()->GetTransform())->FindAllInChildren(all);
        const auto* found = all.Find([&](const auto& rect) { return rect->Sceneling()->Name() == name; });
        ASSERT_TRUE(found) << name;
        // Corners 0 and 2 lie opposite each other, so their mean is the centre. The mouse then
        // rests there for two frames, so the button is under the pointer before the press comes.
        const auto corners = (*found)->WorldCorners();
        const Vector3 centre = (corners[0] + corners[2]) / 2;
        Input::SimulateMouse({centre.x, centre.y});
        StepFrames(2);
        Answer(KeyCode::MouseLeft);
    }
    /// From the pre-fight screen, skipping the walk-in.
    void StartFight() {
        ASSERT_EQ(Shown(), PanelType::PrisonFightPreFight);
        Answer(KeyCode::Enter);
        Answer(KeyCode::Enter);
        ASSERT_TRUE(club->IsFighting);
    }
    // The default wait is long enough for the result popup to open. Pass 0 to look at what happens
    // before that.
    static void KnockOut(const PrisonFightManager::Fighters& side, float seconds = 2.8f) {
        for (const auto& fighter : side) fighter->Health->Kill({}, DamageTypes::Punch, 0);
        StepSeconds(seconds);
    }
    static bool IsHurt(const Ref<BaseFighter>& fighter) { return fighter->Health->GetCurrentHealth() < 1; }

    // Holds the round of a running tournament, and -1 once it has been won or given up.
    static constexpr const char* ProgressKey = "SaveRoot>prisonFight|Param:tournamentProgress";
    Ref<PrisonFightManager> club;
    int m_FailuresBefore = Log::Failures();
};

TEST_F(FightClub, QuickFightIsPaidWalkedInFoughtAndRewarded) {
    Enter();
    ASSERT_EQ(Shown(), PanelType::PrisonFightMainMenu);
    StepSeconds(2);
    Screenshot("01-menu");
    Click("quickFightButton");
    Screenshot("02-difficulty");
    // 60 is enough for the easy fight at 50 but not for the hard one, so the click on "hard"
    // leaves the popup open and nothing is paid.
    SetMoney(60);
    Click("hard");
    EXPECT_TRUE(Popup() && club->IsMenu());
    Click("easy");
    ASSERT_EQ(Shown(), PanelType::PrisonFightPreFight);
    EXPECT_EQ(Money(), 10);
    Screenshot("03-prefight");
    Answer(KeyCode::Enter);
    Screenshot("04-walk");
    StepSeconds(2.5f);
    Screenshot("05-entrance");
    // Nothing is pressed here: the walk-in has to end by itself and hand over to the game view.
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Game; }, 25));
    EXPECT_TRUE(Scenes::Find<ThirdPersonCamera>()->IsEnabled()) << "the walk-in cameras have let go";

    const auto hero = club->PlayerFighter();
    // The hero stands still, so this passes only if the opponents come to him and hit.
    EXPECT_TRUE(StepUntil([&] { return IsHurt(hero); }, 15));
    Screenshot("06-fight");
    // Stops at the first opponent who is hurt. Thirty presses are the limit, in case the first
    // ones miss.
    for (int punch = 0; punch < 30 && !club->RightSideFighters().Find(IsHurt); ++punch) Press(KeyCode::MouseLeft, 0.3f);
    EXPECT_TRUE(club->RightSideFighters().Find(IsHurt));
    KnockOut(club->RightSideFighters());
    ASSERT_EQ(PopupName(), "winMoneyPopup");
    Screenshot("07-won");
    // The prize of 330 is added to the remaining 10 as the popup opens. Closing the popup must not
    // add it again.
    EXPECT_EQ(Money(), 340) << "whoever quits now has it";
    Answer(KeyCode::Escape);
    EXPECT_EQ(Money(), 340);
    EXPECT_EQ(Wins(), 1);
    EXPECT_EQ(Shown(), PanelType::PrisonFightMainMenu);
}

TEST_F(FightClub, HastyPressesPayAQuickFightOnce) {
    Enter();
    for (int press = 0; press < 2; ++press) Press(KeyCode::Enter, 0.07f);
    Click("easy"); // in the same moment
    ASSERT_TRUE(Popup());
    EXPECT_EQ(Money(), Purse) << "nobody has chosen a fight yet";
    // Enter picks the easy fight for 50. The other presses fall while the popup is closing and
    // must not pay a second time.
    for (int press = 0; press < 5; ++press) Press(KeyCode::Enter, 0.07f);
    StepSeconds(1);
    EXPECT_FALSE(Popup());
    EXPECT_EQ(Money(), Purse - 50);
}

TEST_F(FightClub, HastyPressesPlaceNoBet) {
    Enter();
    // Clicks the button directly, as the Click helper would wait 0.8 seconds and the pre-fight
    // screen would no longer be new.
    Scenes::FindByName("placeBetButton")->FindComponent<Button>()->Click();
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::PrisonFightPreFight; }));
    Press(KeyCode::Enter);
    Click("fightButton");
    EXPECT_EQ(Money(), Purse);
    // The first click has brought its own wait with it, so the screen is now ready and the same
    // button places the bet.
    Click("fightButton");
    EXPECT_LT(Money(), Purse);
}

TEST_F(FightClub, AGunThatIsBoughtDuringTheFightStaysInThePocket) {
    Enter();
    Click("quickFightButton");
    Click("easy");
    StartFight();
    StepSeconds(1.2f);
    Answer(KeyCode::B);
    List<Ref<RectTransform>> all;
    View()->GetTransform()->FindAllInChildren(all);
    // Each weapon on sale has a rectangle of this name, so what remains is one entry per offer, in
    // the order of the shop.
    all.RemoveAll([](const auto& rect) { return rect->Sceneling()->Name() != "ButtonPrice"; });
    ASSERT_GE(all.Count(), 2) << "the pistol that he has, and a better one";
    const int before = Money();
    // The first click brings up the question and the second one confirms it. The comma keeps the
    // wait inside the loop, so it follows each click.
    for (int press = 0; press < 2; ++press) all[1]->FindComponent<Button>()->Click(), StepSeconds(0.5f); // "Sure?"
    EXPECT_LT(Money(), before);
    Answer(KeyCode::Escape);
    ASSERT_EQ(Shown(), PanelType::Game);
    // Turning the wheel would normally switch weapons; in the ring the hero has to stay with his
    // fists.
    Input::SimulateWheel({0, 1});
    StepSeconds(0.5f);
    EXPECT_FALSE(Scenes::Find<PlayerAgent>()->Weapons()->CurrentWeapon());
}

class FightClubWith : public WithEachDevice, public FightClub {};
PLAY_WITH(FightClubWith, Touch, Gamepad);

TEST_P(FightClubWith, AFightIsLeftAnotherIsDoubledAndABetIsPlaced) {
    Enter();
    // Waits before the activation, not after it, because the screen that holds the button may have
    // just opened.
    const auto choose = [](const char* name) { StepSeconds(0.8f), Activate(Scenes::FindByName(name)); };
    // The first pass leaves the fight through the pause question and returns to the menu. The
    // second stops in the middle of the fight, which the code below then finishes.
    for (const bool isLeft : {true, false}) {
        choose("quickFightButton");
        choose("moderate");
        Confirm("fightButton");
        Confirm("skipButton");
        ASSERT_EQ(Shown(), PanelType::Game);
        StepSeconds(1.2f);
        EXPECT_LT(Scenes::Find<PlayerAgent>()->Position().y, 0.3f) << "skipping is no jump";
        Screenshot("fight" + DeviceSuffix());
        if (!isLeft) break;
        Act(KeyCode::Escape, Pad::Start, "pause");
        StepSeconds(0.8f);
        ASSERT_EQ(Shown(), PanelType::YesNoView);
        Screenshot("leave" + DeviceSuffix());
        Confirm("yes");
        StepSeconds(0.8f);
        ASSERT_EQ(Shown(), PanelType::PrisonFightMainMenu);
    }
    for (int punch = 0; punch < 60 && !club->RightSideFighters().Find(IsHurt); ++punch) {
        if (GetParam() == PlayerDevice::Touch)
            Activate(Scenes::FindByName("attack"));
        else
            Input::SimulateStick(AxisSource::RightTrigger, float(punch % 2));
        StepSeconds(0.2f);
    }
    EXPECT_TRUE(club->RightSideFighters().Find(IsHurt));
    KnockOut(club->RightSideFighters());
    // Read once the result is showing, so the prize is already included. The advert then pays the
    // same 470 a second time.
    const int before = Money();
    Confirm("buttonWatchAd");
    ASSERT_TRUE(StepUntil([&] { return Money() != before; }));
    EXPECT_EQ(Money(), before + 470);

    choose("placeBetButton");
    StepSeconds(0.8f);
    Act(KeyCode::E, Pad::RB, "bet1");
    Screenshot("bet" + DeviceSuffix());
    Confirm("fightButton");
    EXPECT_EQ(Money(), before + 470 - 500);
    Confirm("skipButton");
    StepSeconds(1.5f);
    // None of these buttons may bring up the question about leaving, since the stake has been paid
    // and the fight belongs to the computer.
    for (const KeyCode key : {KeyCode::Escape, Pad::Start, Pad::B}) Answer(key);
    EXPECT_TRUE(club->IsFighting && Shown() != PanelType::YesNoView) << "he watches it to its end";
}

TEST_F(FightClub, BetIsFoughtOutByTheComputerAndPaysTwiceTheStake) {
    Enter();
    Click("placeBetButton");
    Click("bet4"); // 500 on the right
    Screenshot("08-bet");
    Answer(KeyCode::Enter);
    EXPECT_EQ(Money(), Purse - 500);
    ASSERT_TRUE(StepUntil([&] { return club->IsFighting; }, 30));
    EXPECT_TRUE(
        StepUntil([&] { return club->LeftSideFighters().Find(IsHurt) || club->RightSideFighters().Find(IsHurt); }, 25));
    Screenshot("09-betfight");
    // Who wins is open, so this waits until either side has nobody left to attack. The limit is
    // generous because nobody helps the fighters.
    ASSERT_TRUE(StepUntil([&] { return !club->FindNextTarget(true) || !club->FindNextTarget(false); }, 240));
    // No target for true means that the left side is down, and the stake lies on the right.
    const bool isWon = !club->FindNextTarget(true);
    StepSeconds(2.8f);
    EXPECT_EQ(PopupName(), isWon ? "winMoneyPopup" : "lostPopup");
    Answer(KeyCode::Escape);
    // The stake leaves 4500. A win pays back 1000 and makes 5500; a defeat leaves it at 4500.
    // Neither counts as a win of the player's own.
    EXPECT_EQ(Money(), isWon ? Purse + 500 : Purse - 500);
    EXPECT_EQ(Wins(), 0);
}

TEST_F(FightClub, TeamsOfEveryKindWalkInAndFightToTheEnd) {
    Enter();
    // Six complete fights are long, and fewer frames per second keep the test affordable.
    const FrameRate slow(20);
    for (int bet = 0; bet < 6; ++bet) {
        SCOPED_TRACE(bet);
        Click("placeBetButton");
        Answer(KeyCode::Enter);
        // Odd rounds skip the walk-in with a second press; even ones let the fighters walk all the
        // way.
        if (bet % 2) Answer(KeyCode::Enter);
        ASSERT_TRUE(StepUntil([&] { return club->IsFighting; }, 30));
        ASSERT_TRUE(StepUntil([] { return bool(Popup()); }, 300));
        StepSeconds(0.6f);
        Answer(KeyCode::Escape);
    }
}

TEST_F(FightClub, SavedTournamentGoesOnToItsPrizeAfterASecondChance) {
    Enter(2);
    Click("tournamenntButton");
    Screenshot("10-bracket");
    Answer(KeyCode::Enter);
    EXPECT_EQ(club->RightSideFighters()[0]->Stats.FighterDifficulty, FightDifficulty::Pro);
    StartFight();
    // No wait here, because the next lines need the moment in which the offer appears.
    KnockOut(club->LeftSideFighters(), 0);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::PrisonFightAdContinue; }, 4));
    Click("buttonClose"); // he was still fighting
    ASSERT_EQ(Shown(), PanelType::PrisonFightAdContinue);
    Screenshot("11-continue");
    Answer(KeyCode::Enter);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::PrisonFightTournament; }));
    // The second chance is given once per tournament.
    EXPECT_FALSE(club->CanContinueViaAd);
    StepSeconds(8); // the advert

    // The lost round is repeated and leads on to the final, whose popup pays the prize. Both count
    // as wins.
    for (const char* popup : {"tournamentContinuePopup", "winMoneyPopup"}) {
        Answer(KeyCode::Enter);
        StartFight();
        KnockOut(club->RightSideFighters());
        ASSERT_EQ(PopupName(), popup);
        Answer(KeyCode::Escape);
    }
    EXPECT_EQ(Money(), Purse + 2400);
    EXPECT_EQ(Wins(), 2);
    EXPECT_EQ(Preferences::Shared().GetInt(ProgressKey), -1);

    Answer(KeyCode::Down);
    Press(KeyCode::Enter);
    // Click presses the mouse right after Enter, so two requests arrive together. They must open
    // one popup and take no fee yet; the 400 go with the next Enter.
    Click("enterButton"); // in the same moment
    ASSERT_EQ(PopupName(), "tournamentEnterPopup");
    EXPECT_EQ(Money(), Purse + 2400);
    Screenshot("12-fee");
    Answer(KeyCode::Enter);
    EXPECT_EQ(Money(), Purse + 2000);
    EXPECT_EQ(Preferences::Shared().GetInt(ProgressKey), -1) << "the fee counts for this visit";
    EXPECT_FALSE(Popup());
    EXPECT_EQ(Shown(), PanelType::PrisonFightTournament);
}

TEST_F(FightClub, TheRingTakesARunawayBackAndGivingUpEndsTheTournament) {
    Enter(1);
    Click("tournamenntButton");
    Answer(KeyCode::Enter);
    StartFight();
    // Sets the hero at the left gate, where the camera ends up behind the bars. The two gates have
    // different materials only while the camera has to look through one of them.
    club->PlayerFighter()->Sceneling()->SetPosition({-11, 0.1f, 0});
    StepSeconds(0.5f);
    Screenshot("gate");
    const auto look = [](const char* gate) {
        return Scenes::FindByName(gate)->FindComponent<Renderer>()->SharedMaterial();
    };
    EXPECT_NE(look("gateLeft"), look("gateRight")) << "the camera looks in through the nearer one";
    club->PlayerFighter()->Sceneling()->SetPosition({-3.5f, 0.1f, -5.4f});
    StepSeconds(0.5f);
    EXPECT_GT(Scenes::Find<ThirdPersonCamera>()->RoomAt(0, -10), 2) << "the ropes at his back do not push it into him";
    // Well outside the ropes, so the club has to bring him back towards the middle.
    club->PlayerFighter()->Sceneling()->SetPosition({-3.5f, 0.2f, -12});
    StepSeconds(0.5f);
    EXPECT_LT(std::abs(club->PlayerFighter()->Position().z), 3);
    KnockOut(club->LeftSideFighters());
    ASSERT_EQ(Shown(), PanelType::PrisonFightAdContinue);
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::PrisonFightMainMenu);
    EXPECT_EQ(Preferences::Shared().GetInt(ProgressKey), -1);
}

TEST_F(FightClub, NobodyIsKnockedOutOfTheRing) {
    Enter(1);
    Click("tournamenntButton");
    Answer(KeyCode::Enter);
    StartFight();
    const auto ragdoll = club->PlayerFighter()->FindComponent<RagdollHelper>();
    // One launch goes towards the gate and one towards the ropes. Only the first entry names
    // std::pair; the second takes over its type.
    for (const auto& [from, way] :
         {std::pair{Vector3{-10.8f, 0.1f, 0}, Vector3::Left}, {{-3.5f, 0.1f, -5.2f}, Vector3::Back}}) {
        club->PlayerFighter()->Sceneling()->SetPosition(from);
        StepFrames(2);
        ragdoll->SetRagdolled(true);
        ragdoll->SetRagdollVelocity(way * 7.5f + Vector3::Up * 3.4f);
        float farthest = 0;
        for (int frame = 0; frame < 72; ++frame) {
            StepFrames();
            // Measures how far the hips get along the launch direction. At 7.5 a second nothing
            // but a barrier keeps them under 0.9, which they would otherwise pass after 0.12
            // seconds.
            farthest = std::max(farthest, Dot(ragdoll->hipsBone->Position() - from, way));
        }
        EXPECT_LT(farthest, 0.9f) << "through the gate or over the ropes";
        ragdoll->SetRagdolled(false);
        // Gives him time to get up before he is moved to the next place.
        StepSeconds(2);
    }
}

TEST_F(FightClub, LeavingAFightKeepsTheRoundAndTheBracketItsFighters) {
    Enter(1);
    Click("tournamenntButton");
    Answer(KeyCode::Enter);
    // Remembered while the bracket has him lined up, to check afterwards that a bet does not
    // borrow him for its left side.
    const auto opponent = club->RightSideFighters()[0];
    StartFight();
    StepSeconds(0.5f);
    Answer(KeyCode::Escape);
    Answer(KeyCode::Enter);
    StepSeconds(2.5f);
    ASSERT_EQ(Shown(), PanelType::PrisonFightMainMenu);
    EXPECT_EQ(club->LeaderboardLevel, 1);
    EXPECT_EQ(Wins(), 0);

    Click("placeBetButton");
    EXPECT_FALSE(club->LeftSideFighters().Contains(opponent));
}

TEST_F(FightClub, AFightThatIsDecidedCountsForWhoeverLeavesBeforeTheResult) {
    Enter();
    Click("quickFightButton");
    const std::string offer = Popup()->Sceneling()->FindDeep("hard")->FindInChildren<Text>()->GetText();
    EXPECT_NE(offer.find("700"), std::string::npos) << offer;
    Click("hard");
    StartFight();
    StepSeconds(0.5f);
    // Read after the fee has been paid, so the difference is the prize alone.
    const int before = Money();
    // Decides the fight but does not wait for the popup, so the prize has to be paid by leaving.
    for (const auto& opponent : club->RightSideFighters()) opponent->Health->Kill({}, DamageTypes::Punch, 0);
    Answer(KeyCode::Escape);
    Answer(KeyCode::Enter);
    EXPECT_EQ(Money(), before + 700);
}

TEST_F(FightClub, CityScreensOpenedInAFightLeadBackToIt) {
    Enter();
    Answer(KeyCode::Enter);
    ASSERT_EQ(PopupName(), "quickFightDifficultyPopup");
    Answer(KeyCode::Enter);
    StartFight();
    for (const KeyCode key : {KeyCode::M, KeyCode::B, KeyCode::K, KeyCode::J, KeyCode::Escape}) {
        Answer(key);
        // Not each key has to open a screen. Escape is pressed only when one is open, as in the
        // fight itself it would ask about leaving.
        if (Shown() != PanelType::Game) Answer(KeyCode::Escape);
        EXPECT_EQ(Shown(), PanelType::Game) << int(key);
    }
    KnockOut(club->LeftSideFighters());
    ASSERT_EQ(PopupName(), "lostPopup");
    for (const KeyCode key : {KeyCode::B, KeyCode::K}) {
        Answer(key);
        // The popup lies over the game view and does not replace it, so Game here means that no
        // shop or other screen has opened.
        EXPECT_EQ(Shown(), PanelType::Game) << "behind the result: " << int(key);
    }
    Answer(KeyCode::Enter);
    EXPECT_EQ(Shown(), PanelType::PrisonFightMainMenu);
}

class CityScreens : public FightClub, public testing::WithParamInterface<std::pair<KeyCode, PanelType>> {};
INSTANTIATE_TEST_SUITE_P(Keys, CityScreens,
                         testing::Values(std::pair{KeyCode::Escape, PanelType::Pause},
                                         std::pair{KeyCode::M, PanelType::Map}));

TEST_P(CityScreens, ThatOpenWhileTheCityStillLoadsHoldTheGame) {
    Enter();
    PassTutorialQuests();
    Press(KeyCode::Escape);
    ASSERT_TRUE(StepUntil([] { return Scenes::Find<CityGameplayDirector>() && View(); }, 30));
    // Pressed in the first moment in which the city has a view, with no time in between, so the
    // screen opens while loading goes on.
    Press(GetParam().first, 0);
    StepSeconds(1);
    ASSERT_EQ(Shown(), GetParam().second);
    // An open screen has to stop time, even if the city finishes loading afterwards.
    EXPECT_LT(Time::Scale(), 0.001f);
}

TEST_F(FightClub, TheDoorInTheCityLeadsInAndTheExitBackToIt) {
    Enter();
    PassTutorialQuests();
    // Used twice: once to reach the city at all, and at the end to see where the way out of the
    // club leads.
    const auto leave = [] {
        Answer(KeyCode::Escape);
        EXPECT_TRUE(StepUntil([] { return Scenes::Find<CityGameplayDirector>() && Scenes::Find<PlayerAgent>(); }, 30));
        StepSeconds(2);
        return Scenes::Find<PlayerAgent>();
    };
    const auto hero = leave();
    List<Ref<TeleportToMinigameInteractiveObject>> doors;
    Scenes::FindAll(doors);
    const auto door = *doors.Find([](const auto& each) { return each->Sceneling()->Name() == "fightClubDoor"; });
    const Vector3 place = door->Position();
    // One step in front of the door and facing it, so that E reaches it.
    hero->SetPositionAndRotation(place + door->Sceneling()->Forward(), Quaternion::Look(-door->Sceneling()->Forward()),
                                 false);
    StepSeconds(1.5f);
    Screenshot("14-door");
    Press(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return Scenes::Find<PrisonFightManager>() && View(); }, 30));
    Press(KeyCode::Escape, 0); // the club is still loading, and he cannot leave yet
    StepSeconds(3);
    ASSERT_EQ(Shown(), PanelType::PrisonFightMainMenu);
    EXPECT_LT(Distance(leave()->Position(), place), 4);
}

TEST(PrisonFightSave, MergeKeepsTheLargerCounts) {
    // Merge takes the larger value, 3 over 1, while PreferCloud takes the cloud's 1. The wins end
    // at 7 either way.
    for (const auto& [type, progress] : {std::pair{CloudResolveType::Merge, 3}, {CloudResolveType::PreferCloud, 1}}) {
        PrisonFightSaveEntity own("Test", "prisonFight"), cloud("Test", "prisonFight");
        own.tournamentProgress = 3;
        own.wins = 2;
        cloud.tournamentProgress = 1;
        cloud.wins = 7;
        const CloudInfoData info{.m_ResolveType = type};
        own.MergeCloudData(&cloud, &info);
        EXPECT_EQ(own.tournamentProgress, progress);
        EXPECT_EQ(own.wins, 7);
    }
}

TEST(FighterStatsTest, LevelsStayInTheBandOfTheirDifficulty) {
    using enum FightDifficulty;
    // The bands share their borders, so a level of 2 can be easy or moderate. The levels are
    // random, hence a hundred draws for each difficulty.
    for (const auto& [difficulty, low, high] :
         {std::tuple{Easy, 1, 2}, {Moderate, 2, 5}, {Hard, 5, 7}, {Pro, 7, 10}, {Legendary, 10, 10}})
        for (int draw = 0; draw < 100; ++draw) {
            FighterStats stats;
            stats.GenerateRandomStats(difficulty);
            EXPECT_GE(stats.SpecialAttacks(), low);
            EXPECT_LE(stats.SpecialAttacks(), high);
        }
}

}
