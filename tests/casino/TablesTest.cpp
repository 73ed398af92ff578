/*
 * Plays the casino as a guest would: the hall and its doors, the exchange, the pause screen, and
 * the tables for roulette, blackjack and horse racing. Tests enter a scene or sit down with a
 * known number of chips, click objects by name, and compare the chips with what the round should
 * leave. Where chance would decide, the cards are written into the shoe before the deal or the
 * race result is forced; roulette instead covers every number, so that any result pays the same.
 * Waiting is done in simulated time, mostly until a state changes, with a limit in seconds.
 */
#include "activities/casino/blackjack/BlackjackGame.h"
#include "activities/casino/horses/HorsesRaceGame.h"
#include "activities/casino/roulette/RouletteTable.h"
#include "casino/Casino.h"
#include "engine/audio/AudioListener.h"
#include "engine/platform/Platform.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/gui/controls/QuantityControl.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/save/SaveEntities.h"
#include "support/Templates.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"

using namespace App;
using namespace engine;
using namespace support;

TEST_F(Casino, HallLeadsToATableAndBack) {
    Enter("SceneSettings.Minigame_Casino");
    StepSeconds(1.5f);
    EXPECT_EQ(Shown(), PanelType::CasinoGame);
    Screenshot("hall");
    const Vector3 table = Scenes::FindByName("Blackjack")->Position();
    // Stands the hero just in front of the table, near enough for E to use it.
    Scenes::Find<PlayerAgent>()->Sceneling()->SetPosition(table + Vector3{0, 0.1f, -0.8f});
    StepSeconds(1.2f);
    Press(KeyCode::E);
    // The table is another scene that has to load; an initialized account shows that it is ready
    // for play.
    ASSERT_TRUE(StepUntil([] { return Account() && Account()->GetIsInitialized(); }, 20));
    EXPECT_EQ(Account()->CurrencyType(), CurrencyType::BlackJackMoney);
    StepSeconds(4);
    Screenshot("exchange");
    Click("cancel");
    StepSeconds(0.7f);
    Click("exitButton");
    // The tables have no PlayerAgent, so finding one means the hall is back.
    ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find<PlayerAgent>()); }, 20));
    StepSeconds(2);
    EXPECT_LT(Distance(Scenes::Find<PlayerAgent>()->Position(), table), 3);
}

TEST_F(Casino, TheHallKeepsItsHudWhateverTheHeroPresses) {
    Enter("SceneSettings.Minigame_Casino");
    using enum KeyCode;
    // clang-format off
    const KeyCode keys[]{MouseLeft, Digit1, Digit3, G, C, Space, X, M, K, B, L, Tab, Q, Escape};
    // clang-format on
    for (const KeyCode key : keys) {
        StepSeconds(1);
        Press(key);
        StepSeconds(2);
        EXPECT_NE(Shown(), PanelType::Flying);
        // A key may open a panel of its own, but one Escape must then lead back to the hall.
        if (Shown() != PanelType::CasinoGame) Press(Escape), StepSeconds(0.2f);
        EXPECT_EQ(Shown(), PanelType::CasinoGame) << int(key);
    }
    // Also catches a key that has carried the hero out of the room.
    EXPECT_LT(Distance(Scenes::Find<PlayerAgent>()->Position(), Scenes::FindByName("hall")->Position()), 16);
}

