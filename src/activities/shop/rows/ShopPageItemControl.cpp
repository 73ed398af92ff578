/*
 * Builds the numbered page buttons of a paged list and moves between them. Create makes the full
 * row of MAX_PAGES once, and Show then only switches buttons on and off. Selecting a button runs
 * the shared callback with its index but leaves the highlights alone; those change through
 * SetSelected, which Mark calls on the whole row.
 */
#include "activities/shop/rows/ShopPageItemControl.h"

#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

ENGINE_DESCRIBE(App::ShopPageItemControl) {
    ENGINE_FIELD(m_SelectedSprite);
    ENGINE_FIELD(m_NotSelectedSprite);
}

namespace App {

void ShopPageItemControl::Initialize(std::function<void(int)> callback, int index) {
    m_onSelectedCallback = std::move(callback);
    m_Index = index;
    m_ButtonImage = FindComponent<engine::Image>();
    FindComponent<engine::Button>()->Clicked().AddUnique(this, &ShopPageItemControl::Select);
    FindInChildren<engine::Text>(true)->SetText(std::to_string(index + 1));
    // Draws on m_ButtonImage, so the lookup above has to come first.
    SetSelected(index == 0);
}

void ShopPageItemControl::SetSelected(bool selected) {
    m_IsSelected = selected;
    m_ButtonImage->SetSprite(selected ? m_SelectedSprite : m_NotSelectedSprite);
}

void ShopPageButtons::Create(const engine::Held<engine::Blueprint>& blueprint,
                             const engine::Ref<engine::Sceneling>& parent, const std::function<void(int)>& callback) {
    for (int i = 0; i < MAX_PAGES; ++i)
        m_Buttons.Add(blueprint->Instantiate(parent)->FindComponent<ShopPageItemControl>())->Initialize(callback, i);
}

void ShopPageButtons::Show(int pagesCount) const {
    for (int i = 0; i < m_Buttons.Count(); ++i) m_Buttons[i]->Sceneling()->SetActive(i < pagesCount);
}

void ShopPageButtons::Mark(int index) const {
    for (int i = 0; i < m_Buttons.Count(); ++i) m_Buttons[i]->SetSelected(i == index);
}

void ShopPageButtons::SelectFirst() const {
    if (!m_Buttons.IsEmpty()) m_Buttons.First()->Select();
}

int ShopPageButtons::GetSelectedPageIndex() const {
    return int(std::ranges::find_if(m_Buttons, [](const auto& button) { return button->IsSelected(); }) -
               m_Buttons.begin());
}

bool ShopPageButtons::Step(bool isForward) const {
    const int count = m_Buttons.Count();
    int index = GetSelectedPageIndex();
    // At most one full turn, so the loop ends even when no button is active. With 3 of 10 shown
    // and index 2 selected, going forward skips 3 to 9 and wraps to 0. With none selected the
    // index starts at 10, which leads to 0 forward and 9 backward.
    for (int tried = 0; tried < count; ++tried) {
        index = isForward ? (index + 1 < count ? index + 1 : 0) : (index > 0 ? index - 1 : count - 1);
        if (!m_Buttons[index]->Sceneling()->IsActive()) continue;
        m_Buttons[index]->Select();
        return true;
    }
    return false;
}

}
