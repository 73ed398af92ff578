/*
 * Plays what the hero can own: garages that take in and hand out vehicles, a house with rooms and
 * furniture, and a food truck with levels. Most garage tests use garage 0, where Store runs the
 * round of opening the door, parking and closing it, and VehiclesInside tells whether the vehicle
 * still stands there. They then pass hours, restart or withdraw, and check what is left. The order
 * in Store counts: the hero must be before the door to open it, and the vehicle is taken in once
 * the door has closed. Garage 3 belongs to the house and needs its purchase.
 */
#include "activities/money/garage/GarageControlZone.h"
#include "activities/money/garage/GarageDoors.h"
#include "activities/money/garage/GarageManager.h"
#include "activities/money/houses/House.h"
#include "activities/money/houses/HouseManager.h"
#include "activities/money/houses/HouseSaveEntity.h"
#include "activities/shop/OwnedItemsManager.h"
#include "engine/physics/Physics.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/controls/SmallControls.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "money/MoneyGround.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/interaction/WardrobeInteractiveObject.h"
#include "world/jobs/fastfood/FastFoodDelivery.h"
#include "world/jobs/fastfood/FastFoodDeliveryService.h"
#include "world/population/SpawnUtils.h"
#include "world/population/vehicles/VehicleSpawnerBase.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"
#include "world/vehicles/drivers/CarDriver.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

class Property : public MoneyGround {
protected:
    // Searches the scene at each call, so a call after Restart gets the new scene's garage and not
    // one from before. The result of Find is used unchecked: the id must exist.
    static Ref<GarageManager> Garage(int id) {
        engine::List<Ref<GarageManager>> all;
        engine::Scenes::FindAll(all);
        return *all.Find([&](const auto& garage) { return garage->GarageID() == id; });
    }
    static bool DoorReaches(GarageDoorsState state) {
        return StepUntil([&] { return Garage(0)->FindInChildren<GarageDoors>()->State == state; });
    }
    // The offset is added along the world's axes, whichever way the garage faces. The callback is
    // empty, so the second at the end is the only wait for the vehicle to be there.
    void Park(const char* id, Vector3 offset) const {
        const auto car = SettingsManager::VehicleSettings()->GetSettings(id);
        director->GetManager<VehiclesManager>()
            ->GetVehicleSpawner(car->Category())
            ->SpawnVehicle(car->ID(), Garage(0)->Sceneling()->Position() + offset, {}, [](const auto&) {});
        StepSeconds(1);
    }
    static void PressDoorButton() { Act(KeyCode::O, Pad::X, "garageTouch"); }
    /// Opens the door, leaves the vehicle there and closes the door.
    void Store(const char* id, Vector3 offset = {0, 0.3f, 0}) const {
        StandBefore(Garage(0)->Sceneling(), 11);
        PressDoorButton();
        // A garage that has something to hand out asks first whether to deposit or withdraw; an
        // empty one opens its door at once.
        if (Shown() == PanelType::GarageOffer) Click("buttonDeposit");
        ASSERT_TRUE(DoorReaches(GarageDoorsState::Opened));
        Park(id, offset);
        // The vehicle must be the only one near the garage, so one that an earlier step took out
        // has to be gone before Store is called again.
        ASSERT_EQ(VehiclesInside(), 1);
        PressDoorButton();
        ASSERT_TRUE(DoorReaches(GarageDoorsState::Closed));
        EXPECT_EQ(VehiclesInside(), 0);
    }
    // Counts the spawned vehicles less than 8 metres from the garage's position in any direction,
    // height included: a helicopter parked 6.7 metres up on the roof counts as inside too.
    static int VehiclesInside() {
        engine::List<Ref<VehicleComponents>> all;
        engine::Scenes::FindAll(all);
        return int(std::ranges::count_if(all, [](const auto& vehicle) {
            return vehicle->IsSpawned() &&
                   Distance(vehicle->Sceneling()->Position(), Garage(0)->Sceneling()->Position()) < 8;
        }));
    }
};
class PropertyWith : public WithEachDevice, public Property {};
PLAY_WITH(PropertyWith, Touch, Gamepad);

TEST_F(Property, AGarageKeepsACarOverARestartAndHandsItOutOnce) {
    Store("Vehicle.CarB");
    Restart();
    StandBefore(Garage(0)->Sceneling(), 11);
    Press(KeyCode::O);
    ASSERT_EQ(Shown(), PanelType::GarageOffer);
    Look("garageOffer");
    Click("buttonWithdraw");
    Look("garageList");
    Click("buttonSpawn");
    ASSERT_TRUE(DoorReaches(GarageDoorsState::Opened));
    LookAt(Garage(0)->Sceneling()->Position() + Vector3::Up * 2);
    Look("garage");
    EXPECT_EQ(VehiclesInside(), 1);
    EXPECT_TRUE(Garage(0)->IsEmpty());
}

