#pragma once
#include "engine/core/List.h"
#include "world/rendering/voxel/VoxelRenderingFeature.h"

namespace Zt::VoxelRendering {

enum class ShaderQuality : int32_t { Low = 0, High = 2 };
enum class RuntimePlatform : int32_t { Linux, Windows, MacOS, Android, IOS };

/// The lighting of one graphic quality.
class VoxelVolumeSettings final : public engine::Asset {
    ENGINE_TYPE(VoxelVolumeSettings)
public:
    ShaderQuality shaderQuality = ShaderQuality::High;
    engine::List<engine::Held<VoxelRenderingFeature>> features; ///< in call order
};

using VoxelSettingsList = engine::List<engine::Held<VoxelVolumeSettings>>;

/// Replaces the default list on one platform at one engine quality level.
struct VoxelVolumeSettingsDeviceOverload {
    ENGINE_RECORD(VoxelVolumeSettingsDeviceOverload)
    RuntimePlatform platform = RuntimePlatform::Linux;
    int quality = 0;
    VoxelSettingsList graphicsSettings;
};

class VoxelRenderingSystemGlobalSettings final : public engine::Asset {
    ENGINE_TYPE(VoxelRenderingSystemGlobalSettings)
public:
    /// Null when the resource is missing.
    static engine::Held<VoxelRenderingSystemGlobalSettings> GetGlobalSettings();
    /// Falls back to the default resource.
    static engine::Held<VoxelRenderingSystemGlobalSettings> GetGlobalSettingsFromPath(std::string_view path);

    /// The list for this platform and the engine's quality level; of several matching overloads the last wins.
    const VoxelSettingsList& Settings();

    VoxelSettingsList graphicsSettings; ///< by the game's graphic quality
    engine::List<VoxelVolumeSettingsDeviceOverload> overloads;
    std::string path;

private:
    static engine::Held<VoxelRenderingSystemGlobalSettings> Load(std::string_view path);

    int m_activeQuality = -1; ///< -1: not resolved
    VoxelSettingsList m_activeSettings;
};

}
