/*
 * Walks the hero up to shops in the city and checks what he pays, owns and has delivered there.
 * CityShops::Visit makes the approach: it stands him before the place, expects a sign of what the
 * key does and presses E. The tests then work the counter, showroom or list through its keys and
 * read the result from its manager. The harbour and airfield tests go on to the phone's shop,
 * which has to respect the ships and aircraft already standing in the world.
 */
#include "activities/money/garage/VehicleShopManager.h"
#include "activities/shop/ControlZoneProvider.h"
#include "activities/shop/GunSliderControl.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagers.h"
#include "activities/shop/previews/ShopModel.h"
#include "activities/shop/world/Shop.h"
#include "activities/shop/world/WeaponShopItems.h"
#include "engine/physics/Physics.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "support/Shopping.h"
#include "world/gui/InteractiveMenuItemControl.h"
#include "world/interaction/InteractiveShoppingZone.h"
#include "world/interaction/WorldInteractions.h"
#include "world/population/vehicles/AirplaneSpawner.h"
#include "world/population/vehicles/ShipSpawner.h"
#include "world/vehicles/boats/ShipController.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode;

class CityShops : public Shopping {
protected:
    CityShops() : Shopping("SceneSettings.City") {}
    // Finds the place by its component; one must exist in the scene, as the result is used
    // unchecked.
    template <class T>
    void Visit(const std::string& name, float distance) {
        Visit(engine::Scenes::Find<T>()->Sceneling(), name, distance);
    }
    // Stops first 8 away for a picture from the street and then at the given distance, which must
    // be near enough for the place to react to E. The second that follows gives the view time to
    // open; whether it did is for the caller to check.
    void Visit(const engine::Ref<engine::Sceneling>& place, const std::string& name, float distance) {
        StandBefore(place, 8);
        Screenshot(name + ".street", 960, 540);
        StandBefore(place, distance);
        Screenshot(name + ".door", 960, 540);
        // Either kind of sign will do. A missing one is reported, but the visit goes on, so the
        // test also shows whether the key works without it.
        EXPECT_TRUE(engine::Scenes::FindByName("shopPlate") || engine::Scenes::Find<InteractiveMenuItemControl>())
            << "nothing says what the key does";
        Tap(KeyCode::E);
        StepSeconds(1);
        Screenshot(name + ".open", 960, 540);
    }
};

TEST_F(CityShops, TheGunCounterSellsTheFocusedGun) {
    Visit<WeaponShop>("guns", 2.2f);
    ASSERT_TRUE(IsShown(PanelType::GunShop));
    const auto shop = engine::Scenes::Find<WeaponShop>()->Sceneling();
    EXPECT_FALSE(shop->FindDeep("outlines")->IsActive()) << "they stand in for the guns";
    engine::List<engine::Ref<ShopWeaponSpawnPoint>> places;
    shop->FindAllInChildren(places);
    for (const auto& place : places) {
        // The bounds are empty both where no gun stands and where a gun has nothing visible, so
        // one assertion covers both.
        const auto bounds = place->Weapon() ? ShopModel::VisibleBounds(*place->Weapon()) : std::nullopt;
        ASSERT_TRUE(bounds) << place->WeaponID();
        // Width and height are added, so a long thin gun passes: 0.28 by 0.05 gives 0.33.
        EXPECT_GT(bounds->Size().x + bounds->Size().y, 0.3f) << place->WeaponID() << " is hardly seen";
    }
    const auto rack = ServiceLocator::Get<ControlZoneProvider>()->GetGunSlider();
    const auto first = rack->FocusedItem();
    EXPECT_EQ(first.As<GunShopItem>()->ItemID(), "Weapon.Browning") << "newcomers are sent for it";
    // The dot product measures only how far the camera stands out in front of the shop; a shift
    // along the counter does not count.
    EXPECT_LT(Dot(rack->GetTargetCameraPosition() - shop->Position(), shop->Forward()), 1.9f)
        << "a car at the counter hides the guns";
    // A step left and a step right have to end on the very same item.
    Tap(KeyCode::Left);
    Screenshot("guns.last", 960, 540);
    Tap(KeyCode::Right);
    EXPECT_EQ(rack->FocusedItem(), first);
    Tap(KeyCode::Right, 3);
    const auto gun = rack->FocusedItem();
    // Worked out before the purchase, for the gun now in focus. Both presses follow without a
    // pause and may cost this price once.
    const int left = Money() - gun->Price();
    for (int press = 0; press < 2; ++press) Press(KeyCode::Enter); // the second one buys no rounds for it
    Screenshot("guns.bought", 960, 540);
    EXPECT_TRUE(gun->IsBought());
    EXPECT_EQ(Money(), left);
    Tap(KeyCode::Escape);
    EXPECT_TRUE(IsShown(PanelType::Game)) << "he may leave at once";

    Tap(KeyCode::K); // the key of the counter turns a page there
    ASSERT_FALSE(IsShown(PanelType::Game));
    Tap(KeyCode::E);
    EXPECT_FALSE(IsShown(PanelType::GunShop));
}

