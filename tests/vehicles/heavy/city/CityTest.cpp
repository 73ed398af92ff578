/*
 * Plays the heavy vehicles through the city scene at 20 frames per second: standing at their spawn
 * points, climbing a kerb, driving down a street, falling into the sea, and hunting the hero at
 * the top wanted level. A test moves the hero by hand, holds keys and lets the game run until a
 * condition holds or its time is up. Places given to Board count from Origin, while SetPosition
 * takes world coordinates, so the tests add or subtract Origin between the two.
 */
#include "vehicles/heavy/Heavy.h"
#include "world/crime/CrimeManager.h"
#include "world/map/MapUtility.h"
#include "world/population/vehicles/AIVehicleSpawners.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "world/vehicles/aircraft/drones/DroneParts.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

namespace {

struct HeavyInTheCity : HeavyGround {
    HeavyInTheCity() : HeavyGround("SceneSettings.City") {}
    FrameRate rate{20};
};

// Searches the icons of each kind for one whose transform is this very object; an icon that merely
// lies at the same place doesn't count.
bool IsOnTheMap(const Ref<engine::Sceneling>& object) {
    for (const auto& [id, kind] : Zt::Map::MapUtility::Icons())
        for (const auto& icon : kind.icons)
            if (icon.Transform() == object) return true;
    return false;
}

TEST_F(HeavyInTheCity, EachSpawnerStandsAVehicleOnLevelGround) {
    StepSeconds(4); // the spawners choose their points
    const engine::List<Ref<RandomVehicleSpawner>> spawners{
        director->GetManager<TankSpawner>(),       director->GetManager<MechSpawner>(),
        director->GetManager<MountSpawner>(),      director->GetManager<SpecialVehicleSpawner>(),
        director->GetManager<HelicopterSpawner>(), director->GetManager<GliderSpawner>()};
    for (const auto& spawner : spawners) {
        SCOPED_TRACE(spawner->Path());
        // Checked both ways: an activated point must have its icon, and a point that was not
        // chosen must have none.
        for (const auto& each : spawner->points) EXPECT_EQ(IsOnTheMap(each->Sceneling()), each->Activated());
        const auto* point = spawner->points.Find([](const auto& one) { return one->Activated(); });
        ASSERT_TRUE(point);
        // The vehicle is awaited only once the hero stands near its point, 4 m aside and 9 m ahead
        // in the point's own space.
        hero->SetPosition((*point)->Sceneling()->PointToWorld({4, 0.2f, 9}));
        ASSERT_TRUE(StepUntil([&] { return bool((*point)->Vehicle()); }, 3));
        StepSeconds(1.5f);
        LookAt((*point)->Position() + Vector3{0, 1.5f, 0});
        Screenshot("city_" + spawner->Sceneling()->Name());
        // By now the vehicle has had 1.5 s to settle, so one that slid or fell away from its point
        // shows up here.
        EXPECT_LT(Distance((*point)->Vehicle()->Position(), (*point)->Position()), 1);
    }
}

TEST_F(HeavyInTheCity, TheMilitaryYardIsNotEmptyAfterAVisitToThePrison) {
    constexpr Vector3 PrisonGate{1078, 20.2f, 960}, Yard{1140, 20, 830};
    hero->SetPosition(PrisonGate);
    StepSeconds(4);
    // The list takes its element type from the first entry, so that one must name the base class;
    // the braces then convert the second.
    for (const Ref<RandomVehicleSpawner> spawner :
         {Ref<RandomVehicleSpawner>(director->GetManager<TankSpawner>()), {director->GetManager<MechSpawner>()}}) {
        const auto* point = spawner->points.Find([](const auto& one) { return one->Activated(); });
        ASSERT_TRUE(point) << spawner->Path();
        EXPECT_TRUE(StepUntil([&] { return bool((*point)->Vehicle()); }, 3));
        EXPECT_LT(Distance((*point)->Position(), Yard), 80);
    }
}

TEST_F(HeavyInTheCity, WalkersAndTheTankClimbAKerb) {
    for (const char* name : {"Tank", "RollerMech", "Robot", "Triceratops", "Horse"}) {
        SCOPED_TRACE(name);
        const auto vehicle = Board(name, {-30, 0.1f, 59});
        Hold(KeyCode::W);
        // From z 59 to 64.5 is 5.5 m in 4 s, with the kerb on the way.
        EXPECT_TRUE(StepUntil([&] { return vehicle->Position().z > Origin.z + 64.5f; }, 4));
        Hold(KeyCode::W, false);
        EXPECT_TRUE(StepUntil([&] { return Height(vehicle) > 0.05f; }, 0.5f)); // a tank still rocks there
        Screenshot(std::string("kerb_") + name);
        Press(KeyCode::F);
        // The hero must be off before the vehicle despawns, or the next round would begin with him
        // still seated.
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 3));
        vehicle->Despawn();
    }
}

