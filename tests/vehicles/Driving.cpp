#include "support/Vehicles.h"
#include "vehicles/VehicleModesHandler.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Vector3;

class Driving : public VehicleGround {
protected:
    bool IsHeroAtWheel(const Vehicle& car) const {
        return car->driver == hero->Sceneling() && car->vehicleModesHandler->Mode() == VehicleMode::Player;
    }
    bool IsHeroOnFoot() const { return !hero->FindComponent<CarDriver>()->Running(); }
};

TEST_F(Driving, HeroGetsInDrivesAndGetsOut) {
    const auto car = SpawnVehicle("Vehicle.Car", {1.5f, 0, 0});
    StepSeconds(1);
    Screenshot("a0");
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return IsHeroAtWheel(car); }, 5));
    Screenshot("a1");
    Press(KeyCode::W, 2);
    Screenshot("a2");
    EXPECT_GT(Speed(car), 8);
    Hold(KeyCode::S);
    EXPECT_TRUE(StepUntil([&] { return Speed(car) < 0.6f; }, 2));
    Hold(KeyCode::S, false);
    Press(KeyCode::F);
    EXPECT_TRUE(StepUntil([&] { return IsHeroOnFoot(); }, 3));
    Screenshot("a3");
}

}
