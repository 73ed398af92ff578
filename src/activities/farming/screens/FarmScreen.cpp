/*
 * Runs what the farm's tabbed menus share: switching pages, blocking the body under a popup, and
 * turning buttons and input actions into calls of replaceable functions. Tab clicks run the bound
 * action, which is expected to call ShowTab. The free functions format pen texts and move
 * scrollbars.
 */
#include "activities/farming/screens/FarmScreen.h"
#include "activities/farming/FarmingAnimalEnclosure.h"
#include "activities/farming/Field.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "engine/core/Describe.h"
#include "engine/ui/Canvas.h"

ENGINE_DESCRIBE(App::FarmTabsView) {
    ENGINE_FIELD(buttonClose);
    ENGINE_FIELD(m_Body);
}

namespace App {

void FarmTabsView::ShowTab(int index, const Sprite& selected, const Sprite& deselected) {
    idx_selectedTab = index;
    for (size_t i = 0; i < tabs.size(); ++i) {
        tabs[i].button->FindComponent<engine::Image>()->SetSprite(int(i) == index ? selected : deselected);
        tabs[i].page->SetActive(int(i) == index);
    }
}

void FarmTabsView::SetPopupOpen(bool isOpen) {
    Popup()->SetActive(isOpen);
    m_Body->SetInteractable(!isOpen);
}

void FarmTabsView::OnShow(bool resume) {
    BaseView::OnShow(resume);
    Opened();
}

void FarmTabsView::OnRegisterInputs() {
    BaseView::OnRegisterInputs();
    Bind(buttonClose, Close);
    // Not sent through Bind, because Close has to work while the popup is open too.
    inputs.OnClick(m_input->No, [this] { Close(); });
    inputs.OnClick(m_input->Pause, [this] {
        if (!m_input->No.GetClick()) Close(); // Escape is both, and must not close the popup and the screen
    });
    inputs.OnClick(m_input->AltGUI_LB, [this] { StepTab(-1); });
    inputs.OnClick(m_input->AltGUI_RB, [this] { StepTab(1); });
}

void FarmTabsView::Bind(const Button& button, const Action& action) {
    // Captures a reference, so the action must live as long as the listener.
    inputs.OnClick(button, [&action] { action(); });
}

void FarmTabsView::Bind(ButtonAction& input, const Action& action) {
    inputs.OnClick(input, [this, &action] {
        if (!IsPopupOpen()) action();
    });
}

void FarmTabsView::StepTab(int steps) {
    const int count = int(tabs.size());
    // Adding count keeps the sum from going negative: from tab 0, -1 gives (0 - 1 + 3) % 3 = 2.
    if (!IsPopupOpen()) tabs[size_t((idx_selectedTab + steps + count) % count)].button->Click();
}

void ScrollBy(const engine::Ref<engine::Scrollbar>& bar, float amount) {
    const bool countsUpwards = bar->Direction() == engine::SlideDirection::BottomToTop;
    // The value grows towards the top only in a BottomToTop bar, so other directions subtract.
    // Clamping lets ScrollToTop pass 1 from anywhere: 0.3 becomes 1.3, then 1.
    bar->SetValue(engine::Clamp01(bar->Value() + (countsUpwards ? amount : -amount)));
}

void ScrollToTop(const engine::Ref<engine::Scrollbar>& bar) { ScrollBy(bar, 1); }

std::string FoodStatusText(Field& pen, int textID) {
    const int percent = int(pen.SaveEntity->GetFoodLevel() * 100);
    return FarmText(textID, percent, pen.SaveEntity->FoodLastsTime());
}

std::string CapacityText(Field& pen, int textID) {
    return FarmText(textID, pen.Enclosure()->CurrentAnimalCount(), pen.Enclosure()->MaxCapacity);
}

}
