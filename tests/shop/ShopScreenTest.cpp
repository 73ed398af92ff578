/*
 * Drives the phone's shop with key presses and checks what the player pays, owns and keeps.
 * ShopScreen::Open brings up the view and stores its manager in shop, which Category, Row and
 * PriceOfRow read, so none of them may be called before it. A typical test notes the money,
 * presses Enter and compares the balance; some restart the game to see what was saved.
 * ShopInTutorial and ShopInCity use the same fixture in the city scene, while the ShopInMenu tests
 * open the view from the main menu by a message and look for logged failures.
 */
#include "activities/casino/LuckyGameWheelControl.h"
#include "activities/shop/OwnedItemsManager.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagers.h"
#include "engine/assets/KeptAssets.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Services.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/HUDTexts.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/Devices.h"
#include "support/Journey.h"
#include "support/Shopping.h"
#include "world/characters/PlayerAgent.h"
#include "world/interaction/ILockpicker.h"
#include "world/player/progression/SkillsManager.h"

#include <set>

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref;

// Inherits the constructors of Shopping, so a derived fixture can name another scene. The helpers
// ask the shop anew on each call, so their answers follow the selection: a value needed after a
// key press has to be copied before it.
class ShopScreen : public Shopping {
protected:
    using Shopping::Shopping;

    // Presses B and then walks down the categories with S. The limit of 15 steps turns an unknown
    // id into a failed assertion instead of an endless loop. Open may be called again once the
    // shop is closed, since it looks up the manager each time. Its assertions leave only Open, not
    // the test that called it.
    void Open(const std::string& category = "Category.Weapons") {
        Tap(KeyCode::B);
        ASSERT_TRUE(IsShown(PanelType::ShopView));
        shop = engine::Scenes::Find<ShopManager>();
        for (int step = 0; step < 15 && Category() != category; ++step) Tap(KeyCode::S);
        ASSERT_EQ(Category(), category);
        ASSERT_TRUE(Row());
    }
    std::string Category() const { return shop->SelectedCategory()->CategorySettingsItem()->ID(); }
    ShopRow Row() const { return shop->SelectedTab()->SelectedRow(); }
    // The false asks for the price of the item itself; for the rounds of an owned gun the same
    // call takes true. The result is dereferenced unchecked, so the selected row must have a
    // price.
    int PriceOfRow() const {
        return Row()
            ->VendorItem()
            ->GetSellPrice(shop->ShopManagerConfig(), director, false, AttributeType::None)
            ->quantity;
    }
    bool OwnsVehicle(const std::string& id) const {
        return director->GetManager<OwnedItemsManager>()->VehicleItemsManager.ContainsSharedVehicleID(id);
    }

    Ref<ShopManager> shop;
};

TEST_F(ShopScreen, EveryTabShowsGoodsThatHaveAPrice) {
    Open();
    // The category is judged before S moves on, so the first one is covered too, and the last
    // press comes after all have been seen.
    for (size_t category = 0; category < shop->CategoryControls().size(); ++category, Tap(KeyCode::S))
        for (const auto& tab : shop->SelectedCategory()->Children()) {
            // A tab may be hidden, as the favourites are while there are none, and then cannot be
            // chosen by the player either.
            if (!tab->Sceneling()->IsActive()) continue;
            tab->FireOnButtonClick();
            StepSeconds(0.3f);
            const std::string name = Category() + "." + tab->ShopSubCategorySettingsItem()->ID();
            Screenshot(name, 960, 540);
            // Goods in these two categories are not checked for a price; they only get their
            // screenshot.
            if (Category() == "Category.Achievements" || Category() == "Category.Money") continue;
            EXPECT_FALSE(tab->Children().IsEmpty()) << name;
            for (const ShopRow& row : tab->Children()) {
                const auto price =
                    row->VendorItem()->GetSellPrice(shop->ShopManagerConfig(), director, false, AttributeType::None);
                // A row that is not available may lack a price. For an available one a null price
                // fails the check instead of crashing it, and so does a price of 0.
                EXPECT_TRUE(!row->IsAvailableItem || (price && price->quantity > 0))
                    << row->VendorItem()->Product()->ID();
            }
        }
    Tap(KeyCode::Escape);
    EXPECT_TRUE(IsShown(PanelType::Game));
}

