/*
 * Runs the two levels of buttons in a shop screen and the selection of rows below them. A click
 * only raises an event; the shop manager listens, selects the category or tab and has the rows
 * created. Selection flows downwards from category to tabs to rows, and taking it away from a tab
 * destroys that tab's rows. Initialize must come first, since it sets the images and settings that
 * the selection code reads without checking.
 */
#include "activities/shop/managers/ShopCategoryControls.h"

#include "activities/shop/ShopFeedback.h"
#include "activities/shop/managers/ShopBuilders.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "engine/core/Describe.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/controls/AutoScrollToSelectedButton.h"

ENGINE_DESCRIBE(App::ShopCategoryControl) {
    ENGINE_FIELD(m_SelectedSprite);
    ENGINE_FIELD(m_NotSelectedSprite);
}
ENGINE_DESCRIBE(App::ShopSubCategoryControl) {
    ENGINE_FIELD(m_SubcategoryImage);
    ENGINE_FIELD(m_SelectedSprite);
    ENGINE_FIELD(m_NotSelectedSprite);
    ENGINE_FIELD(m_LastSelectedSprite);
    ENGINE_FIELD(m_LastNotSelectedSprite);
    ENGINE_FIELD(m_LastWidth);
}

namespace App {

using engine::Ref;

void ShopCategoryControl::Initialize(const Ref<ShopManagerBase>& manager,
                                     const Ref<ShopCategorySettingsItem>& settings) {
    m_ShopManager = manager;
    m_ShopCategorySettingsItem = settings;
    m_ButtonImage = FindComponent<engine::Image>();
    FindInChildren<engine::Text>(true)->SetText(ShopFeedback::UpperText(settings->m_NameID));
    // AddUnique keeps a second Initialize from making one click count twice.
    FindComponent<engine::Button>()->Clicked().AddUnique(this, &ShopCategoryControl::FireOnButtonClick);
}

Ref<engine::RectTransform> ShopCategoryControl::RectFrame() const { return FindComponent<engine::RectTransform>(); }

void ShopCategoryControl::SetSelected(bool isSelected) {
    m_ButtonImage->SetSprite(isSelected ? m_SelectedSprite : m_NotSelectedSprite);
    SetVisibleChilds(isSelected);
}

// An ordinary tab passes without a further test. The builder is asked about favourites each time,
// so the answer follows changes made while the screen is open.
bool ShopCategoryControl::HasSomethingToShow(const ShopSubCategoryControl& tab) const {
    const App::ShopSubCategorySettingsItem& settings = *tab.ShopSubCategorySettingsItem();
    return !settings.m_IsFavourites ||
           m_ShopManager->ShopBuilderBase().IsAvaiableFavouritesItems(*m_ShopCategorySettingsItem, settings);
}

void ShopCategoryControl::SetVisibleChilds(bool isVisible) {
    for (const Tab& tab : m_Children) {
        tab->Sceneling()->SetActive(isVisible && HasSomethingToShow(*tab));
        // Deselecting is what frees the rows; switching the tab's object off would leave them in
        // place.
        if (!isVisible) tab->SetIsSelected(false);
    }
}

// A tab of another category deselects all tabs here, but the remembered tab stays as it was.
void ShopCategoryControl::SetSelectedSubCategory(const Tab& tab) {
    for (const Tab& child : m_Children) child->SetIsSelected(child == tab);
    if (m_Children.Contains(tab)) m_SelectedSubCategoryControl = tab;
}

void ShopCategoryControl::FireOnButtonClick() {
    ShopFeedback::PlaySlide();
    OnButtonClick.Raise(this);
}

void ShopSubCategoryControl::Initialize(const Ref<App::ShopSubCategorySettingsItem>& settings) {
    m_ShopSubCategorySettingsItem = settings;
    m_ButtonImage = FindComponent<engine::Image>();
    FindInChildren<engine::Text>(true)->SetText(ShopFeedback::UpperText(settings->m_NameID));
    m_SubcategoryImage->SetSprite(settings->m_Image);
    // A tab without a picture hides the image object, so no blank image is drawn.
    m_SubcategoryImage->Sceneling()->SetActive(bool(settings->m_Image));
    FindComponent<engine::Button>()->Clicked().AddUnique(this, &ShopSubCategoryControl::FireOnButtonClick);
    // Gives the button its unselected sprite from the start, without touching any rows.
    SetSelectedImages(false);
}

Ref<engine::RectTransform> ShopSubCategoryControl::RectFrame() const { return FindComponent<engine::RectTransform>(); }
bool ShopSubCategoryControl::PagingEnabled() const { return m_ShopSubCategorySettingsItem->m_EnablePaging; }

// The sprite does not change here. Initialize has already painted the ordinary one, and the sprite
// for a last tab appears at the next SetSelectedImages.
void ShopSubCategoryControl::SetIsLast(bool isLast) {
    m_IsLast = isLast;
    RectFrame()->SetWidth(m_LastWidth);
}

void ShopSubCategoryControl::SetSelectedImages(bool isSelected) {
    if (m_IsLast)
        m_ButtonImage->SetSprite(isSelected ? m_LastSelectedSprite : m_LastNotSelectedSprite);
    else
        m_ButtonImage->SetSprite(isSelected ? m_SelectedSprite : m_NotSelectedSprite);
}

void ShopSubCategoryControl::SetIsSelected(bool isSelected) {
    SetSelectedImages(isSelected);
    SetVisibleChilds(isSelected);
}

void ShopSubCategoryControl::SetVisibleChilds(bool isVisible) {
    if (isVisible) {
        // Rows are created inactive, so this is the step that makes them appear. Those refused by
        // the builder stay hidden but remain in the list.
        for (const ShopRow& row : m_Children)
            if (row->IsAvailableItem) row->Sceneling()->SetActive(true);
        return;
    }
    // A tab that has no rows leaves the hint alone, as it may belong to the tab that is shown.
    if (!m_Children.IsEmpty()) m_Parent->ShopManager()->ShowFavouritesHint(false);
    // The list is emptied before the rows are told to go, so code that runs during their removal
    // finds no half-destroyed rows in this tab. OnDestroyControl comes before Destroy, while the
    // row is still whole.
    for (const ShopRow& row : std::exchange(m_Children, {})) {
        row->OnDestroyControl();
        row->Sceneling()->Destroy();
    }
}

// A row from elsewhere clears the selection, but the index and the hint keep their values.
void ShopSubCategoryControl::SelectedChild(const ShopRow& row) {
    for (const ShopRow& child : m_Children) child->SetIsSelected(child == row);
    if (!m_Children.Contains(row)) return;
    m_idxItem = m_Children.IndexOf(row);
    m_Parent->ShopManager()->ShowFavouritesHint(row->CanBeFavored());
}

// Asks the rows themselves instead of using m_idxItem, which can outlast the row it pointed to.
// Null when none is selected.
ShopRow ShopSubCategoryControl::SelectedRow() const {
    const ShopRow* row = m_Children.Find([](const ShopRow& child) { return child->IsSelected(); });
    return row ? *row : nullptr;
}

void ShopSubCategoryControl::SelectShown(int index, int direction) {
    const int count = m_Children.Count();
    for (int tried = 0; tried < count; ++tried) {
        // Adding count keeps the value from going negative: with 4 rows, a step of -1 from 0 gives
        // (0 - 1 + 4) % 4 = 3. After count tries the search is back at its start, so a sole
        // offered row selects itself again, and with none offered nothing changes.
        index = (index + direction + count) % count;
        if (m_Children[index]->IsAvailableItem) return SelectedChild(m_Children[index]);
    }
}

void ShopSubCategoryControl::Step(int direction, AutoScrollToSelectedButton& autoScroll) {
    SelectShown(m_idxItem, direction);
    // The selection may be empty if no row is offered, so it is checked before scrolling to it.
    if (const ShopRow row = SelectedRow()) autoScroll.ButtonSelected(row->RectFrame(), false);
}

void ShopSubCategoryControl::ClickItem() {
    if (const ShopRow row = SelectedRow()) row->SimulateClick();
}

void ShopSubCategoryControl::ClickFavorites() {
    if (const ShopRow row = SelectedRow()) row->SimulateFavoritesClick();
}

void ShopSubCategoryControl::FireOnButtonClick() {
    ShopFeedback::PlaySlide();
    OnButtonClick.Raise(this);
}

}
