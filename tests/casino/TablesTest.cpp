#include "activities/casino/blackjack/BlackjackGame.h"
#include "activities/casino/horses/HorsesRaceGame.h"
#include "activities/casino/roulette/RouletteTable.h"
#include "agents/PlayerAgent.h"
#include "casino/Casino.h"

using namespace App;
using namespace engine;
using namespace support;

TEST_F(Casino, HallLeadsToATableAndBack) {
    Enter("SceneSettings.Minigame_Casino");
    StepSeconds(1.5f);
    EXPECT_EQ(Shown(), PanelType::CasinoGame);
    Screenshot("hall");
    const Vector3 table = Scenes::FindByName("Blackjack")->Position();
    Scenes::Find<PlayerAgent>()->Sceneling()->SetPosition(table + Vector3{0, 0.1f, -0.8f});
    StepSeconds(1.2f);
    Press(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return Account() && Account()->GetIsInitialized(); }, 20));
    EXPECT_EQ(Account()->CurrencyType(), CurrencyType::BlackJackMoney);
    StepSeconds(4);
    Screenshot("exchange");
    Click("cancel");
    StepSeconds(0.7f);
    Click("exitButton");
    ASSERT_TRUE(StepUntil([] { return bool(Scenes::Find<PlayerAgent>()); }, 20));
    StepSeconds(2);
    EXPECT_LT(Distance(Scenes::Find<PlayerAgent>()->Position(), table), 3);
}

TEST_F(Casino, HallLeadsToTheSlotMachine) {
    Enter("SceneSettings.Minigame_Casino");
    StepSeconds(1.5f);
    Scenes::Find<PlayerAgent>()->Sceneling()->SetPosition(Scenes::FindByName("Slots")->Position() +
                                                          Vector3{0, 0.1f, -0.8f});
    StepSeconds(1.2f);
    Screenshot("hall_slots");
    Press(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return Account() && Account()->GetIsInitialized(); }, 20));
    EXPECT_EQ(Account()->CurrencyType(), CurrencyType::SuitsSlotMoney);
}

TEST_F(Casino, CityDoorLeadsIntoTheHallAndOutAgain) {
    Enter("SceneSettings.City");
    const auto use = [](const char* name, PanelType arrival) {
        const auto door = Scenes::FindByName(name);
        Scenes::Find<PlayerAgent>()->Sceneling()->SetPose(door->Position() + door->Forward() + Vector3::Up * 0.2f,
                                                          Quaternion::Look(-door->Forward()));
        StepSeconds(2);
        Screenshot(name);
        Press(KeyCode::E);
        ASSERT_TRUE(StepUntil([&] { return !door && Scenes::Find<PlayerAgent>(); }, 20));
        StepSeconds(2);
        EXPECT_EQ(Shown(), arrival);
    };
    use("casinoDoor", PanelType::CasinoGame);
    use("Exit", PanelType::Game);
    EXPECT_LT(Distance(Scenes::Find<PlayerAgent>()->Position(), Scenes::FindByName("casinoDoor")->Position()), 3);
}

TEST_F(Casino, RouletteTakesOnlyCoveredBetsAndUndoesThem) {
    SitDown("SceneSettings.Roulette", 15);
    for (const char* name : {"greenchip", "space17", "orangechip", "space17", "bluechip", "space5"}) Click(name);
    EXPECT_EQ(Chips(), 0);
    Screenshot("roulette");
    Click("undoButton");
    EXPECT_EQ(Chips(), 10);
    Click("clearButton");
    EXPECT_EQ(Chips(), 15);
    EXPECT_FALSE(Table::Named<Button>("spinButton")->IsInteractable());
}

