/*
 * Fills a list through a scroll view that reports which entries are near the visible part, and
 * makes a row when its entry is first required. The first report is handled while the list is set
 * up, later ones arrive through the scroll view's event, and both end in the same method. Paging
 * sits in front of this: it cuts the items down to one page before they reach the scroll view.
 */
#include "activities/shop/creators/BatchedVendorItemCreator.h"

#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "foundation/gui/controls/BatchedItemLists.h"

namespace App {

void BatchedVendorItemCreator::CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd) {
    // Kept in members because rows are still made from the event long after this call has
    // returned.
    m_CreateAndAdd = createAndAdd;
    m_VendorItems = std::move(items);
    if (!m_ScrollView) return;
    m_ScrollView->OnVisibleItemsChanged().AddUnique(this, &BatchedVendorItemCreator::CreateControlItems);
    m_ScrollView->Initialize(m_VendorItems, InvisibleCount(), VisibleCount, InvisibleCount());
    CreateControlItems(m_ScrollView->LoadResults());
    m_ScrollView->SetIsActive(true);
}

void BatchedVendorItemCreator::CreateControlItems(BatchScrollViewChecker::Results& results) {
    for (BatchScrollViewChecker::LoadResult& result : results) {
        if (result.LoadResultState == LoadRequestState::None) continue;
        const bool isInWindow = result.LoadResultState == LoadRequestState::IsRequiredLoad;
        // Two different tests follow: a destroyed row is false but not empty, while a row never
        // made is both. Only the second kind is created.
        auto& row = result.BatchableShopItemControl;
        if (row) SwitchRow(*row, isInWindow);
        if (!row.IsEmpty() || !isInWindow) continue; // a row that its tab destroyed is not made again

        const ShopRow made = CreateAndAddItem(result.VendorItem, m_CreateAndAdd);
        if (!made) continue;
        row = made.Cast<IBatchableShopItemControl>();
        row->Sceneling()->SetActive(row->IsAvailableItem);
        row->LoadBlueprint();
        m_ScrollView->AddItem(row);
    }
}

void BatchedVendorItemCreator::SwitchRow(IBatchableShopItemControl& row, bool isInWindow) {
    row.SetActiveFrame(isInWindow);
}

void BatchedVendorItemCreator::Disabled_Internal() {
    if (!m_ScrollView) return;
    // Unsubscribes first, so that nothing the next two calls raise can make rows again.
    m_ScrollView->OnVisibleItemsChanged().RemoveAll(this);
    m_ScrollView->SetIsActive(false);
    m_ScrollView->Clear();
}

VendorItemCreatorBase::VendorItems PagedVendorItemCreator::CurrentPage(const VendorItems& items) const {
    // With 65 items, page 2 holds items 60 to 64, and page 3 would start at 90, is clamped to 65
    // and comes out empty. A negative page gives the first one.
    const int first = std::clamp(_currentPage * PAGE_SIZE, 0, items.Count());
    return {items.begin() + first, items.begin() + std::min(first + PAGE_SIZE, items.Count())};
}

VendorItemCreatorBase::VendorItems
PagedVendorItemCreator::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    return CurrentPage(BatchedVendorItemCreator::GetVendorItems_Internal(subCategory));
}

void PagedVendorItemCreator::CreateItems(const RowFactory& createAndAdd) {
    const VendorItems all = SourceItems();
    // Rounds up: 60 items make 2 pages, 61 make 3, none make 0. The count is taken before refused
    // items are dropped, so a page can show fewer than 30 rows.
    if (!m_Parent->ShopSubCategorySettingsItem()->m_IsFavourites)
        m_PagesCount = (all.Count() + PAGE_SIZE - 1) / PAGE_SIZE;
    CreateItems_Internal(Offered(CurrentPage(all)), createAndAdd);
}

void PagedVendorItemCreator::SetPage(int pageIndex) {
    // The new page is stored even when no tab is being served; the next listing then starts from
    // it.
    if (std::exchange(_currentPage, pageIndex) == pageIndex || !m_ShopManager || !m_Parent) return;
    if (m_ScrollView) m_ScrollView->Clear();
    m_Parent->SetVisibleChilds(false);
    m_ShopManager->OnPageChanged(m_Parent);
}

}
