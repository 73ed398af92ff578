// Every shop without a keyboard: by gamepad alone, and by touch alone.
#include "support/Devices.h"
#include "activities/money/garage/VehicleShopManager.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagers.h"
#include "activities/shop/world/Shop.h"
#include "engine/input/InputAxis.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/buttons/MessageButtons.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Journey.h"
#include "support/Shopping.h"
#include "world/gui/InteractiveMenuControl.h"
#include "world/interaction/InteractiveShoppingZone.h"
#include "world/interaction/WorldInteractions.h"

namespace {

using namespace App;
using namespace support;
using engine::AxisSource, engine::KeyCode, engine::Ref;

// Switches the device mode for as long as it lives. The mode is static and goes back to PC, not to
// whatever it was before, so these must not be nested.
struct InInputMode {
    explicit InInputMode(const char* mode) { InputModeProvider::DeviceMode = mode; }
    ~InInputMode() { InputModeProvider::DeviceMode = InputModeProvider::PC; }
};

/// How a walk-in shop is entered, stepped through, bought from and left.
struct Counter {
    const char* name;
    // A function and not a reference, because the table is built before any scene is loaded; the
    // shop is looked up when a test needs it.
    std::function<Ref<engine::Component>()> find;
    float distance; ///< of its zone from its origin
    PanelType screen;
    AxisSource stick;
    // Sign of the push that selects the next item: 1 along the horizontal axes, -1 down a vertical
    // list.
    float towardsNext;
    const char *next, *buy; ///< elements; an empty `next` takes what is selected
};

// Shared by the gamepad and the touch test, so a new row is tested both ways. The gamepad uses the
// stick columns and touch uses the element names.
const Counter Counters[] = {
    {"guns", [] { return engine::Scenes::Find<WeaponShop>(); }, 2.2f, PanelType::GunShop, AxisSource::LeftStickX, 1,
     "right", "buy"},
    {"skates", [] { return engine::Scenes::Find<SkateShop>(); }, 2.2f, PanelType::SkateShop, AxisSource::LeftStickX, 1,
     "right", "buy"},
    {"clothes", [] { return engine::Scenes::Find<ClothesShop>(); }, 2, PanelType::ClothesShop, AxisSource::RightStickY,
     -1, "piecesList/1", "buy"},
    {"showroom", [] { return engine::Scenes::Find<VehicleShoppingZone>(); }, 1, PanelType::VehicleShopView,
     AxisSource::RightStickY, -1, "vehiclesList/1", "action"},
    {"aircraft", [] { return engine::Scenes::Find<AirplaneShoppingZone>(); }, 1, PanelType::CityShop,
     AxisSource::LeftStickX, 1, "acrossList/1", "ButtonPrice"},
    {"ships", [] { return engine::Scenes::Find<WaterShopTrigger>(); }, 1, PanelType::CityShop, AxisSource::LeftStickX,
     1, "acrossList/1", "ButtonPrice"},
};

// Plays in the city with simulated buttons and sticks only.
class ShopsByGamepad : public Shopping {
protected:
    static constexpr KeyCode A = KeyCode::JoystickButton0, B = KeyCode::JoystickButton1, X
    = KeyCode::JoystickButton2, RB = KeyCode::JoystickButton10;

    ShopsByGamepad() : Shopping("SceneSettings.City") {}

