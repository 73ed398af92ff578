/*
 * Fills the vehicle tabs of the shops in two ways. One creator translates a tab's id into
 * catalogue categories and lists the result by pages; the other leaves ordinary tabs to the
 * settings and serves just the favourites. Both take the favourites' order from the same saved IDs
 * but match them against different sources: the first against m_AvailableVehicles, which has to be
 * filled beforehand, the second against the items that the shop manager already holds.
 */
#include "activities/shop/creators/VehicleItemCreators.h"

#include "activities/shop/ShopItemsSettings.h"
#include "activities/shop/VendorItem.h"
#include "activities/shop/managers/FarmingShopManager.h"
#include "activities/shop/managers/ShopCategoryControls.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {

using engine::Ref;

namespace {

constexpr std::string_view FavouritesTabID = "SubCategory.Favourites";

using enum VehicleCategory;
// A tab may have several rows here, and its vehicles appear in the order of these rows: the van
// tab shows vans first, then food trucks. A category without a row is reached by no tab id.
constexpr std::pair<std::string_view, VehicleCategory> CategoriesByTab[] = {
    {"SubCategory.Service", PoliceCar},
    {"SubCategory.Service", PoliceMotorbike},
    {"SubCategory.Service", TaxiCar},
    {"SubCategory.Service", AmbulanceCar},
    {"SubCategory.Service", FiretruckCar},
    {"SubCategory.Service", GarbageTruckCar},
    {"SubCategory.Van", VehicleCategory::Van},
    {"SubCategory.Van", VehicleCategory::FoodTruck},
    {"SubCategory.Funny", VehicleCategory::Funny},
    {"SubCategory.Cars", CommonCar},
    {"SubCategory.Sport", SportCar},
    {"SubCategory.Limusine", Limusine},
    {"SubCategory.Motorbikes", Motorbike},
    {"SubCategory.Tanks", Tank},
    {"SubCategory.Robots", Mech},
    {"SubCategory.Transformers", Transformer},
    {"SubCategory.Mounts", Mount},
    {"SubCategory.Futuristic", Futuristic},
    {"SubCategory.Rusted", Rusted},
    {"SubCategory.RaceKarts", RaceKarts},
    {"SubCategory.Construction", Construction},
    {"SubCategory.MonsterTrucks", MonsterTrucks},
    {"SubCategory.FarmingTrailers", Trailers},
    {"SubCategory.Farming", FarmingVehicles},
    {"SubCategory.Drones", Drones},
    {"SubCategory.Ships", Ships},
    {"SubCategory.Trucks", Trucks},
    {"SubCategory.Bicycles", Bicycle}};

/// The one marked last comes first.
engine::List<std::string> FavouriteIDs(const GameplayDirector& director) {
    // The save holds the oldest mark first, so A, B, C there comes out as C, B, A.
    auto& owned = director.Saves()->playerSave.OwnedItemsSaveEntityManager.Entity().OwnedItemsSaveData();
    engine::List<std::string> ids = owned.VehiclesSaveData().FavouritesVehicleIDs();
    std::ranges::reverse(ids);
    return ids;
}

}

VehicleItemCreator::Vehicles
VehicleItemCreator::GetVehiclesBySubCategory(const ShopSubCategorySettingsItem& subCategory) const {
    // Answered from the collected vehicles, so this is empty until LoadAvailableVehicles has run.
    if (subCategory.ID() == FavouritesTabID) return GetFavouriteVehicles();
    Vehicles vehicles;
    // The loop goes on after a match, since further rows may belong to the same tab. A category
    // that the catalogue map lacks adds nothing.
    for (const auto& [tabID, category] : CategoriesByTab)
        if (tabID == subCategory.ID())
            if (const auto* listed = SettingsManager::VehicleSettings()->VehicleMap().Find(category))
                vehicles.AddRange(*listed);
    // Vehicles without a price for the mobile shop are dropped here; disabled ones stay in and are
    // left out when the items are made.
    vehicles.RemoveAll([](const auto& vehicle) { return !vehicle->prices.Item(ShopType::Mobile); });
    return vehicles;
}

VendorItemCreatorBase::VendorItems
VehicleItemCreator::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    VendorItems items;
    // Returns the whole tab, not a page of it; CreateItems does the cutting and needs the full
    // number to count the pages.
    for (const auto& vehicle : GetVehiclesBySubCategory(subCategory))
        if (!vehicle->IsDisabled()) items.Add(MakeVendorItem(vehicle, subCategory));
    return items;
}

