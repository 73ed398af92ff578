/*
 * Plays the city's interface with simulated touches, keys, wheel and gamepad, and checks what the
 * input actions report and which controls and hints appear. The phone and computer fixtures set
 * the device mode, start the journey, enter the city from the menu and only then fetch the input
 * actions. The tests hand events to the engine's static Input and step the loop, so that a frame
 * handles them before the check. Fingers, keys, device mode and safe area margins are shared
 * state, which fixtures and tests put back.
 */
#include "engine/core/Json.h"
#include "engine/input/Input.h"
#include "engine/platform/Window.h"
#include "engine/render/Device.h"
#include "engine/ui/Image.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/GuideViewCamera.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/InputLockerManager.h"
#include "foundation/input/InputModeProvider.h"
#include "foundation/input/hints/PlatformElement.h"
#include "foundation/input/hints/PlatformManagers.h"
#include "support/Devices.h"
#include "support/Journey.h"
#include "support/Steps.h"
#include "world/characters/PlayerAgent.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/gui/ZoomControls.h"

using namespace App;
using engine::KeyCode;
using engine::Ref;
using engine::TouchPhase;
using engine::Vector2;

// Has to come before Journey in a fixture's list of bases. Bases are built in that order and
// destroyed in reverse, so the mode is set before Journey's constructor runs and returns to PC
// after Journey is gone.
struct DeviceOf {
    explicit DeviceOf(const char* mode) { InputModeProvider::DeviceMode = mode; }
    ~DeviceOf() { InputModeProvider::DeviceMode = InputModeProvider::PC; }
};

/// The city's own screen on one kind of device. SCREENSHOTS=folder keeps what it looks like.
class GamePanel : DeviceOf, public Journey {
protected:
    explicit GamePanel(const char* mode) : DeviceOf(mode) {
        engine::Scenes::FindByName("PlayGameButton")->FindComponent<engine::Button>()->Click();
        EXPECT_TRUE(Arrives("SmallCity (Simple)"));
        for (int i = 0; i < 40; ++i) Step(); // the menu keeps the buttons quiet for a moment
        input = ServiceLocator::GetInput();
    }
    // Lets go of what a test still holds, such as the pad button at the end of
    // HintsFollowTheDeviceInUse. The bases are destroyed after this body, so its two frames still
    // have the journey to run in.
    ~GamePanel() override {
        engine::Input::ReleaseAll();
        Step();
        Step();
    }

    static void Step() { engine::Loop::Step(1.0 / 60); }
    static void Press(KeyCode key) {
        for (bool isDown : {true, false}) {
            engine::Input::Simulate(key, isDown);
            Step();
        }
    }
    static Vector2 PlaceOf(const char* name) {
        const engine::Vector3 place = engine::Scenes::FindByName(name)->Position();
        return {place.x, place.y};
    }
    static bool IsSeen(const char* name) { return bool(engine::Scenes::FindByName(name)); }
    // Without a screenshot folder this returns before stepping a frame, so no test may count on it
    // to move time on. With one, it resizes, draws three frames, takes the picture, then restores
    // 1280 by 720 and steps once more, so that places read earlier fit again.
    static void Keep(const std::string& name, int width = 1280, int height = 720) {
        const char* folder = support::ScreenshotFolder();
        if (!folder) return;
        if (!engine::Window::IsOpen()) engine::Window::Open({.isHeadless = true});
        engine::Window::SetSize(width, height);
        engine::Loop::SetDrawing(true);
        for (int i = 0; i < 3; ++i) Step();
        engine::Device::CaptureScreen()->SavePng(std::filesystem::path(folder) / (name + ".png"));
        engine::Loop::SetDrawing(false);
        engine::Window::SetSize(1280, 720);
        Step();
    }

    Ref<InputActions> input;
};

struct OnPhone : GamePanel {
    OnPhone() : GamePanel(InputModeProvider::MOBILE) {}
};
struct OnComputer : GamePanel {
    OnComputer() : GamePanel(InputModeProvider::PC) {}
};

// Each call costs one frame. To move two fingers within the same frame, pass the first to
// SimulateTouch directly and only the last through here.
static void Touch(int finger, TouchPhase phase, Vector2 place) {
    engine::Input::SimulateTouch(finger, phase, place);
    engine::Loop::Step(1.0 / 60);
}

