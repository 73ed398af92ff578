/*
 * Drives simulated fingers, a mouse and direct presses through the event system and checks which
 * objects hear of it and in what order. Small listener components append short words to one shared
 * string; a test moves the input, lets the engine step and compares the string with the words it
 * expects. The middle of the screen is pixel (640, 360), and the places of touches and boxes are
 * offsets from there. The last two tests turn to buttons and to the selection that moves between
 * them. The string is global, so it has to be emptied between checks, or earlier words turn up in
 * a later comparison.
 */
#include "Fixture.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"

using namespace engine;

namespace {

std::string heard;

/// Writes down what it hears, with the first letter of its object's name.
class Ear : public Component,
            public IPointerEnter,
            public IPointerExit,
            public IPointerDown,
            public IPointerUp,
            public IPointerClick {
    ENGINE_TYPE(Ear)
public:
    void Hear(const char* what, const PointerEvent& event) {
        // The std::string is needed: a char plus a bare const char* would be pointer arithmetic.
        // For an object "front" and "down" this appends "fdown ".
        heard += Sceneling()->Name()[0] + std::string(what) + " ";
        // An event has to carry the number of the frame in which it is delivered. Enter and exit
        // do not come through here, so this is checked for presses, releases and clicks only.
        EXPECT_EQ(event.frame, Time::Frame());
    }
    void OnPointerEnter(const PointerEvent&) override { heard += Sceneling()->Name()[0] + std::string("in "); }
    void OnPointerExit(const PointerEvent&) override { heard += Sceneling()->Name()[0] + std::string("out "); }
    void OnPointerDown(const PointerEvent& event) override { Hear("down", event); }
    void OnPointerUp(const PointerEvent& event) override { Hear("up", event); }
    void OnPointerClick(const PointerEvent& event) override { Hear("click", event); }
};

// Writes no name, so its words stand out from those of an Ear on the same object or below it. The
// cast cuts the horizontal delta to whole pixels: a move from 5 to 25 reads "drag20".
class Pull : public Component, public IDragBegin, public IDrag, public IDragEnd {
    ENGINE_TYPE(Pull)
public:
    void OnDragBegin(const PointerEvent&) override { heard += "begin "; }
    void OnDrag(const PointerEvent& event) override { heard += "drag" + std::to_string(int(event.delta.x)) + " "; }
    void OnDragEnd(const PointerEvent&) override { heard += "end "; }
};

/// An entry that knows nothing but clicks.
class Entry : public Component, public IPointerClick {
    ENGINE_TYPE(Entry)
public:
    void OnPointerClick(const PointerEvent&) override { heard += "click "; }
};

/// Lists hear presses, too: they stop rolling.
class Stop : public Component, public IPointerDown {
    ENGINE_TYPE(Stop)
public:
    void OnPointerDown(const PointerEvent&) override { heard += "stop "; }
};

class Pointers : public CanvasTest {
protected:
    // The string outlives a test, so what the previous one left is dropped here.
    Pointers() { heard.clear(); }
    ~Pointers() override {
        // Runs before the base class takes its part down, so the releases are still worked off by
        // a live scene. Otherwise a finger or key held at the end of one test would reach into the
        // next.
        Input::ReleaseAll();
        Step(2);
    }

    // Makes a box the pointer can hit: the Image is what catches it, as switching off its hit
    // target shows. The name matters because an Ear writes its first letter. Without a parent the
    // box goes into the frame, and a later sibling lies above an earlier one.
    Ref<RectTransform> Spot(const char* name, Vector2 size, Vector2 position, const Ref<RectTransform>& parent = {}) {
        const Ref<RectTransform> spot = Box(size, parent ? parent : frame, position);
        spot->Sceneling()->SetName(name);
        spot->Sceneling()->AddComponent<Image>();
        return spot;
    }
    // Sends one touch change, steps once so that it is delivered, and hands back just the words of
    // that step. The string is empty afterwards, so calls can be chained without clearing it.
    std::string Touch(int finger, TouchPhase phase, Vector2 fromMiddle) {
        Input::SimulateTouch(finger, phase, Vector2{640, 360} + fromMiddle);
        Step();
        return std::exchange(heard, "");
    }
};

}