void VehicleItemCreator::LoadAvailableVehicles(ShopCategorySettingsItem& category) {
    for (ShopSubCategorySettingsItem& subCategory : category.SubCategorySettingsItems()) {
        // The favourites are themselves picked from the list being filled here, so their tab has
        // nothing to add.
        if (subCategory.m_IsFavourites) continue;
        m_AvailableVehicles.AddRange(GetVehiclesBySubCategory(subCategory));
        // AddUnique matters: a vehicle that is both listed by hand and in one of the tab's
        // categories would otherwise appear twice among the favourites. IDs unknown to the
        // catalogue are skipped.
        for (const VendorSettingsItem& listed : subCategory.Items()) // their rows have a star too
            if (const auto vehicle = SettingsManager::VehicleSettings()->GetSettings(listed.m_ItemID))
                m_AvailableVehicles.AddUnique(vehicle);
    }
}

bool VehicleItemCreator::IsAvailableFavouritesItems_Internal(ShopCategorySettingsItem& category) {
    // An empty list means not loaded yet. Where the override loads nothing, as for trailers, it
    // stays empty and no favourites are reported.
    if (m_AvailableVehicles.IsEmpty()) LoadAvailableVehicles(category);
    return !GetFavouriteVehicles().IsEmpty();
}

// The IDs form the outer loop so that the result follows the order of marking and not that of the
// catalogue. An ID that matches no collected vehicle is left out.
VehicleItemCreator::Vehicles VehicleItemCreator::GetFavouriteVehicles() const {
    Vehicles favourites;
    for (const std::string& id : FavouriteIDs(*GameplayDirector()))
        for (const auto& vehicle : m_AvailableVehicles)
            if (vehicle->ID() == id) favourites.Add(vehicle);
    return favourites;
}

// The category ID is ignored, because the vehicles come from the category of the tab being served.
// Initialize must therefore have set that tab.
engine::List<Ref<SettingsItem>> VehicleItemCreator::GetFavouriteItems(const std::string&) {
    if (m_AvailableVehicles.IsEmpty()) LoadAvailableVehicles(*m_Parent->Parent()->CategorySettingsItem());
    const Vehicles favourites = GetFavouriteVehicles();
    return {favourites.begin(), favourites.end()};
}

// Uses the current shop if it is a farm shop, else the one inside the farm shop view. With
// neither, the result is null, and the batched listing then makes no rows.
Ref<BatchScrollViewChecker> TrailerItemCreator::GetScrollView() const {
    // Each screen that hosts a farm shop lists into its own scroll view.
    Ref<FarmingShopManager> shop = m_ShopManager.As<FarmingShopManager>();
    if (const auto app = shop ? nullptr : ServiceLocator::Get<MvcApp>(false))
        if (const auto view = app->ViewsManager()->GetView(PanelType::FarmingCropsShopView))
            shop = view->GetTransform()->FindComponent<FarmingShopManager>();
    return shop ? shop->FindInChildren<BatchScrollViewChecker>(true) : nullptr;
}

VendorItemCreatorBase::VendorItems
FavouriteVehiclesCreatorBase::GetVendorItems_Internal(ShopSubCategorySettingsItem& subCategory) {
    VendorItems items;
    // The manager is tested because finding the favourites reads its items; before Initialize the
    // result is simply empty.
    if (subCategory.ID() != FavouritesTabID || !m_ShopManager) return items;
    for (const auto& vehicle : GetFavouriteItems(GetCategoryName()))
        if (!vehicle->IsDisabled()) items.Add(MakeVendorItem(vehicle.As<IVendorProduct>(), subCategory));
    return items;
}

// Looks at the settings and not at the shop's items, so it needs no shop manager and works before
// Initialize. One marked vehicle in any tab is enough.
bool FavouriteVehiclesCreatorBase::IsAvailableFavouritesItems_Internal(ShopCategorySettingsItem& category) {
    const auto favourites = FavouriteIDs(*GameplayDirector());
    for (ShopSubCategorySettingsItem& subCategory : category.SubCategorySettingsItems())
        for (const VendorSettingsItem& listed : subCategory.Items())
            if (favourites.Contains(listed.m_ItemID)) return true;
    return false;
}

// A marked vehicle of another category is not found under this category ID and drops out, so the
// one saved list can serve airplanes and ships alike.
engine::List<Ref<SettingsItem>> FavouriteVehiclesCreatorBase::GetFavouriteItems(const std::string& categoryID) {
    engine::List<Ref<SettingsItem>> favourites;
    for (const std::string& id : FavouriteIDs(*GameplayDirector()))
        if (const auto item = FindFavouriteItem(*m_ShopManager, categoryID, id))
            favourites.Add(item->Product().As<SettingsItem>());
    return favourites;
}

// Frees the blueprint of a row that leaves the window and loads it again on return. The row itself
// stays, so CreateControlItems does not make a second one.
void FavouriteVehiclesCreatorBase::SwitchRow(IBatchableShopItemControl& row, bool isInWindow) {
    if (isInWindow)
        row.LoadBlueprint();
    else
        row.DestroyBlueprint();
}

}
