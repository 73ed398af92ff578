/*
 * Declares the catalogue of vehicles and the records it is made of. One macro table names each
 * category with its number, list, record class and group, and both the enum and the catalogue's
 * lists are generated from it. The lists hold the records by value, while Initialize has to fill a
 * map of references by category before the look-ups can find anything. A record shows itself to
 * shops, previews and the player's collection through the interfaces it implements. Aeroplanes,
 * ships, locomotives and wagons extend the common record with data of their own.
 */
#pragma once
#include "engine/core/Map.h"
#include "engine/math/Shapes.h"
#include "foundation/records/EnemyType.h"
#include "foundation/records/VehicleType.h"
#include "foundation/save/wallet/CollectableItems.h"
#include "foundation/settings/catalogues/VendorProduct.h"

namespace App {

// Declaring it is enough, because the price methods only take a reference to a handle of it.
class GameplayDirector;
class VehicleSettingsItem;

/// X(category, number, list in the catalogue, class of its records, group), in the order in which IDs are searched.
#define APP_VEHICLE_CATEGORIES(X)                                        \
    X(CommonCar, 1, commonCars, VehicleSettingsItem, Car)                \
    X(SportCar, 2, sportCars, VehicleSettingsItem, Car)                  \
    X(PoliceCar, 3, policeCars, VehicleSettingsItem, Car)                \
    X(TaxiCar, 4, taxiCars, VehicleSettingsItem, Car)                    \
    X(AmbulanceCar, 5, ambulanceCars, VehicleSettingsItem, Car)          \
    X(FiretruckCar, 6, firetruckCars, VehicleSettingsItem, Car)          \
    X(GarbageTruckCar, 7, garbageTruckCars, VehicleSettingsItem, Car)    \
    X(FoodTruck, 23, foodTruckCars, VehicleSettingsItem, Car)            \
    X(Van, 21, vanCars, VehicleSettingsItem, Car)                        \
    X(Limusine, 22, limusineCars, VehicleSettingsItem, Car)              \
    X(MonsterTrucks, 35, monsterTrucks, VehicleSettingsItem, Car)        \
    X(Trucks, 40, trucks, VehicleSettingsItem, Car)                      \
    X(Futuristic, 31, futuristicCars, VehicleSettingsItem, Car)          \
    X(Rusted, 32, rusted, VehicleSettingsItem, Car)                      \
    X(RaceKarts, 33, raceKarts, VehicleSettingsItem, Car)                \
    X(Construction, 34, construction, VehicleSettingsItem, Car)          \
    X(Funny, 20, funnyCars, VehicleSettingsItem, Car)                    \
    X(Motorbike, 8, motorbikes, VehicleSettingsItem, Other)              \
    X(PoliceMotorbike, 41, policeMotorbikes, VehicleSettingsItem, Other) \
    X(Skateboard, 9, skateboards, VehicleSettingsItem, Street)           \
    X(Bicycle, 10, bicycles, VehicleSettingsItem, Street)                \
    X(Gyroboard, 11, gyroboards, VehicleSettingsItem, Street)            \
    X(Tank, 12, tanks, VehicleSettingsItem, Other)                       \
    X(Mech, 14, mechs, VehicleSettingsItem, Other)                       \
    X(Airplane, 16, airplanes, AirplaneSettingsItem, Other)              \
    X(TankAI, 13, tanksAI, VehicleSettingsItem, Enemy)                   \
    X(MechAI, 15, mechsAI, VehicleSettingsItem, Enemy)                   \
    X(AirplaneAI, 17, airplanesAI, AirplaneSettingsItem, AI)             \
    X(Helicopters, 19, helicopters, VehicleSettingsItem, Other)          \
    X(Unicycle, 24, unicycles, VehicleSettingsItem, Street)              \
    X(Glider, 25, gliders, VehicleSettingsItem, Other)                   \
    X(Mount, 26, mounts, VehicleSettingsItem, Other)                     \
    X(Transformer, 27, transformers, VehicleSettingsItem, Other)         \
    X(Animal, 28, animals, VehicleSettingsItem, Other)                   \
    X(FarmingVehicles, 29, farmingVehicles, VehicleSettingsItem, Car)    \
    X(Trailers, 30, trailers, VehicleSettingsItem, Other)                \
    X(Drones, 36, drones, VehicleSettingsItem, Other)                    \
    X(Ships, 37, ships, ShipSettingsItem, Other)                         \
    X(Locomotives, 38, locomotives, LocomotiveSettingsItem, Other)       \
    X(Wagoons, 39, wagoons, WagoonSettingsItem, Other)

// The numbers are written out in the table, so a row can be moved or inserted without changing the
// value of another category. They don't follow the order of the rows (FoodTruck is 23 but stands
// right after 7), and 18 belongs to no category, so counting from 1 to 41 is no way to visit them
// all.
enum class VehicleCategory : int32_t {
    Unknown = 0,
// Takes only the first two columns and swallows the rest as variadic arguments: the first row
// becomes "CommonCar = 1,".
#define APP_VEHICLE_CATEGORY(name, number, ...) name = number,
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
};

// Being inline, it lets code in App call these functions without naming the namespace.
inline namespace VehicleCategoryExt {

/// Who sits in such a car.
constexpr EnemyType GetEnemyType(VehicleCategory category) {
    // Whatever isn't one of the two tested categories falls through to Civil, and that includes
    // Unknown, so the result can't tell a missing category from a civilian one.
    return category == VehicleCategory::PoliceCar      ? EnemyType::Police
           : category == VehicleCategory::AmbulanceCar ? EnemyType::Rescuer
                                                       : EnemyType::Civil;
}
bool IsEnemyVehicle(VehicleCategory category);  ///< drives itself and fights
bool IsAIVehicle(VehicleCategory category);     ///< drives itself
bool IsStreetVehicle(VehicleCategory category); ///< boards, bicycles, unicycles
bool IsCarVehilce(VehicleCategory category);
constexpr bool IsTransformerVehicle(VehicleCategory category) { return category == VehicleCategory::Transformer; }
// Unknown is 0, so a value-initialised category counts as empty, as does that of a record before
// SetCategory.
constexpr bool IsEmpty(VehicleCategory category) { return category == VehicleCategory::Unknown; }

}

/// The weight class.
enum class VehicleSubCategory : int32_t { Default = 0, Light = 10, Heavy = 20 };
// Shared by locomotives and wagons: a wagon has one of these types, and a locomotive lists the
// types it uses.
enum class TrainType : int32_t { Normal = 0, Cargo = 1, Historic = 2, Special = 3, Tram = 4 };

/// A vehicle that can be spawned, sold or given.
class VehicleSettingsItem : public SettingsItem,
                            public virtual ICollectableVehicleID,
                            public IVendorProduct,
                            public IKeyloadSettingsItem,
                            public IPreviewSettings {
    ENGINE_TYPE(VehicleSettingsItem)
public:
    APP_SETTING(VehicleType, type, Type)
    APP_SETTING(bool, isAIVehicle, IsAIVehicle) ///< nobody else can drive it
    std::string name;                           ///< only without a text
    // The starting value -1 stands for no text. TitleID passes it on unchanged, so a caller can
    // receive -1 and has to expect it.
    int nameLocalizeID = -1;                    ///< text of its name
    APP_SETTING(std::string, deformableBlueprint,
                DeformableBlueprint) ///< a built-in resource; only without a reference
    APP_SETTING(std::string, nonDeformableBlueprint, NonDeformableBlueprint)
    engine::AssetLink<engine::Blueprint> blueprintReference;
    APP_SETTING(bool, isOversize, IsOversize) ///< needs more room to appear
    APP_SETTING(bool, isAirborneSpawn, IsAirborneSpawn)
    APP_SETTING(VehicleSubCategory, subCategory, SubCategory, VehicleSubCategory::Light)
    APP_SETTING(std::string, motorSoundsID, MotorSoundsID)       ///< of the motor sounds
    APP_SETTING(float, spawnRadiusAddition, SpawnRadiusAddition) ///< metres
    int price = 0;                                               ///< where no price of a shop applies
    // Prices() hands out only these and leaves out the single price above, so code that needs the
    // fallback as well can't rely on Prices() alone.
    ShopPrices prices;
    APP_SETTING(App::TransformSetting, transformSetting, TransformSetting) ///< in previews
    App::PreviewSettings previewSettings;
    // Only a link to the picture. Aeroplanes and ships hold a sprite in a field of their own
    // besides this one, and the two are set separately.
    engine::AssetLink<engine::Sprite> spriteReferece;

    // The qualified name is essential: a plain ID() would find this very method and recurse
    // without end. The override also gives the settings base and the shop interface one common
    // answer.
    const std::string& ID() const override { return SettingsItem::ID(); }
    // The same string as ID(), so the player's collection and the shops know a vehicle by one key.
    const std::string& VehicleID() const override { return SettingsItem::ID(); }
    /// In the language of the moment.
    const std::string& Name() const;
    int TitleID() const override { return nameLocalizeID; }
    // By the rule of IVendorProduct, 0 means that there is no description.
    int DescriptionID() const override { return 0; }
    // The result is a reference, so an override has to return something that outlives the call, as
    // aeroplanes and ships do with their image field.
    const engine::Held<engine::Sprite>& Image() const override;
    const ShopPrices& Prices() const override { return prices; }
    const engine::AssetLink<engine::Blueprint>& BlueprintReference() const override { return blueprintReference; }
    const engine::AssetLink<engine::Sprite>& SpriteReference() const override { return spriteReferece; }
    // The method has the same name as the type and hides it inside the class, hence the App:: in
    // front of the type.
    const App::PreviewSettings& PreviewSettings() const override { return previewSettings; }
    // Takes the string by value and moves it into place, so a temporary is handed over without
    // being copied.
    void SetMotorSoundsID(std::string id) { motorSoundsID = std::move(id); }

    VehicleCategory Category() const { return m_Category; }
    // Changes only the mark on the record. It moves the record to no other list and leaves the
    // catalogue's map as it is, so the caller has to keep them in agreement.
    void SetCategory(VehicleCategory category) { m_Category = category; }

    int GetPrice(const engine::Ref<GameplayDirector>& director, ShopType shopType) const;
    CurrencyType GetCurrencyType(const engine::Ref<GameplayDirector>& director, ShopType shopType) const;

private:
    /// Logs when that shop has none.
    const ShopPriceSettings* FindPrice(ShopType shopType) const;

    // Stays Unknown until SetCategory is called, because the record itself can't tell which list
    // it lies in.
    VehicleCategory m_Category = VehicleCategory::Unknown; ///< of the list that holds it
};

/// The room that something takes up.
struct BoxSettings {
    ENGINE_RECORD(BoxSettings)
    engine::Vector3 center, extents; ///< extents are half its size
    // Doubles the extents to get the full size: extents of (1, 0.5, 2) make a box of 2 by 1 by 4
    // around the centre. The box is worked out on each call, so it follows later changes to both
    // fields.
    engine::Bounds Bounds() const { return engine::Bounds::Around(center, extents * 2); }
};

// Adds prices, a box and a picture that is held directly, which the Image() override returns in
// place of the common one.
class AirplaneSettingsItem final : public VehicleSettingsItem, public ICollectableAirplane {
    ENGINE_TYPE(AirplaneSettingsItem)
public:
    APP_SETTING(int, respawnPrice, RespawnPrice)
    APP_SETTING(int, repairPrice, RepairPrice)
    engine::Held<engine::Sprite> image;
    // Relative to whatever origin the user of the box takes; nothing here places it in the world.
    BoxSettings bounds;
    engine::Bounds Bounds() const { return bounds.Bounds(); }
    const engine::Held<engine::Sprite>& Image() const override { return image; }
};

// Built like the aeroplane's record, but without a repair price and with a picture that can be
// replaced.
class ShipSettingsItem final : public VehicleSettingsItem, public ICollectableShip {
    ENGINE_TYPE(ShipSettingsItem)
public:
    APP_SETTING(int, respawnPrice, RespawnPrice)
    engine::Held<engine::Sprite> image;
    BoxSettings bounds;
    engine::Bounds Bounds() const { return bounds.Bounds(); }
    APP_SETTING(bool, largeShip, LargeShip)
    const engine::Held<engine::Sprite>& Image() const override { return image; }
    // Replaces what Image() returns from then on; the link in SpriteReference() isn't touched.
    void SetImage(const engine::Held<engine::Sprite>& value) { image = value; }
    /// The player stands in a shop of the city.
    bool CityShopActive() const;
};

// Describes how a train may be put together. It doesn't point to wagon records: what it has in
// common with them is TrainType, through usedWagoonTypes here and wagoonType there.
class LocomotiveSettingsItem final : public VehicleSettingsItem {
    ENGINE_TYPE(LocomotiveSettingsItem)
public:
    APP_SETTING(App::TrainType, trainType, TrainType)
    APP_SETTING(int, minWagoonCount, MinWagoonCount)
    APP_SETTING(int, maxWagoonCount, MaxWagoonCount)
    APP_SETTING(engine::List<App::TrainType>, usedWagoonTypes, UsedWagoonTypes)
    APP_SETTING(float, size, Size, 13) ///< metres of track
    APP_SETTING(float, secondLocomotiveSizeCorrection, SecondLocomotiveSizeCorrection)
    APP_SETTING(bool, locomotivesBothSides, LocomotivesBothSides, true)
    void SetSize(float value) { size = value; }
    // Stored separately from the size, so setting one doesn't adjust the other.
    void SetSecondLocomotiveSizeCorrection(float value) { secondLocomotiveSizeCorrection = value; }
};

// A wagon is a record with an ID of its own. Its size starts at 13, like that of a locomotive, and
// each can be changed alone.
class WagoonSettingsItem final : public VehicleSettingsItem {
    ENGINE_TYPE(WagoonSettingsItem)
public:
    APP_SETTING(TrainType, wagoonType, WagoonType)
    APP_SETTING(float, size, Size, 13) ///< metres of track
    void SetSize(float value) { size = value; }
};

// Needed ahead of its definition, because the catalogue takes one by reference while the class
// itself derives from the catalogue.
class VehicleSettingsSwitch;

// Owns the records in its lists; the map holds references to records and no records of its own.
class VehicleSettings : public engine::Asset, public ISettingsAsset, public IVendorProductItemsProvider {
    ENGINE_TYPE(VehicleSettings)
public:
    using Vehicles = engine::List<engine::Ref<VehicleSettingsItem>>;

