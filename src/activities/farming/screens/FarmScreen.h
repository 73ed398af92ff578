#pragma once
#include "activities/money/screens/ActivityScreen.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"

namespace engine {
class CanvasGroup;
}

namespace App {

class Field;

/// The base of the farm's menus: three pages, switched by their tabs or the shoulder buttons, under a modal popup.
class FarmTabsView : public BaseView {
    ENGINE_TYPE(FarmTabsView)
public:
    using Action = std::function<void()>;
    using Button = engine::Ref<engine::Button>;
    using Label = engine::Ref<engine::Text>;
    using Element = engine::Ref<engine::Sceneling>;
    using Scrollbar = engine::Ref<engine::Scrollbar>;
    using Sprite = engine::Held<engine::Sprite>;
    using BaseView::SelectFirst;

    bool IsGameplayView() const override { return false; }
    int SelectedTab() const { return idx_selectedTab; }
    virtual void ShowTab(int index, const Sprite& selected, const Sprite& deselected);
    /// While it is open nothing behind it reacts.
    void SetPopupOpen(bool isOpen);
    bool IsPopupOpen() const { return Popup()->IsActiveSelf(); }

    Action Close;
    Action Opened; ///< once the screen is active, so that its widgets can be selected

protected:
    struct Tab {
        Button button;
        Element page;
    };

    void OnShow(bool resume) override;
    void OnRegisterInputs() override;
    virtual Element Popup() const = 0;
    /// Runs whatever `action` is at the moment of the click.
    void Bind(const Button& button, const Action& action);
    /// The same for an input action, unless the popup is open.
    void Bind(ButtonAction& input, const Action& action);
    /// Clicks the tab `steps` further, wrapping around.
    void StepTab(int steps);

    std::array<Tab, 3> tabs;

private:
    Button buttonClose;
    engine::Ref<engine::CanvasGroup> m_Body; ///< everything behind the popup
    int idx_selectedTab = 0;
};

/// A line of a farm list; neighbours alternate between two colours.
struct StripedRow {
    engine::Color RowColor(bool isAlternate) const { return isAlternate ? rowdefColor2 : rowdefColor1; }

    engine::Color rowdefColor1, rowdefColor2;
};

/// Appends a row to a list and to `rows`, and calls its `InitRow` with the alternate-row flag first.
template <class Row, class Base, class... Arguments>
engine::Ref<Row> AddRow(engine::List<engine::Ref<Base>>& rows, const engine::Held<engine::Blueprint>& blueprint,
                        const engine::Ref<engine::Sceneling>& list, const Arguments&... arguments) {
    const auto row = blueprint->Instantiate(list)->template FindComponent<Row>();
    row->InitRow(rows.Count() % 2 == 0, arguments...);
    rows.Add(row);
    return row;
}

template <class Row>
void DestroyRows(engine::List<engine::Ref<Row>>& rows) {
    for (const auto& row : std::exchange(rows, {})) {
        row->Sceneling()->SetActive(false); // leaves the layout now, not at the end of the frame
        row->Sceneling()->Destroy();
    }
}

template <class... Values>
std::string FarmText(int textID, const Values&... values) {
    return engine::Format(Feedback::Text(textID), values...);
}

void ScrollToTop(const engine::Ref<engine::Scrollbar>& bar);
/// Positive `amount`s scroll up; 1 is the whole content.
void ScrollBy(const engine::Ref<engine::Scrollbar>& bar, float amount);
/// The food level in percent and how long it lasts.
std::string FoodStatusText(Field& pen, int textID);
std::string CapacityText(Field& pen, int textID);

}
