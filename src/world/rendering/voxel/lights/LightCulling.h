#pragma once
#include "world/rendering/voxel/lights/VoxelLights.h"

namespace Zt::VoxelRendering {

/// Left, right, bottom, top, near, far; the normals point inwards.
using NativeFrustumPlanes = std::array<engine::Plane, 6>;

/// The geometry of the light volume. Its eye lies behind the camera, which leaves a margin for turning between updates.
namespace VoxelLightsKilned {

constexpr float EyeSetBack = 10; ///< metres

struct ViewAndProjection {
    engine::Matrix4 view, projection; ///< view space looks along +z
};

ViewAndProjection GetViewAndProjectionMatrix(engine::Vector3 position, engine::Quaternion rotation, float fovDegrees,
                                             float aspect, float near, float far);
/// `cameraRight` is used when the direction is vertical.
NativeFrustumPlanes CalculateFrustumPlanes(engine::Vector3 origin, engine::Vector3 direction, float fovRadians,
                                           float aspect, float near, float far,
                                           engine::Vector3 cameraRight = engine::Vector3::Right);
/// The device depth of a view depth.
float MultiplyDepth(const engine::Matrix4& projection, float depth);

}

/// Flags the enabled lights whose boxes reach into the frustum.
struct FrustumCullLightsJob {
    enum class CullFlags : uint8_t { CULLED, VISIBLE, PARTIALLY_VISIBLE };

    /// Conservative: the tested box is twice the light's.
    static CullFlags TestFrustumAABB(const NativeFrustumPlanes& planes, const box& bounds);
    static bool IsBehindPlaneAABB(const engine::Plane& plane, std::span<const engine::Vector3, 8> corners);
    static bool IsPointInsideFrustum(const NativeFrustumPlanes& planes, engine::Vector3 point);
    void Execute(int index) const;

    std::span<const LightBakedDataKiln> lights;
    std::span<uint8_t> results;
    NativeFrustumPlanes planes;
};

/// Copies the flagged records in registry order, up to a capacity.
struct GatherFrustumCulledLightsJob {
    void Execute() const;

    std::span<const LightBakedDataKiln> lights;
    std::span<const uint8_t> cullingData;
    std::vector<LightBakedDataKiln>& lightsOut;
    size_t capacity;
};

}
