/*
 * Decides which lights may touch the camera's view volume. Six planes with inward normals are
 * built from an eye set back behind the camera, each enabled light's box is tested against them,
 * and a gathering step copies the survivors into one list. The view matrix starts from the same
 * set-back eye, so both measure depth from one point.
 */
#include "world/rendering/voxel/lights/LightCulling.h"

namespace Zt::VoxelRendering {

using engine::Matrix4, engine::Plane, engine::Vector3;

VoxelLightsKilned::ViewAndProjection VoxelLightsKilned::GetViewAndProjectionMatrix(Vector3 position,
                                                                                   engine::Quaternion rotation,
                                                                                   float fovDegrees, float aspect,
                                                                                   float near, float far) {
    Matrix4 projection = Matrix4::Perspective(fovDegrees, aspect, near, far);
    // The view matrix is a plain inverse pose with forward along +z; negating this column flips
    // the sign of the depth that the projection takes.
    projection.columns[2] = projection.columns[2] * -1;
    return {Matrix4::Pose(position + rotation * Vector3{0, 0, -EyeSetBack}, rotation).Inverse(), projection};
}

NativeFrustumPlanes VoxelLightsKilned::CalculateFrustumPlanes(Vector3 origin, Vector3 direction, float fovRadians,
                                                              float aspect, float near, float far,
                                                              Vector3 cameraRight) {
    const Vector3 apex = origin - direction * EyeSetBack;
    const Vector3 level = Cross(Vector3::Up, direction);
    // Looking straight up or down leaves no horizontal direction to derive, so the camera's own
    // right axis stands in.
    const Vector3 right = level.Length() > 1e-3f ? level.Unit() : cameraRight, up = Cross(direction, right);
    const float slopeY = std::tan(fovRadians / 2), slopeX = slopeY * aspect;
    const auto side = [&](Vector3 inwards, float slope) {
        // A point at depth d and offset x along inwards is in front when x + d * slope > 0, so
        // side(right, slopeX) is the left plane.
        return Plane::Through(apex, (inwards + direction * slope).Unit());
    };
    return {side(right, slopeX),
            side(-right, slopeX),
            side(up, slopeY),
            side(-up, slopeY),
            Plane::Through(apex + direction * near, direction),
            Plane::Through(apex + direction * far, -direction)};
}

float VoxelLightsKilned::MultiplyDepth(const Matrix4& projection, float depth) {
    return projection.Project({0, 0, depth}).z;
}

bool FrustumCullLightsJob::IsBehindPlaneAABB(const Plane& plane, std::span<const Vector3, 8> corners) {
    return std::ranges::all_of(corners, [&](Vector3 corner) { return plane.DistanceTo(corner) <= 0; });
}

bool FrustumCullLightsJob::IsPointInsideFrustum(const NativeFrustumPlanes& planes, Vector3 point) {
    return std::ranges::all_of(planes, [&](const Plane& plane) { return plane.DistanceTo(point) > 0; });
}

FrustumCullLightsJob::CullFlags FrustumCullLightsJob::TestFrustumAABB(const NativeFrustumPlanes& planes,
                                                                      const box& bounds) {
    std::array<Vector3, 8> corners;
    // Bits 0, 1 and 2 of i choose the signs of x, y and z: 5 gives +, -, +. The size counts as
    // half extents, so centre 10 and size 2 span 8 to 12.
    for (int i = 0; i < 8; ++i)
        corners[i] =
            bounds.center + bounds.size * Vector3{i & 1 ? 1.0f : -1.0f, i & 2 ? 1.0f : -1.0f, i & 4 ? 1.0f : -1.0f};
    // A box is culled only when it lies wholly behind one plane; one that is outside merely past
    // an edge of the volume stays partially visible.
    if (std::ranges::any_of(planes, [&](const Plane& plane) { return IsBehindPlaneAABB(plane, corners); }))
        return CullFlags::CULLED;
    const bool isInside =
        std::ranges::all_of(corners, [&](Vector3 corner) { return IsPointInsideFrustum(planes, corner); });
    return isInside ? CullFlags::VISIBLE : CullFlags::PARTIALLY_VISIBLE;
}

void FrustumCullLightsJob::Execute(int index) const {
    results[index] = lights[index].enabled && TestFrustumAABB(planes, lights[index].bb) != CullFlags::CULLED;
}

// Keeps the order of the list, whatever the distances: with 300 survivors and a capacity of 256,
// the last 44 are dropped. The capacity includes what lightsOut already holds, so the caller
// clears it first.
void GatherFrustumCulledLightsJob::Execute() const {
    for (size_t i = 0; i < cullingData.size() && lightsOut.size() < capacity; ++i)
        if (cullingData[i]) lightsOut.push_back(lights[i]);
}

}
