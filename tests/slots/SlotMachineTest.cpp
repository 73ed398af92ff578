/*
 * Runs the slot machines through whole spins and compares the chips with sums worked out
 * beforehand. A typical test opens a game from the lobby, fixes where the reels will stop with
 * Rig() or StopAtMostSevens(), taps the spin button and waits for the reels before it counts. The
 * fixing has to follow the opening, because it changes the reels of the current slot. Other tests
 * check the odds of the shipped strips by SlotAnalysis, or shut the game down halfway to see what
 * was saved.
 */
#include "activities/slots/SoundMaster.h"
#include "activities/slots/bonus/DailySpin.h"
#include "activities/slots/machine/SlotAnalysis.h"
#include "engine/platform/Platform.h"
#include "engine/render/Quality.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/save/activities/AchievementsSaveEntity.h"
#include "foundation/sound/MusicPlayer.h"
#include "slots/SlotScene.h"

namespace slots_test {

// Compares a resting reel with its strip from the bottom row up: the last ray caster must see the
// entry at CurrOrderPosition(). With three rows at position 10, casters 2, 1 and 0 see entries 10,
// 11 and 12; the remainder wraps round the end of the strip.
static void ExpectShowsItsStrip(const SlotGroupBehavior& reel) {
    const int rows = reel.rayCasters.Count();
    for (int row = 0; row < rows; ++row)
        EXPECT_EQ(reel.rayCasters[size_t(rows - 1 - row)]->GetSymbol()->IconID(),
                  reel.symbOrder[size_t((reel.CurrOrderPosition() + row) % reel.symbOrder.Count())]);
}

static int Sevens(const Triple& stop) { return int(std::ranges::count(stop.ordering.Span(), int(Seven))); }

// Of several stops with equally many sevens the first is taken. The reel must have at least one
// triple, since an empty range has no maximum.
static Triple StopWithMostSevens(SlotGroupBehavior& reel) {
    return std::ranges::max(reel.CreateTriples().Span(), {}, Sevens);
}

TEST_F(SlotScene, ReelsStopOnTheirTargetAtAnyFrameRateAndAfterAnEndlessTurn) {
    Enter();
    Tap("game2");
    const ReelMotion motion{Ease::OutSine, Ease::Linear, Ease::Linear, 0.4f, 0, 0.1f, 0.1f, 7, 7};
    for (const int framesPerSecond : FrameRates) {
        const FrameRate other(framesPerSecond);
        // 37 comes twice so that the reels are also sent to the place where they already rest.
        // NoPosition lets them turn until SetNextOrder() names a stop.
        for (const int target : {0, 37, 37, SlotGroupBehavior::NoPosition}) {
            // Each reel counts itself off when it rests. The callbacks hold this variable by
            // reference, so the round has to wait until it reaches 0.
            int turning = Slot().slotGroupsBeh.Count();
            for (const auto& reel : Slot().slotGroupsBeh)
                reel->NextRotateCylinderEase(motion, target, [&] { --turning; });
            if (target == SlotGroupBehavior::NoPosition) {
                StepSeconds(2);
                ASSERT_EQ(turning, 5);
                EXPECT_TRUE(Slot().FindInChildren<SlotSymbol>()->IsBlurred() || framesPerSecond == 10);
            }
            // Called for every target: a reel with a fixed one must ignore the 5, and only the
            // endless turn ends there.
            for (const auto& reel : Slot().slotGroupsBeh) reel->SetNextOrder(5);
            ASSERT_TRUE(StepUntil([&] { return turning == 0; }));
            for (const auto& reel : SlotController::CurrentSlot->slotGroupsBeh) {
                EXPECT_EQ(reel->CurrOrderPosition(), target < 0 ? 5 : target);
                ExpectShowsItsStrip(*reel);
            }
        }
    }
}

TEST_F(SlotScene, SpinsTakeTheBetAndPayLinesWildsAndScatters) {
    Enter();
    Look("lobby");
    Tap("game0");
    Tap("LineBetPlus");
    Look("game");
    Rig({{Scatter, Crown, Bonus}, {Heart, Wild, Scatter}, {Scatter, Crown, Bell}});
    Tap("ButtonSpin");
    EXPECT_EQ(Chips(), 1000 - 2 * 5);
    StepSeconds(0.5f);
    Look("spinning");
    ASSERT_TRUE(Stops());
    // The middle row reads Crown, Wild, Crown and pays as three crowns; the three scatters, though
    // not on one row, add 30. Both count for a line bet of 2, and 990 is what the bet on five
    // lines left.
    const int afterWin = 990 + 2 * (Pay({Crown, Crown, Crown}) + 30);
    EXPECT_EQ(Chips(), afterWin);
    StepSeconds(1);
    Look("win");

    // One line, and a held reel that keeps its symbols for a higher bet
    Tap("lineButton1");
    EXPECT_EQ(Slot().controls->SelectedLinesCount(), 1);
    // Two reels can be held at once: the third key releases the one held longest, here the middle
    // reel. The tap on hold2 below then leaves only the first.
    for (const char* key : {"hold1", "hold2", "hold0"}) Tap(key);
    EXPECT_EQ(Slot().controls->Hold()->GetHoldReels(), (List<bool>{true, false, true}));
    Tap("hold2");
    Rig(Blank);
    // Points the held reel at another stop than Rig() did. The crown in its middle must stay all
    // the same, because a held reel does not turn.
    Slot().slotGroupsBeh[0]->simPos = 20;
    Tap("ButtonSpin");
    ASSERT_TRUE(Stops());
    EXPECT_EQ(Slot().slotGroupsBeh[0]->rayCasters[1]->GetSymbol()->IconID(), Crown);
    EXPECT_GT(Slot().controls->HoldMultipler(), 1);
    EXPECT_EQ(Chips(), afterWin - 2 * Slot().controls->HoldMultipler());

    // Chips sold in the middle of a game are gone for it
    Account()->Bet(Chips() - 1);
    // One chip is left, but this spin costs 2 times the hold multiplier, so the machine has to
    // refuse and take nothing.
    Tap("ButtonSpin");
    EXPECT_FALSE(Slot().IsSpinning());
    EXPECT_TRUE(PopUp());
    Look("refused");
    EXPECT_EQ(Chips(), 1);
}

TEST_F(SlotScene, HoldingWildsCostsMoreThanItWins) {
    Enter();
    Tap("game0");
    const SlotAnalysis analysis(Slot());
    for (const size_t held : {1u, 2u}) {
        Tap("hold" + std::to_string(held));
        double percent = 0;
        // A held wild is certain, so its place in the line is opened to any symbol and drops out
        // of the probability. With reels 1 and 2 held, Crown, Wild, Wild counts as Crown, Any,
        // Any, and entries without wilds there are left out. The entry is a copy, since the
        // exchange writes into it.
        for (PayLine entry : Slot().payTableFull) {
            bool needsTheWilds = true;
            for (size_t reel = 1; reel <= held; ++reel)
                needsTheWilds &= std::exchange(entry.line[reel], PayLine::Any) == Wild;
            if (needsTheWilds) percent += analysis.GetPayOutProb(entry);
        }
        EXPECT_LT(percent / Slot().controls->HoldMultipler(), 99) << held;
    }
}

TEST_F(SlotScene, FreeSpinsCostNothingAndAutoModeEndsByItsCount) {
    Enter();
    Tap("game0");
    Rig({{Club, FreeSpins, Club}, {Heart, FreeSpins, Heart}, {Bell, FreeSpins, Bell}});
    int spins = 0;
    Slot().StartSpinEvent.Add([&] { ++spins; });
    Tap("ButtonSpin");
    ASSERT_TRUE(Stops());
    Rig(Blank);
    StepSeconds(25);
    // The paid spin and five free ones; the chips below show that only the first took its 5.
    EXPECT_EQ(spins, 6);
    EXPECT_EQ(Chips(), 995);

    Slot().controls->SetAutoSpinsCount(3);
    engine::Input::SimulateMouse(PlaceOf("ButtonSpin"));
    StepFrames(2);
    Press(KeyCode::MouseLeft, 2.2f);
    EXPECT_TRUE(Slot().controls->Auto());
    StepSeconds(15);
    EXPECT_FALSE(Slot().controls->Auto());
    EXPECT_EQ(Chips(), 995 - 3 * 5);

    for (const KeyCode key : {KeyCode::Enter, KeyCode::JoystickButton0}) {
        // A press of 1 second spins once, one of 2.2 seconds starts auto mode with its three
        // spins, so four bets of 5 are gone in the end.
        const int before = Chips();
        Press(key, 1);
        EXPECT_TRUE(Slot().IsSpinning());
        ASSERT_TRUE(Stops());
        EXPECT_EQ(Chips(), before - 5);
        StepSeconds(1);
        Press(key, 2.2f);
        EXPECT_TRUE(Slot().controls->Auto());
        StepSeconds(15);
        EXPECT_EQ(Chips(), before - 4 * 5);
    }
}

// Needs an open game. Unlike Rig() it leaves the strips as they are and only chooses where each
// reel stops.
static void StopAtMostSevens() {
    for (const auto& reel : SlotController::CurrentSlot->slotGroupsBeh) {
        reel->simulate = true;
        reel->simPos = StopWithMostSevens(*reel).position;
    }
}

TEST_F(SlotScene, JackpotsChestsAndWheelsPayOnce) {
    Enter();
    Tap("game0");
    Rig({{Club, Bonus, Club}, {Heart, Bonus, Heart}, {Bell, Bonus, Bell}});
    Tap("ButtonSpin");
    ASSERT_TRUE(StepUntil([] { return bool(PopUp()); }));
    StepSeconds(1.5f);
    Tap("chest1");
    const int afterChest = Chips();
    EXPECT_GE(afterChest, 995 + 100);
    Look("chests");
    Scenes::FindByName("chest0")->FindComponent<engine::Button>()->Click();
    EXPECT_EQ(Chips(), afterChest);
    Tap("close");
    ASSERT_TRUE(Stops());

    // Nobody closes his prize away
    Tap("ButtonSpin");
    ASSERT_TRUE(StepUntil([] { return bool(PopUp()); }));
    StepSeconds(1.5f);
    // The strips are still rigged, so the bonus has come again. Until a chest is chosen there is
    // no close key and Escape changes nothing; afterwards Escape closes the chests.
    Answer(KeyCode::Escape);
    EXPECT_FALSE(Scenes::FindByName("close"));
    EXPECT_EQ(Chips(), afterChest - 5);
    Tap("chest2");
    EXPECT_GE(Chips(), afterChest - 5 + 100);
    Answer(KeyCode::Escape);
    ASSERT_TRUE(Stops());
    const int afterChests = Chips();

    // The shipped strips, stopped where they show the most sevens
    Tap("toLobby");
    Tap("game1");
    Slot().controls->SetSelectedLinesCount(1, false);
    StopAtMostSevens();
    Tap("ButtonSpin");
    ASSERT_TRUE(StepUntil([] { return PopUp() && PopUp()->IsVisible(); }));
    StepSeconds(1);
    Look("jackpot");
    ASSERT_TRUE(Stops());
    EXPECT_EQ(Chips(), afterChests - 1 + 1010 + Slot().winController->GetWinCoins());
    EXPECT_EQ(Slot().controls->GetJackPotCoins(JackPotType::Mega), 1000);

    Tap("toLobby");
    Tap("game2");
    for (int round = 0; round < 2; ++round) {
        Rig({{Bonus}, {Bonus, Club}, {Bonus, Heart, Bell}, {Club, Club}, {Bell}});
        const int before = Chips();
        Tap("ButtonSpin");
        ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find<WheelController>()); }));
        // Set before the wheel comes to rest, so that it stops at position 5, which pays 500.
        Scenes::Find<WheelController>()->simulate = true;
        Scenes::Find<WheelController>()->simPos = 5;
        StepSeconds(5.6f);
        Look("wheel");
        ASSERT_TRUE(Stops());
        EXPECT_EQ(Chips(), before - 12 + 500);
    }
}

