/*
 * Loads the global settings asset and picks the list of lighting settings for the platform it was
 * built for and the engine's current quality level. The choice is cached per level, so `Settings`
 * can be called often and does its search only after the level has changed.
 */
#include "world/rendering/voxel/VoxelRenderingSettings.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/render/Quality.h"

ENGINE_DESCRIBE_ENUM(Zt::VoxelRendering::ShaderQuality) { type.values = {{"Low", 0}, {"High", 2}}; }
ENGINE_DESCRIBE_ENUM(Zt::VoxelRendering::RuntimePlatform) {
    type.values = {{"Linux", 0}, {"Windows", 1}, {"MacOS", 2}, {"Android", 3}, {"IOS", 4}};
}
ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelVolumeSettings) {
    ENGINE_FIELD(shaderQuality);
    ENGINE_FIELD(features);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelVolumeSettingsDeviceOverload) {
    ENGINE_FIELD(platform);
    ENGINE_FIELD(quality);
    ENGINE_FIELD(graphicsSettings);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelRenderingSystemGlobalSettings) {
    ENGINE_FIELD(graphicsSettings);
    ENGINE_FIELD(overloads);
    ENGINE_FIELD(path);
}

namespace Zt::VoxelRendering {

using GlobalSettings = VoxelRenderingSystemGlobalSettings;

#if defined(__ANDROID__)
constexpr RuntimePlatform RunningPlatform = RuntimePlatform::Android;
#elif defined(_WIN32)
constexpr RuntimePlatform RunningPlatform = RuntimePlatform::Windows;
#elif defined(__APPLE__)
constexpr RuntimePlatform RunningPlatform = RuntimePlatform::MacOS;
#else
constexpr RuntimePlatform RunningPlatform = RuntimePlatform::Linux;
#endif

engine::Held<GlobalSettings> GlobalSettings::Load(std::string_view path) {
    if (!engine::Assets::Exists(path)) return {};
    const auto settings = engine::Assets::Load<GlobalSettings>(path);
    if (settings) {
        // Drops any earlier choice, so the next `Settings` call resolves the list again.
        settings->m_activeQuality = -1;
        settings->m_activeSettings.Clear();
    }
    return settings;
}

engine::Held<GlobalSettings> GlobalSettings::GetGlobalSettings() {
    return Load("Settings/VoxelRenderingSystemGlobalSettings");
}

engine::Held<GlobalSettings> GlobalSettings::GetGlobalSettingsFromPath(std::string_view path) {
    // The fallback may be missing too, so the result can still be null.
    if (const auto settings = Load(path)) return settings;
    engine::Log::Info(
        "[VoxelRenderingSystemGlobalSettings] Settings not found at path '{0}'. Falling back to GlobalSettings.", path);
    return GetGlobalSettings();
}

const VoxelSettingsList& GlobalSettings::Settings() {
    const int level = engine::Quality::Current().level;
    // Stores the new level and compares the old one: going from -1 to 2 searches, and the next
    // call at 2 returns the cached list. Edits to the lists at an unchanged level therefore go
    // unnoticed.
    if (std::exchange(m_activeQuality, level) == level) return m_activeSettings;
    m_activeSettings = graphicsSettings;
    // An overload replaces the whole default list, even with an empty one. The loop doesn't stop
    // at a match, which lets a later overload win.
    for (const VoxelVolumeSettingsDeviceOverload& overload : overloads)
        if (overload.platform == RunningPlatform && overload.quality == level)
            m_activeSettings = overload.graphicsSettings;
    return m_activeSettings;
}

}
