/*
 * Drives vehicles that change their shape, and animals with and without a rider, and checks what
 * survives the awkward moments: blocked doors, falls, deaths, stuns and attacks cut short. Most
 * tests seat the hero with Board, then press keys and step time, since a change of form or an
 * attack takes many frames. After a change the hero sits in a different vehicle object, so the
 * tests ask him for his vehicle and wait until it has the expected type.
 */
#include "Heavy.h"
#include "engine/animation/AnimalRagdoll.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/population/vehicles/TransformableObjectsSpawner.h"
#include "world/vehicles/mounts/AnimalController.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Vector3;

namespace {

class Forms : public HeavyGround {
protected:
    /// With a wall before it.
    static void BlockDriversDoor(const Vehicle& car) {
        // The box is centred 1.6 to the left and is 0.6 thick, so it fills x from -1.9 to -1.3 in
        // the car's own space. It takes the car's rotation to stand parallel to it at any heading,
        // and reaches from the ground to a height of 3.
        const auto wall = engine::Sceneling::Create("wall");
        wall->SetPose(car->Sceneling()->PointToWorld({-1.6f, 1.5f, 0}), car->Sceneling()->Rotation());
        wall->AddComponent<engine::BoxCollider>()->SetSize({0.6f, 3, 6});
    }
};
using Beasts = HeavyGround;

TEST_F(Forms, CarGoesThroughEveryFormAndTakesThemAllWhenItDespawns) {
    const auto car = Board("MorphCar", {20, 0.1f, -55});
    StepSeconds(2);
    Screenshot("morph_car");
    // A key is read relative to the present form, so the steps cannot be reordered: Down leads
    // from car to tank, and from tank back to car. The seven steps visit five types.
    const struct {
        KeyCode key;
        VehicleType type;
        PanelType screen;
    } route[] = {
        {KeyCode::Down, VehicleType::Tank, PanelType::Tank},
        {KeyCode::Down, VehicleType::Car, PanelType::Vehicle},
        {KeyCode::Left, VehicleType::Transformer, PanelType::Transformer},
        {KeyCode::Right, VehicleType::Animal, PanelType::Animal},
        {KeyCode::Up, VehicleType::Helicopter, PanelType::Helicopter},
        {KeyCode::Left, VehicleType::Transformer, PanelType::Transformer},
        {KeyCode::Down, VehicleType::Car, PanelType::Vehicle},
    };
    for (const auto& [key, type, screen] : route) {
        SCOPED_TRACE(int(type));
        Press(key);
        // If F did get him out, the wait below would time out, as it needs him seated in the new
        // form.
        Press(KeyCode::F); // refused during the transformation
        if (type == VehicleType::Animal) Screenshot("morphing");
        ASSERT_TRUE(StepUntil([&] { return hero->GetVehicle() && hero->GetVehicle()->type == type; }, 2));
        StepSeconds(type == VehicleType::Helicopter ? 2.5f : 1);
        EXPECT_TRUE(Shows(screen));
        // Measured on the hero, since the vehicle differs from step to step; it also shows that
        // the new form carries him along.
        const Vector3 before = hero->Position();
        Press(KeyCode::W, 1);
        Screenshot("form_" + std::to_string(int(type)));
        EXPECT_GT(Distance(before, hero->Position()), 1.5f);
    }
    // The route ends as a car, and that must be the very object it began with, not a new one.
    EXPECT_EQ(hero->GetVehicle(), car);
    // The last step of the route left the car rolling forward, so it is braked before the wall is
    // placed beside it.
    Press(KeyCode::S, 0.6f);
    BlockDriversDoor(car);
    Press(KeyCode::F); // he slides over to the free door
    StepSeconds(2);
    ExpectOnFoot();
    // Positive x is the car's right side, away from the wall at -1.6.
    EXPECT_GT(car->Sceneling()->PointToLocal(hero->Position()).x, 1);

    VehicleSpawnerBase::Vehicles forms;
    director->GetManager<TransformableObjectsSpawner>()->GetSpawnedVehicles(forms);
    // Five after seven changes: a form that comes back is used again instead of being spawned
    // anew.
    EXPECT_EQ(forms.Count(), 5);
    car->Despawn();
    StepFrames();
    // The list still holds the references from before. Each must have gone empty, except that the
    // car's own may remain.
    for (const auto& form : forms) EXPECT_TRUE(!form || form == car);
}

TEST_F(Forms, WhoFallsWhileHeSlidesOverToTheFreeDoorWalksOn) {
    const auto car = Board("MorphCar");
    // Down twice brings him to the tank and back to the car, so he leaves a car that has already
    // been through a change.
    for (const VehicleType type : {VehicleType::Tank, VehicleType::Car}) {
        Press(KeyCode::Down);
        ASSERT_TRUE(StepUntil([&] { return hero->GetVehicle() && hero->GetVehicle()->type == type; }, 2));
        StepSeconds(1);
    }
    BlockDriversDoor(car);
    Press(KeyCode::F, 0.2f);
    // After 0.2 s he is still on his way across to the other door, so the fall interrupts the exit
    // halfway.
    hero->RagdollHelper()->SetRagdolled(true);
    ASSERT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }, 10));
    ExpectOnFoot();
}

