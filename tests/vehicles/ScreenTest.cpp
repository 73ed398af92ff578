/*
 * Checks what the player sees and touches around a vehicle: the camera, the buttons offered, the
 * touch controls and the radio on a gamepad. The tests drive through CarTest and then look up
 * screen elements by name. The phone fixture switches the device mode for its whole lifetime, so
 * the same vehicles can be driven by simulated fingers.
 */
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"
#include "frontend/hud/vehicle/VehicleView.h"
#include "support/Devices.h"
#include "vehicles/Cars.h"
#include "world/characters/damage/Health.h"
#include "world/sound/RadioPlayer.h"
#include "world/vehicles/damage/WheelDeformation.h"

namespace cars {

class VehicleScreen : public CarTest {
protected:
    static bool IsSeen(const char* name) {
        const auto element = engine::Scenes::FindByName(name);
        // A group with alpha 0 hides what is inside it though the element still exists, so both
        // are checked. An element without a group counts as seen as soon as it is found, and a
        // missing one as unseen.
        const auto group = element ? element->FindInParents<engine::CanvasGroup>() : nullptr; // also around it
        return element && (!group || group->Alpha() > 0);
    }
};

TEST_F(VehicleScreen, PutsTheCameraBehindTheCarAndGivesItBack) {
    const auto camera = director->Camera()->Sceneling();
    const float atRest = director->Camera()->FieldOfView();
    const auto car = SpawnVehicle("Vehicle.Car", {3, 0, 0}, 180);
    ASSERT_TRUE(Enter(car));
    EXPECT_TRUE(IsSeen("vehicleButton"));
    Press(KeyCode::W, 4);
    Screenshot("driving", 960, 540);
    const Vector3 seen = car->Sceneling()->PointToLocal(camera->Position());
    EXPECT_LT(seen.z, -4);
    EXPECT_GT(seen.y, 1.5f);
    EXPECT_LT(std::abs(seen.x), 1);
    const float fast = director->Camera()->FieldOfView();
    EXPECT_GT(fast, atRest + 2) << "the road rushes past";
    // The first Escape opens the menu and the second closes it, so the view is compared with the
    // game running again.
    for (int menu = 0; menu < 2; ++menu) {
        Press(KeyCode::Escape);
        StepFrames(10);
    }
    EXPECT_TRUE(IsSeen("vehicleButton"));
    EXPECT_NEAR(director->Camera()->FieldOfView(), fast, 2) << "after a menu, too"; // it has rolled on

    Press(KeyCode::S, 1.8f);
    ASSERT_TRUE(Leave());
    StepSeconds(2);
    EXPECT_LT(Distance(camera->Position(), hero->Position()), 6);
    EXPECT_NEAR(director->Camera()->FieldOfView(), atRest, 0.01f);
    EXPECT_FALSE(IsSeen("vehicle"));
}

TEST_F(VehicleScreen, OffersNoCarThatLiesOnItsRoof) {
    const auto car = SpawnVehicle("Vehicle.Car", {2, 0, 0});
    PutHeroAt(Origin);
    // Shows that he stands close enough for the offer, so that its absence later is due to the
    // roof and not to the distance.
    EXPECT_TRUE(IsSeen("vehicleButton"));
    car->Sceneling()->SetPose(car->Position() + Vector3::Up * 1.5f, engine::Quaternion::Euler(0, 0, 180));
    StepSeconds(1.5f);
    EXPECT_FALSE(IsSeen("vehicleButton"));
}

struct OnATouchScreen {
    OnATouchScreen() { InputModeProvider::DeviceMode = InputModeProvider::MOBILE; }
    ~OnATouchScreen() { InputModeProvider::DeviceMode = InputModeProvider::PC; }
};
// OnATouchScreen comes first among the bases, so the mode is set before CarTest is built and goes
// back to PC after it is torn down. The mode is static and would otherwise reach later tests.
class VehicleScreenOnPhone : OnATouchScreen, public VehicleScreen {};

TEST_F(VehicleScreenOnPhone, ThumbsGetInDriveSteerAndGetOut) {
    const auto touch = [](int finger, const char* button, engine::TouchPhase phase) {
        // Looked up anew for each touch, as the button must exist and may have moved. The two
        // frames afterwards let one phase be read before the next one comes.
        const Vector3 place = engine::Scenes::FindByName(button)->Position();
        engine::Input::SimulateTouch(finger, phase, {place.x, place.y});
        StepFrames(2);
    };
    using enum engine::TouchPhase;
    const auto car = SpawnVehicle("Vehicle.Car", {1.5f, 0, 0});
    StepSeconds(1);
    for (const auto phase : {Began, Ended}) touch(1, "vehicleButton", phase);
    ASSERT_TRUE(StepUntil([&] { return IsHeroAtWheel(car); }, 5));
    StepFrames(3);
    // Two finger numbers, so that the second touch does not replace the first and both buttons
    // stay down together.
    touch(1, "throttle", Began);
    touch(2, "steerRight", Began);
    StepSeconds(2);
    EXPECT_GT(Speed(car), 4);
    EXPECT_GT(car->Rigidbody()->AngularVelocity().y, 0.5f);
    touch(1, "throttle", Ended);
    touch(2, "steerRight", Ended);
    Screenshot("Vehicle.Phone", 960, 540);
    car->ResetVelocity();
    for (const auto phase : {Began, Ended}) touch(1, "vehicleButton", phase);
    EXPECT_TRUE(StepUntil([&] { return IsHeroOnFoot(); }, 5));
}

TEST_F(VehicleScreen, OffersTheEquipmentOfEachVehicle) {
    const std::pair<const char*, List<std::string>> cases[] = {
        {"Vehicle.Firetruck", {"waterShootButton", "crosshair", "job"}},
        {"Vehicle.ClownCar", {"waterShootButton"}},
        {"Vehicle.FoodTruck", {"fastFoodDeliveryButtons", "job"}},
        {"Vehicle.GarbageTruck", {"capacityBar_PC", "job"}},
        {"Vehicle.Car", {}},
    };
    for (const auto& [id, offered] : cases) {
        const auto car = SpawnVehicle(id, {5, 0, 0});
        ASSERT_TRUE(Enter(car));
        StepSeconds(1);
        Screenshot(id, 960, 540);
        // The full list is checked for each vehicle, so what it must not offer counts too. For
        // Vehicle.Car, with nothing listed, all eight have to be hidden.
        for (const char* name : {"waterShootButton", "crosshair", "job", "fastFoodDeliveryButtons", "capacityBar_PC",
                                 "wheelie", "forms", "trailerAddButton"})
            EXPECT_EQ(IsSeen(name), offered.Contains(name)) << id << ": " << name;
        ASSERT_TRUE(Leave());
        Discard(car);
    }
}

TEST_F(VehicleScreen, WhatFiresOnAGamepadLeavesTheRadioAlone) {
    const auto radio = ServiceLocator::Get<RadioPlayer>();
    for (const auto& [id, isSwitched] : {std::pair{"Vehicle.Car", true}, {"Vehicle.ClownCar", false}}) {
        const auto car = SpawnVehicle(id, {5, 0, 0});
        ASSERT_TRUE(Enter(car));
        // Puts both rounds on the same station, so a switch in the first does not carry over into
        // the second. The name is read before the pad is touched.
        radio->StarRadio(0, false);
        StepSeconds(1);
        const std::string station = radio->Name();
        Press(Pad::B); // from now on he plays with it
        Press(Pad::RB);
        EXPECT_EQ(radio->Name() != station, isSwitched) << id;
        ASSERT_TRUE(Leave());
        Discard(car);
    }
}

}