    APP_SETTING(int, spawnPrice, SpawnPrice, 1000)                       ///< of a vehicle that the player owns
    APP_SETTING(float, remoteBuyExtraCharge, RemoteBuyExtraCharge, 0.3f) ///< part of the price, 0..1

    /// Builds the map that all look-ups go through; an empty list gives no category.
    void Initialize(bool isAllowedDisableItem);
    // Empty before Initialize. Afterwards a category with an empty list has no entry, so check
    // that the key is there before using its value.
    const engine::Map<VehicleCategory, Vehicles>& VehicleMap() const { return vehicleMap; }
    engine::Ref<VehicleSettingsItem> GetSettings(std::string_view id) const;
    // The type of the argument picks the operator: a string gives one record, a category gives a
    // whole list.
    engine::Ref<VehicleSettingsItem> operator[](std::string_view id) const { return GetSettings(id); }
    /// Nothing for a category without vehicles, which is logged, and for none at all.
    const Vehicles* GetCategoryItems(VehicleCategory category) const;
    // Can be null, just like GetCategoryItems, so test the pointer before going through the list.
    const Vehicles* operator[](VehicleCategory category) const { return GetCategoryItems(category); }
    engine::Ref<VehicleSettingsItem> GetSettingsItem(VehicleCategory category, std::string_view id) const;
    /// Takes over what another platform has more, in categories that are here too.
    void AddNintednoSwitchVehicles(const VehicleSettingsSwitch& other);

