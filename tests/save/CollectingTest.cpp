/*
 * Hands collectable things to the collecting services in a small scene, and checks where each one
 * ends up in the player's save and what the player is told. The fixture clears the stored
 * preferences, builds the scene and records the messages for texts and the garage. Collect returns
 * the record for one item. The last test follows the money further, to a text on the screen.
 */
#include "activities/loot/CollectServices.h"
#include "activities/loot/CollectableLootItemSettings.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/core/Describe.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/records/GunType.h"
#include "foundation/records/RewardBaseData.h"
#include "foundation/save/PriceSettings.h"
#include "foundation/save/wallet/CurrencyManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AdsInGameSettings.h"
#include "foundation/settings/catalogues/ConsumableSettings.h"
#include "foundation/settings/catalogues/ExoskeletonSettings.h"
#include "foundation/settings/catalogues/PremiumShopItemSettings.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "util/SmallScene.h"

using namespace App;
using engine::Ref;

namespace {

// Returns a reference to its own member, so a Money must outlive whoever reads the reward.
struct Money final : engine::Object, ICollectableCurrency {
    Money(int money, CurrencyType type) : reward(money, type) {}
    const App::RewardBaseData& RewardBaseData() const override { return reward; }
    App::RewardBaseData reward;
};
struct Card final : engine::Object, ICollectableCreditCard {};
// Has no interface beyond the general one, so no service finds anything to take it by.
struct Stone final : engine::Object, ICollectableItem {};

// As the first base of the fixture it runs before the scene is built, so nothing in the scene can
// load what an earlier test stored.
struct Fresh {
    Fresh() { engine::Preferences::Shared().DeletePrefix(""); }
};

struct Collecting : Fresh, SmallScene {
    Collecting() {
        // Both components are added before the scene runs, and the subscriptions follow, so
        // messages sent while it starts are not recorded.
        owned = Add<OwnedItemsManager>();
        services = Add<CollectServices>();
        Run();
        ServiceLocator::SubscribeMessage(
            MessageID::GUI::ShowText, services.Get(),
            [this](const engine::Payload&, const engine::Payload& text) { said += text.ValueOr<std::string>("?"); });
        ServiceLocator::SubscribeMessage(MessageID::Garage::ReloadStoredVehicles, services.Get(),
                                         [this](const engine::Payload&, const engine::Payload&) { said += "garage"; });
    }
    /// What the player hears.
    template <class T>
    std::string Collect(T& item, bool isSaveEntity = false) {
        // Cleared for each item, so the result never contains texts of the one before. The item is
        // passed by reference and usually lives in the test itself, so it has to stay in place
        // during the call.
        said.clear();
        EXPECT_TRUE(services->Collect(Ref<ICollectableItem>(&item), isSaveEntity, true));
        return said;
    }
    PlayerSaveEntity& Player() { return services->GameplayDirector()->Saves()->playerSave; }

    Ref<OwnedItemsManager> owned;
    Ref<CollectServices> services;
    std::string said;
};

}

TEST_F(Collecting, EachThingGoesWhereItBelongs) {
    // Cash arrives silently while a deposit is announced. Both are 500 but go to different values,
    // so a mix-up would show in the sums below.
    Money cash(500, CurrencyType::GameMoney), deposit(500, CurrencyType::GameDepositMoney);
    EXPECT_EQ(Collect(cash), "");
    EXPECT_EQ(Collect(deposit), "<color=#00FF00>+₡500</color>");
    CurrencyReward coins;
    coins.m_Amount.Initialize(CurrencyType::Jx_Coin, 3);
    Collect(coins);
    EXPECT_TRUE(Player().Score.Value() == 500 && Player().BankDeposit.Value() == 500 &&
                Player().JxcoinsQuantity.Value() == 3);

    AirplaneSettingsItem plane;
    ShipSettingsItem ship;
    VehicleSettingsItem car;
    plane.SetID("plane"), ship.SetID("ship"), car.SetID("car");
    // The plane is collected twice and must be listed once. The car is also taken twice, and the
    // garage reloads only when the item is to be saved as an entity.
    Collect(plane), Collect(plane), Collect(ship);
    EXPECT_EQ(Collect(car), "");
    EXPECT_EQ(Collect(car, true), "garage");
    EXPECT_EQ(Player().BuyedAirplanes.Collection(), (engine::List<std::string>{"plane"}));
    EXPECT_EQ(Player().BuyedShips.Collection(), (engine::List<std::string>{"ship"}));
    EXPECT_EQ(owned->VehicleItemsManager.GetSharedVehicleIDs(), (engine::List<std::string>{"car"}));

    ExoskeletonSettingsItem suit;
    suit.SetID("suit");
    LuckyGameShopSettingsItem wheel;
    wheel.SetID("wheel");
    LootBoxSettingsItem box;
    box.SetID("box");
    ConsumableSettingsItem armor;
    armor.m_ConsumableItemType = ConsumableItemType::Armor;
    Card card;
    // The wheel comes twice here, yet one entry is expected.
    Collect(suit), Collect(wheel), Collect(wheel), Collect(box), Collect(armor), Collect(card);
    EXPECT_TRUE(owned->ExoskeletonItemsManager.ContainsID("suit"));
    EXPECT_EQ(owned->LuckyGameSaveItemsManager.GetDataItems().Count(), 1);
    EXPECT_EQ(owned->CreditCardItemsManager.GetDataItems().Count(), 1);
    EXPECT_EQ(LootSystemManager::GetTotalCount(Player()), 1);
    WeaponSettingsItem gun;
    gun.SetID("gun"), gun.m_GunType = GunType::Pistol;
    // Asked before and after collecting, so the later answer is known to come from the collecting.
    EXPECT_FALSE(owned->Owns(&gun));
    Collect(gun);
    for (const Ref<IVendorProduct> product :
         std::initializer_list<Ref<IVendorProduct>>{&plane, &ship, &car, &suit, &gun})
        EXPECT_TRUE(owned->Owns(product)) << product->ID();
    EXPECT_FALSE(owned->Owns(&box)) << "boxes are counted";
    EXPECT_EQ(Player().Armor.Value(), 1);
    EXPECT_FALSE(Player().IsChanged() || Player().OwnedItemsSaveEntityManager.Entity().IsChanged()); // all is saved

    Stone stone;
    // Calls the service directly, because the fixture's Collect expects every item to be accepted.
    EXPECT_FALSE(services->Collect(Ref<ICollectableItem>(&stone), true, true));
    EXPECT_TRUE(services->GetCollectService<LootBoxCollectService>());
}

