/*
 * Defines the vehicle categories once, as a macro table, and generates the enum and the
 * catalogue's lists from it. VehicleSettings owns the items by value in those lists, and
 * Initialize gathers references to them in a map keyed by category. Until Initialize has run, the
 * map is empty and look-ups by id find nothing.
 */
#pragma once
#include "engine/core/Map.h"
#include "engine/scene/Blueprint.h"
#include "settings/SettingsAsset.h"

namespace App {

/// Category, number, list in the catalogue; in the order in which ids are searched.
#define APP_VEHICLE_CATEGORIES(X) \
    X(CommonCar, 1, commonCars) X(SportCar, 2, sportCars) X(PoliceCar, 3, policeCars) X(TaxiCar, 4, taxiCars) \
    X(AmbulanceCar, 5, ambulanceCars) X(FiretruckCar, 6, firetruckCars) X(GarbageTruckCar, 7, garbageTruckCars) \
    X(FoodTruck, 23, foodTruckCars) X(Van, 21, vanCars) X(Limusine, 22, limusineCars) X(MonsterTrucks, 35, monsterTrucks) \
    X(Trucks, 40, trucks) X(Futuristic, 31, futuristicCars) X(Rusted, 32, rusted) X(RaceKarts, 33, raceKarts) \
    X(Construction, 34, construction) X(Funny, 20, funnyCars) X(Motorbike, 8, motorbikes) X(PoliceMotorbike, 41, policeMotorbikes) \
    X(Skateboard, 9, skateboards) X(Bicycle, 10, bicycles) X(Gyroboard, 11, gyroboards) X(Tank, 12, tanks) X(Mech, 14, mechs) \
    X(Airplane, 16, airplanes) X(TankAI, 13, tanksAI) X(MechAI, 15, mechsAI) X(AirplaneAI, 17, airplanesAI) \
    X(Helicopters, 19, helicopters) X(Unicycle, 24, unicycles) X(Glider, 25, gliders) X(Mount, 26, mounts) \
    X(Transformer, 27, transformers) X(Animal, 28, animals) X(FarmingVehicles, 29, farmingVehicles) X(Trailers, 30, trailers) \
    X(Drones, 36, drones) X(Ships, 37, ships) X(Locomotives, 38, locomotives) X(Wagoons, 39, wagoons)

// The numbers are written out rather than taken from position, so rows can be moved to change the
// search order without changing a value: FoodTruck stays 23 although it follows GarbageTruckCar at
// 7. A new row needs a number no other row has, and 0 is taken by Unknown.
enum class VehicleCategory : int32_t {
    Unknown = 0,
#define APP_VEHICLE_CATEGORY(name, number, list) name = number,
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
};

/// A vehicle that can be spawned, sold or given.
class VehicleSettingsItem : public SettingsItem {
    ENGINE_TYPE(VehicleSettingsItem)
public:
    VehicleCategory Category() const { return m_Category; }
    // Called by Initialize for each item it puts in the map; a skipped item keeps the category it
    // had.
    void SetCategory(VehicleCategory category) { m_Category = category; }
    const std::string& DeformableBlueprint() const { return deformableBlueprint; }
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const { return blueprintReference; }

private:
    std::string deformableBlueprint;                            ///< a built-in resource; only without a reference
    engine::AssetLink<engine::Blueprint> blueprintReference;
    VehicleCategory m_Category = VehicleCategory::Unknown;      ///< of the list that holds it
};

// The catalogue of vehicles, one list to a category. Initialize clears and refills the map, so
// pointers from GetCategoryItems should not be kept across it.
class VehicleSettings final : public engine::Asset, public ISettingsAsset {
    ENGINE_TYPE(VehicleSettings)
public:
    using Vehicles = engine::List<engine::Ref<VehicleSettingsItem>>;

    /// Builds the map that all look-ups go through.
    void Initialize(bool isAllowedDisableItem);
    const engine::Map<VehicleCategory, Vehicles>& VehicleMap() const { return vehicleMap; }
    // Searches the categories in turn and gives an empty reference if none holds the id.
    engine::Ref<VehicleSettingsItem> GetSettings(std::string_view id) const;
    /// Nothing for an unknown category.
    const Vehicles* GetCategoryItems(VehicleCategory category) const;
    // Looks in one category, which spares the search through the others; a missing category or id
    // gives an empty reference.
    engine::Ref<VehicleSettingsItem> GetSettingsItem(VehicleCategory category, std::string_view id) const;
    // Appends to the list without clearing it, and rebuilds the map first.
    void GetSettings(engine::List<engine::Ref<SettingsItem>>& into) override;

private:
// Each row becomes one member, for example engine::List<VehicleSettingsItem> commonCars.
#define APP_VEHICLE_CATEGORY(name, number, list) engine::List<VehicleSettingsItem> list;
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
    engine::Map<VehicleCategory, Vehicles> vehicleMap;
};

}
