/*
 * Flies a station's two drones by key presses and checks what they do to the world: photos taken,
 * parcels carried and released, cars left behind. A test gets its drone from Launch, which has to
 * find the hero on foot; F later gives the drone up and leaves him at the station's exit point.
 * The photo test repeats at a list of frame rates, the others run at one. DeliveryProbe serves
 * both the photo test, as a listener, and the parcel test, as a movable goal.
 */
#include "Heavy.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/MessageID.h"
#include "world/population/vehicles/RandomVehicleSpawner.h"
#include "world/vehicles/aircraft/drones/DronePackage.h"
#include "world/vehicles/aircraft/drones/DroneParts.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

namespace {

struct Drones : HeavyGround {
    /// Through the station's screen.
    Vehicle Launch(int index) {
        hero->SetPosition(station->ExitPoint->Position());
        StepSeconds(1);
        Press(KeyCode::E);
        StepSeconds(0.3f);
        EXPECT_TRUE(Shows(PanelType::DroneStation));
        Screenshot("drone_station");
        // Index 0 is what the screen opens on, so Enter alone takes it; any other index goes
        // exactly one step to the right.
        if (index) Press(KeyCode::Right);
        Press(KeyCode::Enter);
        // These checks are EXPECT, since the ASSERT macros do not compile in a function that
        // returns a value. Callers therefore assert the returned vehicle before they use it.
        EXPECT_TRUE(StepUntil([&] { return Shows(PanelType::Drone); }, 2));
        StepSeconds(0.5f); // input is held back after a menu
        return hero->GetVehicle();
    }

