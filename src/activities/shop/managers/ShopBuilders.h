#pragma once
#include "activities/shop/rows/IShopItemControl.h"
#include "foundation/settings/catalogues/BuildShopSettings.h"

namespace App {

class ShopCategorySettingsItem;
class ShopSubCategorySettingsItem;
class VendorItemCreatorProvider;
class VendorSettingsItem;

/// Decides what a shop screen may offer on the store platform of this build, and finishes new rows.
class ShopBuilderBase {
public:
    ShopBuilderBase(const engine::Ref<GameplayDirector>& director, VendorItemCreatorProvider& creators)
        : m_GameplayDirector(director), m_Creators(creators) {}
    virtual ~ShopBuilderBase() = default;

    virtual App::StorePlatformType StorePlatformType() const = 0;
    bool IsAvailableCategory(ShopCategorySettingsItem& category, const ShopManagerBase& manager) const;
    bool IsAvailableSubCategory(ShopCategorySettingsItem& category, ShopSubCategorySettingsItem& subCategory,
                                const ShopManagerBase& manager) const;
    bool IsAvaiableSubCategoryItems(const ShopCategorySettingsItem& category,
                                    const ShopSubCategorySettingsItem& subCategory,
                                    const ShopManagerBase& manager) const;
    bool IsAvaiableFavouritesItems(ShopCategorySettingsItem& category,
                                   const ShopSubCategorySettingsItem& subCategory) const;
    bool IsAvailableVendorSettingsItem(const VendorItem& item) const;
    static bool IsCreatorActive(const ShopSubCategorySettingsItem& subCategory);
    static bool IsPagingEnabled(const ShopSubCategorySettingsItem& subCategory);

    /// A row that it refuses stays hidden.
    void BuildItem(IShopItemControl& row, const VendorItem& item) const;
    /// Finishes the rows again, and destroys those that are no longer offered.
    void CheckItems(engine::List<ShopRow>& rows) const;

protected:
    virtual void AddComponents(IShopItemControl&) const {}
    /// Takes the price marker off.
    virtual void RemoveComponents(IShopItemControl& row) const;
    virtual bool IsAvailableVendorSettingsItem_Internal(const VendorSettingsItem& entry) const = 0;

private:
    engine::Ref<GameplayDirector> m_GameplayDirector;
    VendorItemCreatorProvider& m_Creators;
};

/// Keeps the builder of one shop screen.
class ShopBuilderFactory {
public:
    /// Null for a platform that it does not know, unless it has a builder already.
    ShopBuilderBase* GetOrCreateBuilder(const engine::Ref<GameplayDirector>& director,
                                        const ShopPlatformSettingsBase& platformSettings,
                                        VendorItemCreatorProvider& creators);
    bool IsRequiredInstanced(StorePlatformType platform) const {
        return !m_Builder || m_Builder->StorePlatformType() != platform;
    }

private:
    std::unique_ptr<ShopBuilderBase> m_Builder;
};

}
