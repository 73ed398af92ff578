/*
 * Ties the voxel lighting to the life of a scene object: creation selects the global settings,
 * each frame passes on the main camera, and destruction disposes the features.
 */
#include "world/rendering/voxel/VoxelVolume.h"
#include "engine/render/Camera.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/save/SaveEntities.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelVolumeBase) {
    ENGINE_FIELD(overrideSettings);
    ENGINE_FIELD(overrideGlobalSettingsPath);
}
ENGINE_DESCRIBE(App::VoxelVolume) {}

namespace Zt::VoxelRendering {

void VoxelVolumeBase::OnObjectCreated() {
    if (overrideSettings)
        VoxelRenderingSystem::SetGlobalSettingsFromPath(overrideGlobalSettingsPath);
    else
        VoxelRenderingSystem::InitializeDefaultGlobalSettings();
}

void VoxelVolumeBase::OnFrame(float) {
    // Without a main camera the call is skipped, which leaves the current one untouched.
    if (const auto camera = engine::Camera::Main()) VoxelRenderingSystem::SetCurrentCamera(camera);
}

// App::VoxelVolume overrides this with an empty body, so its first frame does not initialise the
// features.
void VoxelVolumeBase::Initialize() { VoxelRenderingSystem::InitializeFeatures(); }

void VoxelVolumeBase::Dispose() {
    StopAllRunlets();
    VoxelRenderingSystem::DisposeFeatures();
}

}

void App::VoxelVolume::Initialize(const engine::Ref<GameplayDirectorBase>& director) {
    Zt::VoxelRendering::VoxelRenderingSystem::SetSettingsQuality(director->Saves()->settingsSave.graphicQuality);
}