TEST_F(Casino, APausedTableTakesNoKeysAndItsMenusLeadBack) {
    SitDown("SceneSettings.BlackJack", 100);
    Click("orangeChip");
    Press(KeyCode::Escape);
    EXPECT_FALSE(Scenes::FindByName("options")) << "a table has no such screen: an empty one would open";
    Press(KeyCode::PadPlus); // leads to the exchange
    ASSERT_EQ(Shown(), PanelType::Pause);
    for (const char* button : {"buttonPlayersGuide", "buttonMusicSettings"}) {
        StepSeconds(0.6f);
        Click(button);
        ASSERT_NE(Shown(), PanelType::Pause) << button;
        StepSeconds(0.6f);
        Screenshot(button);
        if (Shown() == PanelType::MusicSelection) Click("SongRow");
        // R must not reach the table behind the menu. A deal would take the bet of 10, and the 100
        // chips expected at the end would be 90.
        Press(KeyCode::R); // deals
        Press(KeyCode::Escape);
        StepSeconds(0.6f);
        // Escape may close a menu down to the table itself; one more press then brings the pause
        // screen back for the next button.
        if (Shown() == PanelType::BlackJackGame) Press(KeyCode::Escape);
        ASSERT_EQ(Shown(), PanelType::Pause) << button;
    }
    // The click on the song's row has switched off one song, and the choice must have reached the
    // save.
    EXPECT_EQ(Scenes::Find<GameplayDirector>()->Saves()->settingsSave.disabledSongIndexes.Count(), 1);
    Click("soundVolumeSlider");
    EXPECT_NEAR(AudioListener::Volume(), 0.5f, 0.05f);
    StepSeconds(0.6f);
    Press(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::BlackJackGame);
    EXPECT_EQ(Chips(), 100);
}

TEST_F(Casino, StickAndBWorkAtOnceAfterAClick) {
    SitDown("SceneSettings.BlackJack", 100);
    Click("orangeChip");
    Input::SimulateStick(AxisSource::LeftStickX, 1);
    StepSeconds(0.2f);
    Input::SimulateStick(AxisSource::LeftStickX, 0);
    EXPECT_TRUE(InputHelperManager::IsGamepad());
    // The click hands control back to the mouse, so the single press of B that follows must both
    // change the device and leave the table.
    Click("orangeChip");
    Press(Pad::B);
    EXPECT_TRUE(StepUntil([] { return Account() == nullptr; }, 5)) << "he has left the table";
}

TEST_F(Casino, TheExchangeStartsAtTheMaximumAndCountsFasterWhileHeld) {
    SitDown("SceneSettings.Roulette", 100);
    Scenes::Find<GameplayDirector>()->Saves()->playerSave.Score.SetValue(5000);
    Click("exchange");
    StepSeconds(0.7f);
    const auto picker = Scenes::Find<QuantityControl>();
    EXPECT_EQ(picker->Quantity(), 500) << "an evening's worth";
    Click("minus");
    EXPECT_EQ(picker->Quantity(), 499);
    // Hold names no widget: it relies on the pointer still resting on the minus after the click.
    Hold(KeyCode::MouseLeft);
    // The count must pass through 485 exactly, fourteen below the single click, as larger steps
    // could jump over it.
    EXPECT_TRUE(StepUntil([&] { return picker->Quantity() == 485; }, 9));
    Hold(KeyCode::MouseLeft, false);
}

TEST_F(Casino, TheExchangeSellsNoMoreChipsThanAreLeft) {
    SitDown("SceneSettings.Roulette", 100);
    const auto money = [] { return Scenes::Find<GameplayDirector>()->Saves()->playerSave.Score.Value(); };
    const int before = money();
    // Opens the exchange, turns it to selling and picks all 100 chips.
    for (const char* button : {"exchange", "switch", "max"}) Click(button), StepSeconds(0.7f);
    // Leaves 25 chips while the picker was set for 100. The sale must go by what is left, so it
    // pays 25 and not 100.
    Account()->Bet(75); // as a slot machine's automatic spins do behind it
    Click("buy");
    EXPECT_EQ(Chips(), 0);
    EXPECT_EQ(money(), before + 25);
}

TEST_F(Casino, WhoeverLeavesATableLosesWhatLiesThereAndFindsItOpenAgain) {
    using RouletteGame::ResultManager;
    SitDown("SceneSettings.Roulette", 20);
    // One chip goes on the 7, and the wheel is still turning when the table is left.
    for (const char* name : {"space7", "spinButton"}) Click(name);
    Press(Pad::Start);
    StepSeconds(0.6f);
    Click("menu");
    ASSERT_TRUE(StepUntil([] { return !Account() && Scenes::Find<MvcApp>(); }, 20));
    StepSeconds(2);
    EXPECT_EQ(Shown(), PanelType::MainMenu);
    // Starting afresh proves that the loss was saved: 20 - 1 = 19 chips, with the bet neither
    // returned nor paid.
    Loop::ShutDown();
    ASSERT_TRUE(StartScene("SceneSettings.Roulette"));
    StepSeconds(1);
    EXPECT_EQ(Chips(), 19);
    // These are static and outlive the scene, so a table left in mid-spin would stay closed unless
    // opening it sets them again.
    EXPECT_TRUE(ResultManager::betsEnabled && !ResultManager::spinning);
}

