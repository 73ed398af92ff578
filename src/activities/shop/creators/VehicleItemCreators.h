#pragma once
#include "activities/shop/creators/BatchedVendorItemCreator.h"

namespace App {

class VehicleSettingsItem;

/// Lists the vehicle catalogue: each sub-category id stands for some of its categories.
class VehicleItemCreator : public PagedVendorItemCreator {
public:
    using Vehicles = engine::List<engine::Ref<VehicleSettingsItem>>;
    using PagedVendorItemCreator::PagedVendorItemCreator;

    std::string CreatorID() const override { return "VehicleItemCreator"; }
    /// Empty for an id that it does not know.
    Vehicles GetVehiclesBySubCategory(const ShopSubCategorySettingsItem& subCategory) const;

protected:
    VendorItems GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) override;
    bool IsAvailableFavouritesItems_Internal(ShopCategorySettingsItem& category) override;
    std::string GetCategoryName() const override { return "Category.Vehicles"; }
    engine::List<engine::Ref<SettingsItem>> GetFavouriteItems(const std::string& categoryID) override;
    virtual void LoadAvailableVehicles(ShopCategorySettingsItem& category);

private:
    /// The one marked last comes first.
    Vehicles GetFavouriteVehicles() const;

    Vehicles m_AvailableVehicles; ///< of all tabs of the category; filled once
};

/// Lists into the farm shop screen, and has no favourites.
class TrailerItemCreator final : public VehicleItemCreator {
public:
    using VehicleItemCreator::VehicleItemCreator;
    std::string CreatorID() const override { return "TrailerItemCreator"; }

private:
    engine::Ref<BatchScrollViewChecker> GetScrollView() const override;
    void LoadAvailableVehicles(ShopCategorySettingsItem&) override {}
};

/// Serves the favourites tab of a category whose other tabs list their vehicles in the settings.
class FavouriteVehiclesCreatorBase : public BatchedVendorItemCreator {
public:
    using BatchedVendorItemCreator::BatchedVendorItemCreator;

private:
    VendorItems GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) override;
    bool IsAvailableFavouritesItems_Internal(ShopCategorySettingsItem& category) override;
    engine::List<engine::Ref<SettingsItem>> GetFavouriteItems(const std::string& categoryID) override;
    void SwitchRow(IBatchableShopItemControl& row, bool isInWindow) override;
};

class AirplaneItemCreator final : public FavouriteVehiclesCreatorBase {
public:
    using FavouriteVehiclesCreatorBase::FavouriteVehiclesCreatorBase;
    std::string CreatorID() const override { return "AirplaneItemCreator"; }

private:
    std::string GetCategoryName() const override { return "Category.Airplanes"; }
};

class ShipItemCreator final : public FavouriteVehiclesCreatorBase {
public:
    using FavouriteVehiclesCreatorBase::FavouriteVehiclesCreatorBase;
    std::string CreatorID() const override { return "ShipItemCreator"; }

private:
    std::string GetCategoryName() const override { return "Category.Ships"; }
};

}
