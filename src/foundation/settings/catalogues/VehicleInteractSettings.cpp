/*
 * Registers the nested rules of an ability: a list of levels, each with enemy types and with
 * vehicles to allow or exclude by category and subcategory.
 */
#include "foundation/settings/catalogues/VehicleInteractSettings.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::VehicleTypeInteractSettings) {
    ENGINE_FIELD(m_VehicleCategory);
    ENGINE_FIELD(m_VehicleSubCategories);
}
ENGINE_DESCRIBE(App::VehicleInteractLevelSettings) {
    ENGINE_FIELD(m_Level);
    ENGINE_FIELD(m_EnemyTypes);
    ENGINE_FIELD(m_Vehicles);
    ENGINE_FIELD(m_IsAllowedAll);
    ENGINE_FIELD(m_ExcludeVehicles);
}
ENGINE_DESCRIBE(App::VehicleInteractSettings) { ENGINE_FIELD(m_LevelSettings); }
