#include "engine/audio/AudioSource.h"
#include "vehicles/Cars.h"
#include "world/jobs/garbage/DumpsterManager.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"

namespace cars {

using Street = CarTest;

TEST_F(Street, PropsGiveWayToEnoughMomentumAndTheCarRollsOn) {
    struct Case {
        const char *prop, *vehicle;
        float speed;
        bool breaks;
    };
    float x = 0;
    for (const auto& [name, id, speed, breaks] : {Case{"lamp", "Vehicle.Car", 2.5f, false},
                                                  {"lamp", "Vehicle.Car", 12, true},
                                                  {"hydrant", "Vehicle.Car", 12, true},
                                                  {"barrier", "Vehicle.Car", 12, true},
                                                  {"mailbox", "Vehicle.Car", 12, true},
                                                  {"tree", "Vehicle.Car", 2.5f, false},
                                                  {"tree", "Vehicle.Car", 12, true},
                                                  {"tree", "Vehicle.Truck", 12, true},
                                                  {"tree", "Vehicle.Firetruck", 12, true}}) {
        SCOPED_TRACE(std::string(name) + " " + id);
        x += 4;
        const auto prop =
            Place(("Assets/vehicles/street/" + std::string(name) + ".blueprint.json").c_str(), {x, 0, -5});
        List<Ref<IGameplayObject>> parts;
        prop->FindAllInChildren(parts);
        for (const auto& part : parts) director->Register(part);
        const auto car = SpawnVehicle(id, {x, 0, speed < 5 ? -2.5f : 0}, 180);
        Launch(car, speed);
        StepSeconds(1);
        EXPECT_EQ(!prop || !prop->FindComponent<engine::Body>()->IsKinematic(), breaks);
        EXPECT_EQ(car->Position().z < Origin.z - 5.4f, breaks);
        EXPECT_GT(car->Sceneling()->Up().y, 0.9f);
        car->Despawn();
    }
}

TEST_F(Street, NothingThatGivesWayHoldsACarAtFullThrottle) {
    for (const auto& [id, start] :
         {std::pair{"Vehicle.Car", 0.0f}, {"Vehicle.Firetruck", -3.0f}, {"Vehicle.Bus", -4.0f}}) {
        SCOPED_TRACE(id);
        const auto tree = Place("Assets/vehicles/street/tree.blueprint.json", {0, 0, 3});
        List<Ref<IGameplayObject>> parts;
        tree->FindAllInChildren(parts);
        for (const auto& part : parts) director->Register(part);
        const auto car = SpawnVehicle(id, {0, 0, start});
        const auto parked = SpawnVehicle("Vehicle.Police", {0, 0, 9});
        parked->Rigidbody()->SetMass(3 * car->Rigidbody()->Mass()); // as if others stood behind it
        Seat(hero, car);
        Press(KeyCode::W, 8);
        EXPECT_TRUE(!tree || tree->FindComponent<BreakableItem>()->IsBroken());
        EXPECT_GT(parked->Position().z, Origin.z + 10.5f);
        for (const auto& vehicle : {car, parked}) vehicle->Despawn();
        if (tree) tree->Destroy();
        StepFrames(2);
    }
}

TEST_F(Street, AParkedCarRollsAheadOfOneThatPushes) {
    for (const float yaw : {0.0f, 90.0f}) {
        const auto taxi = SpawnVehicle("Vehicle.Taxi", {2, 0, 0});
        const auto parked = SpawnVehicle("Vehicle.Pickup", {2, 0, 5.5f}, yaw);
        StepSeconds(0.5f);
        Seat(hero, taxi);
        Press(KeyCode::W, 3);
        EXPECT_GT(parked->Position().z, Origin.z + 9) << yaw;
        Discard(taxi);
        parked->Despawn();
    }
}

TEST_F(Street, AContainerLeapsAsideAndStandsThereAgainOnceTheHeroHasLeft) {
    const auto spot =
        Place("Assets/garbage/ContainerSpot.blueprint.json", {2, 0, 10})->FindComponent<DumpsterController>();
    spot->Initialize(director);
    const auto container = spot->ContainerParameters();
    const auto truck = SpawnVehicle("Vehicle.GarbageTruck", {2, 0, 3});
    Seat(hero, truck);
    Press(KeyCode::W, 1.5f);
    EXPECT_FALSE(container->PhysicActivated) << "it waits to be emptied";
    Discard(truck);

    const auto car = SpawnVehicle("Vehicle.Hatchback", {2, 0, 0});
    Seat(hero, car);
    Press(KeyCode::W, 3.5f);
    EXPECT_GT(car->Position().z, Origin.z + 14);
    EXPECT_GT(Distance(container->Position(), spot->Position()), 2);
    EXPECT_TRUE(container->FindComponent<engine::AudioSource>()->IsPlaying());
    spot->UpdateState(0.1f, Origin + Vector3{200, 0, 0}, 50 * 50);
    EXPECT_LT(Distance(container->Position(), spot->Position()), 0.1f);
    EXPECT_GT(container->Sceneling()->Up().y, 0.99f);
    Discard(car);

    Seat(hero, SpawnVehicle("Vehicle.GarbageTruck", {2, 0, 3}));
    Press(KeyCode::W, 7);
    EXPECT_TRUE(container->PhysicActivated) << "whoever insists gets past";
}

TEST_F(Street, AFenceGoesToPlanksAndHardlySlowsACar) {
    const auto fence = Place("Assets/templates/breakable/fence.blueprint.json", {0, 0, 6});
    director->Register(fence->FindComponent<IGameplayObject>());
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 0});
    Seat(hero, car);
    Press(KeyCode::W, 2);
    EXPECT_FALSE(fence);
    EXPECT_GT(Speed(car), 6);
}