TEST_F(SlotScene, EveryGameOpensExplainsItselfAndSpins) {
    Enter();
    Tap("game4");
    EXPECT_FALSE(QvSuitsSlotController::Instance->Controls());
    // Enough for two levels at 20 chips each. They open the last game, which stayed shut to the
    // tap at level 0.
    SlotPlayer::Instance->AddLevelProgress(250);
    StepSeconds(0.5f);
    Look("level");
    Tap("yes");
    EXPECT_EQ(Chips(), 1000 + 2 * 20);
    int game = 0;
    for (const int lines : {5, 14, 12, 144, 243}) {
        // The number is raised here already, so below it is one ahead of the name: game == 2 means
        // game1.
        const std::string name = "game" + std::to_string(game++);
        Tap(name);
        EXPECT_EQ(Slot().controls->TotalBet(), lines);
        Look(name);
        int mostSevens = 0;
        for (const auto& reel : Slot().slotGroupsBeh) mostSevens += Sevens(StopWithMostSevens(*reel));
        // A jackpot that asks for more sevens than all reels can show together could never be won.
        for (const JackPotType type : JackPotTypes) EXPECT_LE(Slot().SymbolsForJackPot(type), mostSevens) << name;
        if (lines == 5) {
            // Counting every window; the table's sum takes each row of three for one of two as well
            double sum = 0, sumWithFreeSpins = 0;
            const SlotAnalysis analysis(Slot());
            EXPECT_EQ(analysis.CreatePayTable(sum, sumWithFreeSpins)[1][1], "Club");
            EXPECT_EQ(analysis.CreatePropabilityTable()[3][1], "0.1579");
            EXPECT_NEAR(analysis.CalcWin(), 78, 2);
            EXPECT_NEAR(sum, 87, 2);
        }
        if (lines == 14) EXPECT_NEAR(SlotAnalysis(Slot()).TestWin(), 85, 10);
        Tap("info");
        if (game == 2) Tap("Prev");
        Look(name + "-info");
        Answer(KeyCode::Escape);
        StepSeconds(0.5f);
        Answer(KeyCode::Enter);
        ASSERT_TRUE(Slot().IsSpinning());
        ASSERT_TRUE(Stops());
        for (const auto& reel : Slot().slotGroupsBeh) ExpectShowsItsStrip(*reel);
        QvSuitsSlotController::Instance->LoadLobby();
    }
}

