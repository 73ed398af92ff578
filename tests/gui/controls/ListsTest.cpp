/*
 * Tests scrolling lists, tables and sliding panels by building them from JSON blueprints under the
 * fixture's canvas and stepping the loop until rows or animations have settled. Small row classes
 * show the runner's name, and one also records whether its picture is loaded, so tests can see
 * which rows the list treats as visible. Input is simulated through the engine, and the fixture
 * releases it before the base class shuts the loop down. Expected positions follow from row
 * heights and spacing, and expected times from the step length.
 */
#include "ControlsTest.h"
#include "engine/core/Json.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"
#include "foundation/gui/controls/BatchedItemLists.h"
#include "foundation/gui/controls/RowsContainerView.h"
#include "foundation/gui/controls/TransformFadeAnimation.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/util/time/TimeScaleManager.h"
#include "support/Steps.h"

namespace App {

struct Runner final : engine::Object, IBatchableUniversalDataItem, IDataHolder {
    Runner(std::string n, int p) : name(std::move(n)), place(p) {}
    std::string ID() const override { return name; }
    int PositionIDx() const override { return place; }
    std::string name;
    int place;
};

class RunnerRow final : public BatchableUniversalItemControl {
    ENGINE_TYPE(RunnerRow)
public:
    // Stands in for real content: the load and destroy hooks below only flip it, so a test can ask
    // which rows have their picture.
    bool hasPicture = false;

private:
    engine::Ref<KeyloadsSpawnDataBase> GetSpawnData() override { return {}; }
    engine::Ref<KeyloadsSpriteSpawnDataBase> GetKeyloadsSpriteSpawnData() override { return {}; }
    void Initialize_Internal() override { FindInChildren<engine::Text>()->SetText(DataItem()->ID()); }
    void LoadBlueprint_Internal() override { hasPicture = true; }
    void DestroyBlueprint_Internal() override { hasPicture = false; }
};

class RunnerTableRow final : public RowViewHolder<Runner> {
    ENGINE_TYPE(RunnerTableRow)
private:
    void OnInitialize(const engine::Ref<IDataHolder>& item) override {
        // The base class gets the item first, because OnRefresh() reads it back through
        // HolderItem().
        RowViewHolder::OnInitialize(item);
        OnRefresh();
    }
    // A row without an item is the header and shows "Name".
    void OnRefresh() override { FindInChildren<engine::Text>()->SetText(HolderItem() ? HolderItem()->name : "Name"); }
    void OnSetBackgroudColor(engine::Color color) override { FindComponent<engine::Image>()->SetColor(color); }
};

}

ENGINE_DESCRIBE(App::RunnerRow) {}
ENGINE_DESCRIBE(App::RunnerTableRow) {}

using namespace App;
using engine::Ref;

class Lists : public ControlsTest {
protected:
    ~Lists() override { engine::Input::ReleaseAll(); }
    static engine::Held<engine::Blueprint> Read(const std::string& json) {
        return engine::Blueprint::Read(engine::JsonDocument(json).Root(), "Thing");
    }
    Ref<engine::Sceneling> Add(const std::string& json) const { return Read(json)->Instantiate(canvas->Sceneling()); }
    // Presses and releases a gamepad button with a frame after each, so that the press is seen and
    // the button is not left held.
    void UseGamepad() const {
        canvas->Sceneling()->FindOrAdd<InputHelperManager>();
        engine::Input::Simulate(engine::KeyCode::JoystickButton7, true);
        Step();
        engine::Input::Simulate(engine::KeyCode::JoystickButton7, false);
        Step();
    }
    // The runners vector owns the objects and items refers to them, so both are rebuilt together.
    // Names count from 1 but places from 0: items[20] is "Runner 21".
    void MakeRunners(int count) {
        runners.clear();
        items.Clear();
        for (int i = 0; i < count; ++i) {
            runners.push_back(std::make_unique<Runner>("Runner " + std::to_string(i + 1), i));
            items.Add(runners.back().get());
        }
    }

    std::vector<std::unique_ptr<Runner>> runners;
    BatchableUniversalDataItemScrollViewChecker::DataItems items;
};