TEST_F(Casino, OptionalTableToolsHideObjectsAndSaveScreenshots) {
    Enter("SceneSettings.PracticeBlackJack");
    const auto tools = InstantiateJson(R"({"children": {"extra": {}}, "components": {
        "BBCustomPlayerController": {"toDeleteOnMobile": ["#extra"]}, "BBGetScreenShoot": {"suffix": "test"}}})");
    StepFrames(2);
    EXPECT_FALSE(tools->FindChild("extra")->IsActive());
    // The last part of the name counts up from 0, so a second picture does not overwrite the
    // first.
    for (const int number : {0, 1}) {
        Press(KeyCode::J);
        StepFrames(2);
        const auto name = FormatFixed("_Screenshot_{0}_{1}_test_BlackJackCasinoMiniGame_{2}.png", Window::Width(),
                                      Window::Height(), number);
        // remove returns true only if the file was there, so this checks for the picture and
        // clears it away at once.
        EXPECT_TRUE(std::filesystem::remove(Platform::DataFolder() / name)) << name;
    }
}

TEST_F(Casino, HallLeadsToTheSlotMachine) {
    Enter("SceneSettings.Minigame_Casino");
    StepSeconds(1.5f);
    const auto seat = Scenes::FindByName("Slots");
    EXPECT_GT(seat->Forward().z, 0.9f) << "who comes back looks at the machine; behind him it would hide him";
    Scenes::Find<PlayerAgent>()->Sceneling()->SetPosition(seat->Position() + Vector3{0, 0.1f, -0.8f});
    StepSeconds(1.2f);
    Screenshot("hall_slots");
    Press(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return Account() && Account()->GetIsInitialized(); }, 20));
    EXPECT_EQ(Account()->CurrencyType(), CurrencyType::SuitsSlotMoney);
}

TEST_F(Casino, WhoTurnsHisBackToATableSeesTheHall) {
    Enter("SceneSettings.Minigame_Casino");
    StepSeconds(1.5f);
    const auto hero = Scenes::Find<PlayerAgent>()->Sceneling(), eye = Camera::Main()->Sceneling();
    for (const char* table : {"Horses", "Slots"}) {
        const auto seat = Scenes::FindByName(table);
        hero->SetPosition(seat->Position() + Vector3{0, 0.1f, 0});
        EXPECT_TRUE(StepUntil([&] {
            Input::SimulateMouseMovement({12, 0});
            // Compares directions on the ground only. Below -0.98 the camera looks away from the
            // table to within about 11 degrees.
            return Dot(eye->Forward().Flat().Unit(), seat->Forward()) < -0.98f;
        }));
        StepSeconds(1);
        Screenshot(std::string("back_to_") + table);
        // The camera has to come in close behind the hero, or the table and what stands on it
        // would fill the view.
        EXPECT_LT((eye->Position() - hero->Position()).Flat().Length(), 2.7f) << "inside what stands on " << table;
    }
}

