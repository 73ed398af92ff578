/*
 * Checks the touch controls: buttons, the pad for looking around, the stick and a counter that
 * speeds up while held. The controls pass what fingers do to handlers that TouchInputContainer
 * keeps by name, and the tests ask those handlers. Touch simulates one event of one finger and
 * runs a frame, so events arrive one at a time. The container is added in the fixture's
 * constructor, before a test creates its controls.
 */
#include "gui/controls/ControlsTest.h"
#include "engine/core/Json.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/RectTransform.h"
#include "foundation/input/touch/EasyButton.h"
#include "foundation/input/touch/JoystickNumericValueControl.h"
#include "foundation/input/touch/ScreenPad.h"
#include "foundation/input/touch/TouchInputContainer.h"

using namespace App;
using engine::Ref;
using engine::TouchPhase;
using engine::Vector2;

namespace App {

/// What code that runs in steps hears of a button.
class StepListener final : public engine::Component {
    ENGINE_TYPE(StepListener)
public:
    Ref<ButtonHandler> button;
    std::string heard;

private:
    void OnPhysicsStep(float) override {
        // Needed only because GetButtonUp writes it; the listener does not use the answer.
        bool isAbove = false;
        heard += button->GetButtonDown()        ? 'd'
                 : button->GetButtonUp(isAbove) ? 'u'
                 : button->GetButton(true)      ? 'h'
                                                : '-';
    }
};

}
ENGINE_DESCRIBE(App::StepListener) {}

class TouchControls : public ControlsTest {
protected:
    TouchControls() { controls = canvas->Sceneling()->AddComponent<TouchInputContainer>(); }
    ~TouchControls() override {
        // This runs before the base class is torn down, so the controls can still see their
        // fingers leave.
        engine::Input::ReleaseAll();
        Step(2);
    }

    /// A square of 100 pixels around this point.
    Ref<engine::Sceneling> Add(Vector2 place, const std::string& components) const {
        // Both anchors lie in the corner of the canvas, so the anchored position is counted from
        // there, like the place of a touch.
        return Read(
            R"({"components": {"RectTransform": {"m_AnchorMin": [0, 0], "m_AnchorMax": [0, 0], "m_AnchoredPosition": [)" +
            std::to_string(place.x) + "," + std::to_string(place.y) + R"(]}, "Image": {}, )" + components + "}}");
    }
    Ref<engine::Sceneling> Read(const std::string& json) const {
        return engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Thing")->Instantiate(canvas->Sceneling());
    }
    static void Touch(int finger, TouchPhase phase, Vector2 place) {
        engine::Input::SimulateTouch(finger, phase, place);
        Step();
    }

    Ref<TouchInputContainer> controls;
};

// Left and Right are 300 apart and a button reaches 50 to each side, so one finger cannot touch
// both.
constexpr Vector2 Left{200, 300}, Right{500, 300}, Nowhere{900, 600};

TEST_F(TouchControls, ButtonsOfOneNameActAsOne) {
    for (Vector2 place : {Left, Right}) Add(place, R"("App::EasyButton": {"axisName": "Jump"})");
    Add({200, 500}, R"("App::EasyButton": {})"); // without a name it feeds nobody
    Step(1, 0.3);
    const auto jump = controls->GetButtonHandler("Jump");
    const auto now = [&] {
        bool isAbove = false;
        // Asked before the text is put together, because it also fills isAbove, which chooses
        // between "up" and "up beside".
        const bool isUp = jump->GetButtonUp(isAbove);
        return std::string(jump->GetButtonDown() ? "down " : "") + (jump->GetButton(false) ? "held" : "") +
               (isUp ? isAbove ? "up" : "up beside" : "");
    };
    // Finger 2 presses the left button and finger 3 the right one. When finger 2 lifts, the name
    // is still held, and only the lift of finger 3 gives "up". A second end of the same finger
    // gives nothing. In the last two rows the finger slides off: the button stays held and its
    // release is reported as beside.
    const struct {
        int finger;
        TouchPhase phase;
        Vector2 place;
        const char* expected;
    } moments[] = {
        {1, TouchPhase::Began, {200, 500}, ""},  {2, TouchPhase::Began, Left, "down held"},
        {2, TouchPhase::Still, Left, "held"},    {3, TouchPhase::Began, Right, "held"},
        {2, TouchPhase::Ended, Left, "held"},    {3, TouchPhase::Ended, Right, "up"},
        {3, TouchPhase::Ended, Right, ""},       {2, TouchPhase::Began, Left, "down held"},
        {2, TouchPhase::Moved, Nowhere, "held"}, {2, TouchPhase::Ended, Nowhere, "up beside"},
    };
    for (const auto& moment : moments) {
        Touch(moment.finger, moment.phase, moment.place);
        EXPECT_EQ(now(), moment.expected) << &moment - moments;
    }
}

