/*
 * Drives the developer console with simulated keys, clicks and typed text, and checks its effect
 * on the time scale, on stored preferences and on its own life across scene loads. Tests
 * instantiate a blueprint, then move the game on frame by frame through Step, so a key or click
 * takes effect only as frames pass. Input state, time scale, log sink and window size are
 * process-wide, which is why the fixture sets the scale and size before a test and resets keys,
 * sink and scale after it.
 */
#include "engine/audio/AudioSource.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/devtools/DebugConsole.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Selectable.h"
#include "frontend/devtools/DeveMob.h"
#include "support/Steps.h"

using namespace App;
using engine::DebugConsole, engine::Input, engine::KeyCode, engine::Preferences, engine::Ref, engine::Sceneling,
    engine::Time;

namespace {

class DeveloperConsole : public testing::Test {
protected:
    DeveloperConsole() {
        Time::SetScale(1);
        // The window stays open for later tests in the same process, so only its size is set each
        // time. Click positions below are pixels of this 1280 by 720 screen.
        if (!engine::Window::IsOpen()) engine::Window::Open({.isHeadless = true});
        engine::Window::SetSize(1280, 720);
    }
    ~DeveloperConsole() override {
        engine::Loop::ShutDown();
        Input::ReleaseAll();
        engine::Log::SetSink(nullptr);
        Time::SetScale(1);
    }
    static void Step(int frames = 1) {
        while (frames--) engine::Loop::Step(0.02);
    }
    // Holds the key for one frame and releases it for another, because the comma puts Step inside
    // the loop. A press thus lasts two frames, or 0.04 seconds.
    static void Press(KeyCode key) {
        for (const bool isDown : {true, false}) Input::Simulate(key, isDown), Step();
    }
    // Mouse positions count from the bottom, so y is flipped: {920, 78} becomes {920, 642}. The
    // 720 must match the height set in the constructor. The frame before the press lets the
    // pointer arrive before the button goes down.
    static void Click(engine::Vector2 fromUpperLeft) {
        Input::SimulateMouse({fromUpperLeft.x, 720 - fromUpperLeft.y});
        Step();
        Press(KeyCode::MouseLeft);
    }
    static Ref<Sceneling> Make() {
        const auto object =
            engine::Assets::Load<engine::Blueprint>("Assets/devtools/Console.blueprint.json")->Instantiate();
        Step();
        return object;
    }
};

}

TEST_F(DeveloperConsole, OpensAndPausesAfterFivePresses) {
    const auto object = Make();
    const auto console = object->FindComponent<DebugConsole>();
    const auto sound = object->FindComponent<engine::AudioSource>();
    // Four presses do nothing, the fifth only plays the sound, and from the sixth on each press
    // opens or closes the console.
    for (int i = 0; i < 4; ++i) Press(KeyCode::Escape);
    EXPECT_FALSE(sound->IsPlaying() || console->IsShown());
    Press(KeyCode::Escape);
    EXPECT_TRUE(sound->IsPlaying() && !console->IsShown());
    // A scale other than 1 shows that closing restores the former value instead of resetting it.
    // While open, the console keeps 0.0001 and not zero.
    Time::SetScale(0.5f);
    Press(KeyCode::Escape);
    EXPECT_TRUE(console->IsShown() && Time::Scale() == 0.0001f);
    Press(KeyCode::Escape);
    EXPECT_TRUE(!console->IsShown() && Time::Scale() == 0.5f);
}

TEST_F(DeveloperConsole, RunsWhatIsTypedAndClicked) {
    Make();
    // The button is tied to Escape and Enter and can also be clicked, so its counter reveals any
    // input that gets past the open console.
    const engine::Held<engine::Blueprint> button =
        engine::Blueprint::Read(engine::JsonDocument(R"({"base": "Assets/ui/Button.blueprint.json",
        "components": {"DemoKey": {"m_Key": "Escape"}, "DemoKey 2": {"m_Key": "Enter"}}})")
                                    .Root(),
                                "Below");
    // In the middle of the screen.
    const auto below = button->Instantiate(engine::Canvas::Create()->Sceneling())->FindComponent<engine::Button>();
    int clicks = 0;
    below->Clicked().Add([&] { ++clicks; });
    for (int i = 0; i < 5; ++i) Press(KeyCode::Escape);
    clicks = 0; // from now on the console takes that key
    Press(KeyCode::Escape);
    Step(2);
    Click({920, 78}); // the value beside the first command
    Input::SimulateText("0.25");
    Step(2);
    support::SaveScreenshot("console");
    Click({1140, 78});
    // Neither this click nor Enter may reach the button while the console is open. The same click
    // counts once it has closed, and closing keeps the typed 0.25 instead of going back to 1.
    Click({640, 360});
    Press(KeyCode::Enter);
    Step(2);
    Press(KeyCode::Escape);
    EXPECT_FLOAT_EQ(Time::Scale(), 0.25f);
    EXPECT_EQ(clicks, 0);
    Click({640, 360});
    EXPECT_EQ(clicks, 1);
}

TEST_F(DeveloperConsole, ComesAtTheTenthClickOnTheVersion) {
    const auto screen = engine::Assets::Load<engine::Blueprint>("Assets/frame/MenuGUI.blueprint.json")->Instantiate();
    screen->FindDeep("mainMenu")->SetActive(true);
    const auto countConsoles = [&](int clicks) {
        while (clicks--) screen->FindDeep("version")->FindComponent<engine::Button>()->Click();
        engine::List<Ref<DebugConsole>> found;
        engine::Scenes::FindAll(found);
        return found.Count();
    };
    // The clicks add up over the three calls: 9 give nothing, the tenth brings the console, and 20
    // in all still leave just one.
    EXPECT_EQ(countConsoles(9), 0);
    EXPECT_EQ(countConsoles(1), 1);
    EXPECT_EQ(countConsoles(10), 1);
}

TEST_F(DeveloperConsole, Commands) {
    const auto tool = Make()->FindComponent<DeveMob>();
    Preferences& store = Preferences::Shared();
    store.DeletePrefix("");
    // A sum that is not a number throws before anything is stored, so the key appears only after
    // the valid command.
    EXPECT_ANY_THROW(tool->Penize({"Money", "much"}));
    EXPECT_FALSE(store.Has("Console"));
    tool->Penize({"Money", "500"});
    EXPECT_EQ(store.GetInt("Console"), 1);
    tool->ResetStorages();
    EXPECT_FALSE(store.Has("Console"));
}

TEST_F(DeveloperConsole, OnlyAnEnabledConsoleSurvivesSceneChanges) {
    // The scenes are empty; they exist only so that Load finds something under these names.
    for (const char* name : {"Menu", "City"}) engine::Scenes::Define(name, [] {});
    const auto object = Make();
    const auto load = [](const char* scene) {
        engine::Scenes::Load(scene);
        Step(3);
    };
    load("Menu");
    EXPECT_TRUE(object && Time::Scale() == 1); // never opened: the game goes on
    // Five presses unlock the console and the sixth opens it, so it is open when the next scene
    // loads. It stays open through that load, and the one after closes it and brings the scale
    // back to 1.
    for (int i = 0; i < 6; ++i) Press(KeyCode::Escape);
    load("City");
    ASSERT_TRUE(object);
    EXPECT_TRUE(object->FindComponent<DebugConsole>()->IsShown());
    load("Menu");
    EXPECT_TRUE(!object->FindComponent<DebugConsole>()->IsShown() && Time::Scale() == 1);
    const auto other = Make();
    load("City");
    EXPECT_TRUE(object && !other);
}