    static void Flick(AxisSource stick, float value) {
        // Lets the stick return to the centre, so that the next flick counts as a new push and the
        // selection does not run on.
        for (const float held : {value, 0.f}) {
            engine::Input::SimulateStick(stick, held);
            StepSeconds(0.15f);
        }
    }
    /// Holds B and points the stick at an item.
    static void ChooseInQuickMenu(const std::string& item) {
        Hold(B);
        // The menu opens on a long press, so B stays down while the item is chosen.
        StepSeconds(0.8f);
        ASSERT_TRUE(IsShown(PanelType::HotMenuView));
        const auto menu = ServiceLocator::Get<ViewsManager>()->GetActiveView()->GetTransform();
        // The direction runs from the middle of the menu to the icon. Scaling it to length 1 gives
        // a full push of the stick however far out the icon lies.
        const engine::Vector3 way =
            (menu->FindDeep(item + "Icon")->Position() - menu->FindDeep("info")->Position()).Unit();
        engine::Input::SimulateStick(AxisSource::LeftStickX, way.x);
        engine::Input::SimulateStick(AxisSource::LeftStickY, way.y);
        StepSeconds(0.3f);
        Screenshot("pad.menu." + item, 960, 540);
        for (const auto axis : {AxisSource::LeftStickX, AxisSource::LeftStickY}) engine::Input::SimulateStick(axis, 0);
        StepSeconds(0.05f); // a thumb leaves the stick a moment earlier
        // Letting go of B makes the choice. The stick is already centred by then, so the menu has
        // to remember the item last pointed at.
        Hold(B, false);
        StepSeconds(1);
    }
};

TEST_F(ShopsByGamepad, EveryCounterSellsAndLetsGo) {
    for (const Counter& counter : Counters) {
        SCOPED_TRACE(counter.name);
        // Stands well clear first and then at the counter, so the zone is entered from outside and
        // not left over from the counter before.
        for (const float distance : {8.f, counter.distance}) StandBefore(counter.find()->Sceneling(), distance);
        Screenshot(std::string("pad.door.") + counter.name, 960, 540);
        Tap(X);
        StepSeconds(0.6f);
        ASSERT_TRUE(IsShown(counter.screen));
        Flick(counter.stick, counter.towardsNext);
        const int before = Money();
        Tap(A);
        Screenshot(std::string("pad.") + counter.name, 960, 540);
        EXPECT_NE(Money(), before);
        // A sale may close the screen by itself; B is tapped only if it is still open, as in the
        // game it could do something else.
        if (IsShown(counter.screen)) Tap(B);
        // The next counter is reached on foot, so the test cannot go on while a screen is open.
        ASSERT_TRUE(IsShown(PanelType::Game));
    }
}

TEST_F(ShopsByGamepad, TheQuickMenuLeadsToShopShowroomAndBoxes) {
    ChooseInQuickMenu("shop");
    ASSERT_TRUE(IsShown(PanelType::ShopView));
    const auto shop = engine::Scenes::Find<ShopManager>();
    const auto category = shop->SelectedCategory();
    // Pushing down moves one category further, so the index rises by 1.
    Flick(AxisSource::LeftStickY, -1);
    EXPECT_EQ(shop->CategoryControls().IndexOf(shop->SelectedCategory()),
              shop->CategoryControls().IndexOf(category) + 1);
    const auto tab = shop->SelectedTab();
    Tap(RB);
    const auto second = shop->SelectedTab();
    EXPECT_NE(second, tab);
    // One button of the directional pad leaves the second tab and the other returns to it, which
    // shows that they step in opposite directions.
    Tap(KeyCode::JoystickButton14);
    EXPECT_NE(shop->SelectedTab(), second) << "the directional pad changes tabs, too";
    Tap(KeyCode::JoystickButton13);
    EXPECT_EQ(shop->SelectedTab(), second);
    const int before = Money();
    Tap(A);
    Screenshot("pad.shop", 960, 540);
    EXPECT_LT(Money(), before);
    if (IsShown(PanelType::ShopView)) Tap(B);

    for (const auto& [item, screen] :
         {std::pair("showroom", PanelType::VehicleShopView), {"loot", PanelType::YesNoView}}) {
        // Asserted at the start of a round, this also covers leaving the shop above and the screen
        // of the round before.
        ASSERT_TRUE(IsShown(PanelType::Game)) << item;
        ChooseInQuickMenu(item);
        EXPECT_TRUE(IsShown(screen)) << item;
        Tap(B);
    }
    Tap(KeyCode::JoystickButton14);
    EXPECT_TRUE(IsShown(PanelType::Game)) << "that button is the first power's";
}

// InInputMode is the first base so that the mode is set before the city is loaded by Shopping, and
// reset only after Shopping has been torn down.
class ShopsByTouch : InInputMode, public Shopping {
protected:
    ShopsByTouch() : InInputMode(InputModeProvider::MOBILE), Shopping("SceneSettings.City") {}

    /// The first visible element of that name; "NAME/2" is its third visible child.
    static Ref<engine::Sceneling> Element(std::string_view path) {
        // Without a slash this is npos, and the substr below then compares the whole path.
        const size_t slash = path.find('/');
        engine::List<Ref<engine::RectTransform>> all;
        engine::Scenes::Find<MvcApp>()->Sceneling()->FindAllInChildren(all);
        const auto* found =
            all.Find([&](const auto& rect) { return rect->Sceneling()->Name() == path.substr(0, slash); });
        if (!found || slash == path.npos) return found ? (*found)->Sceneling() : nullptr;
        auto children = (*found)->Sceneling()->Children();
        // Hidden children are dropped before counting, so "vehiclesList/1" is the second entry a
        // player can see.
        children.RemoveAll([](const auto& child) { return !child->IsActiveSelf(); });
        // Reads a single digit, so only the first ten children can be named, and the child must
        // exist.
        return children[path[slash + 1] - '0'];
    }
    static void Touch(const Ref<engine::Sceneling>& element) {
        ASSERT_TRUE(element);
        StepFrames(); // lays the screen out again after a screenshot
        // A touch needs both phases at the same spot, with frames between them so that the game
        // sees the finger go down before it lifts. The point is computed anew for each phase, in
        // case the element moved.
        for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
            engine::Input::SimulateTouch(1, phase, ScreenPointOf(element));
            StepFrames(2);
        }
        StepSeconds(0.7f);
    }
};