TEST_F(SlotScene, MenuButtonsSetTheSoundAndRunAutoSpinsAtTheHighestBet) {
    Enter();
    Tap("quieter");
    Tap("mainMenu");
    Look("menu");
    Tap("settings");
    for (const char* button : {"less", "soundSwitch", "musicSwitch"}) Tap(button);
    Look("sound");
    EXPECT_NEAR(SlotSoundController::Instance->Volume(), 0.8f, 0.001f);
    EXPECT_FALSE(SlotSoundController::Instance->SoundOn());
    EXPECT_FALSE(SlotSoundController::Instance->MusicOn());
    Answer(KeyCode::Escape);
    Tap("about");
    Look("about");
    std::string link;
    engine::Platform::SetLinkOpener([&](const std::string& opened) { return link = opened, true; });
    Tap("support");
    // The opener holds link by reference and has to go before the variable does.
    engine::Platform::SetLinkOpener({});
    EXPECT_TRUE(link.starts_with("mailto:"));
    Answer(KeyCode::Escape);
    Answer(KeyCode::Escape);
    Tap("level");
    Look("xp");
    Tap("close");
    Tap("game0");
    Tap("info");
    Tap("Next");
    Look("pays");
    Tap("close");

    Rig(Blank);
    Tap("chips");
    Tap("ButtonAutoSpin");
    EXPECT_FALSE(Slot().controls->Auto()) << "nobody plays behind the exchange";
    Answer(KeyCode::Escape);
    // maxBet makes up for LinesMinus, and LineBetPlus may not go beyond it: five lines at 20 chips
    // make a bet of 100.
    for (const char* button : {"LinesMinus", "maxBet", "LineBetPlus", "ButtonAutoSpin", "ButtonSpin"}) Tap(button);
    StepSeconds(8);
    EXPECT_EQ(Chips(), 1000 - 5 * 20); // the spin button ended auto mode during its first spin
}