TEST_F(Forms, PilotWhoDiesDuringATransformationKeepsHisSize) {
    const auto robot = Board("Robot");
    Press(KeyCode::Right);
    // An inactive robot means that the change is under way. Without this the pilot might die
    // before or after it, and the test would show nothing.
    ASSERT_FALSE(robot->Sceneling()->IsActive());
    hero->Health()->Kill({}, DamageTypes::None, 0);
    StepSeconds(2);
    EXPECT_TRUE(robot->Sceneling()->IsActive());
    EXPECT_FALSE(hero->GetVehicle());
    EXPECT_NEAR(hero->Sceneling()->LocalScale().y, 1, 0.001f);
}

TEST_F(Beasts, EachAttackThrowsACarAndAPersonOnce) {
    float x = -24;
    for (const char* name : {"TRex", "Triceratops", "JetWolf"}) {
        SCOPED_TRACE(name);
        // x grows inside the call, before the lines below read it: the animals stand at -12, 0 and
        // 12, and the car and the person are placed relative to that.
        const auto animal = Board(name, {x += 12, 0.1f, 4});
        const auto car = SpawnVehicle("Vehicle.Car", {x + 2, 0, 9});
        const auto person = SpawnPerson({x - 0.7f, 0, 7.2f});
        Press(KeyCode::MouseLeft);
        ASSERT_TRUE(StepUntil([&] { return Life(person) < 1; }, 1));
        // The exact values show that the attack counts once: a second hit would leave the person
        // at 0 and the car at 0.6.
        EXPECT_NEAR(Life(person), 0.5f, 0.01f);
        EXPECT_NEAR(Life(car), 0.8f, 0.01f);
        StepSeconds(0.3f);
        Screenshot(name);
        EXPECT_GT(Speed(car), 3);
        EXPECT_EQ(Life(animal), 1);
        StepSeconds(0.6f);
        Press(KeyCode::F);
        ExpectOnFoot();
    }
}

TEST_F(Beasts, AToppledOneStandsUpAgain) {
    float x = -24;
    for (const char* name : {"TRex", "Triceratops", "JetWolf"}) {
        SCOPED_TRACE(name);
        const auto animal = SpawnVehicle(std::string("Vehicle.") + name, {x += 12, 1.5f, 4});
        // Rolled by 100 degrees, it is tipped past lying on its side, and it drops from 1.5. The
        // heading of 30 must still be there once it has stood up.
        animal->Sceneling()->SetEulerAngles({0, 30, 100});
        StepSeconds(3);
        EXPECT_GT(animal->Sceneling()->Up().y, 0.99f);
        EXPECT_NEAR(Yaw(animal), 30, 3);
        EXPECT_NEAR(Height(animal), 0, 0.1f);
    }
}

TEST_F(Beasts, OneThatAPowerLetsGoStaysUprightWhetherItsStunEndsBeforeOrAfter) {
    const auto wolf = SpawnVehicle("Vehicle.JetWolf", {0, 0.1f, 4});
    const auto body = wolf->Rigidbody();
    const auto upright = body->Frozen();
    // The power holds the body for 2 s. A stun of 1 ends within that time and must not freeze the
    // body early; one of 3 has a second left at the release and ends during the 1.5 s that follow.
    for (const float stun : {1, 3}) {
        SCOPED_TRACE(stun);
        wolf->FindComponent<AnimalController>()->Paralyze(stun);
        BodyHold power(wolf->Sceneling());
        power.SetFrozen(body, engine::Freeze::Nothing);
        StepSeconds(2);
        EXPECT_EQ(body->Frozen(), engine::Freeze::Nothing);
        power.Release();
        StepSeconds(1.5f);
        EXPECT_EQ(body->Frozen(), upright);
    }
}

TEST_F(Beasts, WolfJumpsIntoFlightAndLandsWhenItsJetsAreOff) {
    const auto wolf = Board("JetWolf");
    const auto controller = wolf->FindComponent<AnimalController>();
    // Q toggles the jets: this press starts the flight, the next one ends it.
    Press(KeyCode::Q);
    ASSERT_TRUE(StepUntil([&] { return controller->IsFlying(); }, 2));
    EXPECT_NEAR(Height(wolf), 5, 0.5f);
    Press(KeyCode::W, 1);
    Press(KeyCode::MouseLeft);
    StepSeconds(0.4f);
    Screenshot("wolf_flying");
    StepSeconds(1);
    Press(KeyCode::Q);
    StepSeconds(2);
    EXPECT_LT(Height(wolf), 0.1f);
    Press(KeyCode::W, 0.5f); // the attack has ended, or it would not move
    EXPECT_GT(Speed(wolf), 5);
    // The wolf begins the loop on the ground, so the first Q takes off and the second lands. If
    // the attack started at that moment never ended, the wolf would not cover the 2 units
    // afterwards.
    for (const auto& [wait, key] : {std::pair{0.0f, KeyCode::S}, {0.9f, KeyCode::W}}) { // as it jumps, as it lands
        Press(KeyCode::Q, 0.05f);
        StepSeconds(wait);
        Press(KeyCode::MouseLeft);
        StepSeconds(3);
        const Vector3 before = wolf->Position();
        Press(key, 1);
        EXPECT_GT(Distance(before, wolf->Position()), 2) << wait;
    }

    wolf->KickOffCurrentDriver(true, false);
    wolf->Sceneling()->Destroy();
    StepSeconds(0.5f);
    // Failures are compared with the count from just before the key press, so earlier entries in
    // the log do not matter.
    const int failures = engine::Log::Failures();
    Press(KeyCode::Right);
    EXPECT_EQ(engine::Log::Failures(), failures) << "its screen listens to the keys of its other forms";
}