TEST_F(Casino, RouletteBallComesToRestAndItsNumberPays) {
    using RouletteGame::ResultManager;
    SitDown("SceneSettings.Roulette", 100);
    std::set<int> results;
    for (int spin = 1; spin <= 8; ++spin) {
        for (int number = -1; number <= 36; ++number) Click("space" + RouletteGame::ResultText(number));
        Click("spinButton");
        ASSERT_TRUE(ResultManager::spinning);
        if (spin == 1) { // the ball settles behind the exchange
            Click("exchange");
            StepSeconds(12);
            Click("cancel");
        }
        const FrameRate rate(std::array{10, 30, 60, 144}[size_t(spin % 4)]);
        ASSERT_TRUE(StepUntil([] { return !ResultManager::spinning; }, 35)) << spin;
        EXPECT_EQ(Chips(), 100 - 2 * spin); // 38 staked, 36 back
        results.insert(ResultManager::result);
        if (spin == 2) Screenshot("roulette_result");
        StepSeconds(3.1f);
    }
    EXPECT_GE(results.size(), 5u);
}

TEST_F(Casino, BlackjackSettlesEachKindOfRound) {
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
        {"even money", {1, 1, 13, 13}, {"YesButton"}, 10},
        {"split aces", {1, 10, 1, 8, 10, 5}, {"splitButton", "standButton"}, 5},
    };
    SitDown("SceneSettings.BlackJack", 100);
    const auto player = Scenes::Find<QvPlayer>();
    Click("orangeChip");
    for (const Round& round : rounds) {
        SCOPED_TRACE(round.what);
        const int before = Chips();
        auto& shoe = Scenes::Find<CardDeck>()->deck;
        ASSERT_EQ(shoe.Count(), 104);
        for (size_t i = 0; i < round.cards.size(); ++i) shoe[i].rank = CardData::Rank(round.cards[i] - 1);
        Click("dealButton");
        for (const char* button : round.buttons) {
            StepSeconds(2.5f);
            if (round.gain == -5) Screenshot(button);
            Click(button);
        }
        ASSERT_TRUE(StepUntil([&] { return player->endingGame; }, 8));
        EXPECT_EQ(Chips() - before, round.gain);
        if (player->splitGame) Screenshot("blackjack");
        ASSERT_TRUE(StepUntil([&] { return !player->endingGame; }, 8));
        EXPECT_EQ(player->currentBet, 10);
    }
}

TEST_F(Casino, HorseRacePaysPlacesAndTheTrifecta) {
    SitDown("SceneSettings.HorsesRace", 75);
    const auto race = Scenes::Find<QvHorsesRaceGame>();
    Click("value10");
    for (const char* spot : {"1_2", "2_2", "3_2", "4_2", "5_2", "6_2", "TRIS_BET", "1_1"}) Click(spot, "betObject");
    EXPECT_EQ(race->currentCashBet, 70);
    Click("StartRaceButton");
    EXPECT_FALSE(race->bRaceInProgress) << "the trifecta names no horses";

    const auto choice = [](int place) { return Table::Named<Dropdown>("Tris_" + std::to_string(place) + "Dropdown"); };
    choice(2)->SetValue(5);
    choice(1)->SetValue(5);
    EXPECT_EQ(choice(2)->Value(), 6);
    choice(2)->SetValue(0);
    choice(3)->SetValue(1);
    Screenshot("horses");
    race->bUseFakeTrisResult = true;
    Click("StartRaceButton");
    EXPECT_EQ(Chips(), 5);
    StepSeconds(5);
    Screenshot("horses_running");
    ASSERT_TRUE(StepUntil([&] { return !race->bRaceInProgress; }, 10));
    StepSeconds(12.5f);
    Screenshot("horses_paid");
    EXPECT_EQ(Chips(), 5 + 40 + 500);
    Click("NewRaceButton");
    EXPECT_TRUE(Table::Tagged("betChip").IsEmpty());
    int wins = 0;
    for (const std::string& name : BBStaticVariable::horse_line_runnerName)
        wins += Preferences::Shared().GetInt("won_1_" + name);
    EXPECT_EQ(wins, 1);
}
