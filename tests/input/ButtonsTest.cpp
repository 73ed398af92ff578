/*
 * Feeds the game's actions with simulated keys, sticks and screen fingers and checks what polling
 * code and click listeners hear of them. Each test calls Build first or after changing definitions
 * with Define, then feeds input, lets frames pass with Step and asks the actions. The stick test
 * changes definitions after Build and therefore makes the provider read them again for each case.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/input/touch/TouchInputContainer.h"
#include "input/InputTest.h"

using namespace App;
using engine::KeyCode;
using engine::Ref;

namespace App {

/// What code that runs in frames and in physics steps hears of a button.
class ButtonListener final : public engine::Component {
    ENGINE_TYPE(ButtonListener)
public:
    Ref<IButtonAction> button;
    std::string frames, steps;

private:
    char Heard() const {
        // The edges are asked before the held state, so the moment of the press is written as 'd'
        // even if the button counts as held at the same time.
        return button->GetButtonDown() ? 'd' : button->GetButtonUp() ? 'u' : button->GetButton() ? 'h' : '-';
    }
    void OnPhysicsStep(float) override { steps += Heard(); }
    void OnFrame(float) override { frames += Heard(); }
};

}
ENGINE_DESCRIBE(App::ButtonListener) {}

class Buttons : public InputTest {};

TEST_F(Buttons, GoDownAndUpOnceForFramesAndForSteps) {
    Build();
    const auto listener = engine::Sceneling::Create("listener")->AddComponent<ButtonListener>();
    listener->button = input->GetButtonAction("Jump");
    // Frames of 0.005 s can pass without a physics step and frames of 0.0601 s hold several; the
    // last pattern mixes both. Frames and steps must each hear one press in all four.
    for (const std::vector<double>& frames : {std::vector{0.02}, {0.005}, {0.0601}, {0.005, 0.005, 0.005, 0.0601}}) {
        // Plays the pattern in a circle until the time is used up. The index moves on only after
        // the frame was stepped, so the length subtracted is the one just played. With {0.0601},
        // run(0.2) leaves 0.1399, 0.0798, 0.0197 and then -0.0404, which makes four frames.
        const auto run = [&](double seconds) {
            for (size_t i = 0; seconds > 0; seconds -= frames[i++ % frames.size()])
                engine::Loop::Step(frames[i % frames.size()]);
        };
        run(0.1);
        // Both strings start empty after the idle time, so nothing from the previous pattern is
        // counted.
        listener->frames = listener->steps = {};
        Hold(KeyCode::Space);
        run(0.2);
        Hold(KeyCode::Space, false);
        run(0.2);
        for (const std::string& heard : {listener->frames, listener->steps}) {
            EXPECT_EQ(std::ranges::count(heard, 'd'), 1) << heard << " at " << frames[0];
            EXPECT_EQ(std::ranges::count(heard, 'u'), 1) << heard << " at " << frames[0];
            EXPECT_LT(heard.find('d'), heard.find('u'));
            // Cuts the text before the first 'u' and looks for '-' from the 'd' on. In "--dhhu-"
            // the cut part is "--dhh" and the search starts at 2, so the idle marks before the
            // press do not matter, only a gap within it.
            EXPECT_EQ(heard.substr(0, heard.find('u')).find('-', heard.find('d')), heard.npos) << heard;
        }
    }
}

TEST_F(Buttons, ReportNothingWhileLocked) {
    Define(
        "Sprint",
        R"({"keyboardGroup": {"buttons": [{"keyCode": "LeftShift"}]}, "conditions": [{"type": "SavedInputCondition", "ConditionType": "IsGameplayView"}]})");
    Build();
    // Sprint's own key is held as well, so only its condition can keep it quiet.
    for (KeyCode key : {KeyCode::Space, KeyCode::LeftShift, KeyCode::D}) Hold(key);
    Step(10);
    EXPECT_FALSE(input->Sprint.GetButton()); // no screen says that the game is played
    const auto isOpen = [&] {
        return input->Jump.GetButton() && input->VehicleHorizontal.GetAxis() > 0 && input->Joystick.GetAxes().x > 0;
    };
    const auto isShut = [&] {
        return !input->Jump.GetButton() && input->VehicleHorizontal.GetAxis() == 0 &&
               input->Joystick.GetAxes() == engine::Vector2();
    };
    EXPECT_TRUE(isOpen());

    const engine::List<std::string> names{"Jump", "VehicleHorizontal", "Joystick"};
    locker->LockActions(names);
    // Locked twice but unlocked once below: locks on the same name must not add up.
    locker->LockActions(names);
    EXPECT_TRUE(isShut());
    EXPECT_FALSE(input->Jump.TryInvokeAction());
    EXPECT_ANY_THROW(locker->LockActions({"Jmup"}));
    locker->UnlockActions(names);
    EXPECT_TRUE(isOpen());

    InputLockerManager::BLOCK_ALL_INPUTS = true;
    EXPECT_TRUE(isShut());
    InputLockerManager::BLOCK_ALL_INPUTS = false;

    engine::Time::SetScale(0.0001f); // real time counts
    // The delay runs in real time although game time nearly stands still. At 0.02 s a frame, 24
    // frames make 0.48 s, still inside the 0.5 s, and two more make 0.52 s.
    input->SetInputDelay(0.5f);
    Step(24);
    EXPECT_TRUE(input->IsInputDelayed() && isShut());
    Step(2);
    EXPECT_TRUE(!input->IsInputDelayed() && isOpen());
    // Space was held throughout, so the end of the delay must not look like a new press.
    EXPECT_FALSE(input->Jump.GetButtonDown());
}

TEST_F(Buttons, ArePressedByCode) {
    Build();
    int clicks = 0, uses = 0;
    const auto owner = helper.Get();
    const auto click = [&] { ++clicks; };
    input->Interact.AddOnClickListener(owner, click);
    // This second kind of listener receives the interaction. It is registered apart from the plain
    // click and has to survive the removal of the other.
    input->Interact.AddOnClickListener({owner, [&](const IButtonAction::Interaction&) { ++uses; }}, {});
    EXPECT_TRUE(input->Interact.TryInvokeAction());
    Step(1, 0.3); // a slow frame loses nothing
    Step(3);
    EXPECT_EQ(clicks + uses, 2);
    // Removal takes the same owner and callback that were added. The key press below then raises
    // uses from 1 to 2 and leaves clicks at 1.
    input->Interact.RemoveOnClickListener(owner, click);
    Hold(KeyCode::E);
    Step(3);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(uses, 2); // the other kind goes on

    EXPECT_TRUE(input->Jump.TryInvokeAction());
    // A press made by code is used up by the first question, so GetButton right after it finds
    // nothing. If nobody asks, it is gone after ten frames.
    EXPECT_TRUE(input->Jump.GetButtonDown());
    EXPECT_FALSE(input->Jump.GetButton()); // whoever polls first has it
    EXPECT_TRUE(input->Jump.TryInvokeAction());
    Step(10);
    EXPECT_FALSE(input->Jump.GetButton()); // nobody wanted it
}

/// A finger on a button of the screen.
struct Finger final : engine::Object, IButtonTouchInput {
    bool GetButton(bool) const override { return isHeld; }
    bool GetButtonDown() const override { return isHeld && hasChanged; }
    bool GetButtonUp(bool& isPointerAbove) const override {
        isPointerAbove = isAbove;
        return !isHeld && hasChanged;
    }
    // The first two flags together tell the phase: held and changed is down, not held and changed
    // is up, unchanged is neither. A test has to clear hasChanged for the next frame or the edge
    // repeats.
    bool isHeld = false, hasChanged = false, isAbove = true;
};

TEST_F(Buttons, ListenToFingersAndKeysAtOnce) {
    Build();
    Finger finger;
    ServiceLocator::Get<TouchInputContainer>()->GetButtonHandler("Jump")->AddButton(&finger);
    const auto touch = [&](bool isHeld, bool hasChanged) {
        finger.isHeld = isHeld;
        finger.hasChanged = hasChanged;
        Step();
    };
    touch(true, true);
    EXPECT_TRUE(input->Jump.GetButtonDown());
    EXPECT_FALSE(input->Jump.GetClick());
    Hold(KeyCode::Space);
    touch(true, false);
    EXPECT_TRUE(input->Jump.GetButton());
    EXPECT_FALSE(input->Jump.GetButtonDown()); // it was down already
    // The key lets go while the finger still holds, so the action as a whole is not up. Only the
    // last source to leave ends the press.
    Hold(KeyCode::Space, false);
    touch(true, false);
    EXPECT_FALSE(input->Jump.GetButtonUp());
    touch(false, true);
    EXPECT_TRUE(input->Jump.GetButtonUp());
    EXPECT_TRUE(input->Jump.GetClick());
    finger.isAbove = false; // the finger thought better of it
    EXPECT_TRUE(input->Jump.GetButtonUp());
    EXPECT_FALSE(input->Jump.GetClick());
}

TEST_F(Buttons, FollowTheInputMode) {
    for (const char* mode : {"Mobile", "PC", "Switch"}) {
        // The mode has to be set before Build, since the input is built for it.
        InputModeProvider::DeviceMode = mode;
        Build();
        EXPECT_TRUE(InputModeProvider::IsCurrentPlatform(mode));
        EXPECT_TRUE(input->CanUseAction("Jump") && !input->CanUseAction("Jmup"));
        Hold(KeyCode::MouseLeft);
        Hold(KeyCode::JoystickButton1);
        Step();
        // One side is made a std::string so that texts are compared and not the addresses of two
        // literals.
        EXPECT_EQ(input->WaterShoot.GetButton(), mode == std::string("PC")); // elsewhere the mouse is a finger
        EXPECT_EQ(input->Yes.GetButton(), mode == std::string("Switch"));    // its right button confirms
        EXPECT_EQ(input->No.GetButton(), mode != std::string("Switch"));
// The list calls this macro with the field of an action, so an action without a trigger in this
// mode fails under its own name.
#define APP_ACTION(kind, field, ...) EXPECT_TRUE(input->field.GetInfo()) << "Nothing triggers " #field;
        APP_INPUT_ACTIONS(APP_ACTION, APP_ACTION)
#undef APP_ACTION
        engine::Loop::ShutDown();
        engine::Scenes::Create("test");
    }
}

TEST_F(Buttons, AreSticksPushedFarEnough) {
    struct {
        float value;
        // Settings of the action's own axis entry and of the gamepad's layout. Each piece ends in
        // a comma because "axis" follows it. The cases show that the action's threshold wins over
        // the layout's (0.7 fails against 0.8 despite 0.3), that two inversions cancel out, and
        // that a negative threshold is reached from above downwards.
        const char *own, *layout;
        bool isPressed;
    } cases[] = {
        {0.4f, "", "", false},
        {0.7f, "", "", true},
        {0.5f, "", R"("useCustomPressThreshold": true, "pressThreshold": 0.3,)", true},
        {0.7f, R"("useCustomPressThreshold": true, "pressThreshold": 0.8,)",
         R"("useCustomPressThreshold": true, "pressThreshold": 0.3,)", false},
        {-0.7f, "", R"("invert": true,)", true},
        {-0.7f, R"("invert": true,)", "", true},
        {0.7f, R"("invert": true,)", R"("invert": true,)", true},
        {0, R"("useCustomPressThreshold": true, "pressThreshold": -0.5,)", "", false},
        {-0.7f, R"("useCustomPressThreshold": true, "pressThreshold": -0.5,)", "", true},
    };
    Build();
    for (const auto& test : cases) {
        Define("Attack", std::string(R"({"gamepadGroups": [{"gamepadName": "Xbox", "axisList": [{)") + test.own +
                             R"("axis": "LeftStickX"}]}, {"gamepadName": "Xbox", "buttons": [{"axis": "A"}]}]})");
        auto* stick = const_cast<GamepadInputDefinition*>(
            definitions->TryGetGamepadByName("Xbox")->TryGetInput("LeftStickX", GamepadInputMappingKind::Axis));
        // Cleared first, so that a threshold or inversion from the previous case does not stay
        // behind.
        stick->axis = {};
        Read(stick->axis, std::string("{") + test.layout + R"("axis": "LeftStickX"})");
        engine::Scenes::Find<InputActionsProvider>()->Reinit();
        Tilt(engine::AxisSource::LeftStickX, test.value);
        // Button A belongs to the second Xbox group. If that group counted, the cases that expect
        // false would fail.
        Hold(KeyCode::JoystickButton0); // only the first group of a gamepad counts
        Step();
        EXPECT_EQ(input->Attack.GetButton(), test.isPressed) << test.value << test.own << test.layout;
    }
}