TEST_F(Beasts, RiderShootsFromTheSaddleAndTheHorseTurnsAfterTheCamera) {
    hero->WeaponInventory()->SwitchWeapon(
        SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(GunType::Pistol));
    const auto horse = Board("Horse");
    const auto camera = ServiceLocator::GetCamera()->Sceneling();
    const float distance = Distance(camera->Position(), horse->Position());
    const auto target = SpawnVehicle("Vehicle.Car", {15, 0, 6});
    // The horse faces +z and the car stands straight to its right, at a yaw of 90. A yaw above 55
    // thus means that the horse has turned most of the way.
    LookAt(target->Position() + Vector3::Up * 0.6f);
    Hold(KeyCode::MouseRight);
    StepSeconds(1.2f);
    EXPECT_GT(Yaw(horse), 55);
    // The horse has turned under the rider in the meantime, so he aims anew before he fires.
    LookAt(target->Position() + Vector3::Up * 0.6f);
    Press(KeyCode::MouseLeft, 0.6f);
    Screenshot("horse_shooting");
    EXPECT_LT(Life(target), 1);
    EXPECT_EQ(Life(horse), 1);
    EXPECT_LT(camera->Position().y, hero->PelvisTransform()->Position().y + 1.3f); // behind his head, not above
    Hold(KeyCode::MouseRight, false);
    StepSeconds(1.5f);
    EXPECT_NEAR(Distance(camera->Position(), horse->Position()), distance, 0.5f);
}

TEST_F(Beasts, TheRiderClimbsOffOnTheFreeSide) {
    const auto horse = Board("Horse");
    const auto wall = engine::Sceneling::Create("wall");
    // The wall takes up x from -1.3 to -0.9 on the horse's left, so the way down on the right is
    // the free one.
    wall->SetPosition(horse->Sceneling()->PointToWorld({-1.1f, 1.5f, 0}));
    wall->AddComponent<engine::BoxCollider>()->SetSize({0.4f, 3, 5});
    const auto hips = hero->PelvisTransform();
    Press(KeyCode::F);
    float leap = 0;
    // Compares the hips from frame to frame until he is off and keeps the largest step. A jump to
    // the ground in one frame would show here, though start and end would look right.
    for (Vector3 last = hips->Position(); hero->GetVehicle(); last = hips->Position()) {
        StepFrames();
        leap = std::max(leap, Distance(last, hips->Position()));
    }
    EXPECT_LT(leap, 0.3f);
    EXPECT_GT(horse->Sceneling()->PointToLocal(hips->Position()).x, 0.4f);
}

TEST_F(Beasts, ParalysedHorseLiesLimpDiesAndThrowsItsRider) {
    const auto horse = Board("Horse");
    EXPECT_TRUE(Shows(PanelType::Mount));
    Hold(KeyCode::W);
    StepSeconds(2.5f);
    EXPECT_NEAR(Speed(horse), 12, 1);
    Press(KeyCode::D, 0.6f);
    EXPECT_GT(Yaw(horse), 20);
    EXPECT_LT(Distance(hero->Position(), horse->sitPoint->Position()), 0.01f);
    Screenshot("horse");
    Hold(KeyCode::W, false);
    StepSeconds(1.5f);

    // The stun lasts 1 s: at 0.9 s the horse is limp but unhurt, at 1.2 s it is dead. So it dies
    // when the stun ends, not when it begins.
    horse->FindComponent<IParalyzable>()->Paralyze(1);
    StepSeconds(0.9f);
    EXPECT_TRUE(horse->FindComponent<engine::AnimalRagdoll>()->IsLimp());
    EXPECT_EQ(Life(horse), 1);
    StepSeconds(0.3f);
    EXPECT_EQ(Life(horse), 0);
    EXPECT_TRUE(hero->RagdollHelper()->Ragdolled());
    StepSeconds(1.5f);
    Screenshot("horse_dead");
    // The hips bone is measured because the horse's own position would not tell a lying body from
    // a standing one.
    EXPECT_LT(Height(horse->Sceneling()->FindDeep("Hips")), 0.7f);
}

}
