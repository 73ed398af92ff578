/*
 * Gives each feature a timer: the update phase raises `ShouldUpdate` when the interval is over,
 * and the rendering phase lowers it and counts the update.
 */
#include "world/rendering/voxel/VoxelRenderingFeature.h"
#include "engine/loop/Time.h"
#include "world/rendering/voxel/VoxelRenderingSystem.h"

ENGINE_DESCRIBE(Zt::VoxelRendering::Int3) {
    ENGINE_FIELD(x);
    ENGINE_FIELD(y);
    ENGINE_FIELD(z);
}
ENGINE_DESCRIBE(Zt::VoxelRendering::VoxelRenderingFeature) { ENGINE_FIELD(updateRateInMilliseconds); }

namespace Zt::VoxelRendering {

void VoxelRenderingFeature::Initialize(const engine::Ref<VoxelVolumeSettings>& volumeSettings) {
    debugGUI.emplace(featureName());
    if (VoxelRenderingSystem::Support() == VoxelRenderingSupport::Unsupported) return Dispose();
    settings = volumeSettings;
    // Called after `settings` is assigned, so a concrete feature can use it.
    Initialize();
    timeSpan = updateRateInMilliseconds / 1000.0;
    time = engine::Time::UnscaledNow() + timeSpan;
}

void VoxelRenderingFeature::OnAfterUpdate(VoxelVolumeSettings&) {
    const double now = engine::Time::UnscaledNow();
    if (now < time) return;
    // Counted from now, not from the missed time, so a long frame causes one update instead of
    // several in a row.
    time = now + timeSpan;
    ShouldUpdate = true;
}

void VoxelRenderingFeature::OnBeforeRendering(VoxelVolumeSettings&) {
    // Clears the flag, so an override must ask `IsUpdating` before calling this.
    if (std::exchange(ShouldUpdate, false)) ++Frame;
}

}