TEST_F(CityShops, TheGunCounterSellsNoAmmunitionForAGunThatNeedsNone) {
    // The place in the shop that holds this gun; the focused item is recognised further down by
    // having it as its parent.
    const auto beam = engine::Scenes::Find<WeaponShop>()->Sceneling()->FindDeep("Fuser");
    // A different zone of the shop from the one in front of the counter, entered by standing right
    // in it.
    StandBefore(engine::Scenes::FindByName("RiflesZone"), 0);
    Tap(KeyCode::E);
    ASSERT_TRUE(IsShown(PanelType::GunShop));
    const auto rack = ServiceLocator::Get<ControlZoneProvider>()->GetGunSlider();
    const auto isBeam = [&] { return rack->FocusedItem()->Sceneling()->Parent() == beam; };
    // Moves the rack directly instead of by key, and gives up after 20 steps so that a missing gun
    // fails the assertion.
    for (int step = 0; step < 20 && !isBeam(); ++step) rack->MoveRight();
    ASSERT_TRUE(isBeam());
    Tap(KeyCode::Enter);
    // Noted after the first Enter, which buys the gun; the second could only be for rounds and
    // must leave the money alone.
    const int left = Money();
    EXPECT_TRUE(rack->FocusedItem()->IsBought());
    Screenshot("guns.beam", 960, 540);
    Tap(KeyCode::Enter);
    EXPECT_EQ(Money(), left);
}

TEST_F(CityShops, NobodyStandsInTheWayAlongTheGunCounter) {
    const auto shop = engine::Scenes::Find<WeaponShop>()->Sceneling();
    // Both directions start from the same spot, so each end of the counter is tried.
    for (const KeyCode key : {KeyCode::A, KeyCode::D}) {
        StandBefore(shop, 2.2f);
        const engine::Vector3 start = hero->Sceneling()->Position();
        Hold(key);
        StepSeconds(2);
        // The key is released before the check, or it would still be held when the other direction
        // begins.
        Hold(key, false);
        // More than 6 in two seconds means an average speed above 3, which a hero who gets stuck
        // on the way does not reach.
        EXPECT_GT(Distance(hero->Sceneling()->Position(), start), 6) << "caught beside the counter's end";
    }
}

TEST_F(CityShops, TheSkateCounterDeliversABoard) {
    // A star for buying boards would pay more than the board costs.
    ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, hero, "skate_skins", 3);
    Visit<SkateShop>("skates", 2.2f);
    ASSERT_TRUE(IsShown(PanelType::SkateShop));
    // The skate shop uses the same kind of slider as the guns, so it is searched for within this
    // shop and not in the whole scene.
    const auto rack = engine::Scenes::Find<SkateShop>()->Sceneling()->FindInChildren<GunSliderControl>();
    const auto first = rack->FocusedItem();
    Tap(KeyCode::D);
    EXPECT_NE(rack->FocusedItem(), first);
    // The price is read after D has moved the focus, since it belongs to the board that will be
    // bought.
    const int left = Money() - rack->FocusedItem()->Price();
    for (int press = 0; press < 2; ++press) Press(KeyCode::Enter);
    StepSeconds(1);
    Screenshot("skates.bought", 960, 540);
    EXPECT_EQ(Money(), left) << "one board";
    EXPECT_TRUE(IsVehicleNear());
}

