/*
 * Runs the finished widgets the way a player uses them: by touch, press, key, typed text and moves
 * of the selection. The tests build a widget in the canvas frame, wire up its parts by hand, feed
 * input in and check both the widget's state and the events it raised. Events reach the tests
 * through lambdas that write into locals. Where an effect takes time, such as rolling or an
 * animation, the test steps the engine before it looks.
 */
#include "Fixture.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/VirtualList.h"

using namespace engine;

namespace {

class Widgets : public CanvasTest {
protected:
    ~Widgets() override {
        // Selection and held input are shared by the whole engine, so they are cleared here, while
        // the canvas still stands, and the steps let the widgets take notice.
        EventSystem::Select({});
        Input::ReleaseAll();
        Step(2);
    }

    template <class T>
    Ref<T> Make(Vector2 size, const Ref<RectTransform>& parent, Vector2 position = {}) {
        // Puts the widget on a box of its own, together with an Image, so that the pointer has
        // something to hit.
        const Ref<RectTransform> box = Box(size, parent, position);
        box->Sceneling()->AddComponent<Image>();
        return box->Sceneling()->AddComponent<T>();
    }
    static void Touch(TouchPhase phase, Vector2 fromMiddle) {
        // One finger is enough here, so touches share the id 1 and a test has to end one before it
        // begins the next.
        Input::SimulateTouch(1, phase, Vector2{640, 360} + fromMiddle);
        Step();
    }
    Ref<ScrollView> MakeList(float contentHeight) {
        const Ref<ScrollView> view = Make<ScrollView>({200, 300}, frame);
        const Ref<RectTransform> content = Box({200, contentHeight}, view->Viewport());
        // Hangs the content from the viewport's upper edge and stretches it across.
        // AnchoredPosition().y is then 0 at the start and grows as the list scrolls down.
        content->SetAnchors({0, 1}, {1, 1});
        content->SetPivot({0.5f, 1});
        // With stretched anchors the size delta is added to the parent's width. Left at 200, the
        // content would be 400 wide.
        content->SetSizeDelta({0, contentHeight});
        content->SetAnchoredPosition({0, 0});
        view->SetContent(content);
        view->SetVerticalPosition(1);
        return view;
    }
};

}

TEST_F(Widgets, RaiseEventsOnlyOnChange) {
    const Ref<Slider> slider = Make<Slider>({200, 20}, frame);
    const Ref<RectTransform> fill = Box({0, 20}, slider->FindComponent<RectTransform>());
    slider->SetParts(fill, {});
    slider->SetRange(0, 10);
    slider->SetWholeNumbers(true);
    std::string told;
    slider->Changed().Add(slider.Get(), [&](float value) { told += std::to_string(int(value)) + " "; });
    // 3.2 rounds to the 3 that is already set and tells nothing, and 99 is cut to 10. NAN and -5
    // together tell a single 0.
    for (float value : {3.0f, 3.2f, 99.0f, NAN, -5.0f}) slider->SetValue(value);
    EXPECT_EQ(std::exchange(told, ""), "3 10 0 ");
    // The middle of the slider is half of its range, so the value is 5 and the fill 100 of 200
    // wide.
    Touch(TouchPhase::Began, {0, 0});
    EXPECT_NEAR(fill->Width(), 100, 0.1f);
    // Far beyond the end and above the slider the finger still holds it, and the value stops at
    // 10. Lifting it there tells nothing new.
    Touch(TouchPhase::Moved, {500, 90});
    Touch(TouchPhase::Ended, {500, 90});
    slider->Select();
    // With whole numbers one move of the selection is one unit: 10 to 9.
    EventSystem::Move(MoveDirection::Left);
    EXPECT_EQ(told, "5 10 9 ");
}

