/*
 * Describes the salon data: level records with their requirements and customer settings, hair
 * values and results, and priced hair items. It holds no logic, so costs, experience and level
 * numbers are registered without a check of range or order.
 */
#include "settings/catalogues/SalonSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CustomerSpawnSettings) { type.Field("spawnAfterStartLevel", &CustomerSpawnSettings::spawnAfterStartLevel); }
// A new level requirement needs both a member in the class and a line here; a member without a
// line compiles but stays out of the description.
ENGINE_DESCRIBE(App::LevelSettings) {
    type.Field("levelID", &LevelSettings::levelID);
    type.Field("requiredCosts", &LevelSettings::requiredCosts);
    type.Field("numberOfCustomersSuddenlyInSaloon", &LevelSettings::numberOfCustomersSuddenlyInSaloon);
    type.Field("requiredExperience", &LevelSettings::requiredExperience);
    type.Field("customersSpawnSettings", &LevelSettings::customersSpawnSettings);
    type.Field("customerRequirementSettings", &LevelSettings::customerRequirementSettings);
}
ENGINE_DESCRIBE(App::HairTypeValueItem) {
    type.Field("hairDefinitions", &HairTypeValueItem::hairDefinitions);
    type.Field("value", &HairTypeValueItem::value);
}
ENGINE_DESCRIBE(App::HairResultDefinitionSettings) {
    type.Field("targetHairType", &HairResultDefinitionSettings::targetHairType);
    type.Field("failedResultValues", &HairResultDefinitionSettings::failedResultValues);
}
ENGINE_DESCRIBE(App::HairSettingItem) {
    type.Field("id", &HairSettingItem::id);
    type.Field("level", &HairSettingItem::level);
    type.Field("price", &HairSettingItem::price);
}
