#include "Roads.h"
#include "engine/navigation/NavObstacle.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"

using namespace App;
using namespace support;

namespace {

/// A straight street of the town without any traffic.
class PursuitAtRate : public VehicleGround, public testing::WithParamInterface<int> {
protected:
    PursuitAtRate() : VehicleGround("SceneSettings.City") {
        spawner->ReleaseAllVehicles();
        spawner->SetCanSpawn(false);
        director->HumanSpawner()->SetCanSpawn(false);
    }

    Vehicle Put(const char* id, float z, bool isPolice) {
        Vehicle vehicle;
        const auto keep = [&](const auto& spawned) { vehicle = spawned; };
        const engine::Vector3 place = Origin + engine::Vector3{1.75f, 0.2f, z};
        if (isPolice)
            spawner->SpawnAIVehicle(id, place, {}, keep, EnemyType::Police, {});
        else
            spawner->SpawnVehicle(id, place, {}, keep);
        EXPECT_TRUE(StepUntil([&] { return bool(vehicle); })) << id;
        if (const auto despawner = vehicle->FindComponent<DestroySceneling>()) despawner->IsActive = false;
        return vehicle;
    }

    /// Metres from full speed to a stop with pursuers at his bumper.
    float BrakingWay(const char* id, int pursuers) {
        constexpr float Start = -50, Speed = 15, Length = 5.5f; // metres, and metres a second
        hero->Sceneling()->SetPosition(Origin + engine::Vector3{1.75f, 0.2f, Start});
        const Vehicle car = Put(id, Start, false);
        hero->GetDriver(car)->RunDirectlySitting(car, false);
        std::vector<Vehicle> police;
        const float tail = car->NavmeshObstacle ? car->NavmeshObstacle->Size().z / 2 : 3.5f;
        for (int i = 0; i < pursuers; ++i)
            police.push_back(Put("Vehicle.Police", Start - tail - 3 - Length * float(i), true));
        director->CrimeManager()->SetCrime(350);
        const auto roll = [&](const Vehicle& vehicle) { vehicle->Rigidbody()->SetVelocity({0, 0, Speed}); };
        StepSeconds(1.2f, [&] {
            director->GetManager<CrimePolicePursuitManager>()->PlayerIsSeenNow();
            roll(car);
            for (const Vehicle& one : police) roll(one);
        });
        for (const Vehicle& one : police) {
            EXPECT_EQ(one->AIVehicleModesHandler->Mode(), AIVehicleMode::Navmesh);
            EXPECT_LT(Distance(one->Position(), car->Position()), 20);
        }
        const engine::Vector3 from = car->Position();
        Hold(engine::KeyCode::S);
        EXPECT_TRUE(StepUntil([&] { return car->Rigidbody()->Velocity().z < 0.3f; }, 12)) << id;
        Hold(engine::KeyCode::S, false);
        const float way = Distance(car->Position(), from);
        hero->GetDriver(car)->ResetStates();
        car->Despawn();
        for (const Vehicle& one : police) one->Despawn();
        director->HumanSpawner()->DespawnAll(); // the officers stand in the street now
        director->CrimeManager()->CloseCase();
        return way;
    }

    engine::Ref<VehicleSpawner> spawner = director->GetManager<VehicleSpawner>();
    FrameRate m_Rate{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(, PursuitAtRate, testing::Values(10, 60, 144));

}

TEST_P(PursuitAtRate, WhoeverBrakesComesToAStopThoughTheyAreAtHisBumper) {
    for (const char* id : {"Vehicle.Car", "Vehicle.Truck", "Vehicle.Bus", "Vehicle.Motorbike", "Vehicle.Tank"}) {
        const float alone = BrakingWay(id, 0);
        for (const int pursuers : {1, 2}) {
            const float way = BrakingWay(id, pursuers);
            EXPECT_LT(way, alone * 1.15f + 1) << id << ' ' << pursuers;
        }
    }
}

TEST_P(PursuitAtRate, WhoeverPushesADrivenPoliceCarAlongIsWantedButNotWhoIsPushed) {
    for (const bool isHisDoing : {false, true}) {
        SCOPED_TRACE(isHisDoing);
        hero->Sceneling()->SetPosition(Origin + engine::Vector3{1.75f, 0.2f, -50});
        const Vehicle car = Put("Vehicle.Car", -50, false);
        hero->GetDriver(car)->RunDirectlySitting(car, false);
        const Vehicle police = Put("Vehicle.Police", isHisDoing ? -44 : -56, true);
        if (isHisDoing) Hold(engine::KeyCode::W);
        StepSeconds(8, [&] {
            if (!isHisDoing) police->Rigidbody()->SetVelocity({0, 0, 4});
        });
        Hold(engine::KeyCode::W, false);
        EXPECT_EQ(director->CrimeManager()->StarCount(), int(isHisDoing));
        hero->GetDriver(car)->ResetStates();
        car->Despawn();
        police->Despawn();
        director->HumanSpawner()->DespawnAll();
    }
}