TEST_F(Widgets, ScrollWithInertiaAndElasticity) {
    const Ref<ScrollView> view = MakeList(1000);
    const Ref<Scrollbar> bar = Make<Scrollbar>({20, 300}, frame, {300, 0});
    bar->SetDirection(SlideDirection::TopToBottom);
    view->SetBars({}, bar);
    const auto y = [&] { return view->Content()->AnchoredPosition().y; };
    Step();
    // 300 of 1000 are visible. That leaves 700 to scroll, so 100 pixels further the bar stands at
    // 100 / 700.
    EXPECT_NEAR(bar->Size(), 0.3f, 0.001f);
    Touch(TouchPhase::Began, {0, -100});
    Touch(TouchPhase::Moved, {0, 0});
    // The content follows the finger by the full 100; nothing is lost to the distance at which a
    // drag starts.
    EXPECT_NEAR(y(), 100, 0.1f);
    EXPECT_NEAR(bar->Value(), 100 / 700.0f, 0.001f);
    Touch(TouchPhase::Moved, {0, 100});
    Touch(TouchPhase::Ended, {0, 100});
    Step(5);
    EXPECT_GT(y(), 210); // rolls on
    const float pressedAt = y();
    // The entry is as large as the content, so the presses below land on it wherever the list has
    // stopped.
    const Ref<Button> entry = Make<Button>({200, 1000}, view->Content());
    int bought = 0;
    entry->Clicked().Add(entry.Get(), [&] { ++bought; });
    // The order matters: the first press meets the list still rolling from the swipe and only
    // stops it. The second finds it at rest, and this one selects and clicks.
    for (const bool chooses : {false, true}) {
        Touch(TouchPhase::Began, {0, 0});
        Step(5);
        Touch(TouchPhase::Ended, {0, 0});
        Step(5);
        EXPECT_NEAR(y(), pressedAt, 10) << "a press on an entry stops it";
        EXPECT_EQ(entry->IsSelected(), chooses);
        EXPECT_EQ(bought, int(chooses)) << "what rolled by was not meant";
    }
    view->ReturnToStart();
    Step(5);
    // Compared exactly: any roll left over would have moved it within these steps.
    EXPECT_EQ(y(), 0) << "it has stopped";
    bar->SetValue(0.5f);
    bar->SetValue(0);
    EXPECT_NEAR(y(), 0, 0.1f);
    Touch(TouchPhase::Began, {0, 0});
    Touch(TouchPhase::Moved, {0, -200});
    // The finger pulls 200 past the start, but the content gives way by less than 120. Once let
    // go, it springs back.
    EXPECT_LT(y(), -20); // gives way beyond its end
    EXPECT_GT(y(), -120);
    Touch(TouchPhase::Ended, {0, -200});
    Step(60);
    EXPECT_NEAR(y(), 0, 0.1f);
}

TEST_F(Widgets, VirtualListKeepsOnlyVisibleRows) {
    const Ref<ScrollView> view = MakeList(0);
    // The row the list works with: 40 high, 50 with the spacing. Six of them fill the 300 visible
    // pixels, and one more is kept at the edge, hence 0 to 6.
    Box({200, 40}, view->Content());
    const Ref<VirtualList> list = view->Sceneling()->AddComponent<VirtualList>();
    std::set<int> shown;
    // Has to listen before SetCount, which shows the first rows at once.
    list->RowShown().Add(list.Get(), [&](const Ref<Sceneling>&, int index) { shown.insert(index); });
    list->SetSpacing(10);
    list->SetCount(100000);
    EXPECT_EQ(shown, (std::set<int>{0, 1, 2, 3, 4, 5, 6}));
    shown.clear();
    list->ScrollTo(50000);
    EXPECT_EQ(*shown.begin(), 50000);
    EXPECT_LE(shown.size(), 8u);
    // The row asked for goes to the upper edge of the view, 360 + 150, and reaches 40 down from
    // there.
    EXPECT_NEAR(RectTransform::Of(list->RowOf(50000))->WorldRect().y, 360 + 150 - 40, 0.5f);
    // Rows that leave the view must not pile up: after a jump over 50000 of them the content still
    // holds ten children at most.
    EXPECT_LE(view->Content()->Sceneling()->ChildCount(), 10);
    list->SetCount(2);
    EXPECT_TRUE(list->RowOf(0) && list->RowOf(1) && !list->RowOf(2));
    list->SetCount(0);
    EXPECT_FALSE(list->RowOf(0));
}