TEST_F(ShopScreen, KeysScrollTheChosenTabAndItemIntoView) {
    Open();
    // An element counts as seen when its centre lies within the scroll view around it, so one that
    // is cut off by less than half still passes.
    const auto isSeen = [](const Ref<engine::Sceneling>& element) {
        const auto list = engine::RectTransform::Of(element->FindInParents<engine::ScrollView>()->Sceneling());
        return list->WorldRect().Contains(engine::RectTransform::Of(element)->WorldRect().Center());
    };
    // Each item is checked before the key is pressed: item 0 is the one selected on opening, item
    // 6 is reached after six presses, and the seventh press is not judged.
    for (int item = 0; item < 7; ++item, Tap(KeyCode::Right))
        EXPECT_TRUE(isSeen(Row().Cast<engine::Component>()->Sceneling())) << item;
    for (int tab = 0; tab < 7; ++tab, Tap(KeyCode::E)) EXPECT_TRUE(isSeen(shop->SelectedTab()->Sceneling())) << tab;
}

TEST_F(ShopScreen, AGunCostsItsPriceOnceThenAmmunitionIsSoldAndBothAreSaved) {
    Open();
    Tap(KeyCode::Right);
    const auto type = Row()->VendorItem()->Product().As<WeaponSettingsItem>()->m_GunType;
    // Makes the gun unowned whatever the save began with; the row has to be refreshed to take
    // notice of a change made behind its back.
    Save().GetGunSave(type)->Buyed.SetValue(false);
    Row()->Refresh();
    const int price = PriceOfRow();
    // One short of the price is the closest case that must still be refused.
    SetMoney(price - 1);
    Tap(KeyCode::Enter);
    EXPECT_EQ(Money(), price - 1);
    EXPECT_FALSE(Save().GetGunSave(type)->Buyed.Value());
    Screenshot("refused", 960, 540);
    // A refusal may bring up another view over the shop, which has to be closed before buying can
    // go on.
    if (!IsShown(PanelType::ShopView)) Tap(KeyCode::Escape);
    ASSERT_TRUE(IsShown(PanelType::ShopView));

    // Twice the price leaves exactly one price after the gun. With a price of 500 the money goes
    // from 1000 to 500, and the rounds must then cost more than 0 and less than 500.
    SetMoney(price * 2);
    Tap(KeyCode::Enter);
    Screenshot("bought", 960, 540);
    EXPECT_EQ(Money(), price) << "one press buys";
    // Read after the gun is bought, so that rounds which come with it are not taken for those sold
    // by the next press.
    const int rounds = Save().GetGunSave(type)->AmmoReserve.Value();
    Tap(KeyCode::Enter);
    const int left = Money();
    EXPECT_GT(left, 0);
    EXPECT_LT(left, price);

    // From here on the values come from the save that was loaded again, not from the objects the
    // purchase changed.
    Restart();
    EXPECT_EQ(Money(), left);
    EXPECT_TRUE(Save().GetGunSave(type)->Buyed.Value());
    EXPECT_GT(Save().GetGunSave(type)->AmmoReserve.Value(), rounds);
}

TEST_F(ShopScreen, NoAmmunitionIsSoldForAGunThatNeedsNone) {
    // Owned from the start, so Enter can only be a request for ammunition and not a purchase of
    // the gun.
    Save().GetGunSave(GunType::Fuser)->Buyed.SetValue(true);
    Open();
    const auto isFuser = [&] { return Row()->VendorItem()->Product()->ID() == "Weapon.Fuser"; };
    // Searches row by row with Right and tab by tab with E. The first row of a tab is already
    // selected, hence the count from 1: a tab of five rows takes four presses. Both loops stop as
    // soon as the gun is selected.
    for (int tab = 0; tab < 8 && !isFuser(); ++tab) {
        if (tab > 0) Tap(KeyCode::E);
        for (int row = 1; row < shop->SelectedTab()->Children().Count() && !isFuser(); ++row) Tap(KeyCode::Right);
    }
    ASSERT_TRUE(isFuser());
    Screenshot("fuser", 960, 540);
    const int before = Money();
    Tap(KeyCode::Enter);
    EXPECT_EQ(Money(), before);
}