TEST_F(ShopsByTouch, EveryCounterSellsAndLetsGo) {
    for (const Counter& counter : Counters) {
        SCOPED_TRACE(counter.name);
        for (const float distance : {8.f, counter.distance}) StandBefore(counter.find()->Sceneling(), distance);
        Screenshot(std::string("touch.door.") + counter.name, 960, 540);
        const auto offered =
            ServiceLocator::Get<SharedGui>()->interactiveMenuControl.GetSnippet<InteractiveMenuControl>();
        // The walk-in shops have a touch button of their own. The other zones are entered by the
        // first button of the menu they offer, which is looked at only for them.
        Touch(counter.find().Is<Shop>() ? Element("shopTouch") : offered->Buttons()[0]->Sceneling());
        StepSeconds(0.6f);
        ASSERT_TRUE(IsShown(counter.screen));
        Touch(Element(counter.next));
        const int before = Money();
        Touch(Element(counter.buy));
        Screenshot(std::string("touch.") + counter.name, 960, 540);
        EXPECT_NE(Money(), before);
        // Same rule as with the gamepad: go back only if the sale left the screen open.
        if (IsShown(counter.screen)) Touch(Element("back"));
        ASSERT_TRUE(IsShown(PanelType::Game));
    }
}

TEST_F(ShopsByTouch, TheMoneyCardOpensTheShopAndItsNeighbourTheBoosters) {
    Touch(Element("boosterButton"));
    ASSERT_TRUE(IsShown(PanelType::ShopView));
    const auto shop = engine::Scenes::Find<ShopManager>();
    // The booster button has to open the shop at its own category, not at the usual one.
    EXPECT_EQ(shop->SelectedCategory()->CategorySettingsItem()->ID(), "Category.Boosters");
    Touch(Element("back"));

    Touch(Element("shopButton"));
    ASSERT_TRUE(IsShown(PanelType::ShopView));
    // Picks category and tab explicitly, since the visit before left the shop at the boosters.
    Touch(Element("categoriesList/0"));
    Touch(Element("tabsList/1"));
    const int before = Money();
    Touch(Element("acrossList/1")->FindDeep("ButtonPrice"));
    Screenshot("touch.shop", 960, 540);
    EXPECT_LT(Money(), before);
    Touch(Element("back"));
    EXPECT_TRUE(IsShown(PanelType::Game));
}

using ShowroomInMenu = Journey;

TEST_F(ShowroomInMenu, SellsWithoutDeliveringAndLeadsBack) {
    const auto views = ServiceLocator::Get<ViewsManager>();
    // Failures are counted for the whole run, so the test compares with the count at its start.
    const int failures = engine::Log::Failures();
    SaveEntities& saves = *engine::Scenes::Find<SceneBase>()->Saves();
    saves.tutorialSaveEntity.Data().SetState(TutorialStateType::Done); // it would lock every vehicle
    Screenshot("menu", 960, 540);
    engine::Scenes::Find<EnterVehicleShopButton>()->Click();
    StepSeconds(1.5f);
    ASSERT_TRUE(views->CompareActiveViewType(PanelType::VehicleShopView));
    const auto showroom = engine::Scenes::Find<VehicleShopManager>();
    Press(KeyCode::Enter);
    StepSeconds(0.3f);
    // The first attempt is made before the score is raised, and must not hand over the vehicle.
    EXPECT_FALSE(showroom->IsOwned());
    saves.playerSave.Score.SetValue(1'000'000);
    // The first press buys. The second meets a vehicle already owned, and must neither leave the
    // showroom nor take the vehicle away.
    for (int press = 0; press < 2; ++press) {
        Press(KeyCode::Enter);
        StepSeconds(0.6f);
        ASSERT_TRUE(views->CompareActiveViewType(PanelType::VehicleShopView));
        EXPECT_TRUE(showroom->IsOwned());
    }
    Screenshot("menu.showroom", 960, 540);
    Press(KeyCode::Escape);
    StepSeconds(1);
    Screenshot("menu.back", 960, 540);
    EXPECT_TRUE(views->CompareActiveViewType(PanelType::MainMenu));
    // The reference turns empty once its object is destroyed, which shows that the showroom was
    // really closed and not just covered by the menu.
    EXPECT_FALSE(showroom);
    // A time scale left changed by the showroom would slow or stop the menu.
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(engine::Log::Failures(), failures);
}

}
