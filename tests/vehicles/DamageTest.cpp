/*
 * Wrecks vehicles in many ways and checks what breaks, what it costs and what a respawn repairs.
 * Most tests spawn a car, bring on damage by a crash, a blast or a direct call on its health, then
 * step time and look at the parts. Crashes launch the car at a wall instead of setting damage, so
 * they go through the physics. Tests that loop clear car and wall away in each round, as leftovers
 * would disturb the next.
 */
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "vehicles/Cars.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/hits/Hits.h"
#include "world/population/DestroySceneling.h"
#include "world/population/SmartPooler.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"
#include "world/vehicles/damage/DropOff.h"
#include "world/vehicles/damage/FragmentablePart.h"
#include "world/vehicles/damage/SpikeTrap.h"
#include "world/vehicles/damage/VehicleExplosion.h"
#include "world/vehicles/damage/WheelDeformation.h"
#include "world/vehicles/damage/WreckDestroyer.h"

namespace cars {

class Damage : public CarTest {
protected:
    static int FlatTyres(const Vehicle& car) {
        return int(
            std::ranges::count_if(car->wheelDeformations, [](const auto& tyre) { return tyre->IsDeformated(); }));
    }

    /// As a pool does.
    static void Respawn(const Vehicle& car, Vector3 offset) {
        // The same object is used again: it is despawned, moved while out of play, and only then
        // switched on and spawned, so whatever the last life left behind shows.
        car->Despawn();
        car->Sceneling()->SetPose(Origin + offset, engine::Quaternion::Euler(0, 180, 0));
        car->Sceneling()->SetActive(true);
        car->Spawn();
        StepSeconds(0.5f);
    }

    void CrashIntoWall(const Vehicle& car, float speed) {
        // The wall stands 9 towards -z whatever way the car faces, so the car has to face 180.
        // Being 2 thick, its near side is 8 from the car's centre.
        const auto wall = Wall((car->Position() - Origin).Flat() + Vector3{0, 0, -9}, {8, 4, 2});
        Launch(car, speed);
        StepSeconds(2);
        wall->Destroy();
    }
};

TEST_F(Damage, EveryVehicleOfTheCatalogueLivesTwice) {
    for (const auto& settings : Catalogue()) {
        if (settings->type != VehicleType::Car) continue;
        SCOPED_TRACE(settings->ID());
        const Vector3 start{0, 0, -30};
        const auto car = SpawnVehicle(settings->ID(), start, 180);
        // Counted before the first crash, so parts lost or left over after the respawn show as a
        // difference.
        const int partCount = PartsOf<engine::MeshRenderer>(car).Count();
        CrashIntoWall(car, 18);
        car->health->Kill({}, DamageTypes::Explosion, 0);
        ASSERT_TRUE(StepUntil([&] { return car->FindComponent<VehicleExplosion>()->IsExploded(); }));
        StepSeconds(0.5f);
        // Kept to prove later that the respawned car no longer wears the burnt material.
        const auto burned = car->AllRenderers[0]->SharedMaterial();

        Respawn(car, start);
        // Current health is a share of the maximum, so 1 is full.
        EXPECT_EQ(car->health->GetCurrentHealth(), 1);
        EXPECT_EQ(DentedMeshes(car), 0);
        EXPECT_EQ(FlatTyres(car), 0);
        EXPECT_EQ(PartsOf<engine::MeshRenderer>(car).Count(), partCount);
        EXPECT_NE(car->AllRenderers[0]->SharedMaterial(), burned);
        ASSERT_TRUE(Enter(car));
        Press(KeyCode::W, 1.5f);
        EXPECT_GT(Speed(car), 2);
        // The throttle stays down during the second crash, to show that a repaired car still dents
        // under power.
        Hold(KeyCode::W);
        CrashIntoWall(car, 15);
        Hold(KeyCode::W, false);
        EXPECT_GT(DentedMeshes(car), 0);
        Discard(car);
    }
}

TEST_F(Damage, AMonsterTruckRollsOverCarsAndDentsThem) {
    // Repeated at several frame rates, because climbing over another car must not depend on the
    // length of a step.
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        const FrameRate framesPerSecond(rate);
        // The victim stands across the truck's path, half a unit off its line.
        const auto truck = SpawnVehicle("Vehicle.MonsterTruck", {10, 0, -25}),
                   victim = SpawnVehicle("Vehicle.Car", {10.5f, 0, 0}, 90);
        Seat(hero, truck);
        Launch(truck, 12);
        Hold(KeyCode::W);
        EXPECT_TRUE(StepUntil([&] { return truck->Position().z > Origin.z + 8; }, 5));
        Hold(KeyCode::W, false);
        EXPECT_LT(Distance(victim->Position(), Origin + Vector3{10.5f, 0, 0}), 2); // below it, not ahead of it
        EXPECT_GT(DentedMeshes(victim), 0);
        StepSeconds(2);
        EXPECT_GT(truck->Sceneling()->Up().y, 0.8f);
        Discard(truck);
        victim->Despawn();
    }
}

