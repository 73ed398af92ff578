/*
 * Turns a shop's authored categories into a dictionary of items, keyed by category and then
 * sub-category. A sub-category is filled from its own list, with products looked up by ID, or by
 * the creator it names. Listed entries without a product and repeated IDs are logged and left out,
 * so one bad entry does not stop the rest.
 */
#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/VendorProductSettingsProvider.h"
#include "activities/shop/creators/VendorItemCreatorBase.h"
#include "activities/shop/managers/VendorItemCreatorProvider.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

ENGINE_DESCRIBE(App::CreatorSettings) {
    ENGINE_FIELD(m_IsActiveCreator);
    ENGINE_FIELD(m_CreatorID);
    ENGINE_FIELD(m_IsAlwaysVisible);
    ENGINE_FIELD(m_BlueprintPath);
    ENGINE_FIELD(m_Blueprint);
}
ENGINE_DESCRIBE(App::VendorSettingsItem) {
    ENGINE_FIELD(m_ItemID);
    ENGINE_FIELD(m_BlueprintPath);
    ENGINE_FIELD(m_Blueprint);
    ENGINE_FIELD(m_FrameSprite);
    ENGINE_FIELD(m_BlueprintReference);
}
ENGINE_DESCRIBE(App::VendorSettings) { ENGINE_FIELD(m_Items); }
ENGINE_DESCRIBE(App::ShopSubCategorySettingsItem) {
    ENGINE_FIELD(m_DisableOnPlatforms);
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_Image);
    ENGINE_FIELD(m_IsVerticalScrollbar);
    ENGINE_FIELD(m_CreatorSettings);
    ENGINE_FIELD(m_Items);
    ENGINE_FIELD(m_IsFavourites);
    ENGINE_FIELD(m_EnablePaging);
}
ENGINE_DESCRIBE(App::ShopCategorySettingsItem) {
    ENGINE_FIELD(m_NameID);
    ENGINE_FIELD(m_SubCategorySettingsItems);
    ENGINE_FIELD(m_IsShowNestedView);
    ENGINE_FIELD(m_PanelType);
}
ENGINE_DESCRIBE(App::ShopItemsSettings) { DescribeItems(type); }

namespace App {
namespace {

// Builds items in the authored order. Disabled entries and disabled products are passed over
// silently, while an ID that no catalogue has is logged, since it points to a mistake in the data.
ShopItemsSettings::VendorItems ListedItems(ShopSubCategorySettingsItem& subCategory) {
    ShopItemsSettings::VendorItems listed;
    for (VendorSettingsItem& settings : subCategory.Items()) {
        if (settings.IsDisabled()) continue;
        // The item refers to the entry inside the sub-category's list and does not own it.
        auto item = VendorProductSettingsProvider::Instace().CreateVendorItem(&settings);
        if (!item->Product())
            engine::Log::Error("Shop [{0}]: no catalogue has [{1}]", subCategory.ID(), settings.ItemID());
        else if (!item->Product().As<SettingsItem>()->IsDisabled())
            listed.Add(std::move(item));
    }
    return listed;
}

}

void ShopItemsSettings::InitializeDictionary(VendorItemCreatorProvider& creators) {
    // Later calls return at once, even with other creators, so the creators must be ready before
    // the first one.
    if (m_HasDictionary) return;
    m_HasDictionary = true;
    for (ShopCategorySettingsItem& category : items) {
        SubCategories subCategories;
        for (ShopSubCategorySettingsItem& subCategory : category.SubCategorySettingsItems()) {
            const CreatorSettings& creation = subCategory.CreatorSettings();
            // Favourites depend on the player's choice, which a dictionary filled once could not
            // follow. Without an active creator they are treated as an ordinary list.
            if (creation.IsActiveCreator() && subCategory.IsFavourites()) continue;
            // Stays empty when the creator is unknown; the sub-category still gets its key, with
            // no items.
            VendorItems found;
            if (!creation.IsActiveCreator())
                found = ListedItems(subCategory);
            else if (const auto creator = creators.GetCreator(creation.CreatorID()))
                found = creator->GetVendorItems(subCategory);
            // The first of two equal IDs wins, and the items found for the second are dropped.
            if (subCategories.Contains(subCategory.ID()))
                engine::Log::Error("Shop [{0}] has [{1}] twice", category.ID(), subCategory.ID());
            else
                subCategories.Set(subCategory.ID(), std::move(found));
        }
        // Here too the first wins: a second category of the same name loses all its
        // sub-categories, as they are not merged.
        if (m_VendorItemsDictionary.Contains(category.ID()))
            engine::Log::Error("Two categories are called [{0}]", category.ID());
        else
            m_VendorItemsDictionary.Set(category.ID(), std::move(subCategories));
    }
}

}
