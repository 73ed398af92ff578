/*
 * Runs a views manager against fake screens and checks the order in which show, hide and refresh
 * hooks fire. The fake views and controllers write short entries to one global log through Note(),
 * which then hands the entry to an optional callback; tests use it to navigate, raise errors or
 * look at state in the middle of a change. The fixture wires three view and controller pairs into
 * the manager and deinitializes it before the loop shuts down. The last test needs no scene and
 * covers observable variables.
 */
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Error.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/AbstractController.h"
#include "foundation/gui/AbstractSnippet.h"
#include "foundation/gui/AbstractView.h"
#include "foundation/gui/CanvasScalerModifierService.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/VarsManager.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"

using namespace App;
using engine::Payload;
using engine::Ref;
using engine::Sceneling;

namespace {

std::string s_Log;                            ///< what happened, in order
std::function<void(std::string_view)> onHook; ///< told each entry

// Logs the entry before calling onHook, so it is recorded even when the callback raises an error.
// The trailing space is part of the entry, and callbacks must compare with it, as in "Pause# ".
void Note(PanelType type, const char* what) {
    const std::string entry = engine::EnumText(type) + what + ' ';
    s_Log += entry;
    if (onHook) onHook(entry);
}

struct Number final : engine::Object {
    int value = 0;
};

}

class TestView final : public AbstractView {
    ENGINE_TYPE(TestView)
public:
    PanelType GetViewType() const override { return type; }
    bool IsGameplayView() const override { return isGameplay; }
    PanelType type = PanelType::Unknown;
    bool isGameplay = false;
    Ref<SharedGui> items;

private:
    void OnShow(bool resume) override {
        // Comes before the entry is noted, so a callback on "!" or "+" runs after this view has
        // asked for the map.
        if (items) items->miniMap.SetActive(true);
        Note(type, resume ? "+" : "!");
    }
    void OnHide(bool suspend) override { Note(type, suspend ? "-" : "."); }
};

class TestController final : public AbstractController<TestView, Number> {
    ENGINE_TYPE(TestController)
public:
    int Value() const { return context ? context->value : 0; }

private:
    void OnShow(bool) override { Note(view->type, "#"); }
    // Only unforced refreshes are logged, as "~"; forced ones leave no trace in the expected
    // strings.
    void OnRefresh(bool isForced) override {
        if (!isForced) Note(view->type, "~");
    }
};

ENGINE_DESCRIBE(TestView) {}
ENGINE_DESCRIBE(TestController) {}

/// Three screens: a game, a menu and a shop.
class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        s_Log.clear();
        onHook = {};
        engine::Scenes::Create("SmallCity (Simple)");
        const auto root = Sceneling::Create("Screens");
        shared = root->AddComponent<SharedGui>();
        manager = root->AddComponent<SharedGuiManager>();
        engine::Assets::Load<engine::Blueprint>("Assets/input/Input.blueprint.json")->Instantiate();
        input = ServiceLocator::GetInput();
        map = Sceneling::Create("map");
        shared->miniMap.uiTransform = map;
        views = root->AddComponent<ViewsManager>();
        engine::List<Ref<IView>> all;
        for (PanelType type : {PanelType::Game, PanelType::Pause, PanelType::ShopView}) {
            const auto object = Sceneling::Create(engine::EnumText(type));
            object->SetActive(false);
            const auto view = object->AddComponent<TestView>();
            view->type = type;
            view->isGameplay = type == PanelType::Game;
            object->AddComponent<TestController>()->Initialize({}, views, &vars, {}, shared);
            all.Add(view);
        }
        manager->Initialize(shared);
        views->Initialize({}, all, &vars);
    }
    ~ScreenTest() override {
        // The callback captures locals of the test body, which are gone by now, so it must be
        // dropped before the views are taken down.
        onHook = {};
        views->Deinitialize();
        engine::Loop::ShutDown();
    }
    std::string Take() { return std::exchange(s_Log, {}); }
    Ref<TestController> ControllerOf(PanelType type) {
        return views->GetView(type)->GetController().Cast<TestController>();
    }

    GlobalVars vars;
    Ref<SharedGui> shared;
    Ref<SharedGuiManager> manager;
    Ref<InputActions> input;
    Ref<ViewsManager> views;
    Ref<Sceneling> map;
};

