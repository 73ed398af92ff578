#include "settings/SettingsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "settings/FurnitureSettings.h"
#include "settings/SettingsContainer.h"

ENGINE_DESCRIBE(App::SettingsItem) {
    type.Field("id", &SettingsItem::id);
    type.Field("isDisabled", &SettingsItem::isDisabled);
}
ENGINE_DESCRIBE(App::SettingsContainer) { type.Field("settings", &SettingsContainer::settings); }
ENGINE_DESCRIBE(App::FurnitureSettingsItem) {}
ENGINE_DESCRIBE(App::FurnitureSettings) { DescribeItems(type); }

namespace App {

void SettingsManager::Initialize(GameTitle) {}

void SettingsManager::LogInvalid(const std::string& type, std::string_view path) {
    engine::Log::Error("Settings [{0}] Path [{1}] Is invalid", type, path);
}

}
