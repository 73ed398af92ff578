/*
 * Describes the roll tables for citizens and for traffic, and the settings for spawning specific
 * AI, by tying text names to members. Both tables expose a Records member, and each kind of roll
 * entry pairs what may be rolled with its probability.
 */
#include "population/Citizens.h"
#include "engine/core/Describe.h"
#include "settings/catalogues/VehicleSettings.h"

// The numbers are paired with the names by hand, so a change to the values of CitizenType has to
// be made here as well.
ENGINE_DESCRIBE_ENUM(App::CitizenType) { type.values = {{"Walker", 0}, {"Activity", 1}, {"StreetVehicle", 2}, {"Chat", 3}}; }
ENGINE_DESCRIBE(App::CitizenRollData) {
    type.Field("m_CitizenType", &CitizenRollData::m_CitizenType);
    type.Field("m_Probability", &CitizenRollData::m_Probability);
}
ENGINE_DESCRIBE(App::CitizensRollTable) { type.Field("Records", &CitizensRollTable::Records); }
ENGINE_DESCRIBE(App::TrafficRollData) {
    type.Field("m_Category", &TrafficRollData::m_Category);
    type.Field("m_Probability", &TrafficRollData::m_Probability);
}
ENGINE_DESCRIBE(App::TrafficRollTable) { type.Field("Records", &TrafficRollTable::Records); }
ENGINE_DESCRIBE(App::SpecificAISpawnSettings) {
    type.Field("EnemyType", &SpecificAISpawnSettings::EnemyType);
    type.Field("NavmeshLayer", &SpecificAISpawnSettings::NavmeshLayer);
    type.Field("DaySpawn", &SpecificAISpawnSettings::DaySpawn);
    type.Field("NightSpawn", &SpecificAISpawnSettings::NightSpawn);
    type.Field("PossibleTypes", &SpecificAISpawnSettings::PossibleTypes);
}