TEST_F(Casino, CityDoorLeadsIntoTheHallAndOutAgain) {
    Enter("SceneSettings.City");
    const auto use = [](const char* name, PanelType arrival) {
        const auto door = Scenes::FindByName(name);
        // One unit in front of the door, slightly above the floor and facing it.
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPose(door->Position() + door->Forward() + Vector3::Up * 0.2f,
                                                          Quaternion::Look(-door->Forward()));
        StepSeconds(2);
        Screenshot(name);
        Press(KeyCode::E);
        // The reference to the door turns null when its scene goes. Without that condition the
        // hero of the old scene would end the wait at once.
        ASSERT_TRUE(StepUntil([&] { return !door && Scenes::Find<PlayerAgent>(); }, 20));
        StepSeconds(2);
        EXPECT_EQ(Shown(), arrival);
    };
    // Half the health and a crime level above the first threshold give the visit something to
    // reset.
    Scenes::Find<PlayerAgent>()->Health()->ResetHealth(0.5f);
    Scenes::Find<CrimeManager>()->SetCrime(Scenes::Find<CrimeManager>()->Threshold(1) + 90);
    use("casinoDoor", PanelType::CasinoGame);
    use("Exit", PanelType::Game);
    EXPECT_EQ(Scenes::Find<PlayerAgent>()->Health()->GetCurrentHealth(), 1) << "he comes back fresh";
    EXPECT_EQ(Scenes::Find<CrimeManager>()->StarCount(), 0);
    EXPECT_LT(Distance(Scenes::Find<PlayerAgent>()->Position(), Scenes::FindByName("casinoDoor")->Position()), 3);
}

TEST_F(Casino, RouletteTakesOnlyCoveredBetsAndUndoesThem) {
    SitDown("SceneSettings.Roulette", 15);
    // Green is worth 5 and orange 10, so the 15 chips are used up after two bets and the blue one
    // is refused.
    for (const char* name : {"greenchip", "space17", "orangechip", "space17", "bluechip", "space5"}) Click(name);
    EXPECT_EQ(Chips(), 0);
    Screenshot("roulette");
    // Takes back the orange 10, the last bet that was accepted, and not the refused one; clearing
    // then returns the green 5 as well.
    Click("undoButton");
    EXPECT_EQ(Chips(), 10);
    Click("clearButton");
    EXPECT_EQ(Chips(), 15);
    // With no bet on the table there is nothing to spin for.
    EXPECT_FALSE(Table::Named<Button>("spinButton")->IsInteractable());
}

class RouletteWheel : public Casino, public testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(WithAndWithoutDoubleZero, RouletteWheel, testing::Bool());

TEST_P(RouletteWheel, BallComesToRestAndItsNumberPays) {
    using RouletteGame::ResultManager;
    const int zeros = GetParam() ? 2 : 1;
    SitDown(GetParam() ? "SceneSettings.Roulette" : "SceneSettings.EuropeanRoulette", 100);
    std::set<int> results;
    for (int spin = 1; spin <= 8; ++spin) {
        // Zero and double zero are the numbers 0 and -1, so the loop covers 38 spaces from -1 or
        // 37 from 0.
        for (int number = 1 - zeros; number <= 36; ++number) Click("space" + RouletteGame::ResultText(number));
        Click("spinButton");
        ASSERT_TRUE(ResultManager::spinning);
        if (spin == 1) { // the ball settles behind the exchange
            Click("exchange");
            StepSeconds(12);
            Click("cancel");
        }
        // The ball has to settle at any frame rate: spin 1 runs at 30, spin 2 at 60, spin 3 at 144
        // and spin 4 at 10, then the same again.
        const FrameRate rate(std::array{10, 30, 60, 144}[size_t(spin % 4)]);
        ASSERT_TRUE(StepUntil([] { return !ResultManager::spinning; }, 35)) << spin;
        // With two zeros a spin costs 38 and returns 36, so eight spins leave 100 - 2 * 8 = 84;
        // with one zero they leave 92.
        EXPECT_EQ(Chips(), 100 - zeros * spin); // a chip on every number, 36 back
        results.insert(ResultManager::result);
        if (spin == 2) Screenshot("roulette_result" + std::to_string(zeros));
        if (spin == 3) { // the table opens again after a pause over the result
            Press(KeyCode::Escape);
            StepSeconds(4);
            ASSERT_EQ(Shown(), PanelType::Pause);
            Press(KeyCode::Escape);
        }
        StepSeconds(3.1f);
    }
    // The result is random; fewer than five different numbers in eight spins would suggest that
    // the ball keeps falling alike.
    EXPECT_GE(results.size(), 5u);
}

