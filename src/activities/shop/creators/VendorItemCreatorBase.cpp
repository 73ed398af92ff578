/*
 * Provides the default way from a sub-category to its rows, in steps that other creators replace
 * one by one. Gathering builds the items from the settings; listing, which needs Initialize first,
 * does not gather again but takes the items from the shop manager, drops those the shop builder
 * refuses and passes the rest to the row factory. Favourites are found among the items of the
 * category's tabs.
 */
#include "activities/shop/creators/VendorItemCreatorBase.h"

#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/lists/BatchScrollViewChecker.h"
#include "activities/shop/managers/ShopBuilders.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "activities/shop/managers/ShopManagerBase.h"

namespace App {

using engine::Ref;

VendorItemCreatorBase::VendorItems
VendorItemCreatorBase::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    VendorItems found;
    // An ID that no catalogue has still gives an item, which is why searches through the items
    // test for a missing product.
    for (VendorSettingsItem& item : subCategory.Items())
        if (!item.IsDisabled()) found.Add(VendorProductSettingsProvider::Instace().CreateVendorItem(&item));
    return found;
}

void VendorItemCreatorBase::Initialize(const Ref<ShopManagerBase>& shopManager, const Tab& parent) {
    m_ShopManager = shopManager;
    m_Parent = parent;
    // Comes last, because GetScrollView and its overrides look for the list through the manager
    // set above.
    m_ScrollView = GetScrollView();
}

Ref<BatchScrollViewChecker> VendorItemCreatorBase::GetScrollView() const {
    return m_ShopManager->HorizontalItemsList()->FindComponent<BatchScrollViewChecker>();
}

// The first match ends the search, so a product listed in two tabs is returned once. Null means
// that the category is unknown or none of its items has this ID.
std::shared_ptr<VendorItem> VendorItemCreatorBase::FindFavouriteItem(const ShopManagerBase& shopManager,
                                                                     const std::string& categoryID,
                                                                     std::string_view favouriteID) {
    if (const auto* subCategories = shopManager.VendorItemsDictionary().Find(categoryID))
        for (const auto& [subCategoryID, items] : *subCategories)
            for (const auto& item : items)
                if (item->Product() && item->Product()->ID() == favouriteID) return item;
    return nullptr;
}

VendorItemCreatorBase::VendorItems VendorItemCreatorBase::SourceItems() {
    const std::string& categoryID = m_Parent->Parent()->CategorySettingsItem()->ID();
    const ShopSubCategorySettingsItem& subCategory = *m_Parent->ShopSubCategorySettingsItem();
    // An ordinary tab has its own entry in the dictionary. A favourites tab reuses the items of
    // the other tabs, so a favourite that none of them holds is left out.
    if (!subCategory.m_IsFavourites) return m_ShopManager->ItemsOf(categoryID, subCategory.ID());
    VendorItems favourites;
    for (const auto& favourite : GetFavouriteItems(GetCategoryName()))
        if (auto item = FindFavouriteItem(*m_ShopManager, categoryID, favourite->ID())) favourites.Add(std::move(item));
    return favourites;
}

// The builder is asked anew at each listing, so an item refused once can appear the next time.
VendorItemCreatorBase::VendorItems VendorItemCreatorBase::Offered(VendorItems items) const {
    items.RemoveAll(
        [&](const auto& item) { return !m_ShopManager->ShopBuilderBase().IsAvailableVendorSettingsItem(*item); });
    return items;
}

void VendorItemCreatorBase::CreateItems(const RowFactory& createAndAdd) {
    CreateItems_Internal(Offered(SourceItems()), createAndAdd);
}

// Needs no scroll view. The factory's result is not used, so an item for which it returns no row
// is passed over.
void VendorItemCreatorBase::CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd) {
    for (const auto& item : items) CreateAndAddItem(item.get(), createAndAdd);
}

Ref<IShopItemControl> VendorItemCreatorBase::CreateAndAddItem(const Ref<VendorItem>& item,
                                                              const RowFactory& createAndAdd) {
    return createAndAdd(m_Parent, item);
}

// Builds the settings entry that a listed item would already have, from the product's ID and the
// sub-category's blueprint. The product must not be null, as its ID is read at once.
std::shared_ptr<VendorItem> VendorItemCreatorBase::MakeVendorItem(const Ref<IVendorProduct>& product,
                                                                  const ShopSubCategorySettingsItem& subCategory) {
    auto entry = std::make_shared<VendorSettingsItem>();
    entry->Initialize(product->ID(), subCategory.m_CreatorSettings.m_Blueprint, {});
    return std::make_shared<VendorItem>(std::move(entry), product);
}

}
