/*
 * Plays the farm's screens as a player would, with the first three tests repeated for mouse,
 * gamepad and touch. Commands name a key, a pad button and an element together, so one test body
 * serves all devices and branches where a device works differently. After an action the tests
 * check which panel is shown, then the money or the plot behind it. Many steps make sure that one
 * press does not act twice, once on the screen that closes and again on the one that appears. The
 * last two tests use the mouse alone.
 */
#include "activities/farming/screens/EnclosureRows.h"
#include "activities/farming/screens/PlotRows.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "farming/Farm.h"
#include "foundation/gui/PanelType.h"
#include "foundation/input/hints/InputHelper.h"
#include "world/vehicles/Drivers.h"

namespace {

using namespace App;
using namespace support;
using engine::Ref;

class FarmPlay : public FarmOnEachDevice {
protected:
    void Back() const { Do({KeyCode::Escape, Pad::B, "buttonClose"}); }
    // Key and pad button move to the following tab, while a finger taps the named one. The name
    // must therefore be that of the next tab, or the devices part ways.
    void NextTab(const char* tab) const { Do({KeyCode::E, Pad::RB, tab}); }
};

// Goes through the tutorial in its order, from mowing over seeds and three implements to picking
// by hand. Each stage needs the state that the one before has left.
TEST_P(FarmPlay, TheTutorialLeadsFromMowingToTheFirstHarvest) {
    const Vehicle mower = Drive("car.LawnTractor");
    WorkLanes(mower);
    ASSERT_EQ(plot->State(), FieldState::Cutted) << plot->CurrentStateProgress();
    // He starts without money, so the sum is the pay for mowing: a field size of 100 would give
    // 200.
    EXPECT_EQ(Money(), 2 * plot->FieldSize());
    Picture("01 mown");

    // Enough for the seeds and the three implements bought below.
    SetMoney(1000);
    Do({
        KeyCode::U, Pad::X
        , "buyButton"
    });
    ASSERT_EQ(Shown(), PanelType::FarmingCropsShopView);
    Picture("02 welcome");
    EXPECT_EQ(ReadDialogs(), 3);
    ASSERT_EQ(plot->State(), FieldState::Cutted) << "the key that closes the welcome buys nothing";
    Buy("farmingPlant.cabbage");
    ASSERT_EQ(plot->SaveEntity->FarmingPlantSettingsID, "farmingPlant.cabbage");
    EXPECT_EQ(ReadDialogs(), 1);
    Picture("03 seeds");

    hero->CarDriver()->Stop();
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
    // The tractor is spawned at the place where Drive had put the mower, so the mower is removed
    // first.
    mower->Despawn();
    const Vehicle tractor = Drive("car.Tractor_600x");
    StepSeconds(0.6f);
    EXPECT_EQ(LastTutorial(), "farming.BUY_PLOUGH");
    EXPECT_GT(Element("line")->LocalScale().x, 0) << "the plot's panel leaves its tips room";
    Picture("04 tractor");
    EXPECT_TRUE(engine::Scenes::FindByName("arrow"));
    hero->CarDriver()->Stop();
    ASSERT_TRUE(StepUntil([&] { return Shown() == PanelType::Game; }));
    StepSeconds(0.2f);
    EXPECT_FALSE(engine::Scenes::FindByName("arrow")) << "the shop's button went with the vehicle's screen";
    Seat(hero, tractor);
    StepSeconds(0.6f);
    int announced = 0;
    // Counts the texts that name the plough. A match adds 1, and a message without a string counts
    // as an empty text and adds 0.
    ServiceLocator::SubscribeMessage(
        MessageID::GUI::ShowText, director.Get(), [&](const engine::Payload&, const engine::Payload& text) {
            announced += text.ValueOr<std::string>({}).find(">Plough<") != std::string::npos;
        });
    // The order is fixed, as an implement works on the state that the previous one produced. Each
    // round buys a trailer, returns to the vehicle and drives the lanes with it.
    for (const auto& [implement, result] : {std::pair{"trailer.Plough", FieldState::Ploughed},
                                            {"trailer.Planter", FieldState::Planted},
                                            {"trailer.Sprayer", FieldState::Watered}}) {
        Do({KeyCode::B, Pad::Right, "trailerShop"});
        ASSERT_EQ(Shown(), PanelType::TrailerShopView);
        if (result == FieldState::Planted) Picture("05 trailers");
        EXPECT_TRUE(Element("mark")) << implement;
        Buy(implement);
        ReadDialogs();
        ASSERT_EQ(Shown(), PanelType::Vehicle);
        WorkLanes(tractor);
        ASSERT_EQ(plot->State(), result) << plot->CurrentStateProgress();
    }
    EXPECT_EQ(announced, 1) << "once for each purchase";

    hero->CarDriver()->Stop();
    // The watered plot starts to grow by itself, and he has to be on foot before he can pick.
    ASSERT_TRUE(StepUntil([&] { return plot->State() == FieldState::Growing && !hero->GetVehicle(); }));
    PassHours(1);
    StepSeconds(1.2f);
    // Read after all the purchases, so that the difference shows the harvest's income.
    const int before = Money();
    for (const float x : {-3.0f, 3.0f})
        for (const float z : {3.0f, -3.0f}) {
            hero->Sceneling()->SetPosition(plot->Sceneling()->Position() + Vector3{x, 0.1f, z});
            StepSeconds(0.6f);
            if (x < 0 && z < 0) Picture("06 picking");
            Do({
                KeyCode::E, Pad::X
                , "harvestButton"
            });
            StepSeconds(0.6f);
        }
    EXPECT_EQ(plot->State(), FieldState::Harvested);
    EXPECT_GE(Money() - before, 10 * plot->FieldSize());
}

// Empties a pen step by step: one animal, then the milk, then the enclosure with the rest. The
// money is checked against the sum after each sale.
TEST_P(FarmPlay, APenSellsItsGoodsAnAnimalAndItself) {
    KeepAnimals({"Animal.Pig", "Animal.Cow", "Animal.Sheep"});
    // Raises the cow, the second one bought, above the others. She has to move from second place
    // to the top of the list.
    plot->SaveEntity->animals[1]->level = 5;
    PassHours(1);
    Picture("10 pen");
    Do({
        KeyCode::U, Pad::X
        , "animalListIcon"
    });
    ASSERT_EQ(Shown(), PanelType::FarmingEnclosureView);
    Picture("11 animals");
    engine::List<Ref<AnimalListItemControl>> rows;
    Gui()->Sceneling()->FindAllInChildren(rows);
    EXPECT_EQ(rows[0]->AnimalDisplayName(), "Cow") << "the highest level comes first";

    // Chooses the second row, since the first is selected when the screen opens. A finger taps the
    // row itself.
    s_Device == PlayerDevice::Touch ? Tap(rows[1]->Sceneling()) : Do({KeyCode::Down, Pad::Down, ""});
    if (s_Device == PlayerDevice::Touch) { // the gamepad's focus returns to what his finger chose
        engine::EventSystem::Select({});
        Press(KeyCode::JoystickButton7);
    }
    // Read before the sale, while the row still shows the animal.
    const int price = rows[1]->SellPriceAmount(), before = Money();
    Do({
        KeyCode::R, Pad::X
        , "buttonSell"
    });
    // Tries to change tabs while the question is open. The animals' tab must stay where it is.
    NextTab("tabbuttonGoods");
    EXPECT_TRUE(Element("animalsContent")) << "the question holds the tabs";
    Picture("12 question");
    Do({KeyCode::Enter, Pad::A, "buttonAcceptDialog"});
    EXPECT_EQ(Money(), before + price);
    ASSERT_EQ(Shown(), PanelType::FarmingEnclosureView) << "the answer does not also open the shop";
    // The pig was sold, so the cow has moved from index 1 to 0.
    EXPECT_EQ(plot->SaveEntity->animals[0]->AnimalSettingsID, "Animal.Cow");

    NextTab("tabbuttonGoods");
    Picture("13 goods");
    // Cut to a whole number, which is also how the payment is checked.
    const int milk = int(Gui()->FindInChildren<Row_InventoryItemControl>()->Value());
    Do({KeyCode::Enter, Pad::A, "sellButton"});
    EXPECT_GT(milk, 0);
    EXPECT_EQ(Money(), before + price + milk);

    NextTab("tabbuttonManage");
    Picture("14 manage");
    // Taken after the pig and the milk are sold, so that neither is counted twice in the final
    // sum.
    const int worth = plot->SaveEntity->EnclosureWorth();
    // Two presses without the pause that Do makes. The second must not confirm the question that
    // the first has opened, so after closing it the pen is still there.
    for (int press = 0; press < 2; ++press) Act(KeyCode::Enter, Pad::A, "buttonSellEnclosure"); // in haste
    StepSeconds(0.6f);
    Do({KeyCode::Escape, Pad::B, "buttonCloseDialog"});
    ASSERT_EQ(plot->State(), FieldState::Enclosure);
    Do({KeyCode::Enter, Pad::A, "buttonSellEnclosure"});
    Do({KeyCode::Enter, Pad::A, "buttonAcceptDialog"});
    constexpr int FirstStar = 200; // of the achievement for what he has earned in all
    // With 300 for the pig, 40 for milk and a worth of 1000, he would have 1540 more than before,
    // star included.
    EXPECT_EQ(Money(), before + price + milk + worth + FirstStar);
    EXPECT_EQ(plot->State(), FieldState::Resetting);
    EXPECT_EQ(Shown(), PanelType::Game);
}

// Opens the fields list in the ways the devices offer, reads its help and its news, and uses it to
// travel to another plot.
TEST_P(FarmPlay, TheListShowsNewsAndTeleports) {
    Grow("farmingPlant.pumpkin");
    // With the gamepad the button is pressed first to show that it opens nothing, and then the
    // message opens the list.
    const auto openList = [&] {
        if (s_Device != PlayerDevice::Gamepad) return Do({KeyCode::N, Pad::Left, "fieldsListIcon"});
        Do({KeyCode::N, Pad::Left, "fieldsListIcon"});
        EXPECT_EQ(Shown(), PanelType::Game) << "on foot that is a power";
        EXPECT_FALSE(Element("fieldsKey")) << "no button opens it";
        ServiceLocator::SendMessage(MessageID::Farming::OpenFieldsList, director.Get()); // as the quick menu does
        StepSeconds(0.3f);
    };
    // Opened and closed once before the real visit, to show that closing leaves it ready to open
    // again.
    openList();
    Back();
    openList();
    ASSERT_EQ(Shown(), PanelType::FarmingFieldsView);
    Picture("20 list");
    if (s_Device == PlayerDevice::Gamepad) {
        const auto cap = Element("helpKeyPadCap")->FindComponent<InputHelper>();
        EXPECT_EQ(cap->PrimaryIcon().m_IconImage->GetSprite()->Name(), "PadY");
    }
    Do({
        KeyCode::H, Pad::Y
        , "help"
    });
    Picture("21 help");
    EXPECT_EQ(ReadDialogs(), 2);
    ASSERT_EQ(Shown(), PanelType::FarmingFieldsView) << "the key that closes the help presses no row";

    NextTab("tabButtonFields");
    // Compares the 13 characters up to the hours, because the rest of the text changes as time
    // runs.
    EXPECT_EQ(TextOf("progressText").substr(0, 13), "Spoils in 35h");
    Picture("22 crops");
    // Moves the selection from the row to its alert button. A finger reaches that button directly.
    if (s_Device != PlayerDevice::Touch) Do({KeyCode::Right, Pad::Right, ""});
    Do({KeyCode::Enter, Pad::A, "alertButton"});
    Picture("23 news");
    ASSERT_TRUE(Element("notificationPopup"));
    // Looking at the news marks it as read.
    EXPECT_FALSE(plot->SaveEntity->HasNotifications());
    Do({KeyCode::Escape, Pad::B, "buttonCloseNotification"});
    ASSERT_EQ(Shown(), PanelType::FarmingFieldsView);
    Back();

    openList();
    Do({KeyCode::Enter, Pad::A, "teleportButton"});
    EXPECT_EQ(Shown(), PanelType::Game);
    // He stood on plot 1, and the first teleport offered leads to plot 2.
    EXPECT_EQ(fields->ActiveField()->UniqueID, 2);
}

// The suite gets no prefix, and the device's printed name becomes the end of each test's name.
INSTANTIATE_TEST_SUITE_P(, FarmPlay, testing::Values(PlayerDevice::Mouse, PlayerDevice::Gamepad, PlayerDevice::Touch),
                         testing::PrintToStringParamName());

// No hours are passed here, so a ripe crop within the wait can come from nothing but the advert.
TEST_F(Farm, AnAdvertSkipsTheGrowth) {
    Sow("farmingPlant.cabbage");
    Tap(KeyCode::N);
    Tap(KeyCode::E);
    Picture("24 growing");
    Tap(KeyCode::Enter);
    EXPECT_TRUE(StepUntil([&] { return plot->State() == FieldState::Grown; }, 40));
    EXPECT_EQ(Shown(), PanelType::Game);
}

// Holds the menu's key, points at entries and lets go on one of them. The pen has a single free
// place, so the first purchase fills it and the second must be refused.
TEST_F(Farm, TheQuickMenuOpensThePenWhoseShopFillsItUp) {
    SetMoney(50'000);
    KeepAnimals({"Animal.Sheep"});
    plot->Enclosure()->MaxCapacity = 2;
    // The menu lasts as long as the key is down, and releasing it picks the entry under the
    // pointer.
    Hold(KeyCode::Q);
    StepSeconds(0.8f);
    ASSERT_EQ(Shown(), PanelType::HotFarmingMenuView);
    Picture("25 quick menu");
    // Each entry of the city's menu answers in the direction that it has there, counterclockwise from the top
    for (const auto& [name, degrees] : {std::pair("Skills", 60), {"Weapons", 120}, {"Shop", 180}, {"Vehicles", 240}}) {
        const float turn = float(degrees) * engine::ToRadians;
        // Turns counterclockwise from the top with y pointing up: 60 degrees give about (-0.87,
        // 0.5), which is 173 left and 100 up at a distance of 200. At 180 degrees it points
        // straight down.
        const engine::Vector2 direction{-std::sin(turn), std::cos(turn)};
        engine::Input::SimulateMouse(ScreenPointOf(Element("items")) + 200 * direction);
        StepSeconds(0.3f);
        EXPECT_EQ(Element("header")->FindComponent<engine::Text>()->GetText(), name);
    }
    engine::Input::SimulateMouse(ScreenPointOf(Element("farmShopIcon")));
    StepSeconds(0.3f);
    Hold(KeyCode::Q, false);
    StepSeconds(0.6f);
    ASSERT_EQ(Shown(), PanelType::FarmingEnclosureView);
    Tap(KeyCode::Enter);
    ASSERT_EQ(Shown(), PanelType::FarmingCropsShopView);
    Picture("26 breeds");
    for (int press = 0; press < 2; ++press) Tap(KeyCode::Enter); // to the goods, and buys
    EXPECT_EQ(plot->Enclosure()->CurrentAnimalCount(), 2);
    EXPECT_EQ(Money(), 47'900);

    // Opened directly, then the same two presses as before. With no place left, neither the
    // animals nor the money may change.
    Gui()->ViewsManager()->ShowView(PanelType::FarmingCropsShopView);
    StepSeconds(0.6f);
    for (int press = 0; press < 2; ++press) Tap(KeyCode::Enter);
    Picture("27 refusal");
    EXPECT_EQ(Money(), 47'900) << "a full pen takes no money";
}

}