TEST_F(TouchControls, APressRegistersOnceAtAnyTimeScale) {
    const auto button = Add(Left, R"("App::EasyButton": {"axisName": "Jump"})");
    const auto listener = canvas->Sceneling()->AddComponent<StepListener>();
    // Frames and physics steps share one handler, so this also shows that neither takes the press
    // away from the other.
    const auto jump = listener->button = controls->GetButtonHandler("Jump");
    // Holds a finger for so many frames, counts those that report a press, and lets go in one
    // frame more.
    const auto downsIn = [&](int frames, double seconds) {
        int downs = 0;
        engine::Input::SimulateTouch(1, TouchPhase::Began, Left);
        for (int i = 0; i < frames; ++i) {
            Step(1, seconds);
            downs += jump->GetButtonDown();
        }
        engine::Input::SimulateTouch(1, TouchPhase::Ended, Left);
        Step(1, seconds);
        return downs;
    };
    EXPECT_EQ(downsIn(1, 0.02), 1);
    Step();
    listener->heard.clear();
    EXPECT_EQ(downsIn(3, 0.06), 1); // three steps in each frame
    Step();
    // Four frames with three steps each and one short frame make 13 marks. The steps of the first
    // frame still hear nothing, the press comes with the second, and the release is heard in the
    // short frame at the end.
    EXPECT_EQ(listener->heard, "---dhhhhhhhhu");
    engine::Time::SetScale(0.0001f); // paused: all frames at nearly the same time
    EXPECT_EQ(downsIn(50, 0.02), 1);
    engine::Time::SetScale(1);

    // A button that is hidden under the finger lets go, and the finger means nothing to it when it comes back.
    Touch(1, TouchPhase::Began, Left);
    button->SetActive(false);
    bool isAbove = false;
    EXPECT_FALSE(jump->GetButton(false));
    button->SetActive(true);
    Step();
    Touch(1, TouchPhase::Ended, Left);
    EXPECT_FALSE(jump->GetButtonUp(isAbove));
}