TEST_F(Property, TheKindThatKeysChooseIsInSight) {
    auto& owned = director->GetManager<OwnedItemsManager>()->VehicleItemsManager;
    // Thirteen vehicles of different kinds make the list long enough, as ExpectFocusInSight fails
    // with five rows or fewer. They are owned but not parked here, and the garage offers them all
    // the same.
    for (const char* name : {"CarB", "Van", "Truck", "Horse", "TRex", "Tank", "Helicopter", "Skateboard", "Gyroboard",
                             "RaceKart", "Glider", "Bicycle", "Limousine"})
        owned.AddSharedVehicleID(std::string("Vehicle.") + name);
    StandBefore(Garage(0)->Sceneling(), 11);
    PressDoorButton();
    Click("buttonWithdraw");
    ExpectFocusInSight("categories");
    Look("garageKinds");
}

TEST_F(Property, ACarThatWasChosenBeforeADeliveryByPhoneComesOutOnce) {
    Store("Vehicle.CarB");
    // The first round leaves a choice open when the delivery comes, and the second chooses the
    // same car again. A single vehicle at the end shows that the first choice was not carried out
    // as well.
    for (const bool isDelivery : {true, false}) {
        PressDoorButton();
        Click("buttonWithdraw"); // the only one is chosen at once
        if (isDelivery) HaveSomethingDelivered();
    }
    Click("buttonSpawn");
    ASSERT_TRUE(DoorReaches(GarageDoorsState::Opened));
    EXPECT_EQ(VehiclesInside(), 1);
}

