/*
 * Plays the jobs and hazards of the city's special vehicles through the keys a player would use.
 * Board() seats the hero, LineUp() puts the vehicle down near its goal, and Creep() drives the
 * last metres, so that the tests depend on the work itself and not on a long drive. Rewards are
 * followed through a count of paid missions, which the fixture raises whenever a mission finishes.
 * The later tests place or spawn a vehicle and check what becomes of it.
 */
#include "Roads.h"
#include "engine/physics/Collider.h"
#include "world/characters/damage/FireManager.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/jobs/MissionManager.h"
#include "world/jobs/TaxiDispatching.h"
#include "world/jobs/firetruck/FiretruckDispatching.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/jobs/garbage/GarbageSensors.h"
#include "world/jobs/garbage/GarbageTruckManager.h"
#include "world/vehicles/damage/SpikeTrap.h"
#include "world/vehicles/damage/WheelDeformation.h"

using namespace App;
using namespace support;
using engine::KeyCode;
using engine::Ref;

namespace {

/// The town without traffic. Offsets are from its main crossing.
struct TownServices : Roads {
    TownServices() : Roads("SceneSettings.City") {
        // A mission that finishes without a reward leaves the count alone, so the tests can tell
        // being paid from merely being over. `missions` is set by its own initializer, which runs
        // before this body.
        missions->MissionFinished().Add(director.Get(), [this](int) { paidMissions += missions->GetRewards() > 0; });
    }

    Vehicle Board(const char* id, Vector3 offset) {
        // He waits 4 m to the side, so that the vehicle is not set down on him.
        Stand(offset + Vector3{4, 0, 0});
        const Vehicle vehicle = Park(id, offset, 0);
        Seat(hero, vehicle);
        StepSeconds(1);
        return vehicle;
    }
    /// Stands a vehicle so many metres before a place, facing it.
    static void LineUp(const Vehicle& vehicle, Vector3 place, Vector3 heading, float distance) {
        // A negative distance puts the vehicle beyond the place, still with the same heading. With
        // the place at z = 0 and a heading along +z, 12 gives z = -12 and -16 gives z = 16, with
        // its back to the place.
        vehicle->Sceneling()->SetPose(place - heading * distance + Vector3::Up * 0.2f,
                                      engine::Quaternion::Look(heading));
        // A new pose does not take away speed, so what is left of the last drive must be cleared.
        // The wait lets the vehicle drop the 0.2 m onto its wheels.
        vehicle->Rigidbody()->SetVelocity({});
        StepSeconds(0.7f);
    }
    /// Drives at walking pace until something is true, then brakes.
    static bool Creep(const Vehicle& vehicle, KeyCode pedal, const std::function<bool()>& hasArrived) {
        // The pedal is down only below 1.5 m/s, which keeps the pace; the comma then makes
        // hasArrived() the result of the condition.
        const bool isThere = StepUntil([&] { return Hold(pedal, Speed(vehicle) < 1.5f), hasArrived(); }, 20);
        Hold(pedal, false);
        // The opposite pedal brakes, and must be let go near standstill, or the vehicle would set
        // off the other way. The result tells whether the goal was reached within 20 seconds, not
        // whether it still holds after braking.
        const KeyCode brake = pedal == KeyCode::W ? KeyCode::S : KeyCode::W;
        Hold(brake);
        EXPECT_TRUE(StepUntil([&] { return Speed(vehicle) < 0.3f; }, 2));
        Hold(brake, false);
        return isThere;
    }
    // Looks at once and then every half second, so a limit of 2 seconds gives five looks, the last
    // one at the limit. The result is null if nothing passed.
    template <class T, class Test>
    static Ref<T> AwaitOne(Test passes, float seconds) {
        Ref<T> found;
        const auto look = [&] {
            engine::List<Ref<T>> all;
            engine::Scenes::FindAll(all);
            if (const auto* one = all.Find([&](const auto& each) { return passes(*each); })) found = *one;
            return bool(found);
        };
        for (float waited = 0; !look() && waited < seconds; waited += 0.5f) StepSeconds(0.5f);
        return found;
    }

    Ref<MissionManager> missions = director->GetManager<MissionManager>();
    int paidMissions = 0;
};

}