TEST_F(Damage, HarderCrashesCostMoreAndATouchCostsNothing) {
    float healthBefore = 1;
    for (const float speed : {2.0f, 12.0f, 28.0f}) {
        // The slow car starts nearer: at speed 2 it covers at most 4 in two seconds and would
        // never touch a wall whose near side is 8 away. From -5.5 its centre has only 2.5 to go.
        const auto car = SpawnVehicle("Vehicle.Car", {10, 0, speed < 5 ? -5.5f : 0}, 180);
        Seat(hero, car);
        const auto wall = Wall({10, 0, -9}, {8, 4, 2});
        Launch(car, speed);
        StepSeconds(2);
        if (speed < 5)
            EXPECT_NEAR(car->health->GetCurrentHealth(), 1, 0.001f);
        else
            EXPECT_LT(car->health->GetCurrentHealth(), healthBefore - 0.02f) << speed;
        healthBefore = car->health->GetCurrentHealth();
        wall->Destroy();
        Discard(car);
    }
    // Even the crash at 28 leaves the car alive.
    EXPECT_GT(healthBefore, 0.1f);
}

TEST_F(Damage, AHeadOnCrashCostsAsMuchWhereverTheStepsEnd) {
    for (int i = 0; i < 10; ++i) {
        // Shifts the start by 0.073 a round while the wall stays put, so the impact falls at a
        // different point within a physics step. CrashIntoWall would not do, since its wall moves
        // with the car.
        const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0.073f * float(i)}, 180);
        Seat(hero, car);
        const auto wall = Wall({10, 0, -12}, {8, 4, 2});
        Launch(car, 20);
        StepSeconds(2);
        // The crash should cost about 0.11, give or take 0.03, in all ten rounds.
        EXPECT_NEAR(car->health->GetCurrentHealth(), 0.89f, 0.03f) << i;
        wall->Destroy();
        Discard(car);
    }
}

TEST_F(Damage, OnlyAFastHeadOnCrashThrowsTheDriverOut) {
    for (const float speed : {18.0f, 38.0f}) {
        const auto car = SpawnVehicle("Vehicle.CarC", {0, 0, -30}, 180);
        Seat(hero, car);
        StepSeconds(0.5f);
        CrashIntoWall(car, speed);
        // At 18 he keeps his seat, at 38 he is thrown out; in both cases he must get up alive.
        EXPECT_EQ(IsHeroOnFoot(), speed > 30) << speed;
        EXPECT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }, 10));
        EXPECT_TRUE(hero->IsAlive());
        Discard(car);
    }
}

TEST_F(Damage, ACarBurnsThenExplodesAndKillsItsDriver) {
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 15}, 120);
    const auto driver = SpawnPerson({6, 0, 0});
    Seat(driver, car);
    const auto explosion = car->FindComponent<VehicleExplosion>();
    StepSeconds(0.5f);
    EXPECT_FALSE(explosion->IsInFire());
    // Leaves a tenth of the health, enough to set the car on fire without blowing it up.
    car->health->ApplyDamage(car->health->MaxHealth() * 0.9f, DamageTypes::Shot, hero->Sceneling(), {}, 0);
    EXPECT_TRUE(StepUntil([&] { return explosion->IsInFire(); }, 2));
    car->health->ApplyDamage(car->health->MaxHealth(), DamageTypes::Shot, hero->Sceneling(), {}, 0);
    ASSERT_TRUE(StepUntil([&] { return explosion->IsExploded(); }, 1));
    StepSeconds(4);
    EXPECT_TRUE(driver->FindComponent<Health>()->Dead());
    // The dead driver must not stay attached to the wreck, which may be pooled or removed.
    EXPECT_FALSE(driver->Sceneling()->IsChildOf(car->Sceneling()));
    // Nobody gets into a wreck; the call waits out its full time before it answers false.
    EXPECT_FALSE(Enter(car));
}