    Ref<DroneStation> station = engine::Scenes::Find<DroneStation>();
};

// The destination is the component's own sceneling, so a test moves the goal by moving that. The
// photo handler ignores both payloads and just counts calls.
struct DeliveryProbe final : engine::Component, IDroneDeliveryObjective {
    ENGINE_TYPE(DeliveryProbe)
public:
    Ref<engine::Sceneling> DeliveryDestination() const override { return Sceneling(); }
    void OnPhoto(const engine::Payload&, const engine::Payload&) { ++photos; }
    int photos = 0;
};

struct DronesAtRate : Drones, testing::WithParamInterface<int> {
    // Bases are built before members, so the ground is ready when the rate is set, and the member
    // is destroyed before the ground is.
    FrameRate rate{GetParam()};
};
INSTANTIATE_TEST_SUITE_P(FrameRates, DronesAtRate, testing::ValuesIn(FrameRates));

TEST_P(DronesAtRate, CameraDroneFliesHoversTakesPhotosAndIsReleased) {
    const auto drone = Launch(0);
    ASSERT_TRUE(drone);
    const Vector3 start = drone->Position();
    Press(KeyCode::Up, 1);
    // Height is left out of the comparison because Up does make the drone climb.
    EXPECT_LT(Distance(drone->Position().Flat(), start.Flat()), 0.5f) << "the arrow keys are the right stick only";
    // Half a second of Right turns it by about 45 degrees, so W then carries it along x as well as
    // z. The pause after that lets it come to rest before its speed is read.
    Press(KeyCode::Right, 0.5f);
    Press(KeyCode::W, 1.5f);
    Screenshot("drone");
    StepSeconds(2.5f);
    EXPECT_NEAR(Yaw(drone), 45, 5);
    EXPECT_GT(drone->Position().x - station->Position().x, 12);
    EXPECT_GT(Height(drone), 5);
    EXPECT_LT(Speed(drone), 0.1f);

    const auto probe = engine::Sceneling::Create("probe")->AddComponent<DeliveryProbe>();
    ServiceLocator::SubscribeMessage(MessageID::Drones::TakeCameraPhoto, probe.Get(), &DeliveryProbe::OnPhoto);
    Press(KeyCode::T);
    StepSeconds(0.3f);
    ASSERT_TRUE(Shows(PanelType::DroneCameraMode));
    EXPECT_FALSE(drone->AllRenderers[0]->IsEnabled());
    Screenshot("drone_camera");
    Press(KeyCode::Enter);
    // Nothing is stepped in between, so the message must have arrived by the time Press returns.
    EXPECT_EQ(probe->photos, 1);
    Screenshot("drone_photo");
    Press(KeyCode::T);
    EXPECT_TRUE(Shows(PanelType::Drone));
    EXPECT_TRUE(drone->AllRenderers[0]->IsEnabled());

    Press(KeyCode::F);
    // The handle is const and was set before; it reads false because the drone itself is gone.
    EXPECT_FALSE(drone);
    EXPECT_LT(Distance(hero->Position(), station->ExitPoint->Position()), 0.3f);
    ExpectOnFoot();
}

TEST_F(Drones, WhatHeCameInWaitsUntilHeLands) {
    hero->SetPosition(station->ExitPoint->Position());
    const Vector3 street = station->Position() - Origin + Vector3{0, 0, -8};
    const Vehicle own = SpawnVehicle("Vehicle.Car", street),
                  other = SpawnVehicle("Vehicle.Car", street + Vector3{8, 0, 0}),
                  tank = SpawnVehicle("Vehicle.Tank", street + Vector3{16, 0, 0});
    tank->FindComponent<DistantTankDestroyer>()->SpawnPoint =
        engine::Sceneling::Create("point")->AddComponent<TankSpawnPoint>();
    tank->IsPlayerOwner = true;
    // He has to have driven this car and left it before the launch, as that makes it the one he
    // came in.
    Seat(hero, own);
    hero->CarDriver()->Stop();
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
    const auto drone = Launch(0);
    ASSERT_TRUE(drone);
    // One jump of 500 along z takes him far from the three vehicles at once. The plain car is the
    // control: were it still there, the survival of the other two would prove nothing.
    drone->SetPosition(drone->Position() + Vector3{0, 40, 500});
    StepSeconds(1.5f);
    EXPECT_FALSE(other->IsSpawned());
    Press(KeyCode::F);
    StepSeconds(1);
    EXPECT_TRUE(own->IsSpawned() && tank->IsSpawned());
}

TEST_F(Drones, ParcelIsReleasedOnlyAtItsDestination) {
    const auto drone = Launch(1);
    ASSERT_TRUE(drone);
    const auto module = drone->GetVehicleComponent<DronePackageModule>();
    ASSERT_TRUE(module);
    const auto parcel = engine::Scenes::Find<DronePackage>();
    drone->SetPosition(parcel->Position() + Vector3::Up * 2);
    StepSeconds(0.3f);
    Press(KeyCode::R);
    ASSERT_TRUE(module->IsPackageAttached());
    Press(KeyCode::W, 1);
    Screenshot("drone_parcel");
    StepSeconds(2);
    EXPECT_LT(Distance(parcel->Position(), drone->Position()), 1.3f);

    const float start = Height(drone);
    // With a start of 5 it must pass 17 after two seconds of Up, then be back below 13 after two
    // seconds of Down.
    Press(KeyCode::Up, 2);
    EXPECT_GT(Height(drone), start + 12);
    Press(KeyCode::Down, 2);
    EXPECT_LT(Height(drone), start + 8) << "it sinks as fast as it climbs";

    const auto goal = engine::Sceneling::Create("goal")->AddComponent<DeliveryProbe>();
    module->DeliveryObjective = goal;
    // The limit lies between the two distances: at 4.3 R must leave the parcel attached, at 3.7 it
    // must release it. The far one comes first, since a released parcel could not be tested again.
    for (const float distance : {4.3f, 3.7f}) {
        goal->Sceneling()->SetPosition(parcel->Position() + Vector3::Right * distance);
        Press(KeyCode::R);
        EXPECT_EQ(module->IsPackageAttached(), distance > 4);
    }
    StepSeconds(1.5f);
    EXPECT_NEAR(Height(parcel), 0.25f, 0.1f);

    // Under a drone that comes down on a deck it stands on the boards, carried or left there.
    const auto deck = engine::Sceneling::Create("deck");
    // The deck is just 5 cm thick, so a parcel pressed down by the drone could easily end up below
    // it. Comparing the two heights tells on which side it is.
    deck->AddComponent<engine::BoxCollider>()->SetSize({6, 0.05f, 6});
    deck->SetLayer(Layers::Ground);
    deck->SetPosition(parcel->Position() + Vector3{20, 2, 0});
    drone->SetPosition(parcel->Position() + Vector3::Up * 9);
    StepSeconds(0.3f);
    drone->SetPosition(parcel->Position() + Vector3::Up);
    StepSeconds(0.3f);
    Press(KeyCode::R);
    ASSERT_TRUE(module->IsPackageAttached());
    // The drone's origin is 0.3 above the deck's, which leaves hardly any room for the parcel that
    // it carries underneath.
    drone->SetPosition(deck->Position() + Vector3::Up * 0.3f);
    StepSeconds(0.5f);
    EXPECT_GT(parcel->Position().y, deck->Position().y);
    // F gives up the drone with the parcel still attached, so this covers the parcel that is left
    // behind rather than released with R.
    Press(KeyCode::F);
    StepSeconds(1.5f);
    EXPECT_GT(parcel->Position().y, deck->Position().y);
}

}

ENGINE_DESCRIBE(DeliveryProbe) {}
