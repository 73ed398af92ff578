/*
 * Registers the general game settings with the engine's type description and answers three lookups
 * on them. The ENGINE_DESCRIBE blocks pair a text name with a member pointer, from small entry
 * types such as icons and effects up to GameSettings, which holds them as fields or lists. The
 * lookups read that data without changing it: two search a list for an entry by type, the third
 * indexes a cost table. A search that finds nothing gives an empty sprite handle and an unusable
 * cost request gives 0, so callers get a value rather than an error.
 */
#include "settings/catalogues/GameSettings.h"
#include "engine/core/Describe.h"
#include "engine/render/Material.h"
#include "engine/scene/Blueprint.h"

// Overrides the icon for one vehicle. These entries sit in the VehicleIdIcons list of a
// VehicleIcon, so an ID is searched for only within the entry of its vehicle type.
ENGINE_DESCRIBE(App::VehicleIconByID) {
    type.Field("VehicleID", &VehicleIconByID::VehicleID);
    type.Field("Icon", &VehicleIconByID::Icon);
}
ENGINE_DESCRIBE(App::VehicleIcon) {
    type.Field("Type", &VehicleIcon::Type);
    // Serves as the fallback for the whole type: GetVehicleIcon returns it when VehicleIdIcons has
    // no entry for the vehicle asked about.
    type.Field("Icon", &VehicleIcon::Icon);
    type.Field("VehicleIdIcons", &VehicleIcon::VehicleIdIcons);
}
ENGINE_DESCRIBE(App::GunIcon) {
    type.Field("Type", &GunIcon::Type);
    type.Field("Icon", &GunIcon::Icon);
}
ENGINE_DESCRIBE(App::Interaction) { type.Field("DefaultIcon", &Interaction::DefaultIcon); }
ENGINE_DESCRIBE(App::EffectSettings) {
    type.Field("HumanFireEffectAddress", &EffectSettings::HumanFireEffectAddress);
    type.Field("HumanFireSmallEffectAddress", &EffectSettings::HumanFireSmallEffectAddress);
    type.Field("HumanAcidEffectAddress", &EffectSettings::HumanAcidEffectAddress);
    type.Field("HumanElectricityEffectAddress", &EffectSettings::HumanElectricityEffectAddress);
    type.Field("HumanLargeBloodEffect", &EffectSettings::HumanLargeBloodEffect);
    type.Field("LevelUpEffectAddress", &EffectSettings::LevelUpEffectAddress);
    type.Field("GlassImpactEffectAddress", &EffectSettings::GlassImpactEffectAddress);
    type.Field("GlassImpactParticlesAddress", &EffectSettings::GlassImpactParticlesAddress);
    type.Field("StreetLampSparksEffectAddress", &EffectSettings::StreetLampSparksEffectAddress);
    type.Field("StreetLampElectricityEffectAddress", &EffectSettings::StreetLampElectricityEffectAddress);
    type.Field("HydrantWaterEffectAddress", &EffectSettings::HydrantWaterEffectAddress);
    type.Field("DumpsterToxicGasParticleAddress", &EffectSettings::DumpsterToxicGasParticleAddress);
    type.Field("DumpsterShinkAddress", &EffectSettings::DumpsterShinkAddress);
    type.Field("DumpsterGarbageBagsEffectAddress", &EffectSettings::DumpsterGarbageBagsEffectAddress);
    type.Field("DumpsterWreckEffectAddress", &EffectSettings::DumpsterWreckEffectAddress);
}
ENGINE_DESCRIBE(App::MaterialSettings) { type.Field("BurnedMaterialAddress", &MaterialSettings::BurnedMaterialAddress); }
ENGINE_DESCRIBE(App::ExperienceSettings) {
    type.Field("ExpPerLevel", &ExperienceSettings::ExpPerLevel);
    type.Field("SkillPointsPerLevel", &ExperienceSettings::SkillPointsPerLevel);
    type.Field("ExpPerKill", &ExperienceSettings::ExpPerKill);
    type.Field("ExpPerOneMoneySpent", &ExperienceSettings::ExpPerOneMoneySpent);
    type.Field("ExpPerOneMoneyEarned", &ExperienceSettings::ExpPerOneMoneyEarned);
}
ENGINE_DESCRIBE(App::DayNightSettings) {
    type.Field("DayCycleDurationInMinutes", &DayNightSettings::DayCycleDurationInMinutes);
    type.Field("StartRotationAngle", &DayNightSettings::StartRotationAngle);
    type.Field("DisableRotationAngle", &DayNightSettings::DisableRotationAngle);
}
ENGINE_DESCRIBE(App::MapIconSettingsItems) {
    type.Field("FireMapIconDataform", &MapIconSettingsItems::FireMapIconDataform);
    type.Field("PoliceMapIconDataform", &MapIconSettingsItems::PoliceMapIconDataform);
    type.Field("BusMapIconDataform", &MapIconSettingsItems::BusMapIconDataform);
    type.Field("AmbulanceMapIconDataform", &MapIconSettingsItems::AmbulanceMapIconDataform);
    type.Field("TaxiMapIconDataform", &MapIconSettingsItems::TaxiMapIconDataform);
    type.Field("FastFoodMapIconDataform", &MapIconSettingsItems::FastFoodMapIconDataform);
    type.Field("GarbageLandFillMapIconDataform", &MapIconSettingsItems::GarbageLandFillMapIconDataform);
    type.Field("GarbageContainerMapIconDataform", &MapIconSettingsItems::GarbageContainerMapIconDataform);
}
// Numbers are written out beside the names, so the two must be kept in step with the SurfaceType
// enum by hand. NotSet takes 0, the value a zero-initialised field would have.
ENGINE_DESCRIBE_ENUM(App::SurfaceType) {
    type.values = {{"NotSet", 0}, {"Concrete", 1}, {"Metal", 2}, {"Body", 3}, {"Foliage", 4}, {"Glass", 5}, {"Water", 6}, {"Dirt", 7}};
}
// Ties one kind of impact to its effect and decal blueprints. GameSettings keeps these as the
// ImpactEffects list.
ENGINE_DESCRIBE(App::ImpactEffectSettings) {
    type.Field("ImpactType", &ImpactEffectSettings::ImpactType);
    type.Field("EffectBlueprintRef", &ImpactEffectSettings::EffectBlueprintRef);
    type.Field("DecalBlueprintRef", &ImpactEffectSettings::DecalBlueprintRef);
    type.Field("PreCacheAmount", &ImpactEffectSettings::PreCacheAmount);
}
// The text names are separate from the members, so renaming a member in C++ leaves the described
// name as it was until the string is changed too.
ENGINE_DESCRIBE(App::GameSettings) {
    type.Field("VehicleIcons", &GameSettings::VehicleIcons);
    type.Field("GunIcons", &GameSettings::GunIcons);
    type.Field("Interactions", &GameSettings::Interactions);
    type.Field("PlayersGuide", &GameSettings::PlayersGuide);
    type.Field("Effects", &GameSettings::Effects);
    type.Field("Materials", &GameSettings::Materials);
    type.Field("PlayerExpSettings", &GameSettings::PlayerExpSettings);
    type.Field("SkillsResetCostTable", &GameSettings::SkillsResetCostTable);
    type.Field("DayNight", &GameSettings::DayNight);
    type.Field("RateAppSettings", &GameSettings::RateAppSettings);
    type.Field("MapIconSettings", &GameSettings::MapIconSettings);
    type.Field("ImpactEffects", &GameSettings::ImpactEffects);
}