TEST_F(Property, AStolenPreciousVehicleComesOutAgainButIsNotKept) {
    // Each pair names the vehicle that is parked and the one that the garage lists afterwards.
    // They differ for MorphCar, which is kept as Robot.
    const std::pair<const char*, const char*> cases[] = {
        {"Vehicle.Tank", "Vehicle.Tank"},
        {"Vehicle.TRex", "Vehicle.TRex"},
        {"Vehicle.JetWolf", "Vehicle.JetWolf"}, // a form of the next one
        {"Vehicle.MorphCar", "Vehicle.Robot"},
        {"Vehicle.MorphTank", "Vehicle.MorphTank"}};
    for (const auto& [id, kept] : cases) {
        SCOPED_TRACE(id);
        Store(id);
        engine::List<VehicleData> stored;
        Garage(0)->GetGaragedVehicles(stored);
        ASSERT_EQ(stored.Count(), 1);
        EXPECT_EQ(stored[0].Settings->ID(), kept);
        EXPECT_TRUE(stored[0].Stolen && Garage(0)->CanWithdrawVehicle(stored[0]));
        EXPECT_GE(stored[0].Settings->GetPrice(director, ShopType::Default), 100'000);
        // After 6.1 hours the stolen vehicle is gone, which also empties the garage for the next
        // case, where exactly one stored vehicle is expected.
        PassHours(6.1);
        EXPECT_TRUE(Garage(0)->IsEmpty());
    }
}

TEST_F(Property, WhoOwnsTheWolfDoesNotOwnEachCarThatTurnsIntoOne) {
    auto& owned = director->GetManager<OwnedItemsManager>()->VehicleItemsManager;
    // Stores a vehicle and tells whether anything in the garage is marked as stolen, not whether
    // this one is. The answer fits the vehicle only if no stolen one is left from an earlier call.
    const auto isKeptFor6Hours = [&](const char* id) {
        Store(id);
        engine::List<VehicleData> stored;
        Garage(0)->GetGaragedVehicles(stored);
        return bool(stored.Find([](const VehicleData& each) { return each.Stolen; }));
    };
    owned.AddSharedVehicleID("Vehicle.JetWolf");
    EXPECT_FALSE(isKeptFor6Hours("Vehicle.JetWolf"));
    EXPECT_TRUE(isKeptFor6Hours("Vehicle.MorphCar"));
    // Clears out the stolen one, which would otherwise make the next answer true. The wolf is his
    // own and may stay.
    PassHours(6.1);
    owned.AddSharedVehicleID("Vehicle.MorphCar");
    EXPECT_FALSE(isKeptFor6Hours("Vehicle.Robot"));
}

TEST_F(Property, WhateverAHomesGarageHandsOutLeavesItAndStaysHis) {
    const auto home = Saves().playerSave.HouseSaveEntitiesManager->GetOrCreateSaveEntity("House.Villa");
    home->IsOwned.SetValue(true);
    home->Save();
    // Ownership is written to the save first and the scene loaded after it, so the home's garage
    // starts as that of a bought house. The garage is looked up only then, in the new scene.
    Restart();
    const auto garage = Garage(3);
    const Vector3 door = garage->Sceneling()->Position() + garage->Sceneling()->Forward() * 6;
    for (const char* id : {"Vehicle.Truck", "Vehicle.Tank", "Vehicle.TRex", "Vehicle.JetMech", "Vehicle.Robot"}) {
        SCOPED_TRACE(id);
        const auto settings = SettingsManager::VehicleSettings()->GetSettings(id);
        StandBefore(garage->Sceneling(), 9);
        garage->PrepareVehicleWithdraw({settings});
        garage->SpawnVehicles();
        StepSeconds(2.5f);
        const auto vehicle = director->GetManager<VehiclesManager>()->GetAlreadySpawnedGaragedVehicle(settings);
        ASSERT_TRUE(vehicle);
        hero->GetDriver(vehicle)->RunDirectlySitting(vehicle, false);
        StepSeconds(1);
        if (vehicle->type == VehicleType::Transformer) Press(KeyCode::Down), StepSeconds(3); // it drives off as a car
        Look("home." + settings->ID());
        Hold(KeyCode::W);
        // He drives until he is more than 30 metres from a point 6 metres in front of the garage,
        // with 8 seconds to get there. The door is expected to close behind him after that.
        EXPECT_TRUE(StepUntil([&] { return Distance(hero->Position(), door) > 30; }, 8));
        Hold(KeyCode::W, false);
        StepSeconds(3);
        EXPECT_EQ(garage->FindInChildren<GarageDoors>()->State, GarageDoorsState::Closed);
        ASSERT_TRUE(hero->GetVehicle()) << "the garage took it from under him";
        if (vehicle && vehicle->type == VehicleType::Transformer) Press(KeyCode::Left), StepSeconds(3);
        // Asked of the hero after the change of form, as this may be another object than vehicle,
        // which for the same reason is tested again above.
        const auto ridden = hero->GetVehicle();
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 5));
        StandBefore(garage->Sceneling(), 9);
        // A deposit is run while the vehicle stands far off, to show that closing the door does
        // not take it in.
        garage->StartDeposit();
        StepSeconds(3);
        garage->FindInChildren<GarageDoors>()->Close();
        StepSeconds(3);
        ASSERT_TRUE(ridden && ridden->IsSpawned()) << "the garage took it from afar";
        ridden->Despawn();
    }
}

TEST_F(Property, WhoHasJumpedBeforeTheDoorCanStillOpenIt) {
    StandBefore(Garage(0)->Sceneling(), 11);
    Press(KeyCode::Space);
    StepSeconds(2);
    PressDoorButton();
    EXPECT_TRUE(DoorReaches(GarageDoorsState::Opened));
}

TEST_F(Property, NoCarIsDeliveredBehindAClosedDoor) {
    const auto car = SettingsManager::VehicleSettings()->GetSettings("Vehicle.Car");
    StandBefore(Garage(0)->Sceneling(), 11);
    // StandBefore turns him towards the garage, so the room ahead of him ends at the closed door.
    // Turned the way the garage faces, he looks away from it, and the same spot has room.
    EXPECT_FALSE(SpawnUtils::HasRoomFor(hero, car));
    hero->Sceneling()->SetRotation(Garage(0)->Sceneling()->Rotation());
    EXPECT_TRUE(SpawnUtils::HasRoomFor(hero, car));
}

TEST_F(Property, AHelicopterIsTakenFromTheRoofAndPutBackThere) {
    // 6.7 metres up is on the roof and still less than 8 away, so Store counts the helicopter just
    // like a car.
    Store("Vehicle.Helicopter", {0, 6.7f, 0});
    PressDoorButton();
    for (const char* button : {"buttonWithdraw", "buttonSpawn"}) Click(button);
    StepSeconds(2);
    StandBefore(Garage(0)->Sceneling(), 21);
    LookAt(Garage(0)->Sceneling()->Position() + Vector3::Up * 5);
    Look("garageRoof");
    EXPECT_EQ(VehiclesInside(), 1);
}