TEST_F(ScreenTest, NestAndComeBack) {
    EXPECT_TRUE(views->ShowView(PanelType::Game));
    EXPECT_EQ(Take(), "Game# Game! ");
    EXPECT_TRUE(views->ShowNestedView(PanelType::Pause));
    EXPECT_EQ(Take(), "Game- Pause# Pause! ");
    EXPECT_TRUE(views->ShowNestedView(PanelType::ShopView));
    EXPECT_FALSE(views->ShowNestedView(PanelType::ShopView));
    EXPECT_EQ(views->GetFirstNestedView(), PanelType::Pause);
    EXPECT_EQ(engine::Time::Scale(), ViewsManager::PausedTimeScale);
    Take();
    EXPECT_TRUE(views->BackNestedView());
    // Going back hides the top view (".") and resumes the suspended one below: "+" instead of "!"
    // shows that OnShow() got resume = true.
    EXPECT_EQ(Take(), "ShopView. Pause# Pause+ ");
    EXPECT_TRUE(views->BackNestedView());
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_FALSE(views->BackNestedView());

    views->ShowNestedView(PanelType::Pause);
    views->ShowView(PanelType::ShopView); // forgets what lay below
    EXPECT_FALSE(views->BackNestedView());
    EXPECT_TRUE(views->ShowLastGameplayView());
    EXPECT_FALSE(views->ShowLastGameplayView());
}

TEST_F(ScreenTest, NavigationInsideAHookIsDeferred) {
    std::string told;
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanging, this->views.Get(),
                                     [&](const Payload&, const Payload& data) {
                                         told += "from " + engine::EnumText(*data.Value<PanelType>()) + ' ';
                                     });
    ServiceLocator::SubscribeMessage(
        MessageID::GUI::ViewChanged, this->views.Get(),
        [&](const Payload&, const Payload& data) { told += "to " + engine::EnumText(*data.Value<PanelType>()) + ' '; });
    onHook = [&](std::string_view entry) {
        // Requested while Pause is still being shown, the change is accepted but waits: "Pause! "
        // comes first, and only then "Pause. ShopView# ShopView! ".
        if (entry == "Pause# ") EXPECT_TRUE(views->ShowView(PanelType::ShopView));
    };
    views->ShowView(PanelType::Pause);
    EXPECT_EQ(Take(), "Pause# Pause! Pause. ShopView# ShopView! ");
    // Both "from" entries precede both "to" entries: the second change starts before the first has
    // been announced as done, and by then both announcements name ShopView.
    EXPECT_EQ(told, "from Unknown from Pause to ShopView to ShopView ");

    onHook = [&](std::string_view entry) {
        if (entry != "ShopView~ ") return;
        // Both requests come from within a refresh, so neither runs at once; Game replaces Pause,
        // which never reaches the log.
        views->ShowView(PanelType::Pause);
        views->ShowView(PanelType::Game); // the last request counts
    };
    views->LateUpdateCall();
    EXPECT_EQ(Take(), "ShopView~ ShopView. Game# Game! ");
}

