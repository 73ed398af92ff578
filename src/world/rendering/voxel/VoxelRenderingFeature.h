#pragma once
#include "engine/assets/Asset.h"
#include "engine/math/Vector.h"
#include "world/rendering/voxel/support/VoxelDebug.h"

namespace Zt::VoxelRendering {

class VoxelVolumeSettings;

/// Counts along the three axes.
struct Int3 {
    ENGINE_RECORD(Int3)
    int x = 0, y = 0, z = 0;
    int Volume() const { return x * y * z; }
    engine::Vector3 AsVector() const { return {float(x), float(y), float(z)}; }
};

/// A voxel grid, as the signed-distance bake sees it.
struct VolumeData {
    VolumeData(engine::Vector4 start, engine::Vector4 size, std::array<uint32_t, 4> dimensions)
        : start(start), size(size), hSize(size * 0.5f), dimensions(dimensions) {}
    engine::Vector4 start;       ///< the minimum corner in the world
    engine::Vector4 size, hSize; ///< of one voxel, and half of that
    std::array<uint32_t, 4> dimensions;
};

/// One part of the lighting, with the timer that decides in which frames it works.
class VoxelRenderingFeature : public engine::Asset {
    ENGINE_TYPE(VoxelRenderingFeature)
public:
    /// Disposes instead on a device without support.
    void Initialize(const engine::Ref<VoxelVolumeSettings>& volumeSettings);

    virtual std::string featureName() const { return Name(); }
    virtual void Initialize() {}
    /// May be called repeatedly.
    virtual void Dispose() {}
    virtual void OnAfterUpdate(VoxelVolumeSettings&);
    virtual void OnPreLateUpdate(VoxelVolumeSettings&) {}
    virtual void OnBeforeRendering(VoxelVolumeSettings&);

    float updateRateInMilliseconds = 100;
    bool IsInitialized = false; ///< set by the concrete feature
    bool ShouldUpdate = false;  ///< from the timer's firing to the end of that frame
    int Frame = 0;              ///< completed updates

protected:
    bool IsUpdating() const { return IsInitialized && ShouldUpdate; }

    engine::Ref<VoxelVolumeSettings> settings;
    std::optional<VoxelRenderingSystemDebugGUIMessage> debugGUI;

private:
    double timeSpan = 0; ///< seconds
    double time = 0;     ///< of the next update, on the loop's unscaled clock
};

}
