/*
 * Checks how the player's currencies are kept, announced and exchanged. A shared fixture builds
 * fresh game data with its save entities, reads balances straight from the player save and gathers
 * each text or shop message into one string, so that a test can compare balance and announcement
 * together. A second fixture adds the exchange manager and serves as its data provider. Building
 * the game data a second time within a test stands for a restart and shows what has been kept.
 */
#include "engine/core/Describe.h"
#include "engine/core/Records.h"
#include "engine/loop/Loop.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/save/PriceSettings.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/wallet/CurrencyExchangeManager.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/sound/CameraSounds.h"

using namespace App;
using engine::Payload;
using enum CurrencyType;

namespace {

struct Wallet : testing::Test, engine::Object {
    Wallet() {
        engine::Preferences::Shared().DeletePrefix("");
        Start();
        ServiceLocator::GetInput();
        // One handler serves both messages. A message whose data holds a string adds that text,
        // and one without a string adds "shop", so the order in which they came can be read from
        // the result.
        for (const engine::Name id :
             {engine::Name(MessageID::GUI::ShowText), engine::Name(MessageID::InputSignal::PurchaseScreenOpenClicked)})
            ServiceLocator::SubscribeMessage(
                id, static_cast<engine::Object*>(this),
                [this](const Payload&, const Payload& data) { said += data.ValueOr<std::string>("shop") + ";"; });
    }
    ~Wallet() override {
        // The handler holds this fixture, so the subscriptions have to go before the fixture does.
        ServiceLocator::Clear();
        engine::Loop::ShutDown();
    }
    // May be called again within a test. The old GameData is then replaced, and saves must be
    // fetched anew because it pointed into the old one.
    void Start() {
        data = std::make_unique<GameData>();
        data->CreateSaveEntities();
        saves = data->Saves();
    }
    int Owned(CurrencyType type) { return CurrencyManager::GetCurrencyQuantity(saves->playerSave, type); }
    void Add(int quantity, CurrencyType type) { CurrencyManager::Add(saves->playerSave, quantity, type); }

    std::unique_ptr<GameData> data;
    engine::Ref<SaveEntities> saves;
    std::string said;
};

}

TEST_F(Wallet, KeepsEveryCurrencyWhereItBelongs) {
    constexpr int most = std::numeric_limits<int>::max();
    for (const CurrencyType type :
         {GameMoney, GameDepositMoney, RouletteMoney, BlackJackMoney, Jx_Coin, HorseRaceMoney, SuitsSlotMoney}) {
        // The balance runs 100, 40, then 41 is refused, then 0. Remove() takes the quantity with
        // its sign and may lead into debt, hence -50.
        Add(100, type);
        EXPECT_TRUE(CurrencyManager::TryBuy(saves->playerSave, {type, 60}, "hat"));
        EXPECT_FALSE(CurrencyManager::TryBuy(saves->playerSave, 41, type, "hat"));
        EXPECT_TRUE(CurrencyManager::TryBuy(saves->playerSave, 40, type, "hat"));
        CurrencyManager::Remove(saves->playerSave, -50, "fine", type);
        EXPECT_EQ(Owned(type), -50) << int(type);
        EXPECT_FALSE(CurrencyManager::HasEnoughCurrency(saves->playerSave, {type, 1}));
        // The first sum is the greatest int less 50, and the second would overflow, so Add() has
        // to stop at the greatest int.
        Add(most, type), Add(most, type);
        EXPECT_EQ(Owned(type), most) << int(type);
        // From the greatest int this goes to 0, then 7, then 2,000,000 lower.
        Add(-most, type), Add(7, type), Add(-2'000'000, type);
        EXPECT_LT(Owned(type), 0) << int(type); // a great debt makes nobody rich
    }
    // Add() keeps no balance for diamonds, yet it still announces them, as the next test shows.
    Add(5, Diamond);
    EXPECT_EQ(Owned(Diamond), 0);

    // The 12 comes out when the GameMoney debt stood at -1,000,000, since -1,000,000 + 1,000,012 =
    // 12. RouletteMoney keeps its full debt of 7 - 2,000,000 over the restart.
    Add(1'000'007 + 5, GameMoney);
    Start();
    EXPECT_EQ(Owned(GameMoney), 12);
    EXPECT_EQ(Owned(RouletteMoney), -1'999'993);
}

