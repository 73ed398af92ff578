/*
 * Tests how panels, popups and tabs replace one another. The fixture puts the managers on the
 * canvas and registers three plain panels, with Pause as the default, whose intro and outro take
 * several frames. That delay is what the tests are about: they ask for something during an outro
 * and check at once, then again after 20 steps, when the animations are over. Callbacks count or
 * record their calls, so one that comes too early, twice or not at all is noticed.
 */
#include "ControlsTest.h"
#include "activities/panels/AnimatedPanels.h"
#include "activities/panels/Popups.h"
#include "engine/core/Json.h"
#include "engine/ui/Image.h"
#include "engine/ui/PanelAnimator.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/TabsParent.h"

namespace App {

// A panel with no content whose type can be set from outside, so one class can stand for any of
// the game's panels. `kind` must be set before the views are initialized.
class SomePanel final : public BaseAnimatedView {
    ENGINE_TYPE(SomePanel)
public:
    PanelType GetViewType() const override { return kind; }
    PanelType kind = PanelType::Unknown;
};

}

ENGINE_DESCRIBE(App::SomePanel) {}

using namespace App;
using engine::Ref;

class Panels : public ControlsTest {
protected:
    Panels() {
        canvas->Sceneling()->AddComponent<SharedGuiManager>();
        views = canvas->Sceneling()->AddComponent<ViewsManager>();
        panels = canvas->Sceneling()->AddComponent<BasePanelManager>();
        engine::List<Ref<IView>> all;
        for (const PanelType kind : {PanelType::Pause, PanelType::Options, PanelType::Map}) {
            const auto panel = Make("panel")->AddComponent<SomePanel>();
            panel->kind = kind;
            panel->IsDefaultPanel = kind == PanelType::Pause;
            all.Add(panel);
        }
        // Comes after the loop, when the panels have their kinds and the default is marked. The
        // panel manager is started last, once the views are known.
        views->Initialize({}, all, {});
        panels->Init({});
    }
    /// Comes and goes within a quarter of a second.
    Ref<engine::Sceneling> Make(const char* name) const {
        const auto object = engine::RectTransform::Create(name, canvas->Frame())->Sceneling();
        const auto animator = object->AddComponent<engine::PanelAnimator>();
        // The outro has the same length as the intro, so a closing panel stays active for some
        // frames.
        for (const auto animation : {engine::PanelAnimation::Intro, engine::PanelAnimation::Outro})
            animator->SetMotions(animation, {{.m_Offset = {0, 100}}});
        return object;
    }
    // Lists the panels that are active right now. Two open at once would give two names, so
    // comparing with a single name also rules out an overlap.
    std::string Open() const {
        std::string open;
        engine::List<Ref<SomePanel>> all;
        engine::Scenes::FindAll(all);
        for (const auto& panel : all) open += engine::EnumText(panel->kind) + " ";
        return open;
    }

    Ref<ViewsManager> views;
    Ref<BasePanelManager> panels;
};

TEST_F(Panels, OpenOneAfterTheOther) {
    EXPECT_EQ(Open(), "Pause ");
    Step(20);
    panels->OpenPanel(PanelType::Options, true);
    Step(3);
    EXPECT_EQ(Open(), "Pause ") << "its outro plays";
    // Asked without waiting, so Pause goes at once. The waiting request for Options is dropped
    // too, which the check after 20 more steps confirms.
    panels->OpenPanel(PanelType::Map, false);
    EXPECT_EQ(Open(), "Map ") << "the last request counts";
    Step(20);
    EXPECT_EQ(Open(), "Map ");
    EXPECT_TRUE(views->CompareActiveViewType(PanelType::Map));
    // Dead is not among the registered panels, so the request must leave the open one alone.
    panels->OpenPanel(PanelType::Dead, true);
    Step(20);
    EXPECT_EQ(Open(), "Map ") << "there is no such panel";

    int closed = 0;
    panels->CloseCurrentPanel(true, [&] { ++closed; });
    Step(20);
    // Nothing is open any more, so this callback is not called. If it came late, the count at the
    // end would be 3 instead of 2.
    panels->CloseCurrentPanel(true, [&] { ++closed; });
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(Open(), "");

    panels->OpenPanel(PanelType::Pause, false);
    panels->CloseCurrentPanel(true, [&] { ++closed; });
    Step(3);
    // Interrupts the outro of Pause. The close callback is still owed and must come once.
    panels->OpenPanel(PanelType::Options, true);
    Step(20);
    EXPECT_EQ(closed, 2) << "also when another one is opened meanwhile";
    EXPECT_EQ(Open(), "Options ");
}

TEST_F(Panels, PopupsWaitInLine) {
    const auto manager = canvas->Sceneling()->AddComponent<PopupManager>();
    Ref<engine::PanelAnimator> popups[3];
    for (int i = 0; i < 3; ++i) {
        popups[i] = Make("popup")->FindComponent<engine::PanelAnimator>();
        popups[i]->Sceneling()->SetActive(false);
    }
    // All are requested in one frame: the first opens, and the others wait in the order of the
    // calls.
    for (const auto& popup : popups) manager->ShowPopup(popup);
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) EXPECT_EQ(popups[j]->Sceneling()->IsActive(), i == j);
        bool isTold = false;
        manager->CloseCurrentDialog([&] { isTold = true; });
        // The callback waits for the outro and is not called from within CloseCurrentDialog.
        EXPECT_FALSE(isTold);
        // Long enough for the outro to end and the next popup in line to open.
        Step(20);
        EXPECT_TRUE(isTold);
    }
    EXPECT_FALSE(manager->ActivePopup());
}

TEST_F(Panels, TabsMarkTheChosenOne) {
    const auto tabs =
        engine::Blueprint::Read(engine::JsonDocument(R"({"components": {"RectTransform": {}, "TabsParent": {
            "NonActiveTabSprite": "Assets/ui/Button.asset", "ActiveTabSprite": "Assets/ui/Card.asset", "Tabs": [{"tabButton": "#a/Button"}, {"tabButton": "#b/Button"}]}},
        "children": {"a": {"base": "Assets/ui/Button.blueprint.json"}, "b": {"base": "Assets/ui/Button.blueprint.json"}}})")
                                    .Root(),
                                "Tabs")
            ->Instantiate(canvas->Sceneling())
            ->FindComponent<TabsParent>();
    std::string chosen;
    // Taken by reference, since a listener added to a copy of the tab would be lost.
    for (Tab& tab : tabs->Tabs)
        tab.tabSelectedAction.Add(tabs.Get(), [&] { chosen += tab.tabButton->Sceneling()->Name(); });
    tabs->Tabs[0].tabButton->Clicked().Add(tabs.Get(), [&] { chosen += "!"; }); // as content binds what the tab opens
    tabs->SelectFirstTab();
    tabs->Tabs[1].tabButton->Click();
    // Selecting the first tab also runs what is bound to its button, hence the "!" after "a". The
    // second button has no such listener.
    EXPECT_EQ(chosen, "a!b");
    // The chosen tab wears the active sprite, Card, and the other has gone back to Button.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(tabs->Tabs[i].tabButton->FindComponent<engine::Image>()->GetSprite()->Name(),
                  i == 1 ? "Card" : "Button");
}