TEST_F(SlotScene, DailySpinAndGiftFallDueByTheClock) {
    Enter();
    Tap("dailySpin");
    Tap("spin");
    Look("daily");
    StepSeconds(6);
    EXPECT_EQ(Chips(), 1000);
    PassHours(8);
    Tap("spin");
    StepSeconds(9);
    const int afterSpin = Chips();
    EXPECT_GT(afterSpin, 1000);
    EXPECT_EQ(DailySpinController::Instance->RestTime().ToText(), "08:00:00");

    // With the 8 hours before, a full day has gone by since the first gift. The second day's gift
    // is 160 where the first was 150.
    PassHours(16);
    StepSeconds(2);
    Tap("collect");
    EXPECT_EQ(Chips(), afterSpin + 160);
}

TEST_F(SlotScene, ABetIsGoneWithItsSpinAndAWinIsPaidWhenTheReelsRest) {
    Enter();
    // Spins for at most the given time and then starts the game again. With 1 second the reels
    // must still be turning, with 10 they must have stopped. The handler refers to hasStopped, so
    // ComeBack() has to end the scene before that variable is gone.
    const auto spin = [](int seconds) {
        bool hasStopped = false;
        Slot().EndSpinEvent.Add([&] { hasStopped = true; });
        Tap("ButtonSpin");
        EXPECT_EQ(StepUntil([&] { return hasStopped; }, seconds), seconds > 1);
        ComeBack();
    };
    const List<List<int>> win{{Club, Crown, Club}, {Heart, Crown, Heart}, {Bell, Crown, Bell}};
    Tap("game0");
    const int prize = Pay({Crown, Crown, Crown});
    Rig(win);
    spin(1);
    // The bet of 5 was saved although the spin was cut off; the win was not paid, for the reels
    // never came to rest.
    EXPECT_EQ(Chips(), 995);
    Tap("game0");
    Rig(win);
    spin(10);
    EXPECT_EQ(Chips(), 990 + prize);

    Tap("game1");
    Slot().controls->SetSelectedLinesCount(1, false);
    Slot().controls->AddJackPot(500, JackPotType::Mega);
    StopAtMostSevens();
    const int before = Chips();
    spin(10);
    // The 1000 of the jackpot and the 500 added to it, less the bet of 1. Line wins may come on
    // top.
    EXPECT_GE(Chips(), before + 1499);
    Tap("game1");
    EXPECT_EQ(Slot().controls->GetJackPotCoins(JackPotType::Mega), 1000) << "a jackpot is paid once";
}