TEST_F(TouchControls, OneFingerShootsAndLooksAround) {
    // The pad covers the right half, while the button sits on a ring at the left and is tied to
    // the pad by its "pad" field. A finger on the button can so steer the pad from outside its
    // area.
    Read(
        R"({"components": {"RectTransform": {"m_AnchorMin": [0, 0], "m_AnchorMax": [1, 1], "m_SizeDelta": [0, 0]}}, "children": {
        "pad": {"components": {"RectTransform": {"m_AnchorMin": [0.5, 0], "m_AnchorMax": [1, 1], "m_SizeDelta": [0, 0]},
                               "Image": {}, "ScreenPad": {"axesName": "ScreenPad"}}},
        "ring": {"components": {"RectTransform": {"m_AnchorMin": [0, 0], "m_AnchorMax": [0, 0], "m_AnchoredPosition": [200, 300], "m_SizeDelta": [160, 160]}},
                 "children": {"fire": {"components": {"RectTransform": {}, "Image": {}, "App::EasyButton": {"axisName": "Attack", "pad": "#pad/ScreenPad"}}}}}}})");
    const auto fire = controls->GetButtonHandler("Attack");
    const auto look = controls->GetAxes2Handler("ScreenPad");
    const auto knob = engine::Scenes::FindByName("fire");

    Touch(1, TouchPhase::Began, Left);
    EXPECT_TRUE(fire->GetButton(false) && look->Touched());
    Touch(1, TouchPhase::Moved, Left + Vector2(30, 40));
    // The axes give the way since the last frame, not since the touch began.
    EXPECT_EQ(look->GetAxes(), Vector2(30, 40));
    EXPECT_EQ(Vector2(knob->LocalPosition().x, knob->LocalPosition().y), Vector2(30, 40));
    Touch(2, TouchPhase::Began, {900, 300}); // the pad follows the first finger
    Touch(2, TouchPhase::Moved, {950, 300});
    EXPECT_EQ(look->GetAxes(), Vector2());
    Touch(1, TouchPhase::Moved, Left + Vector2(300, 400));
    // From (30, 40) to (300, 400) the finger moved by (270, 360) in this frame.
    EXPECT_EQ(look->GetAxes(), Vector2(270, 360));
    // The ring is 160 wide, so the knob can go 80 from the middle. The finger is 500 away in the
    // direction (0.6, 0.8), which gives (48, 64).
    EXPECT_EQ(Vector2(knob->LocalPosition().x, knob->LocalPosition().y), Vector2(48, 64)); // as far as the ring goes
    // Path adds up the whole way since the touch began: (30, 40) and (270, 360).
    EXPECT_EQ(look->Path(), Vector2(300, 400));
    Touch(1, TouchPhase::Ended, Left);
    EXPECT_EQ(knob->LocalPosition(), engine::Vector3());
    EXPECT_FALSE(look->Touched());

    // Two fingers on one button leave the pad free, also when the button goes away under them.
    const auto pad = engine::Scenes::FindByName("pad");
    for (const bool goesAway : {true, false}) {
        Touch(1, TouchPhase::Began, Left);
        Touch(2, TouchPhase::Began, Left);
        // In this round both fingers end over a button that is already hidden, so the pad cannot
        // count on the button hearing their release.
        if (goesAway) knob->SetActive(false);
        Touch(2, TouchPhase::Ended, Left);
        Touch(1, TouchPhase::Ended, Left);
        knob->SetActive(true);
        EXPECT_FALSE(look->Touched());
    }
    Touch(3, TouchPhase::Began, {900, 300}); // keeps the pad from the first finger on the button
    Touch(1, TouchPhase::Began, Left);
    Touch(3, TouchPhase::Ended, {900, 300});
    Touch(2, TouchPhase::Began, Left);
    Touch(2, TouchPhase::Ended, Left);
    Touch(1, TouchPhase::Ended, Left);
    EXPECT_FALSE(look->Touched());

    // A pad that goes away under the finger is free for the next one.
    Touch(3, TouchPhase::Began, {900, 300});
    pad->SetActive(false);
    pad->SetActive(true);
    // Finger 3 was never lifted. Switching the pad off has to drop it, or finger 4 would be
    // ignored as a second finger.
    Touch(4, TouchPhase::Began, {1000, 300});
    Touch(4, TouchPhase::Moved, {1010, 300});
    EXPECT_EQ(look->GetAxes(), Vector2(10, 0));

    const auto frame = pad->FindComponent<engine::RectTransform>();
    pad->FindComponent<ScreenPad>()->SetFullscreen(true);
    EXPECT_EQ(frame->OffsetMin(), Vector2());
}

