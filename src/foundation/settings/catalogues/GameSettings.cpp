/*
 * Registers the general game settings with the engine's description system and answers three
 * lookups on them: the icon of a vehicle, the icon of a gun and the price of resetting skills. The
 * icon lookups search their lists from the front and give an empty handle if nothing fits. The
 * price is read by position, with the index held inside the table.
 */
#include "foundation/settings/catalogues/GameSettings.h"
#include "engine/core/Describe.h"
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::VehicleIconByID) {
    ENGINE_FIELD(VehicleID);
    ENGINE_FIELD(Icon);
}
ENGINE_DESCRIBE(App::VehicleIcon) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Icon);
    ENGINE_FIELD(VehicleIdIcons);
}
ENGINE_DESCRIBE(App::GunIcon) {
    ENGINE_FIELD(Type);
    ENGINE_FIELD(Icon);
}
ENGINE_DESCRIBE(App::Interaction) { ENGINE_FIELD(DefaultIcon); }
ENGINE_DESCRIBE(App::EffectSettings) {
    ENGINE_FIELD(HumanFireEffectAddress);
    ENGINE_FIELD(HumanFireSmallEffectAddress);
    ENGINE_FIELD(HumanAcidEffectAddress);
    ENGINE_FIELD(HumanElectricityEffectAddress);
    ENGINE_FIELD(HumanLargeBloodEffect);
    ENGINE_FIELD(LevelUpEffectAddress);
    ENGINE_FIELD(GlassImpactEffectAddress);
    ENGINE_FIELD(GlassImpactParticlesAddress);
    ENGINE_FIELD(StreetLampSparksEffectAddress);
    ENGINE_FIELD(StreetLampElectricityEffectAddress);
    ENGINE_FIELD(HydrantWaterEffectAddress);
    ENGINE_FIELD(DumpsterToxicGasParticleAddress);
    ENGINE_FIELD(DumpsterShinkAddress);
    ENGINE_FIELD(DumpsterGarbageBagsEffectAddress);
    ENGINE_FIELD(DumpsterWreckEffectAddress);
}
ENGINE_DESCRIBE(App::MaterialSettings) { ENGINE_FIELD(BurnedMaterialAddress); }
ENGINE_DESCRIBE(App::ExperienceSettings) {
    ENGINE_FIELD(ExpPerLevel);
    ENGINE_FIELD(SkillPointsPerLevel);
    ENGINE_FIELD(ExpPerKill);
    ENGINE_FIELD(ExpPerOneMoneySpent);
    ENGINE_FIELD(ExpPerOneMoneyEarned);
}
ENGINE_DESCRIBE(App::DayNightSettings) {
    ENGINE_FIELD(DayCycleDurationInMinutes);
    ENGINE_FIELD(StartRotationAngle);
    ENGINE_FIELD(DisableRotationAngle);
}
ENGINE_DESCRIBE(App::MapIconSettingsItems) {
    ENGINE_FIELD(FireMapIconDataform);
    ENGINE_FIELD(PoliceMapIconDataform);
    ENGINE_FIELD(BusMapIconDataform);
    ENGINE_FIELD(AmbulanceMapIconDataform);
    ENGINE_FIELD(TaxiMapIconDataform);
    ENGINE_FIELD(FastFoodMapIconDataform);
    ENGINE_FIELD(GarbageLandFillMapIconDataform);
    ENGINE_FIELD(GarbageContainerMapIconDataform);
}
// Repeats the names and numbers of the enum in the header; a surface added there needs its entry
// here.
ENGINE_DESCRIBE_ENUM(App::SurfaceType) {
    type.values = {{"NotSet", 0},  {"Concrete", 1}, {"Metal", 2}, {"Body", 3},
                   {"Foliage", 4}, {"Glass", 5},    {"Water", 6}, {"Dirt", 7}};
}
ENGINE_DESCRIBE(App::ImpactEffectSettings) {
    ENGINE_FIELD(ImpactType);
    ENGINE_FIELD(EffectBlueprintRef);
    ENGINE_FIELD(DecalBlueprintRef);
    ENGINE_FIELD(PreCacheAmount);
}
ENGINE_DESCRIBE(App::GameSettings) {
    ENGINE_FIELD(VehicleIcons);
    ENGINE_FIELD(GunIcons);
    ENGINE_FIELD(Interactions);
    ENGINE_FIELD(PlayersGuide);
    ENGINE_FIELD(Effects);
    ENGINE_FIELD(Materials);
    ENGINE_FIELD(PlayerExpSettings);
    ENGINE_FIELD(SkillsResetCostTable);
    ENGINE_FIELD(DayNight);
    ENGINE_FIELD(RateAppSettings);
    ENGINE_FIELD(MapIconSettings);
    ENGINE_FIELD(ImpactEffects);
}

namespace App {

engine::Held<engine::Sprite> GameSettings::GetVehicleIcon(VehicleType type, std::string_view vehicleID) const {
    const VehicleIcon* icon = VehicleIcons.Find([&](const VehicleIcon& one) { return one.Type == type; });
    // The kind has to be listed first: an own icon is stored inside the entry of its kind and
    // cannot be found without it.
    if (!icon) return {};
    // An empty ID means that no particular vehicle is asked for. The search is skipped then, so an
    // entry whose VehicleID was left empty cannot match by accident.
    const VehicleIconByID* own =
        vehicleID.empty()
            ? nullptr
            : icon->VehicleIdIcons.Find([&](const VehicleIconByID& one) { return one.VehicleID == vehicleID; });
    // Finding the entry decides, not its content: an own entry without a picture gives an empty
    // handle and does not fall back to the icon of the kind.
    return own ? own->Icon : icon->Icon;
}

// Guns have one icon for each kind, so there is no second step as with vehicles.
engine::Held<engine::Sprite> GameSettings::GetGunIcon(GunType type) const {
    const GunIcon* icon = GunIcons.Find([&](const GunIcon& one) { return one.Type == type; });
    return icon ? icon->Icon : engine::Held<engine::Sprite>();
}

int GameSettings::GetSkillsResetCost(int resets) const {
    // An empty table makes resets free. This must stay ahead of the next line, where Count() - 1
    // would otherwise be -1.
    if (resets < 0 || SkillsResetCostTable.IsEmpty()) return 0;
    // With prices 100, 200 and 500, no earlier reset costs 100, two cost 500, and seven are held
    // at index 2 and cost 500 as well.
    return SkillsResetCostTable[std::min(resets, SkillsResetCostTable.Count() - 1)];
}

}