TEST_F(Casino, BlackjackSettlesEachKindOfRound) {
    // Cards go to the player, the dealer, the player and the dealer, then to whoever draws. In the
    // first round the player has an ace and a king against 9 and 8, and a natural pays 3 to 2: 15
    // on 10. In "double down" 5, 6 and 9 make 20 against 17, which wins twice 10. In "split aces"
    // the dealer has 18: one hand makes 21 and wins 15, the other has 16 and loses 10, which
    // leaves 5.
    struct Round {
        const char* what;
        std::vector<int> cards; ///< in the order dealt; 1 is an ace
        std::vector<const char*> buttons;
        int gain; ///< on a bet of 10
    };
    const Round rounds[] = {
        {"natural", {1, 9, 13, 8}, {}, 15},
        {"push against soft 17", {10, 6, 7, 1}, {"standButton"}, 0},
        {"bust, also when the dealer busts", {10, 10, 6, 6, 10, 10}, {"dealButton"}, -10},
        {"21 of three cards loses to a natural", {10, 10, 5, 1, 6}, {"dealButton"}, -10},
        {"double down", {5, 10, 6, 7, 9}, {"doubleDownButton"}, 20},
        {"insurance", {10, 1, 9, 13}, {"YesButton", "standButton"}, -5},
        {"insurance against no natural", {10, 1, 9, 7}, {"YesButton", "standButton"}, 15},
        {"even money", {1, 1, 13, 13}, {"YesButton"}, 10},
        {"split aces", {1, 10, 1, 8, 10, 5}, {"splitButton", "standButton"}, 5},
    };
    SitDown("SceneSettings.BlackJack", 100);
    const auto player = Scenes::Find<QvPlayer>();
    // The chip is placed once; the same bet of 10 stands again after each round, as the last check
    // of the loop confirms.
    Click("orangeChip");
    for (const Round& round : rounds) {
        SCOPED_TRACE(round.what);
        const int before = Chips();
        auto& shoe = Scenes::Find<CardDeck>()->deck;
        // The shoe must be back to two full packs before its first cards are overwritten.
        ASSERT_EQ(shoe.Count(), 104);
        // Ranks count from 0, so an ace written as 1 becomes 0 and a king written as 13 becomes
        // 12.
        for (size_t i = 0; i < round.cards.size(); ++i) shoe[i].rank = CardData::Rank(round.cards[i] - 1);
        Click("dealButton");
        for (const char* button : round.buttons) {
            StepSeconds(2.5f);
            if (round.gain == -5) Screenshot(button);
            Click(button);
        }
        // endingGame is set only while a round is being settled. The gain is read then, and the
        // next deal waits until it is cleared.
        ASSERT_TRUE(StepUntil([&] { return player->endingGame; }, 8));
        EXPECT_EQ(Chips() - before, round.gain);
        if (player->splitGame) Screenshot("blackjack");
        ASSERT_TRUE(StepUntil([&] { return !player->endingGame; }, 8));
        EXPECT_EQ(player->currentBet, 10);
    }
}

TEST_F(Casino, TheKeyForAnotherCardBuysNoInsurance) {
    SitDown("SceneSettings.BlackJack", 100);
    Click("orangeChip");
    const auto player = Scenes::Find<QvPlayer>();
    // R declines the insurance and costs only the bet of 10; E accepts it and adds half the bet,
    // 15 in all.
    for (const auto& [key, stake] : {std::pair{KeyCode::R, 10}, {KeyCode::E, 15}}) {
        // The player gets 5 and 6, the dealer an ace and a 7; the open ace brings up the offer of
        // insurance.
        constexpr int Cards[]{5, 1, 6, 7};
        for (int i = 0; i < 4; ++i) Scenes::Find<CardDeck>()->deck[i].rank = CardData::Rank(Cards[i] - 1);
        const int before = Chips();
        Press(KeyCode::R);
        StepSeconds(2.5f);
        ASSERT_TRUE(Scenes::FindByName("insurancePanel"));
        Screenshot("insurance");
        Press(key);
        StepSeconds(1);
        EXPECT_FALSE(Scenes::FindByName("insurancePanel"));
        EXPECT_EQ(before - Chips(), stake);
        // 5 + 6 = 11 shows that no third card came: R also draws a card during play, and the same
        // press must not count twice.
        EXPECT_EQ(player->standardHand->currentScore, 11) << "the answer does nothing else";
        Click("standButton");
        ASSERT_TRUE(StepUntil([&] { return player->endingGame; }, 8));
        ASSERT_TRUE(StepUntil([&] { return !player->endingGame; }, 8));
    }
}