ENGINE_DESCRIBE(Ear) {}
ENGINE_DESCRIBE(Pull) {}
ENGINE_DESCRIBE(Entry) {}
ENGINE_DESCRIBE(Stop) {}

TEST_F(Pointers, HitTheTopmostElement) {
    // Both lie around the middle: front reaches 50 pixels to each side, back 200. A touch at 150
    // therefore meets back alone. They are siblings, so back hears nothing of what front gets.
    const Ref<RectTransform> back = Spot("back", {400, 400}, {}), front = Spot("front", {100, 100}, {});
    back->Sceneling()->AddComponent<Ear>();
    front->Sceneling()->AddComponent<Ear>();
    EXPECT_EQ(Touch(1, TouchPhase::Began, {0, 0}), "fin fdown ");
    EXPECT_EQ(Touch(2, TouchPhase::Began, {150, 0}), "bin bdown ");
    // A lifted finger is gone, so the exit follows the click. The first finger still holds front
    // and adds no words.
    EXPECT_EQ(Touch(2, TouchPhase::Ended, {150, 0}), "bup bclick bout ");
    EXPECT_EQ(Touch(1, TouchPhase::Moved, {150, 0}), "fout bin ");
    EXPECT_EQ(Touch(1, TouchPhase::Ended, {150, 0}), "fup bout "); // not where it went down
    // The Image is still there but lets the pointer through, so the same place now belongs to
    // back.
    front->Sceneling()->FindComponent<Image>()->SetHitTarget(false);
    EXPECT_EQ(Touch(1, TouchPhase::Began, {0, 0}), "bin bdown ");
    // A cancelled touch ends like a lifted one, with up and exit, but it must not click.
    EXPECT_EQ(Touch(1, TouchPhase::Canceled, {0, 0}), "bup bout ");
    // Press needs no step: down, up and click are heard before it returns, without enter or exit.
    EventSystem::Press({640, 360});
    EXPECT_EQ(std::exchange(heard, ""), "bdown bup bclick ");
    // The group takes its whole object out of the pointer's way, although the Image on it is still
    // a hit target.
    back->Sceneling()->AddComponent<CanvasGroup>()->SetBlocksPointer(false);
    EventSystem::Press({640, 360});
    EXPECT_EQ(heard, "");
}

TEST_F(Pointers, GoThroughTheCanvasToTheNearestCollider) {
    const Ref<Sceneling> eye = Sceneling::Create("eye");
    eye->SetTag("MainCamera");
    eye->AddComponent<Camera>();
    const Ref<Sceneling> target = Sceneling::Create("target"), part = Sceneling::Create("part", target);
    part->SetPosition({0, 0, 10});
    part->AddComponent<BoxCollider>();
    // The Ear sits on the parent while the collider is on the child: events climb from what was
    // hit to the first object that listens.
    target->AddComponent<Ear>();
    Step();
    EXPECT_EQ(Touch(1, TouchPhase::Began, {0, 0}), "tin tdown ");
    EXPECT_EQ(Touch(1, TouchPhase::Ended, {0, 0}), "tup tclick tout ");
    // The box stands at z = 10 and is one unit deep, so a ray from the camera at 0 meets its front
    // at 9.5.
    EXPECT_NEAR(EventSystem::TopHit({640, 360}).distance, 9.5f, 0.01f);
    // The cover has no listener, yet it keeps the touch from the collider behind it: a canvas hit
    // is not passed on to the scene.
    Spot("cover", {100, 100}, {});
    EXPECT_EQ(Touch(1, TouchPhase::Began, {0, 0}), "");
}