TEST_F(Street, DebrisUnderTheWheelsDoesNotThrowTheCar) {
    const auto car = SpawnVehicle("Vehicle.CarC", {10, 0, -22});
    for (int i = 0; i < 8; ++i) {
        const auto shard = Wall({9.25f, 0, -16 + float(i)}, {0.4f, 0.02f, 0.4f});
        shard->AddComponent<engine::Body>()->SetMass(0.5f);
    }
    Seat(hero, car);
    Launch(car, 15);
    float rise = 0;
    StepSeconds(1.3f, [&] { rise = std::max(rise, car->Rigidbody()->Velocity().y); });
    EXPECT_LT(rise, 0.8f);
    EXPECT_NEAR(Speed(car), 12.5f, 2);
}

TEST_F(Street, ATrailerIsHitchedFollowsAndIsLeftBehind) {
    const auto car = SpawnVehicle("Vehicle.Pickup", {4, 0, 0}, 180);
    const auto trailer = SpawnVehicle("Vehicle.Trailer", {4, 0, 7}, 180);
    Seat(hero, car);
    StepSeconds(1);
    EXPECT_FALSE(car->playerTrailerControl->CanConnect());
    Hold(KeyCode::S);
    ASSERT_TRUE(StepUntil([&] { return car->playerTrailerControl->CanConnect(); }, 4));
    Hold(KeyCode::S, false);
    Press(KeyCode::G);
    ASSERT_EQ(trailer->trailer->ConnectedVehicle(), car);

    Hold(KeyCode::W);
    StepSeconds(2.5f);
    Press(KeyCode::D, 1);
    StepSeconds(2);
    EXPECT_GT(Speed(trailer), 8);
    EXPECT_LT(Angle(car->Sceneling()->Forward(), trailer->Sceneling()->Forward()), 15);
    EXPECT_GT(trailer->Sceneling()->Up().y, 0.95f);
    Press(KeyCode::G);
    StepSeconds(3);
    EXPECT_FALSE(trailer->trailer->IsConnected());
    EXPECT_GT(Distance(car->Position(), trailer->Position()), 10);
}

TEST_F(Street, ATrailerThatWasDespawnedAtTheHitchIsOutOfReachInItsNextLife) {
    const auto car = SpawnVehicle("Vehicle.Pickup", {4, 0, 0}, 180);
    const auto trailer = SpawnVehicle("Vehicle.Trailer", {4, 0, 7}, 180);
    Seat(hero, car);
    Hold(KeyCode::S);
    ASSERT_TRUE(StepUntil([&] { return car->playerTrailerControl->CanConnect(); }, 4));
    Hold(KeyCode::S, false);

    trailer->Despawn();
    StepFrames(3);
    trailer->SetPosition(Origin + Vector3{-15, 0, 0});
    trailer->Sceneling()->SetActive(true);
    trailer->Spawn();
    StepFrames(3);
    EXPECT_FALSE(car->playerTrailerControl->CanConnect());
}

}
