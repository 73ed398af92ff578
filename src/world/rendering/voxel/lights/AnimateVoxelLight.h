#pragma once
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"
#include "world/rendering/voxel/VoxelLight.h"

namespace engine {
class MeshRenderer;
}

namespace Zt::VoxelRendering {

/// Loops a light and its lens through a cycle: beacons, signs, warning lamps.
class AnimateVoxelLight final : public engine::Component {
    ENGINE_TYPE(AnimateVoxelLight)
public:
    void UpdateLens(float time, engine::Color color);
    void UpdateVoxelLight(float time, engine::Color color);

private:
    static engine::Curve Pulse();
    void OnFrame(float deltaTime) override;

    engine::Curve strengthOverTime = Pulse(); ///< over 0..1, like the other two
    engine::Gradient colorOverTime;
    float timeMultiplier = 1;                       ///< cycles per second
    float timeOffset = 0;                           ///< cycles
    engine::Ref<App::VoxelLight> voxelLight;        ///< may be missing
    engine::Ref<engine::MeshRenderer> lensRenderer; ///< may be missing
    engine::Curve lensSizeOverTime = Pulse();       ///< scales this object
    float m_currentTime = 0;                        ///< cycles
};

}