// The bet takes all 10 chips, so nothing is left to double it with. The win pays 10 on the single
// bet and leaves 20; a doubled one would leave 30.
TEST_F(Casino, WhoeverHasNoChipsLeftDoublesDownForHisSingleBet) {
    SitDown("SceneSettings.BlackJack", 10);
    Click("orangeChip");
    constexpr int Cards[]{5, 10, 6, 7, 9};
    for (int i = 0; i < 5; ++i) Scenes::Find<CardDeck>()->deck[i].rank = CardData::Rank(Cards[i] - 1);
    Click("dealButton");
    StepSeconds(2.5f);
    Click("doubleDownButton"); // 20 against 17
    EXPECT_TRUE(StepUntil([] { return Chips() == 20; }, 8));
}

TEST_F(Casino, HorseRacePaysPlacesAndTheTrifecta) {
    SitDown("SceneSettings.HorsesRace", 75);
    const auto race = Scenes::Find<QvHorsesRaceGame>();
    Click("value10");
    // Seven bets of 10 come to 70; the eighth is not covered by the 5 chips left and is refused.
    for (const char* spot : {"1_2", "2_2", "3_2", "4_2", "5_2", "6_2", "TRIS_BET", "1_1"}) Click(spot, "betObject");
    EXPECT_EQ(race->currentCashBet, 70);
    Click("StartRaceButton");
    EXPECT_FALSE(race->bRaceInProgress) << "the trifecta names no horses";

    const auto choice = [](int place) { return Table::Named<Dropdown>("Tris_" + std::to_string(place) + "Dropdown"); };
    choice(2)->SetValue(5);
    // No horse may hold two places: giving 5 to the first place moves the second from 5 on to 6.
    choice(1)->SetValue(5);
    EXPECT_EQ(choice(2)->Value(), 6);
    choice(2)->SetValue(0);
    choice(3)->SetValue(1);
    Screenshot("horses");
    // Makes the race end as the trifecta was chosen, so that its payout can be checked.
    race->bUseFakeTrisResult = true;
    Click("StartRaceButton");
    // The stakes are taken when the race starts, not when the chips are laid: 75 - 70 = 5.
    EXPECT_EQ(Chips(), 5);
    StepSeconds(5);
    Screenshot("horses_running");
    ASSERT_TRUE(StepUntil([&] { return !race->bRaceInProgress; }, 10));
    StepSeconds(12.5f);
    Screenshot("horses_paid");
    // The 5 chips kept, 40 for the bets on the horses and 500 for the trifecta.
    EXPECT_EQ(Chips(), 5 + 40 + 500);
    Click("NewRaceButton");
    EXPECT_TRUE(Table::Tagged("betChip").IsEmpty());
    // The profile is new, so after one race the wins of all runners together must come to one.
    int wins = 0;
    for (const std::string& name : BBStaticVariable::horse_line_runnerName)
        wins += Preferences::Shared().GetInt("won_1_" + name);
    EXPECT_EQ(wins, 1);

    Click("1_1", "betObject");
    EXPECT_EQ(race->currentCashBet, 10);
    // Chips laid on the table are still in the account until the start, so they can be spent
    // elsewhere; the table must then drop the bet it can no longer cover.
    Account()->Bet(Chips()); // sold at the exchange
    StepFrames(2);
    EXPECT_EQ(race->currentCashBet, 0);
    EXPECT_TRUE(Table::Tagged("betChip").IsEmpty());
}

TEST_F(Casino, NoRaceStartsAtATableThatWasLeft) {
    SitDown("SceneSettings.HorsesRace", 75);
    Click("value10");
    Click("1_1", "betObject");
    // The scene is closed down while its objects still exist, so R must not start a race and take
    // the stake.
    Scenes::Find<SceneBase>()->Deinitialize();
    StepFrames(2);
    Press(KeyCode::R);
    EXPECT_EQ(Chips(), 75);
}

