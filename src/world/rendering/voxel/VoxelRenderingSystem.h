#pragma once
#include "engine/core/Event.h"
#include "engine/loop/Loop.h"
#include "world/rendering/voxel/VoxelRenderingSettings.h"

namespace engine {
class Camera;
}

namespace Zt::VoxelRendering {

/// The rendering path; also used as a bit set while it is evaluated.
enum class VoxelRenderingSupport : int32_t {
    Unsupported = 0,
    Textures = 1,         ///< volumes are 2D texture arrays
    StructuredBuffers = 2 ///< volumes are 3D textures
};

enum class GraphicsApi : uint8_t { Other, Direct3D11, Direct3D12, Vulkan, Switch, OpenGLES3, Metal, OpenGLCore };

/// The support bits that an API allows at best.
int GraphicsVoxelRenderingSupport(GraphicsApi api);

/// What the support evaluation asks of a device.
struct DeviceCapabilities {
    GraphicsApi api = GraphicsApi::Other;
    bool hasCompute = false;
    bool has3DTextures = false; ///< both sampled and rendered to
    bool writesRGBA8 = false;   ///< as a render target and by random access
    bool writesR8 = false;      ///< the same

    static DeviceCapabilities OfDevice();
};

/// Selects the voxel settings and drives their features through three phases of every drawn frame. While nothing is
/// drawn the phases idle and the features' initialisation waits, so headless runs neither open a device nor pay.
class VoxelRenderingSystem {
public:
    static void RegisterSystem();
    static void Init();
    static void DisposeSystems();

    static void EvaluateSupport();
    static void EvaluateSupport(const DeviceCapabilities& device);
    static VoxelRenderingSupport Support();
    /// Takes effect when the features are next initialised.
    static void SetSupport(VoxelRenderingSupport support);
    static bool Uses3DTextures() { return Support() == VoxelRenderingSupport::StructuredBuffers; }

    static void InitializeDefaultGlobalSettings();
    static void SetGlobalSettingsFromPath(std::string_view path);
    /// An index outside the active list changes nothing.
    static void SetSettingsQuality(int quality);
    static const engine::Held<VoxelVolumeSettings>& Settings();
    static void SetShaderQuality(ShaderQuality quality);

    static void InitializeFeatures();
    static void DisposeFeatures();

    /// The camera that the volumes follow; without one the phases do nothing.
    static engine::Ref<engine::Camera> CurrentCamera();
    static void SetCurrentCamera(const engine::Ref<engine::Camera>& camera);

    /// Raised at the start of each phase, before any feature.
    static engine::Event<>& OnAfterUpdateEvent();
    static engine::Event<>& OnPreLateUpdateEvent();
    static engine::Event<>& OnBeforeRenderingEvent();

private:
    static void RegisterNewSystem(engine::Phase phase, void (*step)());
    static void AfterUpdate();
    static void PreLateUpdate();
    static void BeforeRendering();
    static void OnAfterUpdate();
    static void OnPreLateUpdate();
    static void OnBeforeRendering();
};

}
