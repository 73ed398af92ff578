#pragma once
#include "engine/scene/Sceneling.h"
#include "foundation/gui/PanelType.h"
#include "support/Steps.h"

namespace App {
class ViewsManager;
}

namespace support {

enum class Device { Keyboard, Gamepad, Touch };

/// What a player sits in front of.
struct Setup {
    Device device;
    std::string language; ///< code of a text table
    int width, height;    ///< pixels

    std::string Name() const;
    friend void PrintTo(const Setup& setup, std::ostream* out) { *out << setup.Name(); }
};

/// Operates screens with one kind of input only, and checks their layout. List it before the base that starts the game:
/// the input mode is read once per scene.
class ScreenPlayer : public testing::WithParamInterface<Setup> {
protected:
    /// How one thing is done with each device; `element` is the name of what a finger taps.
    struct Action {
        engine::KeyCode key, padButton;
        const char* element;
    };

    ScreenPlayer();
    ~ScreenPlayer() override;
    /// After the game has started.
    static void ApplySetup();

    static bool Uses(Device device) { return GetParam().device == device; }
    static engine::Ref<App::ViewsManager> Views();
    static App::PanelType Shown();
    /// The visible element of that name; that of the active screen first.
    static engine::Ref<engine::Sceneling> Element(std::string_view name);
    /// Captions of the hints on both bars.
    static std::multiset<std::string> Hints();

    static void Do(const Action& action);
    /// Clicks or taps it, or moves the gamepad's selection there and confirms.
    static void Activate(std::string_view name);
    static void Point(const engine::Ref<engine::Sceneling>& element);
    static void Back(const char* element = "back");
    /// Drags a stick on the screen by so many pixels and holds it there.
    static void Push(std::string_view stick, engine::Vector2 by, float seconds);

    /// Waits for the screen, then checks that it is no stand-in, that its texts fit and are clear of each other, and
    /// that the device reaches each of its controls. `picture` names the screenshot, else the screen does.
    static testing::AssertionResult Reaches(App::PanelType screen, std::string picture = {});
    /// The same for the texts alone, on whatever is shown.
    static void CheckTexts(const std::string& picture);
    /// A screen that answers Confirm itself has buttons of its own for all: nothing there takes the focus beside it.
    static void CheckFocus();
    /// Waits for a screen that has been inspected before.
    static testing::AssertionResult Returns(App::PanelType screen, float seconds = 8);

private:
    FrameRate m_Rate{20};
};

}