TEST_F(Casino, PracticeTablePlaysForItsOwnCredit) {
    Enter("SceneSettings.PracticeBlackJack");
    StepSeconds(2);
    ASSERT_EQ(Shown(), PanelType::BlackJackGame);
    Click("redChip");
    auto& shoe = Scenes::Find<CardDeck>()->deck;
    // An ace and a king make a natural against 17, so the round ends without another key.
    for (size_t i = 0; const int card : {1, 9, 13, 8}) shoe[i++].rank = CardData::Rank(card - 1);
    Press(KeyCode::R);
    ASSERT_TRUE(StepUntil([] { return Scenes::Find<QvPlayer>()->endingGame; }, 8));
    Screenshot("practice");
    EXPECT_EQ(Table::Named<Text>("creditsText")->GetText(), "CREDITS: 1037");
    Click("exitButton");
    EXPECT_TRUE(StepUntil([] { return !Scenes::Find<QvPlayer>(); }, 20));
}

class CasinoWith : public WithEachDevice, public Casino {};
PLAY_WITH(CasinoWith, Touch, Gamepad);

TEST_P(CasinoWith, RouletteTakesASplitBetAndPausesWithTheBallInFlight) {
    using RouletteGame::ResultManager;
    SitDown("SceneSettings.Roulette", 20);
    // The chip lies on a spot between numbers and not on a single one, and its stack must still be
    // worth the green 5.
    for (const char* name : {"greenchip", "group13_1"}) Click(name);
    EXPECT_EQ(Table::Named<RouletteGame::BetSpace>("group13_1")->chipStack->GetValue(), 5);
    Screenshot("roulette" + DeviceSuffix());
    Act(KeyCode::R, Pad::X, "spinButton");
    StepSeconds(2);
    Act(KeyCode::Escape, Pad::Start, "pauseButton");
    // Long enough for a ball that went on behind the pause screen to get further; after resuming
    // it must still be in flight.
    StepSeconds(3);
    ASSERT_EQ(Shown(), PanelType::Pause);
    Screenshot("pause" + DeviceSuffix());
    Click("buttonResume");
    ASSERT_EQ(Shown(), PanelType::RouletteGame);
    EXPECT_TRUE(ResultManager::spinning);
    EXPECT_TRUE(StepUntil([] { return !ResultManager::spinning; }, 35));
}

TEST_P(CasinoWith, BlackjackPaysTheLuckSkillsBonus) {
    SitDown("SceneSettings.BlackJack", 100);
    const auto luck =
        Scenes::Find<GameplayDirector>()->Saves()->playerSave.SkillSaveEntitiesManager.GetOrCreateSaveEntity(
            "Skill.Luck");
    for (int level = 0; level < 3; ++level) luck->UpgradeLevel();
    Click("pinkChip");
    auto& shoe = Scenes::Find<CardDeck>()->deck;
    // The player has 20 against an ace and a 7, which is 18. The ace brings the offer of
    // insurance, declined below before standing.
    for (size_t i = 0; const int card : {10, 1, 10, 7}) shoe[i++].rank = CardData::Rank(card - 1);
    Act(KeyCode::R, Pad::X, "dealButton");
    StepSeconds(2.5f);
    Screenshot("blackjack" + DeviceSuffix());
    Click("NoButton");
    Act(KeyCode::T, Pad::Y, "standButton");
    ASSERT_TRUE(StepUntil([] { return Scenes::Find<QvPlayer>()->endingGame; }, 8));
    // A plain win can at most double the 100 chips to 200, so the 201st must come from the skill.
    EXPECT_EQ(Chips(), 201);
    Act(KeyCode::None, Pad::B, "exitButton");
    EXPECT_TRUE(StepUntil([] { return !Scenes::Find<QvPlayer>(); }, 20));
}