TEST_F(SlotScene, TheMachineStopsWithTheVisit) {
    Enter();
    Tap("game0");
    Rig(Blank);
    Slot().controls->SetAutoSpinsCount(9);
    Tap("ButtonAutoSpin");
    Scenes::Find<App::SceneBase>()->Deinitialize();
    StepSeconds(12); // as long as the next scene takes
    EXPECT_EQ(Chips(), 995);
}

TEST_F(SlotScene, WhatIsDueWaitsForTheNextVisit) {
    Enter();
    SlotPlayer::Instance->AddLevel(1);
    StepFrames(2);
    ComeBack();
    EXPECT_EQ(Chips(), 1020); // the reward for the level
    PassHours(30);            // he comes later than yesterday
    ComeBack();
    StepSeconds(2);
    ComeBack(); // today's gift was offered, but not taken
    StepSeconds(3);
    Tap("collect");
    EXPECT_EQ(Chips(), 1020 + 160);

    // The first round is cut off before the wheel has paid, so the daily spin must still be there
    // for the second, which runs to its end.
    for (const bool isCutOff : {true, false}) {
        Tap("dailySpin");
        Tap("spin");
        if (isCutOff) ComeBack();
    }
    StepSeconds(9);
    EXPECT_GT(Chips(), 1020 + 160);
    EXPECT_FALSE(DailySpinController::Instance->HaveDailySpin());
}