TEST_P(PropertyWith, AStolenPremiumCarIsKeptLongerByAnAdvertOrBoughtOrLost) {
    const char* id = "Vehicle.CarC";
    Store(id);
    PassHours(6.1);
    EXPECT_TRUE(Garage(0)->IsEmpty());

    Store(id);
    Store("Vehicle.CarB");
    PressDoorButton();
    Click("buttonWithdraw");
    Click(Visible<SelectableItemControl>()[1]->Sceneling());
    StepFrames(2);
    const auto height = [](const auto& row) { return engine::RectTransform::Of(row)->Height(); };
    const auto stolen = Element("lostState")->Parent();
    EXPECT_GT(height(stolen), height(Element("buttonSpawn"))) << "taller than the other rows";
    Click(stolen);
    Look("garageStolen");
    Click("buttonRent");
    StepSeconds(4);
    // 8.9 hours is more than the 6.1 after which the same car was lost above. With the advert it
    // is still there and can be bought for 6500 below.
    PassHours(8.9);
    EXPECT_FALSE(Garage(0)->IsEmpty());
    const int before = Money();
    Click("buttonBuy");
    EXPECT_EQ(Money(), before - 6500);
    PassHours(1);
    Click("buttonSpawn");
    ASSERT_TRUE(DoorReaches(GarageDoorsState::Opened));
    EXPECT_EQ(VehiclesInside(), 1);
    EXPECT_TRUE(director->GetManager<OwnedItemsManager>()->VehicleItemsManager.ContainsSharedVehicleID(id));
}

TEST_P(PropertyWith, AHouseARoomAndFurnitureAreDeclinedAndThenBought) {
    // An empty name stands for the house itself; the others are zones found inside it. What one
    // round buys stays bought for the next.
    for (const auto& [name, screen] : {std::pair("", PanelType::HouseShop),
                                       {"buyLivingRoom", PanelType::HouseRoomShop},
                                       {"buyCloset", PanelType::FurnitureShop}}) {
        SCOPED_TRACE(name);
        const auto zone = *name ? Find<House>()->FindDeep(name) : Find<HouseShoppingZone>();
        const int before = Money();
        Use(zone, 0.3f);
        ASSERT_EQ(Shown(), screen);
        Look(std::string("offer.") + name);
        GoBack("buttonClose");
        ASSERT_EQ(Shown(), PanelType::Game);
        EXPECT_EQ(Money(), before);
        Use(zone, 0.3f);
        Confirm("buttonBuy");
        EXPECT_LT(Money(), before);
        StepSeconds(1);
        if (Shown() == PanelType::PlayersGuide) GoBack("close");
        ASSERT_EQ(Shown(), PanelType::Game);
    }
}

TEST_F(Property, AFoodTruckIsUpgradedLevelByLevelAndNotWithoutOrders) {
    const auto settings = SettingsManager::VehicleSettings()->GetSettings("Vehicle.FoodTruck");
    Ref<VehicleComponents> truck;
    director->GetManager<VehiclesManager>()
        ->GetVehicleSpawner(settings->Category())
        ->SpawnVehicle(settings->ID(), Origin + Vector3{4, 0.3f, 0}, {}, [&](const auto& spawned) { truck = spawned; });
    ASSERT_TRUE(StepUntil([&] { return bool(truck); }));
    hero->FindComponent<CarDriver>()->RunDirectlySitting(truck, false);
    StepSeconds(1);
    Answer(KeyCode::U);
    ASSERT_EQ(Shown(), PanelType::FastFoodDeliveryUpgrades);
    Look("foodTruck.welcome");
    Answer(KeyCode::Enter);
    StepSeconds(1);
    Click("buttonUpgrade");
    Look("foodTruck");
    // No order has been delivered yet, so the click on the upgrade must be refused without cost
    // and the next level stay on show.
    EXPECT_EQ(Money(), Fortune);
    EXPECT_TRUE(engine::Scenes::FindByName("textLevelNext"));

    const auto business = truck->FindInChildren<FastFoodDeliveryDispatching>()->Service();
    for (int order = 0; order < 20; ++order) business->DeliverOrder({});
    Click("buttonUpgrade");
    Press(KeyCode::MouseLeft); // too hasty to mean the next level
    EXPECT_EQ(business->Level(), 1);
    Answer(KeyCode::Escape);
    EXPECT_EQ(Shown(), PanelType::Vehicle);

    while (business->UpgradeIsAvailable()) business->LevelUp();
    Answer(KeyCode::U);
    ASSERT_EQ(Shown(), PanelType::FastFoodDeliveryUpgrades);
    Look("foodTruck.last");
    EXPECT_FALSE(engine::Scenes::FindByName("textLevelNext")) << "no level follows";
}

