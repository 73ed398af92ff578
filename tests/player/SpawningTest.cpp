/*
 * Checks how the hero leaves the city and comes back to it: death with a hospital fee, arrest,
 * death during an arrest, and arrival at a stored place. The tests set a state through the
 * managers, let the game run with Wait and then read the hero, the save and the respawner.
 * Respawns are counted with a listener on AfterRespawn.
 */
#include "foundation/app/Layers.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/save/SaveEntities.h"
#include "player/City.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/player/ClimbController.h"
#include "world/population/PlayerRespawner.h"
#include "world/population/PlayerSpawnerBase.h"

using namespace App;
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
    // The fee is 200, but the balance stops at 0 while the recorded loss stays whole: with 150 he
    // is left 0, LostMoney() is 200, and ReturnLostItems pays back 200. With nothing in hand
    // nothing is taken or recorded.
    for (const Case& each : {Case{1000, 800, 200}, {150, 0, 200}, {0, 0, 0}}) {
        SCOPED_TRACE(each.had);
        money.SetValue(each.had);
        director->Saves()->playerSave.Armor.SetValue(50); // which only an arrest takes
        Put({});
        hero->PlayerController()->controlled = false;
        hero->Health()->Kill({}, DamageTypes::Ability, 0);
        // The respawn falls between 5.8 and 6.2 seconds after death: at the first check he is
        // still where he died, at the second he stands at the hospital.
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
    // After the kill 7.5 seconds pass in all, more than the 6.2 within which a death brings him
    // back in the test above, so a second respawn would be counted by the end.
    Wait(5);
    EXPECT_EQ(returns, 1);
    EXPECT_TRUE(hero->IsAlive());
}

/// The officer is at the foot of the wall, and he holds on to the key.
TEST_F(City, WhoeverClimbsOnWhenHeIsArrestedWalksAfterwards) {
    Box({0, 50, 1}, {20, 100, 1}, 0, Layers::Climbable);
    Hold(engine::KeyCode::W);
    Wait(1);
    director->GetManager<CrimeManager>()->SetBusted(true);
    Wait(2.8f);
    // He is still climbing 2.8 seconds after the arrest, with W held throughout, so the release
    // has to end a climb in progress.
    EXPECT_TRUE(hero->ClimbController()->Running());
    Hold(engine::KeyCode::W, false);
    Wait(1);
    support::Press(engine::KeyCode::Escape); // the screen that says so holds the game
    Wait(1);
    const Vector3 released = hero->Position();
    Hold(engine::KeyCode::S);
    Wait(1);
    EXPECT_GT(Distance(hero->Position(), released), 1);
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
        // Not a mere query: when it returns true it has spawned the hero, since SpawnPlayer is
        // called here just for the other cases. It also uses up a stored place that it refuses.
        EXPECT_EQ(spawner->IsSpawnedByTeleport(), each.isPlaced);
        EXPECT_TRUE(history.IsEmpty());
        if (!each.isPlaced) spawner->SpawnPlayer(before, {});
        EXPECT_TRUE(hero->IsSpawned());
        EXPECT_EQ(hero->Position(), each.isPlaced ? far : before);
    }
}
