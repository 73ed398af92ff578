#include "Rides.h"
#include "vehicles/other/bikes/BikeController.h"
#include "vehicles/other/boards/PlayerSkateboardController.h"

using namespace support;
using App::StreetVehicleMode, engine::KeyCode, engine::Vector3;

namespace {

struct TwoWheelers : Rides {
    /// The greatest height of a point of the vehicle during the next seconds.
    static float Peak(const Vehicle& vehicle, float seconds, Vector3 point = {}) {
        float peak = 0;
        StepSeconds(seconds, [&] { peak = std::max(peak, vehicle->Sceneling()->PointToWorld(point).y - Origin.y); });
        return peak;
    }
};

TEST_F(TwoWheelers, MountainBikeHopsPullsAWheelieAndCrashesIntoAWall) {
    const auto bike = Park("MountainBike", {0, 0.05f, -25}, 0);
    ASSERT_TRUE(Board(bike));
    Press(KeyCode::Space, 0.5f);
    EXPECT_GT(Peak(bike, 1.5f), 0.3f);
    Hold(KeyCode::Q);
    EXPECT_GT(Peak(bike, 2.5f, {0, 0, 0.55f}), 0.25f);
    Screenshot("wheelie");
    Hold(KeyCode::Q, false);
    Hold(KeyCode::E);
    EXPECT_TRUE(StepUntil([&] { return hero->RagdollHelper()->Ragdolled(); }, 10)) << bike->Position().z;
    Hold(KeyCode::E, false);
    EXPECT_GT(bike->Position().z, Origin.z + 30);
    EXPECT_EQ(bike->streetVehicleModesHelper->Mode(), StreetVehicleMode::Free);
}

TEST_F(TwoWheelers, MotorbikeReversesShiftsUpAndBurnsNitro) {
    const auto bike = Park("Motorbike");
    const auto& engine = *bike->bikeController;
    ASSERT_TRUE(Board(bike));
    Press(KeyCode::S, 2);
    EXPECT_LT(bike->Position().x, Origin.x + Track.x - 1.5f);
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return engine.currentGear == 2; }, 7));
    Press(KeyCode::Q, 2);
    Screenshot("nitro");
    Hold(KeyCode::W, false);
    EXPECT_NEAR(engine.powerShift, 60, 3);
    EXPECT_GT(engine.Wheelie, 15);
}

TEST_F(TwoWheelers, SkateboardOlliesAndComesBackDownAVertRamp) {
    const auto board = Park("Skateboard", {-150, 0.05f, 160}, 0);
    const auto control = board->FindComponent<App::PlayerSkateboardController>();
    ASSERT_TRUE(Board(board));
    Press(KeyCode::Space);
    EXPECT_NEAR(Peak(board, 1.5f), 0.8f, 0.3f);
    Hold(KeyCode::W);
    EXPECT_TRUE(StepUntil([&] { return control->IsVertJumping; }, 6));
    Hold(KeyCode::W, false);
    StepSeconds(0.3f);
    Screenshot("vert");
    EXPECT_TRUE(StepUntil([&] { return board->Position().z < Origin.z + 176; }, 5));
    EXPECT_TRUE(board->driver);
    EXPECT_GT(board->Sceneling()->Up().y, 0.95f);
}

TEST_F(TwoWheelers, CitizensRideAndArePulledOff) {
    for (const char* id : {"CityBicycle", "MountainBike", "Skateboard", "Gyroboard", "Unicycle", "Scooter"}) {
        SCOPED_TRACE(id);
        const auto vehicle = Park(id, {0, 0.05f, 5});
        const auto citizen = SpawnPerson({0, 0, 5});
        Seat(citizen, vehicle);
        if (vehicle->IsStreetVehicle()) {
            const Vector3 start = vehicle->Position();
            EXPECT_TRUE(StepUntil([&] { return Distance(start, vehicle->Position()) > 4; }, 5));
            vehicle->FindComponent<App::IParalyzable>()->Paralyze(10);
            StepSeconds(1);
        }
        EXPECT_EQ(vehicle->driver, citizen->Sceneling());
        EXPECT_TRUE(Board(vehicle));
        EXPECT_FALSE(citizen->Sceneling()->IsChildOf(vehicle->Sceneling()));
        Press(KeyCode::F);
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 3));
        vehicle->Despawn();
        citizen->Despawn();
    }
}

TEST_F(TwoWheelers, OnlyDamageAboveFiftyThrowsTheRider) {
    const auto board = Park("Gyroboard");
    ASSERT_TRUE(Board(board));
    board->health->ApplyDamage(50, App::DamageTypes::Shot, {}, {}, 0);
    EXPECT_TRUE(board->driver);
    board->health->ApplyDamage(51, App::DamageTypes::Shot, {}, {}, 0);
    EXPECT_FALSE(board->driver);
    StepSeconds(1.1f);
    EXPECT_EQ(board->streetVehicleModesHelper->Mode(), StreetVehicleMode::Free);
}

}