TEST_F(Collecting, WeaponsAndTheirAmmunition) {
    // The cases build on each other, since the player stays the same: a new pistol brings 12 in
    // the clip and 60 in reserve, a second one adds 12 + 60 = 72, and a third adds its shop amount
    // of 30 instead, giving 162. Grenades have no reserve, so 12 + 5 = 17 lands in the ammunition
    // itself. A second bat adds nothing.
    const struct {
        GunType type;
        bool isOwned;
        int shopAmmo, ammo, reserve;
        const char* text;
    } cases[] = {{GunType::Pistol, false, 0, 12, 60, ""},
                 {GunType::Pistol, true, 0, 12, 60 + 72, "+72 "},
                 {GunType::Pistol, true, 30, 12, 60 + 72 + 30, "+30 "},
                 {GunType::Grenade, false, 0, 12, 0, "+12 "},
                 {GunType::Grenade, true, 5, 17, 0, "+5 "},
                 {GunType::Bat, false, 0, 12, 60, ""},
                 {GunType::Bat, true, 0, 12, 60, ""}};
    for (const auto& c : cases) {
        WeaponSettingsItem weapon;
        weapon.m_GunType = c.type;
        weapon.m_AmmoSettings.m_ClipSize = 12, weapon.m_AmmoSettings.m_InitialAmmo = 60,
        weapon.m_AmmoSettings.m_ShopAmmo = c.shopAmmo;
        const std::string text = Collect(weapon);
        const auto gun = Player().GetGunSave(c.type);
        EXPECT_TRUE(gun->Buyed.Value() && gun->Ammo.Value() == c.ammo && gun->AmmoReserve.Value() == c.reserve &&
                    !gun->IsChanged())
            << int(c.type) << " " << gun->Ammo.Value() << " " << gun->AmmoReserve.Value();
        // Only the beginning is compared, so for an empty text this checks no more than the colour
        // tag.
        EXPECT_TRUE(text.starts_with(std::string("<color=#00FF00>") + c.text)) << text;
    }
}

TEST_F(Collecting, WhatBusinessesEarn) {
    const CollectableLootItemSettingsFactoryProvider provider;
    InvestmentRewardItem reward;
    reward.m_LootItemID = "Loot.Armor";
    // Armor has no factory here, so the result has to be tested before use; coins have one, and
    // their 70 arrive in full.
    EXPECT_FALSE(provider.FindFactory(reward));
    reward.m_LootItemID = "Loot.Coins";
    reward.m_AmountSettings.m_Amount = 70;
    const auto item = provider.FindFactory(reward)->Create(reward);
    EXPECT_EQ(item->Amount(), 70);
    Collect(*item);
    EXPECT_EQ(Player().Score.Value(), 70);
    CollectableLootItemSettingsCurrency drawn;
    const auto coins = SettingsManager::LootItemsSettings()->Find("Loot.Coins");
    drawn.Initialize(coins, nullptr, AttributeType::None);
    // The amount is drawn, so the test can only hold it to the range, both ends included.
    EXPECT_TRUE(drawn.RewardBaseData().money >= coins->Min() && drawn.RewardBaseData().money <= coins->Max());
}

TEST_F(Collecting, ScreensFollowTheMoney) {
    const auto app = engine::Sceneling::Create("Screens")->AddComponent<MvcApp>();
    // The director is set before the screen is initialized, so that the control can find the
    // player whose money it shows.
    app->SetGameplayDirector(director);
    const auto screen = AddFrom(R"({
        "components": {"CurrencyQuantityTextControl": {"m_CurrencyType": "GameMoney", "m_QuantityText": "#text", "m_Image": "#image"}},
        "children": {"text": {"components": {"RectTransform": {}, "Text": {}}}, "image": {"components": {"RectTransform": {}, "Image": {}}}}})");
    const auto text = screen->FindInChildren<engine::Text>();
    screen->FindComponent<GUIBehaviour>()->Initialize(app);
    EXPECT_EQ(text->GetText(), "0");
    CurrencyManager::Add(Player(), 1500, CurrencyType::GameMoney);
    EXPECT_EQ(text->GetText(), "1,500");
    // A hidden screen keeps its old text while the money changes to 1,501, and catches up when it
    // is shown again.
    screen->SetActive(false);
    CurrencyManager::Add(Player(), 1, CurrencyType::GameMoney);
    EXPECT_EQ(text->GetText(), "1,500");
    screen->SetActive(true);
    EXPECT_EQ(text->GetText(), "1,501");
}
