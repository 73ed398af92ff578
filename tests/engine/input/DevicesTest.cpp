/*
 * Drives the input system with simulated presses and raw SDL events, and the loop with window
 * events, and checks what the game sees in each frame. Changes are queued and shown by later
 * updates, so the tests advance frames between causing something and asking for it. Input is
 * shared by the whole process, which is why the fixture releases it before and after each test.
 * The window tests go through SDL's own queue and open a headless window if there is none yet.
 */
#include "engine/input/Input.h"
#include "engine/input/InputAxis.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include <SDL.h>

using namespace engine;

namespace {

struct InputTest : testing::Test {
    void SetUp() override {
        Input::ReleaseAll();
        // Releases are shown by updates as well, so a few frames pass before the next test may
        // ask.
        Frames(3);
    }
    void TearDown() override { SetUp(); }
    static void Frames(int count) {
        while (count--) Input::Update(0.1f);
    }
};

/// "down held", "up" ... of a key in this frame.
std::string Tell(KeyCode key) {
    // A key counts as held in the frame it goes down but not in the frame it goes up, so a press
    // reads "down held" and a release "up".
    return std::string(Input::WentDown(key) ? "down " : "") + (Input::IsHeld(key) ? "held" : "") +
           (Input::WentUp(key) ? "up" : "");
}

}

TEST_F(InputTest, EachPressIsSeenForAFrameHoweverShort) {
    const KeyCode key = KeyCode::Space;
    // Four changes within one frame are told one per update, in order; otherwise a quick tap would
    // be lost.
    for (const bool isDown : {true, false, true, false}) Input::Simulate(key, isDown); // twice within one frame
    for (const char* told : {"down held", "up", "down held", "up", ""}) {
        Input::Update(0.02f);
        EXPECT_EQ(Tell(key), told);
    }
    Input::Simulate(key, true);
    Frames(2);
    EXPECT_EQ(Tell(key), "held");
    EXPECT_FALSE(Input::AnyWentDown());
}

// On a slow phone he went on shooting for seconds after he had stopped tapping.
TEST_F(InputTest, PressesFasterThanTheFramesDoNotPileUp) {
    const auto change = [](bool isDown) {
        Input::Simulate(KeyCode::MouseLeft, isDown);
        Input::SimulateTouch(7, isDown ? TouchPhase::Began : TouchPhase::Ended, {50, 50});
    };
    int presses = 0, touches = 0;
    for (int frame = 0; frame < 40; ++frame) {
        // Two changes arrive per frame but a frame can show one, so 40 frames give 20 presses.
        // What cannot be shown in time is dropped instead of being played later.
        change(true), change(false), Frames(1);
        presses += Input::WentDown(KeyCode::MouseLeft);
        touches += !Input::Touches().IsEmpty() && Input::Touches()[0].phase == TouchPhase::Began;
    }
    EXPECT_EQ(presses, 20);
    EXPECT_EQ(touches, 20);
    Frames(4);
    EXPECT_FALSE(Input::IsHeld(KeyCode::MouseLeft));
    EXPECT_TRUE(Input::Touches().IsEmpty());

    // Seven changes end with a press. Shortening the queue may skip taps in between but has to
    // keep the final state.
    for (const bool isDown : {true, false, true, false, true, false, true}) change(isDown);
    Frames(4);
    EXPECT_TRUE(Input::IsHeld(KeyCode::MouseLeft)) << "the last one lasts";
    EXPECT_EQ(Input::Touches().Count(), 1);
}

