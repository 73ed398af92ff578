/*
 * Describes the vehicle catalogue to the engine and answers questions about categories, names,
 * prices and single vehicles. The table APP_VEHICLE_CATEGORIES is expanded several times, each
 * time with another meaning of APP_VEHICLE_CATEGORY, so that enum values, described lists, groups
 * and the map come from one source. SettingsManager::GetVehicleSettings loads the asset and lets
 * Initialize build vehicleMap from its lists; the lookups read that map, not the lists. The map
 * refers to items inside the lists, so changing a list calls for another Initialize.
 */
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/SettingsManager.h"

// Unknown is written by hand because the table of categories does not contain it.
ENGINE_DESCRIBE_ENUM(App::VehicleCategory) {
    type.values = {{"Unknown", 0},
#define APP_VEHICLE_CATEGORY(name, number, ...) {#name, number},
                   APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
    };
    using enum App::VehicleCategory;
    // Text IDs of the category names. Both police categories share 78150, so they read the same on
    // screen.
    constexpr std::pair<App::VehicleCategory, int> Texts[] = {{CommonCar, 51048},    {Motorbike, 51049},
                                                              {PoliceCar, 78150},    {PoliceMotorbike, 78150},
                                                              {TaxiCar, 78151},      {AmbulanceCar, 78152},
                                                              {FiretruckCar, 78153}, {GarbageTruckCar, 78154},
                                                              {FoodTruck, 78036},    {SportCar, 76010},
                                                              {Van, 76011},          {Trucks, 76012},
                                                              {Bicycle, 76013},      {Limusine, 76014},
                                                              {Funny, 76015},        {Futuristic, 76016},
                                                              {Rusted, 76017},       {RaceKarts, 76018},
                                                              {Construction, 76019}, {MonsterTrucks, 76020},
                                                              {Tank, 76021},         {Mech, 76022},
                                                              {Transformer, 76023},  {Mount, 76024},
                                                              {Drones, 76025},       {FarmingVehicles, 76026},
                                                              {Skateboard, 76027},   {Helicopters, 76028},
                                                              {Animal, 80002},       {Glider, 69003},
                                                              {Gyroboard, 72005},    {Unicycle, 72006}};
    // Matched by number, not by position, so the order of the two lists is free. A category
    // without a row, such as Unknown, keeps the textId it had.
    for (auto& value : type.values)
        for (const auto [category, textID] : Texts)
            if (value.number == int(category)) value.textId = textID;
}
ENGINE_DESCRIBE_ENUM(App::VehicleSubCategory) { type.values = {{"Default", 0}, {"Light", 10}, {"Heavy", 20}}; }
ENGINE_DESCRIBE_ENUM(App::TrainType) {
    type.values = {{"Normal", 0}, {"Cargo", 1}, {"Historic", 2}, {"Special", 3}, {"Tram", 4}};
}
ENGINE_DESCRIBE(App::BoxSettings) {
    ENGINE_FIELD(center);
    ENGINE_FIELD(extents);
}
ENGINE_DESCRIBE(App::VehicleSettingsItem) {
    ENGINE_FIELD(type);
    ENGINE_FIELD(isAIVehicle);
    ENGINE_FIELD(name);
    ENGINE_FIELD(nameLocalizeID);
    ENGINE_FIELD(deformableBlueprint);
    ENGINE_FIELD(nonDeformableBlueprint);
    ENGINE_FIELD(blueprintReference);
    ENGINE_FIELD(isOversize);
    ENGINE_FIELD(isAirborneSpawn);
    ENGINE_FIELD(subCategory);
    ENGINE_FIELD(motorSoundsID);
    ENGINE_FIELD(spawnRadiusAddition);
    ENGINE_FIELD(price);
    ENGINE_FIELD(prices);
    ENGINE_FIELD(transformSetting);
    ENGINE_FIELD(previewSettings);
    ENGINE_FIELD(spriteReferece);
}
ENGINE_DESCRIBE(App::AirplaneSettingsItem) {
    ENGINE_FIELD(respawnPrice);
    ENGINE_FIELD(repairPrice);
    ENGINE_FIELD(image);
    ENGINE_FIELD(bounds);
}
ENGINE_DESCRIBE(App::ShipSettingsItem) {
    ENGINE_FIELD(respawnPrice);
    ENGINE_FIELD(image);
    ENGINE_FIELD(bounds);
    ENGINE_FIELD(largeShip);
}
ENGINE_DESCRIBE(App::LocomotiveSettingsItem) {
    ENGINE_FIELD(trainType);
    ENGINE_FIELD(minWagoonCount);
    ENGINE_FIELD(maxWagoonCount);
    ENGINE_FIELD(usedWagoonTypes);
    ENGINE_FIELD(size);
    ENGINE_FIELD(secondLocomotiveSizeCorrection);
    ENGINE_FIELD(locomotivesBothSides);
}
ENGINE_DESCRIBE(App::WagoonSettingsItem) {
    ENGINE_FIELD(wagoonType);
    ENGINE_FIELD(size);
}
ENGINE_DESCRIBE(App::VehicleSettings) {
    ENGINE_FIELD(spawnPrice);
    ENGINE_FIELD(remoteBuyExtraCharge);
// Each category's list is registered under the name of its member, so a new row in the table needs
// no extra line here.
#define APP_VEHICLE_CATEGORY(name, number, list, ...) type.Field(#list, &VehicleSettings::list);
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
}
// Registers no field of its own.
ENGINE_DESCRIBE(App::VehicleSettingsSwitch) {}

