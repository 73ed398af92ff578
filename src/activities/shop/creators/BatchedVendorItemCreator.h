#pragma once
#include "activities/shop/creators/VendorItemCreatorBase.h"
#include "activities/shop/lists/BatchScrollViewChecker.h"

namespace App {

/// Makes rows only when they come near the visible part of the list.
class BatchedVendorItemCreator : public VendorItemCreatorBase {
public:
    using VendorItemCreatorBase::VendorItemCreatorBase;

protected:
    void CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd) override;
    void Disabled_Internal() override;
    /// Rows kept before and after the visible ones.
    virtual int InvisibleCount() const { return 1; }
    /// A row leaves or re-enters the window: by default only its frame is switched.
    virtual void SwitchRow(IBatchableShopItemControl& row, bool isInWindow);

private:
    static constexpr int VisibleCount = 3;

    void CreateControlItems(BatchScrollViewChecker::Results& results);

    VendorItems m_VendorItems;
    RowFactory m_CreateAndAdd;
};

/// Lists one page at a time.
class PagedVendorItemCreator : public BatchedVendorItemCreator {
public:
    static constexpr int PAGE_SIZE = 30;
    using BatchedVendorItemCreator::BatchedVendorItemCreator;

    std::string CreatorID() const override { return "PagedVendorItemCreator"; }
    void CreateItems(const RowFactory& createAndAdd) override;
    /// Lists that page at once when a tab is being served, unless it is listed already.
    void SetPage(int pageIndex);
    int PagesCount() const { return m_PagesCount; } ///< of the last tab that was not one of favourites

protected:
    VendorItems GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) override;

private:
    VendorItems CurrentPage(const VendorItems& items) const;

    int m_PagesCount = 0, _currentPage = 0;
};

}