TEST_F(ScreenTest, SurviveFailingHooksAndStrangeContexts) {
    const auto number = std::make_shared<Number>();
    number->value = 7;
    views->ShowView(PanelType::Pause, number);
    EXPECT_EQ(ControllerOf(PanelType::Pause)->Value(), 7);
    EXPECT_EQ(ControllerOf(PanelType::Pause)->GetContext().As<Number>()->value, 7);
    // From here each logged entry raises an error inside a hook, and the change must still end
    // with ShopView active.
    onHook = [&](std::string_view) { engine::Raise("no"); };
    views->ShowView(PanelType::ShopView);
    EXPECT_TRUE(views->CompareActiveViewType(PanelType::ShopView));
    EXPECT_TRUE(views->GetActiveView()->GetTransform()->IsActive());
    onHook = {};
    // A string is no Number, so the controller keeps its 7; the later show without a context
    // brings the value back to 0.
    views->ShowView(PanelType::Pause, "text");
    EXPECT_EQ(ControllerOf(PanelType::Pause)->Value(), 7);
    views->ShowView(PanelType::Game);
    views->ShowView(PanelType::Pause);
    EXPECT_EQ(ControllerOf(PanelType::Pause)->Value(), 0);
}

TEST_F(ScreenTest, ShareElementsThatNeverFlicker) {
    // ShopView gets no shared items, so it is the one screen that does not ask for the map.
    views->GetView(PanelType::Game).Cast<TestView>()->items = shared;
    views->GetView(PanelType::Pause).Cast<TestView>()->items = shared;
    EXPECT_FALSE(map->IsActive());
    views->ShowView(PanelType::Game);
    EXPECT_TRUE(map->IsActive());
    bool wasVisible = true;
    // Samples the map at every entry: it has to stay active even through ShopView's own entries
    // and be off only once ShowView() has returned.
    onHook = [&](std::string_view) { wasVisible &= map->IsActive(); };
    views->ShowView(PanelType::Pause);
    views->ShowView(PanelType::ShopView); // hides it only when it is there itself
    EXPECT_TRUE(wasVisible);
    EXPECT_FALSE(map->IsActive());
    shared->miniMap.SetActive(true);
    shared->miniMap.SetActive(false);
    EXPECT_FALSE(map->IsActive());
}

TEST_F(ScreenTest, LeaveNoListenersOnTheSharedButtons) {
    int clicks = 0;
    views->ShowView(PanelType::Pause);
    input->Yes.AddOnClickListener(views.Get(), [&] { ++clicks; });
    // In the first pass Pause is on top and its listener gets the click. In the second ShopView is
    // nested over it: the action still succeeds, but the count stays at 1.
    for (bool isListening : {true, false}) {
        EXPECT_TRUE(input->Yes.TryInvokeAction());
        engine::Loop::Step(0.02);
        EXPECT_EQ(clicks, 1) << isListening;
        views->ShowNestedView(PanelType::ShopView);
    }
    views->BackNestedView();
    EXPECT_FALSE(input->Yes.TryInvokeAction()) << "so soon after a menu";
}

TEST(GuiVars, TrackChangesByStamp) {
    IntVar number(1);
    FloatVar wild(0);
    DoubleVar tame(0);
    const float nan = std::numeric_limits<float>::quiet_NaN();
    const auto changes = [](const auto& var, auto&& write) {
        const DirtyStamp before = DirtyStamp::FetchStamp();
        write();
        return var.IsDirty(before);
    };
    EXPECT_FALSE(changes(number, [&] { number.SetValue(1); }));
    EXPECT_TRUE(changes(number, [&] {
        number.SetValue(2);
        number.SetValue(1);
    }));
    wild.SetValue(nan);
    tame.SetValue(nan);
    // NaN differs from itself, so writing it again marks the float variable dirty, while the
    // double variable counts two NaNs as the same value.
    EXPECT_TRUE(changes(wild, [&] { wild.SetValue(nan); }));
    EXPECT_FALSE(changes(tame, [&] { tame.SetValue(nan); }));

    ObjectiveVars objective;
    // Seconds are cut, not rounded: 125.7 becomes 125, which is 2 * 60 + 5, and 59.99 stays at
    // 0:59. Zero gives an empty text.
    for (const auto& [seconds, text] : {std::pair(125.7f, "2:05"), {0.0f, ""}, {59.99f, "0:59"}}) {
        objective.updateTime = 0;
        objective.RefreshRemainingTime(seconds);
        EXPECT_EQ(objective.remainingText.Value(), text);
    }
}
