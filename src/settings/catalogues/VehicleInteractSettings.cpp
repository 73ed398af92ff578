/*
 * Describes vehicle interaction settings as a list of level records, together with a type that
 * pairs a vehicle category with subcategories.
 */
#include "settings/catalogues/VehicleInteractSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VehicleTypeInteractSettings) {
    type.Field("m_VehicleCategory", &VehicleTypeInteractSettings::m_VehicleCategory);
    type.Field("m_VehicleSubCategories", &VehicleTypeInteractSettings::m_VehicleSubCategories);
}
// m_Vehicles, m_IsAllowedAll and m_ExcludeVehicles are independent fields; registering them sets
// no precedence between them.
ENGINE_DESCRIBE(App::VehicleInteractLevelSettings) {
    type.Field("m_Level", &VehicleInteractLevelSettings::m_Level);
    type.Field("m_EnemyTypes", &VehicleInteractLevelSettings::m_EnemyTypes);
    type.Field("m_Vehicles", &VehicleInteractLevelSettings::m_Vehicles);
    type.Field("m_IsAllowedAll", &VehicleInteractLevelSettings::m_IsAllowedAll);
    type.Field("m_ExcludeVehicles", &VehicleInteractLevelSettings::m_ExcludeVehicles);
}
ENGINE_DESCRIBE(App::VehicleInteractSettings) { type.Field("m_LevelSettings", &VehicleInteractSettings::m_LevelSettings); }
