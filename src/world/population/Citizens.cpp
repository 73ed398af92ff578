/*
 * Describes to the engine's type system the roll tables for citizens and traffic and the settings
 * for special areas, so that their fields are known by name.
 */
#include "world/population/Citizens.h"
#include "engine/core/Describe.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

ENGINE_DESCRIBE_ENUM(App::CitizenType) {
    // These numbers must match the order of the enumerators in the header.
    type.values = {{"Walker", 0}, {"Activity", 1}, {"StreetVehicle", 2}, {"Chat", 3}};
}
ENGINE_DESCRIBE(App::CitizenRollData) {
    ENGINE_FIELD(m_CitizenType);
    ENGINE_FIELD(m_Probability);
}
ENGINE_DESCRIBE(App::CitizensRollTable) { ENGINE_FIELD(Records); }
ENGINE_DESCRIBE(App::TrafficRollData) {
    ENGINE_FIELD(m_Category);
    ENGINE_FIELD(m_Probability);
}
ENGINE_DESCRIBE(App::TrafficRollTable) { ENGINE_FIELD(Records); }
ENGINE_DESCRIBE(App::SpecificAISpawnSettings) {
    ENGINE_FIELD(EnemyType);
    ENGINE_FIELD(NavmeshLayer);
    ENGINE_FIELD(DaySpawn);
    ENGINE_FIELD(NightSpawn);
    ENGINE_FIELD(PossibleTypes);
}
