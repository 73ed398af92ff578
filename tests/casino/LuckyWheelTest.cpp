/*
 * Plays the prize wheel of the shop from opening to payout. Most tests open it straight through
 * the purchase manager with a product id, press keys, let simulated seconds pass and then read the
 * balance, the winning sector and the wheel's save data. Prices, odds, adverts, the daily renewal
 * of prizes and prizes owned already are covered in turn. The last test takes the way a player
 * does, through the row in the shop, once by touch and once by gamepad.
 */
#include "activities/casino/LuckyGameWheelControl.h"
#include "activities/casino/wheel/LuckyWheelGameManager.h"
#include "activities/loot/CollectServices.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/purchase/AdvertPurchaseManagers.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "loot/Screens.h"
#include "support/Devices.h"
#include "world/interaction/ShopContexts.h"

using namespace App;
using namespace engine;
using namespace support;

class LuckyWheel : public Screens {
protected:
    LuckyWheel() { ReachMoneyGoals(); }
    // The id decides how a spin is paid for. The second of stepping lets the screen appear, so
    // that Game() finds it afterwards.
    void Open(const char* id = "Premium.LuckyWheel") {
        const auto product = VendorProductSettingsProvider::Instace().GetVendorProduct(id);
        LuckyGamePurchaseManager::ShowLuckyWheel(director, product.As<LuckyGameShopSettingsItem>());
        StepSeconds(1);
    }
    // Null while the wheel is closed, which the tests use to tell whether it has gone.
    static Ref<LuckyWheelGameManager> Game() { return Scenes::Find<LuckyWheelGameManager>(); }
};