TEST_F(Pointers, DragStaysWithThePressedObject) {
    const Ref<RectTransform> list = Spot("list", {400, 400}, {}), row = Spot("row", {400, 60}, {}, list);
    list->Sceneling()->AddComponent<Pull>();
    row->Sceneling()->AddComponent<Ear>();
    // Game time all but stands still here, so none of the expected words may depend on it.
    Time::SetScale(0.0001f);
    EXPECT_EQ(Touch(1, TouchPhase::Began, {0, 0}), "rin rdown ");
    // Five pixels are too few for a drag, and nothing is told. The next delta still counts from
    // here: 25 - 5 = 20.
    EXPECT_EQ(Touch(1, TouchPhase::Moved, {5, 0}), "");
    // The list above the row takes the finger over. The row gets its up at once and no click, then
    // the drag begins and moves in the same step.
    EXPECT_EQ(Touch(1, TouchPhase::Moved, {25, 0}), "rup begin drag20 ");
    // 640 + 600 is far outside the list, but the drag goes on: 600 - 25 = 575. The row only hears
    // that the finger has left it.
    EXPECT_EQ(Touch(1, TouchPhase::Moved, {600, 0}), "rout drag575 ");
    // The way back still counts, 0 - 600, before the end. No enter is written, although the finger
    // is over the row again.
    EXPECT_EQ(Touch(1, TouchPhase::Ended, {0, 0}), "drag-600 end ");
}

TEST_F(Pointers, MouseButtonsCountWhereTheyChange) {
    const Ref<RectTransform> spot = Spot("spot", {100, 100}, {});
    spot->Sceneling()->AddComponent<Ear>();
    spot->Sceneling()->AddComponent<Pull>();
    // Moves the mouse, changes the button there, then moves 300 pixels aside before the engine
    // steps. The press or release has to count at the place where the button changed, not at the
    // last one.
    const auto click = [](bool isDown, Vector2 place) { // and on it goes within the same frame
        Input::SimulateMouse(Vector2{640, 360} + place);
        Input::Simulate(KeyCode::MouseLeft, isDown);
        Input::SimulateMouse({940, 360});
        Step();
        EXPECT_EQ(Input::Pointer().position, (Vector2{640, 360} + place));
        return std::exchange(heard, "");
    };
    EXPECT_EQ(click(true, {0, 0}), "sdown ");
    // Here the drag and the click belong to the same object, so the press is not taken away from
    // it: up and click still come, between the drag and its end. The delta is 20, from press to
    // release; the trip to 940 does not count.
    EXPECT_EQ(click(false, {20, 0}), "begin drag20 sup sclick end ");
}

TEST_F(Pointers, ScrollingAListChoosesNothing) {
    const Ref<RectTransform> list = Spot("list", {400, 400}, {}), row = Spot("row", {400, 60}, {}, list);
    list->Sceneling()->AddComponent<Pull>();
    list->Sceneling()->AddComponent<Stop>();
    row->Sceneling()->AddComponent<Entry>();
    // The row's Entry does not hear presses, so the down climbs to the list. The click below still
    // goes to the row: a press and its click may have different receivers.
    EXPECT_EQ(Touch(1, TouchPhase::Began, {0, 0}), "stop ");
    EXPECT_EQ(Touch(1, TouchPhase::Moved, {5, 0}), ""); // a finger that trembles
    EXPECT_EQ(Touch(1, TouchPhase::Ended, {5, 0}), "click ");
    Touch(1, TouchPhase::Began, {0, 0});
    // This time no small move comes first, so the delta is the whole way from the press, 25.
    EXPECT_EQ(Touch(1, TouchPhase::Moved, {25, 0}), "begin drag25 ");
    EXPECT_EQ(Touch(1, TouchPhase::Ended, {25, 0}), "end "); // still over the row, which moves with the finger
}

