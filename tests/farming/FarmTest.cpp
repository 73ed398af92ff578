#include "loot/Screens.h"
#include "devtools/DirectStart.h"
#include "support/Vehicles.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/FieldState.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/Troughs.h"
#include "activities/farming/plants/FieldDetailsController.h"
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "agents/Health.h"
#include "ai/machines/animals/Animal.h"
#include "app/gameplay/CityGameplayDirector.h"
#include "app/messaging/MessageID.h"
#include "app/messaging/ServiceLocator.h"
#include "engine/core/Ref.h"
#include "engine/input/KeyCode.h"
#include "engine/loop/Loop.h"
#include "engine/math/Vector.h"
#include "engine/scene/Scene.h"
#include "gui/MvcApp.h"
#include "gui/PanelType.h"
#include "gui/ViewsManager.h"
#include "population/VehicleSpawner.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/FarmingSettings.h"
#include "vehicles/trailers/Trailer.h"
#include "vehicles/trailers/TrailerHitch.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

class Farm : protected FixedDate, public VehicleGround {
protected:
    Farm() {
        director->Saves()->playerSave.Score.SetValue(50'000);
        director->Saves()->playerSave.RefreshScoreMemory();
        director->Saves()->playerSave.Score.Save();
        Arrive();
    }
    void Arrive() {
        fields = engine::Scenes::Find<FieldsManager>();
        plot = fields->GetFieldInstanceByID(1);
        fields->TeleportPlayerOnField(plot);
        EXPECT_TRUE(StepUntil([&] { return plot->PlantsManager->detailsController->IsCreated(); }, 10));
        StepSeconds(0.6f);
    }
    int Money() const { return director->Saves()->playerSave.Score.Value(); }
    static PanelType Shown() { return engine::Scenes::Find<MvcApp>()->ViewsManager()->GetActiveView()->GetViewType(); }
    static void Tap(KeyCode key) {
        StepSeconds(0.6f);
        Press(key);
        StepSeconds(0.6f);
    }
    Vehicle Drive(const char* id) {
        const Vehicle vehicle = SpawnVehicle(id, plot->Sceneling()->Position() - Origin + Vector3{0, 0.1f, -14});
        Seat(hero, vehicle);
        return vehicle;
    }
    /// Drives north over the plot, lane by lane, until its state changes.
    void WorkLanes(const Vehicle& vehicle, const char* implementID = nullptr) {
        const FieldState state = plot->State();
        for (const float x : {-4.5f, -1.5f, 1.5f, 4.5f}) {
            if (plot->State() != state) return;
            fields->DespawnTrailers();
            vehicle->Sceneling()->SetPose(plot->Sceneling()->Position() + Vector3{x, 0.05f, -11}, {});
            vehicle->ResetVelocity();
            StepSeconds(0.3f);
            if (implementID) Couple(vehicle, implementID);
            Hold(KeyCode::W);
            EXPECT_TRUE(StepUntil(
                [&] { return vehicle->Position().z > plot->CenterPosition().z + (implementID ? 12 : 4); }, 10));
            if (x == -1.5f) Screenshot("work" + std::to_string(int(state)));
            Hold(KeyCode::W, false);
            vehicle->ResetVelocity();
            StepSeconds(0.6f);
        }
    }
    void Couple(const Vehicle& tractor, const char* id) {
        const auto hitch = tractor->FindInChildren<TrailerConnector_Parent>();
        fields->Spawner()->SpawnVehicle(id, tractor->Position() - Vector3::Forward * 4.1f, {}, [](const Vehicle&) {});
        ASSERT_TRUE(StepUntil([&] { return hitch->CanConnectTrailer(); }, 3));
        Press(KeyCode::T);
    }
    void Grow(const char* crop) {
        plot->SeedsBought(crop);
        plot->SwitchFieldState(FieldState::Watered, true, false);
        ASSERT_TRUE(StepUntil([&] { return plot->State() == FieldState::Growing; }, 6));
        PassHours(1);
        ASSERT_TRUE(StepUntil([&] { return plot->State() == FieldState::Grown; }, 2));
    }

    Ref<FieldsManager> fields;
    Ref<Field> plot;
};

TEST_F(Farm, MowingPaysAndOpensTheSeedShop) {
    const int before = Money();
    WorkLanes(Drive("car.LawnTractor"));
    ASSERT_EQ(plot->State(), FieldState::Cutted) << plot->CurrentStateProgress();
    EXPECT_GE(Money(), before + 2 * plot->FieldSize());
    Tap(KeyCode::U);
    ASSERT_EQ(Shown(), PanelType::FarmingCropsShopView);
    Screenshot("shop");
    Tap(KeyCode::Enter);
    EXPECT_EQ(plot->State(), FieldState::Bought);
    EXPECT_NE(Shown(), PanelType::FarmingCropsShopView);
}

TEST_F(Farm, EachImplementWorksOnlyInItsState) {
    plot->SeedsBought(PlantsManager::WHEAT_ID);
    const Vehicle tractor = Drive("car.Tractor_600x");
    WorkLanes(tractor, "trailer.Planter");
    EXPECT_EQ(plot->CurrentStateProgress(), 0);
    for (const auto& [implement, result] : {std::pair{"trailer.Plough", FieldState::Ploughed},
                                            {"trailer.Planter", FieldState::Planted},
                                            {"trailer.Sprayer", FieldState::Watered}}) {
        WorkLanes(tractor, implement);
        ASSERT_EQ(plot->State(), result) << plot->CurrentStateProgress();
    }
}

TEST_F(Farm, WheatGoesFromTheHarvesterToTheSiloOnce) {
    Grow(PlantsManager::WHEAT_ID);
    const Vehicle harvester = Drive("car.Harvester_L500");
    WorkLanes(harvester);
    ASSERT_EQ(plot->State(), FieldState::Harvested) << plot->CurrentStateProgress();
    ASSERT_TRUE(StepUntil([] { return bool(engine::Scenes::Find<CropTrailer>()); }, 3));
    const auto load = engine::Scenes::Find<CropTrailer>();
    harvester->Sceneling()->SetPose(load->Position() + Vector3{4.7f, 0.05f, 0}, {});
    Press(KeyCode::E, 1.57f);
    Hold(KeyCode::R);
    const auto arm = harvester->playerCombineHarvesterControl->disposerController;
    EXPECT_TRUE(StepUntil([&] { return !arm->Unlocked; }, 8)) << load->Progress();
    Screenshot("unload");
    Hold(KeyCode::R, false);

    const int before = Money();
    load->FindComponent<Trailer>()->Disconnect();
    load->Sceneling()->SetPosition(engine::Scenes::Find<SiloDisposePoint>()->Position() + Vector3::Up * 0.1f);
    StepSeconds(1);
    EXPECT_EQ(Money(), before + 960);
}

TEST_F(Farm, PickedPatchesReturnWithTheNextCropAndARipeCropDies) {
    Grow("farmingPlant.pumpkin");
    for (const float x : {-3.0f, 3.0f})
        for (const float z : {3.0f, -3.0f}) {
            hero->Sceneling()->SetPosition(plot->Sceneling()->Position() + Vector3{x, 0.1f, z});
            Tap(KeyCode::E);
            StepSeconds(0.6f);
            if (x < 0 && z < 0) Screenshot("pumpkins");
        }
    ASSERT_EQ(plot->State(), FieldState::Harvested);
    Grow("farmingPlant.pumpkin");
    StepSeconds(0.2f);
    EXPECT_TRUE(plot->HasActivePlantCluster());
    PassHours(13);
    StepSeconds(1.2f);
    EXPECT_EQ(plot->State(), FieldState::Dead);
    Tap(KeyCode::N);
    ASSERT_EQ(Shown(), PanelType::FarmingFieldsView);
    Screenshot("list");
    Tap(KeyCode::Escape);
    Tap(KeyCode::E);
    EXPECT_EQ(plot->State(), FieldState::Harvested);
}

TEST_F(Farm, AnimalsProduceWhileTheGameIsClosedAndStarve) {
    ServiceLocator::SendMessage(MessageID::Farming::NewEnclosureCreated, {}, plot);
    plot->SwitchFieldState(FieldState::Enclosure, true, false);
    for (const char* breed : {"Animal.Pig", "Animal.Cow", "Animal.Sheep"})
        plot->Enclosure()->CreateNewAnimal(SettingsManager::FarmingAnimalsSettings()->Find(breed));
    ASSERT_TRUE(StepUntil([&] { return plot->Enclosure()->AnimalInstances.Count() == 3; }, 5));
    StepSeconds(2);
    Screenshot("pen");
    Tap(KeyCode::U);
    ASSERT_EQ(Shown(), PanelType::FarmingEnclosureView);
    Screenshot("enclosure");
    Tap(KeyCode::Escape);
    plot->Enclosure()->RemoveAnimal(plot->SaveEntity->animals[0].get(), true);
    const int milkRate = plot->SaveEntity->animals[0]->animalProducts[0]->SavedRate;

    engine::Loop::ShutDown();
    PassHours(2);
    ASSERT_TRUE(StartInScene("SceneSettings.ProvingGround"));
    director = engine::Scenes::Find<CityGameplayDirector>();
    hero = director->Player();
    Arrive();
    ASSERT_EQ(plot->Enclosure()->CurrentAnimalCount(), 2);
    EXPECT_EQ(plot->SaveEntity->animals[0]->AnimalSettingsID, "Animal.Cow");
    EXPECT_GT(plot->SaveEntity->animals[0]->level, 1);
    EXPECT_FLOAT_EQ(plot->SaveEntity->products[0]->Quantity, 2.0f * float(milkRate));

    const int price = plot->Enclosure()->RefillPrice(), before = Money();
    hero->Sceneling()->SetPosition(plot->FindInChildren<RefillFoodTrigger>()->Position() + Vector3{0, 0.1f, -0.9f});
    Tap(KeyCode::E);
    StepSeconds(1.5f);
    EXPECT_GT(price, 0);
    EXPECT_EQ(Money(), before - price);

    PassHours(48);
    StepSeconds(2);
    EXPECT_EQ(plot->Enclosure()->CurrentAnimalCount(), 0);
    EXPECT_EQ(plot->SaveEntity->NotificationsCount(), 2);
}

class CityFarm : public ProvingGround {
protected:
    CityFarm() : ProvingGround("SceneSettings.City") {}
};

TEST_F(CityFarm, EveryPlotGrowsGrassOnceThePlayerArrives) {
    const auto fields = engine::Scenes::Find<FieldsManager>();
    fields->TeleportPlayerOnField(fields->GetFieldInstanceByID(1));
    for (const auto& plot : fields->Fields) {
        const auto details = plot->PlantsManager->detailsController;
        ASSERT_TRUE(StepUntil([&] { return details->IsCreated(); }, 10)) << plot->UniqueID;
        details->CutCropProgressInSphere(plot->CenterPosition(), 3);
        EXPECT_GT(details->CutProgress(), 0) << plot->UniqueID;
    }
    StepSeconds(0.5f);
    EXPECT_EQ(fields->ActiveField()->UniqueID, 1);
    Screenshot("city");
}

}
