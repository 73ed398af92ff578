/*
 * Plays the garbage and fire jobs as the player and also watches both trucks do their work by
 * themselves in traffic. The job tests seat the player, start the mission, move the truck from
 * place to place and press the keys, while paidMissions counts the missions that ended with a
 * reward. The traffic tests only set the scene and then wait for the driver to act. Places are
 * offsets from Origin, as in the base class.
 */
#include "Roads.h"
#include "engine/ui/Text.h"
#include "world/characters/damage/FireManager.h"
#include "world/jobs/MissionManager.h"
#include "world/jobs/firetruck/FiretruckDispatching.h"
#include "world/jobs/garbage/ContainerParameters.h"
#include "world/jobs/garbage/GarbageTruckAI.h"
#include "world/jobs/garbage/GarbageTruckDispatching.h"
#include "world/jobs/garbage/GarbageTruckManager.h"
#include "world/vehicles/damage/VehicleExplosion.h"

using namespace App;
using namespace support;
using engine::KeyCode;

namespace {

struct ServiceTrucks : Roads {
    static constexpr Vector3 Container{1.75f, 0, -47.7f}, Landfill{30, 0, -90};

    ServiceTrucks() {
        Stand({12, 0, -45});
        // Only a finish with a reward counts, so the run that is failed on purpose leaves the
        // number at 0.
        director->GetManager<MissionManager>()->MissionFinished().Add(
            director.Get(), [this](int) { paidMissions += director->GetManager<MissionManager>()->GetRewards() > 0; });
    }
    // Stops the truck as well, since it would otherwise carry its old speed to the new place, and
    // gives it half a second to settle.
    static void Move(const Vehicle& vehicle, Vector3 offset, float yaw = 0) {
        vehicle->Sceneling()->SetPose(Origin + offset, engine::Quaternion::Euler(0, yaw, 0));
        vehicle->Rigidbody()->SetVelocity({});
        StepSeconds(0.5f);
    }
    static void Photo(const char* name, const Vehicle& vehicle) {
        Photograph(name, vehicle->Sceneling()->PointToWorld({9, 4, 5}), vehicle->Sceneling()->PointToWorld({0, 2, 1}));
    }
    static std::string ShownLoad() {
        const auto bar = engine::Scenes::FindByName("capacityBar_PC");
        // The text for a missing bar matches no percentage, so a comparison fails and its message
        // says why.
        return bar ? bar->FindInChildren<engine::Text>()->GetText() : "no bar";
    }

    int paidMissions = 0;
};

}

TEST_F(ServiceTrucks, TheGarbageJobEmptiesFourContainersAndEndsAtTheLandfill) {
    const Vehicle truck = Park("Vehicle.GarbageTruck", Container - Vector3{0, 0, 12}, 0);
    const auto machinery = truck->FindComponent<GarbageTruckManager>();
    Seat(hero, truck);
    const auto job = truck->FindComponent<GarbageTruckDispatching>();
    const auto isRunning = [&] { return director->GetManager<MissionManager>()->CompareMission(job->MissionKey()); };
    job->StartMission();
    ASSERT_TRUE(StepUntil(isRunning, 1));
    job->MissionFailedInTruck();
    job->StartMission();
    EXPECT_TRUE(StepUntil(isRunning, 1)) << "a failed run delays the next one";
    Press(KeyCode::R);
    ASSERT_TRUE(StepUntil([&] { return machinery->PitchforkIsDown; }));
    // Same place, two angles: at 6 degrees the fork must refuse the container, at 4 it must take
    // it. The truck backs off after each try.
    for (const float yaw : {6.0f, 4.0f}) {
        Move(truck, Container - Vector3{0.3f, 0, 4.3f}, yaw);
        EXPECT_EQ(machinery->CanLift(), yaw < 5) << yaw;
        Move(truck, Container - Vector3{0, 0, 12});
    }

    engine::List<engine::Ref<ContainerParameters>> containers;
    engine::Scenes::FindAll(containers);
    for (int load = 1; load <= 4; ++load) {
        engine::Ref<ContainerParameters> target;
        ASSERT_TRUE(StepUntil(
            [&] {
                // The mission marks its next container only some time after the last one, hence
                // the wait of up to 20 seconds.
                for (const auto& each : containers)
                    if (each->InMission) target = each;
                return bool(target);
            },
            20));
        // Noted before the lift, because the container itself moves. It has to be back within half
        // a metre of this spot.
        const Vector3 spot = target->Position() - Origin;
        if (load == 1) Photo("garbage_ready", truck);
        Move(truck, spot - Vector3{0, 0, 4.3f});
        Press(KeyCode::R);
        // Long enough for the container to be up in the air, more than 3 m above the ground, and
        // too short for it to be down again. A change to the speed of the lift needs a new time
        // here.
        StepSeconds(5.3f);
        EXPECT_GT(target->Position().y, Origin.y + 3);
        if (load == 1) Photo("garbage_lift", truck);
        ASSERT_TRUE(StepUntil([&] { return machinery->AllCapacity == load; }));
        EXPECT_LT(Distance(target->Position(), Origin + spot), 0.5f);
        EXPECT_FALSE(target->IsFull);
        // Four containers fill the truck, so each adds 25: after the third the bar shows 75%.
        EXPECT_TRUE(StepUntil([&] { return ShownLoad() == std::to_string(load * 25) + "%"; })) << ShownLoad();
        if (load == 3) Screenshot("garbage_bar", 960, 540);
    }

    // Turned by 180 degrees and short of the landfill in z, the truck has its rear towards it. It
    // comes closer in two moves, from 20 m to 4 m, as if it backed up.
    Move(truck, Landfill + Vector3{0, 0, -20}, 180);
    Move(truck, Landfill + Vector3{0, 0, -4}, 180);
    Press(KeyCode::G);
    StepSeconds(6);
    Photo("garbage_tip", truck);
    EXPECT_TRUE(StepUntil([&] { return paidMissions == 1; }));
    EXPECT_TRUE(machinery->IsEmpty());
    EXPECT_TRUE(StepUntil([&] { return ShownLoad() == "0%"; })) << ShownLoad();
}