TEST_F(CityShops, TheShowroomSellsAndDeliversACar) {
    Visit(engine::Scenes::FindByName("vehicleShop"), "showroom", 1);
    const auto showroom = engine::Scenes::Find<VehicleShopManager>();
    ASSERT_TRUE(showroom);
    Tap(KeyCode::Down);
    const int left = Money() - showroom->GetPriceOfSelected();
    Tap(KeyCode::Enter);
    Screenshot("showroom.bought", 960, 540);
    EXPECT_TRUE(showroom->IsOwned());
    EXPECT_EQ(Money(), left);
    // The first Enter bought the car, this one orders its delivery, which closes the showroom.
    Tap(KeyCode::Enter);
    ASSERT_TRUE(StepUntil([] { return IsShown(PanelType::Game); }));
    StepSeconds(1);
    Screenshot("showroom.delivered", 960, 540);
    // The reference turns false once the showroom is gone, so this checks that delivery has
    // removed it.
    EXPECT_FALSE(showroom);
    engine::List<engine::Ref<VehicleComponents>> vehicles;
    engine::Scenes::FindAll(vehicles);
    EXPECT_TRUE(std::ranges::any_of(vehicles, [&](const auto& vehicle) {
        const engine::Vector3 way = vehicle->Sceneling()->Position() - hero->Sceneling()->Position();
        // The car must be less than 12 away and within about 26 degrees of where he looks, as the
        // cosine of that angle is 0.9.
        return way.Length() < 12 && Dot(way.Unit(), hero->Sceneling()->Forward()) > 0.9f;
    })) << "he sees what he has bought";
    // The delivery costs 150 on top of the price: from 10000 with a car at 4000, 6000 is left
    // after buying and 5850 after delivery.
    EXPECT_EQ(Money(), left - 150);

    hero->Health()->Kill({}, DamageTypes::None, 0);
    Tap(KeyCode::J);
    StepSeconds(1);
    Tap(KeyCode::Down);
    // Down has to land on the car bought above. Otherwise Enter would be a purchase, and the
    // unchanged money would say nothing about delivery.
    ASSERT_TRUE(engine::Scenes::Find<VehicleShopManager>()->IsOwned());
    Tap(KeyCode::Enter);
    EXPECT_EQ(Money(), left - 150) << "delivered to a dead man";
}

TEST_F(CityShops, TheShowroomTakesOnlyCoinsForAPremiumCar) {
    Visit(engine::Scenes::FindByName("vehicleShop"), "showroom", 1);
    const auto showroom = engine::Scenes::Find<VehicleShopManager>();
    const auto isPremium = [&] { return showroom->GetCurrencyTypeOfSelected() == CurrencyType::Jx_Coin; };
    // Goes through the groups with S and through the cars of each with Down. The first car of a
    // group is already selected, so only the others need a press; the list is read again for each
    // group.
    for (int tab = 0; tab < showroom->Groups().Count() && !isPremium(); ++tab) {
        if (tab > 0) Tap(KeyCode::S);
        for (int row = 1; row < showroom->CategoryVehicles().Count() && !isPremium(); ++row) Tap(KeyCode::Down);
    }
    ASSERT_TRUE(isPremium());
    PlayerSaveEntity& save = director->Saves()->playerSave;
    const int money = Money();
    // Tried without the coins first: the car must stay unsold.
    Tap(KeyCode::Enter);
    Screenshot("showroom.premium", 960, 540);
    EXPECT_FALSE(showroom->IsOwned());
    // Adds exactly the price, so that after the purchase not a single coin may be left.
    CurrencyManager::Add(save, showroom->GetPriceOfSelected(), CurrencyType::Jx_Coin);
    Tap(KeyCode::Enter);
    EXPECT_TRUE(showroom->IsOwned());
    EXPECT_FALSE(CurrencyManager::HasEnoughCurrency(save, 1, CurrencyType::Jx_Coin));
    // Covers both attempts: ordinary money neither stands in for the missing coins nor is taken
    // along with them.
    EXPECT_EQ(Money(), money);
}

TEST_F(CityShops, InTheShallowsAKeyOpensTheBoatsThatAreOfferedThere) {
    hero->Sceneling()->SetPosition({306, 17, 92});
    Hold(KeyCode::W); // they are offered to who wades
    // The result is kept so that W can be released before the assertion, which may leave the test
    // at once.
    const bool isOffered = StepUntil([] { return bool(engine::Scenes::FindByName("shipShopPlate")); }, 5);
    Hold(KeyCode::W, false);
    ASSERT_TRUE(isOffered);
    Tap(KeyCode::Y);
    ASSERT_TRUE(IsShown(PanelType::CityShop));
    EXPECT_EQ(engine::Scenes::Find<CityShopManager>()->SelectedCategory()->CategorySettingsItem()->ID(),
              "Category.Ships");
}

