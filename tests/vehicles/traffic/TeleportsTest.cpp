/*
 * Sends the hero through teleports: one that leads to a scene at the press of a key, one that
 * moves whoever enters its trigger, and one that offers a choice of cities. The fixture's director
 * belongs to the scene it started, so after a change of scene the tests ask engine::Scenes what is
 * there now.
 */
#include "world/population/teleports/Teleports.h"
#include "engine/physics/Collider.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "support/Vehicles.h"
#include "world/projectiles/effects/GameplayEffect.h"

using namespace App;
using namespace support;
using engine::Vector3;

using Teleports = VehicleGround;

TEST_F(Teleports, TheWayBackLeadsToTheTeleportThatWasUsed) {
    const auto teleport = director->Sceneling()->FindChild("teleportHere"); // it leads to this same scene
    ASSERT_TRUE(teleport);
    const Vector3 place = teleport->Position();
    const auto isMarked = [&] {
        engine::List<engine::Ref<GameplayEffect>> effects;
        engine::Scenes::FindAll(effects);
        return std::ranges::any_of(effects,
                                   [&](const auto& effect) { return Distance(effect->Position(), place) < 0.1f; });
    };
    EXPECT_FALSE(isMarked());
    hero->Sceneling()->SetPosition(place - Vector3{0, 0, 1.5f});
    EXPECT_TRUE(StepUntil(isMarked, 1.5f));
    EXPECT_EQ(DefaultReturnPortalData(*director).To->SceneID(), "SceneSettings.City");

    Press(engine::KeyCode::E);
    const auto arrived = [&] {
        // The teleport leads to the same scene, so a director of the right type proves nothing: it
        // must be another one than the fixture's, with its game running, before its player counts
        // as arrived.
        const auto next = engine::Scenes::Find<CityGameplayDirector>();
        return next && next != director && next->IsGameRunning() ? next->Player() : nullptr;
    };
    ASSERT_TRUE(StepUntil([&] { return bool(arrived()); }));
    EXPECT_LT(Distance(arrived()->Position(), place), 0.3f);
}

TEST_F(Teleports, ATriggerMovesPeopleButNoVehicles) {
    const auto pad = engine::Sceneling::Create("pad");
    pad->SetPosition(Origin + Vector3{0, 0.5f, 10});
    pad->AddComponent<engine::BoxCollider>()->SetTrigger(true);
    // One new object becomes both the trigger's target and `exit`.
    const auto exit = pad->AddComponent<TeleportTrigger>()->TeleportPosition = engine::Sceneling::Create("exit");
    exit->SetPosition(Origin + Vector3{20, 0, 0});

    hero->Sceneling()->SetPosition(Origin + Vector3{0, 0, 10});
    StepSeconds(0.2f);
    // The car comes only after the hero has had time to leave the pad, or it would be put on top
    // of him. The exit is 20 m to the side, so less than a metre from the pad means it was not
    // moved.
    const Vehicle car = SpawnVehicle("Vehicle.Car", {0, 0, 10});
    StepSeconds(0.2f);
    EXPECT_LT(Distance(hero->Position(), exit->Position()), 0.3f);
    EXPECT_LT(Distance(car->Position(), pad->Position()), 1);
}

TEST_F(Teleports, TheCityTeleportOffersTheOtherCitiesAndLoadsTheChosenOne) {
    hero->Sceneling()->SetPosition(director->Sceneling()->FindChild("citySelection")->Position() - Vector3::Forward);
    StepSeconds(1);
    Press(engine::KeyCode::E);
    StepSeconds(0.5f);
    Screenshot("city_selection");
    // No other entry is picked first, so Enter takes the one that is selected when the list opens.
    Press(engine::KeyCode::Enter);
    EXPECT_TRUE(StepUntil([] { return engine::Scenes::Active()->Name() == "SmallCity (Simple)"; }));
}