TEST_F(ServiceTrucks, AGarbageTruckInTrafficEmptiesAContainerAndDrivesOn) {
    const Vehicle truck = Drive("Vehicle.GarbageTruck", {1.75f, 0, -73}, 0);
    ASSERT_TRUE(StepUntil([&] { return bool(truck->FindInChildren<ContainerParameters>()); }, 60))
        << Offset(truck).x << ", " << Offset(truck).z;
    // Fetched while it hangs on the truck as a child. Once it is set down, it can no longer be
    // found this way.
    const auto container = truck->FindInChildren<ContainerParameters>();

    // What passes behind it only holds it up: from the middle of the crossing it could not make the turn.
    const auto ai = truck->FindComponent<GarbageTruckAI>();
    ASSERT_TRUE(StepUntil([&] { return ai->IsReversingNow(); }, 20));
    const Vehicle passing = Park("Vehicle.Van", {1.75f, 0, -61.75f}, 90);
    // The truck has to be rolling first, or the wait for a standstill would end before it had
    // reversed at all.
    ASSERT_TRUE(StepUntil([&] { return Speed(truck) > 2; }));
    ASSERT_TRUE(StepUntil([&] { return Speed(truck) < 0.1f; }));
    StepSeconds(1);
    // The van may not have moved by more than 5 cm, so the truck stopped short of it.
    EXPECT_NEAR(Offset(passing).z, -61.75f, 0.05f) << "rammed";
    passing->Despawn();
    EXPECT_TRUE(StepUntil([&] { return !ai->IsReversingNow(); }));
    // The road it crosses runs along z = -60, so it has backed right through the crossing before
    // it drives on.
    EXPECT_LT(Offset(truck).z, -66);

    EXPECT_TRUE(StepUntil([&] { return Distance(Offset(truck), Container) > 40; }, 75))
        << Offset(truck).x << ", " << Offset(truck).z;
    EXPECT_FALSE(container->IsFull);
}

TEST_F(ServiceTrucks, AFiretruckInTrafficPutsOutABurningCar) {
    const Vehicle car = Park("Vehicle.Car", {40, 0, -54}, 0);
    // Three quarters of its health set the car on fire but leave it alive, so there is something
    // to save.
    car->health->ApplyDamage(car->health->MaxHealth() * 0.75f, DamageTypes::None, {}, {}, 0);
    const auto fire = car->FindComponent<FireManager>();
    ASSERT_TRUE(StepUntil([&] { return fire->IsInFire(); }));
    const Vehicle truck = Drive("Vehicle.Firetruck", {-12, 0, -61.75f}, 90);
    EXPECT_TRUE(StepUntil([&] { return !fire->IsInFire(); }, 40));
    EXPECT_FALSE(car->health->Dead());
    // With the fire out, it must return to ordinary traffic and really drive, not just change its
    // mode.
    EXPECT_TRUE(StepUntil(
        [&] { return truck->AIVehicleModesHandler->Mode() == AIVehicleMode::Common && Speed(truck) > 4; }, 25));
}

TEST_F(ServiceTrucks, TheFireJobIsDoneWithTheWaterCannon) {
    Park("Vehicle.Car", {20, 0, -45}, 0)->Despawn(); // the burning car comes from the cache
    Stand({-65, 0, 150});
    const Vehicle truck = Park("Vehicle.Firetruck", {-60, 0, 150}, 0);
    Seat(hero, truck);
    truck->FindComponent<JobDispatchingBase>()->StartMission();
    Vehicle burning;
    // The mission chooses the car, so the test looks through all fires for the one that burns.
    const auto findFire = [&] {
        engine::List<engine::Ref<FireManager>> fires;
        engine::Scenes::FindAll(fires);
        for (const auto& fire : fires)
            if (fire->IsInFire()) burning = fire->FindComponent<VehicleComponents>();
        return bool(burning);
    };
    ASSERT_TRUE(StepUntil(findFire, 20));
    // Places the truck 13 m from the fire and facing it, within reach of the cannon.
    Move(truck, Offset(burning) - Vector3{0, 0, 13});
    StepSeconds(2);
    LookAt(burning->Position() + Vector3::Up);
    // The button stays down to the end, so the water keeps running during the last wait.
    Hold(KeyCode::MouseLeft);
    StepSeconds(1.5f);
    Photo("fire_job", truck);
    EXPECT_TRUE(StepUntil([&] { return paidMissions == 1; }, 20));
}
