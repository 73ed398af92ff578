/*
 * Describes the base settings types to the engine, creates the clothing provider that all users of
 * SettingsManager share, and logs settings paths found invalid.
 */
#include "settings/SettingsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "settings/CharacterClothingSettingsProvider.h"
#include "settings/SettingsContainer.h"

ENGINE_DESCRIBE(App::SettingsItem) {
    type.Field("id", &SettingsItem::id);
    type.Field("isDisabled", &SettingsItem::isDisabled);
}
ENGINE_DESCRIBE(App::SettingsContainer) { type.Field("settings", &SettingsContainer::settings); }

namespace App {

const CharacterClothingSettingsProvider* SettingsManager::s_ClothingProvider = nullptr;

void SettingsManager::Initialize(GameTitle title) {
    // The first call decides: a later one with another title keeps the provider already made.
    if (!s_ClothingProvider) s_ClothingProvider = new App::CharacterClothingSettingsProvider(title);   // for the rest of the run
}

void SettingsManager::LogInvalid(const std::string& type, std::string_view path) {
    engine::Log::Error("Settings [{0}] Path [{1}] Is invalid", type, path);
}

}