TEST_F(SlotScene, TheDoorLeadsInAndTheExitOutAgain) {
    ASSERT_TRUE(StartScene("SceneSettings.City"));
    StepSeconds(0.6f);
    const Vector3 door = Scenes::FindByName("slotsEntrance")->Position();
    Scenes::Find<App::PlayerAgent>()->Sceneling()->SetPose(door + Vector3{0, 0.2f, -0.8f}, {});
    StepSeconds(2);
    Look("door");
    Press(KeyCode::E);
    Arrive(50);
    EXPECT_FALSE(Scenes::Find<App::MusicPlayer>()->FindComponent<engine::AudioSource>()->IsPlaying());
    auto& saves = *Scenes::Find<App::SceneBase>()->Saves();
    // Gives him something to spend: the purchase by Enter in the exchange has to count for the
    // achievement.
    saves.playerSave.Score.SetValue(100);
    saves.playerSave.Score.Save();
    Tap("chips");
    EXPECT_EQ(Shown(), App::PanelType::CurrencyExchange);
    Answer(KeyCode::Enter);
    EXPECT_GT(saves.achievementsSaveEntity->FindChild("spending_money")->Progress.Value(), 0);
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), App::PanelType::SuitsSlotGame);
    Tap("game0");
    Tap("ButtonSpin");
    Tap("exit"); // also while the reels turn
    ASSERT_TRUE(StepUntil([] { return IsIn(App::PanelType::Game) && Scenes::Find<App::PlayerAgent>(); }, 20));
    StepSeconds(1);
    EXPECT_EQ(engine::Quality::Current().frameRate, 0); // the slot scene's limit does not follow him
    EXPECT_LT(engine::Distance(Scenes::Find<App::PlayerAgent>()->Sceneling()->Position(), door), 4);
}

TEST(SlotRules, WildVariantsNeverOpenALineUnlessAllowedAndNeverFillIt) {
    const List<SlotIcon> icons(10, SlotIcon{.useWildSubstitute = true});
    PayLine sevens;
    sevens.line = {7, 7, 7};
    const auto variants = [&](bool mayOpen) {
        List<List<int>> lines;
        for (const PayLine& variant : sevens.GetWildLines({icons, 9, 3, mayOpen})) lines.Add(variant.line);
        return lines;
    };
    EXPECT_EQ(variants(false), (List<List<int>>{{7, 7, 9}, {7, 9, 7}, {7, 9, 9}}));
    // A 7 or the wild 9 in three places gives eight lines. The line itself and the one made of
    // wilds alone are left out, which leaves six; three of these begin with a 9 and are missing
    // above.
    EXPECT_EQ(variants(true), (List<List<int>>{{7, 7, 9}, {7, 9, 7}, {7, 9, 9}, {9, 7, 7}, {9, 7, 9}, {9, 9, 7}}));
}

}