// Does not build on GamePanel, whose constructor leaves the menu at once, because the menu is
// checked too. GetParam is static in GoogleTest and set before the fixture is built, so DeviceOf
// can already use it.
class OnEachDevice : DeviceOf, public Journey, public testing::WithParamInterface<const char*> {
protected:
    OnEachDevice() : DeviceOf(GetParam()) {}
    // An element without groups belongs to every device and is passed over. The names are joined
    // into one string, so a failed comparison with "" tells which elements were wrong.
    static std::string ControlsOfAnother() {
        engine::List<Ref<PlatformElement>> elements;
        engine::Scenes::FindAll(elements);
        std::string found;
        for (const auto& element : elements)
            if (!element->Groups().IsEmpty() && !element->Groups().Contains(GetParam()))
                found += element->Sceneling()->Name() + " ";
        return found;
    }
};
INSTANTIATE_TEST_SUITE_P(In, OnEachDevice, testing::Values(InputModeProvider::MOBILE, InputModeProvider::PC));

TEST_P(OnEachDevice, NoControlsOfAnotherAreSeen) {
    EXPECT_EQ(ControlsOfAnother(), "") << "in the menu";
    engine::Scenes::FindByName("PlayGameButton")->FindComponent<engine::Button>()->Click();
    const auto isInCity = [] { return engine::Scenes::Active()->Name() == "SmallCity (Simple)"; };
    ASSERT_TRUE(support::StepUntil(isInCity, 5));
    // Were the city's interface already there, the page made below would not come before it and
    // the test would prove nothing.
    ASSERT_FALSE(engine::Scenes::Find<PlatformVisibilityManager>(true));
    // The loading screen's guide takes its picture of a page while the city has no interface yet.
    const auto page = engine::Assets::Load<engine::Blueprint>("Assets/gui/menus/MovesPage.blueprint.json");
    page->Instantiate(GuideViewCamera::Instance()->Sceneling())->Destroy();
    ASSERT_TRUE(Arrives("SmallCity (Simple)"));
    EXPECT_EQ(ControlsOfAnother(), "");

    // The order matters, as nothing is reset in between: the stick is still pushed while the wheel
    // turns, and the last entry centres it.
    const std::pair<const char*, std::function<void()>> events[] = {
        {"gamepad", [] { support::Press(KeyCode::JoystickButton11); }},
        {"finger", [] { support::TapAt({600, 600}); }},
        {"key", [] { support::Press(KeyCode::W); }},
        {"stick", [] { support::PushLeftStick({0, 1}); }},
        {"wheel", [] { engine::Input::SimulateWheel({0, 1}); }},
        {"let go", [] { support::PushLeftStick({}), engine::Input::ReleaseAll(); }},
    };
    for (const auto& [name, happen] : events) {
        happen();
        support::StepFrames(3);
        EXPECT_EQ(ControlsOfAnother(), "") << "after " << name;
    }
}

TEST_F(OnPhone, TheFingerThatSprintsAlsoLooksAround) {
    const Vector2 sprint = PlaceOf("sprint");
    Touch(1, TouchPhase::Began, sprint);
    EXPECT_TRUE(input->Sprint.GetButton());
    Touch(1, TouchPhase::Moved, sprint + Vector2(30, 0));
    // The pad reports how far the finger has moved, so 30 to the right reads as (30, 0).
    EXPECT_EQ(input->ScreenPad.GetAxes(), Vector2(30, 0));
    Touch(1, TouchPhase::Ended, sprint);
    EXPECT_FALSE(input->Sprint.GetButton());
}