TEST_F(LuckyWheel, PriceGrowsWithEachSpinUntilThePrizesAreRenewed) {
    // Adding the difference makes the balance exactly 20,000, whatever the profile began with.
    CurrencyManager::Add(Saves().playerSave, 20'000 - Money(), CurrencyType::GameMoney);
    Answer(KeyCode::B);
    StepSeconds(1);
    const PanelType shop = Shown();
    ASSERT_NE(shop, PanelType::Game);
    Open();
    // The first spin costs 3,000 and the second 6,000: 20,000 - 3,000 = 17,000, and 17,000 - 6,000
    // = 11,000.
    for (const int left : {17'000, 11'000}) {
        Press(KeyCode::Enter);
        StepSeconds(1);
        Press(KeyCode::Enter); // ignored while it turns
        StepSeconds(3.5f);
        EXPECT_EQ(Money(), left);
        EXPECT_FALSE(Game()->CanSpin());
        const auto winner = Scenes::Find<LuckyWheelController>()->WheelWinSector();
        ASSERT_TRUE(winner);
        EXPECT_GT(winner->Sceneling()->Up().y, 0.999f) << "it stands under the pointer";
    }
    Screenshot("wheel");

    // The third spin is cut short by closing the wheel. It still counts: the counter starts at 1,
    // as the end of this test shows, and three spins bring it to 4.
    Press(KeyCode::Enter);
    Answer(KeyCode::Escape); // during the spin
    EXPECT_FALSE(Game());
    EXPECT_EQ(Shown(), shop);
    Open();
    EXPECT_TRUE(Game()->CanSpin());
    EXPECT_EQ(Game()->LuckyWheelSaveData()->m_SpinBoughtCount, 4);
    Press(KeyCode::Enter);
    StepSeconds(4.5f);
    Answer(KeyCode::Escape);
    // More than a day passes with the wheel closed, so the next opening starts the counter again
    // at 1.
    PassHours(25);
    Open();
    EXPECT_EQ(Game()->LuckyWheelSaveData()->m_SpinBoughtCount, 1);
}

TEST_F(LuckyWheel, ProbabilitiesAreThresholds) {
    Open();
    std::map<float, int> wins;
    // Each sector wins from the threshold below its own up to its own: 0.03 gives 300 of 10,000,
    // 0.15 gives (0.15 - 0.03) * 10,000 = 1,200, and 0.45 gives 3,000.
    for (int i = 0; i < 10'000; ++i) ++wins[Game()->GetRandowWinSector()->InstantedItemHolder().WinPropability];
    EXPECT_NEAR(wins[0.03f], 300, 80);
    EXPECT_NEAR(wins[0.15f], 1200, 150);
    EXPECT_NEAR(wins[0.45f], 3000, 200);
}

TEST_F(LuckyWheel, AnAdvertBuysASpinOnlyWhenWatchedToItsEnd) {
    Open("Premium.LuckyWheelForAdvert");
    for (const bool isWatched : {false, true}) {
        Services::Local().watchesAdverts = isWatched;
        Press(KeyCode::Enter);
        StepSeconds(9);
        EXPECT_EQ(bool(Scenes::Find<LuckyWheelController>()->WheelWinSector()), isWatched);
        EXPECT_FALSE(Game()->CanSpin());
    }
    Screenshot("wheel_advert");
}

TEST_F(LuckyWheel, APrizeThatIsOwnedByNowIsReplaced) {
    const std::string horse = "Vehicle.Horse";
    const auto offersHorse = [&] {
        return bool(Game()->LuckyWheelSaveData()->m_Items.Find([&](const auto& item) { return item.m_ID == horse; }));
    };
    Open();
    // The prizes are drawn at random, so days go by until the horse is among them; after 20
    // renewals without it the test gives up.
    for (int day = 0; !offersHorse(); ++day) {
        ASSERT_LT(day, 20);
        Answer(KeyCode::Escape);
        PassHours(25);
        Open();
    }
    Screenshot("wheel_horse");
    Answer(KeyCode::Escape);
    // The horse is collected outside the wheel and no time passes, so reopening must swap that
    // prize within the current set and still leave eight.
    director->GetManager<CollectServices>()->Collect(
        VendorProductSettingsProvider::Instace().GetVendorProduct(horse).As<ICollectableItem>(), true, false);
    Open();
    EXPECT_FALSE(offersHorse());
    EXPECT_EQ(Game()->LuckyWheelSaveData()->m_Items.Count(), 8);
}

class LuckyWheelWith : public WithEachDevice, public LuckyWheel {};
PLAY_WITH(LuckyWheelWith, Touch, Gamepad);

TEST_P(LuckyWheelWith, TheShopsRowOpensItForASpin) {
    CurrencyManager::Add(Saves().playerSave, 5000 - Money(), CurrencyType::GameMoney);
    ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, {},
                                std::make_shared<ShopViewContext>("Category.Money", Views()));
    StepSeconds(1);
    Screenshot("shop" + DeviceSuffix());
    List<Ref<Text>> texts;
    Views()->GetActiveView()->GetTransform()->FindAllInChildren(texts);
    const auto* spin = texts.Find([](const auto& text) { return text->GetText().starts_with("Spin"); });
    ASSERT_TRUE(spin);
    // Only the gamepad has to walk to the row. The stick returns to 0 after each push, so that the
    // next one is a new push and not the same one held.
    for (int row = 0; row < 3 && GetParam() == PlayerDevice::Gamepad; ++row)
        for (const float right : {1.f, 0.f}) PushLeftStick({right, 0}), StepSeconds(0.2f);
    GetParam() == PlayerDevice::Touch ? Activate((*spin)->Sceneling()) : Press(Pad::A);
    StepSeconds(1);
    ASSERT_TRUE(Game());
    // Opening the wheel is free; the first spin then takes 3,000 and leaves 2,000.
    EXPECT_EQ(Money(), 5000);
    Confirm("wheelSpin");
    StepSeconds(4.5f);
    EXPECT_EQ(Money(), 2000);
    GoBack("wheelClose");
    StepSeconds(0.3f);
    EXPECT_FALSE(Game());
    EXPECT_EQ(Shown(), PanelType::ShopView);
}
