/*
 * Builds a read-only table of key bindings with a column each for description, primary key and
 * secondary key. The controller fills it from its definitions at the first show and afterwards
 * only refreshes icons and titles. Rows are created whole under a hidden parent and then taken
 * apart into the columns. The view scrolls the list with the stick and offers three ways out.
 */
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputBindingRows.h"
#include "foundation/input/hints/InputHelper.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "world/gui/BaseController.h"

namespace App {

using engine::Ref;

/// Lists the keys or gamepad buttons of every action. It changes none.
class OptionsKeyBindingsView final : public BaseView {
    ENGINE_TYPE(OptionsKeyBindingsView)
public:
    PanelType GetViewType() const override { return PanelType::OptionsControls; }
    bool IsGameplayView() const override { return false; }

    std::function<void()> Exit;

private:
    void OnRegisterInputs() override {
        BaseView::OnRegisterInputs();
        inputs.OnClick(m_input->Pause, Exit);
        inputs.OnClick(m_input->No, Exit);
        inputs.OnClick(m_ButtonExit, Exit);
    }
    void OnRefresh(bool) override {
        const float up = m_input->Joystick.GetAxes().y;
        // Unscaled time keeps the list scrolling while game time stands still. With a sensitivity
        // of 1, a fully raised stick and a frame of 0.02 seconds, the bar moves by 0.02, so the
        // whole list takes one second.
        const float step = gamepadScrollbarSensitivity * engine::Time::UnscaledDelta();
        if (up != 0) scrollBar->SetValue(scrollBar->Value() - up * step); // the bar counts from the top
    }

    Ref<engine::Button> m_ButtonExit;
    Ref<engine::Scrollbar> scrollBar;
    float gamepadScrollbarSensitivity = 1; ///< lengths of the list per second
};

class OptionsKeyBindingsViewController final : public BaseController<OptionsKeyBindingsView> {
    ENGINE_TYPE(OptionsKeyBindingsViewController)
private:
    void OnInitialize() override {
        BaseController::OnInitialize();
        view->Exit = [this] { viewsManager->BackNestedView(); };
    }

    void OnShow(bool) override {
        // The rows outlive the screen's hiding, so building again would double them. Refreshing
        // comes after building, so that new rows are included.
        if (groupRows.IsEmpty()) BuildList();
        ServiceLocator::Get<InputHelperManager>()->RefreshElements();
        for (const auto& row : groupRows) row->RefreshText();
    }

    // All groups share one set of columns. What lines the rows up is order alone: each title and
    // each binding must add exactly one child to every column. A group with two bindings adds
    // three to each.
    void BuildList() {
        const auto columns = groupContentBlueprint->Instantiate(list)->FindComponent<InputGroupContent>();
        for (const InputBindingGroupRowDefinition& group : definitions) {
            const auto title =
                groupRowBlueprint->Instantiate(columns->Column_Description)->FindComponent<InputBindingGroupRow>();
            title->Initialize(group);
            // Only the title in the description column is kept for RefreshText; the two fillers
            // beside it are never initialised.
            groupRows.Add(title);
            // Empty titles keep the three columns aligned.
            groupRowBlueprint->Instantiate(columns->Column_Primary);
            groupRowBlueprint->Instantiate(columns->Column_Secondary);
            for (const InputBindingRowDefinition& binding : group.bindings) AddRow(binding, *columns);
        }
    }

    // The row component must stay alive under hiddenParent, because it goes on updating the three
    // parts that now hang in the columns. Destroying the emptied row would cut them off from their
    // updates.
    void AddRow(const InputBindingRowDefinition& binding, const InputGroupContent& columns) {
        const auto row = keyBindingRowBlueprint->Instantiate(hiddenParent)->FindComponent<InputBindingRow>();
        row->Initialize(binding);
        // The hint holds the action's name and both icons, whose parents are the cells to move.
        const InputHelper& hint = *row->InputHelper();
        // Each part moves with the cell around it, which keeps its height when the action has no such key.
        hint.ActionName()->Sceneling()->Parent()->SetParent(columns.Column_Description, false);
        hint.PrimaryIcon().m_ParentRect->Sceneling()->Parent()->SetParent(columns.Column_Primary, false);
        hint.SecondaryIcon().m_ParentRect->Sceneling()->Parent()->SetParent(columns.Column_Secondary, false);
    }

    engine::List<InputBindingGroupRowDefinition> definitions;
    engine::Held<engine::Blueprint> keyBindingRowBlueprint, groupRowBlueprint, groupContentBlueprint;
    Ref<engine::Sceneling> list;
    Ref<engine::Sceneling> hiddenParent; ///< keeps the emptied rows, which go on updating their parts
    engine::List<Ref<InputBindingGroupRow>> groupRows;
};

}

ENGINE_DESCRIBE(App::OptionsKeyBindingsView) {
    ENGINE_FIELD(m_ButtonExit);
    ENGINE_FIELD(scrollBar);
    ENGINE_FIELD(gamepadScrollbarSensitivity);
}
ENGINE_DESCRIBE(App::OptionsKeyBindingsViewController) {
    ENGINE_FIELD(definitions);
    ENGINE_FIELD(keyBindingRowBlueprint);
    ENGINE_FIELD(groupRowBlueprint);
    ENGINE_FIELD(groupContentBlueprint);
    ENGINE_FIELD(list);
    ENGINE_FIELD(hiddenParent);
}