    bool IsSupportedInGUIVendorID() const override { return true; }
    engine::List<const Vehicles*> GetVendorProductSettings() const;
    engine::List<engine::Ref<IVendorProduct>> GetVendorProducts() override;
    // Writes to the caller's list instead of returning one. Apart from the name it has nothing in
    // common with the look-up by ID.
    void GetSettings(engine::List<engine::Ref<SettingsItem>>& into) override;

private:
// Here the list and class columns are used: the first row becomes
// "engine::List<VehicleSettingsItem> commonCars;". Records are held by value, so their classes
// have to be defined above this point. A new row in the table gives both the enum value and the
// list.
#define APP_VEHICLE_CATEGORY(name, number, list, Item, group) engine::List<Item> list;
    APP_VEHICLE_CATEGORIES(APP_VEHICLE_CATEGORY)
#undef APP_VEHICLE_CATEGORY
    engine::Map<VehicleCategory, Vehicles> vehicleMap;
};

/// The vehicles of another platform.
class VehicleSettingsSwitch final : public VehicleSettings {
    // Adds no fields to the inherited lists. The separate type makes sure that
    // AddNintednoSwitchVehicles isn't given an ordinary catalogue by mistake.
    ENGINE_TYPE(VehicleSettingsSwitch)
};

}