namespace App {

// Searches in two steps, first by type and then by ID inside the entry found. A vehicle whose type
// has no entry gets an empty handle, even if its ID is listed under another type.
engine::Held<engine::Sprite> GameSettings::GetVehicleIcon(VehicleType type, std::string_view vehicleID) const {
    const VehicleIcon* icon = VehicleIcons.Find([&](const VehicleIcon& one) { return one.Type == type; });
    if (!icon) return {};
    // An empty ID skips the inner search, so it gets the type's icon and cannot match an entry
    // whose VehicleID was left blank.
    const VehicleIconByID* own = vehicleID.empty() ? nullptr : icon->VehicleIdIcons.Find([&](const VehicleIconByID& one) { return one.VehicleID == vehicleID; });
    // An own entry wins as soon as it exists. If its Icon is empty, the empty handle is returned
    // and the type's icon is not used instead.
    return own ? own->Icon : icon->Icon;
}

// Gun icons have one level only: the type decides, and a type without an entry gives an empty
// handle.
engine::Held<engine::Sprite> GameSettings::GetGunIcon(GunType type) const {
    const GunIcon* icon = GunIcons.Find([&](const GunIcon& one) { return one.Type == type; });
    return icon ? icon->Icon : engine::Held<engine::Sprite>();
}

// Takes the number of resets as an index into the table, with the last entry standing for all
// later resets. With costs 10, 20, 30 the call gives 10 for 0 resets, 30 for 2, and still 30 for
// 5, since min(5, 2) is 2.
int GameSettings::GetSkillsResetCost(int resets) const {
    // The empty test has to come first: with no entries, Count() - 1 below would be -1 and index
    // outside the table.
    if (resets < 0 || SkillsResetCostTable.IsEmpty()) return 0;
    return SkillsResetCostTable[std::min(resets, SkillsResetCostTable.Count() - 1)];
}

}