TEST_F(CityShops, TheHarbourLaunchesABoughtShipAndThePhoneBringsItAgain) {
    Visit<WaterShopTrigger>("ships", 1);
    ASSERT_TRUE(IsShown(PanelType::CityShop));
    const std::string id =
        engine::Scenes::Find<CityShopManager>()->SelectedTab()->SelectedRow()->VendorItem()->Product()->ID();
    // Stops early if the view closes, so that no Enter goes to the game instead of the shop.
    for (int press = 0; press < 2 && IsShown(PanelType::CityShop); ++press) Tap(KeyCode::Enter); // buy, deliver
    const auto spawner = director->GetManager<ShipSpawner>();
    ASSERT_TRUE(StepUntil([&] { return spawner->IsSpawned(id); }, 3));
    const engine::Vector3 ship = spawner->GetShip(id)->Sceneling()->Position();
    // Looks down from 30 above the ship to 1.5 above it. Anything solid on that line would be a
    // roof over the ship; triggers are only zones and are left out.
    EXPECT_FALSE(engine::Physics::CastLine(ship + engine::Vector3::Up * 30, ship + engine::Vector3::Up * 1.5f,
                                           {.hitsTriggers = false}))
        << "under the quay at " << ship.x << " " << ship.z;
    Screenshot("ships.bought", 960, 540);

    Tap(KeyCode::B);
    ASSERT_TRUE(IsShown(PanelType::ShopView));
    const auto phone = engine::Scenes::Find<ShopManager>();
    const auto category = [&] { return phone->SelectedCategory()->CategorySettingsItem()->ID(); };
    for (int step = 0; step < 15 && category() != "Category.Ships"; ++step) Tap(KeyCode::S);
    // The phone has to select the same ship by itself, or the Enter below would buy or bring
    // another one.
    ASSERT_EQ(phone->SelectedTab()->SelectedRow()->VendorItem()->Product()->ID(), id);
    // Kept to compare the object itself: a second ship of the same kind would have the same id.
    const auto bought = spawner->GetShip(id)->Vehicle;
    Tap(KeyCode::Enter);
    ASSERT_TRUE(StepUntil([&] { return bool(hero->GetVehicle()); }, 3));
    EXPECT_EQ(hero->GetVehicle(), bought) << "a second one";
    Tap(KeyCode::F);
    StepSeconds(2);
    bought->FindComponent<Health>()->Kill({}, DamageTypes::Shot, 0);
    StepSeconds(1);
    // The spawner has to forget a destroyed ship, or the next order would find it still there.
    EXPECT_FALSE(spawner->IsSpawned(id)) << "he would be put into a wreck";
}

TEST_F(CityShops, TheAirfieldSellsAircraft) {
    Visit<AirplaneShoppingZone>("aircraft", 1);
    ASSERT_TRUE(IsShown(PanelType::CityShop));
    const int before = Money();
    Tap(KeyCode::Enter);
    StepSeconds(1);
    Screenshot("aircraft.bought", 960, 540);
    const int left = Money();
    // The exact price does not matter here, only that something was paid; the deliveries below are
    // checked to the unit.
    EXPECT_LT(left, before);
    Tap(KeyCode::Enter);
    StepSeconds(1);
    EXPECT_EQ(Money(), left) << "its first delivery is free";
    Tap(KeyCode::Enter);
    StepSeconds(1);
    // With 5000 left after the purchase, the first delivery keeps it at 5000 and the second brings
    // it to 4800.
    EXPECT_EQ(Money(), left - 200) << "it is fetched again";

    Tap(KeyCode::Right);
    Tap(KeyCode::Enter, 2); // another one, on the last free stand
    const auto spawner = director->GetManager<AirplaneSpawner>();
    // Proves that the stands are full, without which neither of the two cases below would be
    // tested.
    ASSERT_FALSE(spawner->CanSpawn("Vehicle.Jet", true));
    Screenshot("aircraft.two", 960, 540);
    const int all = Money();
    // Back to the first aircraft. Fetching it needs no free stand, so it works and costs the usual
    // 200 even now.
    Tap(KeyCode::Left);
    Tap(KeyCode::Enter);
    EXPECT_EQ(Money(), all - 200) << "it has a stand of its own";
    Tap(KeyCode::Escape);
    Tap(KeyCode::B);
    ASSERT_TRUE(IsShown(PanelType::ShopView));
    const auto phone = engine::Scenes::Find<ShopManager>();
    const auto isAirplane = [&] {
        return phone->SelectedTab()->SelectedRow()->VendorItem()->Product().Is<AirplaneSettingsItem>();
    };
    // Walks the phone's categories until the selected row is an aircraft, with a limit in case
    // there is none.
    for (int step = 0; step < 15 && !isAirplane(); ++step) Tap(KeyCode::S);
    ASSERT_TRUE(isAirplane());
    Tap(KeyCode::Enter);
    Screenshot("aircraft.refused", 960, 540);
    EXPECT_TRUE(IsShown(PanelType::ShopView));
    // The 200 is the fetch made at the airfield; the refused order on the phone must not add a
    // second charge.
    EXPECT_EQ(Money(), all - 200) << "none comes while both stands are taken";
}

}
