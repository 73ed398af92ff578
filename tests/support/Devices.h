#pragma once
#include "engine/input/InputAxis.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectTransform.h"
#include "foundation/input/InputModeProvider.h"
#include "support/Steps.h"

/// Plays screens with a mouse, a finger or a gamepad, so that one test serves all three.
namespace support {

enum class PlayerDevice { Mouse, Touch, Gamepad };
inline void PrintTo(PlayerDevice device, std::ostream* out) {
    *out << std::array{"Mouse", "Touch", "Gamepad"}[size_t(device)];
}

namespace Pad {
using engine::KeyCode;
// The formatter takes X and Y for the macros of that name.
// clang-format off
constexpr KeyCode A = KeyCode::JoystickButton0, B = KeyCode::JoystickButton1;
constexpr KeyCode X = KeyCode::JoystickButton2, Y = KeyCode::JoystickButton3;
// clang-format on
constexpr KeyCode Start = KeyCode::JoystickButton6, LB = KeyCode::JoystickButton9, RB = KeyCode::JoystickButton10;
constexpr KeyCode Up = KeyCode::JoystickButton11, Down = KeyCode::JoystickButton12;
constexpr KeyCode Left = KeyCode::JoystickButton13, Right = KeyCode::JoystickButton14;
}

inline PlayerDevice s_Device = PlayerDevice::Mouse;

/// Chooses the device while it lives. Make it before the scene starts: a finger needs the phone's layout.
struct PlayedWith {
    explicit PlayedWith(PlayerDevice device) {
        s_Device = device;
        if (device == PlayerDevice::Touch) App::InputModeProvider::DeviceMode = App::InputModeProvider::MOBILE;
    }
    ~PlayedWith() {
        s_Device = PlayerDevice::Mouse;
        App::InputModeProvider::DeviceMode = App::InputModeProvider::PC;
    }
};

/// The first base of a fixture whose tests run with each device.
struct WithEachDevice : testing::WithParamInterface<PlayerDevice> {
    const PlayedWith device{GetParam()};
};
#define PLAY_WITH(Fixture, ...)                                       \
    INSTANTIATE_TEST_SUITE_P(With, Fixture, ([] {                     \
                                 using enum support::PlayerDevice;    \
                                 return testing::Values(__VA_ARGS__); \
                             }()),                                    \
                             testing::PrintToStringParamName())

/// For the names of screenshots.
inline std::string DeviceSuffix() {
    return s_Device == PlayerDevice::Mouse ? "" : "_" + testing::PrintToString(s_Device);
}

inline void PushLeftStick(engine::Vector2 axes) {
    engine::Input::SimulateStick(engine::AxisSource::LeftStickX, axes.x);
    engine::Input::SimulateStick(engine::AxisSource::LeftStickY, axes.y);
}

/// In pixels: the centre of an element, or where an object of the world is seen.
inline engine::Vector2 ScreenPointOf(const engine::Ref<engine::Sceneling>& object) {
    const auto rect = engine::RectTransform::Of(object);
    const auto canvas = rect ? engine::Canvas::Of(object) : nullptr;
    if (rect && (!canvas || canvas->IsOverlay())) return rect->WorldRect().Center();
    const auto camera = canvas && canvas->GetCamera() ? canvas->GetCamera() : engine::Camera::Main();
    const engine::Vector2 middle = rect ? rect->LocalRect().Center() : engine::Vector2();
    const engine::Vector3 point = camera->WorldToScreen(object->PointToWorld({middle.x, middle.y, 0}));
    return {point.x, point.y};
}

inline void TapAt(engine::Vector2 point) {
    for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
        engine::Input::SimulateTouch(1, phase, point);
        StepFrames(2);
    }
}

/// Steers a screen's gamepad cursor there with the left stick.
inline void SteerCursor(const engine::Ref<engine::Sceneling>& cursor, engine::Vector2 point) {
    const bool hasArrived = StepUntil(
        [&] {
            const engine::Vector2 way = point - ScreenPointOf(cursor);
            if (way.Length() < 4) return true;
            PushLeftStick(way / way.Length() * std::clamp(way.Length() / 40, 0.35f, 1.f));
            return false;
        },
        8);
    PushLeftStick({});
    StepFrames(2);
    EXPECT_TRUE(hasArrived);
}

/// Moves the focus there with the d-pad, trying the less promising directions when it comes round again.
inline void NavigateTo(const engine::Ref<engine::Sceneling>& element) {
    std::map<const void*, size_t> visits;
    for (int step = 0; step < 60 && engine::EventSystem::Selected() != element; ++step) {
        const auto from = engine::EventSystem::Selected();
        const engine::Vector2 way = from ? ScreenPointOf(element) - ScreenPointOf(from) : engine::Vector2{0, -1};
        std::array<std::pair<float, engine::KeyCode>, 4> moves{
            {{way.x, Pad::Left}, {-way.x, Pad::Right}, {way.y, Pad::Down}, {-way.y, Pad::Up}}};
        std::ranges::sort(moves);
        Press(moves[visits[from.Get()]++ % moves.size()].second);
    }
    EXPECT_EQ(engine::EventSystem::Selected(), element) << "the d-pad does not reach " << element->Name();
}

/// Presses it with the chosen device. A gamepad uses the screen's cursor where there is one, else the focus.
inline void Activate(const engine::Ref<engine::Sceneling>& object) {
    ASSERT_TRUE(object && object->IsActive());
    if (s_Device == PlayerDevice::Touch) return TapAt(ScreenPointOf(object));
    if (s_Device == PlayerDevice::Mouse) {
        engine::Input::SimulateMouse(ScreenPointOf(object));
        StepFrames(2);
        return Press(engine::KeyCode::MouseLeft, 0);
    }
    const auto cursor = engine::Scenes::FindByName("cursor");
    cursor ? SteerCursor(cursor, ScreenPointOf(object)) : NavigateTo(object);
    Press(Pad::A, 0);
}

/// Presses the key, the gamepad's button or the element of that name, whichever the chosen device has.
inline void Act(engine::KeyCode key, engine::KeyCode padButton, std::string_view touchElement) {
    if (s_Device != PlayerDevice::Touch) return Press(s_Device == PlayerDevice::Gamepad ? padButton : key);
    SCOPED_TRACE(touchElement);
    Activate(engine::Scenes::FindByName(touchElement));
}
/// These two first let the screen come in.
inline void Confirm(std::string_view touchElement) {
    StepSeconds(0.8f);
    Act(engine::KeyCode::Enter, Pad::A, touchElement);
}
inline void GoBack(std::string_view touchElement) {
    StepSeconds(0.8f);
    Act(engine::KeyCode::Escape, Pad::B, touchElement);
}
/// Uses the nearest thing in the hero's reach.
inline void Interact() { Act(engine::KeyCode::E, Pad::X, "first"); }

}