TEST_F(Lists, RowsComeAsTheyAreNeededAndKeepTheirPlace) {
    const auto checker = Add(R"({"base": "Assets/ui/List.blueprint.json", "components": {
        "RectTransform": {"m_SizeDelta": [500, 400]}, "BatchableUniversalDataItemScrollViewChecker": {}}})")
                             ->FindComponent<BatchableUniversalDataItemScrollViewChecker>();
    const auto row = Read(
        R"({"base": "Assets/ui/Row.blueprint.json", "components": {"RunnerRow": {}, "LayoutElement": {"m_Preferred": [380, 60]}}})");
    BatchableUniversalDataItemControlCreator list;
    engine::List<std::string> clicked;
    list.Clear();
    list.Initialize({}, checker, row,
                    [&](const Ref<BatchableUniversalItemControl>& control) { clicked.Add(control->DataItem()->ID()); });
    EXPECT_EQ(list.GetItemScrollPosition(ScrollType::Top, 1), 60) << "before there is a row";

    // Rows are not all made at once: 30 items give 5 rows straight after the call, and more follow
    // during the next frames.
    for (const auto& [count, rows] : {std::pair(0, 0), {2, 2}, {30, 5}}) {
        MakeRunners(count);
        list.CreateItems(items, false);
        EXPECT_EQ(checker->Controls().Count(), rows) << count;
    }
    EXPECT_EQ(list.GetItemScrollPosition(ScrollType::Bottom, 7), 7 * 68);
    // A row takes 68: its height of 60 and a gap of 8. Row 7 starts at 476, and centring it in the
    // 400 high list takes off (400 - 60) / 2 = 170, which gives 306.
    EXPECT_EQ(list.GetItemScrollPosition(ScrollType::Middle, 7), 7 * 68 - 170);
    Step(30);
    const int seen = checker->Controls().Count();
    EXPECT_TRUE(seen >= 7 && seen <= 8) << "those in sight and one more: " << seen;
    // The first row is selected on its own, without a call to the click callback; the selection
    // steps below do call it.
    EXPECT_TRUE(checker->Controls()[0]->IsSelected() && clicked.IsEmpty());

    list.SelectNextItem();
    list.SelectNextItem();
    list.SelectPrevItem();
    EXPECT_EQ(clicked, (engine::List<std::string>{"Runner 2", "Runner 3", "Runner 2"}));
    int selected = 0;
    for (const auto& control : checker->Controls()) selected += control->IsSelected();
    EXPECT_EQ(selected, 1);

    TimeScaleManager::SetTimeScale(true);
    // -1 and 30 lie just outside the 30 items, whose indices run from 0 to 29; the valid request
    // that follows must still work.
    for (const int nowhere : {-1, 30}) list.ScrollToItem(ScrollType::Top, nowhere, 0.1f);
    list.ScrollToItem(ScrollType::Top, 4, 0.5f);
    Step(60);
    EXPECT_NEAR(checker->GetCurrentScrollPosition(), 4 * 68, 1);
    // At a scroll position of 272 row 0 is above the visible part and has given up its picture,
    // while row 4 is at the top and has one.
    EXPECT_FALSE(checker->Controls()[0].Cast<RunnerRow>()->hasPicture);
    EXPECT_TRUE(checker->Controls()[4].Cast<RunnerRow>()->hasPicture);
    support::SaveScreenshot("batched_list");

    list.ScrollToItem(ScrollType::Top, 0, 0.5f);
    // Clears while the half second scroll has only just begun, and twice, to check that neither
    // the running scroll nor the second call brings rows back or fails.
    list.Clear();
    list.Clear();
    Step(5);
    EXPECT_TRUE(checker->Controls().IsEmpty() && checker->RowParent()->ChildCount() == 0);

    MakeRunners(30);
    // With true and a target item, all 30 rows are made in the end, and the list settles with row
    // 20 centred at 20 * 68 - 170 = 1190.
    list.CreateItems(items, true, items[20]);
    Step(80);
    EXPECT_EQ(checker->Controls().Count(), 30);
    EXPECT_NEAR(checker->GetCurrentScrollPosition(), 20 * 68 - 170, 1);
    EXPECT_TRUE(checker->Controls()[20]->IsSelected());
}

