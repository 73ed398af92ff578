/*
 * Builds the default offer of a sub-category: a vendor item for each listed entry that isn't
 * disabled, in listed order, or an empty list.
 */
#include "shop/creators/VendorItemCreatorBase.h"
#include "settings/catalogues/ShopItemsSettings.h"
#include "shop/VendorProductSettingsProvider.h"

namespace App {

engine::List<std::shared_ptr<VendorItem>>
VendorItemCreatorBase::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    engine::List<std::shared_ptr<VendorItem>> found;
    for (VendorSettingsItem& item : subCategory.Items())
        if (!item.IsDisabled()) found.Add(VendorProductSettingsProvider::Instace().CreateVendorItem(&item));
    return found;
}

}