// One continuous session whose steps build on each other. After the taps, finger 1 stays on the
// stick and finger 2 ends up on the attack button until the pause screen comes. Finger 1 is not
// lifted again here; the fixture's destructor does that.
TEST_F(OnPhone, TouchControlsDriveTheHero) {
    Keep("mobile");
    EXPECT_FALSE(IsSeen("primaryKey"));
    // One finger after the other taps what it finds.
    const std::pair<const char*, ButtonAction*> buttons[] = {{"jump", &input->Jump}, {"attack", &input->Attack}};
    for (const auto& [name, action] : buttons) {
        const Vector2 place = PlaceOf(name);
        // A tap takes three frames: GetButtonDown is true in the first, GetButton without it in
        // the second, and GetClick in the third, which lifts the finger.
        Touch(1, TouchPhase::Began, place);
        EXPECT_TRUE(action->GetButtonDown()) << name;
        Step();
        EXPECT_TRUE(action->GetButton() && !action->GetButtonDown()) << name;
        Touch(1, TouchPhase::Ended, place);
        EXPECT_TRUE(action->GetClick() && !action->GetButton()) << name;
    }

    // Walk with one thumb, look around and shoot with the other.
    Touch(1, TouchPhase::Began, {200, 250});
    Touch(1, TouchPhase::Moved, {200, 350});
    EXPECT_EQ(input->Joystick.GetAxes(), Vector2(0, 1));
    Touch(2, TouchPhase::Began, {900, 600});
    Touch(2, TouchPhase::Moved, {930, 590});
    EXPECT_EQ(input->ScreenPad.GetAxes(), Vector2(30, -10));
    Touch(2, TouchPhase::Ended, {930, 590});
    const Vector2 attack = PlaceOf("attack");
    Touch(2, TouchPhase::Began, attack);
    Touch(2, TouchPhase::Moved, attack + Vector2(0, 25));
    Keep("mobile_both_thumbs", 960, 540);
    EXPECT_TRUE(input->Attack.GetButton());
    EXPECT_EQ(input->Joystick.GetAxes(), Vector2(0, 1));
    Touch(2, TouchPhase::Moved, attack);
    EXPECT_EQ(input->ScreenPad.GetAxes(), Vector2(0, -25));

    // Two fingers that part bring the scope closer, but not thumbs on stick and button.
    const auto aiming =
        ServiceLocator::Get<GameplayDirectorBase>()->Player()->Sceneling()->FindOrAdd<AimingController>();
    engine::Scenes::FindByName("attackRoom")->AddComponent<PinchToAimingzoom>();
    // Sent without a frame of its own, so that both thumbs move in the same frame, as the fingers
    // of a pinch would. The zoom must still stay at 0.
    engine::Input::SimulateTouch(1, TouchPhase::Moved, {200, 300});
    Touch(2, TouchPhase::Moved, attack + Vector2(50, 0));
    EXPECT_EQ(aiming->additionalZoom, 0);
    // They land at x 850 and 900, 50 apart, and then move to 800 and 950, 150 apart. A closer
    // scope is a negative zoom.
    for (const int finger : {3, 4})
        engine::Input::SimulateTouch(finger, TouchPhase::Began, {700 + 50.0f * finger, 600});
    Step();
    engine::Input::SimulateTouch(3, TouchPhase::Moved, {800, 600});
    Touch(4, TouchPhase::Moved, {950, 600});
    EXPECT_LT(aiming->additionalZoom, -30);
    // Both are lifted at one point, as if they had closed from 150 apart to nothing. The zoom is
    // cleared before the frame that follows, so it stays 0 only if lifting does not count as a
    // pinch.
    for (const int finger : {3, 4}) engine::Input::SimulateTouch(finger, TouchPhase::Ended, {850, 600});
    aiming->additionalZoom = 0;
    Step();
    EXPECT_EQ(aiming->additionalZoom, 0);

    // What a tutorial locks cannot be seen.
    const auto scaleOf = [](const char* name) { return engine::Scenes::FindByName(name)->LocalScale().x; };
    const auto locker = ServiceLocator::Get<InputLockerManager>();
    locker->LockActions({"Jump"});
    // A locked button has scale 0 and a free one 1, so jump and sprint add up to 0 + 1.
    EXPECT_EQ(scaleOf("jump") + scaleOf("sprint"), 1);
    locker->UnlockAllActions();
    EXPECT_EQ(scaleOf("jump"), 1);

    // A screen that comes in between takes the fingers off.
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::Pause);
    // No frame is stepped before this check, so showing the screen must itself release the
    // controls.
    EXPECT_FALSE(input->Attack.GetButton() || input->Joystick.Touched());
    Touch(2, TouchPhase::Ended, attack);
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::Game);
    const auto fists = ServiceLocator::Get<GameplayDirectorBase>()->Player()->FindComponent<AdvancedFightController>();
    support::StepSeconds(1);
    ASSERT_TRUE(support::StepUntil([&] { return !fists->Running(); }, 30));
    support::StepSeconds(1); // he cannot take off until he has lowered them

    // The hero takes off, and in the air there are other buttons.
    locker->LockActions({"FlyDown"}); // before its button has ever been seen
    Touch(3, TouchPhase::Began, PlaceOf("flyButton"));
    for (int i = 0; i < 60; ++i) Step();
    Touch(3, TouchPhase::Ended, {900, 600});
    ASSERT_TRUE(IsSeen("up"));
    EXPECT_EQ(scaleOf("up") - scaleOf("down"), 1);
    locker->UnlockAllActions();
    Touch(3, TouchPhase::Began, PlaceOf("up"));
    EXPECT_TRUE(input->FlyUp.GetButton());
    EXPECT_FALSE(input->FlyDown.GetButton());
    for (int i = 0; i < 30; ++i) Step();
    Keep("mobile_flying");
    Touch(3, TouchPhase::Ended, PlaceOf("up"));

    engine::SafeArea::SetMargins({90, 0, 90, 40});
    ServiceLocator::Get<ViewsManager>()->ShowView(PanelType::Game);
    Keep("mobile_wide", 2400, 1080);
    // Keep may have returned without a frame, so this one makes sure the margins take effect
    // before the place is read.
    Step();
    // The margin of 90 moves the button inwards by as much. Both places are measured at 1280 by
    // 720, the size Keep goes back to.
    EXPECT_NEAR(PlaceOf("attack").x, attack.x - 90, 1);
    engine::SafeArea::SetMargins({});
}

