/*
 * Registers the fields of the salon's levels, customers and hair tables with the engine.
 * IsLastLevel is left out because it is set at run time, and LevelProgress is not described at
 * all, being the player's state and no setting.
 */
#include "foundation/settings/catalogues/SalonSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::CustomerSpawnSettings) { ENGINE_FIELD(spawnAfterStartLevel); }
ENGINE_DESCRIBE(App::LevelSettings) {
    ENGINE_FIELD(levelID);
    ENGINE_FIELD(requiredCosts);
    ENGINE_FIELD(numberOfCustomersSuddenlyInSaloon);
    ENGINE_FIELD(requiredExperience);
    ENGINE_FIELD(customersSpawnSettings);
    ENGINE_FIELD(customerRequirementSettings);
}
ENGINE_DESCRIBE(App::HairTypeValueItem) {
    ENGINE_FIELD(hairDefinitions);
    ENGINE_FIELD(value);
}
ENGINE_DESCRIBE(App::HairResultDefinitionSettings) {
    ENGINE_FIELD(targetHairType);
    ENGINE_FIELD(failedResultValues);
}
ENGINE_DESCRIBE(App::HairSettingItem) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(level);
    ENGINE_FIELD(price);
}
