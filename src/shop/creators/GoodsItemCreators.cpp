/*
 * Supplies shop items for two special sub-categories: achievements, taken from the save, and loot
 * boxes, taken from the listed settings. For achievements, the list is built first with each
 * product's progress refreshed from its save record; that list decides whether a tab is offered,
 * and is filtered and sorted by the same progress when the rows are created. Loot boxes are
 * offered only while no LootShopManager is found.
 */
#include "shop/creators/GoodsItemCreators.h"

#include "app/gameplay/GameplayDirector.h"
#include "app/messaging/ServiceLocator.h"
#include "loot/LootShopManager.h"
#include "save/SaveEntities.h"
#include "save/activities/AchievementsSaveEntity.h"
#include "services/achievements/AchievementSettings.h"
#include "settings/IGameConfig.h"
#include "settings/catalogues/LootSettings.h"
#include "settings/catalogues/ShopItemsSettings.h"
#include "shop/VendorItem.h"
#include "shop/VendorProductSettingsProvider.h"
#include "shop/screens/ShopCategoryControls.h"
#include "shop/screens/ShopManagerBase.h"

namespace App {

namespace {

constexpr std::string_view AllTabID = "SubCategory.All", CompletedTabID = "SubCategory.Completed";

// Requires an item whose product is an Achievement, as the result is dereferenced unchecked. The
// items built below meet this by being looked up with the AchievementSettings type.
const Achievement& AchievementOf(const std::shared_ptr<VendorItem>& item) {
    return *item->Product().Cast<Achievement>();
}

// The tab of all takes everything. Otherwise both sides must agree: a completed achievement fits
// the completed tab (true == true), an unfinished one fits any other tab (false == false).
bool BelongsToTab(const std::shared_ptr<VendorItem>& item, std::string_view tabID) {
    return tabID == AllTabID ||
           (AchievementOf(item).State() == AchievmentState::Completed) == (tabID == CompletedTabID);
}

}

VendorItemCreatorBase::VendorItems
AchievmentItemCreator::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    const auto saves = GameplayDirector()->Saves();
    if (!saves->achievementsSaveEntity) return {};
    AchievementsSaveEntity& saved = *saves->achievementsSaveEntity;
    // The records are filled on first use; later calls find them there and skip the loading.
    if (saved.achievementEntities.IsEmpty()) saved.LoadAchievements(*saves);
    const bool hasCasino = IsAvailableScene(GameplayDirector()->GameConfig()->PlatformRestrictionSettings(),
                                            "SceneSettings.Minigame_Casino");

    VendorItems items;
    for (const auto& record : saved.achievementEntities) {
        // Leaves out the casino achievement where the platform has no casino scene.
        if (!hasCasino && record->SettingsID == "casino_money") continue;
        const auto product = VendorProductSettingsProvider::Instace().GetVendorProduct(
            record->SettingsID, &AchievementSettings::StaticType());
        // A saved record whose ID has no product any more is skipped, so the list can be shorter
        // than the save.
        if (!product) continue;
        // Writes the saved progress into the product itself. The sorting in CreateItems_Internal
        // reads it from there, so it must be set before the item is handed out.
        product.Cast<Achievement>()->Progress = record->Progress.Value();
        items.Add(MakeVendorItem(product, subCategory));
    }
    return items;
}

// Builds the whole list on each call, so merely asking can load the achievements and refreshes the
// progress of their products.
bool AchievmentItemCreator::IsAvailable_Internal(ShopCategorySettingsItem&, ShopSubCategorySettingsItem& subCategory) {
    // With everything completed, the tab of all would only repeat that of the completed ones.
    const std::string_view tabID = subCategory.ID() == CompletedTabID ? CompletedTabID : std::string_view();
    return std::ranges::any_of(GetVendorItems_Internal(subCategory),
                               [&](const auto& item) { return BelongsToTab(item, tabID); });
}

engine::Ref<BatchScrollViewChecker> AchievmentItemCreator::GetScrollView() const {
    return m_ShopManager->VerticalItemsList()->FindComponent<BatchScrollViewChecker>();
}

void AchievmentItemCreator::CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd) {
    // Filters by the tab's real ID, unlike IsAvailable_Internal, so the tab of all keeps its
    // completed achievements once it is shown.
    items.RemoveAll(
        [&](const auto& item) { return !BelongsToTab(item, m_Parent->ShopSubCategorySettingsItem()->ID()); });
    // Highest progress first. The sort is stable, so achievements with equal progress keep the
    // order of the save.
    std::ranges::stable_sort(items, std::greater(), [](const auto& item) { return AchievementOf(item).Progress; });
    BatchedVendorItemCreator::CreateItems_Internal(std::move(items), createAndAdd);
}

// Takes disabled items too, which the default in VendorItemCreatorBase leaves out, and looks each
// up as a loot box.
VendorItemCreatorBase::VendorItems
LootBoxItemCreator::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    VendorItems items;
    for (VendorSettingsItem& listed : subCategory.Items())
        items.Add(
            VendorProductSettingsProvider::Instace().CreateVendorItem(&listed, &LootBoxSettingsAsset::StaticType()));
    return items;
}

bool LootBoxItemCreator::IsAvailable_Internal(ShopCategorySettingsItem&, ShopSubCategorySettingsItem&) {
    return !ServiceLocator::Get<LootShopManager>(false);
}

}
