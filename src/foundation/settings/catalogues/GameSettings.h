/*
 * Gathers the settings that several parts of the game share into one asset: icons, effects,
 * experience, day and night, map markers and the marks of shots. Most of it is plain data in small
 * records that are read directly from public fields. Three methods on the asset spare callers the
 * search through the icon lists and the reading of the reset prices, including what happens when
 * an entry is not there.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/MapIconDataform.h"
#include "foundation/records/VehicleType.h"
#include "foundation/settings/catalogues/PlayersGuide.h"
#include "foundation/settings/catalogues/RateAppSettings.h"

namespace engine {

// The names are enough for the links below; the .cpp includes the full types.
class Blueprint;
class Material;

}

namespace App {

// With its underlying type fixed here, GunIcon can store a value without the enumerators.
enum class GunType : int32_t;

/// For one vehicle of its kind.
struct VehicleIconByID {
    ENGINE_RECORD(VehicleIconByID)
    std::string VehicleID;
    // Used in place of the kind's icon as soon as this entry matches, even if it is left empty.
    engine::Held<engine::Sprite> Icon;
};

// One entry for each kind of vehicle. The lookup stops at the first that matches, so a second
// entry of the same Type would not be reached, nor would its VehicleIdIcons.
struct VehicleIcon {
    ENGINE_RECORD(VehicleIcon)
    VehicleType Type{};
    engine::Held<engine::Sprite> Icon;
    // Exceptions only: a vehicle that is not listed here gets the Icon above.
    engine::List<VehicleIconByID> VehicleIdIcons;
};

// Type should be unique in the list here too, as the first match is taken.
struct GunIcon {
    ENGINE_RECORD(GunIcon)
    GunType Type{};
    engine::Held<engine::Sprite> Icon;
};

struct Interaction {
    ENGINE_RECORD(Interaction)
    engine::Held<engine::Sprite> DefaultIcon;
};

/// Effects that many things share.
struct EffectSettings {
    ENGINE_RECORD(EffectSettings)
    engine::AssetLink<engine::Blueprint> HumanFireEffectAddress;
    engine::AssetLink<engine::Blueprint> HumanFireSmallEffectAddress;
    engine::AssetLink<engine::Blueprint> HumanAcidEffectAddress;
    engine::AssetLink<engine::Blueprint> HumanElectricityEffectAddress;
    engine::AssetLink<engine::Blueprint> HumanLargeBloodEffect;
    engine::AssetLink<engine::Blueprint> LevelUpEffectAddress;
    engine::AssetLink<engine::Blueprint> GlassImpactEffectAddress;
    engine::AssetLink<engine::Blueprint> GlassImpactParticlesAddress;
    engine::AssetLink<engine::Blueprint> StreetLampSparksEffectAddress;
    engine::AssetLink<engine::Blueprint> StreetLampElectricityEffectAddress;
    engine::AssetLink<engine::Blueprint> HydrantWaterEffectAddress;
    engine::AssetLink<engine::Blueprint> DumpsterToxicGasParticleAddress;
    engine::AssetLink<engine::Blueprint> DumpsterShinkAddress;
    engine::AssetLink<engine::Blueprint> DumpsterGarbageBagsEffectAddress;
    engine::AssetLink<engine::Blueprint> DumpsterWreckEffectAddress;
};

struct MaterialSettings {
    ENGINE_RECORD(MaterialSettings)
    engine::AssetLink<engine::Material> BurnedMaterialAddress; ///< of burned vehicles
};

struct ExperienceSettings {
    ENGINE_RECORD(ExperienceSettings)
    int ExpPerLevel = 1000;
    int SkillPointsPerLevel = 1;
    // The three rates are floats, so content can set fractions of a point; the values for a level
    // are whole numbers.
    float ExpPerKill = 50;
    float ExpPerOneMoneySpent = 1;
    float ExpPerOneMoneyEarned = 1;
};

struct DayNightSettings {
    ENGINE_RECORD(DayNightSettings)
    int DayCycleDurationInMinutes = 15;
    // Starts out equal to the angle below, but the two are separate settings and can be changed
    // one at a time.
    float StartRotationAngle = 90;   ///< degrees of the sun
    float DisableRotationAngle = 90; ///< while the player has switched day and night off
};

/// Where the services of the city are, on the map.
struct MapIconSettingsItems {
    ENGINE_RECORD(MapIconSettingsItems)
    engine::Held<Zt::Map::MapIconDataform> FireMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> PoliceMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> BusMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> AmbulanceMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> TaxiMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> FastFoodMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> GarbageLandFillMapIconDataform;
    engine::Held<Zt::Map::MapIconDataform> GarbageContainerMapIconDataform;
};

// The .cpp repeats these names and numbers for the description system, so extend both together.
// NotSet is 0 and thus what a new ImpactEffectSettings begins with.
enum class SurfaceType : int32_t {
    NotSet = 0,
    Concrete = 1,
    Metal = 2,
    Body = 3,
    Foliage = 4,
    Glass = 5,
    Water = 6,
    Dirt = 7
};

/// What a shot leaves on a surface.
struct ImpactEffectSettings {
    ENGINE_RECORD(ImpactEffectSettings)
    SurfaceType ImpactType{};
    engine::AssetLink<engine::Blueprint> EffectBlueprintRef;
    engine::AssetLink<engine::Blueprint> DecalBlueprintRef;
    int PreCacheAmount = 0; ///< made in advance
};

/// What belongs to no single feature.
class GameSettings final : public engine::Asset {
    ENGINE_TYPE(GameSettings)
public:
    engine::List<VehicleIcon> VehicleIcons;
    engine::List<GunIcon> GunIcons;
    Interaction Interactions;
    // `App::` keeps the type apart from the field, which has the same name; the same goes for
    // RateAppSettings below.
    App::PlayersGuide PlayersGuide;
    EffectSettings Effects;
    MaterialSettings Materials;
    ExperienceSettings PlayerExpSettings;
    // The index is the number of earlier resets, so the first price is that of the first reset. An
    // empty table means no cost.
    engine::List<int> SkillsResetCostTable; ///< the last price repeats
    DayNightSettings DayNight;
    App::RateAppSettings RateAppSettings;
    MapIconSettingsItems MapIconSettings;
    engine::List<ImpactEffectSettings> ImpactEffects;

    /// The vehicle's own icon, else that of its kind, else nothing.
    engine::Held<engine::Sprite> GetVehicleIcon(VehicleType type, std::string_view vehicleID) const;
    // Gives an empty handle for a kind of gun that is not in `GunIcons`, so test the result before
    // drawing it.
    engine::Held<engine::Sprite> GetGunIcon(GunType type) const;
    /// After so many earlier resets.
    int GetSkillsResetCost(int resets) const;
};

}