TEST_F(Widgets, InputFieldAcceptsText) {
    const Ref<InputField> field = Make<InputField>({300, 40}, frame);
    const Ref<Text> label = Box({280, 40}, field->FindComponent<RectTransform>())->Sceneling()->AddComponent<Text>();
    field->SetParts(label, {});
    field->SetLimit(6);
    std::string submitted;
    field->Submitted().Add(field.Get(), [&](const std::string& text) { submitted = text; });
    EventSystem::Press({640, 360});
    EXPECT_TRUE(InputField::IsAnyTyping());
    // The key is let go with a step of its own, so that the next call counts as a new press.
    const auto press = [](KeyCode key) {
        Input::Simulate(key, true);
        Step();
        Input::Simulate(key, false);
        Step();
    };
    Input::SimulateText("Žofie<b>");
    Step();
    // The limit counts letters, not bytes: Ž takes two bytes in UTF-8, so this text has six
    // letters in seven bytes. The "<" is ordinary text and does not start a tag.
    EXPECT_EQ(field->GetText(), "Žofie<");
    press(KeyCode::Backspace);
    press(KeyCode::Home);
    // Deletes the whole Ž at the caret, not one of its bytes. "S" then goes in at the same place.
    press(KeyCode::Delete);
    Input::SimulateText("S");
    Step();
    press(KeyCode::Enter);
    EXPECT_EQ(submitted, "Sofie");
    EXPECT_EQ(label->GetText(), "Sofie");
    // A press beside the field takes the focus away, so the Select below starts typing afresh.
    EventSystem::Press({10, 10});
    field->SetAccepts(InputField::Accepts::Digits);
    field->SetText("1");
    field->Select(); // a number is replaced by the first digit
    // "a" is refused and must not use up the replacement: "7" still replaces the "1", and "5" is
    // added after it.
    for (const char* typed : {"a", "7", "5"}) {
        Input::SimulateText(typed);
        Step();
    }
    EXPECT_EQ(field->GetText(), "75");

    // A press also reaches a field that the focus passes by. Then a gamepad spells.
    EventSystem::Select({});
    field->SetNavigation(Selectable::Navigation::None);
    field->SetText("");
    EventSystem::Press({640, 360});
    EXPECT_TRUE(field->IsTyping());
    field->SetAccepts(InputField::Accepts::Name);
    press(KeyCode::JoystickButton0);
    EventSystem::Submit();
    // While the field is typing, moves spell letters instead of passing the focus on.
    for (const MoveDirection direction :
         {MoveDirection::Down, MoveDirection::Right, MoveDirection::Down, MoveDirection::Right, MoveDirection::Left})
        EventSystem::Move(direction);
    EXPECT_EQ(field->GetText(), "Bb");
}

TEST_F(Widgets, FocusMovesToTheNextRowEvenIfItsMiddleLiesAside) {
    // Spans -238 to -118 across, while the rows start at -145. They overlap by 27 pixels only,
    // with middles 178 apart, and still the nearest row has to come first, not one further down.
    const Ref<Button> narrow = Make<Button>({120, 50}, frame, {-178, 150});
    engine::List<Ref<Button>> rows;
    for (int i = 0; i < 4; ++i) rows.Add(Make<Button>({290, 50}, frame, {0, 75.f - 75 * float(i)}));
    narrow->Select();
    for (const Ref<Button>& row : rows) {
        EventSystem::Move(MoveDirection::Down);
        EXPECT_EQ(EventSystem::Selected(), row->Sceneling());
    }
}