TEST_F(OnComputer, HintsFollowTheDeviceInUse) {
    EXPECT_FALSE(IsSeen("jump") || IsSeen("shared_look") || IsSeen("shared_joystick"));
    const auto hintFor = [](const std::string& action) {
        const engine::JsonDocument json(
            R"({"base": "Assets/controls/KeyHint.blueprint.json", "components": {"InputHelper": {"inputActionName": ")" +
            action + R"("}}})");
        return engine::Blueprint::Read(json.Root(), "hint")->Instantiate(engine::Scenes::FindByName("aimPoint"));
    };
    const Ref<engine::Sceneling> jump = hintFor("Jump"), attack = hintFor("Attack");
    Step();
    const auto sprite = [](const Ref<engine::Sceneling>& hint) {
        const auto icon = hint->FindDeep("icon");
        const auto shown = icon->IsActive() ? icon->FindComponent<engine::Image>()->GetSprite() : nullptr;
        return shown ? shown->Name() : "";
    };
    EXPECT_EQ(jump->FindDeep("name")->FindComponent<engine::Text>()->GetText(), "Jump");
    EXPECT_EQ(jump->FindDeep("letter")->FindComponent<engine::Text>()->GetText(), "Space");
    EXPECT_EQ(sprite(attack), "MouseLeft");
    Keep("pc_keyboard");
    Press(KeyCode::JoystickButton7);
    EXPECT_EQ(sprite(jump), "PadA");
    EXPECT_FALSE(jump->FindDeep("cap")->IsActive());
    EXPECT_EQ(sprite(attack), "PadRT");
    Keep("pc_gamepad", 960, 540);
    // Held down instead of using Press, which would have let go before GetButton is read.
    engine::Input::Simulate(KeyCode::JoystickButton3, true);
    Step();
    EXPECT_TRUE(input->Vehicle.GetButton()); // also of a hero without dogs, who would answer to the same button
}

TEST_F(OnComputer, OneKeyFreesTheCursorAndCatchesIt) {
    for (const bool isLocked : {false, true}) {
        Press(KeyCode::F2);
        EXPECT_EQ(engine::Input::IsCursorLocked(), isLocked);
    }
}

TEST_F(OnComputer, KeysPressOnlyButtonsOfTheScreenInFront) {
    const auto views = ServiceLocator::Get<ViewsManager>();
    const engine::JsonDocument json(
        R"({"components": {"RectTransform": {}, "Button": {}, "PlayersGuideButton": {}, "BindAbstractMessageButton": {"InputActionName": "FarmingFieldList"}}})");
    // The button becomes part of the game screen, so once the map opens in front, the same key
    // must leave the count at 1.
    engine::Blueprint::Read(json.Root(), "guide")->Instantiate(views->GetView(PanelType::Game)->GetTransform());
    int sent = 0;
    ServiceLocator::SubscribeMessage(MessageID::Game::ShowPlayersGuide, views.Get(),
                                     [&](const engine::Payload&, const engine::Payload&) { ++sent; });
    Press(KeyCode::N);
    EXPECT_EQ(sent, 1);
    views->ShowNestedView(PanelType::Map);
    Press(KeyCode::N);
    EXPECT_EQ(sent, 1);
}