TEST_F(TouchControls, TheStickComesToTheFinger) {
    // Builds a zone of 640 by 720 with a stick at (150, 150) and its thumb inside. The settings
    // decide whether the stick may move to the finger.
    const auto make = [&](const char* name, const char* settings) {
        return Read(
            std::string(R"({"name": ")") + name +
            R"(", "components": {"RectTransform": {"m_AnchorMin": [0, 0], "m_AnchorMax": [0, 0], "m_Pivot": [0, 0], "m_AnchoredPosition": [0, 0], "m_SizeDelta": [640, 720]},
            "Image": {}, "TouchZoneScript": {}, "JoystickActivityControlScript": )" +
            settings + R"(}, "children": {"stick": {
                "components": {"RectTransform": {"m_AnchorMin": [0, 0], "m_AnchorMax": [0, 0], "m_AnchoredPosition": [150, 150]}, "Axes2ToAxisTouchInput": {"m_axisName": "Turn"},
                               "JoystickScript": {"axesName": "Joystick", "padRectFrame": "#thumb/RectTransform"}},
                "children": {"thumb": {"components": {"RectTransform": {"m_SizeDelta": [50, 50]}}}}}}})");
    };
    const auto stick = controls->GetAxes2Handler("Joystick");
    for (const bool isFixed : {false, true}) {
        const auto zone = make("zone", isFixed ? R"({"fixJoystickPosition": true})" : "{}");
        const auto base = zone->FindDeep("stick"), thumb = zone->FindDeep("thumb");
        // Places are compared on the canvas, because the thumb's local position would only be
        // relative to the stick.
        const auto placeOf = [](const Ref<engine::Sceneling>& object) {
            return Vector2(object->Position().x, object->Position().y);
        };
        // A free stick is called to a distant point. A fixed one does not come, so the finger has
        // to go to its home.
        const Vector2 home(150, 150), finger = isFixed ? home : Vector2(300, 400);
        Step();
        Touch(1, TouchPhase::Began, finger);
        EXPECT_TRUE(stick->Touched());
        EXPECT_EQ(placeOf(base), finger);
        EXPECT_EQ(stick->GetAxes(), Vector2());
        Touch(1, TouchPhase::Moved, finger + Vector2(15, 20));
        // Full tilt lies 50 away from the middle, so (15, 20) gives (0.3, 0.4). The horizontal
        // part alone is passed on as "Turn".
        EXPECT_EQ(stick->GetAxes(), Vector2(0.3f, 0.4f));
        EXPECT_NEAR(controls->GetAxisHandler("Turn")->GetAxis(), 0.3f, 1e-5f);
        Touch(1, TouchPhase::Moved, finger + Vector2(300, -400));
        // The finger is 500 away, so the tilt is cut to length one, (0.6, -0.8), and the thumb
        // stops at 50, which is (30, -40). The base does not follow.
        EXPECT_EQ(stick->GetAxes(), Vector2(0.6f, -0.8f));
        EXPECT_EQ(placeOf(thumb), finger + Vector2(30, -40));
        EXPECT_EQ(placeOf(base), finger);
        Touch(1, TouchPhase::Ended, finger);
        EXPECT_FALSE(stick->Touched());
        EXPECT_EQ(placeOf(base), home);
        EXPECT_EQ(placeOf(thumb), home);
        Touch(1, TouchPhase::Began, finger);
        zone->SetActive(false); // another screen comes
        EXPECT_FALSE(stick->Touched());
        zone->SetActive(true);
        // Unlike a hidden button, the stick takes up the same finger again when it moves, and
        // still measures from the point of the first touch.
        Touch(1, TouchPhase::Moved, finger + Vector2(15, 20));
        EXPECT_EQ(stick->GetAxes(), Vector2(0.3f, 0.4f)) << "the thumb has stayed";
        Touch(1, TouchPhase::Ended, finger);
        EXPECT_FALSE(stick->Touched());
    }
}

TEST_F(TouchControls, AHeldButtonCountsFaster) {
    const auto control = canvas->Sceneling()->AddComponent<JoystickNumericValueControl>();
    std::string steps;
    int value = 0, last = 0;
    // The new value is fed back in each time, and last follows only after the comparison. With
    // direction -1 the value falls, so last - value gives the size of a step as a positive number.
    for (int frame = 0; frame < 600; ++frame, last = value) {
        Step(1, 0.05);
        value = control->JoystickControlValue(value, -1, 3);
        if (value != last) steps += std::to_string(last - value) + " ";
    }
    // Five steps of each size, then ten times as much. The first 20 steps with their spaces take
    // 70 characters; the final "1" is only the first digit of the next step.
    EXPECT_EQ(steps.substr(0, 71), "1 1 1 1 1 10 10 10 10 10 100 100 100 100 100 1000 1000 1000 1000 1000 1");
    // Direction zero leaves the value alone and ends the hold, so the next count starts with steps
    // of one again.
    EXPECT_EQ(control->JoystickControlValue(5, 0, 3), 5);
    Step(10, 0.05);
    EXPECT_EQ(control->JoystickControlValue(5, 1, 3), 6); // from the beginning
    Step(10, 0.05);
    // At the largest int the value stays put instead of overflowing.
    EXPECT_EQ(control->JoystickControlValue(INT_MAX, 1, 3), INT_MAX);
}