TEST_F(Widgets, DropdownSelects) {
    const Ref<Dropdown> dropdown = Make<Dropdown>({200, 40}, frame, {0, -300});
    // Hangs 22 below the dropdown's middle at y = 60, which leaves 38 pixels to the screen's edge.
    // Three rows of 40 cannot fit there.
    const Ref<RectTransform> list = Box({200, 0}, dropdown->FindComponent<RectTransform>(), {0, -22});
    list->SetPivot({0.5f, 1});
    list->Sceneling()->AddComponent<VerticalLayoutGroup>();
    list->Sceneling()->AddComponent<SizeFitter>();
    // The one row that is built by hand; the three options are made after it.
    Make<Button>({200, 40}, list);
    dropdown->SetParts({}, list);
    dropdown->SetOptions({"one", "two", "three"});
    int told = 0;
    dropdown->Changed().Add(dropdown.Get(), [&](int) { ++told; });
    EventSystem::Press({640, 60});
    // Stops the test here if the list is closed, because the lines below use the selected row
    // without asking.
    ASSERT_TRUE(dropdown->IsOpen());
    Step();
    EXPECT_TRUE(EventSystem::Selected()->FindComponent<Button>());
    EventSystem::Move(MoveDirection::Down); // the list had to open upwards: its rows are all on the screen
    EventSystem::Submit();
    EXPECT_FALSE(dropdown->IsOpen());
    // Opening selects the first row, so one move down and Submit choose "two", told just once.
    EXPECT_EQ(dropdown->Value(), 1);
    EXPECT_EQ(told, 1);
    dropdown->Open();
    // A press elsewhere closes the list.
    EventSystem::Press({10, 700});
    EXPECT_FALSE(dropdown->IsOpen());
}

TEST_F(Widgets, MovePanelsInAndOutWhileTheGamePauses) {
    // Game time nearly stands still, so the animations can only finish if they follow real time.
    Time::SetScale(0.0001f);
    const Ref<RectTransform> panel = Box({200, 100}, frame, {30, 40});
    const Ref<PanelAnimator> animator = panel->Sceneling()->AddComponent<PanelAnimator>();
    // The motion describes the far end, 100 below the resting place and clear. The intro comes
    // from there and the outro goes there, so one motion serves both.
    PanelMotion motion;
    motion.m_Offset = {0, -100};
    motion.m_Alpha = 0;
    motion.m_Duration = 0.1f;
    for (PanelAnimation animation : {PanelAnimation::Intro, PanelAnimation::Outro})
        animator->SetMotions(animation, {motion});
    std::string told;
    animator->Play(PanelAnimation::Intro, [&] { told += "in "; });
    // Play puts the panel at its start at once, 40 - 100 = -60, so it does not flash at its place
    // for a frame.
    EXPECT_EQ(panel->AnchoredPosition(), (Vector2{30, -60}));
    Step(2);
    animator->SetPaused(true);
    // Longer than the whole motion: if the pause did not hold, the intro would be over here.
    Step(10);
    EXPECT_TRUE(animator->IsPlaying());
    animator->SetPaused(false);
    Step(4);
    EXPECT_EQ(panel->AnchoredPosition(), (Vector2{30, 40}));
    EXPECT_EQ(told, "in ");
    animator->Play(PanelAnimation::Outro, [&] { told += "out "; });
    Step(6);
    EXPECT_EQ(panel->AnchoredPosition(), (Vector2{30, -60}));
    // The test adds no CanvasGroup itself; the animator sees to it in order to fade the panel.
    EXPECT_EQ(panel->FindComponent<CanvasGroup>()->Alpha(), 0);
    panel->Sceneling()->SetActive(false); // it stands at rest when it comes back
    EXPECT_EQ(panel->AnchoredPosition(), (Vector2{30, 40}));
    EXPECT_EQ(told, "in out ");
}
