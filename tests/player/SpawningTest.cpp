#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/records/PortalData.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "player/City.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/population/PlayerRespawner.h"
#include "world/population/PlayerSpawnerBase.h"
#include "world/population/VehicleSpawner.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using support::StepSeconds, support::StepUntil;
using engine::Vector3;

TEST_F(City, TheDeadComeBackAtTheHospitalForAPrice) {
    const auto respawner = director->GetManager<PlayerRespawner>();
    IntSaveProperty& money = director->Saves()->playerSave.Score;
    director->Saves()->tutorialSaveEntity.Data().SetState(TutorialStateType::Done); // beginners pay nothing
    int returns = 0;
    respawner->AfterRespawn.Add([&] { ++returns; });
    const Vector3 hospital = director->GetManager<CityPlayerSpawner>()
                                 ->GetPlayerSpawnPoint(PlayerSpawnerBase::SpawnPointType::Hospital)
                                 ->Position();
    EXPECT_LT(Distance(hospital, engine::Scenes::FindByName("sites")->FindChild("hospital")->Position()), 25);
    struct Case {
        int had, left, lost;
    };
    for (const Case& each : {Case{1000, 800, 200}, {150, 0, 200}, {0, 0, 0}}) {
        SCOPED_TRACE(each.had);
        money.SetValue(each.had);
        Put({});
        hero->PlayerController()->controlled = false;
        hero->Health()->Kill({}, DamageTypes::Ability, 0);
        Wait(5.8f);
        EXPECT_LT(Distance(Place(), {}), 2);
        Wait(0.4f);
        EXPECT_LT(Distance(hero->Position(), hospital), 0.2f);
        EXPECT_TRUE(hero->IsAlive() && hero->IsSpawned() && hero->PlayerController()->controlled);
        EXPECT_EQ(money.Value(), each.left);
        EXPECT_EQ(respawner->LostMoney(), each.lost);
        EXPECT_EQ(respawner->HasLostItems(true, true), each.lost > 0);
        respawner->ReturnLostItems(true, true);
        EXPECT_EQ(money.Value(), each.left + each.lost);
        EXPECT_EQ(respawner->LostMoney(), 0);
        engine::Time::SetScale(1); // the screen that says so holds the game
    }
    EXPECT_EQ(returns, 3);
}

TEST_F(HighGround, DeathDuringArrestRespawnsOnce) {
    int returns = 0;
    director->GetManager<PlayerRespawner>()->AfterRespawn.Add([&] { ++returns; });
    director->GetManager<CrimeManager>()->SetBusted(true);
    Wait(1);
    hero->Health()->Kill({}, DamageTypes::Ability, 0);
    Wait(2.5f);
    EXPECT_EQ(returns, 1);
    engine::Time::SetScale(1);
    Wait(5);
    EXPECT_EQ(returns, 1);
    EXPECT_TRUE(hero->IsAlive());
}

TEST_F(City, TheHeroArrivesWhereHeWasSent) {
    const auto spawner = director->GetManager<CityPlayerSpawner>();
    auto& history = director->Scene()->GameData()->PlaceDataHistory();
    const Vector3 before = hero->Position(), far{300, 320, 310};
    struct Case {
        const char* name;
        std::shared_ptr<PlaceData> place;
        bool isPlaced;
    };
    for (const Case& each :
         {Case{"nowhere", {}, false},
          {"a door that is gone", std::make_shared<PlaceData>("SceneSettings.City", "Teleport.Gone"), false},
          {"another scene", std::make_shared<PlaceData>("SceneSettings.Casino", far, engine::Quaternion()), false},
          {"where he left", std::make_shared<PlaceData>("SceneSettings.City", far, engine::Quaternion()), true}}) {
        SCOPED_TRACE(each.name);
        hero->Despawn();
        if (each.place) history.Add(each.place);
        EXPECT_EQ(spawner->IsSpawnedByTeleport(), each.isPlaced);
        EXPECT_TRUE(history.IsEmpty());
        if (!each.isPlaced) spawner->SpawnPlayer(before, {});
        EXPECT_TRUE(hero->IsSpawned());
        EXPECT_EQ(hero->Position(), each.isPlaced ? far : before);
    }
}

TEST_F(City, HisVehicleStaysOutsideWhileHeIsInAnotherScene) {
    const std::string city = "SceneSettings.City", shop = "SceneSettings.Loot";
    const Vector3 place = hero->Position(), beside = place + Vector3{4, 0, 0};
    const auto vehicles = [&] {
        VehicleSpawnerBase::Vehicles all;
        engine::Scenes::Find<VehicleSpawner>()->GetSpawnedVehicles(all);
        all.RemoveAll([&](const auto& one) { return Distance(one->Position(), beside) > 2; });
        return all;
    };
    director->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Coupe", beside, {}, [](const auto& car) {
        car->SetSpawnInfo(true, SpawnReason::NotSpecified);
        car->health->ResetHealth(0.5f);
    });
    ASSERT_TRUE(StepUntil([&] { return vehicles().Count() == 1; }, 5));
    const auto go = [&](const std::string& from, const std::string& to, bool returns) {
        const auto loader = engine::Scenes::Find<SceneBase>()->GetGameService<SceneLoadManager>();
        loader->LoadScene(PortalData(from, to, place, {}), returns);
        return StepUntil(
            [&] {
                const auto scene = engine::Scenes::Find<SceneBase>();
                return scene && scene->GameData() && scene->GameData()->CurrentScene() == to &&
                       (!returns || !engine::Scenes::Find<VehicleSpawner>());
            },
            20);
    };
    ASSERT_TRUE(go(city, shop, true));
    StepSeconds(1);
    ASSERT_TRUE(go(shop, city, false));
    ASSERT_TRUE(StepUntil([&] { return engine::Scenes::Find<VehicleSpawner>() && vehicles().Count() == 1; }, 20));
    const auto car = vehicles()[0];
    EXPECT_EQ(car->Settings()->ID(), "Vehicle.Coupe");
    EXPECT_TRUE(car->IsPlayerOwner);
    EXPECT_NEAR(car->health->GetCurrentHealth(), 0.5f, 0.01f);
}