TEST_F(InputTest, TouchesKeepTheirIdsAndAreNoMouse) {
    SDL_Event event{};
    // SDL gives fingers from 0 to 1 with y going down. On 200 by 100, (0.5, 0.25) becomes (100,
    // 75) because y goes up here.
    Input::SetScreen({200, 100}, 1);
    const auto finger = [&](uint32_t type, int64_t id, float x, float y) {
        event.type = type, event.tfinger.fingerId = id, event.tfinger.x = x, event.tfinger.y = y;
        Input::Handle(event);
    };
    finger(SDL_FINGERDOWN, 900, 0.5f, 0.25f);
    finger(SDL_FINGERDOWN, 700, 0, 1);
    event = {};
    // SDL also reports touches as mouse clicks under this id. They must be ignored, or one tap
    // would count as both.
    event.type = SDL_MOUSEBUTTONDOWN, event.button.which = SDL_TOUCH_MOUSEID, event.button.button = SDL_BUTTON_LEFT;
    Input::Handle(event);
    Input::Update(0.02f);
    ASSERT_EQ(Input::Touches().Count(), 2);
    EXPECT_EQ(Input::Touches()[0].position, (Vector2{100, 75}));
    EXPECT_FALSE(Input::IsHeld(KeyCode::MouseLeft));
    EXPECT_TRUE(Input::Pointer().wentDown);
    EXPECT_EQ(Input::Pointer().position, (Vector2{100, 75}));
    EXPECT_EQ(Input::LastDevice(), InputDevice::Touch);

    finger(SDL_FINGERUP, 900, 0.5f, 0.5f);
    Input::Update(0.02f);
    // A lifted finger stays in the list for one frame as Ended, and is gone in the next.
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_TRUE(Input::Pointer().wentUp);
    finger(SDL_FINGERMOTION, 700, 0.5f, 1);
    Input::Update(0.02f);
    ASSERT_EQ(Input::Touches().Count(), 1);
    // The second finger is now first in the list but keeps the id it got when it came down.
    EXPECT_EQ(Input::Touches()[0].id, 1);
    // From x = 0 to half of 200 is a movement of 100.
    EXPECT_EQ(Input::Touches()[0].delta, (Vector2{100, 0}));
    EXPECT_FALSE(Input::Pointer().isHeld); // a second finger does not take over
}

TEST_F(InputTest, APhonesBackKeyIsEscape) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN, event.key.keysym.scancode = SDL_SCANCODE_AC_BACK;
    Input::Handle(event);
    Input::Update(0.02f);
    EXPECT_TRUE(Input::WentDown(KeyCode::Escape));
}

TEST_F(InputTest, AxesMergeTheirSources) {
    // At speed 2 the value grows by 0.2 in a frame of 0.1 seconds and stops at 1. Keys and stick
    // share the name "Move" and are read as one axis.
    InputAxis keys{.m_Name = "Move", .m_Positive = KeyCode::D, .m_Negative = KeyCode::A, .m_Speed = 2, .m_Fall = 5};
    InputAxis stick{.m_Name = "Move", .m_Source = AxisSource::LeftStickX, .m_DeadZone = 0.2f};
    InputAxis look{.m_Name = "Look", .m_Source = AxisSource::MouseX, .m_Scale = 0.5f};
    Input::SetAxes({keys, stick, look});
    Input::Simulate(KeyCode::D, true);
    Input::Update(0.1f);
    EXPECT_EQ(Input::RawAxis("Move"), 1);
    EXPECT_FLOAT_EQ(Input::Axis("Move"), 0.2f);
    Frames(5);
    EXPECT_EQ(Input::Axis("Move"), 1);
    Input::Simulate(KeyCode::D, false);
    Input::Simulate(KeyCode::A, true);
    Input::Update(0.1f);
    // Turning from 1 starts again at 0 and goes one step of 0.2 the other way, so the player does
    // not glide on.
    EXPECT_FLOAT_EQ(Input::Axis("Move"), -0.2f); // snaps over 0

    Input::SimulateStick(AxisSource::LeftStickX, 0.6f);
    Input::Simulate(KeyCode::A, false);
    Frames(3);
    // What lies beyond the dead zone is stretched to the full range: (0.6 - 0.2) / (1 - 0.2) =
    // 0.5.
    EXPECT_FLOAT_EQ(Input::RawAxis("Move"), 0.5f);
    Input::SimulateStick(AxisSource::LeftStickX, -0.15f);
    Input::SimulateMouseMovement({8, 0});
    Input::Update(0.1f);
    EXPECT_EQ(Input::RawAxis("Move"), 0);
    // Mouse movement of 8 times the scale 0.5 is 4. It belongs to a single frame, so the next one
    // reads 0.
    EXPECT_EQ(Input::Axis("Look"), 4);
    Input::Update(0.1f);
    EXPECT_EQ(Input::Axis("Look"), 0);
    EXPECT_EQ(Input::Axis("Nobody"), 0);
}