TEST_F(Damage, AWreckNeitherShinesNorScrapes) {
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0}, 180);
    const auto sun = ServiceLocator::Get<DirectionalLightBaked>()->sun->Sceneling();
    const auto isScraping = [](const Ref<WheelDeformation>& wheel) {
        const auto effects = wheel->Sceneling()->Root()->FindInChildren<WheelDeformationParticles>();
        // Sparks count only while the first emitter has a rate; a wheel without effects is simply
        // not scraping.
        return effects && !effects->SparksParticles.IsEmpty() && effects->SparksParticles[0]->m_Rate > 0;
    };
    const auto wheel = car->wheelDeformations[0];
    Seat(SpawnPerson({6, 0, 0}), car);
    // Ruins one wheel through its own health, leaving the car itself alive.
    wheel->Health()->Kill({}, DamageTypes::None, 0);
    // Light that travels upwards means a sun below the horizon, which should bring the headlights
    // on.
    sun->SetForward(Vector3{0, 1, 1}.Unit());
    // Launched again throughout the four seconds, as friction would stop the car and with it the
    // sparks.
    StepSeconds(4, [&] { Launch(car, 5); });
    // Light and sparks must be there first, or the checks after the kill would prove nothing.
    ASSERT_TRUE(car->headLights->IsActive());
    ASSERT_TRUE(isScraping(wheel));

    car->Kill();
    StepSeconds(1);
    EXPECT_FALSE(car->headLights->IsActive());
    EXPECT_FALSE(isScraping(wheel));
}

TEST_F(Damage, AWreckBurnsOutAndFadesWithItsWheelsBeforeItIsTakenAway) {
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0}, 180);
    const auto explosion = car->FindComponent<VehicleExplosion>();
    const auto despawner = car->FindComponent<DestroySceneling>();
    const auto isBurning = [&] {
        return std::ranges::any_of(PartsOf<engine::Particles>(car), [](const auto& fire) { return fire->IsPlaying(); });
    };
    // Looked up before the explosion, so it still refers to this wheel if the blast knocks it off.
    const auto wheel = car->wheelDeformations[0]->Sceneling()->FindInChildren<engine::MeshRenderer>();
    const auto density = [&] { return wheel->SharedMaterial()->MainColor().a; };
    StepSeconds(1);
    car->Kill();
    ASSERT_TRUE(StepUntil([&] { return explosion->IsExploded(); }));
    StepSeconds(2);
    EXPECT_TRUE(isBurning());
    EXPECT_EQ(density(), 1);
    // Sets the despawner straight to the burning-out phase instead of waiting for it.
    despawner->DespawnTimer = VehicleExplosion::BurnOutTime;
    // Stops one second short of the end: the fire is out and the wheel more than half faded, yet
    // the car is still there. The next 1.1 seconds pass the end.
    StepSeconds(VehicleExplosion::BurnOutTime - 1);
    EXPECT_FALSE(isBurning());
    EXPECT_LT(density(), 0.5f);
    EXPECT_TRUE(car->Sceneling()->IsActive());
    StepSeconds(1.1f);
    EXPECT_FALSE(car->Sceneling()->IsActive());
    // The fade has to be undone on despawn, or a reused car would come back with faint wheels.
    EXPECT_EQ(density(), 1) << "for its next life";
}

TEST_F(Damage, EverythingWithAnEngineLeavesAWreck) {
    for (const char* id : {"Vehicle.Motorbike", "Vehicle.Speedboat", "Vehicle.MorphCopter"}) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(id, {0, 2, 10});
        StepSeconds(1);
        vehicle->health->Kill({}, DamageTypes::Explosion, 0);
        StepSeconds(4);
        const auto wreck = engine::Scenes::Find<WreckDestroyer>();
        // Either the vehicle stays as its own wreck or a separate one takes its place; both count.
        EXPECT_TRUE(vehicle->Sceneling()->IsActive() || wreck);
        if (vehicle->IsSpawned()) vehicle->Despawn();
        // The search covers all scenes, so a wreck left here would satisfy the check for the next
        // vehicle.
        if (wreck) wreck->Sceneling()->Destroy();
    }
}

TEST_F(Damage, WithoutCarDestructionNothingDentsButTheCarStillExplodesAndIsRepaired) {
    // Differs from the other spawns by the last argument; with it a crash at 20 dents no mesh,
    // while explosion and repair work as usual.
    const auto car = SpawnVehicle("Vehicle.Car", {0, 0, -20}, 180, true);
    CrashIntoWall(car, 20);
    EXPECT_EQ(DentedMeshes(car), 0);
    car->health->Kill({}, DamageTypes::Explosion, 0);
    ASSERT_TRUE(StepUntil([&] { return car->FindComponent<VehicleExplosion>()->IsExploded(); }, 1));
    StepSeconds(1);
    Respawn(car, {0, 0, -20});
    ASSERT_TRUE(Enter(car));
    Press(KeyCode::W, 1.5f);
    EXPECT_GT(Speed(car), 4);
}