TEST_F(ShopScreen, EachOfSeveralQuickPressesBuysAmmunition) {
    Open();
    Tap(KeyCode::Right);
    // With the gun owned, each press is a request for rounds, which may be repeated quickly,
    // unlike the purchase of a gun.
    Save().GetGunSave(Row()->VendorItem()->Product().As<WeaponSettingsItem>()->m_GunType)->Buyed.SetValue(true);
    Row()->Refresh();
    const int price =
        Row()->VendorItem()->GetSellPrice(shop->ShopManagerConfig(), director, true, AttributeType::None)->quantity;
    const auto button = Row().Cast<engine::Component>()->Sceneling()->FindDeep("ButtonPrice");
    // The keyboard goes first, then the mouse on the price button of the same row; the balance is
    // read anew for each, so one cannot hide a loss of the other.
    for (const bool isMouse : {false, true}) {
        const int before = Money();
        for (int press = 0; press < 4; ++press) {
            isMouse ? Activate(button) : Press(KeyCode::Enter);
            StepSeconds(0.1f);
        }
        // Four presses a tenth of a second apart all count: at 50 for the rounds, 1000 must become
        // 800.
        EXPECT_EQ(Money(), before - 4 * price) << (isMouse ? "mouse" : "keyboard");
        StepSeconds(0.3f);
        const engine::Rect tab = engine::RectTransform::Of(shop->SelectedTab()->Sceneling())->WorldRect();
        for (const auto& notice : engine::Scenes::Find<HUDText>()->Sceneling()->Children())
            if (notice->IsActive())
                EXPECT_GE(engine::RectTransform::Of(notice)->WorldRect().y, tab.y + tab.height) << "over the tabs";
    }
}

TEST_F(ShopScreen, TheSecondOfTwoQuickPressesPaysNothing) {
    for (const char* category : {"Category.Weapons", "Category.Boosters", "Category.Loots"}) {
        SCOPED_TRACE(category);
        Open(category);
        // The cast gives null for boosters and loot, so only a gun has its ownership reset.
        if (const auto gun = Row()->VendorItem()->Product().As<WeaponSettingsItem>()) {
            Save().GetGunSave(gun->m_GunType)->Buyed.SetValue(false); // or it would be one for its rounds
            Row()->Refresh();
        }
        const int left = Money() - PriceOfRow();
        // No time is stepped between the two presses, and the balance may fall by one price only:
        // 1000 with a price of 300 must end at 700, not 400.
        for (int press = 0; press < 2; ++press) Press(KeyCode::Enter);
        EXPECT_EQ(Money(), left);
        Press(KeyCode::Escape);
        EXPECT_TRUE(IsShown(PanelType::Game)) << "which is not held up";
        StepSeconds(0.6f);
    }
}

class ShopInTutorial : public ShopScreen {
protected:
    // The tutorial state is set before the test body runs, so the shop is opened with it already
    // in force.
    ShopInTutorial() : ShopScreen("SceneSettings.City") {
        director->Saves()->tutorialSaveEntity.Data().SetState(TutorialStateType::Ready);
    }
};

TEST_F(ShopInTutorial, RestocksAnOwnedGunButSellsNoNewOne) {
    Open();
    // Collects which kinds of gun were met. Without both an owned and a new one among the four
    // rows, half of the rule would go untested and the loop would still pass.
    std::set<bool> met;
    for (int row = 0; row < 4; ++row, Tap(KeyCode::Right)) {
        const auto gun = Row()->VendorItem()->Product().As<WeaponSettingsItem>();
        // Ownership is read before Enter, as a wrongly sold gun would otherwise count as owned and
        // excuse the charge.
        const bool isOwned = Save().GetGunSave(gun->m_GunType)->Buyed.Value();
        const int before = Money();
        Tap(KeyCode::Enter);
        EXPECT_EQ(Money() < before, isOwned) << gun->ID();
        met.insert(isOwned);
    }
    EXPECT_EQ(met.size(), 2u);
}

TEST_F(ShopScreen, ABoughtCarIsDeliveredForAThousandAndStaysOwned) {
    // One point pays for the skill. If its discount reached cars as well, the delivery below would
    // cost less than the 1000 expected.
    Save().SkillPoints.SetValue(1);
    ASSERT_TRUE(hero->SkillsManager()->TryUpgrade("Skill.Pilot")); // cheapens aircraft only
    Open("Category.Vehicles");
    const std::string id = Row()->VendorItem()->Product()->ID();
    const int left = Money() - PriceOfRow();
    for (int press = 0; press < 2; ++press) { // the second comes too soon to mean the delivery
        Press(KeyCode::Enter);
        StepSeconds(0.2f);
    }
    EXPECT_EQ(Money(), left);
    ASSERT_TRUE(IsShown(PanelType::ShopView));
    // The row now offers delivery, although the second press has not yet asked for it.
    EXPECT_EQ(Row()->Action(), ActionState::Spawn);
    // After this pause the next Enter counts as an order for delivery and no longer as a repeat of
    // the purchase.
    StepSeconds(0.5f);
    Tap(KeyCode::R);
    Screenshot("owned", 960, 540);
    Tap(KeyCode::Enter);
    ASSERT_TRUE(IsShown(PanelType::Game));
    StepSeconds(1);
    Screenshot("delivered", 960, 540);
    EXPECT_TRUE(IsVehicleNear());
    EXPECT_EQ(Money(), left - 1000);

    Restart();
    EXPECT_TRUE(OwnsVehicle(id));
}

