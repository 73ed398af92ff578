#include "Roads.h"
#include "agents/CrimeManager.h"
#include "agents/CrimePolicePursuitManager.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "population/HumanSpawner.h"
#include "population/vehicles/EmptyVehicleSpawner.h"
#include "population/vehicles/RandomVehicleSpawner.h"
#include "vehicles/effects/SireneController.h"
#include "vehicles/traffic/AICarBoxSensor.h"

using namespace App;
using namespace support;
using engine::Ref;
using engine::Vector3;

namespace {

constexpr Vector3 TownCentre{300, 20, 300};

int Setting(const char* name, int otherwise) { return std::getenv(name) ? std::atoi(std::getenv(name)) : otherwise; }

struct Town : ProvingGround {
    Town() : ProvingGround("SceneSettings.City") {
        engine::Random::Seed(Setting("TRAFFIC_SEED", 1));
        director->GetManager<HumanSpawner>()->SetCanSpawn(true);
        director->GetManager<VehicleSpawner>()->SetCanSpawn(true);
    }

    void Stand(Vector3 offset) { director->Player()->Sceneling()->SetPosition(TownCentre + offset); }
    engine::List<Ref<VehicleComponents>> Vehicles() const {
        engine::List<Ref<VehicleComponents>> vehicles;
        director->GetManager<VehicleSpawner>()->GetSpawnedVehicles(vehicles);
        return vehicles;
    }
};

}

// TRAFFIC_SECONDS and TRAFFIC_SEED make a long run of it.
TEST_F(Town, TrafficFlowsOnTheRoadsAndCarsParkBesideThem) {
    Stand({12, 0.2f, 12});
    std::map<const VehicleComponents*, int> astray; // seconds that it has stood or been off its lane
    int mostDriving = 0, mostParked = 0, moving = 0, samples = 0;
    const int seconds = Setting("TRAFFIC_SECONDS", 75);
    for (int second = 0; second < seconds; ++second) {
        StepSeconds(1);
        int driving = 0, parked = 0;
        const auto before = std::exchange(astray, {});
        for (const auto& car : Vehicles()) {
            parked += director->GetManager<EmptyVehicleSpawner>()->IsSpawnedVehicle(car);
            if (!car->driver) continue;
            ++driving, ++samples;
            const Vector3 at = car->Position() - TownCentre;
            const std::string who =
                engine::FormatFixed("{0} at {1:0}, {2:0} after {3} s", car->Settings()->ID(), at.x, at.z, second);
            const bool isMoving = car->Rigidbody()->Velocity().Length() > 1;
            moving += isMoving;
            if (isMoving && std::abs(car->roadSeeker->GetSegmentRemainDistance().x) < 3) continue;
            const int since = astray[car.Get()] = before.contains(car.Get()) ? before.at(car.Get()) + 1 : 1;
            EXPECT_NE(since, 60) << who << ", mode " << int(car->AIVehicleModesHandler->Mode()) << ", heading "
                                 << int(car->Sceneling()->EulerAngles().y) << ", blocked "
                                 << car->FindInChildren<AICarBoxSensor>()->Hit();
        }
        if (second % 100 == 99)
            std::printf("%d s: %d cars, %d standing or astray\n", second + 1, driving, int(astray.size()));
        mostDriving = std::max(mostDriving, driving);
        mostParked = std::max(mostParked, parked);
    }
    std::printf("%d cars at most, %d parked, moving %d %% of the time\n", mostDriving, mostParked,
                100 * moving / std::max(samples, 1));
    EXPECT_GE(mostDriving, 6);
    EXPECT_GE(mostParked, 3);
    EXPECT_GT(moving, samples / 2);
    Photograph("town_above", TownCentre + Vector3{0, 130, -1}, TownCentre);
    Photograph("town_street", TownCentre + Vector3{-2, 5, -16}, TownCentre + Vector3{0, 1, 20});
}

TEST_F(Town, PoliceCarsComeForAWantedHeroWithTheirSirensOn) {
    Stand({5, 0.2f, 15});
    director->CrimeManager()->SetCrime(350);
    Ref<VehicleComponents> chaser;
    EXPECT_TRUE(StepUntil(
        [&] {
            director->GetManager<CrimePolicePursuitManager>()->PlayerIsSeenNow();
            director->Player()->Health()->Heal(100);
            for (const auto& car : Vehicles())
                if (car->AIVehicleModesHandler && car->AIVehicleModesHandler->Mode() == AIVehicleMode::Navmesh &&
                    car->driver && Distance(car->Position(), director->Player()->Position()) < 20)
                    chaser = car;
            return bool(chaser);
        },
        60));
    ASSERT_TRUE(chaser);
    EXPECT_TRUE(chaser->FindInChildren<SireneController>(true)->Running());
    Photograph("town_police", chaser->Position() + Vector3{0, 14, -3}, chaser->Position());
}

TEST_F(Town, SpecialVehiclesWaitFarFromTheHero) {
    const auto spawner = director->GetManager<SpecialVehicleSpawner>();
    const Vector3 start = hero->Position();
    EXPECT_TRUE(StepUntil(
        [&] {
            return std::ranges::count_if(spawner->points, [](const auto& point) { return point->Activated(); }) == 2;
        },
        15));
    auto chosen = spawner->points;
    chosen.RemoveAll([](const auto& point) { return !point->Activated(); });
    for (const auto& point : chosen) {
        EXPECT_GT(Distance(point->Position(), start), 200);
        hero->Sceneling()->SetPosition(point->Position() - point->Sceneling()->Forward() * 12);
        ASSERT_TRUE(StepUntil([&] { return bool(point->Vehicle()); }));
        StepSeconds(2);
        EXPECT_LT(Distance(point->Vehicle()->Position(), point->Position()), 0.5f);
    }
}
