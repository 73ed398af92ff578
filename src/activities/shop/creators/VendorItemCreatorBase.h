#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"

namespace App {

class BatchScrollViewChecker;
class GameplayDirector;
class IShopItemControl;
class IVendorProduct;
class SettingsItem;
class ShopBuilderBase;
class ShopCategorySettingsItem;
class ShopManagerBase;
class ShopSubCategoryControl;
class ShopSubCategorySettingsItem;
class VendorItem;

/// Finds what a sub-category of a shop offers, and makes its rows.
class VendorItemCreatorBase : public engine::Object {
public:
    using VendorItems = engine::List<std::shared_ptr<VendorItem>>;
    using Tab = engine::Ref<ShopSubCategoryControl>;
    using RowFactory = std::function<engine::Ref<IShopItemControl>(const Tab&, const engine::Ref<VendorItem>&)>;

    explicit VendorItemCreatorBase(const engine::Ref<GameplayDirector>& director) : m_GameplayDirector(director) {}

    virtual std::string CreatorID() const = 0;
    VendorItems GetVendorItems(ShopSubCategorySettingsItem& subCategory) {
        return GetVendorItems_Internal(subCategory);
    }
    bool IsAvailable(ShopCategorySettingsItem& category, ShopSubCategorySettingsItem& subCategory) {
        return IsAvailable_Internal(category, subCategory);
    }
    bool IsAvaiableFavouritesItems(ShopCategorySettingsItem& category) {
        return IsAvailableFavouritesItems_Internal(category);
    }

    /// Before every `CreateItems`.
    void Initialize(const engine::Ref<ShopManagerBase>& shopManager, const Tab& parent);
    virtual void CreateItems(const RowFactory& createAndAdd);
    /// Stops serving the list; the tab destroys the rows.
    void Clear() { Disabled_Internal(); }
    static std::shared_ptr<VendorItem> FindFavouriteItem(const ShopManagerBase& shopManager,
                                                         const std::string& categoryID, std::string_view favouriteID);

protected:
    /// The listed items, unless a creator overrides this.
    virtual VendorItems GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory);
    virtual bool IsAvailable_Internal(ShopCategorySettingsItem&, ShopSubCategorySettingsItem&) { return true; }
    virtual bool IsAvailableFavouritesItems_Internal(ShopCategorySettingsItem&) { return true; }
    /// The category that its favourites belong to.
    virtual std::string GetCategoryName() const { return {}; }
    virtual engine::List<engine::Ref<SettingsItem>> GetFavouriteItems(const std::string&) { return {}; }
    virtual engine::Ref<BatchScrollViewChecker> GetScrollView() const;
    /// All rows at once.
    virtual void CreateItems_Internal(VendorItems items, const RowFactory& createAndAdd);
    virtual engine::Ref<IShopItemControl> CreateAndAddItem(const engine::Ref<VendorItem>& item,
                                                           const RowFactory& createAndAdd);
    virtual void Disabled_Internal() {}

    /// The tab's favourites, or its entry of the shop's dictionary.
    VendorItems SourceItems();
    /// Less what the shop builder refuses.
    VendorItems Offered(VendorItems items) const;
    /// For a product that no sub-category lists; its row is the one of the creator's settings.
    static std::shared_ptr<VendorItem> MakeVendorItem(const engine::Ref<IVendorProduct>& product,
                                                      const ShopSubCategorySettingsItem& subCategory);
    engine::Ref<App::GameplayDirector> GameplayDirector() const { return m_GameplayDirector; }

    engine::Ref<ShopManagerBase> m_ShopManager;
    Tab m_Parent;
    engine::Ref<BatchScrollViewChecker> m_ScrollView;

private:
    engine::Ref<App::GameplayDirector> m_GameplayDirector;
};

}