TEST_F(Property, AHouseItsRoomsAndItsFurnitureStayBought) {
    const auto zoneOfGarage = [] { return Garage(3)->FindInChildren<GarageControlZone>(); };
    // Buys with the keys alone: Enter takes the offer, and where the same screen is still open, a
    // second Enter answers the question that follows. A guide that opens afterwards is closed, or
    // it would be in the way of the next zone.
    const auto buy = [&](const Ref<engine::Sceneling>& zone, PanelType screen) {
        Use(zone, 0.3f);
        ASSERT_EQ(Shown(), screen);
        Look("offer." + zone->Name());
        Answer(KeyCode::Enter);
        StepSeconds(0.5f);
        if (Shown() == screen) Answer(KeyCode::Enter); // a dear one is asked for
        StepSeconds(1);
        if (Shown() == PanelType::PlayersGuide) Look("tip"), Answer(KeyCode::Escape);
    };
    StandBefore(Find<House>(), 20);
    LookAt(Find<House>()->Position() + Vector3::Up * 2);
    Look("house");
    EXPECT_TRUE(zoneOfGarage()->IsDisabled);
    buy(Find<HouseShoppingZone>(), PanelType::HouseShop);
    // 200,000 - 80,000 + 200 = 120,200; the two rooms and the closet, 19,500 together, then leave
    // 100,700.
    EXPECT_EQ(Money(), Fortune - 80'000 + 200); // the first house is an achievement
    buy(Find<House>()->FindDeep("buyLivingRoom"), PanelType::HouseRoomShop);
    buy(Find<House>()->FindDeep("buyKitchen"), PanelType::HouseRoomShop);
    buy(Find<House>()->FindDeep("buyCloset"), PanelType::FurnitureShop);
    EXPECT_EQ(Money(), Fortune - 80'000 + 200 - 8000 - 10'000 - 1500);

    Restart();
    EXPECT_FALSE(zoneOfGarage()->IsDisabled);
    StandBefore(Find<House>(), 9);
    LookAt(Find<House>()->Position() + Vector3::Up * 1.5f);
    Press(KeyCode::W, 1.2f);
    StepSeconds(1.1f);
    Look("inside");
    EXPECT_TRUE(engine::Scenes::Find<House>()->IsValid(hero));
    const engine::LayerMask roofs{1u << engine::Layers::Find("Roof")};
    EXPECT_TRUE(engine::Physics::CastRay(hero->Position(), Vector3::Up, 10, {.layers = roofs})) << "it rains in here";
    const auto crimes = director->GetManager<CrimeManager>();
    crimes->SetCrime(1.2f * crimes->Threshold(2));
    // He is reported as seen at each step, so the star cannot have gone because the officers lost
    // him.
    StepSeconds(3, [&] { director->GetManager<CrimePolicePursuitManager>()->PlayerIsSeenNow(); });
    EXPECT_EQ(crimes->StarCount(), 2) << "one star goes at once, though officers are after him";
    crimes->ResetStates();
    const auto seats = Visible<RestPlaceInteractiveObject>(Find<House>());
    ASSERT_EQ(seats.Count(), 3);
    for (const auto& seat : seats) {
        for (int attempt = 0; attempt < 2 && Shown() != PanelType::RestOffer; ++attempt) { // the guide may open first
            if (Shown() == PanelType::PlayersGuide) Answer(KeyCode::Escape);
            StandBefore(seat->Sceneling(), 1.6f);
            LookAt(seat->Position()); // the closet is for sale beside it
            Interact();
        }
        ASSERT_EQ(Shown(), PanelType::RestOffer);
        Answer(KeyCode::Enter);
        StepSeconds(2);
        Look("rest." + seat->Settings->ID());
        EXPECT_TRUE(seat->IsResting());
        seat->StopRest();
    }
    StandBefore(Find<House>(), 4); // out of reach of the table, which holds the first key
    Use(Find<WardrobeInteractiveObject>());
    // A guide may open in place of the shop on the first use; then it is closed and the wardrobe
    // is used again.
    if (Shown() == PanelType::PlayersGuide) Answer(KeyCode::Escape), Use(Find<WardrobeInteractiveObject>());
    StepSeconds(1);
    Look("wardrobe");
    EXPECT_EQ(Shown(), PanelType::ClothesShop);
}

}