TEST_F(Wallet, SendsMessagesOnGains) {
    const auto add = [&](int quantity, CurrencyType type, ShowMessageType form) {
        said.clear();
        CurrencyManager::Add(saves->playerSave, quantity, type, true, form, this);
        return said;
    };
    // A gain of nothing sends no message at all.
    EXPECT_EQ(add(0, GameMoney, ShowMessageType::Default), "");
    EXPECT_EQ(add(1500, GameMoney, ShowMessageType::Default), "<color=#00FF00><color=#00FF00>+₡1,500</color></color>;");
    EXPECT_EQ(add(3, Diamond, ShowMessageType::WithCurrencyName),
              "<color=#00FF00><color=#00FF00>+Diamonds: x3</color> <color=#00FF00>Diamond</color></color>;");
}

namespace {

struct Exchange : Wallet, IDataProvider {
    Exchange() {
        engine::Sceneling::Create("Camera")->AddComponent<CameraSounds>();
        manager = engine::Sceneling::Create("Exchange")->AddComponent<CurrencyExchangeManager>();
        // The settings reference is restored before Initialize(), which then gets this fixture as
        // the source of the game data.
        EXPECT_TRUE(engine::Records::Restore(
            *manager,
            R"({"currencyExchangeManagerSettings": "Assets/Settings/CurrencyExchangeManagerSettings.asset"})"));
        manager->Initialize(this);
    }
    engine::Ref<GameData> Data() const override { return data.get(); }
    const engine::List<engine::Ref<IGameService>>& GameServices() const override { return services; }

    engine::Ref<CurrencyExchangeManager> manager;
    engine::List<engine::Ref<IGameService>> services;
};

}

TEST_F(Exchange, ChipsForMoneyAndBack) {
    Add(100, GameMoney);
    // Chips cost one unit of money each: 100 - 95 leaves 5.
    EXPECT_TRUE(manager->Buy(RouletteMoney, 95, true));
    EXPECT_TRUE(Owned(GameMoney) == 5 && Owned(RouletteMoney) == 95);
    EXPECT_TRUE(said.starts_with("<color=#00FF00>+95 ")) << said;
    said.clear();
    EXPECT_FALSE(manager->Buy(RouletteMoney, 920, true));
    // A refused purchase sends the red text first and the request to open the shop after it.
    EXPECT_TRUE(said.starts_with("<color=#FF0000>") && said.ends_with(";shop;")) << said;
    said.clear();
    EXPECT_TRUE(manager->AdsReward(RouletteMoney));
    EXPECT_TRUE(said.starts_with("<color=#00FF00>+300 ")) << said;
    said.clear();
    EXPECT_TRUE(manager->Sell(RouletteMoney, 50, true));
    // 95 bought and 300 from the advert make 395 chips. Selling 50 leaves 345 and brings the money
    // from 5 to 55, without a message.
    EXPECT_TRUE(Owned(GameMoney) == 55 && Owned(RouletteMoney) == 345 && said.empty());
    EXPECT_TRUE(manager->CanRemove(RouletteMoney, 345) && !manager->CanRemove(RouletteMoney, 346));
    manager->Remove(RouletteMoney, 345);
    EXPECT_EQ(Owned(RouletteMoney), 0);
    Add(2'000'000'000, GameMoney);
    // The limit holds even though the money would pay for far more.
    EXPECT_EQ(manager->GetMaxBuyQuantity(RouletteMoney), 9'999'900);
    EXPECT_THROW(manager->Buy(Diamond, 100, false), engine::Error); // nobody sells them
    EXPECT_EQ(Owned(Diamond), 0);
}

TEST_F(Exchange, FollowsTheChipsThatACloudCopyBrings) {
    // The entry is fetched before the list is replaced, to show that the same entry goes on to the
    // new CurrencyData: 70 + 5 = 75.
    const auto info = (*manager)[RouletteMoney];
    auto& chips = saves->playerSave.CurrenciesSaveEntityManager.Entity().CurrenciesData();
    chips.Replace({std::make_shared<CurrencyData>(RouletteMoney, 70)});
    manager->Add(RouletteMoney, 5);
    EXPECT_EQ(Owned(RouletteMoney), 75);
    EXPECT_TRUE((*manager)[RouletteMoney] == info && info->CurrentCurrencyData->OwnedQuantity() == 75);
}