TEST_F(TownServices, TheGarbageJobIsDrivenFromItsKeyToItsReward) {
    const Vehicle truck = Board("Vehicle.GarbageTruck", {1.75f, 0.3f, 20});
    const auto machinery = truck->FindComponent<GarbageTruckManager>();
    Press(KeyCode::J);
    Press(KeyCode::R);
    for (int load = 1; load <= 4; ++load) {
        const auto container = AwaitOne<ContainerParameters>([](const auto& each) { return each.InMission; }, 15);
        ASSERT_TRUE(container) << load;
        // The container's own finish point gives the direction of approach, so the truck drives up
        // from 12 m away at the right angle wherever the container stands.
        const auto finish = container->FindInChildren<AIPointController>()->finish;
        LineUp(truck, container->Position(), finish->Forward(), 12);
        StepSeconds(2);
        if (load == 3) Screenshot("town_garbage_approach");
        ASSERT_TRUE(Creep(truck, KeyCode::W, [&] { return machinery->CanLift(); })) << load;
        Press(KeyCode::R);
        StepSeconds(5.5f);
        if (load == 3) Screenshot("town_garbage_lift");
        // Each load must be on the truck before the next container is sought.
        ASSERT_TRUE(StepUntil([&] { return machinery->AllCapacity == load; })) << load;
        StepFrames(3);
    }
    const auto landfill = AwaitOne<LandfillController>(
        [](const LandfillController& each) { return each.FindComponent<engine::SphereCollider>()->IsEnabled(); }, 2);
    ASSERT_TRUE(landfill);
    // The two minus signs work together: the truck stands 16 m behind the landfill's forward side
    // and faces away from it, so S backs it in.
    LineUp(truck, landfill->Position(), -landfill->Sceneling()->Forward(), -16);
    ASSERT_TRUE(Creep(truck, KeyCode::S, [&] { return machinery->InLandfill; }));
    Press(KeyCode::G);
    StepSeconds(5);
    Screenshot("town_garbage_tip");
    EXPECT_TRUE(StepUntil([&] { return paidMissions == 1; }));
}

TEST_F(TownServices, ACustomerWalksRoundToADoorOnTheRoad) {
    const Vehicle taxi = Board("Vehicle.Taxi", {1.75f, 0.3f, 20});
    const auto spots = director->GetManager<TaxiSpots>();
    engine::List<Ref<TaxiSpot>> others;
    spots->Sceneling()->FindAllInChildren(others, true);
    const auto ring =
        (*others.Find([](const auto& spot) { return spot->Sceneling()->Name() == "fare4"; }))->Sceneling();
    // Every other spot is moved to one point 50 m from the taxi, on the side away from the ring,
    // which leaves "fare4" as the only one to choose.
    const Vector3 beyond =
        taxi->Position() + (taxi->Position() - ring->Position()).Unit() * 50; // too near for a pickup
    for (const auto& spot : others)
        if (spot->Sceneling() != ring) spot->Sceneling()->SetPosition(beyond);
    Press(KeyCode::J);
    ASSERT_TRUE(StepUntil([&] { return bool(spots->TargetSpot()); }, 15));
    LineUp(taxi, ring->Position(), -ring->Forward(), -2);
    // The target changes from the pickup to the destination, which shows that the customer has got
    // in.
    EXPECT_TRUE(StepUntil([&] { return spots->TargetIsDestination(); }, 30));
}

TEST_F(TownServices, TheFireJobPaysForOneFireAfterAnother) {
    const Vehicle truck = Board("Vehicle.Firetruck", {1.75f, 0.3f, 20});
    const auto job = truck->FindComponent<JobDispatchingBase>();
    Press(KeyCode::J);
    for (int paid = 0; paid < 2; ++paid) {
        ASSERT_TRUE(StepUntil([&] { return missions->CompareMission(job->MissionKey()); }, 120)) << paid;
        const auto fire = AwaitOne<FireManager>([](auto& each) { return each.IsInFire(); }, 3);
        ASSERT_TRUE(fire);
        LineUp(truck, fire->Position(), fire->Sceneling()->Forward(), 13); // nearer, the camera cannot look down at it
        StepSeconds(1);
        // Nothing may be paid before the water is on, or the wait for the reward below would pass
        // without any work.
        ASSERT_EQ(paidMissions, paid);
        LookAt(fire->Position() + Vector3::Up);
        Hold(KeyCode::MouseLeft);
        StepSeconds(2);
        Screenshot("town_fire" + std::to_string(paid));
        EXPECT_TRUE(StepUntil([&] { return paidMissions > paid; }, 15));
        Hold(KeyCode::MouseLeft, false);
        // The vehicle that burned has to go, so that the next round cannot find it again instead
        // of a new fire.
        fire->FindComponent<VehicleComponents>()->Despawn();
    }
}

