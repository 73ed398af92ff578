#pragma once
#include "activities/shop/creators/BatchedVendorItemCreator.h"

namespace App {

/// Lists the player's achievements, best progress first.
class AchievmentItemCreator final : public BatchedVendorItemCreator {
public:
    using BatchedVendorItemCreator::BatchedVendorItemCreator;
    std::string CreatorID() const override { return "AchievmentCreator"; }

private:
    /// Also copies the saved progress into the achievements' records.
    VendorItems GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) override;
    bool IsAvailable_Internal(ShopCategorySettingsItem& category, ShopSubCategorySettingsItem& subCategory) override;
    std::string GetCategoryName() const override { return "Category.Achievements"; }
    engine::Ref<BatchScrollViewChecker> GetScrollView() const override;
    void CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd) override;
    int InvisibleCount() const override { return 2; }
};

/// Lists the loot boxes, except in the scene that has a loot-box shop of its own.
class LootBoxItemCreator final : public VendorItemCreatorBase {
public:
    using VendorItemCreatorBase::VendorItemCreatorBase;
    std::string CreatorID() const override { return "LootBoxItemCreator"; }

private:
    VendorItems GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) override;
    bool IsAvailable_Internal(ShopCategorySettingsItem&, ShopSubCategorySettingsItem&) override;
    std::string GetCategoryName() const override { return "Category.Loots"; }
};

/// Makes the rows of a listed sub-category in batches. No settings name it: the shop screen keeps one.
class BatchableCreatorFromSettings final : public BatchedVendorItemCreator {
public:
    using BatchedVendorItemCreator::BatchedVendorItemCreator;
    std::string CreatorID() const override { return "BatchableCreatorFromSettings"; }
};

}