TEST_F(Pointers, PressButtons) {
    const Ref<Button> button = Spot("button", {100, 50}, {})->Sceneling()->AddComponent<Button>();
    int clicks = 0;
    // The button itself is handed over as the listener's owner. The lambda refers to a local of
    // the test, so it must not be called once the test is over.
    button->Clicked().Add(button.Get(), [&] { ++clicks; });
    Touch(1, TouchPhase::Began, {0, 0});
    EXPECT_TRUE(button->IsPressed() && button->IsSelected());
    Step(10);
    const Ref<RectTransform> rect = RectTransform::Of(button->Sceneling());
    EXPECT_LT(rect->Lift(), -2); // it gives way, but not to where a finger at its edge misses it
    // The button is 50 high, so its upper edge is at 360 + 25 = 385. At 384 the finger must still
    // hit it after it has given way by more than 2, and lifting there has to click.
    EXPECT_EQ(EventSystem::TopHit({640, 384}).object, button->Sceneling());
    Touch(1, TouchPhase::Ended, {0, 24});
    EXPECT_EQ(clicks, 1);
    Step(20);
    EXPECT_EQ(rect->Lift(), 0);
    // The press has left the button selected, so Submit clicks it: 2. The direct Click makes it 3.
    EXPECT_TRUE(EventSystem::Submit());
    button->Click();
    EXPECT_EQ(clicks, 3);
    // The group sits on the frame, above the button, and still blocks it. Both the direct call and
    // the pointer are refused, so the count stays at 3.
    frame->Sceneling()->AddComponent<CanvasGroup>()->SetInteractable(false);
    button->Click();
    EventSystem::Press({640, 360});
    EXPECT_EQ(clicks, 3);
    // The tint needs some steps to reach the disabled colour.
    Step(10);
    EXPECT_EQ(button->Target()->Tint(), button->Colors().disabled);
    frame->Sceneling()->FindComponent<CanvasGroup>()->SetInteractable(true);
    int bound = 0; // as content does it
    Button::StaticType().FindEvent("Clicked")->add(*button, button.Get(), [&](void*) { ++bound; });
    // Clear drops the listener that was added in code, but the one bound through the type's event
    // stays: the next press raises bound and leaves clicks at 3.
    button->Clicked().Clear();
    EventSystem::Press({640, 360});
    EXPECT_EQ(clicks, 3);
    EXPECT_EQ(bound, 1);
}

TEST_F(Pointers, MoveTheSelectionToNeighbours) {
    //  0 1 2
    //  3 4 5
    std::vector<Ref<Button>> buttons;
    for (int i = 0; i < 6; ++i)
        buttons.push_back(
            Spot("button", {100, 50}, {float(i % 3) * 120, float(i / 3) * -70})->Sceneling()->AddComponent<Button>());
    // Button 4 is out of use, so Right from 3 has to pass it and reach 5.
    buttons[4]->SetInteractable(false);
    EventSystem::SetFirstSelected(buttons[1]->Sceneling());
    using enum MoveDirection;
    // The first move starts at the first selected button instead of going down. The second Left
    // finds nothing beyond 0 and keeps the selection there.
    const std::pair<MoveDirection, int> moves[] = {{Down, 1}, {Left, 0}, {Left, 0}, {Down, 3}, {Right, 5}, {Up, 2}};
    for (const auto& [direction, expected] : moves) {
        EventSystem::Move(direction);
        EXPECT_TRUE(buttons[expected]->IsSelected()) << expected;
    }
    buttons[1]->Sceneling()->Destroy(); // not looked at any more, although the frame goes on
    EventSystem::Move(Left);
    EXPECT_TRUE(buttons[0]->IsSelected());
    // Switching the selected object off empties the selection, which sets up the next moves.
    buttons[0]->Sceneling()->SetActive(false);
    EXPECT_FALSE(EventSystem::Selected());

    const Ref<RectTransform> panel = Spot("panel", {100, 50}, {0, -70}); // covers button 3
    EventSystem::SetFirstSelected(buttons[3]->Sceneling());
    // With nothing selected, the first choice, 3, is covered; 0 is off, 1 is destroyed and 4 is
    // disabled, so of 2 and 5 the move picks 2. From 5, Left finds nothing usable and stays.
    for (const auto& [direction, expected] : {std::pair(Left, 2), {Down, 5}, {Left, 5}}) {
        EventSystem::Move(direction);
        EXPECT_TRUE(buttons[expected]->IsSelected()) << expected;
    }
    Input::SetCursorLocked(true);
    // The key stays down on purpose. While the cursor is locked it must not move the selection;
    // once it is unlocked, the same held key takes it from 5 up to 2.
    Input::Simulate(KeyCode::Up, true);
    Step(2);
    EXPECT_TRUE(buttons[5]->IsSelected()) << "the keys steer the game";
    Input::SetCursorLocked(false);
    Step(2);
    EXPECT_TRUE(buttons[2]->IsSelected());
    Input::ReleaseAll();
    panel->Sceneling()->FindComponent<Image>()->SetAlpha(0);
    EventSystem::Move(Down);
    EventSystem::Move(Left);
    EXPECT_TRUE(buttons[3]->IsSelected()) << "a clear panel hides nothing";
}
