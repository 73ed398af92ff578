#include "settings/SettingsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "settings/Catalogues.h"
#include "settings/FurnitureSettings.h"
#include "settings/QualitySchemeManager.h"
#include "settings/SceneSettings.h"
#include "settings/VehicleSettings.h"

ENGINE_DESCRIBE(App::SettingsItem) {
    type.Field("id", &SettingsItem::id);
    type.Field("isDisabled", &SettingsItem::isDisabled);
}
ENGINE_DESCRIBE(App::QualitySchemeManager) {}
ENGINE_DESCRIBE(App::SceneSettingItem) {
    type.Field("sceneReference", &SceneSettingItem::sceneReference);
    type.Field("sceneName", &SceneSettingItem::sceneName);
    type.Field("sceneType", &SceneSettingItem::sceneType);
}
ENGINE_DESCRIBE(App::SceneSettings) { DescribeItems(type); }
ENGINE_DESCRIBE(App::FurnitureSettingsItem) {}
ENGINE_DESCRIBE(App::FurnitureSettings) { DescribeItems(type); }

ENGINE_DESCRIBE_ENUM(App::SceneType) {
    type.values = {{"None", -1}, {"Game", 0}, {"Menu", 1}, {"HairDressingMiniGame", 2}, {"RouletteMiniGame", 3}, {"CasinoMiniGame", 4},
        {"BlackJackMiniGame", 5}, {"LootScene", 6}, {"MenuAndroid", 7}, {"MenuHuawei", 8}, {"DancingMiniGame", 9},
        {"LockpickingMiniGame", 10}, {"HorsesRaceMiniGame", 11}, {"SuitsSlotMiniGame", 12}, {"AirTracksMinigame", 14},
        {"PrisonFightClub", 15}, {"WingsuitMinigame", 16}, {"AerialMinigames", 17}, {"BoringGame", 18}, {"ReloadingScene", 50},
        {"Unspecified", 999}};
}

namespace App {
namespace {

/// Loads on first use; a failed load tries again, and says so again, at the next.
template <class T>
engine::Ref<T> GetSettings(engine::Held<T>& slot, const char* path) {
    if (!slot) slot = engine::Assets::Load<T>(path);
    if (!slot) engine::Log::Error("Settings [{0}] Path [{1}] Is invalid", T::StaticType().Name(), path);
    return slot;
}

}

engine::Ref<SceneSettings> SettingsManager::SceneSettings() {
    static auto& slot = *new engine::Held<App::SceneSettings>;   // kept for the run
    return GetSettings(slot, "Assets/Settings/SceneSettings.asset");
}

engine::Ref<LootBoxSettingsAsset> SettingsManager::LootBoxSettings() {
    static auto& slot = *new engine::Held<LootBoxSettingsAsset>;
    return GetSettings(slot, "Assets/Settings/LootBoxSettings.asset");
}

engine::Ref<SoundSettings> SettingsManager::SoundSettings() {
    static auto& slot = *new engine::Held<App::SoundSettings>;
    return GetSettings(slot, "Assets/Settings/SoundSettings.asset");
}

engine::Ref<VehicleSettings> SettingsManager::VehicleSettings() {
    static auto& slot = *new engine::Held<App::VehicleSettings>;
    const bool isNew = !slot;
    const auto settings = GetSettings(slot, "Assets/Settings/VehicleSettings.asset");
    if (isNew && settings) settings->Initialize(false);
    return settings;
}

engine::Ref<FurnitureSettings> SettingsManager::FurnitureSettings() {
    static auto& slot = *new engine::Held<App::FurnitureSettings>;
    return GetSettings(slot, "Assets/Settings/FurnitureSettings.asset");
}

void SettingsManager::Initialize(GameTitle) {}

engine::Ref<SceneSettingItem> SceneSettings::Get(SceneType sceneType) {
    return items.Find([&](const SceneSettingItem& item) { return item.SceneType() == sceneType; });
}

}
