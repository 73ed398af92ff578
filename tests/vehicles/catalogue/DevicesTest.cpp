/*
 * Takes fifteen kinds of vehicle through boarding, driving, a right turn and getting off, once by
 * touch and once by gamepad. Steer turns one wanted direction into whatever the device offers, so
 * the test body is the same for both. The touch points in use are shared between calls of Steer,
 * and each call lifts the old ones before it sets new ones.
 */
#include "support/Devices.h"
#include "foundation/input/touch/JoystickScript.h"
#include "vehicles/rides/Rides.h"
#include "world/crime/CrimePolicePursuitManager.h"

using namespace support;
using engine::AxisSource, engine::Input, engine::KeyCode, engine::TouchPhase, engine::Vector3;

namespace {

struct EveryKind : WithEachDevice, Rides {
    // Police in pursuit would get in the way of the drive.
    EveryKind() { director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false); }

    /// With the controls that the screen shows: pedals and arrows where it has them, else the stick.
    void Steer(engine::Vector2 way, bool hasThrottleOnTrigger) {
        if (s_Device == PlayerDevice::Gamepad) {
            // Where the trigger is the throttle, the stick only steers. For the others the trigger
            // is set to 0 and the stick carries both directions.
            Input::SimulateStick(AxisSource::RightTrigger, hasThrottleOnTrigger ? way.y : 0);
            return PushLeftStick({way.x, hasThrottleOnTrigger ? 0 : way.y});
        }
        // The map is emptied first and the old fingers are lifted where they last were. The frame
        // after that keeps an end and a new beginning of the same finger out of one frame.
        for (const auto& [finger, point] : std::exchange(m_Fingers, {}))
            Input::SimulateTouch(finger, TouchPhase::Ended, point);
        StepFrames();
        // Remembers the point that it sends, so that the next call can lift the finger there.
        const auto put = [&](int finger, engine::Vector2 point, TouchPhase phase = TouchPhase::Began) {
            Input::SimulateTouch(finger, phase, m_Fingers[finger] = point);
            StepFrames();
        };
        if (const auto pedal = engine::Scenes::FindByName("throttle")) {
            // Only forward and right have a button here, because the test asks for nothing else.
            if (way.y > 0) put(2, ScreenPointOf(pedal));
            if (way.x > 0) put(3, ScreenPointOf(engine::Scenes::FindByName("steerRight")));
        } else if (way.Length() > 0) {
            const engine::Vector2 middle = ScreenPointOf(engine::Scenes::Find<App::JoystickScript>()->Sceneling());
            // The finger lands in the middle of the stick and is then dragged 80 per unit: a way
            // of {1, 0.6} moves it by {80, 48}.
            put(2, middle);
            put(2, middle + way * 80, TouchPhase::Moved);
        }
    }

    std::map<int, engine::Vector2> m_Fingers;
};
PLAY_WITH(EveryKind, Touch, Gamepad);

TEST_P(EveryKind, IsBoardedDrivenSteeredAndLeft) {
    const FrameRate rate(30);
    // The flag tells whether the gamepad drives this kind by its trigger; touch finds out from the
    // screen instead.
    const std::pair<const char*, bool> kinds[] = {
        {"Car", true},         {"Motorbike", true},  {"CityBicycle", false},   {"MountainBike", true},
        {"Skateboard", true},  {"Gyroboard", false}, {"Unicycle", false},      {"Tank", false},
        {"JetMech", false},    {"Robot", false},     {"TRex", false},          {"Horse", false},
        {"Helicopter", false}, {"Glider", false},    {"PropellerPlane", false}};
    float yaw = 90; // each faces away from where the last one went
    for (const auto& [id, hasThrottleOnTrigger] : kinds) {
        SCOPED_TRACE(id);
        const auto vehicle = Park(id, Track, yaw = -yaw);
        StepSeconds(1);
        hero->SetPosition(vehicle->handleTrigger->Position() + Vector3::Up * 0.05f);
        StepSeconds(0.7f);
        Act(KeyCode::F, Pad::Y, "vehicleButton");
        ASSERT_TRUE(StepUntil([&] { return bool(vehicle->driver); }, 6));
        // The helicopter needs this time to rise before it takes orders.
        StepSeconds(vehicle->type == App::VehicleType::Helicopter ? 3.5f : 1.5f);
        const Vector3 start = vehicle->Position();
        Steer({0, 1}, hasThrottleOnTrigger);
        EXPECT_TRUE(StepUntil([&] { return (vehicle->Position() - start).Flat().Length() > 6; }, 6));
        Screenshot(id + DeviceSuffix());
        const Vector3 before = vehicle->Rigidbody()->Velocity().Flat();
        const bool isFollowed = vehicle->type != App::VehicleType::Gyroboard; // its camera stays as it was
        if (isFollowed)
            EXPECT_LT(Angle(director->Camera()->Sceneling()->Forward().Flat(), before), 40) << "he sees where he goes";
        Steer({1, 0.6f}, hasThrottleOnTrigger);
        // Measured on the way it moves and not on its nose, so a vehicle that turns but slides
        // straight on fails. Positive is to the right.
        EXPECT_TRUE(StepUntil(
            [&] { return SignedAngle(before, vehicle->Rigidbody()->Velocity().Flat(), Vector3::Up) > 15; }, 4));
        // A zero way releases everything and puts no new finger down, so nothing drives on while
        // he gets off.
        Steer({}, hasThrottleOnTrigger);
        vehicle->ResetVelocity();
        StepSeconds(0.5f);
        Act(KeyCode::F, Pad::Y, "vehicleButton");
        EXPECT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 6));
        vehicle->Despawn();
        ASSERT_TRUE(StepUntil([&] { return !hero->RagdollHelper()->Ragdolled(); }));
    }
}

}
