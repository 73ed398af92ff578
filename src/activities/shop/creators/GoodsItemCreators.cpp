/*
 * Supplies the achievements and the loot boxes of a shop. Achievements start from the player's
 * save: each record is joined to its catalogue product, and its progress is written into that
 * product. Filtering by tab and sorting later read the product alone, so the gathering has to come
 * before them. Loot boxes start from the listed settings entries and are looked up in their own
 * catalogue.
 */
#include "activities/shop/creators/GoodsItemCreators.h"

#include "activities/loot/LootShopManager.h"
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagerBase.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/save/activities/AchievementsSaveEntity.h"
#include "foundation/services/achievements/AchievementSettings.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/LootSettings.h"

namespace App {

namespace {

constexpr std::string_view AllTabID = "SubCategory.All", CompletedTabID = "SubCategory.Completed";

// The item must have a product, and it must be an achievement; the gathering below guarantees both
// by skipping records without one.
const Achievement& AchievementOf(const std::shared_ptr<VendorItem>& item) {
    return *item->Product().Cast<Achievement>();
}

// An id that is neither of the two known ones, the empty one included, selects the achievements
// not yet completed.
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
    // Fills the records from the save only while there are none, so entries already loaded keep
    // their state.
    if (saved.achievementEntities.IsEmpty()) saved.LoadAchievements(*saves);
    const bool hasCasino = IsAvailableScene(GameplayDirector()->GameConfig()->PlatformRestrictionSettings(),
                                            "SceneSettings.Minigame_Casino");

    VendorItems items;
    for (const auto& record : saved.achievementEntities) {
        // This one record is left out where the platform restrictions exclude the casino scene.
        if (!hasCasino && record->SettingsID == "casino_money") continue;
        // Naming the catalogue keeps an equal ID in another one from being found, which the cast
        // to an achievement relies on. A saved record that the catalogue no longer knows is
        // skipped.
        const auto product = VendorProductSettingsProvider::Instace().GetVendorProduct(
            record->SettingsID, &AchievementSettings::StaticType());
        if (!product) continue;
        product.Cast<Achievement>()->Progress = record->Progress.Value();
        items.Add(MakeVendorItem(product, subCategory));
    }
    return items;
}

bool AchievmentItemCreator::IsAvailable_Internal(ShopCategorySettingsItem&, ShopSubCategorySettingsItem& subCategory) {
    // With everything completed, the tab of all would only repeat that of the completed ones.
    const std::string_view tabID = subCategory.ID() == CompletedTabID ? CompletedTabID : std::string_view();
    // With 10 of 10 completed, only the completed tab remains; with none completed, that tab is
    // the one to go. The check gathers the whole list and so refreshes the progress too.
    return std::ranges::any_of(GetVendorItems_Internal(subCategory),
                               [&](const auto& item) { return BelongsToTab(item, tabID); });
}

// Achievements scroll vertically, unlike the base class's horizontal list.
engine::Ref<BatchScrollViewChecker> AchievmentItemCreator::GetScrollView() const {
    return m_ShopManager->VerticalItemsList()->FindComponent<BatchScrollViewChecker>();
}

void AchievmentItemCreator::CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd) {
    items.RemoveAll(
        [&](const auto& item) { return !BelongsToTab(item, m_Parent->ShopSubCategorySettingsItem()->ID()); });
    // Sorted before the scroll view gets the list, because rows follow its order. Achievements
    // with equal progress keep the order they came in.
    std::ranges::stable_sort(items, std::greater(), [](const auto& item) { return AchievementOf(item).Progress; });
    BatchedVendorItemCreator::CreateItems_Internal(std::move(items), createAndAdd);
}

VendorItemCreatorBase::VendorItems
LootBoxItemCreator::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    VendorItems items;
    // An ID that the loot-box catalogue lacks still yields an item, but one without a product.
    for (VendorSettingsItem& listed : subCategory.Items())
        items.Add(
            VendorProductSettingsProvider::Instace().CreateVendorItem(&listed, &LootBoxSettingsAsset::StaticType()));
    return items;
}

bool LootBoxItemCreator::IsAvailable_Internal(ShopCategorySettingsItem&, ShopSubCategorySettingsItem&) {
    // The lookup is optional: it is normal that no such manager exists, and finding one is what
    // hides the tab.
    return !ServiceLocator::Get<LootShopManager>(false);
}

}
