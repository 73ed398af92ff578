/*
 * Fixes the outer call, GetVendorItems, and lets derived creators replace the list behind it,
 * while the base keeps the director for them.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

class GameplayDirector;
class ShopSubCategorySettingsItem;
class VendorItem;

/// Finds what a sub-category of a shop offers.
class VendorItemCreatorBase : public engine::Object {
public:
    explicit VendorItemCreatorBase(const engine::Ref<GameplayDirector>& director) : m_GameplayDirector(director) {}

    // The key by which VendorItemCreatorProvider finds a creator it already has, so two creators
    // must not share one.
    virtual std::string CreatorID() const = 0;
    engine::List<std::shared_ptr<VendorItem>> GetVendorItems(ShopSubCategorySettingsItem& subCategory) {
        return GetVendorItems_Internal(subCategory);
    }

protected:
    /// Those that are listed, unless a creator knows better.
    virtual engine::List<std::shared_ptr<VendorItem>> GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory);

    // This method hides the class name inside the class, hence the App:: before the type.
    engine::Ref<App::GameplayDirector> GameplayDirector() const { return m_GameplayDirector; }

private:
    engine::Ref<App::GameplayDirector> m_GameplayDirector;
};

}