TEST_F(Damage, ASideImpactTearsOffTheDoorAndTheHeroGetsInAndOutWithoutIt) {
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, -10});
    // Stands 8 to the side, facing the car's flank; at 26 it hits in about a third of a second.
    const auto truck = SpawnVehicle("Vehicle.Truck", {2, 0, -9.7f}, 90);
    Launch(truck, 26);
    StepSeconds(1);
    // Removed so that it does not block the way to the torn door.
    truck->Despawn();
    ASSERT_TRUE(StepUntil([&] { return Speed(car) < 0.1f; }, 9));
    // The door may come off whole or lose what hangs below it; only a door still attached with its
    // children fails.
    EXPECT_FALSE(car->door->IsChildOf(car->Sceneling()) && car->door->ChildCount() > 0);
    EXPECT_TRUE(
        std::ranges::any_of(PartsOf<FragmentablePart>(car), [](const auto& glass) { return glass->IsFinished(); }));
    ASSERT_TRUE(Enter(car));
    EXPECT_TRUE(Leave());
}

TEST_F(Damage, RepairedWindowsShowNoOldCracks) {
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0});
    const auto panes = PartsOf<FragmentablePart>(car);
    for (const auto& pane : {panes[0], panes[1]}) pane->Hit(pane->Sceneling()->Position(), Vector3::Forward, 1);
    // Each cracked pane puts one pooled object below the car, so two hits make 2.
    ASSERT_TRUE(StepUntil([&] { return PartsOf<Poolable>(car).Count() == 2; }, 2));

    panes[0]->Disintegrate();
    // A pane that falls apart gives back its own crack and leaves the other.
    EXPECT_EQ(PartsOf<Poolable>(car).Count(), 1);
    Respawn(car, {10, 0, 0});
    // The second pane never broke, so the respawn itself must clear its crack.
    EXPECT_EQ(PartsOf<Poolable>(car).Count(), 0);
}

TEST_F(Damage, ABlastThrowsGlassAboutAndNotTheCar) {
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0});
    StepSeconds(1);
    const float force = 30000; // a shell's
    for (const auto& pane : PartsOf<FragmentablePart>(car)) {
        // Every pane gets a blast of its own, so a push that leaked through to the car would add
        // up.
        Blast(pane->FindComponent<engine::Collider>(), car->Position() + Vector3{0, 4, 0}, force, 12);
        EXPECT_TRUE(pane->IsFinished());
    }
    float fastest = 0;
    // Takes the highest speed over the second, because a short jolt could be over by its end.
    StepSeconds(1, [&] { fastest = std::max(fastest, Speed(car)); });
    EXPECT_LT(fastest, 1);
}

TEST_F(Damage, BrokenGlassComesToRest) {
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0});
    StepSeconds(1);
    for (const auto& pane : PartsOf<FragmentablePart>(car)) pane->Disintegrate();
    // Gives the shards two frames to appear before the car is taken away.
    StepFrames(2);
    car->Despawn(); // or they would lie on it, which rocks on its springs
    List<Ref<engine::Body>> bodies;
    engine::Scenes::FindAll(bodies);
    bodies.RemoveAll([](const auto& body) { return !body->Sceneling()->Name().starts_with("Shard"); });
    // Without this, the wait below would succeed at once on an empty list.
    EXPECT_GT(bodies.Count(), 20);
    EXPECT_TRUE(StepUntil([&] { return std::ranges::all_of(bodies, &engine::Body::IsAsleep); }, 6));
}

TEST_F(Damage, SpikesBurstTheTyresAndTheCarCrawls) {
    const auto car = SpawnVehicle("Vehicle.Car", {3, 0, 0}, 180);
    // The spikes lie 8 ahead of the car, which faces -z, so driving straight on takes it over
    // them.
    Place("Assets/vehicles/effects/spike_trigger.blueprint.json", {3, 0, -8})
        ->FindComponent<DestroyWheelsTrigger>()
        ->Initialize();
    Seat(hero, car);
    Press(KeyCode::W, 3);
    EXPECT_EQ(FlatTyres(car), 4);
    const float speed = Speed(car);
    Press(KeyCode::W, 2);
    // Two more seconds of full throttle may add no more than 0.5 on flat tyres.
    EXPECT_LT(Speed(car), speed + 0.5f);
}

}