TEST_F(HeavyInTheCity, ATankIsAsFastOnAStreetAsAnywhere) {
    const auto tank = Board("Tank", Vector3{651.7f, 20.1f, 670} - Origin);
    const Vector3 start = tank->Position();
    Hold(KeyCode::W);
    StepSeconds(3);
    // From rest, 14 m in 3 s is a mean of about 4.7 m/s.
    EXPECT_GT(Distance(start, tank->Position()), 14) << "the sea below the street holds it";
}

TEST_F(HeavyInTheCity, WhoeverFallsIntoTheSeaComesOutAtHisOwnSize) {
    constexpr Vector3 Sea{-200, 0, 0};
    for (const char* name : {"Tank", "JetMech", "Robot", "TRex", "Horse"}) {
        SCOPED_TRACE(name);
        const auto vehicle = Board(name, {-30, 0.1f, 59});
        vehicle->SetPosition(Origin + Sea);
        EXPECT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 5));
        // Compared exactly: no scale from the ride may stay on him.
        EXPECT_EQ(hero->Sceneling()->LocalScale(), Vector3::One);
        vehicle->Despawn();
        // He goes back on land before the next vehicle is boarded, and gets 2 s to recover from
        // the water.
        hero->SetPosition(Origin + Vector3{-30, 0.2f, 59});
        StepSeconds(2);
    }

    const auto station = engine::Scenes::Find<DroneStation>();
    station->SpawnDrone(0);
    // No key is pressed here: spawning the drone is enough to put him in control of it.
    ASSERT_TRUE(StepUntil([&] { return bool(hero->GetVehicle()); }, 2));
    hero->GetVehicle()->SetPosition(Origin + Sea + Vector3::Down * 5);
    EXPECT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 2));
    StepSeconds(3);
    // A drone's pilot must end up at the station's exit, not in the sea where the drone went down.
    EXPECT_LT(Distance(hero->Position(), station->ExitPoint->Position()), 2);
    ExpectOnFoot();
}

TEST_F(HeavyInTheCity, TheTopWantedLevelBringsOneHunterThatFindsTheHero) {
    // Asks both managers afresh on each call and gathers tanks and mechs in one list, so a count
    // of 1 means one hunter of either sort.
    const auto hunters = [&] {
        VehicleSpawnerBase::Vehicles found;
        director->GetManager<AITankSpawner>()->GetSpawnedVehicles(found);
        director->GetManager<AIMechSpawner>()->GetSpawnedVehicles(found);
        return found;
    };
    hero->SetPosition(Origin + Vector3{4.6f, 0.1f, -46}); // no cable of the bridge stops a shot
    const auto crime = director->GetManager<CrimeManager>();
    crime->SetCrime(crime->maxCrime);
    StepFrames(1);
    crime->ResetStates(); // caught while the hunter is still loading
    // A second is left for a late vehicle to appear in spite of the reset.
    StepSeconds(1);
    EXPECT_TRUE(hunters().IsEmpty());

    crime->SetCrime(crime->maxCrime);
    ASSERT_TRUE(StepUntil([&] { return hunters().Count() == 1; }, 7));
    const auto hunter = hunters()[0];
    // Shared, because the handler keeps its own copy and may outlive this scope. The |= keeps a
    // hit once seen, even if something else hurts him afterwards.
    const auto isHit = std::make_shared<bool>(false);
    hero->Health()->OnDamage().Add(hunter.Get(), [=](float, DamageTypes, const auto& aggressor, float) {
        *isHit |= aggressor == hunter->Sceneling();
    });
    EXPECT_TRUE(StepUntil([&] { return *isHit; }, 20));
    EXPECT_EQ(hunters().Count(), 1);
    Screenshot("city_hunter");

    // The next comes two minutes after the loss of one, and after his house has sent one away, too.
    for (const bool isSentAway : {false, true}) {
        SCOPED_TRACE(isSentAway);
        isSentAway ? crime->DespawnAllExtraForces() : hunters()[0]->Despawn();
        // More than a question: each poll heals the hero and raises the crime again, so neither
        // his death nor a fading wanted level can end the long wait.
        const auto isThere = [&] {
            hero->Health()->HealToMaximum();
            crime->SetCrime(crime->maxCrime);
            if (!hunters().IsEmpty()) return true;
            // Sending the forces away again while none is there must not restart the countdown, or
            // the second wait below would run out.
            if (isSentAway) crime->DespawnAllExtraForces();
            return false;
        };
        // Nobody for 115 s, then somebody within 20 more: the replacement has to come between 115
        // and 135 s after the loss.
        EXPECT_FALSE(StepUntil(isThere, 115));
        EXPECT_TRUE(StepUntil(isThere, 20));
    }
    crime->SetCrime(0);
    StepFrames(1);
    EXPECT_TRUE(hunters().IsEmpty()) << "it would go on firing at him";
}

}
