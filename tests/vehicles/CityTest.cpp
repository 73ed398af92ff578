/*
 * Drives cars through particular places of the city scene: a street lamp, the water, a crane on
 * the quay and the bend at the lighthouse. Each test puts the hero near the spot before spawning a
 * car, seats him directly and then works the keys. Spots are mostly offsets from Origin, so the
 * tests hold only as long as the city keeps its layout.
 */
#include "engine/physics/Physics.h"
#include "foundation/app/Layers.h"
#include "vehicles/Cars.h"
#include "world/player/SwimController.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/VehicleUnderwater.h"

namespace cars {

class InTheCity : public CarTest {
protected:
    InTheCity() : CarTest("SceneSettings.City") {}

    // Looks through the components below streetProps and compares the objects that carry them. An
    // object met several times does no harm, as only a strictly nearer one replaces the choice.
    // Returns an empty reference when no name has the prefix.
    static Ref<engine::Sceneling> Nearest(const std::string& prefix, Vector3 offset) {
        Ref<engine::Sceneling> nearest;
        List<Ref<engine::Component>> parts;
        engine::Scenes::FindByName("streetProps")->FindAllInChildren(parts, true);
        const auto distance = [&](const auto& object) { return Distance(object->Position(), Origin + offset); };
        for (const auto& part : parts)
            if (const auto object = part->Sceneling();
                object->Name().starts_with(prefix) && (!nearest || distance(object) < distance(nearest)))
                nearest = object;
        return nearest;
    }
};

TEST_F(InTheCity, ACarClimbsTheKerbAndFellsALampWhoseLightGoesOut) {
    // Pole and light are separate objects, paired by searching from the same spot.
    const auto lamp = Nearest("streetLamp", {-56, 0, -25}), light = Nearest("lamp_", {-56, 0, -25});
    PutHeroAt(Origin + Vector3{-60, 0.2f, -15});
    List<Vehicle> parked;
    engine::Scenes::FindAll(parked);
    for (const Vehicle& each : parked)
        if (each->IsSpawned()) each->Despawn(); // one of them may stand where ours comes
    // Starts 7.5 short of the lamp along x and faces +x at 90 degrees, so W alone takes it over
    // the kerb into the pole.
    const auto car = SpawnVehicle("Vehicle.CarC", (lamp->Position() - Origin).Flat() + Vector3{-7.5f, 0.1f, 0}, 90);
    Seat(hero, car);
    Hold(KeyCode::W);
    ASSERT_TRUE(StepUntil([&] { return lamp->FindComponent<BreakableItem>()->IsBroken(); }, 3));
    Hold(KeyCode::W, false);
    StepSeconds(0.4f);
    Screenshot("lamp_falls");
    StepSeconds(4);
    EXPECT_FALSE(light->IsActiveSelf());
    // An upward part below 0.8 means a lean of more than about 37 degrees.
    EXPECT_LT(lamp->Up().y, 0.8f);
    EXPECT_GT(car->Position().y, Origin.y);
}

TEST_F(InTheCity, ACarSinksAndStallsAndTheHeroSwimsOut) {
    PutHeroAt(Origin + Vector3{125, 0.2f, 30}); // cars far from him are despawned
    const auto car = SpawnVehicle("Vehicle.Car", {150, 1, 30}, 90);
    Seat(hero, car);
    ASSERT_TRUE(StepUntil([&] { return car->FindComponent<VehicleUnderwater>()->IsUnderWater(); }));
    StepSeconds(3);
    Press(KeyCode::W, 1);
    // Flat leaves out the sinking, so a working engine would show here as sideways speed.
    EXPECT_LT(car->Rigidbody()->Velocity().Flat().Length(), 0.5f);
    Screenshot("sunk");
    ASSERT_TRUE(Leave());
    EXPECT_TRUE(StepUntil([&] { return hero->SwimController()->Running(); }, 3));
    StepSeconds(1);
    EXPECT_LT(Angle(car->door->Forward(), car->Sceneling()->Forward()), 5) << "he would swim against it";
}

TEST_F(InTheCity, HeDoesNotGetOutIntoTheCraneThatTheCarRollsPast) {
    // The car is stopped at different places beside the crane, since whether the door is blocked
    // depends on where it rolls to.
    for (const float pressed : {150.f, 151.f, 153.f}) {
        SCOPED_TRACE(pressed);
        const Vector3 quay{830.9f, 20.1f, 146};
        PutHeroAt(quay + Vector3::Up * 0.2f);
        // The quay is a world position, so Origin is taken off for the spawn. Facing 180, the car
        // moves towards +z when it reverses.
        const auto car = SpawnVehicle("Vehicle.Pickup", quay - Origin, 180);
        Seat(hero, car);
        StepSeconds(0.4f);
        Hold(KeyCode::S);
        ASSERT_TRUE(StepUntil([&] { return car->Position().z > pressed; }, 5));
        Hold(KeyCode::S, false);
        // There is no wait after letting go of S, so the car may still roll while he gets out.
        ASSERT_TRUE(Leave());
        const Vector3 chest = Vector3::Up * 1.2f;
        // Nothing solid may stand between car and hero at chest height.
        EXPECT_FALSE(engine::Physics::CastLine(car->Position() + chest, hero->Position() + chest,
                                               {.layers = LayerMasks::Obstacles, .hitsTriggers = false}));
        Discard(car);
    }
}

TEST_F(InTheCity, ACarThatMissesTheBendAtTheLighthouseStaysOnTheRoad) {
    const Vector3 lighthouse{0, 0, -242};
    for (const float yaw : {30.f, 45.f, 90.f, 180.f, 260.f, 315.f}) { // also towards the gaps for people
        PutHeroAt(Origin + lighthouse + Vector3{0, 0.2f, 8});
        const Vector3 way = engine::Quaternion::Euler(0, yaw, 0) * Vector3::Forward;
        // Starts 7.5 from the lighthouse, heading straight away from it.
        const auto car = SpawnVehicle("Vehicle.Hatchback", lighthouse + way * 7.5f + Vector3::Up * 0.1f, yaw);
        Seat(hero, car);
        // 60 km/h is 16.7 m/s; unhindered it would be some 33 m further after two seconds, far
        // beyond the 14 allowed.
        Launch(car, 60 / 3.6f);
        Press(KeyCode::W, 2);
        const Vector3 stopped = car->Position();
        EXPECT_LT(Distance(stopped.Flat(), (Origin + lighthouse).Flat()), 14) << yaw;
        Press(KeyCode::S, 1.5f);
        EXPECT_GT(Distance(car->Position(), stopped), 2) << yaw << ": it hangs on the wall";
        Discard(car);
    }
}

}