TEST_F(Lists, TablesColourTheirRowsAndBeginWithTheFirst) {
    const auto table = Add(R"({"components": {"RectTransform": {"m_SizeDelta": [500, 400]}, "RowsContainerView": {
            "rowTypeColors": "Assets/gui/RowTypeColors.asset"}},
        "children": {"rows": {"components": {"RectTransform": {"m_SizeDelta": [500, 400]}, "VerticalLayoutGroup": {"m_Spacing": 4, "m_ExpandsWidth": true}, "DataRowsLayoutGroupControl": {}}}}})")
                           ->FindComponent<RowsContainerView>();
    const auto row = Read(R"({"base": "Assets/gui/TableRow.blueprint.json", "components": {"RunnerTableRow": {}}})");
    for (const char* field : {"headerRowViewHolderBlueprint", "dataRowViewHolderBlueprint"}) {
        // Sets both blueprint fields by name through the type description. The cast holds only
        // while these fields are of type Held<Blueprint>.
        const engine::Type& type = RowsContainerView::StaticType();
        *static_cast<engine::Held<engine::Blueprint>*>(
            const_cast<void*>(type.FindField(field)->In(type.Start(*table)))) = row;
    }
    table->OnShow();
    const auto rows = table->Sceneling()->FindDeep("rows");
    EXPECT_EQ(rows->ChildCount(), 1);

    UseGamepad();
    MakeRunners(3);
    table->SetData([this] {
        RowsContainerView::DataList list;
        for (const auto& runner : runners) list.Add(runner.get());
        return list;
    });
    table->Reload();
    // A second reload must replace the rows, not add to them: one header and three runners make 4
    // children.
    table->Reload();
    ASSERT_EQ(rows->ChildCount(), 4);
    const auto colour = [&](int i) { return rows->Child(i)->FindComponent<engine::Image>()->GetColor(); };
    // Data rows alternate between two colours, so 1 and 3 match and 2 differs; the header at 0
    // differs from the first data row.
    EXPECT_TRUE(colour(1) == colour(3) && !(colour(1) == colour(2)) && !(colour(0) == colour(1)));
    EXPECT_EQ(engine::EventSystem::Selected(), rows->Child(1));
    runners[1]->name = "Somebody else";
    table->Refresh();
    // Child 2 is runners[1], since the header is child 0. Refresh() must show the new name in the
    // existing row.
    EXPECT_EQ(rows->Child(2)->FindInChildren<engine::Text>()->GetText(), "Somebody else");
    Step(3);
    support::SaveScreenshot("table");
}

TEST_F(Lists, SelectionScrollsIntoView) {
    const auto list =
        Add(R"({"base": "Assets/ui/List.blueprint.json", "components": {"AutoScrollToSelectedButton": {}}})");
    const auto content = list->FindComponent<engine::ScrollView>()->Content();
    const auto row = engine::Assets::Load<engine::Blueprint>("Assets/ui/Row.blueprint.json");
    engine::List<Ref<engine::Sceneling>> rows;
    for (int i = 0; i < 12; ++i) rows.Add(row->Instantiate(content->Sceneling()));
    // Without navigation row 0 cannot be chosen, so the first button to select is row 1.
    rows[0]->FindComponent<engine::Button>()->SetNavigation(engine::Selectable::Navigation::None);
    engine::Canvas::ForceLayout();
    const auto scroll = list->FindComponent<AutoScrollToSelectedButton>();
    engine::Input::SimulateTouch(1, engine::TouchPhase::Began, {5, 5});
    Step();
    scroll->SelectFirstButton();
    EXPECT_FALSE(rows[0]->FindComponent<SelectableButton>());
    EXPECT_EQ(engine::EventSystem::Selected(), rows[1]);
    engine::EventSystem::Select(rows[8]);
    EXPECT_EQ(content->AnchoredPosition().y, 0) << "a finger scrolls by itself";
    engine::Input::SimulateTouch(1, engine::TouchPhase::Ended, {5, 5});
    Step();
    Step();
    UseGamepad();
    engine::EventSystem::Select(rows[9]);
    // Row 9 starts at 9 * 68 = 612 and has its middle at 642; scrolling by 342 puts that middle
    // 300 below the top of the view.
    EXPECT_NEAR(content->AnchoredPosition().y, 9 * 68 + 30 - 300, 0.5f);
}

TEST_F(Lists, PanelsSlideInRealTimeAndTurnRoundOnTheWay) {
    const auto panel =
        Add(R"({"base": "Assets/ui/Panel.blueprint.json", "active": false, "components": {"TransformFadeAnimation": {
        "animationCurve": [[0, 0], [1, 1]], "initPosition": [0, 500], "targetPosition": [0, 100], "speed": 2, "transformDirection": "Vertical"}}})");
    const auto slide = panel->FindComponent<TransformFadeAnimation>();
    const auto height = [&] { return engine::RectTransform::Of(panel)->AnchoredPosition().y; };
    TimeScaleManager::SetTimeScale(true);
    slide->FadeIn();
    Step(13);
    // 13 frames of 0.02 seconds at speed 2 cover 0.52 of the way from 500 to 100: 500 - 0.52 * 400
    // = 292. One frame moves 16, so the tolerance of 17 allows for a frame more or less.
    EXPECT_NEAR(height(), 292, 17);
    slide->FadeOut();
    Step(5);
    const float turn = height();
    slide->FadeIn();
    Step();
    // Turning round goes on from the current height: one frame takes off 16, where a restart would
    // jump back to near 500.
    EXPECT_NEAR(height(), turn - 16, 1) << "without a jump";
    Step(25);
    EXPECT_EQ(height(), 100);
    slide->ForceFadeOut();
    Step();
    EXPECT_FALSE(panel->IsActive());
}