TEST_F(ShopScreen, WhoeverKneelsAtALockIsNotPutIntoAnAeroplane) {
    // The lockpicking begins before the shop opens and is not ended. Buying still works, as the
    // row's change to Spawn shows; only the delivery is refused, and it must cost nothing.
    hero->FindComponent<ILockpicker>()->StartLockpicking({}, hero->Position(), {}, 0);
    Open("Category.Airplanes");
    Tap(KeyCode::Enter);
    ASSERT_EQ(Row()->Action(), ActionState::Spawn);
    const int left = Money();
    Tap(KeyCode::Enter);
    EXPECT_TRUE(IsShown(PanelType::ShopView));
    EXPECT_FALSE(hero->GetVehicle());
    EXPECT_EQ(Money(), left);
}

TEST_F(ShopScreen, FavouritesHaveATabWhileThereAreAny) {
    for (const char* category : {"Category.Vehicles", "Category.Airplanes", "Category.Ships"}) {
        SCOPED_TRACE(category);
        Open(category);
        // The favourites tab is the first child even while it is hidden, so it can be held here
        // and compared with the selected tab later.
        const auto favourites = shop->SelectedCategory()->Children().First()->Sceneling();
        const std::string id = Row()->VendorItem()->Product()->ID();
        EXPECT_FALSE(favourites->IsActive());
        Tap(KeyCode::Enter);
        // R marks the bought vehicle as a favourite, which makes the tab appear; Q then steps back
        // to it.
        Tap(KeyCode::R);
        EXPECT_TRUE(favourites->IsActive());
        Tap(KeyCode::Q);
        Screenshot(std::string("favourites.") + category, 960, 540);
        EXPECT_EQ(shop->SelectedTab()->Sceneling(), favourites);
        ASSERT_EQ(shop->SelectedTab()->Children().Count(), 1);
        EXPECT_EQ(Row()->VendorItem()->Product()->ID(), id);
        EXPECT_EQ(Row()->Action(), ActionState::Spawn);
        // The second R takes away the only favourite. The tab vanishes while it is selected, so
        // the selection has to move to another one.
        Tap(KeyCode::R);
        EXPECT_FALSE(favourites->IsActive());
        EXPECT_NE(shop->SelectedTab()->Sceneling(), favourites);
        Tap(KeyCode::Escape);
    }
}

using ShopInMenu = Journey;

TEST_F(ShopInMenu, OpensEveryCategoryAndGoesBack) {
    const auto views = ServiceLocator::Get<ViewsManager>();
    // Failures logged earlier are part of this count, so only those that the shop adds make the
    // test fail.
    const int failures = engine::Log::Failures();
    ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, views);
    StepSeconds(0.6f);
    ASSERT_TRUE(views->CompareActiveViewType(PanelType::ShopView));
    for (const auto& category : engine::Scenes::Find<ShopManager>()->CategoryControls()) {
        category->FireOnButtonClick();
        StepFrames(5);
    }
    Screenshot("menu.shop", 960, 540);
    Press(KeyCode::Escape);
    EXPECT_TRUE(views->CompareActiveViewType(PanelType::MainMenu));
    EXPECT_EQ(engine::Log::Failures(), failures);
}

TEST_F(ShopInMenu, PicturesThatArriveAfterItsSceneHasEndedChangeNothing) {
    engine::KeepImmutableAssets(false); // or those that another test has loaded are there at once
    // Drops pictures that are already loaded, so the click below really has to wait for them.
    engine::Assets::FreeUnused();
    const int failures = engine::Log::Failures();
    ServiceLocator::SendMessage(MessageID::InputSignal::PurchaseScreenOpenClicked, ServiceLocator::Get<ViewsManager>());
    StepSeconds(0.6f);
    const auto& categories = engine::Scenes::Find<ShopManager>()->CategoryControls();
    // Find returns a pointer to the entry, or null if there is none, hence the assertion and the
    // double dereference.
    const auto* vehicles = categories.Find(
        [](const auto& category) { return category->CategorySettingsItem()->ID() == "Category.Vehicles"; });
    ASSERT_TRUE(vehicles);
    (*vehicles)->FireOnButtonClick();
    // No frame is stepped since the click, so the pictures are still on their way when the scene
    // ends; the 30 frames after it give them time to arrive.
    engine::Scenes::Find<SceneBase>()->Deinitialize();
    StepFrames(30);
    EXPECT_EQ(engine::Log::Failures(), failures);
}

