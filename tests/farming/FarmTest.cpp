/*
 * Plays the farm's rules through on one device: crops, harvest, animals, the clock, cloud data,
 * the animal pool and the city's farm. A typical test brings the plot into a state with the
 * fixture's helpers, moves the clock with PassHours, steps the game so that it takes the new time
 * in, and then reads the plot or its save entity. Values that the next step will change are copied
 * beforehand, and expectations are stated as differences from them. Two tests reload the fields
 * under an earlier clock, and one shuts the whole game down and starts it again.
 */
#include "farming/Farm.h"
#include "activities/farming/FarmingAnimalsPooler.h"
#include "activities/farming/Troughs.h"
#include "activities/farming/saves/FarmTime.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "activities/money/garage/VehicleShopManager.h"
#include "foundation/gui/PanelType.h"
#include "foundation/save/cloud/CloudSaveSlots.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehiclesManager.h"

namespace {

using namespace App;
using namespace support;

// Checks Evaluate row by row: the height for a progress, and whether the step from the last
// progress needs a redraw.
TEST(Crop, RedrawsWhenItsLookChanges) {
    struct Case {
        bool isLinear;
        float last, progress, height;
        bool redraws;
    };
    // Without linear height the rows fit rounding up to the next quarter, with 0.25 as the least:
    // 0.5 gives 0.5, while 0.51 gives 0.75. Going from 0.3 to 0.5 stays within one step and
    // redraws nothing. Linear height runs from 0.25 to 1, so 0.5 gives 0.25 + 0.75 * 0.5 = 0.625.
    // A progress below zero counts as the lowest step.
    for (const Case& each : {Case{false, 0.3f, 0.5f, 0.5f, false},
                             {false, 0.5f, 0.51f, 0.75f, true},
                             {false, 0, 0.1f, 0.25f, true},
                             {false, 0.05f, -0.1f, 0.25f, false},
                             {true, 0.3f, 0.5f, 0.625f, true},
                             {true, 0, 0, 0.25f, false}}) {
        Crop crop;
        crop.linearHeight = each.isLinear;
        int arrayId = 0;
        float height = 0;
        EXPECT_EQ(crop.Evaluate(each.last, each.progress, arrayId, height, false), each.redraws) << each.progress;
        EXPECT_FLOAT_EQ(height, each.height);
    }
}

// Seeds are bought, but the plot has been neither ploughed nor sown by driving, so a planter
// pulled across it must leave its progress at 0.
TEST_F(Farm, AnImplementPaintsNothingInAnotherState) {
    plot->SeedsBought(PlantsManager::WHEAT_ID);
    ReadDialogs();
    const Vehicle tractor = Drive("car.Tractor_600x");
    // Placed 4.1 behind the tractor, within reach of its hitch. The next line waits until the
    // connector agrees, because the key would otherwise come too early.
    fields->Spawner()->SpawnVehicle("trailer.Planter", tractor->Position() - Vector3::Forward * 4.1f, {},
                                    [](const Vehicle&) {});
    ASSERT_TRUE(StepUntil([&] { return tractor->FindInChildren<TrailerConnector_Parent>()->CanConnectTrailer(); }, 3));
    Tap(KeyCode::G);
    ASSERT_TRUE(tractor->playerTrailerControl->ConnectedTrailer());
    // As long as the state does not change, this drives all four lanes, so the planter has had the
    // whole width to work on.
    WorkLanes(tractor);
    EXPECT_EQ(plot->CurrentStateProgress(), 0);
}

// Follows one load of wheat from the field to the harvester, on into a trailer bought on the way,
// and at last to the silo, where the money is counted.
TEST_F(Farm, WheatGoesFromTheHarvesterToTheSiloOnceEvenInABoughtTrailer) {
    SetMoney(5000);
    Grow(PlantsManager::WHEAT_ID);
    const Vehicle harvester = Drive("car.Harvester_L500");
    WorkLanes(harvester);
    ASSERT_EQ(plot->State(), FieldState::Harvested) << plot->CurrentStateProgress();
    // The trailer is not there at the moment of the harvest, so the test waits for it.
    ASSERT_TRUE(StepUntil([&] { return bool(fields->HarvestTrailer); }, 3));
    // He has to be out of the old vehicle before he is seated in the next, and getting out takes
    // some frames.
    const auto changeTo = [&](const Vehicle& vehicle) {
        hero->CarDriver()->Stop();
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
        Seat(hero, vehicle);
        StepSeconds(0.6f);
    };

    // A bought trailer replaces the one that came with the harvest.
    changeTo(fields->HarvestTrailer->FindComponent<Trailer>()->ConnectedVehicle());
    Tap(KeyCode::B);
    EXPECT_TRUE(fields->HarvestTrailer->Sceneling()->IsActive()) << "a look into the shop takes it away";
    Buy(FarmingVehiclesIDs::BIGTRAILER);
    // Read again after the purchase, since the manager now refers to the bought trailer. The check
    // that follows proves the exchange.
    const auto load = fields->HarvestTrailer;
    ASSERT_EQ(load->FindComponent<VehicleComponents>()->Settings()->ID(), FarmingVehiclesIDs::BIGTRAILER);

    changeTo(harvester);
    // Beside the trailer, 4.7 along x, where the unloading arm can reach it.
    harvester->Sceneling()->SetPose(load->Position() + Vector3{4.7f, 0.05f, 0}, {});
    Press(KeyCode::C, 1.57f);
    // Held during the whole unloading and released after the picture.
    Hold(KeyCode::R);
    const auto arm = harvester->playerCombineHarvesterControl->disposerController;
    EXPECT_TRUE(StepUntil([&] { return !arm->Unlocked; }, 8)) << load->Progress();
    Picture("unload");
    Hold(KeyCode::R, false);

    // Taken after the unloading, so that the difference holds nothing but what the silo pays.
    const int before = Money();
    // Uncoupled first, so that the trailer can be set down at the silo without its vehicle.
    load->FindComponent<Trailer>()->Disconnect();
    load->Sceneling()->SetPosition(engine::Scenes::Find<SiloDisposePoint>()->Position() + Vector3::Up * 0.1f);
    StepSeconds(1);
    // The exact sum shows that the load is paid once. A second payment within that second would
    // make it larger.
    EXPECT_EQ(Money(), before + 640);
}

// Harvests a field by hand, grows a second crop on it and lets that one spoil.
TEST_F(Farm, PickedPatchesReturnWithTheNextCropAndARipeCropDies) {
    Grow("farmingPlant.pumpkin");
    // One stop in each quarter of the plot. The field counts as harvested after the fourth.
    for (const float x : {-3.0f, 3.0f})
        for (const float z : {3.0f, -3.0f}) {
            hero->Sceneling()->SetPosition(plot->Sceneling()->Position() + Vector3{x, 0.1f, z});
            StepSeconds(0.3f);
            Tap(KeyCode::E);
            StepSeconds(0.6f);
        }
    ASSERT_EQ(plot->State(), FieldState::Harvested);
    Grow("farmingPlant.pumpkin");
    StepSeconds(0.2f);
    // The first crop was picked patch by patch, and the second must show its plants again.
    EXPECT_TRUE(plot->HasActivePlantCluster());
    // A ripe pumpkin crop has between 35 and 36 hours left, as the fields list shows it, so 37
    // hours are past its end.
    PassHours(37);
    StepSeconds(1.2f);
    EXPECT_EQ(plot->State(), FieldState::Dead);
    // The hero still stands at the last patch, from where the same key clears the dead crop.
    Tap(KeyCode::E);
    EXPECT_EQ(plot->State(), FieldState::Harvested);
}

// The remaining time has to survive a clock that jumps 1000 hours back. Measured from the old
// start, the crop would otherwise need those hours as well.
TEST_F(Farm, ACropDoesNotWaitForAClockThatWasSetBack) {
    Sow("farmingPlant.pumpkin");
    const float seconds = plot->SaveEntity->GetRemainingTimeToGrow(false);
    PassHours(-1000);
    SaveEntities& saves = *director->Saves();
    // Loads the plot from its save entity again under the changed clock. The checks below judge
    // what this load makes of the old times.
    saves.farmingMinigameSaveEntity->LoadFieldsSettings({plot}, saves);
    EXPECT_NEAR(plot->SaveEntity->GetRemainingTimeToGrow(false), seconds, 2);
    // Passes four fifths of the remaining time: with 1800 seconds left that is 0.4 hours. Still
    // growing then means that the load did not shorten the growth either.
    PassHours(0.8 * seconds / 3600);
    StepSeconds(1.2f);
    EXPECT_EQ(plot->State(), FieldState::Growing) << "nor is it ripe before its time";
}

// The same jump for an enclosure: after loading, an hour must again bring an hour's goods, and the
// cow must still gain levels.
TEST_F(Farm, AnimalsDoNotWaitForAClockThatWasSetBack) {
    SetMoney(5000);
    KeepAnimals({"Animal.Cow"});
    StepSeconds(1.1f);
    PassHours(-1000);
    SaveEntities& saves = *director->Saves();
    saves.farmingMinigameSaveEntity->LoadFieldsSettings({plot}, saves);
    // A copy, taken after the load, because the quantity itself goes on changing.
    const float stock = plot->SaveEntity->products[0]->Quantity;
    PassHours(1);
    StepSeconds(1.1f);
    const auto& cow = plot->SaveEntity->animals[0];
    EXPECT_NEAR(plot->SaveEntity->products[0]->Quantity, stock + float(cow->animalProducts[0]->SavedRate), 0.1f);
    PassHours(1);
    StepSeconds(1.1f);
    EXPECT_GT(cow->level, 1);
}

// Takes a pen through its whole life: buying the animals with a vehicle in the way, selling one,
// two hours with the game closed, feeding, and starving at the end.
TEST_F(Farm, AnimalsProduceWhileTheGameIsClosedAndStarve) {
    SetMoney(5000);
    Vehicle mower;
    // The vehicle arrives through the callback, maybe some frames later, hence the wait. It stands
    // in the middle of the future pen and must still exist when the pen is there.
    fields->Spawner()->SpawnVehicle("car.LawnTractor", plot->CenterPosition() + Vector3::Up * 0.1f, {},
                                    [&](const Vehicle& spawned) { mower = spawned; });
    ASSERT_TRUE(StepUntil([&] { return bool(mower); }));
    const Vector3 buyer = plot->CenterPosition() + Vector3{-5, 0.1f, 4};
    hero->SetPosition(buyer);
    // The manager has to notice first that he is on this plot.
    ASSERT_TRUE(StepUntil([&] { return fields->ActiveField() == plot; }, 2));
    auto& pen = plot->Enclosure()->fieldTriggersBounds[0];
    pen.min -= Vector3{10, 0, 10}; // beside a fence there may be no place, and they appear anywhere in the pen
    pen.max += Vector3{10, 0, 10};
    KeepAnimals({"Animal.Pig", "Animal.Cow", "Animal.Sheep"});
    EXPECT_TRUE(mower && mower->IsSpawned());
    const auto& animals = plot->Enclosure()->AnimalInstances;
    ASSERT_TRUE(StepUntil([&] { return animals.Count() == 3; }, 5));
    for (const auto& animal : animals) EXPECT_LT(Distance(animal->Position(), buyer), 8) << "they come to their buyer";
    StepSeconds(1.1f);
    // Removes the pig, which was bought first. The cow moves to index 0, and the lines below rely
    // on that.
    plot->Enclosure()->RemoveAnimal(plot->SaveEntity->animals[0].get(), true);
    // Copied as a number, because the save entities of this run are gone after the shutdown.
    const int milkRate = plot->SaveEntity->animals[0]->animalProducts[0]->SavedRate;

    engine::Loop::ShutDown();
    // The clock moves while no scene runs, so whatever was produced must be worked out at the next
    // start.
    PassHours(2);
    StartIn("SceneSettings.ProvingGround");
    Arrive();
    ASSERT_EQ(plot->Enclosure()->CurrentAnimalCount(), 2);
    EXPECT_EQ(plot->SaveEntity->animals[0]->AnimalSettingsID, "Animal.Cow");
    EXPECT_GT(plot->SaveEntity->animals[0]->level, 1);
    // Two hours at the hourly rate: a rate of 30 must give 60.
    EXPECT_FLOAT_EQ(plot->SaveEntity->products[0]->Quantity, 2.0f * float(milkRate));

    // Both are read before feeding, which changes the price as well as the money.
    const int price = plot->Enclosure()->RefillPrice(), before = Money();
    hero->Sceneling()->SetPosition(plot->FindInChildren<RefillFoodTrigger>()->Position() + Vector3{0, 0.1f, -0.9f});
    StepSeconds(0.6f);
    Picture("trough");
    Tap(KeyCode::E);
    StepSeconds(1.5f);
    EXPECT_GT(price, 0);
    EXPECT_EQ(Money(), before - price);
    const auto& fed = plot->SaveEntity->animals[0];
    // A second entity with the same two IDs, filled from storage. If it agrees with the one in
    // memory, the feeding has already been written.
    AnimalSaveEntity stored(plot->SaveEntity->SettingsID, fed->SettingsID);
    stored.Load();
    EXPECT_EQ(stored.hungryIn, fed->hungryIn) << "a game killed now keeps them fed";

    // The first 48 hours leave both animals alive, and 96 hours leave none.
    for (const int left : {2, 0}) { // they outlive a weekend
        PassHours(48);
        StepSeconds(2);
        EXPECT_EQ(plot->Enclosure()->CurrentAnimalCount(), left);
    }
    EXPECT_EQ(plot->SaveEntity->NotificationsCount(), 2);
}

// The hero hangs at the upper corner of the pen when he buys. Contains also tests the height, so
// an animal that appeared beside him in the air above the bounds would fail.
TEST_F(Farm, AnAnimalAppearsInItsPenAlsoWhenItsBuyerIsInTheAir) {
    SetMoney(5000);
    const engine::Bounds pen = plot->Enclosure()->fieldTriggersBounds[0];
    hero->SetPosition({pen.max.x, pen.max.y, pen.max.z});
    KeepAnimals({"Animal.Pig", "Animal.Cow"});
    const auto& animals = plot->Enclosure()->AnimalInstances;
    ASSERT_TRUE(StepUntil([&] { return animals.Count() == 2; }, 5));
    for (const auto& animal : animals)
        EXPECT_TRUE(pen.Contains(animal->Position())) << animal->Position().y - pen.min.y;
}

// Compares an hour in which the cow is fed with a longer time that ends in hunger.
TEST_F(Farm, HungryAnimalsGiveNothingWhileTheGameRuns) {
    SetMoney(5000);
    KeepAnimals({"Animal.Cow"});
    StepSeconds(1.1f);
    const auto& cow = plot->SaveEntity->animals[0];
    const auto& milk = plot->SaveEntity->products[0];
    PassHours(1);
    StepSeconds(1.1f);
    EXPECT_NEAR(milk->Quantity, cow->animalProducts[0]->SavedRate, 0.1f);
    const float stock = milk->Quantity;
    // The time from the last refresh until hunger, in hours, and one more to be past it: 7200
    // seconds give 3 hours.
    PassHours(FarmTime::Seconds(FarmTime::Read(cow->LastHungerRefresh), FarmTime::Read(cow->hungryIn)) / 3600 + 1);
    StepSeconds(1.1f);
    EXPECT_TRUE(cow->isHungry);
    // Compared exactly, so not even a small part of the jump may have been credited.
    EXPECT_EQ(milk->Quantity, stock);
}

// Two saved states of one plot are written to text and then played back as cloud data, first the
// older and then the newer. The objects in the scene must change with them, without a restart.
TEST_F(Farm, ThePlotsFollowACloudMergeInTheMiddleOfAGame) {
    SaveEntities& saves = *director->Saves();
    CloudSaveSlots slots;
    // The text goes into the farming slot and is merged into the saves. The message comes after
    // the merge, since it makes the running plots read what the merge has written.
    const auto takeFromCloud = [&](const std::string& text) {
        engine::Map<std::string, std::string> cloud;
        cloud.Set(GetSlotName(SlotType::Farming), text);
        slots.Deserialize(saves, cloud);
        EXPECT_TRUE(slots.FarmingSlot.MergeCloudData(saves, slots, false));
        ServiceLocator::SendMessage(MessageID::Cloud::DataLoaded, {}, true);
        StepSeconds(1.5f);
    };
    Sow("farmingPlant.pumpkin");
    // Taken before the animals are bought, so this text still describes a growing field.
    const std::string pumpkins = slots.FarmingSlot.Serialize(saves);
    KeepAnimals({"Animal.Pig", "Animal.Cow"});
    const std::string pen = slots.FarmingSlot.Serialize(saves);
    const auto& animals = plot->Enclosure()->AnimalInstances;
    ASSERT_TRUE(StepUntil([&] { return animals.Count() == 2; }, 5));

    takeFromCloud(pumpkins);
    EXPECT_EQ(plot->State(), FieldState::Growing);
    EXPECT_TRUE(plot->HasCustomMeshCrop());
    // The list belongs to the enclosure in the scene, so this shows that the animals themselves
    // have left, not just their records.
    EXPECT_TRUE(animals.IsEmpty());
    EXPECT_FALSE(plot->FindInChildren<RefillFoodTrigger>());

    takeFromCloud(pen);
    EXPECT_EQ(plot->State(), FieldState::Enclosure);
    EXPECT_TRUE(StepUntil([&] { return animals.Count() == 2; }, 5));
}

// A pool hands out nothing before its stock is made. Returning the same pig twice must not count
// it twice.
TEST_F(Farm, ThePoolHandsOutItsStockAndTakesItBackOnce) {
    const auto pool = fields->Sceneling()->AddComponent<FarmingAnimalsPooler>();
    pool->Initialize(director);
    const auto take = [&] { return pool->ActivateAnimal("Animal.Pig", 0, plot->CenterPosition(), {}); };
    EXPECT_FALSE(take());
    pool->CreateAnimals();
    ASSERT_TRUE(StepUntil([&] { return pool->AnimalsCreated(); }));
    const auto pig = take();
    pool->RemoveAnimal(pig);
    pool->RemoveAnimal(pig);
    EXPECT_FALSE(pig->Sceneling()->IsActive());
    // Takes animals until none is left. The first pig is among them again, so the total must be
    // the full stock.
    while (take()) {
    }
    EXPECT_EQ(pool->AllSpawned().Count(), FarmingAnimalsPooler::MAX_POOL_COUNT);
    pool->Deinitialize();
}

class CityFarm : public Farm {
protected:
    CityFarm() : Farm(PlayerDevice::Mouse, "SceneSettings.City") {}
};

// Checks the plots of the city, then buys a machine at the market stall and takes the mower that
// the city itself puts there.
TEST_F(CityFarm, EveryPlotHasGrassAndAMowerStandsBesideTheFirst) {
    Picture("30 city");
    for (const auto& each : fields->Fields) {
        const auto details = each->PlantsManager->detailsController;
        ASSERT_TRUE(StepUntil([&] { return details->IsCreated(); }, 10)) << each->UniqueID;
        // Cuts by hand in a radius of 3 around the centre. Progress above 0 proves that there was
        // grass to cut.
        details->CutCropProgressInSphere(each->CenterPosition(), 3);
        EXPECT_GT(details->CutProgress(), 0) << each->UniqueID;
    }

    const auto market = fields->Sceneling()->FindDeep("market");
    const auto spot = fields->Sceneling()->FindDeep("mower")->FindInChildren<RandomVehicleSpawnPoint>(true);
    hero->SetPosition(start); // a spot is only stocked out of sight
    // The spot must have been activated while he was away before he returns, otherwise the wait
    // for its vehicle could go on in vain.
    ASSERT_TRUE(StepUntil([&] { return spot->Activated(); }));
    fields->TeleportPlayerOnField(plot);
    ASSERT_TRUE(StepUntil([&] { return bool(spot->Vehicle()); }));
    const Vehicle mower = spot->Vehicle();
    hero->SetPosition(market->PointToWorld({2, 0.1f, 9}));
    LookAt(market->Position() + Vector3::Up * 2);
    Picture("31 market");
    // Given in the market's own frame, so the place and the turn below hold however the stall is
    // rotated.
    hero->SetPosition(market->PointToWorld({0.5f, 0.1f, 2.1f}));
    hero->Sceneling()->SetRotation(engine::Quaternion::Euler(0, market->EulerAngles().y + 171, 0));
    StepSeconds(0.6f);
    Tap(KeyCode::E);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::VehicleShopView; }));
    StepSeconds(0.6f);
    Picture("33 machines");
    // Remembered before the purchase, to find the delivered vehicle by its model.
    const auto model = engine::Scenes::Find<VehicleShopManager>()->SelectedVehicle();
    SetMoney(10'000);
    for (int press = 0; press < 2; ++press) Tap(KeyCode::Enter); // buys, and has it delivered
    Vehicle bought;
    // The condition also stores what it finds, so bought is set as soon as the wait succeeds.
    ASSERT_TRUE(StepUntil([&] {
        return bool(bought = director->GetManager<VehiclesManager>()->GetAlreadySpawnedGaragedVehicle(model));
    }));
    // Gives the vehicle time to fall and settle before its height is compared.
    StepSeconds(2);
    EXPECT_GT(bought->Position().y, market->Position().y - 0.1f) << "it sank into the ground below the stall";
    hero->SetPosition(mower->Sceneling()->PointToWorld({-1.6f, 0.1f, 0}));
    StepSeconds(0.5f);
    Tap(KeyCode::F);
    ASSERT_TRUE(StepUntil([] { return Shown() == PanelType::Vehicle; }));
    StepSeconds(2);
    Picture("32 mower");
}

}
