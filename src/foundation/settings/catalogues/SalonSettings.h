/*
 * Defines what a level of the hair salon demands, how far the player has come in it, and the
 * values of hair styles. LevelSettings is authored data, except for IsLastLevel and the figures
 * replaced for endless play. LevelProgress collects experience and money, and its Check compares
 * them with a LevelSettings.
 */
#pragma once
#include "foundation/records/HairDefinition.h"

namespace App {

struct CustomerSpawnSettings {
    ENGINE_RECORD(CustomerSpawnSettings)
    APP_SETTING(float, spawnAfterStartLevel, SpawnDelay) ///< seconds
};

/// A level of the hair salon.
struct LevelSettings {
    ENGINE_RECORD(LevelSettings)
    APP_SETTING(int, levelID, LevelID, 1)
    APP_SETTING(int, requiredCosts, RequiredCosts)                                            ///< money to earn
    APP_SETTING(int, numberOfCustomersSuddenlyInSaloon, NumberOfCustomersSuddenlyInSaloon, 1) ///< at once
    APP_SETTING(int, requiredExperience, RequiredExperience, 5)
    APP_SETTING(engine::List<CustomerSpawnSettings>, customersSpawnSettings,
                CustomersSpawnSettings) ///< one for each customer
    APP_SETTING(App::CustomerRequirementSettings, customerRequirementSettings, CustomerRequirementSettings)
    bool IsLastLevel = false; ///< set by the salon

    // SetEndlessLevel does not touch this flag, so a copied level keeps the one it came with.
    void SetLastLevel(bool isLast) { IsLastLevel = isLast; }
    /// Turns a copy of the last level into one that follows it.
    void SetEndlessLevel(int id, int costs, int experience, int customersAtOnce) {
        // Only these four figures change; the customers' delays and requirements stay as copied.
        levelID = id, requiredCosts = costs, requiredExperience = experience,
        numberOfCustomersSuddenlyInSaloon = customersAtOnce;
    }
};

struct LevelProgress {
    int Experience = 0, CostsEarned = 0;

    // Adds without a limit; the surplus stays until Check is called.
    void AddLevelExp(int amount) { Experience += amount; }
    void AddCostsEarnerd(int amount) { CostsEarned += amount; }
    /// No more than the level asks for.
    void Check(const LevelSettings& level) {
        // Caps from above only: 7 points against a required 5 become 5, and 3 stay 3. The surplus
        // is lost, not carried over.
        Experience = std::min(Experience, level.RequiredExperience());
        CostsEarned = std::min(CostsEarned, level.RequiredCosts());
    }
};

struct HairTypeValueItem {
    ENGINE_RECORD(HairTypeValueItem)
    APP_SETTING(engine::List<HairDefinition>, hairDefinitions, HairDefinitions)
    APP_SETTING(float, value, Value)
};
// Pairs the wanted hair with values for results that missed it, each value shared by a list of
// definitions.
struct HairResultDefinitionSettings {
    ENGINE_RECORD(HairResultDefinitionSettings)
    APP_SETTING(HairDefinition, targetHairType, TargetHairType)
    APP_SETTING(engine::List<HairTypeValueItem>, failedResultValues, FailedResultValues)
};
struct HairSettingItem {
    ENGINE_RECORD(HairSettingItem)
    APP_SETTING(int, id, Id)
    APP_SETTING(int, level, Level)
    APP_SETTING(float, price, Price)
};

}
