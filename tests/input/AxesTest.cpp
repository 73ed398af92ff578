#include "engine/loop/Time.h"
#include "input/InputTest.h"

using namespace App;
using engine::AxisSource;
using engine::KeyCode;

class Axes : public InputTest {};

TEST_F(Axes, SmoothKeyInput) {
    Build();
    const auto after = [&](int frames) {
        Step(frames, 0.01);
        return input->VehicleHorizontal.GetAxis();
    };
    constexpr float Frame = 0.04f; // the share of a full turn that a key adds in one
    after(2);
    Hold(KeyCode::D);
    EXPECT_NEAR(after(10), 10 * Frame, 1e-4f);
    EXPECT_EQ(after(16), 1);
    Hold(KeyCode::D, false);
    EXPECT_NEAR(after(5), 1 - 5 * Frame, 1e-4f);
    Hold(KeyCode::A);
    EXPECT_NEAR(after(1), -Frame, 1e-4f); // the opposite key starts from the middle
    engine::Time::SetScale(0.0001f);
    EXPECT_NEAR(after(9), -Frame, 1e-4f); // and every frame does while the game stands still
    engine::Time::SetScale(1);
    Tilt(AxisSource::LeftStickX, 1);
    EXPECT_GT(after(1), 0.9f); // a stick takes over
    Tilt(AxisSource::LeftStickX, 0);
    EXPECT_NEAR(after(1), -Frame, 1e-4f);
}

TEST_F(Axes, ClickWhileAStickIsHeld) {
    Build();
    std::string clicks;
    double start = 0;
    const auto owner = helper.Get();
    input->Joystick.AddOnStickClickListener(
        {owner, [&] { clicks += std::to_string(int((engine::Time::UnscaledNow() - start) * 20)) + ' '; }},
        Axes2UsedDirection::Right);
    input->Joystick.AddOnStickClickListener({owner, [&] { clicks += "left "; }}, Axes2UsedDirection::Left);
    const auto push = [&](float x, int frames) {
        start = engine::Time::UnscaledNow();
        Tilt(AxisSource::LeftStickX, x);
        Step(frames, 0.01);
        return std::exchange(clicks, {});
    };
    helper->SwitchCurrentController(ControllerType::Gamepad);
    EXPECT_EQ(push(0.85f, 110), "0 10 15 20 "); // twentieths of a second
    EXPECT_EQ(push(0.3f, 5), "");
    EXPECT_EQ(push(0.85f, 5), "0 ");
    push(0.3f, 5);
    Hold(KeyCode::JoystickButton7); // pressed sticks do not click
    EXPECT_EQ(push(-0.9f, 10), "");
    Hold(KeyCode::JoystickButton7, false);
    EXPECT_EQ(push(-0.9f, 10), "left ");

    // A key that is let go at once leaves no value to arm it again: the next press counts when a repetition would.
    helper->SwitchCurrentController(ControllerType::KeyboardMouse);
    push(0, 60);
    for (const auto& [pause, expected] : {std::pair{5, "0 "}, {60, ""}, {5, "0 "}}) {
        Hold(KeyCode::D);
        EXPECT_EQ(push(0, 10), expected) << pause;
        Hold(KeyCode::D, false);
        EXPECT_EQ(push(0, pause), "");
    }
    push(0, 30); // keys let go of their axis by and by
    helper->SwitchCurrentController(ControllerType::Gamepad);

    // Removing a listener where there is none silences nobody.
    input->Joystick.RemoveOnStickClickListener({owner, [] {}}, Axes2UsedDirection::Up);
    push(0.3f, 5);
    EXPECT_EQ(push(0.9f, 5), "0 ");
}

TEST_F(Axes, SwipeWithAStick) {
    Build();
    Tilt(AxisSource::RightStickX, 0.6f); // half, beyond the dead zone
    Step();
    EXPECT_NEAR(input->RightStick.GetAxes().Length(), 0.5f, 1e-3f);
    EXPECT_NEAR(input->ScreenPadOrStick.GetAxes().Length(), 5.625f, 0.01f);
    EXPECT_TRUE(InputHelperManager::IsGamepad());
    Tilt(AxisSource::RightStickX, 0);
    Step(8); // it falls back by and by
    engine::Input::SimulateMouseMovement({12, 0});
    Step();
    EXPECT_FALSE(input->ScreenPadOrStick.Touched()); // a free pointer only points
    Hold(KeyCode::MouseRight);
    engine::Input::SimulateMouseMovement({12, 0});
    Step();
    EXPECT_EQ(input->ScreenPadOrStick.GetAxes(), engine::Vector2(7.2f, 0)); // it goes farther than a finger
}

// Helicopters turn in physics steps, by what the mouse or a thumb has moved.
TEST_F(Axes, PhysicsStepsShareASwipeAtAnyFrameRate) {
    Build();
    Hold(KeyCode::MouseRight);
    engine::Vector2 turned;
    engine::Loop::Add(engine::Phase::Simulate, "turn", [&](float) { turned += input->ScreenPadOrStick.GetAxes(); });
    for (const int rate : {10, 30, 45, 60, 144}) {
        turned = {};
        for (int frame = 0; frame < 12; ++frame) {
            engine::Input::SimulateMouseMovement({frame % 3 ? 10.f : 0.f, 5});
            Step(1, 1.0 / rate);
        }
        Step(6, 1.0 / rate);
        EXPECT_NEAR(turned.x, 48, 0.1f) << rate;
        EXPECT_NEAR(turned.y, 36, 0.1f) << rate;
    }
    turned = {};
    Step(1, 5); // the game was loading
    engine::Input::SimulateMouseMovement({10, 0});
    Step(20);
    EXPECT_NEAR(turned.x, 6, 0.1f) << "late";
    engine::Loop::Remove("turn");
}
