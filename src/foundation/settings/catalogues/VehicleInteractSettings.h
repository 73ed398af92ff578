#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"
#include "foundation/settings/Setting.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {

struct VehicleTypeInteractSettings {
    ENGINE_RECORD(VehicleTypeInteractSettings)
    APP_SETTING(App::VehicleCategory, m_VehicleCategory, VehicleCategory)
    APP_SETTING(engine::List<VehicleSubCategory>, m_VehicleSubCategories, VehicleSubCategories) ///< all when empty
};

struct VehicleInteractLevelSettings {
    ENGINE_RECORD(VehicleInteractLevelSettings)
    APP_SETTING(int, m_Level, Level) ///< of the skill, and up
    APP_SETTING(engine::List<EnemyType>, m_EnemyTypes, EnemyTypes)
    APP_SETTING(engine::List<VehicleTypeInteractSettings>, m_Vehicles, Vehicles)
    APP_SETTING(bool, m_IsAllowedAll, IsAllowedAll) ///< people of every kind; at the top level every vehicle too
    APP_SETTING(engine::List<VehicleTypeInteractSettings>, m_ExcludeVehicles,
                ExcludeVehicles) ///< from all, at the top level
};

/// Whom and what an ability works on.
struct VehicleInteractSettings {
    ENGINE_RECORD(VehicleInteractSettings)
    APP_SETTING(engine::List<VehicleInteractLevelSettings>, m_LevelSettings, LevelSettings) ///< by level
};

}