TEST_F(ShopScreen, RemediesBoostersAndExoskeletonsAreCharged) {
    // An exoskeleton that is already owned would not be sold again, and the charge would fail to
    // appear.
    for (const char* id : {"Exoskeleton.Tentacles", "Exoskeleton.RobotHands"})
        director->GetManager<OwnedItemsManager>()->ExoskeletonItemsManager.RemoveID(id);
    for (const char* category : {"Category.Remedies", "Category.Boosters", "Category.Exoskeletons"}) {
        // Slightly hurt on each pass, since first aid is not sold to a hero in full health.
        hero->Health()->ResetHealth(0.9f);
        Open(category);
        const int left = Money() - PriceOfRow();
        Tap(KeyCode::Enter);
        Screenshot(std::string("bought.") + category, 960, 540);
        EXPECT_EQ(Money(), left) << category;
        // Some purchases close the shop by themselves; Escape is meant only for a shop that is
        // still open.
        if (!IsShown(PanelType::Game)) Tap(KeyCode::Escape);
    }
    SetMoney(0);
    Open("Category.Boosters");
    Tap(KeyCode::Enter);
    // The one entry is the booster bought in the loop above, so Enter without money has added
    // none.
    EXPECT_EQ(Save().BoostersSaveEntityManager.Entity().BoostersSaveData().Boosters().Count(), 1) << "for nothing";
}

TEST_F(ShopScreen, OnlyWhatIsNeededIsPaidFor) {
    // Full health makes first aid useless, while armour can still be bought once.
    hero->Health()->ResetHealth(1);
    Open("Category.Remedies");
    const int money = Money();
    Tap(KeyCode::Enter); // first aid
    EXPECT_EQ(Money(), money) << "nobody is hurt";
    Tap(KeyCode::Right);
    Tap(KeyCode::Enter); // armour
    const int left = Money();
    EXPECT_LT(left, money);
    Tap(KeyCode::Enter);
    EXPECT_EQ(Money(), left) << "it is full";
}

TEST_F(ShopScreen, AnAdvertEarnsMoneyAndTheGiftIsFreeTheFirstTime) {
    engine::Services::Local().advertSeconds = 0.5f;
    Open("Category.Money");
    // Each pair holds the total gain after the first press and after the second. A third press
    // must add nothing, so the advert gives 300, 300, 300 and the gift 300, 600, 600, all counted
    // from the money before the row.
    for (const auto& [row, earned] : {std::pair("advert", std::array{300, 300}), {"gift", std::array{300, 600}}}) {
        SCOPED_TRACE(row);
        const int before = Money();
        for (const int total : {earned[0], earned[1], earned[1]}) {
            Tap(KeyCode::Enter);
            // The loop may stand still while an advert runs; 2 seconds are ample for one of half a
            // second, and a free gift passes at once.
            EXPECT_TRUE(StepUntil([] { return !engine::Services::IsLoopFrozen(); }, 2));
            StepSeconds(0.6f);
            EXPECT_EQ(Money(), before + total);
        }
        Screenshot(std::string("earned.") + row, 960, 540);
        Tap(KeyCode::Right);
    }
}

class ShopInCity : public ShopScreen {
protected:
    ShopInCity() : ShopScreen("SceneSettings.City") {}
};

/// The wheel lies over the shop, and the shop over the screen of the hero who came back: Escape leaves one at a time.
TEST_F(ShopInCity, OpensForTheHeroWhoCameBack) {
    engine::Services::Local().advertSeconds = 0.5f;
    // The wheel is fetched from the objects that outlive a scene, and the same reference tells
    // later whether it is shown or closed.
    const auto wheel = DontDestroyOnLoadManager::GetComponent<LuckyGameWheelControl>();
    hero->Health()->Kill({}, DamageTypes::Shot, 0);
    ASSERT_TRUE(StepUntil([] { return IsShown(PanelType::Respawn); }, 15));
    StepSeconds(1);
    Screenshot("back_on_his_feet", 960, 540);
    Tap(KeyCode::T);
    ASSERT_TRUE(IsShown(PanelType::CityShop));
    for (int i = 0; i < 2; ++i) Tap(KeyCode::Right); // past the money, to the wheel for an advert
    Tap(KeyCode::Enter);
    ASSERT_TRUE(StepUntil([&] { return wheel->IsDisplayed(); }, 2));
    Tap(KeyCode::Escape);
    EXPECT_FALSE(wheel->IsDisplayed());
    EXPECT_TRUE(IsShown(PanelType::CityShop));
    StepSeconds(0.5f);
    Tap(KeyCode::Escape);
    EXPECT_TRUE(IsShown(PanelType::Respawn));
}

}