TEST_F(InputTest, SticksGoTheSameWayHoweverFarTheyArePushed) {
    Input::SetAxes({{.m_Name = "X", .m_Source = AxisSource::RightStickX, .m_DeadZone = 0.2f},
                    {.m_Name = "Y", .m_Source = AxisSource::RightStickY, .m_DeadZone = 0.2f}});
    const auto push = [](Vector2 tilt) {
        Input::SimulateStick(AxisSource::RightStickX, tilt.x);
        Input::SimulateStick(AxisSource::RightStickY, tilt.y);
        Input::Update(0.1f);
        return Vector2(Input::RawAxis("X"), Input::RawAxis("Y"));
    };
    for (const Vector2 way :
         {Vector2{1, 0}, Vector2{0.6f, -0.8f}, Vector2{-0.7071f, 0.7071f}, Vector2{0.9f, 0.4359f}}) {
        // Both axes must be scaled together. Taken apart, half of (0.6, -0.8) would become (0.125,
        // -0.25) and point elsewhere.
        const Vector2 full = push(way), half = push(way / 2);
        EXPECT_NEAR(full.Length(), 1, 1e-3f) << way.x;
        EXPECT_NEAR((half.Unit() - full).Length(), 0, 1e-3f) << way.x;
        // A plain stretch gives (0.5 - 0.2) / 0.8 = 0.375, which the tolerance admits.
        EXPECT_NEAR(half.Length(), 0.34f, 0.05f) << way.x;
    }
    // The tilt is 0.27 long, more than the dead zone of 0.2, so judging by length alone would not
    // bring it to rest.
    EXPECT_EQ(push({0.19f, -0.19f}), Vector2()); // a worn stick at rest
    EXPECT_EQ(push({0.1f, 0.6f}).x, 0);          // nobody pushes quite straight
}

TEST_F(InputTest, AxesComeFromContent) {
    Loop::RunStartUp();
    Input::Simulate(KeyCode::Up, true);
    Loop::Step(0.1);
    EXPECT_EQ(Input::RawAxis("Vertical"), 1);
    // Takes away the axes that start-up loaded, so later tests do not find them.
    Input::SetAxes({});
}

TEST(Window, PausesTheGameWhileAnotherHasTheFocus) {
    if (!Window::IsOpen()) Window::Open({.width = 64, .height = 64, .isHeadless = true});
    static std::string news; // the listeners stay
    const auto tell = [&](uint8_t what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        // The event waits in SDL's queue until the step below fetches it.
        SDL_PushEvent(&event);
        Loop::Step(0.02);
    };
    Platform::Paused().Add([] { news += "paused "; });
    Platform::Resumed().Add([] { news += "resumed "; });
    for (const uint8_t what : {SDL_WINDOWEVENT_FOCUS_LOST, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED,
                               SDL_WINDOWEVENT_FOCUS_GAINED})
        tell(what);
    // Losing the focus and being minimized make one pause, and the two events that undo them make
    // one return.
    EXPECT_EQ(news, "paused resumed ");
    tell(SDL_WINDOWEVENT_FOCUS_LOST);
    const double time = Time::Now(), realTime = Time::UnscaledNow();
    // Fifty steps of 0.02 are one second, which passes in real time while game time stands still.
    for (int frame = 0; frame < 50; ++frame) Loop::Step(0.02);
    EXPECT_NEAR(Time::Now(), time, 0.001);
    EXPECT_NEAR(Time::UnscaledNow(), realTime + 1, 0.001) << "what loads goes on";
    tell(SDL_WINDOWEVENT_FOCUS_GAINED);
    Loop::Step(0.02);
    // Two steps have run since the focus came back, but the one that brought the news does not
    // move game time.
    EXPECT_NEAR(Time::Now(), time + 0.02, 0.001);
}

TEST(ClosedWindow, EndsTheGame) {
    if (!Window::IsOpen()) Window::Open({.width = 64, .height = 64, .isHeadless = true});
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    Loop::Step(0.02);
    EXPECT_TRUE(Loop::IsQuitting());
    Loop::ShutDown();
}