TEST_F(TownServices, AJobEndsWithItsVehicle) {
    for (const char* id :
         {"Vehicle.Taxi", "Vehicle.Police", "Vehicle.Ambulance", "Vehicle.Firetruck", "Vehicle.GarbageTruck"}) {
        SCOPED_TRACE(id);
        const Vehicle vehicle = Board(id, {1.75f, 0.3f, 20});
        Press(KeyCode::J);
        EXPECT_TRUE(StepUntil([&] { return missions->ActiveMissionKey() > 0; }, 20));
        vehicle->KickOffCurrentDriver(true, false);
        hero->SetPosition(vehicle->Position() + Vector3{20, 1, 0});
        StepSeconds(1);
        // Leaving the vehicle and walking 20 m off must not end the job, so its loss below is what
        // does.
        EXPECT_GT(missions->ActiveMissionKey(), 0) << "he may get out";
        vehicle->Kill();
        EXPECT_TRUE(StepUntil([&] { return missions->ActiveMissionKey() <= 0; }, 8));
        // The next vehicle is parked at the same offset, so this one has to be cleared away first.
        vehicle->Despawn();
        StepSeconds(3);
        engine::Time::SetScale(1); // the screen that says so holds the game
    }
}

TEST_F(TownServices, EverySpikeStripSpansAStreetAndBurstsTyres) {
    const Vehicle car = Board("Vehicle.Car", {1.75f, 0.3f, 20});
    const auto pursuit = director->GetManager<CrimePolicePursuitManager>();
    director->CrimeManager()->SetCrime(director->CrimeManager()->maxCrime);
    engine::List<Ref<SpikeTrap>> traps;
    ASSERT_TRUE(StepUntil(
        [&] {
            // Repeated at each step: the hero stays in sight so that the pursuit goes on, and he
            // and the car are healed so that both last until a trap is out. Traps that are not
            // spawned are dropped from the list.
            pursuit->PlayerIsSeenNow();
            hero->Health()->Heal(100);
            car->health->Heal(100);
            engine::Scenes::FindAll(traps);
            traps.RemoveAll([](const auto& trap) { return !trap->IsSpawned; });
            return !traps.IsEmpty();
        },
        25));
    for (const auto& trap : traps) EXPECT_GT(trap->Trigger->Sceneling()->LocalScale().x, 1);

    const auto strip = traps.First()->AssignedSegment->Sceneling();
    // The pursuit may have got him out of the car while he waited.
    if (!hero->GetVehicle()) Seat(hero, car);
    // The car is aimed 1.75 m to the side of the segment's middle line, in a lane, with 9 m to
    // gather speed before the strip.
    LineUp(car, strip->PointToWorld({1.75f, 0, 0}), strip->Forward(), 9);
    Screenshot("town_spikes");
    Press(KeyCode::W, 3);
    for (const auto& wheel : car->wheelDeformations) EXPECT_TRUE(wheel->Health()->Dead());
}

TEST_F(TownServices, AParkedTrailerThatIsTakenAlongStaysWithTheHero) {
    spawner->SetCanSpawn(true);
    Stand({76, 0.3f, -60}); // near its place
    const auto trailer =
        AwaitOne<VehicleComponents>([](const auto& each) { return each.trailer && each.IsSpawned(); }, 15);
    ASSERT_TRUE(trailer);
    // The spawner was needed only to bring the trailer; from here on nothing new may get in the
    // way.
    spawner->SetCanSpawn(false);
    Stand({5, 0.3f, 90});
    // The hero has moved some 166 m from where the trailer stood. It is now put 6 m from him, as
    // if towed along, and must outlast the 14 seconds.
    LineUp(trailer, hero->Position(), Vector3::Forward, 6);
    StepSeconds(14);
    EXPECT_TRUE(trailer && trailer->IsSpawned());
}

TEST_F(TownServices, ACarGetsPastABusThatIsLeftBehindACorner) {
    Stand({60, 0.2f, 100});
    Park("Vehicle.Bus", {118.25f, 0.1f, 108}, 180);
    const Vehicle car = Drive("Vehicle.Coupe", {100, 0, 118.25f}, 90);
    // The car heads along +x and has to turn right into the street where the bus stands at z =
    // 108; below 95 it is well past it.
    EXPECT_TRUE(StepUntil([&] { return Offset(car).z < 95; }, 40)) << Offset(car).x << " " << Offset(car).z;
}
