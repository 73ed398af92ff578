#pragma once
#include "gui/economy/ActivityScreen.h"
#include "gui/economy/TabControl.h"

namespace App {

/// A farm menu with three pages, switched by their tabs or the shoulder buttons.
template <PanelType Type>
class FarmTabsView : public ActivityView<Type> {
public:
    int SelectedTab() const { return idx_selectedTab; }
    using ActivityView<Type>::SelectFirst;

    void SelectTab(int index) {
        idx_selectedTab = (index + tabs.Count()) % tabs.Count();
        for (int i = 0; i < tabs.Count(); ++i) {
            tabs[size_t(i)]->Show(Feedback::Text(tabTextIDs[size_t(i)]), i == idx_selectedTab,
                                  [this, i] { SelectTab(i); });
            pages[size_t(i)]->SetActive(i == idx_selectedTab);
        }
        const auto first = pages[size_t(idx_selectedTab)]->template FindInChildren<engine::Button>();
        SelectFirst(first ? first : tabs[size_t(idx_selectedTab)]->Button());
    }

protected:
    void OnRegisterInputs() override {
        ActivityView<Type>::OnRegisterInputs();
        this->inputs.OnClick(this->m_input->Pause, [this] { this->Close(); });
        this->inputs.OnClick(this->m_input->AltGUI_LB, [this] { SelectTab(idx_selectedTab - 1); });
        this->inputs.OnClick(this->m_input->AltGUI_RB, [this] { SelectTab(idx_selectedTab + 1); });
    }

    engine::List<engine::Ref<TabControl>> tabs;
    engine::List<engine::Ref<engine::Sceneling>> pages;
    engine::List<int> tabTextIDs;

private:
    int idx_selectedTab = 0;
};

/// A line of a farm list. Each template has the texts and buttons that its list fills.
class FarmRow : public engine::Component {
    ENGINE_TYPE(FarmRow)
public:
    void Show(const engine::Held<engine::Sprite>& sprite, std::initializer_list<std::string> values);
    /// Without `onClick` the button is hidden.
    void SetButton(size_t index, std::function<void()> onClick);

    engine::Ref<engine::Image> progress; ///< may be missing

private:
    void OnObjectCreated() override;

    engine::Ref<engine::Image> smallIcon;
    engine::List<engine::Ref<engine::Text>> texts;
    engine::List<engine::Ref<engine::Button>> buttons;
    std::array<std::function<void()>, 4> m_Actions;
    ListenerScope m_Listeners{this};
};

template <class... Values>
std::string FarmText(int textID, const Values&... values) {
    return engine::Format(Feedback::Text(textID), values...);
}

class Field;
/// The food level in percent and how long it lasts.
std::string FoodStatusText(Field& pen, int textID);
std::string CapacityText(Field& pen, int textID);

}