namespace App {

using engine::Ref;

namespace {

// Each category belongs to exactly one group, which the table states in its last column.
enum class Group { None, Car, Street, AI, Enemy, Other };

Group GroupOf(VehicleCategory category) {
    switch (category) {
#define APP_VEHICLE_CATEGORY(name, number, list, Item, group) \
    case VehicleCategory::name: return Group::group;
        APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
    case VehicleCategory::Unknown: break;
    }
    // Reached for Unknown and for numbers outside the enum, which makes the four tests below
    // answer false.
    return Group::None;
}

}

bool VehicleCategoryExt::IsEnemyVehicle(VehicleCategory category) { return GroupOf(category) == Group::Enemy; }
// Enemy vehicles count as AI vehicles too, but not the other way round.
bool VehicleCategoryExt::IsAIVehicle(VehicleCategory category) {
    return GroupOf(category) == Group::AI || IsEnemyVehicle(category);
}
bool VehicleCategoryExt::IsStreetVehicle(VehicleCategory category) { return GroupOf(category) == Group::Street; }
// Groups exclude each other, so a category of the Street group is no car here.
bool VehicleCategoryExt::IsCarVehilce(VehicleCategory category) { return GroupOf(category) == Group::Car; }

const std::string& VehicleSettingsItem::Name() const {
    // Only -1 means that there is no translated text; 0 would still be looked up.
    return nameLocalizeID == -1 ? name : LocalizationManager::GetLocalizedText(nameLocalizeID);
}

const engine::Held<engine::Sprite>& VehicleSettingsItem::Image() const {
    // Static because the method returns a reference, which would dangle if it pointed to a local.
    static const engine::Held<engine::Sprite> none;
    return none;
}

// Null when the shop has no entry for this vehicle; the error is logged here, so callers only need
// a fallback.
const ShopPriceSettings* VehicleSettingsItem::FindPrice(ShopType shopType) const {
    const ShopPriceSettings* found = prices.Item(shopType);
    if (!found)
        engine::Log::Error("Shop [{0}] - Price Info not found for vehicel type [{1}] ID [{2}]",
                           engine::EnumText(shopType), engine::EnumText(type), ID());
    return found;
}

int VehicleSettingsItem::GetPrice(const Ref<GameplayDirector>& director, ShopType shopType) const {
    const ShopPriceSettings* authored = FindPrice(shopType);
    // A missing entry or a quantity of 0 falls back to the plain price, which is returned without
    // conversion or multiplier.
    if (!authored || !authored->quantity) return price;
    const PlatformRestrictionSettings& platform = director->GameConfig()->PlatformRestrictionSettings();
    // Conversion comes first, so the multiplier sees the currency that is really charged.
    return WithGameMoneyMultiply(platform, InAvailableCurrency(platform, *authored)).quantity;
}

// Applies the same conversion as GetPrice, so that an authored amount and its currency fit
// together.
CurrencyType VehicleSettingsItem::GetCurrencyType(const Ref<GameplayDirector>& director, ShopType shopType) const {
    const ShopPriceSettings* authored = FindPrice(shopType);
    return authored ? InAvailableCurrency(director->GameConfig()->PlatformRestrictionSettings(), *authored).currencyType
                    : CurrencyType::GameMoney;
}

bool ShipSettingsItem::CityShopActive() const {
    const auto views = ServiceLocator::Get<ViewsManager>();
    // Each step guards the next, so without a manager or an open view the answer is false.
    return views && views->ActiveView() && views->ActiveView()->GetViewType() == PanelType::CityShop;
}

Ref<VehicleSettings> SettingsManager::GetVehicleSettings() {
    // Allocated once and never deleted, so no destructor runs for it at exit.
    static auto& slot = *new engine::Held<App::VehicleSettings>;
    // Has to be read before GetSettings fills the slot; afterwards it would be false and the map
    // would never be built. Later calls leave the map alone, which keeps vehicles added to it
    // since.
    const bool isNew = !slot;
    const auto settings = GetSettings(slot, VehicleSettingsPath);
    if (isNew && settings) settings->Initialize(false);
    return settings;
}

void VehicleSettings::Initialize(bool isAllowedDisableItem) {
    // Starts from nothing, so vehicles added by AddNintednoSwitchVehicles are dropped.
    vehicleMap.Clear();
    const auto add = [&](VehicleCategory category, auto& list) {
        // An empty list gets no entry in the map, whereas a list with only disabled items gets an
        // empty one.
        if (list.IsEmpty()) return;
        Vehicles& vehicles = vehicleMap.Add(category, {});
        for (auto& item : list) {
            if (item.IsDisabled() && !isAllowedDisableItem) continue;
            // The list an item stands in decides its category.
            item.SetCategory(category);
            vehicles.Add(&item);
        }
    };
#define APP_VEHICLE_CATEGORY(name, number, list, ...) add(VehicleCategory::name, list);
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
}

// Goes through the categories one by one and takes the first match, so an ID used in two
// categories finds only one of them.
Ref<VehicleSettingsItem> VehicleSettings::GetSettings(std::string_view id) const {
    for (const auto& [category, vehicles] : vehicleMap)
        if (const auto found = GetSettingsItem(category, id)) return found;
    return {};
}

const VehicleSettings::Vehicles* VehicleSettings::GetCategoryItems(VehicleCategory category) const {
    const Vehicles* found = vehicleMap.Find(category);
    // IsEmpty decides whether the gap is worth an error; the caller gets null either way.
    if (!found && !IsEmpty(category))
        engine::Log::Error("No items found for Vehicle Category {0}", engine::EnumText(category));
    return found;
}

// An unknown ID yields an empty Ref without a log entry, unlike a missing category.
Ref<VehicleSettingsItem> VehicleSettings::GetSettingsItem(VehicleCategory category, std::string_view id) const {
    const Vehicles* vehicles = GetCategoryItems(category);
    const auto* found =
        vehicles ? vehicles->Find([&](const Ref<VehicleSettingsItem>& item) { return item->ID() == id; }) : nullptr;
    return found ? *found : Ref<VehicleSettingsItem>();
}

void VehicleSettings::AddNintednoSwitchVehicles(const VehicleSettingsSwitch& other) {
    for (const auto& [category, theirs] : other.VehicleMap()) {
        Vehicles* ours = vehicleMap.Find(category);
        // A category without an entry here is skipped, not created, so its vehicles are not taken
        // over.
        if (!ours) continue;
        for (const Ref<VehicleSettingsItem>& item : theirs) {
            // Compares IDs within the category only, and our own item wins: A and B joined with B
            // and C give A, B and C, plus an error for B.
            if (ours->Find([&](const auto& known) { return known->ID() == item->ID(); }))
                engine::Log::Error("Nemuzu pridat vozido ID = {0}. Jiz existuje v listu.", item->ID());
            else
                ours->Add(item);
        }
    }
}

// The pointers lead into vehicleMap, so they must not be kept across an Initialize.
engine::List<const VehicleSettings::Vehicles*> VehicleSettings::GetVendorProductSettings() const {
    engine::List<const Vehicles*> all;
    for (const auto& [category, vehicles] : vehicleMap) all.Add(&vehicles);
    return all;
}

// One flat list over the categories, with each vehicle seen as a product for sale.
engine::List<Ref<IVendorProduct>> VehicleSettings::GetVendorProducts() {
    engine::List<Ref<IVendorProduct>> products;
    for (const auto& [category, vehicles] : vehicleMap)
        for (const Ref<VehicleSettingsItem>& item : vehicles) products.Add(item);
    return products;
}

void VehicleSettings::GetSettings(engine::List<Ref<SettingsItem>>& into) {
    // Rebuilds the map before reading it, which drops added vehicles and outdates pointers from
    // GetVendorProductSettings. Disabled items stay out, and the results are appended to whatever
    // the list already holds.
    Initialize(false);
    for (const auto& [category, vehicles] : vehicleMap)
        for (const Ref<VehicleSettingsItem>& item : vehicles) into.Add(item);
}

}
