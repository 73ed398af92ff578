/*
 * Moves the selection through items, categories, tabs and pages for keys and gamepad, and shows or
 * hides the favourites tabs. Items are stepped by the selected tab, while categories and tabs go
 * through the same selection calls as a click on their button and are then scrolled into view.
 * Paging works on m_Creator, so RefreshPages has to run after the tab's creator has been set.
 */
#include "activities/shop/ShopFeedback.h"
#include "activities/shop/creators/BatchedVendorItemCreator.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"

namespace App {

namespace {

engine::Ref<AutoScrollToSelectedButton> AutoScrollOf(const engine::Ref<engine::ScrollView>& scroll) {
    return scroll ? scroll->FindComponent<AutoScrollToSelectedButton>() : nullptr;
}

}

void ShopManagerBase::StepItem(const engine::Ref<engine::ScrollView>& list, bool isForward) {
    const auto autoScroll = AutoScrollOf(list);
    // The horizontal and vertical steps share this method, so a list that is absent or hidden
    // leaves the selection alone and plays no sound.
    if (!autoScroll || !autoScroll->Sceneling()->IsActive()) return;
    if (const Tab tab = SelectedTab()) isForward ? tab->SelectNextItem(*autoScroll) : tab->SelectPrevItem(*autoScroll);
    ShopFeedback::PlaySlide();
}

void ShopManagerBase::ClickOnItem() {
    if (const Tab tab = SelectedTab()) tab->ClickItem();
    ShopFeedback::PlaySlide();
}

void ShopManagerBase::FavoritesAction() {
    if (const Tab tab = SelectedTab()) tab->ClickFavorites();
    ShopFeedback::PlaySlide();
}

// Categories stop at both ends: with four of them, a step of 1 from index 3 gives 4 and is refused
// without a sound.
void ShopManagerBase::StepCategory(int direction) {
    const int index = m_CategoryControls.IndexOf(m_SelectedShopCategoryControl) + direction;
    if (!m_CategoryScrollrect || index < 0 || index >= m_CategoryControls.Count()) return;
    const Category category = m_CategoryControls[index];
    CategoryControl_OnButtonClick(category);
    if (const auto autoScroll = AutoScrollOf(m_CategoryScrollrect)) autoScroll->ButtonSelected(category->RectFrame());
    ShopFeedback::PlaySlide();
}

void ShopManagerBase::StepSubCategory(int direction) {
    if (!m_SelectedShopCategoryControl) return;
    engine::List<Tab> tabs = m_SelectedShopCategoryControl->Children();
    tabs.RemoveAll([](const Tab& tab) { return !tab->Sceneling()->IsActiveSelf(); });
    if (tabs.IsEmpty()) return;
    // Tabs wrap around, and adding the count keeps the sum from going negative: with three visible
    // tabs, a step of -1 from index 0 gives (0 - 1 + 3) % 3 = 2.
    const int index = (tabs.IndexOf(SelectedTab()) + direction + tabs.Count()) % tabs.Count();
    SetSelectSubCategory(tabs[index], false, true);
    if (const auto autoScroll = AutoScrollOf(m_SubCategoryScrollRect))
        autoScroll->ButtonSelected(tabs[index]->RectFrame());
    ShopFeedback::PlaySlide();
}

void ShopManagerBase::RefreshPages(const Tab& tab) {
    if (!m_VerticalPagesList) return;
    const auto paged = m_Creator.As<PagedVendorItemCreator>();
    // A single page needs no buttons, so their parent is hidden, yet the selection below still
    // goes back to the first page.
    m_VerticalPagesList->Parent()->SetActive(tab->PagingEnabled() && paged && paged->PagesCount() > 1);
    if (!paged) return;
    m_ShopPageItemControls.Show(paged->PagesCount());
    SetScrollRectToStartPosition(m_VerticalPagesScrollrect);
    m_ShopPageItemControls.SelectFirst();
}

void ShopManagerBase::OnPageSelected(int index) {
    const auto paged = m_Creator.As<PagedVendorItemCreator>();
    if (!paged) return;
    paged->SetPage(index);
    m_ShopPageItemControls.Mark(index);
    SetScrollRectToStartPosition(m_HorizontalItemsScrollRect);
    ShopFeedback::PlaySlide();
}

void ShopManagerBase::ShowFavouritesHint(bool isShown) const {
    if (m_FavouritesHint) m_FavouritesHint->SetActive(isShown);
}

void ShopManagerBase::OnFavouritesClick(bool add) {
    const Category category = m_SelectedShopCategoryControl;
    if (!category) return;
    for (const Tab& tab : category->Children()) {
        if (!tab->ShopSubCategorySettingsItem()->m_IsFavourites) continue;
        // Adding proves that the tab has content. After a removal the category is asked, and an
        // emptied tab gives way to the default one.
        const bool isShown = add || category->HasSomethingToShow(*tab);
        tab->Sceneling()->SetActive(isShown);
        if (!isShown) SetSelectSubCategory(GetDefaultSelectedSubCategory(category), false, true);
    }
}

}
