/*
 * Tests the hook and the portal, two powers that are used on one point and then on another to link
 * the two. UseOn aims and presses once, so a pair of calls makes a link, and BuildWall supplies
 * surfaces to aim at. The hook tests check where the linked bodies end up and that they are let go
 * again. The portal tests send the hero, a car, a walker and a grenade through, and tell a passage
 * by the jump in position from ahead of the origin to its right.
 */
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Layers.h"
#include "support/PowerStage.h"
#include "world/abilities/hook/HookController.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/vehicles/VehicleComponents.h"

namespace {

using namespace engine;
using namespace support;

class TwoPointPower : public PowerStage {
protected:
    /// Uses the slotted power on a point, given as an offset from the origin.
    void UseOn(Vector3 offset) {
        LookAt(Origin + offset);
        // Keeps two uses in a row at least 0.6 seconds apart.
        StepSeconds(0.6f);
        FillEnergy();
        Press(PowerKey);
        // A failed ASSERT leaves only this helper; the calling test goes on.
        ASSERT_TRUE(power->IsRunning());
    }
    /// A climbable wall whose front faces -z.
    static void BuildWall(Vector3 offset, float yaw = 0) {
        const auto wall = Sceneling::Create("wall");
        wall->SetLayer(App::Layers::Climbable);
        wall->SetPose(Origin + offset, Quaternion::Euler(0, yaw, 0));
        const auto box = wall->AddComponent<BoxCollider>();
        box->SetSize({8, 8, 1});
        // Puts the foot of the front face at the wall's own position: the box spans -4 to 4
        // across, 0 to 8 up and 0 to 1 in depth. A wall at {-5, 0, 12} thus has the point {-5, 4,
        // 12} on its face.
        box->SetCenter({0, 4, 0.5f});
    }
};

class HookPairs : public TwoPointPower {
protected:
    HookPairs() { Slot("Ability.Hook"); }
    bool IsBusy() const { return power->FindComponent<App::HookController>()->IsBusy(); }
    // Waits for both signs of release, an idle controller and no object still held, as either
    // alone could leave a body hanging.
    void ExpectReleased(std::initializer_list<Ref<Sceneling>> objects) {
        EXPECT_TRUE(StepUntil([&] { return !IsBusy() && std::ranges::none_of(objects, App::BodyHold::IsHeld); }, 12));
    }
};

TEST_F(HookPairs, PinsAPersonToAWallForFiveSeconds) {
    BuildWall({-5, 0, 12});
    person = SpawnVictim({5, 0, 10});
    UseOn({-5, 4, 12});
    UseOn({5, 1.1f, 10});
    StepSeconds(0.1f);
    Screenshot("hook-rope");
    StepSeconds(4);
    // By now 4.1 seconds have passed since the second use, so he must still hang at the wall,
    // within 0.7 of the hooked point.
    EXPECT_TRUE(IsPersonDead());
    EXPECT_LT(Distance(PersonHips(), Origin + Vector3{-5, 4, 12}), 0.7f);
    ExpectReleased({person->Sceneling()});
    // Being let go must also mean falling: from a height of 4 his hips have to drop below 1,
    // unless he has been despawned by then.
    EXPECT_TRUE(StepUntil([&] { return !person->IsSpawned() || PersonHeight() < 1; }, 3));
}

TEST_F(HookPairs, SlamsTwoPeopleTogether) {
    person = SpawnVictim({-5, 0, 10});
    const auto other = SpawnVictim({5, 0, 10});
    UseOn({-5, 1.1f, 10});
    UseOn({5, 1.1f, 10});
    ExpectReleased({person->Sceneling(), other->Sceneling()});
    EXPECT_TRUE(IsPersonDead() && other->Health()->Dead());
    // They started 10 apart, and the bodies must still lie together after the release.
    EXPECT_LT(Distance(PersonHips(), other->RagdollHelper()->pelvis->Position()), 1.5f);
}

TEST_F(HookPairs, SticksAPersonToACar) {
    car = SpawnCar({-6, 0, 10});
    person = SpawnVictim({6, 0, 10});
    UseOn({-6, 0.8f, 10});
    UseOn({6, 1.1f, 10});
    StepSeconds(2);
    EXPECT_LT(Distance(PersonHips(), car->Position()), 3);
    // The person is drawn to the car and not the other way round, so the car has to stay near its
    // starting place.
    EXPECT_LT(Distance(car->Position(), Origin + Vector3{-6, 0, 10}), 3);
    ExpectReleased({person->Sceneling(), car});
}

TEST_F(HookPairs, CrashesCarsIntoEachOtherAndIntoWalls) {
    car = SpawnCar({-9, 0, 12});
    const auto other = SpawnCar({9, 0, 12});
    UseOn({-9, 0.8f, 12});
    UseOn({9, 0.8f, 12});
    ExpectReleased({car, other});
    // Measured between the middles of the cars, which began 18 apart.
    EXPECT_LT(Distance(car->Position(), other->Position()), 7);

    BuildWall({-14, 0, 14});
    UseOn({-14, 4, 14});
    // UseOn adds the origin itself, so the car's world position is turned back into an offset. The
    // car has moved since the crash, hence no fixed point.
    UseOn(car->Position() - Origin + Vector3::Up * 0.8f);
    StepSeconds(2);
    EXPECT_LT(Distance(car->Position(), Origin + Vector3{-14, 4, 14}), 4);
    ExpectReleased({car});
    // Hooked to a point 4 up, the car must come down again after its release.
    EXPECT_TRUE(StepUntil([&] { return car->Position().y < Origin.y + 2.5f; }, 5))
        << "it stays at height " << car->Position().y - Origin.y;
}

TEST_F(HookPairs, ThrowsALightBodyAndGivesEverythingBackWhenUnslotted) {
    BuildWall({-5, 0, 12});
    const auto crate = Sceneling::Create("crate");
    crate->SetLayer(App::Layers::Impact);
    crate->SetPosition(Origin + Vector3{5, 0.5f, 10});
    crate->AddComponent<BoxCollider>();
    crate->AddComponent<Body>()->SetMass(5);
    UseOn({5, 0.6f, 10});
    UseOn({-5, 3, 12});
    ExpectReleased({crate});
    EXPECT_LT(Distance(crate->Position(), Origin + Vector3{-5, 3, 12}), 3);

    person = SpawnVictim({5, 0, 10});
    UseOn({-3, 4, 12});
    UseOn({5, 1.1f, 10});
    StepSeconds(1);
    // Swaps the power while the person is still held, which has to end the hold. IsBusy looks in
    // the slotted power and no longer helps, so the body itself is asked.
    Slot("Ability.Shark");
    StepFrames();
    EXPECT_FALSE(App::BodyHold::IsHeld(person->Sceneling()));
    // The pelvis must have its gravity back, or he would float on after the release.
    EXPECT_TRUE(person->RagdollHelper()->pelvis->FindComponent<Body>()->UsesGravity());
}

/// One portal ahead of the hero, and one on a wall to his right that faces him.
class PortalPair : public TwoPointPower {
protected:
    // The walls come first, because each portal needs a surface at the point aimed at. The two
    // uses here are the first and second; a test that calls UseOn again makes the third.
    PortalPair() {
        Slot("Ability.Portal");
        BuildWall({0, 0, 14});
        BuildWall({20, 0, 0}, 90);
        UseOn({0, 1.5f, 14});
        Screenshot("portal-first");
        UseOn({20, 1.5f, 0});
    }
};

TEST_F(PortalPair, HeroWalksThroughAtEveryFrameRate) {
    for (const int fps : FrameRates) {
        hero->Sceneling()->SetPose(Origin + Vector3{0, 0, 7}, {});
        LookAt(Origin + Vector3{0, 1.5f, 14});
        const FrameRate rate(fps);
        StepSeconds(1.2f);
        Hold(KeyCode::W);
        // He only walks forward from x = 0, so getting beyond 15 to the right takes a passage
        // through the portal.
        EXPECT_TRUE(StepUntil([&] { return hero->Position().x > Origin.x + 15; }, 4)) << fps;
        Hold(KeyCode::W, false);
        // The right-hand wall faces -x, so he must come out looking that way, turned from the +z
        // in which he went in.
        EXPECT_LT(hero->Sceneling()->Forward().x, -0.8f) << fps;
        StepSeconds(1);
        EXPECT_NEAR(hero->Position().y, Origin.y, 0.2f) << fps;
    }
}

TEST_F(PortalPair, CarDrivesThroughWithItsDriver) {
    const auto vehicle = SpawnVehicle("Vehicle.Hatchback", {0, 0, 4});
    hero->Sceneling()->SetPose(Origin + Vector3{3, 0, 2}, {});
    StepSeconds(0.5f);
    Seat(hero, vehicle);
    Hold(KeyCode::W);
    ASSERT_TRUE(StepUntil([&] { return vehicle->Sceneling()->Position().x > Origin.x + 10; }, 6));
    StepSeconds(0.3f);
    // The speed turns with the car: it went in along +z and has to leave along -x.
    EXPECT_LT(vehicle->Rigidbody()->Velocity().x, -4);
    // The driver has to be carried over along with the car.
    EXPECT_LT(Distance(hero->Position(), vehicle->Sceneling()->Position()), 2);
}

TEST_F(PortalPair, ShowsTheOtherSideAndClosesOnTheThirdUse) {
    car = SpawnCar({12, 0, 1}, 30);
    hero->Sceneling()->SetPose(Origin + Vector3{1.5f, 0, 8}, {});
    LookAt(Origin + Vector3{-1, 1.5f, 14});
    for (int frame = 0; frame < 12; ++frame) Screenshot("portal-view");

    hero->Sceneling()->SetPose(Origin + Vector3{0, 0, 7}, {});
    // This third use must close the pair. Walking on for three seconds then leaves him in front of
    // the wall instead of far to the right.
    UseOn({0, 1.5f, 14});
    Hold(KeyCode::W);
    StepSeconds(3);
    EXPECT_LT(hero->Position().x, Origin.x + 5);
}

TEST_F(PortalPair, PeopleAndThrownThingsPass) {
    person = SpawnPerson({0, 0, 10}, 0).As<App::HumanAgent>();
    Vector3 step = person->Position();
    const auto walk = [&] {
        if (person->Position().x > Origin.x + 15) return true;
        // Moves him by a counter of its own, not from where he stands. The check above must
        // therefore come first: one more step after the passage would put him back on the entry
        // side.
        person->Sceneling()->SetPosition(step += Vector3::Forward * 0.04f);
        return false;
    };
    EXPECT_TRUE(StepUntil(walk, 4));
    StepSeconds(0.5f);
    EXPECT_GT(person->Position().x, Origin.x + 15) << "he is back where he was";
    EXPECT_NEAR(PersonHeight(), 1, 0.4f);
    person->Despawn();

    const auto grenade = Place("Assets/templates/thrown/Grenade.blueprint.json", {0.5f, 1.8f, 9});
    // At 14 a second the grenade covers the 5 to the wall in about 0.36 seconds, well within the
    // limit of 1 below.
    grenade->FindComponent<Body>()->SetVelocity({0, 1, 14});
    ASSERT_TRUE(StepUntil([&] { return grenade->Position().x > Origin.x + 10; }, 1));
    StepSeconds(0.1f);
    EXPECT_LT(grenade->FindComponent<Body>()->Velocity().x, -8);
}

// Needs no walls, so it builds on TwoPointPower directly, with both portals on the ground.
TEST_F(TwoPointPower, HeroPassesOnceBetweenFloorPortalsAndStaysAboveGround) {
    Slot("Ability.Portal");
    UseOn({0, 0, 8});
    UseOn({14, 0, 10});
    LookAt(Origin + Vector3{0, 0, 8});
    Screenshot("portal-floor");
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return hero->Position().x > Origin.x + 10; }, 4));
    Hold(KeyCode::W, false);
    StepSeconds(3);
    // Three seconds later he must still be at the far portal, not sent back through it or sunk
    // into the ground.
    EXPECT_GT(hero->Position().x, Origin.x + 10);
    EXPECT_NEAR(hero->Position().y, Origin.y, 0.2f);
}

}
