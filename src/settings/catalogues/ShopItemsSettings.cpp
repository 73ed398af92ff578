/*
 * Describes the shop's categories, subcategories and vendor entries, and builds the dictionary of
 * vendor items from them. InitializeDictionary runs once and fills a two-level map, category ID to
 * subcategory ID to items. A subcategory gets its items either from its own list through
 * ListedItems or from a creator found by ID. Configuration errors such as repeated IDs are logged,
 * and building goes on with the rest.
 */
#include "settings/catalogues/ShopItemsSettings.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "shop/VendorItem.h"
#include "shop/VendorProductSettingsProvider.h"
#include "shop/creators/VendorItemCreatorBase.h"
#include "shop/screens/VendorItemCreatorProvider.h"

ENGINE_DESCRIBE(App::CreatorSettings) {
    type.Field("m_IsActiveCreator", &CreatorSettings::m_IsActiveCreator);
    type.Field("m_CreatorID", &CreatorSettings::m_CreatorID);
    type.Field("m_IsAlwaysVisible", &CreatorSettings::m_IsAlwaysVisible);
    type.Field("m_BlueprintPath", &CreatorSettings::m_BlueprintPath);
    type.Field("m_Blueprint", &CreatorSettings::m_Blueprint);
}
ENGINE_DESCRIBE(App::VendorSettingsItem) {
    type.Field("m_ItemID", &VendorSettingsItem::m_ItemID);
    type.Field("m_BlueprintPath", &VendorSettingsItem::m_BlueprintPath);
    type.Field("m_Blueprint", &VendorSettingsItem::m_Blueprint);
    type.Field("m_FrameSprite", &VendorSettingsItem::m_FrameSprite);
    type.Field("m_BlueprintReference", &VendorSettingsItem::m_BlueprintReference);
}
ENGINE_DESCRIBE(App::VendorSettings) { type.Field("m_Items", &VendorSettings::m_Items); }
ENGINE_DESCRIBE(App::ShopSubCategorySettingsItem) {
    type.Field("m_DisableOnPlatforms", &ShopSubCategorySettingsItem::m_DisableOnPlatforms);
    type.Field("m_NameID", &ShopSubCategorySettingsItem::m_NameID);
    type.Field("m_Image", &ShopSubCategorySettingsItem::m_Image);
    type.Field("m_IsVerticalScrollbar", &ShopSubCategorySettingsItem::m_IsVerticalScrollbar);
    type.Field("m_CreatorSettings", &ShopSubCategorySettingsItem::m_CreatorSettings);
    type.Field("m_Items", &ShopSubCategorySettingsItem::m_Items);
    type.Field("m_IsFavourites", &ShopSubCategorySettingsItem::m_IsFavourites);
    type.Field("m_EnablePaging", &ShopSubCategorySettingsItem::m_EnablePaging);
}
ENGINE_DESCRIBE(App::ShopCategorySettingsItem) {
    type.Field("m_NameID", &ShopCategorySettingsItem::m_NameID);
    type.Field("m_SubCategorySettingsItems", &ShopCategorySettingsItem::m_SubCategorySettingsItems);
    type.Field("m_IsShowNestedView", &ShopCategorySettingsItem::m_IsShowNestedView);
    type.Field("m_PanelType", &ShopCategorySettingsItem::m_PanelType);
}
ENGINE_DESCRIBE(App::ShopItemsSettings) { DescribeItems(type); }

namespace App {
namespace {

// Turns the subcategory's own entries into vendor items, in list order. With entries A disabled, B
// without a product, C usable and D with a disabled product, only C is returned, and B is logged.
ShopItemsSettings::VendorItems ListedItems(ShopSubCategorySettingsItem& subCategory) {
    ShopItemsSettings::VendorItems listed;
    for (VendorSettingsItem& settings : subCategory.Items()) {
        // Tested first so that no vendor item is created for a disabled entry.
        if (settings.IsDisabled()) continue;
        auto item = VendorProductSettingsProvider::Instace().CreateVendorItem(&settings);
        // The missing product has to be ruled out before the branch below dereferences it to ask
        // whether the product itself is disabled.
        if (!item->Product()) engine::Log::Error("Shop [{0}]: no catalogue has [{1}]", subCategory.ID(), settings.ItemID());
        else if (!item->Product().As<SettingsItem>()->IsDisabled()) listed.Add(std::move(item));
    }
    return listed;
}

}

void ShopItemsSettings::InitializeDictionary(VendorItemCreatorProvider& creators) {
    // The flag is set before the work starts, so later calls return at once and changes to the
    // settings after the first call do not reach the dictionary.
    if (m_HasDictionary) return;
    m_HasDictionary = true;
    for (ShopCategorySettingsItem& category : items) {
        SubCategories subCategories;
        for (ShopSubCategorySettingsItem& subCategory : category.SubCategorySettingsItems()) {
            const CreatorSettings& creation = subCategory.CreatorSettings();
            // A favourites subcategory with an active creator gets no dictionary entry at all,
            // unlike one that merely ends up with no items.
            if (creation.IsActiveCreator() && subCategory.IsFavourites()) continue;
            VendorItems found;
            // Without an active creator the listed entries are used. With one, an ID that yields
            // no creator leaves found empty, and the subcategory is still stored with an empty
            // list.
            if (!creation.IsActiveCreator()) found = ListedItems(subCategory);
            else if (const auto creator = creators.GetCreator(creation.CreatorID())) found = creator->GetVendorItems(subCategory);
            // The first subcategory with an ID wins; a later one is logged and its items are
            // dropped. IDs need to be unique only within their category.
            if (subCategories.Contains(subCategory.ID())) engine::Log::Error("Shop [{0}] has [{1}] twice", category.ID(), subCategory.ID());
            else subCategories.Set(subCategory.ID(), std::move(found));
        }
        // Here too the first category is kept, and a repeated one loses its whole set of
        // subcategories.
        if (m_VendorItemsDictionary.Contains(category.ID())) engine::Log::Error("Two categories are called [{0}]", category.ID());
        else m_VendorItemsDictionary.Set(category.ID(), std::move(subCategories));
    }
}

}