TEST_P(CasinoWith, HorseRaceTakesATrifecta) {
    SitDown("SceneSettings.HorsesRace", 20);
    Click("value5");
    // Only the 5 on the trifecta remains, which is why 15 of the 20 chips are left after the
    // start.
    for (const char* spot : {"2_1", "2_1", "TRIS_BET"})
        Click(spot, "betObject"); // the second press takes the chip back
    for (int place = 1; place <= 3; ++place) {
        Click("Tris_" + std::to_string(place) + "Dropdown");
        StepSeconds(0.3f);
        if (place == 1) {
            Screenshot("horses" + DeviceSuffix());
            EXPECT_FALSE(EventSystem::Selected()) << "only what is pointed at may look chosen";
        }
        if (place == 1 && GetParam() == PlayerDevice::Gamepad) {
            Press(Pad::B);
            StepSeconds(0.3f);
            ASSERT_EQ(Shown(), PanelType::HorsesRaceGame) << "it only closes the list";
            EXPECT_FALSE(Table::Named<Dropdown>("Tris_1Dropdown")->IsOpen());
            Click("Tris_1Dropdown");
            StepSeconds(0.3f);
        }
        List<Ref<Text>> texts;
        Scenes::FindAll(texts);
        // An open list shows each horse as its number and name, so the entry is found by its text.
        // Each place gets a different horse.
        const std::string option = std::to_string(place) + " " + BBStaticVariable::GetRunnerName(place);
        Activate((*texts.Find([&](const auto& text) { return text->GetText() == option; }))->Sceneling());
        StepSeconds(0.3f);
    }
    // The first press folds the results away and the second brings them back.
    for (const bool isShown : {false, true}) {
        Click("foldButton");
        EXPECT_EQ(bool(Scenes::FindByName("results")), isShown);
    }
    Act(KeyCode::R, Pad::X, "StartRaceButton");
    EXPECT_EQ(Chips(), 15);
    // Dragging and zooming the view need fingers, so the gamepad's run ends here.
    if (GetParam() != PlayerDevice::Touch) return;
    ASSERT_TRUE(StepUntil([] { return !Scenes::Find<QvHorsesRaceGame>()->bRaceInProgress; }, 15));
    StepSeconds(12.5f);
    Click("NewRaceButton");

    const auto camera = Camera::Main();
    const Vector3 home = camera->Sceneling()->Position();
    Click("ButtonRouletteZoom");
    // Taken after zooming in, because the spot's place on the screen depends on the camera.
    const Vector2 spot =
        ScreenPointOf(*Table::Tagged("betObject").Find([](const auto& s) { return s->Name() == "2_1"; }));
    for (const int fingers : {1, 2})
        for (int i = 0; i <= 20; ++i) { // there and back
            const TouchPhase phase = i == 0 ? TouchPhase::Began : i < 20 ? TouchPhase::Moved : TouchPhase::Ended;
            // The fingers move 20 pixels a frame, are 200 away at step 10 and are back at 0 on
            // step 20. The touch thus ends on the spot where it began, and only the way between
            // tells it from a tap.
            for (int finger = 1; finger <= fingers; ++finger)
                Input::SimulateTouch(finger, phase, spot + Vector2{20, 0} * float(std::min(i, 20 - i)));
            StepFrames();
            // The view is checked once, at the farthest point of the drag with one finger; the
            // drag with two is only there to prove that it lays no chip either.
            if (fingers > 1 || i != 10) continue;
            Screenshot("horses_zoomed");
            EXPECT_LT(camera->Sceneling()->Position().x, home.x - 3);
        }
    EXPECT_TRUE(Table::Tagged("betChip").IsEmpty()) << "who drags the view has chosen nothing";
    Click("2_1", "betObject");
    EXPECT_EQ(Table::Tagged("betChip").Count(), 1);
    Click("ButtonRouletteZoom");
    // Zooming out must undo the drag completely, so the position is compared exactly.
    EXPECT_EQ(camera->Sceneling()->Position(), home);
    EXPECT_EQ(camera->OrthographicSize(), 20);

    const int width = Window::Width(), height = Window::Height();
    // A height of 540 gives a width of 720. To keep the width visible at 16:9 with size 20, the
    // size has to grow to 20 * (16/9) / (4/3), about 26.7.
    Window::SetSize(4 * height / 3, height);
    StepFrames();
    EXPECT_GT(camera->OrthographicSize(), 26) << "an unfolded phone shows the whole table";
    Window::SetSize(width, height);
}
